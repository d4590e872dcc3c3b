#include "framework/foundation/data_stream.h"

#include <bit>
#include <cstring>
#include <string>
#include <utility>

SDataStream::SDataStream(SOpenMode mode, SStreamSource& source) : mode_(mode), source_(source) {
  Note(source_->Open(mode));
}

SDataStream::SDataStream(SOpenMode mode, std::unique_ptr<SStreamSource> source)
    : mode_(mode), source_(std::move(source)) {
  Note(source_->Open(mode));
}

SDataStream::~SDataStream() { Finish(); }

void SDataStream::Finish(bool rewind) {
  if (mode_ != SOpenMode::kWrite) return;
  mode_ = SOpenMode::kRead;
  Note(source_->Close() && (!rewind || source_->Rewind()));
}

bool SDataStream::IsReversed() const {
  return byteOrder_ == ByteOrder::kBigEndian && std::endian::native == std::endian::little;
}

bool SDataStream::WriteNumber(const void* value, int32_t width) {
  return Note(source_->Write(value, width, IsReversed()));
}

bool SDataStream::ReadNumber(void* value, int32_t width) {
  return Note(source_->Read(value, width, IsReversed()));
}

bool SDataStream::ReadValue(bool* value) {
  uint8_t byte = 0;
  if (ReadValue(&byte)) *value = byte != 0;
  return !error_;
}

bool SDataStream::ReadLongAndCompare(uint32_t expected) {
  uint32_t value = 0;
  return ReadValue(&value) && value == expected;
}

bool SDataStream::WriteBytes(const void* bytes, int32_t count) {
  return Note(source_->Write(bytes, count));
}

bool SDataStream::ReadBytes(void* buffer, int32_t count) {
  return Note(source_->Read(buffer, count));
}

bool SDataStream::ReadBytesAndCompare(const void* expected, int32_t count) {
  std::string bytes(count, '\0');
  return ReadBytes(bytes.data(), count) && std::memcmp(bytes.data(), expected, count) == 0;
}

bool SDataStream::WriteString(const SString& text) {
  return WriteBytes(text.c_str(), text.GetLength() + 1);
}

bool SDataStream::ReadString(SString* text) { return ReadLine(text, nullptr, true, true); }

bool SDataStream::ReadLine(SString* text, const char* delimiters, bool skipRun, bool consume) {
  return Note(!source_->HasFailed()) && source_->ReadString(text, delimiters, skipRun, consume);
}

SDataStream& SDataStream::WriteRect(const SRect& rect) {
  for (const int32_t edge : {rect.left, rect.top, rect.right, rect.bottom}) WriteValue(edge);
  return *this;
}

SDataStream& SDataStream::ReadRect(SRect* rect) {
  for (int32_t* edge : {&rect->left, &rect->top, &rect->right, &rect->bottom}) ReadValue(edge);
  return *this;
}

bool SDataStream::CopyFromStream(SDataStream& from, int32_t count) {
  while (count > 0 && !error_) {
    int32_t granted = count;
    const uint8_t* const bytes = from.source_->GetReadBuffer(&granted);
    Note(bytes && granted > 0 && source_->Write(bytes, granted));
    count -= granted;
  }
  return !error_;
}
