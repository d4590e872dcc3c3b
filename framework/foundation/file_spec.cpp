#include "framework/foundation/file_spec.h"

#include <string>

#include "framework/foundation/file_type.h"
#include "framework/foundation/texts.h"
#include "host/base/folders.h"
#include "host/base/text.h"

namespace {

using host::kSeparator;

host::FileError lastError = host::FileError::kNone;
bool isLookOnly = false;

// Takes "PARENT/../" out of the path; one without a parent in front of it stays.
void FoldParents(std::string& path) {
  constexpr std::string_view kUp = "/../";
  for (size_t up = path.find(kUp); up != std::string::npos && up > 0; up = path.find(kUp)) {
    const size_t parent = path.rfind(kSeparator, up - 1);
    if (parent == std::string::npos) return;
    path.erase(parent, up + kUp.size() - 1 - parent);
  }
}

std::string_view LastComponent(std::string_view path) {
  const bool isFolder = path.ends_with(kSeparator);
  if (isFolder) path.remove_suffix(1);
  const size_t cut = path.rfind(kSeparator);
  if (cut == std::string_view::npos) return isFolder ? path : "";
  return path.substr(cut + 1);
}

std::string_view WithoutSeparator(std::string_view path) {
  if (path.size() > 1 && path.ends_with(kSeparator)) path.remove_suffix(1);
  return path;
}

bool IsInside(std::string_view path, std::string_view folder) {
  return path.size() >= folder.size() && host::EqualNoCase(path.substr(0, folder.size()), folder);
}

// Deletes what is at the path and, in a real folder, below it.
bool DeleteEntry(const std::string& path, const host::FileInfo& info, bool continueOnError) {
  if (!info.isFolder || info.isLink) return host::RemoveFile(path);
  for (const host::FolderEntry& entry : host::ListFolder(path)) {
    const std::string child = path + kSeparator + entry.name;
    if (!DeleteEntry(child, entry.info, continueOnError) && !continueOnError) return false;
  }
  // The program itself must not stand in a folder that goes.
  if (IsInside(host::GetCurrentFolder(), path + kSeparator)) host::SetCurrentFolder(host::kRoot);
  return host::RemoveFolder(path);
}

// Fills a new, empty file or folder with the content of another.
bool CopyContent(const std::string& from, bool isFolder, const std::string& to);

// Copies to a path where nothing is yet, and leaves nothing behind when that fails. What somebody
// else has just put there stays as it is.
bool CopyEntry(const std::string& from, bool isFolder, const std::string& to) {
  if (!(isFolder ? host::CreateFolder(to) : host::CreateFile(to, true))) return false;
  if (CopyContent(from, isFolder, to)) return true;
  DeleteEntry(to, {.isFolder = isFolder}, true);
  return false;
}

bool CopyContent(const std::string& from, bool isFolder, const std::string& to) {
  if (!isFolder) {
    const std::optional<std::string> content = host::LoadFile(from);
    return content && host::SaveFile(to, *content) == host::FileError::kNone &&
           host::CopyTimesAndRights(from, to);
  }
  const auto entries = host::ListWholeFolder(from);
  if (!entries) return false;
  for (const host::FolderEntry& entry : *entries) {
    // A link to a folder may lead back here, and the copy would never end.
    if (entry.info.isFolder && entry.info.isLink) return false;
    const std::string name = kSeparator + entry.name;
    if (!CopyEntry(from + name, entry.info.isFolder, to + name)) return false;
  }
  return true;
}

bool CopyWhole(const SFileSpec& source, const SFileSpec& target) {
  if (isLookOnly || !source.Exists() || !target.IsValid() || target.Exists()) return false;
  if (source.IsFolder() && IsInside(target.GetPath(), source.GetPath())) return false;
  const std::string from(WithoutSeparator(source.GetPath()));
  return CopyEntry(from, source.IsFolder(), target.GetPath().c_str());
}

}  // namespace

void SFileSpec::SetLookOnly(bool lookOnly) { isLookOnly = lookOnly; }
bool SFileSpec::IsLookOnly() { return isLookOnly; }
host::FileError SFileSpec::GetLastError() { return lastError; }

void SFileSpec::Clear() {
  *this = SFileSpec();
  lastError = host::FileError::kNone;
}

bool SFileSpec::SetPath(const char* text) {
  std::string path = host::NativePath(text ? text : "");  // `text` may be this spec's own path
  Clear();
  if (path.empty()) return false;
  path = WithoutSeparator(path);

  host::FileInfo info;
  lastError = host::GetFileInfo(path, &info);
  if (lastError == host::FileError::kNone) {
    exists_ = true;
    folder_ = info.isFolder;
    if (folder_) path = host::NativeFolderPath(path);
  } else {
    const size_t cut = path.rfind(kSeparator);
    if (cut == std::string::npos ||
        host::GetFileInfo(path.substr(0, cut + 1), &info) != host::FileError::kNone ||
        !info.isFolder) {
      return false;
    }
  }
  FoldParents(path);
  valid_ = true;
  path_ = path;
  name_ = LastComponent(path);
  return true;
}

