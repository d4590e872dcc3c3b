#include "host/base/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>

#include "host/base/clock.h"
#include "host/base/text.h"

namespace host {
namespace {

// The byte that stands for the whole file when it is locked. Others lock bytes below it.
constexpr int64_t kWholeFile = int64_t{1} << 62;

// Copies take no more than this: whoever made the original must not let them run as their owner.
constexpr mode_t kCopiedRights = 0777;

constexpr char kUnfinished[] = ".new";
bool IsUnfinished(const FolderEntry& entry) {
  return entry.info.isHidden && entry.name.ends_with(kUnfinished);
}

// When the disk has what was written: before the answer, or soon.
enum class OnDisk { kNow, kSoon };

void Close(int* handle) {
  if (*handle >= 0) close(std::exchange(*handle, -1));
}

FileError ToFileError(int error) {
  return error == ENOENT || error == ENOTDIR ? FileError::kNotFound : FileError::kOther;
}

// Moves without overwriting, also where the file system can't promise that by itself.
bool RenameToNew(const Entry& from, const Entry& to) {
  if (renameat2(from.Folder(), from.Name(), to.Folder(), to.Name(), RENAME_NOREPLACE) == 0) {
    return true;
  }
  if (errno != EINVAL && errno != ENOSYS) return false;
  if (to.Exists()) {
    errno = EEXIST;
    return false;
  }
  return renameat(from.Folder(), from.Name(), to.Folder(), to.Name()) == 0;
}

// Calls `attempt` until it answers true, or for about two seconds.
template <class Attempt>
bool KeepTrying(Attempt attempt) {
  constexpr int kAttempts = 1000;
  for (int i = 1; !attempt(); ++i) {
    if (i == kAttempts) return false;
    Wait(2);
  }
  return true;
}

// Moves over the file that is there, which nobody here has open.
bool RenameOver(const Entry& from, const Entry& to) {
  if (renameat(from.Folder(), from.Name(), to.Folder(), to.Name()) == 0) return true;
  // On a network share another computer may have the old file open. That one can then be gone after
  // the attempt, but its name is only free when the other computer has closed it.
  return from.Exists() && !to.Exists() && KeepTrying([&] { return RenameToNew(from, to); });
}

// An account can only give its files to a group that it belongs to.
bool SetGroup(int handle, gid_t group) {
  return fchown(handle, static_cast<uid_t>(-1), group) == 0;
}

// The entry belongs to the folder's group from now on, and is open to whom the folder is open to.
void TakeFoldersRights(int handle, const struct stat& folder) {
  struct stat own;
  if (!(folder.st_mode & (S_IWGRP | S_IWOTH)) || fstat(handle, &own) != 0) return;
  // What one group may do is not handed to another one.
  const bool hasGroup = own.st_gid == folder.st_gid || SetGroup(handle, folder.st_gid);
  if (!hasGroup && !(folder.st_mode & S_IWOTH)) return;
  const mode_t passedOn = S_ISDIR(own.st_mode) ? 0077 : 0066;
  fchmod(handle, (own.st_mode & 07700) | (folder.st_mode & passedOn));
}

// What a shared folder allows holds for what is made in it.
void ShareLikeFolder(int handle, const Entry& entry) {
  struct stat folder;
  if (fstat(entry.Folder(), &folder) == 0 && !(folder.st_mode & S_ISVTX)) {
    TakeFoldersRights(handle, folder);
  }
}

// For the copy of a file or folder, which lies at that entry. The marks of its own folder stay.
bool TakeTimesAndRights(int copy, const Entry& entry, int original) {
  struct stat own, info;
  if (fstat(copy, &own) != 0 || fstat(original, &info) != 0) return false;
  const timespec times[] = {info.st_atim, info.st_mtim};
  const mode_t rights = (own.st_mode & ~kCopiedRights) | (info.st_mode & kCopiedRights);
  if (futimens(copy, times) != 0 || fchmod(copy, rights) != 0) return false;
  ShareLikeFolder(copy, entry);
  return true;
}

bool LockBytes(int handle, int64_t position, int64_t count, short kind) {
  struct flock lock {};
  lock.l_type = kind;
  lock.l_whence = SEEK_SET;
  lock.l_start = position;
  lock.l_len = count;
  return fcntl(handle, F_OFD_SETLK, &lock) == 0;
}

bool LeadsTo(const Entry& entry, int handle) {
  struct stat named, opened;
  return fstatat(entry.Folder(), entry.Name(), &named, AT_SYMLINK_NOFOLLOW) == 0 &&
         fstat(handle, &opened) == 0 && named.st_dev == opened.st_dev &&
         named.st_ino == opened.st_ino;
}

// Opens what is there, but no link.
int OpenEntry(const Entry& entry, int flags) {
  return openat(entry.Folder(), entry.Name(), flags | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC, 0666);
}

// The right to open the files of a folder, or to exchange them, among the programs of this
// computer.
//
// A file has to be closed before another one takes its name, for a network share refuses that
// otherwise, and loses the old file. Nobody may get hold of the old one in that moment: he would
// go on with a file that no name leads to. The lock on the folder leaves no trace on the disk.
class Turn {
 public:
  enum Kind { kOpen = LOCK_SH, kExchange = LOCK_EX };

