#include "framework/foundation/dob_binary_archive.h"

#include <memory>

#include "framework/foundation/stream_src_file.h"
#include "framework/foundation/stream_src_memory.h"

namespace {

SOpenMode StreamMode(SArchiveMode mode) {
  return mode == SArchiveMode::kStore ? SOpenMode::kWrite : SOpenMode::kRead;
}

std::unique_ptr<SStreamSource> MakeSource(SArchiveMode mode, const SFileSpec& spec) {
  if (mode == SArchiveMode::kStore) return std::make_unique<SStreamSrcMemory>();
  return std::make_unique<SStreamSrcFile>(spec);
}

}  // namespace

SDobBinaryArchive::SDobBinaryArchive(SArchiveMode mode, const SFileSpec& spec)
    : mode_(mode),
      target_(spec),
      owned_(std::make_unique<SDataStream>(StreamMode(mode), MakeSource(mode, spec))),
      stream_(owned_.get()) {}

SDobBinaryArchive::SDobBinaryArchive(SArchiveMode mode, SDataStream& stream)
    : mode_(mode), stream_(&stream) {}

bool SDobBinaryArchive::WriteBytes(const void* bytes, uint16_t count) {
  return stream_->WriteBytes(bytes, count);
}
bool SDobBinaryArchive::WriteTag(uint32_t tag) { return stream_->WriteLong(tag); }
bool SDobBinaryArchive::ReadBytesAndCompare(const void* expected, uint16_t count) {
  return stream_->ReadBytesAndCompare(expected, count);
}
bool SDobBinaryArchive::ReadTagAndCompare(uint32_t expected) {
  return stream_->ReadLongAndCompare(expected);
}

void SDobBinaryArchive::Finish() {
  if (!IsStoring()) return;
  stream_->Finish();
  if (!owned_ || stream_->HasError()) return;
  const std::string content = static_cast<SStreamSrcMemory&>(stream_->GetSource()).Detach();
  if (!target_.SaveContent(content)) stream_->SetError();
}

template <typename T>
bool SDobBinaryArchive::TransferNumber(T& value) {
  return IsStoring() ? stream_->WriteValue(value) : stream_->ReadValue(&value);
}

bool SDobBinaryArchive::Transfer(const char*, double& value) { return TransferNumber(value); }
bool SDobBinaryArchive::Transfer(const char*, uint32_t& value) { return TransferNumber(value); }
bool SDobBinaryArchive::Transfer(const char*, int32_t& value) { return TransferNumber(value); }
bool SDobBinaryArchive::Transfer(const char*, uint16_t& value) { return TransferNumber(value); }
bool SDobBinaryArchive::Transfer(const char*, int16_t& value) { return TransferNumber(value); }
bool SDobBinaryArchive::Transfer(const char*, uint8_t& value) { return TransferNumber(value); }
bool SDobBinaryArchive::Transfer(const char*, char& value) { return TransferNumber(value); }
bool SDobBinaryArchive::Transfer(const char*, bool& value) { return TransferNumber(value); }

bool SDobBinaryArchive::Transfer(const char*, SPoint& value) {
  TransferNumber(value.x);
  return TransferNumber(value.y);
}

bool SDobBinaryArchive::Transfer(const char*, SSize& value) {
  TransferNumber(value.cx);
  return TransferNumber(value.cy);
}

bool SDobBinaryArchive::Transfer(const char*, SRect& value) {
  IsStoring() ? stream_->WriteRect(value) : stream_->ReadRect(&value);
  return !HasError();
}

bool SDobBinaryArchive::Transfer(const char*, SString& value) {
  if (IsStoring()) return stream_->WriteString(value);
  // A text without its NUL was cut off: the data are damaged.
  const int32_t start = stream_->GetSource().GetPosition();
  SString text;
  if (!stream_->ReadString(&text) ||
      stream_->GetSource().GetPosition() != start + text.GetLength() + 1) {
    stream_->SetError();
    return false;
  }
  value = text;
  return true;
}

bool SDobBinaryArchive::TransferBlock(const char*, std::string& block) {
  auto count = static_cast<int32_t>(block.size());
  if (!TransferNumber(count)) return false;
  if (IsStoring()) return stream_->WriteBytes(block.data(), count);
  const SStreamSource& source = stream_->GetSource();
  if (count > source.GetSize() - source.GetPosition()) {
    stream_->SetError();
    return false;
  }
  block.assign(count > 0 ? count : 0, '\0');
  return stream_->ReadBytes(block.data(), static_cast<int32_t>(block.size()));
}

bool SDobBinaryArchive::TransferDateTime(const char*, SDateTime& value) {
  uint32_t high = value == SDateTime::Max ? 0xFFFFFFFF : 0;
  uint32_t low = value.GetValue();
  if (!TransferNumber(high) || !TransferNumber(low)) return false;
  if (IsLoading()) value = SDateTime(low);
  return true;
}

bool SDobBinaryArchive::TransferStamp(const char* key, SDateTime& stamp) {
  return TransferDateTime(key, stamp);
}