bool SFileSpec::Refresh() { return SetPath(path_); }

bool SFileSpec::SetChild(const char* name) {
  if (!exists_) return false;
  if (!folder_) {
    Clear();
    return false;
  }
  return !name || SetPath(path_ + name);
}

bool SFileSpec::SetToParent() {
  if (!valid_) return false;
  std::string_view path = path_;
  if (folder_) path.remove_suffix(1);
  const size_t cut = path.rfind(kSeparator);
  if (cut == std::string_view::npos) {
    Clear();
    return false;
  }
  path_ = SString(path.substr(0, cut + 1));
  name_ = LastComponent(path_);
  exists_ = folder_ = true;
  return true;
}

bool SFileSpec::SetSpecialFolder(SpecialFolder folder) {
  if (isLookOnly) return false;
  switch (folder) {
    case kSettingsFolder:
      return SetPath(host::ConfigFolder().c_str());
    case kTemporaryFolder:
      return SetPath(host::TempFolder().c_str()) || SetSpecialFolder(kSettingsFolder);
    case kMakerFolder:
      SetPath(host::DataFolder().c_str());
      SetChild(SString(text::kMakerFolder));
      break;
    case kInternetFolder:
      SetSpecialFolder(kMakerFolder);
      SetChild(SString(text::kInternetFolder));
      break;
  }
  if (!CreateFolder()) Clear();
  return valid_;
}

bool SFileSpec::HasFileType(const SFileType& type) const {
  const std::string_view path = path_;
  const std::string_view extension = type.GetExtension();
  return exists_ && type.IsValid() && path.size() > extension.size() &&
         host::EqualNoCase(path.substr(path.size() - extension.size()), extension);
}

bool SFileSpec::IsReadOnly() const {
  host::FileInfo info;
  return exists_ && !folder_ && host::GetFileInfo(path_, &info) == host::FileError::kNone &&
         info.isReadOnly;
}

bool SFileSpec::ClearReadOnly() {
  host::FileInfo info;
  if (!exists_ || folder_ || host::GetFileInfo(path_, &info) != host::FileError::kNone)
    return false;
  return !info.isReadOnly || host::SetReadOnly(path_, false);
}

bool SFileSpec::Create(const SFileType& type) {
  if (exists_) return !folder_ && HasFileType(type);
  if (!valid_ || isLookOnly || !host::CreateFile(path_)) return false;
  exists_ = true;
  return true;
}

bool SFileSpec::SaveContent(std::string_view content) {
  if (!valid_ || folder_ || (isLookOnly && !exists_)) return false;
  if (host::SaveFile(path_, content) != host::FileError::kNone) return false;
  exists_ = true;
  return true;
}

bool SFileSpec::CreateFolder() {
  if (!valid_ || exists_) return folder_;
  if (isLookOnly) return false;
  if (!host::CreateFolder(path_)) return Refresh() && folder_;  // another program may have made it
  path_ += kSeparator;
  exists_ = folder_ = true;
  return true;
}

bool SFileSpec::Delete(bool continueOnError) {
  if (!exists_) return valid_;
  const std::string path(WithoutSeparator(path_));
  host::FileInfo info;
  const host::FileError error = host::GetFileInfo(path, &info);
  const bool isGone = error == host::FileError::kNotFound;  // somebody else was faster
  if (!isGone && (error != host::FileError::kNone || !DeleteEntry(path, info, continueOnError))) {
    return false;
  }
  path_ = path;
  exists_ = folder_ = false;
  return true;
}

bool SFileSpec::MoveTo(const SFileSpec& folder) {
  SFileSpec target = folder;
  if (!folder.IsFolder() || !target.SetChild(name_) || target.Exists()) return false;
  if (!exists_) {
    *this = target;
    return true;
  }
  if (host::Move(path_, target.path_)) return SetPath(target.path_);
  return MoveByCopy(target);
}

bool SFileSpec::MoveByCopy(const SFileSpec& target) {
  if (!CopyWhole(*this, target)) return false;
  Delete(true);
  return SetPath(target.path_);
}

bool SFileSpec::CopyTo(const SFileSpec& folder, const char* newName) const {
  SFileSpec target = folder;
  return folder.IsFolder() && target.SetChild(newName && *newName ? newName : name_.c_str()) &&
         CopyWhole(*this, target);
}

bool SFileSpec::operator==(const SFileSpec& other) const {
  return valid_ == other.valid_ && path_.CompareNoCase(other.path_) == 0;
}
