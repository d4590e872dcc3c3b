#include "host/base/folders.h"

#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <sstream>

#include "host/base/files.h"

namespace host {
namespace {

std::string programFolder;

// An absolute path from the environment, or nothing.
std::string FromEnvironment(const char* name) {
  const char* const value = std::getenv(name);
  return value && value[0] == kSeparator ? NativeFolderPath(value) : std::string();
}

std::string HomeFolder() {
  const std::string home = FromEnvironment("HOME");
  if (!home.empty()) return home;
  const passwd* const user = getpwuid(getuid());
  return user && user->pw_dir ? NativeFolderPath(user->pw_dir) : std::string(kRoot);
}

std::string BaseFolder(const char* variable, const char* below) {
  const std::string folder = FromEnvironment(variable);
  return folder.empty() ? HomeFolder() + below : folder;
}

constexpr char kConfigVariable[] = "XDG_CONFIG_HOME";
constexpr char kConfigFolder[] = ".config/";

std::string UserFolder(const char* variable, const char* below) {
  const std::string base = BaseFolder(variable, below), folder = base + "tapwise/";
  // Others may look into many a home.
  if (CreateFolders(base) && CreateFolder(folder)) chmod(folder.c_str(), S_IRWXU);
  return folder;
}

}  // namespace

std::string ConfigFolder() { return UserFolder(kConfigVariable, kConfigFolder); }
std::string DataFolder() { return UserFolder("XDG_DATA_HOME", ".local/share/"); }

std::string TempFolder() {
  const std::string folder = FromEnvironment("TMPDIR");
  return folder.empty() ? "/tmp/" : folder;
}

// The desktop keeps the user's choice in a file, in a line such as
// XDG_DOCUMENTS_DIR="$HOME/Papers".
std::string DocumentsFolder() {
  constexpr std::string_view kStart = "\nXDG_DOCUMENTS_DIR=\"";
  constexpr std::string_view kHome = "$HOME/";
  const std::string file = BaseFolder(kConfigVariable, kConfigFolder) + "user-dirs.dirs";
  const std::string lines = "\n" + LoadFile(file).value_or("");
  const size_t start = lines.find(kStart);
  if (start == std::string::npos) return HomeFolder();
  std::string folder = lines.substr(start + kStart.size());
  folder.resize(std::min(folder.find('"'), folder.size()));
  if (folder.starts_with(kHome)) folder.replace(0, kHome.size(), HomeFolder());
  return CanListFolder(folder) ? NativeFolderPath(folder) : HomeFolder();
}

std::vector<std::string> RemovableDrives() {
  std::vector<std::string> drives;
  if (const char* const told = std::getenv("TPW_REMOVABLE_DRIVES")) {
    std::istringstream list(told);
    for (std::string path; std::getline(list, path, ':');) drives.push_back(NativeFolderPath(path));
    return drives;
  }
  const passwd* const user = getpwuid(getuid());
  if (!user) return drives;
  for (const char* const place : {"/media/", "/run/media/"}) {
    const std::string folder = place + std::string(user->pw_name) + kSeparator;
    for (const FolderEntry& entry : ListFolder(folder)) {
      // A folder without a disk in it is left over from an earlier one.
      struct stat disk, computer;
      const std::string path = folder + entry.name;
      const bool isDisk = stat(path.c_str(), &disk) == 0 && stat(folder.c_str(), &computer) == 0 &&
                          disk.st_dev != computer.st_dev;
      if (isDisk) drives.push_back(NativeFolderPath(path));
    }
  }
  return drives;
}

std::string ProgramFolder() {
  if (!programFolder.empty()) return programFolder;
  const std::string told = FromEnvironment("TPW_PROGRAM_FOLDER");
  if (!told.empty()) return told;
  return NativeFolderPath(std::filesystem::path(ProgramFile()).parent_path().string());
}

std::string ProgramFile() {
  std::error_code error;
  return std::filesystem::read_symlink("/proc/self/exe", error).string();
}

void SetProgramFolder(std::string_view path) { programFolder = NativeFolderPath(path); }

}  // namespace host
