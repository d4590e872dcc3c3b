#include "maker/people/last_file.h"

#include <algorithm>
#include <vector>

#include "maker/people/people_index.h"
#include "maker/people/records.h"
#include "maker/people/store_names.h"
#include "maker/people/student_disks.h"
#include "maker/people/user_store.h"

namespace {

// What is stored: a count and the names, one of each kind, and then the marks of each. A file on a
// disk of the student has its way there before its name, since there may be others of that name
// from other classes: "KEY/Classes.tpw/Default/Students/AnnLee/trip.jnl". One in a folder that he
// chose freely has its whole path.

bool IsPath(const SString& entry) { return entry.Find(host::kSeparator) == 0; }
SString GetNameInEntry(const SString& entry) { return entry.Mid(entry.ReverseFind('/') + 1); }
SString GetDiskInEntry(const SString& entry) { return entry.Left(entry.Find('/')); }
// The system may call a disk "KEY1" today and "KEY" tomorrow.
SString GetWayInEntry(const SString& entry) { return entry.Mid(entry.Find('/') + 1); }

struct LastUse {
  SString entry;
  SString marks;  // its own, and then those of the uses before it

  bool Knows(const LastUse& other) const {
    return marks.view().find(other.marks.Left(kMarkLength).view()) != std::string_view::npos;
  }
  void Learn(const LastUse& other) {
    for (int i = 0; i < other.marks.GetLength(); i += kMarkLength) {
      const LastUse before{{}, other.marks.Mid(i, kMarkLength)};
      if (!Knows(before)) marks += before.marks;
    }
  }
};

std::vector<LastUse> ReadLastUses(const SFileSpec& folder) {
  std::vector<LastUse> uses;
  const std::string bytes = LoadRecords(folder, store::kLastFilesFile).value_or("");
  RecordReader reader(bytes);
  uint32_t count = 0;
  reader.TakeNumber(&count);
  for (SString entry; count > 0 && reader.TakeText(&entry); --count) uses.push_back({entry, {}});
  for (LastUse& use : uses) reader.TakeText(&use.marks);
  std::erase_if(uses, [](const LastUse& use) { return !IsPlainName(GetNameInEntry(use.entry)); });
  return uses;
}

auto FindKind(std::vector<LastUse>& uses, const SString& extension) {
  return std::ranges::find_if(
      uses, [&](const LastUse& use) { return HasExtension(use.entry, extension); });
}

// Empty when there is none of that kind.
LastUse ReadLastUse(const SFileSpec& folder, const SString& extension) {
  std::vector<LastUse> uses = ReadLastUses(folder);
  const auto last = FindKind(uses, extension);
  return last == uses.end() ? LastUse() : *last;
}

bool SaveLastUse(const SFileSpec& folder, const SString& extension, const LastUse& use) {
  std::vector<LastUse> uses = ReadLastUses(folder);
  const auto last = FindKind(uses, extension);
  last == uses.end() ? uses.push_back(use) : void(*last = use);
  std::string bytes;
  AppendNumber(static_cast<uint32_t>(uses.size()), &bytes);
  for (const LastUse& each : uses) AppendText(each.entry, &bytes);
  for (const LastUse& each : uses) AppendText(each.marks, &bytes);
  return SaveRecords(folder, store::kLastFilesFile, bytes);
}

// The file that is meant, if it lies in that folder.
SFileSpec FindIn(const SUserStore& store, const SStudentFolder& folder, const SString& entry) {
  SFileSpec file(folder.path);
  const bool isThere = file.SetChild(GetNameInEntry(entry)) && file.Exists() && !file.IsFolder();
  const SString way = GetWayInEntry(DescribeFile(store, file));
  return isThere && way.CompareNoCase(GetWayInEntry(entry)) == 0 ? file : SFileSpec();
}

}  // namespace

SString DescribeFile(const SUserStore& store, const SFileSpec& file) {
  const SString& path = file.GetPath();
  const SString disk = GetDiskName(store, path);
  if (disk.IsEmpty())
    return path.view().starts_with(store.GetDataFolder().view()) ? file.GetName() : path;
  const SString classes = host::kSeparator + store.GetClassesFolderName() + host::kSeparator;
  return disk + path.Mid(path.Find(classes));
}

bool FindDescribedFile(SUserStore& store, const SLoginNameObj& classLogin,
                       const SLoginNameObj& student, const SString& description, SFileSpec* file) {
  for (const SStudentFolder& folder : FindStudentFolders(store, classLogin, student, false)) {
    if (folder.isNamesakes) continue;
    *file = FindIn(store, folder, description);
    if (file->IsValid()) return true;
  }
  return false;
}

// What each of his folders knows. That on this computer comes first.
struct SLastFile::Known {
  SStudentFolder folder;
  LastUse use;
};

SLastFile::SLastFile(SUserStore& store, const SLoginNameObj& classLogin,
                     const SLoginNameObj& student, const SString& extension)
    : store_(store), classLogin_(classLogin), student_(student), extension_(extension) {}

std::vector<SLastFile::Known> SLastFile::ReadKnown() const {
  std::vector<Known> known;
  for (const SStudentFolder& folder : FindStudentFolders(store_, classLogin_, student_, false)) {
    if (folder.isNamesakes) continue;
    known.push_back({folder, ReadLastUse(SFileSpec(folder.path), extension_)});
  }
  return known;
}

bool SLastFile::Note(const SFileSpec& file) const {
  if (!file.IsValid()) return false;
  const SFileSpec own = store_.GetUserFolder(&classLogin_, &student_);
  SFileSpec folder = file;
  folder.SetToParent();
  const bool isOnDisk = !GetDiskName(store_, file.GetPath()).IsEmpty();
  if (isOnDisk) RememberFolderOnDisk(own, folder);
  LastUse use{DescribeFile(store_, file), MakeMark()};
  for (const Known& known : ReadKnown()) use.Learn(known.use);
  // The computer must not know of a use that the disk knows nothing of: it would miss the disk.
  return (!isOnDisk || SaveLastUse(folder, extension_, use)) && SaveLastUse(own, extension_, use);
}

SFileSpec SLastFile::Find(bool confirms) const {
  const std::vector<Known> all = ReadKnown();
  for (const Known& known : all) {
    const bool isHis = confirms || &known == &all.front() || known.folder.hasHisMark;
    const bool isLast =
        std::ranges::all_of(all, [&](const Known& other) { return known.use.Knows(other.use); });
    if (!isHis || !isLast) continue;
    const bool isSomewhere = confirms && IsPath(known.use.entry);
    const SFileSpec file =
        isSomewhere ? SFileSpec(known.use.entry) : FindIn(store_, known.folder, known.use.entry);
    if (file.Exists()) return file;
  }
  return {};
}

SString SLastFile::GetMissingDisk() const {
  const std::vector<Known> all = ReadKnown();
  if (all.empty()) return {};
  const LastUse& last = all.front().use;
  const bool isThere = std::any_of(all.begin() + 1, all.end(),
                                   [&](const Known& known) { return known.use.Knows(last); });
  return isThere ? SString() : GetDiskInEntry(last.entry);
}
