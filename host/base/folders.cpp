#include "host/base/folders.h"

#include <pwd.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "host/base/files.h"

namespace host {
namespace {

std::string programFolder;

std::string Ended(std::string path) {
  if (!path.ends_with(kSeparator)) path += kSeparator;
  return path;
}

// An absolute path from the environment, or nothing.
std::string FromEnvironment(const char* name) {
  const char* const value = std::getenv(name);
  return value && value[0] == kSeparator ? Ended(value) : std::string();
}

std::string HomeFolder() {
  const std::string home = FromEnvironment("HOME");
  if (!home.empty()) return home;
  const passwd* const user = getpwuid(getuid());
  return user && user->pw_dir ? Ended(user->pw_dir) : std::string(kRoot);
}

std::string UserFolder(const char* variable, const char* below) {
  std::string folder = FromEnvironment(variable);
  if (folder.empty()) folder = HomeFolder() + below;
  folder += "tapwise/";
  CreateFolders(folder);
  return folder;
}

}  // namespace

std::string ConfigFolder() { return UserFolder("XDG_CONFIG_HOME", ".config/"); }
std::string DataFolder() { return UserFolder("XDG_DATA_HOME", ".local/share/"); }

std::string TempFolder() {
  const std::string folder = FromEnvironment("TMPDIR");
  return folder.empty() ? "/tmp/" : folder;
}

std::string ProgramFolder() {
  if (!programFolder.empty()) return programFolder;
  const std::string told = FromEnvironment("TPW_PROGRAM_FOLDER");
  if (!told.empty()) return told;
  std::error_code error;
  return Ended(std::filesystem::read_symlink("/proc/self/exe", error).parent_path());
}

void SetProgramFolder(std::string_view path) {
  programFolder = path.empty() ? std::string() : Ended(NativePath(path));
}

}  // namespace host
