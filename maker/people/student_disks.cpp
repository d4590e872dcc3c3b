#include "maker/people/student_disks.h"

#include <algorithm>

#include "host/base/folders.h"
#include "host/base/text.h"
#include "maker/people/people_index.h"
#include "maker/people/short_name.h"
#include "maker/people/store_names.h"

namespace {

SString GetStudentsPath(const SString& classes, const SString& classFolder) {
  return classes + classFolder + host::kSeparator + store::kStudentsFolder + host::kSeparator;
}

std::optional<SLoginNameObj> ReadName(const SString& folder) {
  SLoginNameObj person;
  const bool isNamed = ReadLongNameFile(SFileSpec(folder), &person.firstName, &person.lastName);
  return isNamed ? std::optional(person) : std::nullopt;
}

// The folders of one student on one disk.
class Finder {
 public:
  Finder(SUserStore& store, const SLoginNameObj& student, const SString& own, const SString& disk)
      : here_(store.GetClassesFolder()),
        classes_(disk + store.GetClassesFolderName() + host::kSeparator),
        student_(student),
        own_(own) {}

  std::vector<SString> FindIn(const SString& classFolder) const {
    const SString students = GetStudentsPath(classes_, classFolder);
    std::vector<SString> found;
    for (const host::FolderEntry& entry : host::ListFolder(students.view())) {
      const SString name = entry.name + host::kSeparator;
      const SString here = GetStudentsPath(here_.GetPath(), classFolder) + name;
      if (entry.info.isFolder && IsHis(students + name, here)) found.push_back(students + name);
    }
    return found;
  }
  std::vector<SString> FindInOthers(const SString& classFolder) const {
    std::vector<SString> found;
    for (const host::FolderEntry& entry : host::ListFolder(classes_.view())) {
      if (classFolder.CompareNoCase(entry.name.c_str()) == 0) continue;
      std::ranges::copy(FindIn(entry.name), std::back_inserter(found));
    }
    return found;
  }
  // For one that still has to be made.
  SString GetNew(const SString& classFolder) const {
    const SString students = GetStudentsPath(classes_, classFolder);
    const bool isTaken = SFileSpec(students + student_.folderName).Exists();
    return students +
           (isTaken ? MakeFreeFolderName(SFileSpec(students), student_.firstName, student_.lastName)
                    : student_.folderName) +
           host::kSeparator;
  }

 private:
  // `here` is the same place on this computer.
  bool IsHis(const SString& folder, const SString& here) const {
    const bool isOwnPlace = own_.CompareNoCase(here) == 0;
    const std::optional<SLoginNameObj> owner = ReadName(folder), resident = ReadName(here);
    if (!owner) {  // earlier versions wrote no name
      return isOwnPlace || (!resident && SFileSpec(folder).GetName() == student_.folderName);
    }
    // Somebody in another class may be called like him.
    if (IsHisName(*owner)) return isOwnPlace || !resident || !IsHisName(*resident);
    // Who was renamed has a folder that is still called after his old name.
    return isOwnPlace && IsFolderNamedAfter(*owner) && !IsFolderNamedAfter(student_);
  }
  bool IsFolderNamedAfter(const SLoginNameObj& person) const {
    return ShortenName(person.firstName, person.lastName) == student_.folderName;
  }
  bool IsHisName(const SLoginNameObj& name) const {
    return student_.MatchesName(name.firstName, name.lastName);
  }

  const SFileSpec here_;
  const SString classes_;
  const SLoginNameObj& student_;
  const SString& own_;
};

}  // namespace

std::vector<SString> FindStudentFolders(SUserStore& store, const SLoginNameObj& classLogin,
                                        const SLoginNameObj& student, bool keepsOnDisks) {
  const SString own = store.GetUserFolder(&classLogin, &student).GetPath();
  if (own.IsEmpty()) return {};
  std::vector<SString> folders;
  for (const std::string& disk : host::RemovableDrives()) {
    if (own.view().starts_with(disk)) continue;  // everybody's files lie there
    const Finder finder(store, student, own, disk);
    std::vector<SString> present = finder.FindIn(classLogin.folderName);
    if (present.empty() && keepsOnDisks) present = {finder.GetNew(classLogin.folderName)};
    std::ranges::copy(present, std::back_inserter(folders));
    std::ranges::copy(finder.FindInOthers(classLogin.folderName), std::back_inserter(folders));
  }
  folders.insert(keepsOnDisks ? folders.end() : folders.begin(), own);
  return folders;
}

void ProvideStudentFolder(const SString& path, const SLoginNameObj& student) {
  host::CreateFolders(path.view());
  const std::optional<SLoginNameObj> owner = ReadName(path);
  if (owner && student.MatchesName(owner->firstName, owner->lastName)) return;
  WriteLongNameFile(SFileSpec(path), student.firstName, student.lastName);
}

SString GetDiskName(const SUserStore& store, const SString& file) {
  const int end = file.Find(host::kSeparator + store.GetClassesFolderName() + host::kSeparator);
  if (end < 0 || file.Left(end + 1) == store.GetDataFolder()) return {};
  const SString disk = file.Left(end);
  return host::FromUtf8(disk.Mid(disk.ReverseFind(host::kSeparator) + 1).view());
}
