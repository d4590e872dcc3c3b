#include "maker/people/student_disks.h"

#include <algorithm>
#include <map>
#include <random>

#include "host/base/folders.h"
#include "host/base/text.h"
#include "maker/people/people_index.h"
#include "maker/people/records.h"
#include "maker/people/short_name.h"
#include "maker/people/store_names.h"

namespace {

SString GetStudentsPath(const SString& classes, const SString& classFolder) {
  return classes + classFolder + host::kSeparator + store::kStudentsFolder + host::kSeparator;
}

std::vector<SString> ListStudentFolders(const SString& classes) {
  std::vector<SString> folders;
  for (const host::FolderEntry& classEntry : host::ListFolder(classes.view())) {
    const SString students = GetStudentsPath(classes, classEntry.name);
    for (const host::FolderEntry& entry : host::ListFolder(students.view())) {
      if (entry.info.isFolder) folders.push_back(students + entry.name + host::kSeparator);
    }
  }
  return folders;
}

std::optional<SLoginNameObj> ReadName(const SString& folder) {
  SLoginNameObj person;
  const bool isNamed = ReadLongNameFile(SFileSpec(folder), &person.firstName, &person.lastName);
  return isNamed ? std::optional(person) : std::nullopt;
}

// --- Marks. Their files hold texts with a NUL behind each; that of a folder on a disk only one.

using Marks = std::vector<SString>;

Marks ReadMarks(const SFileSpec& folder, const char* file) {
  const std::string bytes = LoadRecords(folder, file).value_or("");
  RecordReader reader(bytes);
  Marks marks;
  for (SString mark; reader.TakeText(&mark);) {
    if (!mark.IsEmpty()) marks.push_back(mark);
  }
  return marks;
}

bool SaveMarks(const SFileSpec& folder, const char* file, const Marks& marks) {
  std::string bytes;
  for (const SString& mark : marks) AppendText(mark, &bytes);
  return SaveRecords(folder, file, bytes);
}

bool HaveOneInCommon(const Marks& some, const Marks& others) {
  return std::ranges::find_first_of(some, others) != some.end();
}

// --- Whose folder is it?

// What a folder can be to a student, the best first.
enum class Tie {
  kMarked,
  kHisByName,
  kNew,
  kNamesakes,
  kOnThisComputer,
  kPerhapsHis,
  kNewAmongOthers,
  kNone,
};

class Finder {
 public:
  Finder(SUserStore& store, const SLoginNameObj& classLogin, const SLoginNameObj& student)
      : classes_(store.GetClassesFolder().GetPath()),
        classLogin_(classLogin),
        student_(student),
        marks_(ReadMarks(store.GetUserFolder(&classLogin, &student), store::kDisksFile)) {}

  // Adds the folders for him among the classes on a disk; with `needsOne` also a new one when there
  // is none to save in.
  void FindIn(const SString& classes, bool needsOne, std::multimap<Tie, SString>* found) const {
    const SString students = GetStudentsPath(classes, classLogin_.folderName);
    const std::vector<SString> folders = ListStudentFolders(classes);
    Tie best = folders.empty() ? Tie::kNew : Tie::kNone;
    for (const SString& folder : folders) {
      const Tie tie = Judge(folder, students);
      if (tie != Tie::kNone) found->emplace(tie, folder);
      best = std::min(best, tie);
    }
    if (!needsOne || best < Tie::kNew || best == Tie::kPerhapsHis) return;
    // Who has a disk may have forgotten it, and this one is somebody else's.
    const bool mayBeHis = best != Tie::kNone && marks_.empty();
    found->emplace(mayBeHis ? Tie::kNew : Tie::kNewAmongOthers, GetNew(students));
  }

 private:
  // `students`: where his class has its folders on that disk.
  Tie Judge(const SString& folder, const SString& students) const {
    // Somebody has copied a whole data folder to this disk.
    if (SFileSpec(folder + store::kOptionsFile).Exists()) return Tie::kNone;
    const Marks mark = ReadMarks(SFileSpec(folder), store::kMarkFile);
    if (HaveOneInCommon(mark, marks_)) return Tie::kMarked;
    if (const std::optional<SLoginNameObj> owner = ReadName(folder)) {
      if (owner->GetTypedKey() != student_.GetTypedKey()) return Tie::kNone;
      if (IsKnownHere(mark)) return Tie::kNamesakes;
      // There are many called Ann, and this one has worked on a disk of her own.
      const bool isOnlyAnn = owner->lastName.IsEmpty() && !mark.empty() && !marks_.empty();
      return isOnlyAnn ? Tie::kPerhapsHis : Tie::kHisByName;
    }
    // The disk was full, or pulled out, before the name was written.
    if (SFileSpec(folder).GetName() != student_.folderName) return Tie::kNone;
    return folder.view().starts_with(students.view()) ? Tie::kHisByName : Tie::kNamesakes;
  }
  bool IsKnownHere(const Marks& mark) const {
    return !mark.empty() &&
           std::ranges::any_of(ListStudentFolders(classes_), [&](const SString& own) {
             return HaveOneInCommon(mark, ReadMarks(SFileSpec(own), store::kDisksFile));
           });
  }