  Turn(const Entry& entry, Kind kind)
      : folder_(openat(entry.Folder(), ".", O_RDONLY | O_DIRECTORY | O_CLOEXEC)),
        // Where a folder can't be read, or has no locks, he goes without.
        isMine_(folder_.number < 0 || KeepTrying([&] {
                  return flock(folder_.number, kind | LOCK_NB) == 0 || errno != EWOULDBLOCK;
                })) {}

  bool IsMine() const { return isMine_; }

 private:
  const Handle folder_;
  const bool isMine_;
};

// Opens and locks in a turn that the caller has. The answer is the handle, or -1 and the reason.
int OpenInTurn(const Entry& entry, int flags, short lock, FileError* error) {
  for (;;) {
    const int handle = OpenEntry(entry, flags);
    struct stat info;
    if (handle < 0) {
      *error = ToFileError(errno);
      return -1;
    }
    const bool isFile = fstat(handle, &info) == 0 && S_ISREG(info.st_mode);
    if (!isFile || !LockBytes(handle, kWholeFile, 1, lock)) {
      *error =
          isFile && (errno == EAGAIN || errno == EACCES) ? FileError::kInUse : FileError::kOther;
      close(handle);
      return -1;
    }
    if (LeadsTo(entry, handle)) {
      *error = FileError::kNone;
      return handle;
    }
    close(handle);  // somebody put another file in its place
  }
}

int OpenLocked(const Entry& entry, int flags, short lock, FileError* error) {
  const Turn turn(entry, Turn::kOpen);
  *error = FileError::kInUse;
  return turn.IsMine() ? OpenInTurn(entry, flags, lock, error) : -1;
}

bool Flush(const Entry& folder) {
  const Handle handle(OpenEntry(folder, O_RDONLY | O_DIRECTORY));
  // Some file systems of networks have nothing to flush, and say so.
  return handle.number >= 0 && (fsync(handle.number) == 0 || errno == EINVAL);
}

int64_t ReadSize(int handle) {
  struct stat info;
  return fstat(handle, &info) == 0 ? info.st_size : 0;
}

int64_t ReadBytes(int handle, int64_t position, void* bytes, int64_t count) {
  int64_t done = 0;
  while (done < count) {
    const ssize_t moved = pread(handle, static_cast<char*>(bytes) + done,
                                static_cast<size_t>(count - done), position + done);
    if (moved < 0 && errno == EINTR) continue;
    if (moved <= 0) break;
    done += moved;
  }
  return done;
}

std::optional<std::string> ReadWhole(int handle, int64_t longest) {
  struct stat info;
  if (fstat(handle, &info) != 0 || info.st_size > longest) return std::nullopt;
  std::string content(static_cast<size_t>(info.st_size), '\0');
  if (ReadBytes(handle, 0, content.data(), info.st_size) != info.st_size) return std::nullopt;
  return content;
}

bool WriteWhole(int handle, std::string_view content) {
  if (std::ssize(content) > kLongestContent || ftruncate(handle, 0) != 0) return false;
  size_t done = 0;
  while (done < content.size()) {
    const ssize_t written =
        pwrite(handle, content.data() + done, content.size() - done, static_cast<off_t>(done));
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    done += static_cast<size_t>(written);
  }
  return true;
}

// The content on its way to the disk. The name is always the same, so that a killed program leaves
// no litter that piles up, and hidden, so that nobody takes it for a file of the user.
class NewContent {
 public:
  explicit NewContent(const Entry& entry, OnDisk when = OnDisk::kNow)
      : entry_(entry),
        beside_(entry.Beside("." + std::string(entry.Name()) + kUnfinished)),
        when_(when) {}
  ~NewContent() {
    if (handle_ < 0) return;
    const Turn turn(beside_, Turn::kExchange);
    Close(&handle_);
    if (turn.IsMine()) unlinkat(beside_.Folder(), beside_.Name(), 0);
  }

