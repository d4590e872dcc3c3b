#include "tests/importer/watched_calls.h"

#include <dirent.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <climits>
#include <cstdarg>
#include <cstdio>
#include <utility>

namespace {

const std::function<int(const SystemCall&)>* currentWatcher = nullptr;

bool Fails(SystemCall::Kind kind, const std::string& path) {
  if (!currentWatcher || path.empty()) return false;
  const auto* const watcher = std::exchange(currentWatcher, nullptr);
  const int error = (*watcher)({kind, path});
  currentWatcher = watcher;
  errno = error;
  return error != 0;
}

// Empty for a handle that isn't open.
std::string PathOf(int handle) {
  const std::string link = "/proc/self/fd/" + std::to_string(handle);
  char path[PATH_MAX] = {};
  return readlink(link.c_str(), path, sizeof path - 1) > 0 ? path : "";
}

bool Fails(SystemCall::Kind kind, int handle) {
  return currentWatcher && Fails(kind, PathOf(handle));
}

bool Fails(SystemCall::Kind kind, int folder, const std::string& name) {
  if (!currentWatcher) return false;
  const std::string path = PathOf(folder);
  return Fails(kind, path.empty() || name == "." ? path : path + "/" + name);
}

// Network shares refuse to rename, replace or remove what is open, or lose it; nor can a folder be
// renamed while something in it is open.
void ExpectClosed(int folder, const std::string& name) {
  if (!currentWatcher) return;
  const std::string path = PathOf(folder) + "/" + name;
  constexpr int kMostHandles = 100;
  for (int handle = 3; handle < kMostHandles; ++handle) {
    struct stat info;
    if (fstat(handle, &info) != 0 || !S_ISREG(info.st_mode)) continue;
    const std::string opened = PathOf(handle) + "/";
    EXPECT_FALSE(opened.starts_with(path + "/")) << opened << " is open while " << path << " moves";
  }
}

template <class Function>
Function* FindReal(Function&, const char* name) {
  return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

}  // namespace

WatchedCalls::WatchedCalls(std::function<int(const SystemCall&)> watcher)
    : watcher_(std::move(watcher)) {
  currentWatcher = &watcher_;
}
WatchedCalls::~WatchedCalls() { currentWatcher = nullptr; }

extern "C" {

int openat(int folder, const char* name, int flags, ...) {
  static const auto real = FindReal(openat, "openat");
  if (!(flags & O_CREAT)) return real(folder, name, flags);
  va_list rest;
  va_start(rest, flags);
  const mode_t rights = va_arg(rest, mode_t);
  va_end(rest);
  return Fails(SystemCall::kGrow, folder, name) ? -1 : real(folder, name, flags, rights);
}

ssize_t pwrite(int handle, const void* bytes, size_t count, off_t position) {
  static const auto real = FindReal(pwrite, "pwrite");
  return Fails(SystemCall::kGrow, handle) ? -1 : real(handle, bytes, count, position);
}

int mkdirat(int folder, const char* name, mode_t rights) noexcept {
  static const auto real = FindReal(mkdirat, "mkdirat");
  return Fails(SystemCall::kGrow, folder, name) ? -1 : real(folder, name, rights);
}

int ftruncate(int handle, off_t size) noexcept {
  static const auto real = FindReal(ftruncate, "ftruncate");
  return Fails(SystemCall::kChange, handle) ? -1 : real(handle, size);
}

int renameat(int fromFolder, const char* from, int toFolder, const char* to) noexcept {
  static const auto real = FindReal(renameat, "renameat");
  ExpectClosed(fromFolder, from);
  ExpectClosed(toFolder, to);
  return Fails(SystemCall::kChange, toFolder, to) ? -1 : real(fromFolder, from, toFolder, to);
}

int renameat2(int fromFolder, const char* from, int toFolder, const char* to,
              unsigned flags) noexcept {
  static const auto real = FindReal(renameat2, "renameat2");
  ExpectClosed(fromFolder, from);
  ExpectClosed(toFolder, to);
  return Fails(SystemCall::kChange, toFolder, to) ? -1
                                                  : real(fromFolder, from, toFolder, to, flags);
}

int unlinkat(int folder, const char* name, int flags) noexcept {
  static const auto real = FindReal(unlinkat, "unlinkat");
  ExpectClosed(folder, name);
  return Fails(SystemCall::kChange, folder, name) ? -1 : real(folder, name, flags);
}

int fsync(int handle) {
  static const auto real = FindReal(fsync, "fsync");
  return Fails(SystemCall::kFlush, handle) ? -1 : real(handle);
}

ssize_t pread(int handle, void* bytes, size_t count, off_t position) {
  static const auto real = FindReal(pread, "pread");
  return Fails(SystemCall::kRead, handle) ? -1 : real(handle, bytes, count, position);
}

int fstatat(int folder, const char* name, struct stat* info, int flags) noexcept {
  static const auto real = FindReal(fstatat, "fstatat");
  return Fails(SystemCall::kLook, folder, name) ? -1 : real(folder, name, info, flags);
}

DIR* fdopendir(int handle) {
  static const auto real = FindReal(fdopendir, "fdopendir");
  return Fails(SystemCall::kLook, handle) ? nullptr : real(handle);
}

}  // extern "C"
