#include "maker/people/people_index.h"

#include <algorithm>
#include <map>
#include <set>

#include "framework/foundation/dir_iterator.h"
#include "host/base/files.h"
#include "host/base/text.h"
#include "maker/people/records.h"
#include "maker/people/short_name.h"
#include "maker/people/store_names.h"

namespace {

constexpr std::string_view kLastLetters = "0123456789abcdefghijklmnopqrstuvwxyz";

std::string Folded(const SString& text) { return host::ToUpper(text.view()); }

bool Parse(const std::string& bytes, SIndexObj* index) {
  if (bytes.empty()) return true;
  RecordReader reader(bytes);
  uint32_t count;
  if (!reader.TakeNumber(&count)) return false;
  for (; count > 0; --count) {
    SLoginNameObj entry;
    if (!reader.TakeText(&entry.folderName) || !reader.TakeName(&entry.firstName) ||
        !reader.TakeName(&entry.lastName)) {
      return false;
    }
    if (IsPlainName(entry.folderName)) index->names.push_back(std::move(entry));
  }
  if (!reader.TakeNumber(&count)) return false;
  for (; count > 0; --count) {
    SOurFileObj file;
    if (!reader.TakeText(&file.fileName) || !reader.TakeText(&file.longName) ||
        !reader.TakeText(&file.extension)) {
      return false;
    }
    if (IsPlainName(file.fileName)) index->files.push_back(std::move(file));
  }
  return true;
}

std::string Serialize(const SIndexObj& index) {
  std::string bytes;
  AppendNumber(static_cast<uint32_t>(index.names.size()), &bytes);
  for (const SLoginNameObj& entry : index.names) {
    AppendText(entry.folderName, &bytes);
    AppendText(entry.firstName, &bytes);
    AppendText(entry.lastName, &bytes);
  }
  AppendNumber(static_cast<uint32_t>(index.files.size()), &bytes);
  for (const SOurFileObj& file : index.files) {
    AppendText(file.fileName, &bytes);
    AppendText(file.longName, &bytes);
    AppendText(file.extension, &bytes);
  }
  return bytes;
}

// Who was listed before stays in front of a namesake, however they are written: the first of them
// keeps the name, and the results that lie under it.
void SortByName(SLoginList* names) {
  std::ranges::stable_sort(*names, {}, &SLoginNameObj::GetNameKey);
}

// Changes the name until nobody is called so: the end of "Ann Lee" to "Ann Le0", "Ann Le1" and so
// on. A second "Default" takes the name of its folder.
void MakeUnique(const std::set<std::string>& taken, SLoginNameObj* person) {
  const auto isUnique = [&] { return !taken.contains(person->GetNameKey()); };
  if (person->GetDisplayName().CompareNoCase(MakeDefaultClassLogin().firstName) == 0) {
    person->firstName = person->folderName;
    person->lastName.Empty();
    if (isUnique()) return;
  }
  SString& part = person->lastName.IsEmpty() ? person->firstName : person->lastName;
  part = CutName(part);
  for (int position = part.GetLength() - 1; position >= 0; --position) {
    for (char letter : kLastLetters) {
      part.SetAt(position, letter);
      if (isUnique()) return;
    }
  }
}

using FoldersByName = std::map<std::string, SString>;  // by the folded name

// Adds a folder of the list. The names of two may differ in their case alone, as when one was away
// while the other was made, and they would be taken for one: who isn't listed gets another folder.
void AddFolder(const SFileSpec& list, const SLoginList& listed, SString name,
               FoldersByName* folders) {
  const auto [namesake, isOnlyOne] = folders->emplace(Folded(name), name);
  if (isOnlyOne) return;
  if (std::ranges::find(listed, name, &SLoginNameObj::folderName) != listed.end()) {
    std::swap(namesake->second, name);
  }
  const SString free = MakeFreeFolderName(list, name, "");
  if (!SFileSpec::IsLookOnly() && host::Move(list.GetPath() + name, list.GetPath() + free)) {
    folders->emplace(Folded(free), free);
  }
}

enum class Match { kAsBefore, kChanged, kUnreadable };

// Brings the people in line with the folders.
Match MatchFolders(const SFileSpec& folder, SIndexObj* index) {
  const auto entries = host::ListWholeFolder(folder.GetPath().view());
  if (!entries) return Match::kUnreadable;
  FoldersByName unlisted;
  for (const auto& [name, info] : *entries) {
    // A link may lead to a disk that is away for now.
    if ((info.isFolder || info.isLink) && !info.isHidden) {
      AddFolder(folder, index->names, name, &unlisted);
    }
  }

  const auto isGone = [&](const auto& entry) { return !unlisted.erase(Folded(entry.folderName)); };
  bool changed = std::erase_if(index->names, isGone) > 0;
  for (const auto& [key, name] : unlisted) {
    const SString path = folder.GetPath() + name;
    SLoginNameObj entry{"", "", name};
    if (ReadLongNameFile(SFileSpec(path), &entry.firstName, &entry.lastName) &&
        !entry.firstName.IsEmpty()) {
      index->names.push_back(std::move(entry));
      changed = true;
    }
  }
  if (!changed) return Match::kAsBefore;
  SortByName(&index->names);
  return Match::kChanged;
}

// Brings the records of one extension in line with the files, before all others.
bool MatchFiles(const SFileSpec& folder, const SString& extension,
                std::vector<SOurFileObj>* records) {
  std::map<std::string, SString> unlisted;
  SDirIterator files(folder, SDirIterator::kFiles | SDirIterator::kVisible);
  for (SFileSpec file; files.Next(&file);) {
    const SString& name = file.GetName();
    if (name.GetLength() > 3 && HasExtension(name, extension)) unlisted[Folded(name)] = name;
  }

  std::vector<SOurFileObj> matching, others;
  bool changed = false;
  for (SOurFileObj& record : *records) {
    if (record.extension.CompareNoCase(extension) != 0) {
      others.push_back(std::move(record));
    } else if (!record.longName.IsEmpty() && unlisted.erase(Folded(record.fileName))) {
      matching.push_back(std::move(record));
    } else {
      changed = true;
    }
  }
  for (const auto& [key, name] : unlisted) {
    const int dot = name.ReverseFind('.');
    matching.push_back({name, name.Left(dot), name.Mid(dot + 1)});
    changed = true;
  }
  std::stable_sort(matching.begin(), matching.end(), [](const auto& a, const auto& b) {
    return a.fileName.CompareNoCase(b.fileName) < 0;
  });
  matching.insert(matching.end(), std::make_move_iterator(others.begin()),
                  std::make_move_iterator(others.end()));
  *records = std::move(matching);
  return changed;
}

}  // namespace

