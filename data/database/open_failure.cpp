#include "data/database/open_failure.h"

#include <algorithm>

#include "host/base/files.h"
#include "host/base/text.h"

namespace {

constexpr int kFolderText = 16120, kNoRightsText = 16121, kReadOnlyText = 16122;
constexpr int kFullDiskText = 16123, kInUseText = 16124, kMissingText = 16125;
constexpr int kDamagedText = 16126, kThisFolderText = 16127, kThatFileText = 16128;

SString Say(int text, const SString& subject) {
  return SString().FormatArgs(SString::FromTable(text), subject);
}

// These answer nothing when they find nothing wrong.

SString CheckAccess(const std::string& path, const SString& subject) {
  switch (host::CheckWriteAccess(path)) {
    case host::WriteAccess::kNoRights:
      return Say(kNoRightsText, subject);
    case host::WriteAccess::kReadOnlyDisk:
      return SString::FromTable(kReadOnlyText);
    case host::WriteAccess::kFullDisk:
      return SString::FromTable(kFullDiskText);
    case host::WriteAccess::kAllowed:
      break;
  }
  return {};
}

SString CheckFile(const std::string& folder, const std::string& name, bool isNeeded) {
  switch (host::File().Open(folder + name, host::File::Mode::kWrite)) {
    case host::FileError::kNotFound:
      return isNeeded ? Say(kMissingText, name) : SString();
    case host::FileError::kInUse:
      return SString::FromTable(kInUseText);
    case host::FileError::kOther:
      return CheckAccess(folder + name, Say(kThatFileText, name));
    case host::FileError::kNone:
      break;
  }
  return {};
}

SString CheckTable(const std::string& folder, const SCBTableInfo& table) {
  const std::string name = table.GetName();
  const bool hasMemos = std::ranges::any_of(table.fields, [](const SCBFieldInfo& field) {
    return field.type == 'B' || field.type == 'M';
  });
  const std::pair<const char*, bool> files[] = {
      {".dbf", true}, {".fpt", hasMemos}, {".cdx", false}};
  for (const auto& [extension, isNeeded] : files) {
    const SString reason = CheckFile(folder, name + extension, isNeeded);
    if (!reason.IsEmpty()) return reason;
  }
  return tables::Table::Open(folder + name, true) ? SString() : Say(kDamagedText, name + ".dbf");
}

}  // namespace

SString DescribeOpenFailure(const STableConnection& connection, const SFileSpec& folder) {
  const std::string path(folder.GetPath().view());
  SString reason = CheckAccess(path, SString::FromTable(kThisFolderText));
  for (const auto& table : connection.GetTables()) {
    if (reason.IsEmpty()) reason = CheckTable(path, *table);
  }
  const SString place = Say(kFolderText, host::FromUtf8(path));
  return reason.IsEmpty() ? place : place + "\n" + reason;
}
