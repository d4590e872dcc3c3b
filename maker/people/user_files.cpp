#include "maker/people/user_files.h"

#include <algorithm>

#include "framework/foundation/dir_iterator.h"
#include "host/base/folders.h"
#include "host/base/text.h"
#include "maker/people/store_names.h"
#include "maker/people/student_disks.h"
#include "maker/people/texts.h"
#include "maker/people/user_store.h"

namespace {

using List = SSharedFileLock::List;

// A file stands for the folder that it lies in.
SFileSpec FolderOf(SFileSpec spec) {
  if (!spec.IsFolder()) spec.SetToParent();
  return spec;
}

uint32_t CountUnderLock(SUserStore& store, const SFileSpec& folder) {
  SSharedFileLock lock(store, folder, store::kIndexFile);
  lock.SetListTexts(List::kClasses);
  return folder.Exists() && lock.Acquire() ? CountIndexEntries(folder) : 0;
}

bool IsOfKind(const SOurFileObj& record, const SString& extension) {
  return extension.IsEmpty() || record.extension.CompareNoCase(extension) == 0;
}

// The first record of the kind that fits; empty when there is none.
template <class Fits>
SOurFileObj FindRecord(const SFileSpec& folder, const SString& extension, Fits fits) {
  SIndexObj index;
  ReadIndexFile(FolderOf(folder), &index);
  for (const SOurFileObj& record : index.files) {
    if (IsOfKind(record, extension) && fits(record)) return record;
  }
  return {};
}

bool DeleteWithRecord(SUserStore& store, SFileSpec file, bool lock) {
  const SFileSpec folder = FolderOf(file);
  if (!folder.Exists() || file.IsFolder()) return false;
  SSharedFileLock indexLock(store, folder, store::kIndexFile);
  indexLock.SetListTexts(List::kSharedFiles);
  if (lock && !indexLock.Acquire()) return false;

  const SString name = file.GetName();
  file.Refresh();
  if (!file.Delete()) return false;
  return EditIndexFile(folder, [&](SIndexObj& index) {
    return std::erase_if(index.files, [&](const SOurFileObj& record) {
             return record.fileName.CompareNoCase(name) == 0;
           }) > 0;
  });
}

SString GetNextName(const SString& name) {
  const int blank = name.ReverseFind(' ');
  uint32_t number = 0;
  const bool isNumbered = blank > 0 && name.Mid(blank + 1).ToULong(&number) && number < 100;
  return isNumbered ? name.Left(blank) + SString().Format(" %d", number + 1) : name + " 2";
}

enum class Renaming { kDone, kTaken, kFailed };

Renaming RenameRecord(SUserStore& store, const SFileSpec& folder, const SString& oldName,
                      const SString& newName, const SString& extension, bool lock) {
  if (!folder.Exists()) return Renaming::kFailed;
  SSharedFileLock indexLock(store, folder, store::kIndexFile);
  indexLock.SetListTexts(List::kSharedFiles);
  if (lock && !indexLock.Acquire()) return Renaming::kFailed;

  Renaming result = Renaming::kFailed;
  const bool isStored = EditIndexFile(folder, [&](SIndexObj& index) {
    const auto find = [&](const SString& name) {
      return std::ranges::find_if(index.files, [&](const SOurFileObj& record) {
        return IsOfKind(record, extension) && record.longName.CompareNoCase(name) == 0;
      });
    };
    if (find(newName) != index.files.end()) {
      result = Renaming::kTaken;
    } else if (const auto record = find(oldName); record != index.files.end()) {
      record->longName = newName;
      result = Renaming::kDone;
    }
    return result == Renaming::kDone;
  });
  return isStored ? result : Renaming::kFailed;
}

}  // namespace

uint32_t CountLoginEntries(SUserStore& store, const SLoginNameObj* classLogin) {
  return CountUnderLock(
      store, classLogin ? store.GetStudentsFolder(*classLogin) : store.GetClassesFolder());
}

uint32_t CountTeacherEntries(SUserStore& store) {
  return CountUnderLock(store, store.GetTeachersFolder());
}

void DeleteUserFiles(SUserStore& store, const SLoginNameObj* classLogin,
                     const SLoginNameObj* student, const SStringArray& endings,
                     const SString& subfolder) {
  const SFileSpec folder = store.GetUserFolder(classLogin, student);
  if (endings.IsEmpty() || !folder.Exists()) return;
  SSharedFileLock lock(store, folder, store::kIndexFile);
  lock.SetListTexts(student ? List::kStudents : List::kClasses);
  if (!lock.Acquire()) return;

  SFileSpec place = folder;
  if (!subfolder.IsEmpty() && (!IsPlainName(subfolder) || !place.SetChild(subfolder))) return;
  SDirIterator files(place, SDirIterator::kFiles | SDirIterator::kVisible);
  for (SFileSpec file; files.Next(&file);) {
    const SString& name = file.GetName();
    const bool isMeant = std::any_of(endings.begin(), endings.end(), [&](const SString& ending) {
      return name.GetLength() > ending.GetLength() && name.EndsWith(ending, false);
    });
    if (!isMeant || file.Delete()) continue;
    const SString text =
        SString().FormatArgs(text::kNamedFileNotDeleted, host::FromUtf8(file.GetPath().view()));
    if (!store.GetDialogs().Ask(SStoreQuestion::kCannotDelete, text)) return;
  }
  EditIndexFile(folder, [&](SIndexObj& index) {
    return std::erase_if(index.files, [&](const SOurFileObj& record) {
             return endings.Find(record.extension, SStringArray::CompareNoCase) >= 0;
           }) > 0;
  });
}

