#include "maker/people/records.h"

#include "host/base/text.h"
#include "maker/people/store_names.h"

namespace {
// The list of a school with 5,000 students takes half a megabyte.
constexpr int64_t kLongestRecords = 1 << 22;
}  // namespace

bool RecordReader::TakeNumber(uint32_t* value) {
  if (rest_.size() < 4) return false;
  *value = 0;
  for (int i = 0; i < 4; ++i) *value = *value << 8 | static_cast<uint8_t>(rest_[i]);
  rest_.remove_prefix(4);
  return true;
}

bool RecordReader::TakeText(SString* text) {
  const size_t end = rest_.find('\0');
  if (end == std::string_view::npos) return false;
  *text = rest_.substr(0, end);
  rest_.remove_prefix(end + 1);
  return true;
}

bool RecordReader::TakeName(SString* name) {
  if (!TakeText(name)) return false;
  std::string kept(name->view());
  std::erase_if(kept, host::IsControl);
  *name = kept;
  return true;
}

void AppendNumber(uint32_t value, std::string* bytes) {
  for (int shift = 24; shift >= 0; shift -= 8) *bytes += static_cast<char>(value >> shift);
}

void AppendText(const SString& text, std::string* bytes) {
  bytes->append(text.c_str());
  *bytes += '\0';
}

std::optional<std::string> LoadRecords(const SFileSpec& folder, const char* name) {
  if (!folder.Exists()) return std::nullopt;
  host::File file;
  const SString path = folder.GetPath() + name;
  const host::FileError error =
      WaitForOthers([&] { return file.Open(path, host::File::Mode::kRead); });
  if (error != host::FileError::kNone) return std::nullopt;
  return file.ReadAll(kLongestRecords);
}

bool SaveRecords(const SFileSpec& folder, const char* name, const std::string& bytes) {
  if (!folder.Exists() || SFileSpec::IsLookOnly()) return false;
  const SString path = folder.GetPath() + name;
  Unblock(path);
  return WaitForOthers([&] { return host::SaveFile(path, bytes); }) == host::FileError::kNone;
}

bool IsMissing(const SString& path) {
  host::FileInfo info;
  return host::GetFileInfo(path, &info) == host::FileError::kNotFound;
}

bool IsBlocked(const SString& path) {
  host::FileInfo info;
  return host::GetFileInfo(path, &info) == host::FileError::kNone &&
         (!info.isFile || info.size > kLongestRecords);
}

bool MoveDamagedFileAside(const SString& path) {
  const SString aside = SString(host::FindPath(path.view())) + store::kDamagedSuffix;
  SString free = aside;
  for (int i = 2; SFileSpec(free).Exists(); ++i) free = aside + SString().Format("%d", i);
  return host::Move(path, free);
}

void Unblock(const SString& path) {
  if (IsBlocked(path)) MoveDamagedFileAside(path);
}
