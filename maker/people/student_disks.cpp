#include "maker/people/student_disks.h"

#include "host/base/folders.h"
#include "host/base/text.h"
#include "maker/people/store_names.h"

std::vector<SString> FindStudentFolders(SUserStore& store, const SLoginNameObj& classLogin,
                                        const SLoginNameObj& student, bool keepsOnDisks) {
  const SString own = store.GetUserFolder(&classLogin, &student).GetPath();
  if (own.IsEmpty()) return {};
  std::vector<SString> folders;
  for (const std::string& disk : host::RemovableDrives()) {
    if (own.view().starts_with(disk)) continue;  // everybody's files lie there
    const SString classes = SString(disk) + store.GetClassesFolderName() + host::kSeparator;
    const auto add = [&](const SString& classFolder, bool isNeeded) {
      const SString folder = classes + classFolder + host::kSeparator + store::kStudentsFolder +
                             host::kSeparator + student.folderName + host::kSeparator;
      if (isNeeded || !host::ListFolder(folder.view()).empty()) folders.push_back(folder);
    };
    add(classLogin.folderName, keepsOnDisks);
    for (const host::FolderEntry& entry : host::ListFolder(classes.view())) {
      if (classLogin.folderName.CompareNoCase(entry.name.c_str()) != 0) add(entry.name, false);
    }
  }
  folders.insert(keepsOnDisks ? folders.end() : folders.begin(), own);
  return folders;
}

SString GetDiskName(const SUserStore& store, const SString& file) {
  const int end = file.Find(host::kSeparator + store.GetClassesFolderName() + host::kSeparator);
  if (end < 0 || file.Left(end + 1) == store.GetDataFolder()) return {};
  const SString disk = file.Left(end);
  return host::FromUtf8(disk.Mid(disk.ReverseFind(host::kSeparator) + 1).view());
}