std::vector<SOurFileObj> ReadFileRecords(SUserStore& store, const SFileSpec& anyFolder,
                                         const SString& extension, bool lock) {
  const SFileSpec folder = FolderOf(anyFolder);
  SSharedFileLock indexLock(store, folder, store::kIndexFile);
  indexLock.SetListTexts(List::kSharedFiles);
  std::vector<SOurFileObj> records;
  if (!folder.Exists() || (lock && !indexLock.Acquire())) return records;
  ReadSyncedFileRecords(folder, extension, &records);
  std::erase_if(records, [&](const auto& record) { return !IsOfKind(record, extension); });
  return records;
}

bool AddFileRecord(const SFileSpec& folder, const SOurFileObj& record) {
  return EditIndexFile(FolderOf(folder), [&](SIndexObj& index) {
    std::erase_if(index.files, [&](const SOurFileObj& other) {
      return other.fileName.CompareNoCase(record.fileName) == 0;
    });
    index.files.push_back(record);
    return true;
  });
}

bool IsFileLongNameUsed(const SFileSpec& folder, const SString& longName,
                        const SString& extension) {
  return !FindFileByLongName(folder, longName, extension).IsEmpty();
}

SString FindFileByLongName(const SFileSpec& folder, const SString& longName,
                           const SString& extension) {
  const SString file = FindRecord(folder, extension, [&](const SOurFileObj& record) {
                         return record.longName == longName;
                       }).fileName;
  if (!file.IsEmpty()) return file;
  return FindRecord(folder, extension,
                    [&](const SOurFileObj& record) {
                      return record.longName.CompareNoCase(longName) == 0;
                    })
      .fileName;
}

bool HasFiles(SUserStore& store, const SLoginNameObj& classLogin, const SLoginNameObj& student,
              const SString& extension) {
  const auto folders = FindStudentFolders(store, classLogin, student, false);
  return std::ranges::any_of(folders, [&](const SStudentFolder& folder) {
    return !folder.isNamesakes &&
           !ReadFileRecords(store, SFileSpec(folder.path), extension, false).empty();
  });
}

SString GetFreeLongName(SUserStore& store, const SLoginNameObj& classLogin,
                        const SLoginNameObj& student, SString name, const SString& extension) {
  const auto folders = FindStudentFolders(store, classLogin, student, false);
  const auto isUsedIn = [&](const SStudentFolder& folder) {
    return IsFileLongNameUsed(SFileSpec(folder.path), name, extension);
  };
  while (std::ranges::any_of(folders, isUsedIn)) name = GetNextName(name);
  return name;
}

SString GetFileLongName(const SFileSpec& file, const SString& extension) {
  SString name = FindRecord(file, extension, [&](const SOurFileObj& record) {
                   return record.fileName == file.GetName();
                 }).longName;
  if (name.IsEmpty()) {
    name = file.GetName();
    name.RemoveExtension();
  }
  return name;
}

bool DeleteRecordedFile(SUserStore& store, SFileSpec file, bool lock) {
  if (DeleteWithRecord(store, file, lock)) return true;
  ShowFileOperationError(store, SFileOperation::kDelete);
  return false;
}

bool RenameFileLongName(SUserStore& store, const SFileSpec& folder, const SString& oldName,
                        const SString& newName, const SString& extension, bool lock) {
  const Renaming result = RenameRecord(store, FolderOf(folder), oldName, newName, extension, lock);
  if (result == Renaming::kTaken) store.GetDialogs().Announce(text::kFileNameTaken);
  if (result == Renaming::kFailed) ShowFileOperationError(store, SFileOperation::kRename);
  return result == Renaming::kDone;
}

void ShowFileOperationError(SUserStore& store, SFileOperation failed, const SString& file) {
  constexpr STextId kTexts[] = {text::kFileNotSaved,   text::kFileNotOpened, text::kFileNotDeleted,
                                text::kFileNotRenamed, text::kFileNotRead,   text::kFileNotWritten};
  SString text = kTexts[static_cast<int>(failed) - 1000];
  if (const SString disk = GetDiskName(store, file); !disk.IsEmpty()) {
    const bool isThere = std::ranges::any_of(
        host::RemovableDrives(), [&](const auto& path) { return file.view().starts_with(path); });
    const STextId& hint = isThere ? text::kNeedWritableDisk : text::kDiskNotPluggedIn;
    text += "  " + SString().FormatArgs(hint, disk);
  } else if (store.GetSettings().IsShared()) {
    text += "  " + SString(text::kCheckNetwork);
  }
  store.GetDialogs().Announce(text);
}
