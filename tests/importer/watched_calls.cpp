#include "tests/importer/watched_calls.h"

#include <dirent.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <climits>
#include <cstdarg>
#include <cstdio>
#include <utility>

namespace {

const std::function<int(const SystemCall&)>* currentWatcher = nullptr;

bool Fails(SystemCall::Kind kind, const char* path) {
  if (!currentWatcher) return false;
  const auto* const watcher = std::exchange(currentWatcher, nullptr);
  const int error = (*watcher)({kind, path});
  currentWatcher = watcher;
  errno = error;
  return error != 0;
}

bool Fails(SystemCall::Kind kind, int handle) {
  if (!currentWatcher) return false;
  const std::string link = "/proc/self/fd/" + std::to_string(handle);
  char path[PATH_MAX] = {};
  return readlink(link.c_str(), path, sizeof path - 1) > 0 && Fails(kind, path);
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

int open(const char* path, int flags, ...) {
  static const auto real = FindReal(open, "open");
  if (!(flags & O_CREAT)) return real(path, flags);
  va_list rest;
  va_start(rest, flags);
  const mode_t rights = va_arg(rest, mode_t);
  va_end(rest);
  return Fails(SystemCall::kGrow, path) ? -1 : real(path, flags, rights);
}

ssize_t pwrite(int handle, const void* bytes, size_t count, off_t position) {
  static const auto real = FindReal(pwrite, "pwrite");
  return Fails(SystemCall::kGrow, handle) ? -1 : real(handle, bytes, count, position);
}

int mkdir(const char* path, mode_t rights) noexcept {
  static const auto real = FindReal(mkdir, "mkdir");
  return Fails(SystemCall::kGrow, path) ? -1 : real(path, rights);
}

int ftruncate(int handle, off_t size) noexcept {
  static const auto real = FindReal(ftruncate, "ftruncate");
  return Fails(SystemCall::kChange, handle) ? -1 : real(handle, size);
}

int rename(const char* from, const char* to) noexcept {
  static const auto real = FindReal(rename, "rename");
  return Fails(SystemCall::kChange, to) ? -1 : real(from, to);
}

int renameat2(int fromFolder, const char* from, int toFolder, const char* to,
              unsigned flags) noexcept {
  static const auto real = FindReal(renameat2, "renameat2");
  return Fails(SystemCall::kChange, to) ? -1 : real(fromFolder, from, toFolder, to, flags);
}

int unlink(const char* path) noexcept {
  static const auto real = FindReal(unlink, "unlink");
  return Fails(SystemCall::kChange, path) ? -1 : real(path);
}

int rmdir(const char* path) noexcept {
  static const auto real = FindReal(rmdir, "rmdir");
  return Fails(SystemCall::kChange, path) ? -1 : real(path);
}

int fsync(int handle) {
  static const auto real = FindReal(fsync, "fsync");
  return Fails(SystemCall::kFlush, handle) ? -1 : real(handle);
}

ssize_t pread(int handle, void* bytes, size_t count, off_t position) {
  static const auto real = FindReal(pread, "pread");
  return Fails(SystemCall::kRead, handle) ? -1 : real(handle, bytes, count, position);
}

int lstat(const char* path, struct stat* info) noexcept {
  static const auto real = FindReal(lstat, "lstat");
  return Fails(SystemCall::kLook, path) ? -1 : real(path, info);
}

DIR* opendir(const char* path) {
  static const auto real = FindReal(opendir, "opendir");
  return Fails(SystemCall::kLook, path) ? nullptr : real(path);
}

}  // extern "C"
