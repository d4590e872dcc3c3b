#include "host/base/files.h"

#include <dirent.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>

#include "host/base/text.h"

namespace host {
namespace {

// The byte that stands for the whole file when it is locked. Others lock bytes below it.
constexpr int64_t kWholeFile = int64_t{1} << 62;

FileError ToFileError(int error) {
  return error == ENOENT || error == ENOTDIR ? FileError::kNotFound : FileError::kOther;
}

bool HasEntry(const std::string& path) {
  struct stat info;
  return lstat(path.c_str(), &info) == 0;
}

// False when not all names could be read.
template <class Visit>
bool VisitFolder(const std::string& folder, Visit visit) {
  DIR* const stream = opendir(folder.empty() ? "." : folder.c_str());
  if (!stream) return false;
  for (errno = 0; const dirent* entry = readdir(stream); errno = 0) {
    const std::string_view name = entry->d_name;
    if (name != "." && name != "..") visit(name);
  }
  const bool isWhole = errno == 0;
  closedir(stream);
  return isWhole;
}

// The name in the folder that differs only in case; of several the first by bytes. Else the name.
std::string FindName(const std::string& folder, std::string_view name) {
  std::string found;
  VisitFolder(folder, [&](std::string_view entry) {
    if (EqualNoCase(entry, name) && (found.empty() || entry < found)) found = entry;
  });
  return found.empty() ? std::string(name) : found;
}

// The folder part with its separator, and the name.
std::pair<std::string, std::string> SplitPath(const std::string& path) {
  const size_t cut = path.rfind(kSeparator) + 1;
  return {path.substr(0, cut), path.substr(cut)};
}

// Moves without overwriting, also where the file system can't promise that by itself.
bool RenameToNew(const std::string& from, const std::string& to) {
  if (renameat2(AT_FDCWD, from.c_str(), AT_FDCWD, to.c_str(), RENAME_NOREPLACE) == 0) return true;
  if (errno != EINVAL && errno != ENOSYS) return false;
  if (HasEntry(to)) {
    errno = EEXIST;
    return false;
  }
  return rename(from.c_str(), to.c_str()) == 0;
}

// Of the folder that holds the entry.
bool ReadParent(const std::string& path, struct stat* parent) {
  const std::string folder = SplitPath(path).first;
  return stat(folder.empty() ? "." : folder.c_str(), parent) == 0;
}

// An account can only give its files to a group that it belongs to.
bool SetGroup(int handle, gid_t group) {
  return fchown(handle, static_cast<uid_t>(-1), group) == 0;
}

// Whoever may write in the parent may then write in the entry.
void TakeParentsRights(int handle, const struct stat& parent) {
  struct stat own;
  if (!(parent.st_mode & (S_IWGRP | S_IWOTH)) || fstat(handle, &own) != 0) return;
  // What one group may do is not handed to another one.
  const bool hasGroup = own.st_gid == parent.st_gid || SetGroup(handle, parent.st_gid);
  if (!hasGroup && !(parent.st_mode & S_IWOTH)) return;
  const mode_t passedOn = S_ISDIR(own.st_mode) ? 0077 : 0066;
  fchmod(handle, (own.st_mode | (parent.st_mode & passedOn)) & 07777);
}

// What a shared folder allows holds for what is made in it.
void ShareLikeFolder(int handle, const std::string& path) {
  struct stat parent;
  if (ReadParent(path, &parent) && !(parent.st_mode & S_ISVTX)) TakeParentsRights(handle, parent);
}

bool LockBytes(int handle, int64_t position, int64_t count, short kind) {
  struct flock lock {};
  lock.l_type = kind;
  lock.l_whence = SEEK_SET;
  lock.l_start = position;
  lock.l_len = count;
  return fcntl(handle, F_OFD_SETLK, &lock) == 0;
}

bool LeadsTo(const std::string& path, int handle) {
  struct stat named, opened;
  return stat(path.c_str(), &named) == 0 && fstat(handle, &opened) == 0 &&
         named.st_dev == opened.st_dev && named.st_ino == opened.st_ino;
}

// Opens and locks. The answer is the handle, or -1 and the reason.
int OpenLocked(const std::string& path, int flags, short lock, FileError* error) {
  for (;;) {
    const int handle = open(path.c_str(), flags | O_CLOEXEC | O_NONBLOCK, 0666);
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
    if (LeadsTo(path, handle)) {
      *error = FileError::kNone;
      return handle;
    }
    close(handle);  // somebody put another file in its place
  }
}

bool WriteWhole(int handle, std::string_view content) {
  if (ftruncate(handle, 0) != 0) return false;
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
  explicit NewContent(const std::string& path) : path_(path) {
    const auto [folder, name] = SplitPath(path);
    beside_ = folder + "." + name + ".new";
  }
  ~NewContent() {
    if (handle_ < 0) return;
    unlink(beside_.c_str());
    close(handle_);
  }

  // `old` is the file whose rights it takes, or -1.
  FileError Write(std::string_view content, int old) {
    FileError error;
    handle_ = OpenLocked(beside_, O_RDWR | O_CREAT | O_NOFOLLOW, F_WRLCK, &error);
    if (handle_ < 0 && error == FileError::kOther && unlink(beside_.c_str()) == 0) {
      // Left behind by another account that was cut off.
      handle_ = OpenLocked(beside_, O_RDWR | O_CREAT | O_NOFOLLOW, F_WRLCK, &error);
    }
    if (handle_ < 0) return error;
    TakeRights(old);
    return WriteWhole(handle_, content) && fsync(handle_) == 0 ? FileError::kNone
                                                               : FileError::kOther;
  }

  // Puts the content in its place. The answer is its handle, locked, or -1.
  int Install(bool overwrite) {
    const bool done =
        overwrite ? rename(beside_.c_str(), path_.c_str()) == 0 : RenameToNew(beside_, path_);
    if (!done) return -1;
    FlushFolder(SplitPath(path_).first);
    return std::exchange(handle_, -1);
  }

 private:
  void TakeRights(int old) {
    struct stat info;
    if (old < 0 || fstat(old, &info) != 0) {
      ShareLikeFolder(handle_, path_);
      return;
    }
    // Only the administrator can keep another owner. Through the group that one still has access.
    if (fchown(handle_, info.st_uid, info.st_gid) != 0) SetGroup(handle_, info.st_gid);
    fchmod(handle_, info.st_mode & 07777);
  }

  std::string path_;
  std::string beside_;
  int handle_ = -1;
};

FileInfo ToFileInfo(const struct stat& info, std::string_view name, bool isLink) {
  return {S_ISDIR(info.st_mode),
          isLink,
          !(info.st_mode & S_IWUSR),
          name.starts_with('.'),
          info.st_size,
          info.st_mtim.tv_sec * int64_t{1'000'000'000} + info.st_mtim.tv_nsec};
}

// `path` is spelled as on the disk.
FileError ReadInfo(const std::string& path, FileInfo* result) {
  struct stat own, target;
  if (lstat(path.c_str(), &own) != 0) return ToFileError(errno);
  const bool isLink = S_ISLNK(own.st_mode);
  const bool leadsSomewhere = isLink && stat(path.c_str(), &target) == 0;
  *result = ToFileInfo(leadsSomewhere ? target : own, SplitPath(path).second, isLink);
  return FileError::kNone;
}

// Takes all entries that can be looked at. False when there may be more.
bool ReadEntries(std::string_view path, std::vector<FolderEntry>* entries) {
  const std::string folder = NativeFolderPath(FindPath(path));
  bool areAllSeen = true;
  const bool isListed = VisitFolder(folder, [&](std::string_view name) {
    if (name.find('\\') != std::string_view::npos) return;
    FolderEntry entry{std::string(name), {}};
    const FileError error = ReadInfo(folder + entry.name, &entry.info);
    if (error == FileError::kNone) entries->push_back(std::move(entry));
    if (error == FileError::kOther) areAllSeen = false;
  });
  std::sort(entries->begin(), entries->end(), [](const FolderEntry& a, const FolderEntry& b) {
    const int order = CompareNoCase(a.name, b.name);
    return order != 0 ? order < 0 : a.name < b.name;
  });
  return isListed && areAllSeen;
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

std::string FindPath(std::string_view anyPath) {
  std::string path = NativePath(anyPath);
  while (path.size() > 1 && path.ends_with(kSeparator)) path.pop_back();
  if (path.empty() || HasEntry(path)) return path;

  auto [folder, name] = SplitPath(path);
  if (folder != kRoot) folder = NativeFolderPath(FindPath(folder));
  return folder + FindName(folder, name);
}

FileError GetFileInfo(std::string_view path, FileInfo* info) {
  return ReadInfo(FindPath(path), info);
}

bool SetReadOnly(std::string_view anyPath, bool readOnly) {
  const std::string path = FindPath(anyPath);
  struct stat info;
  if (stat(path.c_str(), &info) != 0) return false;
  const mode_t rights = readOnly ? info.st_mode & ~0222u : info.st_mode | S_IWUSR;
  return chmod(path.c_str(), rights & 07777) == 0;
}

WriteAccess CheckWriteAccess(std::string_view anyPath) {
  const std::string path = FindPath(anyPath);
  FileInfo info;
  ReadInfo(path, &info);
  const int needed = R_OK | W_OK | (info.isFolder ? X_OK : 0);
  if (faccessat(AT_FDCWD, path.c_str(), needed, AT_EACCESS) != 0) {
    return errno == EROFS ? WriteAccess::kReadOnlyDisk : WriteAccess::kNoRights;
  }
  if (info.isReadOnly && !info.isFolder) return WriteAccess::kNoRights;  // as File::Open has it
  struct statvfs disk;
  const bool isFull = statvfs(path.c_str(), &disk) == 0 && disk.f_blocks > 0 && disk.f_bavail == 0;
  return isFull ? WriteAccess::kFullDisk : WriteAccess::kAllowed;
}

bool CanListFolder(std::string_view path) {
  DIR* const stream = opendir(NativeFolderPath(FindPath(path)).c_str());
  if (!stream) return false;
  closedir(stream);
  return true;
}

std::vector<FolderEntry> ListFolder(std::string_view path) {
  std::vector<FolderEntry> entries;
  ReadEntries(path, &entries);
  return entries;
}

std::optional<std::vector<FolderEntry>> ListWholeFolder(std::string_view path) {
  std::vector<FolderEntry> entries;
  if (path.empty() || !ReadEntries(path, &entries)) return std::nullopt;
  return entries;
}

bool CreateFolder(std::string_view anyPath) {
  const std::string path = FindPath(anyPath);
  if (mkdir(path.c_str(), 0777) != 0) return false;
  const int handle = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (handle >= 0) {
    ShareLikeFolder(handle, path);
    close(handle);
  }
  return true;
}

void ShareFolder(std::string_view anyPath) {
  const std::string path = FindPath(anyPath);
  const int handle = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC);
  if (handle < 0) return;
  struct stat parent;
  if (ReadParent(path, &parent)) TakeParentsRights(handle, parent);
  close(handle);
}

bool CreateFolders(std::string_view anyPath) {
  const std::string path = FindPath(anyPath);
  FileInfo info;
  if (ReadInfo(path, &info) == FileError::kNone) return info.isFolder;
  const std::string parent = SplitPath(path).first;
  return (parent.empty() || parent == kRoot || CreateFolders(parent)) &&
         (CreateFolder(path) || (ReadInfo(path, &info) == FileError::kNone && info.isFolder));
}

bool CreateFile(std::string_view anyPath, bool mustBeNew) {
  const std::string path = FindPath(anyPath);
  const int handle = open(path.c_str(), O_RDWR | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
  if (handle < 0) {
    FileInfo info;
    return !mustBeNew && ReadInfo(path, &info) == FileError::kNone && !info.isFolder;
  }
  ShareLikeFolder(handle, path);
  close(handle);
  return true;
}

bool RemoveFile(std::string_view path) { return unlink(FindPath(path).c_str()) == 0; }
bool RemoveFolder(std::string_view path) { return rmdir(FindPath(path).c_str()) == 0; }

bool Move(std::string_view anyFrom, std::string_view anyTo) {
  const std::string from = FindPath(anyFrom);
  const std::string to = FindPath(anyTo);
  if (from != to) return RenameToNew(from, to);

  // Only the case of the name changes.
  std::string asked = NativePath(anyTo);
  while (asked.ends_with(kSeparator)) asked.pop_back();
  const std::string renamed = SplitPath(from).first + SplitPath(asked).second;
  return renamed == from ? HasEntry(from) : RenameToNew(from, renamed);
}

bool FlushFolder(std::string_view path) {
  const int handle = open(path.empty() ? "." : FindPath(path).c_str(), O_RDONLY | O_CLOEXEC);
  if (handle < 0) return false;
  // Some file systems of networks have nothing to flush, and say so.
  const bool isFlushed = fsync(handle) == 0 || errno == EINVAL;
  close(handle);
  return isFlushed;
}

bool CopyTimesAndRights(std::string_view from, std::string_view anyTo) {
  const std::string to = FindPath(anyTo);
  struct stat info;
  if (stat(FindPath(from).c_str(), &info) != 0) return false;
  const timespec times[] = {info.st_atim, info.st_mtim};
  return utimensat(AT_FDCWD, to.c_str(), times, 0) == 0 &&
         chmod(to.c_str(), info.st_mode & 07777) == 0;
}

std::string GetCurrentFolder() {
  char* const path = getcwd(nullptr, 0);
  const std::string result = path ? path : "";
  std::free(path);
  return NativeFolderPath(result);
}

bool SetCurrentFolder(std::string_view path) { return chdir(FindPath(path).c_str()) == 0; }

File& File::operator=(File&& other) noexcept {
  if (this != &other) {
    Close();
    handle_ = std::exchange(other.handle_, -1);
    path_ = std::move(other.path_);
  }
  return *this;
}

FileError File::Open(std::string_view anyPath, Mode mode) {
  Close();
  const std::string path = FindPath(anyPath);
  FileInfo info;
  const FileError missing = ReadInfo(path, &info);
  if (missing != FileError::kNone) return missing;
  if (mode != Mode::kRead && info.isReadOnly) return FileError::kOther;

  // What a link leads to is the file that will be replaced.
  char* const real = realpath(path.c_str(), nullptr);
  path_ = real ? real : path;
  std::free(real);
  FileError error;
  handle_ = OpenLocked(path_, mode == Mode::kRead ? O_RDONLY : O_RDWR,
                       mode == Mode::kWrite ? F_WRLCK : F_RDLCK, &error);
  return error;
}

bool File::IsAt(std::string_view path) const { return LeadsTo(FindPath(path), handle_); }

void File::Close() {
  if (handle_ >= 0) close(std::exchange(handle_, -1));
}

int64_t File::ReadAt(int64_t position, void* bytes, int64_t count) const {
  int64_t done = 0;
  while (done < count) {
    const ssize_t moved = pread(handle_, static_cast<char*>(bytes) + done,
                                static_cast<size_t>(count - done), position + done);
    if (moved < 0 && errno == EINTR) continue;
    if (moved <= 0) break;
    done += moved;
  }
  return done;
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

int64_t File::GetSize() const {
  struct stat info;
  return fstat(handle_, &info) == 0 ? info.st_size : 0;
}

bool File::SetSize(int64_t size) { return ftruncate(handle_, size) == 0; }
bool File::Flush() { return fsync(handle_) == 0; }

std::string File::ReadAll() const {
  std::string content(static_cast<size_t>(GetSize()), '\0');
  content.resize(static_cast<size_t>(ReadAt(0, content.data(), std::ssize(content))));
  return content;
}

bool File::Replace(std::string_view content) {
  if (!IsOpen()) return false;
  NewContent next(path_);
  if (next.Write(content, handle_) != FileError::kNone) return false;
  const int handle = next.Install(true);
  if (handle < 0) return false;
  close(std::exchange(handle_, handle));
  return true;
}

bool File::LockRange(int64_t position, int64_t count, bool alone) {
  return LockBytes(handle_, position, count, alone ? F_WRLCK : F_RDLCK);
}
void File::UnlockRange(int64_t position, int64_t count) {
  LockBytes(handle_, position, count, F_UNLCK);
}

FileError SaveFile(std::string_view path, std::string_view content) {
  for (int attempt = 0; attempt < 10; ++attempt) {
    File old;
    const FileError error = old.Open(path, File::Mode::kWrite);
    if (error == FileError::kNone) {
      return old.Replace(content) ? FileError::kNone : FileError::kOther;
    }
    if (error != FileError::kNotFound) return error;

    NewContent next(FindPath(path));
    const FileError failure = next.Write(content, -1);
    if (failure != FileError::kNone) return failure;
    const int handle = next.Install(false);
    if (handle >= 0) {
      close(handle);
      return FileError::kNone;
    }
    if (errno != EEXIST) return FileError::kOther;  // else one has appeared: replace it
  }
  return FileError::kOther;
}

std::optional<std::string> LoadFile(std::string_view path) {
  File file;
  if (file.Open(path, File::Mode::kRead) != FileError::kNone) return std::nullopt;
  std::string content = file.ReadAll();
  if (std::ssize(content) != file.GetSize()) return std::nullopt;
  return content;
}

}  // namespace host
