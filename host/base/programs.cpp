#include "host/base/programs.h"

#include <spawn.h>
#include <unistd.h>

#include "host/base/files.h"

namespace host {
namespace {

bool Start(const char* program, const char* argument) {
  char* const arguments[] = {const_cast<char*>(program), const_cast<char*>(argument), nullptr};
  pid_t child;
  return posix_spawnp(&child, program, nullptr, nullptr, arguments, environ) == 0;
}

}  // namespace

bool OpenFile(std::string_view path, std::string_view folder) {
  const std::string previous = GetCurrentFolder();
  if (!SetCurrentFolder(folder)) return false;
  std::string file = FindPath(path);
  if (!file.starts_with(kSeparator)) file = GetCurrentFolder() + file;

  FileInfo info;
  bool started = false;
  if (GetFileInfo(file, &info) == FileError::kNone) {
    const bool isProgram = !info.isFolder && access(file.c_str(), X_OK) == 0;
    started = isProgram ? Start(file.c_str(), nullptr) : Start("xdg-open", file.c_str());
  }
  SetCurrentFolder(previous);
  return started;
}

}  // namespace host
