#include "host/base/entry.h"

#include <dirent.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <climits>

#include "host/base/files.h"
#include "host/base/folders.h"
#include "host/base/text.h"

namespace host {
namespace {

// Whether nobody else can have put a link into the folder. In the program's own folder others could
// as well exchange the program.
bool IsGuarded(int folder) {
  struct stat info, program;
  if (fstat(folder, &info) != 0) return false;
  const bool isOwn = info.st_uid == 0 || info.st_uid == geteuid();
  if (isOwn && !(info.st_mode & (S_IWGRP | S_IWOTH))) return true;
  return stat(ProgramFolder().c_str(), &program) == 0 && program.st_dev == info.st_dev &&
         program.st_ino == info.st_ino;
}

// The text of a link; empty for what isn't one. Nothing when the link is not to be followed.
std::optional<std::string> ReadLink(int folder, const char* name) {
  const Handle link(openat(folder, name, O_PATH | O_NOFOLLOW | O_CLOEXEC));
  struct stat info;
  if (fstat(link.number, &info) != 0 || !S_ISLNK(info.st_mode)) return "";
  char text[PATH_MAX];
  const ssize_t length = IsGuarded(folder) ? readlinkat(link.number, "", text, sizeof text) : -1;
  if (length <= 0) return std::nullopt;
  return std::string(text, static_cast<size_t>(length));
}

// Takes the first name off the way; the root is a name of its own.
std::string TakeName(std::string* way) {
  const size_t end = std::min(way->find(kSeparator), way->size());
  const std::string name = way->substr(0, end);
  way->erase(0, way->find_first_not_of(kSeparator, end));
  return name.empty() ? std::string(kRoot) : name;
}

}  // namespace

Handle::~Handle() {
  if (number >= 0) close(number);
}

Entry::Entry(std::string_view anyPath) {
  std::string path = NativePath(anyPath);
  while (path.size() > 1 && path.ends_with(kSeparator)) path.pop_back();
  const char* const start = path.starts_with(kSeparator) ? kRoot.data() : ".";
  folder_ = std::make_shared<Handle>(open(start, O_PATH | O_DIRECTORY | O_CLOEXEC));
  Walk(std::move(path), false);
}

Entry Entry::Target() const {
  Entry target = *this;
  if (Exists()) target.Walk(name_, true);
  target.path_ = path_;
  return target;
}

Entry Entry::Beside(std::string_view name) const {
  Entry other;
  other.folder_ = folder_;
  if (!name_.empty()) other.name_ = name;  // else the folder is missing
  return other;
}

Entry Entry::Inside() const {
  Entry inside = *this;
  if (inside.EnterFolder()) {
    inside.name_ = ".";
  } else {
    inside.Close(errno);
  }
  return inside;
}

bool Entry::Exists() const {
  struct stat info;
  return fstatat(Folder(), Name(), &info, AT_SYMLINK_NOFOLLOW) == 0;
}

std::optional<std::vector<Entry::Listed>> Entry::ReadList() const {
  const int handle = openat(Folder(), ".", O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  DIR* const stream = handle < 0 ? nullptr : fdopendir(handle);
  if (!stream) {
    if (handle >= 0) close(handle);
    return std::nullopt;
  }
  std::vector<Listed> list;
  for (errno = 0; const dirent* entry = readdir(stream); errno = 0) {
    const std::string_view name = entry->d_name;
    if (name != "." && name != "..") list.emplace_back(std::string(name), entry->d_type == DT_DIR);
  }
  const bool isWhole = errno == 0;
  closedir(stream);
  return isWhole ? std::optional(std::move(list)) : std::nullopt;
}

// Goes along the way from the present folder on. With `toTarget` a link at its end is followed,
// too.
void Entry::Walk(std::string way, bool toTarget) {
  constexpr int kMostLinks = 40;
  name_.clear();
  size_t asked = way.size();  // so much of the path is left; the texts of links are put before it
  for (int links = 0; !way.empty();) {
    const bool isAsked = way.size() <= asked;
    name_ = TakeName(&way);
    FindSpelling();
    if (isAsked) path_ = NativeFolderPath(path_) + name_;
    if (way.empty() && !toTarget) return;
    if (!way.empty() && EnterFolder()) continue;

    const int reason = errno;
    const std::optional<std::string> link = ReadLink(Folder(), Name());
    if (link && link->empty() && way.empty()) return;
    asked = std::min(asked, way.size());
    if (!link || link->empty() || ++links > kMostLinks) {
      if (asked > 0) path_ = NativeFolderPath(path_) + way.substr(way.size() - asked);
      return Close(link && link->empty() ? reason : ELOOP);
    }
    way = *link + kSeparator + way;
  }
}

bool Entry::EnterFolder() {
  auto next = std::make_shared<Handle>(
      openat(Folder(), Name(), O_PATH | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC));
  if (next->number < 0) return false;
  folder_ = std::move(next);
  return true;
}

// From then on every call fails: the system finds an empty name missing, and any other one in no
// folder.
void Entry::Close(int reason) {
  folder_ = std::make_shared<Handle>(-1);
  if (reason == ENOENT || reason == ENOTDIR) name_.clear();
}

// Takes the name as the disk spells it. Of several names that differ from this one only in case,
// the first by bytes counts.
void Entry::FindSpelling() {
  if (Exists()) return;
  std::string found;
  for (const auto& [name, isFolder] : ReadList().value_or(std::vector<Listed>())) {
    if (EqualNoCase(name, name_) && (found.empty() || name < found)) found = name;
  }
  if (!found.empty()) name_ = found;
}

}  // namespace host
