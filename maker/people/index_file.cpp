#include "maker/people/index_file.h"

#include <algorithm>
#include <map>
#include <set>

#include "framework/foundation/dir_iterator.h"
#include "host/base/files.h"
#include "host/base/text.h"
#include "maker/people/records.h"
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
    if (!reader.TakeText(&entry.folderName) || !reader.TakeText(&entry.firstName) ||
        !reader.TakeText(&entry.lastName)) {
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

void SortByDisplayName(SLoginList* names) {
  std::stable_sort(names->begin(), names->end(), [](const auto& a, const auto& b) {
    const int order = a.GetDisplayName().CompareNoCase(b.GetDisplayName());
    return order != 0 ? order < 0 : IsDefaultClassLogin(a) && !IsDefaultClassLogin(b);
  });
}

// Changes the name until nobody is called so: the end of "Ann Lee" to "Ann Le0", "Ann Le1" and so
// on. A second "Default" takes the name of its folder.
void MakeUnique(const std::set<std::string>& taken, SLoginNameObj* person) {
  const auto isUnique = [&] { return !taken.contains(Folded(person->GetDisplayName())); };
  if (person->GetDisplayName().CompareNoCase(MakeDefaultClassLogin().firstName) == 0) {
    person->firstName = person->folderName;
    person->lastName.Empty();
    if (isUnique()) return;
  }
  SString& part = person->lastName.IsEmpty() ? person->firstName : person->lastName;
  for (int position = part.GetLength() - 1; position >= 0; --position) {
    for (char letter : kLastLetters) {
      part.SetAt(position, letter);
      if (isUnique()) return;
    }
  }
}

// Brings the people in line with the folders. Answers whether anything changed; `renamed` gets
// those who have a new name.
bool MatchFolders(const SFileSpec& folder, SLoginList* names, SLoginList* renamed) {
  std::map<std::string, SFileSpec> unlisted;
  SDirIterator folders(folder, SDirIterator::kFolders | SDirIterator::kVisible);
  for (SFileSpec entry; folders.Next(&entry);) unlisted.emplace(Folded(entry.GetName()), entry);

  const auto isGone = [&](const auto& entry) { return !unlisted.erase(Folded(entry.folderName)); };
  bool changed = std::erase_if(*names, isGone) > 0;
  for (const auto& [key, person] : unlisted) {
    SLoginNameObj entry{"", "", person.GetName()};
    if (!ReadLongNameFile(person, &entry.firstName, &entry.lastName)) continue;
    if (entry.firstName.IsEmpty()) continue;
    names->push_back(std::move(entry));
    changed = true;
  }
  if (!changed) return false;

  SortByDisplayName(names);
  std::set<std::string> taken;
  std::vector<SLoginNameObj*> doubles;
  for (SLoginNameObj& entry : *names) {
    if (!taken.insert(Folded(entry.GetDisplayName())).second) doubles.push_back(&entry);
  }
  for (SLoginNameObj* entry : doubles) {
    MakeUnique(taken, entry);
    taken.insert(Folded(entry->GetDisplayName()));
    renamed->push_back(*entry);
  }
  if (!doubles.empty()) SortByDisplayName(names);
  return true;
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
    } else if (unlisted.erase(Folded(record.fileName))) {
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

bool HasExtension(const SString& fileName, const SString& extension) {
  const int dot = fileName.ReverseFind('.');
  return dot >= 0 && fileName.Mid(dot + 1).CompareNoCase(extension) == 0;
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

bool EditIndexFile(const SFileSpec& folder, const std::function<bool(SIndexObj&)>& edit) {
  if (!folder.Exists() || SFileSpec::IsLookOnly()) return false;
  const SString path = folder.GetPath() + store::kIndexFile;
  host::File file;
  const host::FileError error = WaitForOthers([&] {
    host::CreateFile(path);  // does nothing to one that is there
    return file.Open(path, host::File::Mode::kWrite);
  });
  if (error != host::FileError::kNone) return false;
  // What a damaged index lacks comes back from the folders.
  SIndexObj index;
  Parse(file.ReadAll(), &index);
  return !edit(index) || file.Replace(Serialize(index));
}

bool AddIndexEntry(const SFileSpec& folder, const SLoginNameObj& entry) {
  return EditIndexFile(folder, [&](SIndexObj& index) {
    const bool isThere = std::any_of(index.names.begin(), index.names.end(),
                                     [&](const auto& other) { return other.IsSameAs(entry); });
    if (!isThere) index.names.push_back(entry);
    return !isThere;
  });
}

bool RemoveIndexEntry(const SFileSpec& folder, const SLoginNameObj& entry) {
  return EditIndexFile(folder, [&](SIndexObj& index) {
    return std::erase_if(index.names, [&](const auto& other) { return other.IsSameAs(entry); }) > 0;
  });
}

bool ReadVerifiedIndex(const SFileSpec& folder, SIndexObj* index) {
  if (!host::CanListFolder(folder.GetPath().c_str())) return false;
  SLoginList renamed;
  ReadIndexFile(folder, index);
  if (!MatchFolders(folder, &index->names, &renamed)) return true;
  EditIndexFile(folder, [&](SIndexObj& stored) {
    renamed.clear();
    const bool changed = MatchFolders(folder, &stored.names, &renamed);
    for (const SLoginNameObj& person : renamed) {
      WriteLongNameFile(SFileSpec(folder.GetPath() + person.folderName), person.firstName,
                        person.lastName);
    }
    *index = stored;
    return changed;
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

bool ReadLongNameFile(const SFileSpec& personFolder, SString* first, SString* last) {
  const auto bytes = LoadRecords(personFolder, store::kLongNameFile);
  if (!bytes) return false;
  RecordReader reader(*bytes);
  return reader.TakeText(first) && reader.TakeText(last);
}

bool WriteLongNameFile(const SFileSpec& personFolder, const SString& first, const SString& last) {
  std::string bytes;
  AppendText(first, &bytes);
  AppendText(last, &bytes);
  return SaveRecords(personFolder, store::kLongNameFile, bytes);
}
