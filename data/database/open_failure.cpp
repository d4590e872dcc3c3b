#include "data/database/open_failure.h"

#include <algorithm>

#include "data/database/texts.h"
#include "host/base/files.h"
#include "host/base/text.h"

namespace {

SString Say(STextId text, const SString& subject) { return SString().FormatArgs(text, subject); }

// --- What may be wrong. Each check answers nothing when it finds nothing.

SString CheckAccess(const std::string& path, const SString& subject) {
  switch (host::CheckWriteAccess(path)) {
    case host::WriteAccess::kNoRights:
      return Say(text::kNoRightToChange, subject);
    case host::WriteAccess::kReadOnlyDisk:
      return text::kDiskReadOnly;
    case host::WriteAccess::kFullDisk:
      return text::kDiskFull;
    case host::WriteAccess::kAllowed:
      break;
  }
  return {};
}

SString CheckFile(const std::string& folder, const std::string& name) {
  switch (host::File().Open(folder + name, host::File::Mode::kWrite)) {
    case host::FileError::kInUse:
      return text::kFolderInUse;
    case host::FileError::kOther:
      return CheckAccess(folder + name, Say(text::kTheFile, name));
    case host::FileError::kNotFound:
    case host::FileError::kNone:
      break;
  }
  return {};
}

SString CheckTable(const std::string& folder, const std::string& name) {
  SString reason;
  for (const char* extension : {".dbf", ".fpt", ".cdx"}) {
    if (reason.IsEmpty()) reason = CheckFile(folder, name + extension);
  }
  return reason;
}

}  // namespace

SString DescribeOpenFailure(const STableConnection& connection, const SFileSpec& folder) {
  const std::string path(folder.GetPath().view());
  SString reason = CheckAccess(path, text::kThisFolder);
  if (reason.IsEmpty()) reason = CheckFile(path, STableConnection::kTurnFile);
  for (const auto& table : connection.GetTables()) {
    if (reason.IsEmpty()) reason = CheckTable(path, table->GetName());
  }
  const SString place = Say(text::kDatabaseFolder, host::FromUtf8(path));
  return reason.IsEmpty() ? place : place + "\n" + reason;
}
