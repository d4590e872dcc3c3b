// The files in the folder of a class or a student: their long names, and how many there are.
//
// File names on disk are short; the index of the folder keeps the name that the user gave. A folder
// may be named by itself or by one of the files in it.
#pragma once

#include "framework/foundation/arrays.h"
#include "maker/people/people_index.h"

class SUserStore;

// How many students the class has; without a class, how many classes there are. 0 when somebody
// else holds the index.
uint32_t CountLoginEntries(SUserStore& store, const SLoginNameObj* classLogin);
uint32_t CountTeacherEntries(SUserStore& store);

// Deletes the files whose names end in one of the texts, with their records. The user may stop at
// one that can't be deleted.
void DeleteUserFiles(SUserStore& store, const SLoginNameObj* classLogin,
                     const SLoginNameObj* student, const SStringArray& endings,
                     const SString& subfolder = {});

// --- Long names. An empty extension means files of any kind.
std::vector<SOurFileObj> ReadFileRecords(SUserStore& store, const SFileSpec& folder,
                                         const SString& extension, bool lock);
// Puts the record in the place of the one that this file has, if any.
bool AddFileRecord(const SFileSpec& folder, const SOurFileObj& record);
bool IsFileLongNameUsed(const SFileSpec& folder, const SString& longName, const SString& extension);
// The file name, or nothing.
SString FindFileByLongName(const SFileSpec& folder, const SString& longName,
                           const SString& extension);
// Whether a student has files of that kind, here or on a disk.
bool HasFiles(SUserStore& store, const SLoginNameObj& classLogin, const SLoginNameObj& student,
              const SString& extension);
// The name, or the next one that none of his files of that kind has, wherever it lies: "Story" is
// followed by "Story 2".
SString GetFreeLongName(SUserStore& store, const SLoginNameObj& classLogin,
                        const SLoginNameObj& student, SString name, const SString& extension);
// A file without a record has its own name, without the extension.
SString GetFileLongName(const SFileSpec& file, const SString& extension);
// Deletes a file with its record. The user is told when that fails.
bool DeleteRecordedFile(SUserStore& store, SFileSpec file, bool lock);
// Changes the long name in the record; the file keeps its own. The user is told when that fails.
bool RenameFileLongName(SUserStore& store, const SFileSpec& folder, const SString& oldName,
                        const SString& newName, const SString& extension, bool lock);

enum class SFileOperation {
  kSave = 1000,
  kOpen = 1001,
  kDelete = 1002,
  kRename = 1003,
  kRead = 1004,
  kWrite = 1005,
};
// `file` may be left out when it lies on this computer.
void ShowFileOperationError(SUserStore& store, SFileOperation failed, const SString& file = {});
