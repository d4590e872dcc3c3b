// Files and folders.
//
// Every operation takes a path in any spelling: a backslash separates like the system's own
// separator, and a name that isn't there in exactly this case stands for the one entry that differs
// from it only in the case of letters. New entries keep the case that was asked for. So nobody else
// touches separators, and two names that differ only in case can never be made.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "host/base/entry.h"

namespace host {

constexpr char kSeparator = '/';
constexpr std::string_view kRoot = "/";

// The path with the system's separators. Use it on every path that enters the program as a text.
std::string NativePath(std::string_view path);
// The path of a folder with the system's separators, one of them at the end. An empty one stays
// empty.
std::string NativeFolderPath(std::string_view path);
// The path as the disk spells it, as far as it exists. Without a separator at the end.
std::string FindPath(std::string_view path);

enum class FileError { kNone, kOther, kNotFound, kInUse };

struct FileInfo {
  bool isFolder = false;
  bool isFile = false;      // neither is a pipe, say, or a link that leads nowhere
  bool isLink = false;      // the other values describe what the link leads to
  bool isReadOnly = false;  // the owner may not write (the administrator could all the same)
  bool isHidden = false;    // the name begins with a dot
  int64_t size = 0;
  int64_t modified = 0;  // nanoseconds since 1970
};
FileError GetFileInfo(std::string_view path, FileInfo* info);
bool SetReadOnly(std::string_view path, bool readOnly);

// What keeps this account from changing a file or folder that exists; for telling somebody why
// something has failed.
enum class WriteAccess { kAllowed, kNoRights, kReadOnlyDisk, kFullDisk };
WriteAccess CheckWriteAccess(std::string_view path);

struct FolderEntry {
  std::string name;
  FileInfo info;  // of a folder only that it is one: a server would have to be asked about each
};
// Whether the path is a folder whose entries can be read now.
bool CanListFolder(std::string_view path);

// The entries of a folder but "." and "..", sorted by name without regard to case. Empty when the
// folder can't be read. A name with a backslash is left out, since no path could lead to it.
std::vector<FolderEntry> ListFolder(std::string_view path);
// The entries of a folder, for those who draw conclusions from what is missing: nothing unless the
// folder could be read to its end, and its files and links looked at. A new file isn't there before
// it is whole.
std::optional<std::vector<FolderEntry>> ListWholeFolder(std::string_view path);

// What a folder that several accounts share allows (write access for its group or for everybody,
// and no sticky bit) holds for the files and folders that are made in it, too: they take its group
// and its rights.

// One level; false when the parent is missing or the name is taken.
bool CreateFolder(std::string_view path);
// Creates the folder with all missing parents; true also when it is there already.
bool CreateFolders(std::string_view path);
// For a new folder that is meant for all who may write in its parent, also when that has the sticky
// bit, by which each account keeps its entries to itself.
void ShareFolder(std::string_view path);
// An empty file. One that is there already keeps its content; the answer is then false if the file
// has to be new, otherwise true.
bool CreateFile(std::string_view path, bool mustBeNew = false);

// A link is removed, never what it leads to; so is a link to a folder.
bool RemoveFile(std::string_view path);
// The folder has to be empty.
bool RemoveFolder(std::string_view path);
// Removes a file, a link, or a folder with all that it holds; true also when nothing is there. With
// `continueOnError` what can be removed goes, even if something else cannot.
bool RemoveTree(std::string_view path, bool continueOnError);

// Copies a file, or a folder with all that it holds, to a path where nothing is yet, with times and
// rights. A failure leaves nothing behind, also when a link below the folder can't be followed or
// leads to a folder.
bool CopyTree(std::string_view from, std::string_view to);

// Moves or renames a file or folder. Never overwrites. False also between file systems: then copy
// and delete.
bool Move(std::string_view from, std::string_view to);
// True when the folder's list of entries, as moving and removing left it, is on the disk.
bool FlushFolder(std::string_view path);
std::string GetCurrentFolder();  // ends in a separator
bool SetCurrentFolder(std::string_view path);

// What is read or written whole has at most half a gigabyte, as the results of a large school may
// need. Stories, games, lists and settings come nowhere near the second length; but a hollow file,
// which takes no room on the disk, would take all memory.
constexpr int64_t kLongestContent = int64_t{1} << 29;
constexpr int64_t kLongestDocument = int64_t{1} << 27;

// An open file.
//
// Opening excludes others, in this and in other processes, until the file is closed. The lock
// belongs to the file and not to its name, so opening makes sure that the name still leads to the
// file that was locked.
class File {
 public:
  enum class Mode {
    kRead,      // together with other readers; refused while somebody has it open for kWrite
    kWrite,     // alone: refused while anybody has it open. Reads and writes
    kTogether,  // reads and writes together with others who open it so; they agree by LockRange.
                // Refused while somebody has it open for kWrite
  };

  File() = default;
  ~File() { Close(); }
  File(File&& other) noexcept { *this = std::move(other); }
  File& operator=(File&& other) noexcept;

  // The file has to exist. A file that is open is closed first.
  FileError Open(std::string_view path, Mode mode);
  void Close();
  bool IsOpen() const { return handle_ >= 0; }
  // Whether the path leads to this file. Somebody may have moved it since, or put another in its
  // place.
  bool IsAt(std::string_view path) const;

  // How many bytes were moved: fewer than asked for at the end of the file, on a full disk or after
  // another failure.
  int64_t ReadAt(int64_t position, void* bytes, int64_t count) const;
  int64_t WriteAt(int64_t position, const void* bytes, int64_t count);
  int64_t GetSize() const;  // 0 when it can't be told
  bool SetSize(int64_t size);
  // True when everything written is on the disk.
  bool Flush();

  // The whole content. Nothing when it can't be read to its end, or is longer than such a file can
  // be.
  std::optional<std::string> ReadAll(int64_t longest = kLongestDocument) const;

  // Puts a whole new content in place of the old one: written beside it, flushed, and renamed over
  // it, with its rights. Whatever happens, the disk holds the old or the new content, whole. Only
  // for kWrite.
  //
  // Both files are closed while the name changes hands, as network shares want it, and no program
  // of this computer can come between. Then this object holds the file that has the name, as locked
  // as before; or it is closed, when another computer was faster.
  //
  // A link at the end of the path gives way to the new file, and what it led to stays as it is.
  bool Replace(std::string_view content);

  // Locks bytes, which need not exist but lie below 1 << 62, for this object: against all others,
  // or only against those who want them alone. Answers at once. Locking them again changes the kind
  // of lock, and closing the file unlocks.
  bool LockRange(int64_t position, int64_t count, bool alone);
  void UnlockRange(int64_t position, int64_t count);

 private:
  int handle_ = -1;
  Entry entry_;
};

// Writes a whole file, new or old, as File::Replace does. Refused while somebody has it open.
FileError SaveFile(std::string_view path, std::string_view content);
// The same, but nobody waits for the disk, which has the new content within seconds.
FileError SaveFileSoon(std::string_view path, std::string_view content);
// Writes a whole file where none is yet.
FileError SaveNewFile(std::string_view path, std::string_view content);
// The content of a file as File::ReadAll gives it, or nothing.
std::optional<std::string> LoadFile(std::string_view path, int64_t longest = kLongestDocument);

// Removes what programs have left in the folder that were cut off while they wrote a file there.
void RemoveUnfinished(std::string_view folder);

}  // namespace host