bool IsPlainName(const SString& name) {
  return !name.IsEmpty() && name != "." && name != ".." && name.FindOneOf("/\\:") < 0;
}

SFileSpec GetPersonFolder(SFileSpec parent, const SLoginNameObj& person) {
  if (!IsPlainName(person.folderName) || !parent.SetChild(person.folderName)) parent.Clear();
  return parent;
}

bool HasExtension(const SString& fileName, const SString& extension) {
  const int dot = fileName.ReverseFind('.');
  return dot >= 0 && fileName.Mid(dot + 1).CompareNoCase(extension) == 0;
}

SLoginList RenameDoubles(SLoginList* names) {
  std::set<std::string> taken;
  if (std::ranges::any_of(*names, IsDefaultClassLogin)) {
    taken.insert(MakeDefaultClassLogin().GetNameKey());
  }
  std::vector<SLoginNameObj*> doubles;
  for (SLoginNameObj& entry : *names) {
    const bool isDouble = !taken.insert(entry.GetNameKey()).second;
    if (isDouble && !IsDefaultClassLogin(entry)) doubles.push_back(&entry);
  }
  SLoginList renamed;
  for (SLoginNameObj* entry : doubles) {
    MakeUnique(taken, entry);
    taken.insert(entry->GetNameKey());
    renamed.push_back(*entry);
  }
  return renamed;
}

bool ReadIndexFile(const SFileSpec& folder, SIndexObj* index) {
  *index = {};
  const auto bytes = LoadRecords(folder, store::kIndexFile);
  return bytes && Parse(*bytes, index);
}

uint32_t CountIndexEntries(const SFileSpec& folder) {
  SIndexObj index;
  ReadIndexFile(folder, &index);
  return static_cast<uint32_t>(index.names.size());
}