  SString GetNew(const SString& students) const {
    const bool isTaken = SFileSpec(students + student_.folderName).Exists();
    return students +
           (isTaken ? MakeFreeFolderName(SFileSpec(students), student_.firstName, student_.lastName)
                    : student_.folderName) +
           host::kSeparator;
  }

  const SString classes_;  // on this computer
  const SLoginNameObj& classLogin_;
  const SLoginNameObj& student_;
  const Marks marks_;
};

}  // namespace

std::vector<SStudentFolder> FindStudentFolders(SUserStore& store, const SLoginNameObj& classLogin,
                                               const SLoginNameObj& student, bool keepsOnDisks) {
  const SString own = store.GetUserFolder(&classLogin, &student).GetPath();
  if (own.IsEmpty()) return {};
  const Finder finder(store, classLogin, student);
  std::multimap<Tie, SString> found;
  if (keepsOnDisks) found.emplace(Tie::kOnThisComputer, own);
  for (const std::string& disk : host::RemovableDrives()) {
    if (own.view().starts_with(disk)) continue;  // everybody's files lie there
    finder.FindIn(disk + store.GetClassesFolderName() + host::kSeparator, keepsOnDisks, &found);
  }
  // Of two empty disks one is somebody else's.
  for (bool several = found.count(Tie::kNew) > 1; several && found.contains(Tie::kNew);) {
    auto empty = found.extract(Tie::kNew);
    empty.key() = Tie::kNewAmongOthers;
    found.insert(std::move(empty));
  }
  std::vector<SStudentFolder> folders;
  if (!keepsOnDisks) folders.push_back({own});
  for (const auto& [tie, path] : found)
    folders.push_back({path, tie == Tie::kNamesakes, tie == Tie::kMarked});
  return folders;
}

const SStudentFolder* FindFolder(const std::vector<SStudentFolder>& folders,
                                 const SFileSpec& place) {
  const auto isPlace = [&](const SStudentFolder& folder) {
    return SFileSpec(folder.path) == place;
  };
  const auto found = std::ranges::find_if(folders, isPlace);
  return found == folders.end() ? nullptr : &*found;
}

bool IsOfNamesake(SUserStore& store, const SLoginNameObj& classLogin, const SLoginNameObj& student,
                  const SFileSpec& file) {
  SFileSpec place = file;
  place.SetToParent();
  const auto folders = FindStudentFolders(store, classLogin, student, false);
  const SStudentFolder* folder = FindFolder(folders, place);
  return folder && folder->isNamesakes;
}

void ProvideStudentFolder(const SString& path, const SLoginNameObj& student) {
  host::CreateFolders(path.view());
  const std::optional<SLoginNameObj> owner = ReadName(path);
  if (owner && student.MatchesName(owner->firstName, owner->lastName)) return;
  WriteLongNameFile(SFileSpec(path), student.firstName, student.lastName);
}

void RememberFolderOnDisk(const SFileSpec& own, const SFileSpec& onDisk) {
  Marks marks = ReadMarks(own, store::kDisksFile), mark = ReadMarks(onDisk, store::kMarkFile);
  if (HaveOneInCommon(mark, marks)) return;
  if (mark.empty()) {
    mark = {MakeMark()};
    if (!SaveMarks(onDisk, store::kMarkFile, mark)) return;
  }
  marks.push_back(mark.front());
  SaveMarks(own, store::kDisksFile, marks);
}

SString GetDiskName(const SUserStore& store, const SString& file) {
  const int end = file.Find(host::kSeparator + store.GetClassesFolderName() + host::kSeparator);
  if (end < 0 || file.Left(end + 1) == store.GetDataFolder()) return {};
  const SString disk = file.Left(end);
  return host::FromUtf8(disk.Mid(disk.ReverseFind(host::kSeparator) + 1).view());
}

SString MakeMark() {
  std::random_device random;
  return SString().Format("%08x%08x", random(), random());
}
