#include "framework/foundation/file.h"

bool SFile::Open(SOpenMode mode, const SFileSpec& spec, host::FileError* error) {
  if (!spec.IsValid()) return false;
  position_ = 0;
  const host::FileError result =
      file_.Open(spec.GetPath(),
                 mode == SOpenMode::kWrite ? host::File::Mode::kWrite : host::File::Mode::kRead);
  if (error) *error = result;
  return IsOpen();
}

bool SFile::Close() {
  if (!IsOpen()) return false;
  file_.Close();
  return true;
}

int32_t SFile::Read(int32_t count, void* buffer) {
  if (!IsOpen() || count < 1) return 0;
  const int64_t moved = file_.ReadAt(position_, buffer, count);
  position_ += moved;
  return static_cast<int32_t>(moved);
}

int32_t SFile::Write(int32_t count, const void* bytes) {
  if (!IsOpen() || count < 1) return 0;
  const int64_t moved = file_.WriteAt(position_, bytes, count);
  position_ += moved;
  return static_cast<int32_t>(moved);
}

bool SFile::ReadAll(std::string* content) const {
  std::optional<std::string> whole = file_.ReadAll();
  if (whole) *content = std::move(*whole);
  return whole.has_value();
}

bool SFile::Seek(Origin origin, int32_t offset) {
  if (!IsOpen()) return false;
  const int64_t base = origin == Origin::kStart ? 0
                       : origin == Origin::kEnd ? file_.GetSize()
                                                : position_;
  if (base + offset < 0) return false;
  position_ = base + offset;
  return true;
}

bool SFile::SetSize(uint32_t size) { return IsOpen() && file_.SetSize(size); }
bool SFile::SetEndOfFile() { return IsOpen() && file_.SetSize(position_); }
bool SFile::Flush() { return IsOpen() && file_.Flush(); }
bool SFile::Replace(std::string_view content) { return IsOpen() && file_.Replace(content); }