bool HasIndexEntries(const SFileSpec& folder) {
  struct State {
    int64_t size, modified;
    bool operator==(const State&) const = default;
  };
  static auto& inhabited = *new std::map<std::string, State>;  // by the path of the folder

  host::FileInfo info;  // looked at before the index is read, so that nothing newer is missed
  const std::string path(folder.GetPath().view());
  if (host::GetFileInfo(path + store::kIndexFile, &info) != host::FileError::kNone) return false;
  const State state{info.size, info.modified};
  const auto known = inhabited.find(path);
  if (known != inhabited.end() && known->second == state) return true;
  if (CountIndexEntries(folder) == 0) return false;
  inhabited[path] = state;
  return true;
}

bool EditIndexFile(const SFileSpec& folder, const std::function<bool(SIndexObj&)>& edit) {
  if (!folder.Exists() || SFileSpec::IsLookOnly()) return false;
  const SString path = folder.GetPath() + store::kIndexFile;
  Unblock(path);
  host::File file;
  const host::FileError error = WaitForOthers([&] {
    host::CreateFile(path);  // does nothing to one that is there
    return file.Open(path, host::File::Mode::kWrite);
  });
  const auto bytes = error == host::FileError::kNone ? file.ReadAll() : std::nullopt;
  if (!bytes) return false;
  // What a damaged index lacks comes back from the folders.
  SIndexObj index;
  Parse(*bytes, &index);
  return !edit(index) || file.Replace(Serialize(index));
}

bool AddIndexEntry(const SFileSpec& folder, const SLoginNameObj& entry) {
  return EditIndexFile(folder, [&](SIndexObj& index) {
    for (SLoginNameObj& other : index.names) {
      if (other.folderName.CompareNoCase(entry.folderName) != 0) continue;
      const bool differs = other.firstName != entry.firstName || other.lastName != entry.lastName;
      other = entry;
      return differs;
    }
    index.names.push_back(entry);
    return true;
  });
}

bool RemoveIndexEntry(const SFileSpec& folder, const SString& folderName) {
  const auto isHis = [&](const auto& entry) {
    return entry.folderName.CompareNoCase(folderName) == 0;
  };
  return EditIndexFile(folder,
                       [&](SIndexObj& index) { return std::erase_if(index.names, isHis) > 0; });
}

bool ReadVerifiedIndex(const SFileSpec& folder, SIndexObj* index) {
  if (!folder.IsFolder()) return false;
  ReadIndexFile(folder, index);
  const Match match = MatchFolders(folder, index);
  if (match != Match::kChanged) return match == Match::kAsBefore;
  EditIndexFile(folder, [&](SIndexObj& stored) {
    const Match again = MatchFolders(folder, &stored);
    if (again != Match::kUnreadable) *index = stored;
    return again == Match::kChanged;
  });
  return true;
}

void ReadSyncedFileRecords(const SFileSpec& folder, const SString& extension,
                           std::vector<SOurFileObj>* records) {
  SIndexObj index;
  ReadIndexFile(folder, &index);
  *records = std::move(index.files);
  if (!MatchFiles(folder, extension, records)) return;
  EditIndexFile(folder, [&](SIndexObj& stored) {
    const bool changed = MatchFiles(folder, extension, &stored.files);
    *records = stored.files;
    return changed;
  });
}

std::optional<SLoginNameObj> FindOwner(const SFileSpec& folder) {
  SFileSpec parent = folder;
  if (!parent.SetToParent()) return std::nullopt;
  SIndexObj index;
  ReadIndexFile(parent, &index);
  if (!FindByFolder(index.names, folder.GetName())) ReadVerifiedIndex(parent, &index);
  const SLoginNameObj* owner = FindByFolder(index.names, folder.GetName());
  return owner ? std::optional(*owner) : std::nullopt;
}

bool ReadLongNameFile(const SFileSpec& personFolder, SString* first, SString* last) {
  const auto bytes = LoadRecords(personFolder, store::kLongNameFile);
  if (!bytes) return false;
  RecordReader reader(*bytes);
  return reader.TakeName(first) && reader.TakeName(last);
}

bool WriteLongNameFile(const SFileSpec& personFolder, const SString& first, const SString& last) {
  std::string bytes;
  AppendText(first, &bytes);
  AppendText(last, &bytes);
  return SaveRecords(personFolder, store::kLongNameFile, bytes);
}