  // `old` is the file whose rights it takes, or -1.
  FileError Write(std::string_view content, int old) {
    FileError error;
    handle_ = OpenLocked(beside_, O_RDWR | O_CREAT, F_WRLCK, &error);
    if (handle_ < 0 && error == FileError::kOther &&
        unlinkat(beside_.Folder(), beside_.Name(), 0) == 0) {
      // Left behind by another account that was cut off.
      handle_ = OpenLocked(beside_, O_RDWR | O_CREAT, F_WRLCK, &error);
    }
    if (handle_ < 0) return error;
    TakeRights(old);
    return WriteWhole(handle_, content) && ReachDisk() ? FileError::kNone : FileError::kOther;
  }

  // This new file is the copy of another one.
  bool Resemble(int original) { return TakeTimesAndRights(handle_, entry_, original); }

  // Puts the content in its place. `old` is the handle of the file that is there, if the caller has
  // it open, and afterwards that of the file that has the name then.
  bool Install(bool overwrite, int* old) {
    const bool isDone = Exchange(overwrite, old);
    if (isDone && when_ == OnDisk::kNow) Flush(entry_.Beside("."));
    return isDone;
  }

 private:
  // As short as possible, since everybody else waits.
  bool Exchange(bool overwrite, int* old) {
    const Turn turn(entry_, Turn::kExchange);
    if (!turn.IsMine()) return false;
    Close(&handle_);
    if (old) Close(old);
    const bool isDone = overwrite ? RenameOver(beside_, entry_) : RenameToNew(beside_, entry_);
    // Where neither file has the name, this is all that is left.
    if (!isDone && entry_.Exists()) unlinkat(beside_.Folder(), beside_.Name(), 0);
    FileError error;
    if (old) *old = OpenInTurn(entry_, O_RDWR, F_WRLCK, &error);
    return isDone;
  }

  bool ReachDisk() {
    if (when_ == OnDisk::kNow) return fsync(handle_) == 0;
    // Only begins. Where that can't be done, the system writes in its own time.
    sync_file_range(handle_, 0, 0, SYNC_FILE_RANGE_WRITE);
    return true;
  }
  void TakeRights(int old) {
    struct stat info;
    if (old < 0 || fstat(old, &info) != 0) {
      ShareLikeFolder(handle_, entry_);
      return;
    }
    // Only the administrator can keep another owner. Through the group that one still has access.
    if (fchown(handle_, info.st_uid, info.st_gid) != 0) SetGroup(handle_, info.st_gid);
    fchmod(handle_, info.st_mode & kCopiedRights);
  }

