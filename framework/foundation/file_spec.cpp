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

bool CopyWhole(const SFileSpec& source, const SFileSpec& target) {
  if (isLookOnly || !source.Exists() || !target.IsValid() || target.Exists()) return false;
  if (source.IsFolder() && IsInside(target.GetPath(), source.GetPath())) return false;
  return host::CopyTree(source.GetPath(), target.GetPath());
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
  // The program itself must not stand in a folder that goes.
  if (folder_ && IsInside(host::GetCurrentFolder(), path_)) host::SetCurrentFolder(host::kRoot);
  if (!host::RemoveTree(path_, continueOnError)) return false;
  path_ = SString(WithoutSeparator(path_));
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