  Entry entry_;
  Entry beside_;
  OnDisk when_;
  int handle_ = -1;
};

FileError SaveWhole(const Entry& entry, std::string_view content, bool overwrite) {
  NewContent next(entry);
  const FileError error = next.Write(content, -1);
  return error != FileError::kNone || next.Install(overwrite, nullptr) ? error : FileError::kOther;
}

FileInfo ToFileInfo(const struct stat& info, std::string_view name, bool isLink) {
  return {S_ISDIR(info.st_mode),
          S_ISREG(info.st_mode),
          isLink,
          !(info.st_mode & S_IWUSR),
          name.starts_with('.'),
          info.st_size,
          info.st_mtim.tv_sec * int64_t{1'000'000'000} + info.st_mtim.tv_nsec};
}

FileError ReadInfo(const Entry& entry, FileInfo* result) {
  const auto read = [](const Entry& entry, struct stat* info) {
    return fstatat(entry.Folder(), entry.Name(), info, AT_SYMLINK_NOFOLLOW) == 0;
  };
  struct stat own, target;
  if (!read(entry, &own)) return ToFileError(errno);
  const bool isLink = S_ISLNK(own.st_mode);
  const bool leadsSomewhere = isLink && read(entry.Target(), &target);
  *result = ToFileInfo(leadsSomewhere ? target : own, entry.Name(), isLink);
  return FileError::kNone;
}

// Takes all entries that can be looked at. False when there may be more.
bool ReadEntries(std::string_view path, std::vector<FolderEntry>* entries) {
  const Entry inside = Entry(path).Target().Inside();
  const auto list = inside.ReadList();
  bool areAllSeen = list.has_value();
  for (const auto& [name, isFolder] : list.value_or(std::vector<Entry::Listed>())) {
    if (name.find('\\') != std::string::npos) continue;
    FolderEntry entry{name, {.isFolder = isFolder, .isHidden = name.starts_with('.')}};
    const FileError error =
        isFolder ? FileError::kNone : ReadInfo(inside.Beside(name), &entry.info);
    if (error == FileError::kNone) entries->push_back(std::move(entry));
    if (error == FileError::kOther) areAllSeen = false;
  }
  std::sort(entries->begin(), entries->end(), [](const FolderEntry& a, const FolderEntry& b) {
    const int order = CompareNoCase(a.name, b.name);
    return order != 0 ? order < 0 : a.name < b.name;
  });
  return areAllSeen;
}

bool CreateFolderAt(const Entry& entry) {
  if (mkdirat(entry.Folder(), entry.Name(), 0777) != 0) return false;
  const Handle handle(OpenEntry(entry, O_RDONLY | O_DIRECTORY));
  if (handle.number >= 0) ShareLikeFolder(handle.number, entry);
  return true;
}

bool RemoveFileAt(const Entry& entry) { return unlinkat(entry.Folder(), entry.Name(), 0) == 0; }
bool RemoveFolderAt(const Entry& entry) {
  return unlinkat(entry.Folder(), entry.Name(), AT_REMOVEDIR) == 0;
}

// --- Whole trees

bool RemoveTreeAt(const Entry& entry, bool continueOnError) {
  if (RemoveFileAt(entry)) return true;
  if (errno != EISDIR) return errno == ENOENT;  // somebody else was faster
  const Entry inside = entry.Inside();
  for (const auto& listed : inside.ReadList().value_or(std::vector<Entry::Listed>())) {
    if (!RemoveTreeAt(inside.Beside(listed.name), continueOnError) && !continueOnError)
      return false;
  }
  return RemoveFolderAt(entry);
}

bool CopyFileTo(const Entry& from, const Entry& to) {
  FileError error;
  const Handle original(OpenLocked(from.Target(), O_RDONLY, F_RDLCK, &error));
  if (error != FileError::kNone) return false;
  const std::optional<std::string> content = ReadWhole(original.number, kLongestContent);
  NewContent copy(to);
  return content && copy.Write(*content, -1) == FileError::kNone &&
         copy.Resemble(original.number) && copy.Install(false, nullptr);
}

bool CopyTreeTo(const Entry& from, const Entry& to) {
  FileInfo info;
  if (ReadInfo(from, &info) != FileError::kNone) return false;
  if (!info.isFolder) return CopyFileTo(from, to);
  // A link to a folder may lead back here, and the copy would never end.
  if (info.isLink || !CreateFolderAt(to)) return false;
  const Entry source = from.Inside(), target = to.Inside();
  const auto list = source.ReadList();
  const auto copy = [&](const Entry::Listed& listed) {
    return CopyTreeTo(source.Beside(listed.name), target.Beside(listed.name));
  };
  const auto resemble = [&] {
    const Handle original(OpenEntry(from, O_RDONLY | O_DIRECTORY));
    const Handle made(OpenEntry(to, O_RDONLY | O_DIRECTORY));
    return TakeTimesAndRights(made.number, to, original.number);
  };
  if (list && std::ranges::all_of(*list, copy) && resemble()) return true;
  RemoveTreeAt(to, true);
  return false;
}

}  // namespace

std::string NativePath(std::string_view path) {
  std::string result(path);
  std::replace(result.begin(), result.end(), '\\', kSeparator);
  return result;
}

std::string NativeFolderPath(std::string_view path) {
  std::string result = NativePath(path);
  if (!result.empty() && !result.ends_with(kSeparator)) result += kSeparator;
  return result;
}

std::string FindPath(std::string_view path) { return Entry(path).Path(); }

FileError GetFileInfo(std::string_view path, FileInfo* info) { return ReadInfo(Entry(path), info); }

bool SetReadOnly(std::string_view path, bool readOnly) {
  const Entry entry = Entry(path).Target();
  struct stat info;
  if (fstatat(entry.Folder(), entry.Name(), &info, AT_SYMLINK_NOFOLLOW) != 0) return false;
  const mode_t rights = readOnly ? info.st_mode & ~0222u : info.st_mode | S_IWUSR;
  return fchmodat(entry.Folder(), entry.Name(), rights & kCopiedRights, AT_SYMLINK_NOFOLLOW) == 0;
}

WriteAccess CheckWriteAccess(std::string_view path) {
  const Entry entry = Entry(path).Target();
  FileInfo info;
  ReadInfo(entry, &info);
  const int needed = R_OK | W_OK | (info.isFolder ? X_OK : 0);
  if (faccessat(entry.Folder(), entry.Name(), needed, AT_EACCESS) != 0) {
    return errno == EROFS ? WriteAccess::kReadOnlyDisk : WriteAccess::kNoRights;
  }
  if (info.isReadOnly && !info.isFolder) return WriteAccess::kNoRights;  // as File::Open has it
  struct statvfs disk;
  const Handle handle(OpenEntry(entry, O_PATH));
  const bool isFull =
      fstatvfs(handle.number, &disk) == 0 && disk.f_blocks > 0 && disk.f_bavail == 0;
  return isFull ? WriteAccess::kFullDisk : WriteAccess::kAllowed;
}

bool CanListFolder(std::string_view path) {
  return Handle(OpenEntry(Entry(path).Target(), O_RDONLY | O_DIRECTORY)).number >= 0;
}

std::vector<FolderEntry> ListFolder(std::string_view path) {
  std::vector<FolderEntry> entries;
  ReadEntries(path, &entries);
  return entries;
}

std::optional<std::vector<FolderEntry>> ListWholeFolder(std::string_view path) {
  std::vector<FolderEntry> entries;
  if (!ReadEntries(path, &entries)) return std::nullopt;
  std::erase_if(entries, IsUnfinished);
  return entries;
}

bool CreateFolder(std::string_view path) { return CreateFolderAt(Entry(path)); }

void ShareFolder(std::string_view path) {
  const Entry entry(path);
  const Handle handle(OpenEntry(entry, O_RDONLY | O_DIRECTORY));
  struct stat folder;
  if (handle.number >= 0 && fstat(entry.Folder(), &folder) == 0) {
    TakeFoldersRights(handle.number, folder);
  }
}

bool CreateFolders(std::string_view anyPath) {
  const std::string path = FindPath(anyPath);
  FileInfo info;
  if (GetFileInfo(path, &info) == FileError::kNone) return info.isFolder;
  const std::string parent = path.substr(0, path.rfind(kSeparator) + 1);
  return (parent.empty() || parent == kRoot || CreateFolders(parent)) &&
         (CreateFolder(path) || (GetFileInfo(path, &info) == FileError::kNone && info.isFolder));
}

bool CreateFile(std::string_view path, bool mustBeNew) {
  const Entry entry(path);
  const Handle handle(OpenEntry(entry, O_RDWR | O_CREAT | O_EXCL));
  if (handle.number < 0) {
    FileInfo info;
    return !mustBeNew && ReadInfo(entry, &info) == FileError::kNone && !info.isFolder;
  }
  ShareLikeFolder(handle.number, entry);
  return true;
}

bool RemoveFile(std::string_view path) { return RemoveFileAt(Entry(path)); }
bool RemoveFolder(std::string_view path) { return RemoveFolderAt(Entry(path)); }

bool RemoveTree(std::string_view path, bool continueOnError) {
  return RemoveTreeAt(Entry(path), continueOnError);
}

bool CopyTree(std::string_view from, std::string_view to) {
  return CopyTreeTo(Entry(from).Target(), Entry(to));
}

bool Move(std::string_view anyFrom, std::string_view anyTo) {
  const Entry from(anyFrom), to(anyTo);
  if (from.Path() != to.Path()) return RenameToNew(from, to);

  // Only the case of the name changes.
  std::string asked = NativePath(anyTo);
  while (asked.ends_with(kSeparator)) asked.pop_back();
  const Entry renamed = from.Beside(asked.substr(asked.rfind(kSeparator) + 1));
  return renamed.Name() == std::string_view(from.Name()) ? from.Exists()
                                                         : RenameToNew(from, renamed);
}

bool FlushFolder(std::string_view path) { return Flush(Entry(path).Target()); }

std::string GetCurrentFolder() {
  char* const path = getcwd(nullptr, 0);
  const std::string result = path ? path : "";
  std::free(path);
  return NativeFolderPath(result);
}

bool SetCurrentFolder(std::string_view path) {
  return fchdir(Handle(OpenEntry(Entry(path).Target(), O_PATH | O_DIRECTORY)).number) == 0;
}

File& File::operator=(File&& other) noexcept {
  if (this != &other) {
    Close();
    handle_ = std::exchange(other.handle_, -1);
    entry_ = std::move(other.entry_);
  }
  return *this;
}

FileError File::Open(std::string_view path, Mode mode) {
  Close();
  entry_ = Entry(path);
  const Entry target = entry_.Target();
  FileInfo info;
  const FileError missing = ReadInfo(target, &info);
  if (missing != FileError::kNone) return missing;
  if (mode != Mode::kRead && info.isReadOnly) return FileError::kOther;

  FileError error;
  handle_ = OpenLocked(target, mode == Mode::kRead ? O_RDONLY : O_RDWR,
                       mode == Mode::kWrite ? F_WRLCK : F_RDLCK, &error);
  return error;
}

bool File::IsAt(std::string_view path) const { return LeadsTo(Entry(path).Target(), handle_); }

void File::Close() { host::Close(&handle_); }

int64_t File::ReadAt(int64_t position, void* bytes, int64_t count) const {
  return ReadBytes(handle_, position, bytes, count);
}

int64_t File::WriteAt(int64_t position, const void* bytes, int64_t count) {
  int64_t done = 0;
  while (done < count) {
    const ssize_t moved = pwrite(handle_, static_cast<const char*>(bytes) + done,
                                 static_cast<size_t>(count - done), position + done);
    if (moved < 0 && errno == EINTR) continue;
    if (moved <= 0) break;
    done += moved;
  }
  return done;
}

int64_t File::GetSize() const { return ReadSize(handle_); }

bool File::SetSize(int64_t size) { return ftruncate(handle_, size) == 0; }
bool File::Flush() { return fsync(handle_) == 0; }

std::optional<std::string> File::ReadAll(int64_t longest) const {
  return ReadWhole(handle_, longest);
}

bool File::Replace(std::string_view content) {
  // Another computer may have come between when this file was opened.
  if (!IsOpen() || !LeadsTo(entry_.Target(), handle_)) return false;
  NewContent next(entry_);
  return next.Write(content, handle_) == FileError::kNone && next.Install(true, &handle_);
}

bool File::LockRange(int64_t position, int64_t count, bool alone) {
  return LockBytes(handle_, position, count, alone ? F_WRLCK : F_RDLCK);
}
void File::UnlockRange(int64_t position, int64_t count) {
  LockBytes(handle_, position, count, F_UNLCK);
}

FileError SaveNewFile(std::string_view path, std::string_view content) {
  return SaveWhole(Entry(path), content, false);
}

FileError SaveFile(std::string_view path, std::string_view content) {
  for (int attempt = 0; attempt < 10; ++attempt) {
    const Entry entry(path);
    FileInfo info;
    FileError error = ReadInfo(entry, &info);
    const bool isLink = error == FileError::kNone && info.isLink;
    File old;
    if (error == FileError::kNone) {
      error = isLink ? FileError::kNotFound : old.Open(path, File::Mode::kWrite);
    }
    if (error == FileError::kNone) {
      return old.Replace(content) ? FileError::kNone : FileError::kOther;
    }
    if (error != FileError::kNotFound) return error;

    const FileError failure = SaveWhole(entry, content, isLink);
    const bool hasAppeared = failure == FileError::kOther && !isLink && Entry(path).Exists();
    if (!hasAppeared) return failure;
  }
  return FileError::kOther;
}

FileError SaveFileSoon(std::string_view path, std::string_view content) {
  NewContent next(Entry(path), OnDisk::kSoon);
  const FileError error = next.Write(content, -1);
  if (error != FileError::kNone) return error;
  return next.Install(true, nullptr) ? FileError::kNone : FileError::kOther;
}

void RemoveUnfinished(std::string_view folder) {
  for (const FolderEntry& entry : ListFolder(folder)) {
    if (!IsUnfinished(entry)) continue;
    const Entry left(NativeFolderPath(folder) + entry.name);
    const Turn turn(left, Turn::kExchange);
    FileError error;
    int handle = turn.IsMine() ? OpenInTurn(left, O_RDWR, F_WRLCK, &error) : -1;
    if (handle < 0) continue;  // somebody is writing it
    Close(&handle);
    RemoveFileAt(left);
  }
}

std::optional<std::string> LoadFile(std::string_view path, int64_t longest) {
  File file;
  if (file.Open(path, File::Mode::kRead) != FileError::kNone) return std::nullopt;
  return file.ReadAll(longest);
}

}  // namespace host
