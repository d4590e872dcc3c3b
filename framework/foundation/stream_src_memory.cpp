#include "framework/foundation/stream_src_memory.h"

#include <algorithm>
#include <cstring>
#include <limits>
#include <utility>

#include "framework/foundation/data_stream.h"
#include "host/base/resources.h"

namespace {
constexpr int32_t kGrowth = 1024;
}

SStreamSrcMemory::SStreamSrcMemory(void* bytes, int32_t size)
    : data_(static_cast<uint8_t*>(bytes)), size_(bytes ? size : 0) {}

SStreamSrcMemory::SStreamSrcMemory(const void* bytes, int32_t size)
    : SStreamSrcMemory(const_cast<void*>(bytes), size) {
  readOnly_ = true;
}

bool SStreamSrcMemory::Open(SOpenMode mode) {
  if (!open_) {
    SStreamSource::Open(mode);
    if (mode == SOpenMode::kWrite && !data_) {
      ownsBlock_ = true;
      MakeRoom(kGrowth);
    }
  }
  if (!data_ || (mode == SOpenMode::kWrite && readOnly_)) failed_ = true;
  position_ = 0;
  return !failed_;
}

bool SStreamSrcMemory::Close() {
  if (mode_ != SOpenMode::kWrite) {
    failed_ = true;
    return false;
  }
  SStreamSource::Close();
  size_ = position_;
  return !failed_;
}

bool SStreamSrcMemory::Rewind() {
  position_ = 0;
  return !failed_;
}

// Makes sure that `count` bytes fit behind the position. Only the own block grows.
bool SStreamSrcMemory::MakeRoom(int32_t count) {
  const int64_t missing = int64_t{position_} + count - size_;
  if (missing <= 0) return !failed_;
  const int64_t room = size_ + (missing + kGrowth - 1) / kGrowth * kGrowth;
  if (!ownsBlock_ || mode_ != SOpenMode::kWrite || room > std::numeric_limits<int32_t>::max()) {
    failed_ = true;
    return false;
  }
  block_.resize(room);
  data_ = reinterpret_cast<uint8_t*>(block_.data());
  size_ = static_cast<int32_t>(room);
  return !failed_;
}

bool SStreamSrcMemory::Extend(int32_t count) { return MakeRoom(count); }

bool SStreamSrcMemory::Read(void* buffer, int32_t count, bool reverse) {
  const uint8_t* const from = GetReadBuffer(&count);
  if (!from) return false;
  auto* const out = static_cast<uint8_t*>(buffer);
  if (reverse) {
    std::reverse_copy(from, from + count, out);
  } else {
    std::copy_n(from, count, out);
  }
  return true;
}

bool SStreamSrcMemory::Write(const void* bytes, int32_t count, bool reverse) {
  if (failed_ || readOnly_ || count < 0 || !MakeRoom(count)) return false;
  const auto* const from = static_cast<const uint8_t*>(bytes);
  if (reverse) {
    std::reverse_copy(from, from + count, data_ + position_);
  } else {
    std::copy_n(from, count, data_ + position_);
  }
  position_ += count;
  return true;
}

bool SStreamSrcMemory::ReadString(SString* out, const char* delimiters, bool skipRun,
                                  bool consume) {
  if (position_ < size_) return SStreamSource::ReadString(out, delimiters, skipRun, consume);
  out->Empty();
  return false;  // not a failure: the source can be rewound and read again
}

uint8_t SStreamSrcMemory::PeekByte() {
  if (position_ >= size_) failed_ = true;
  return failed_ ? 0 : data_[position_];
}

uint8_t SStreamSrcMemory::GetByte() {
  const uint8_t byte = PeekByte();
  if (!failed_) ++position_;
  return byte;
}

bool SStreamSrcMemory::PutByte(uint8_t byte) { return Write(&byte, 1); }

bool SStreamSrcMemory::UngetByte() {
  if (position_ > 0) --position_;
  return !failed_;
}

const uint8_t* SStreamSrcMemory::GetReadBuffer(int32_t* count) {
  if (*count < 0 || *count > size_ - position_) failed_ = true;
  if (failed_) {
    *count = 0;
    return nullptr;
  }
  const uint8_t* const bytes = data_ + position_;
  position_ += *count;
  return bytes;
}

bool SStreamSrcMemory::Skip(int32_t count) {
  if (failed_ || !MakeRoom(count)) return false;
  position_ += count;
  return true;
}

std::string SStreamSrcMemory::Detach() {
  block_.resize(ownsBlock_ ? size_ : 0);
  data_ = nullptr;
  size_ = position_ = 0;
  ownsBlock_ = false;
  return std::exchange(block_, {});
}

void SStreamSrcMemory::SetBlock(std::string bytes) {
  block_ = std::move(bytes);
  ownsBlock_ = true;
  data_ = reinterpret_cast<uint8_t*>(block_.data());
  size_ = static_cast<int32_t>(block_.size());
  position_ = 0;
}

std::string WriteToBytes(const std::function<void(SDataStream&)>& write) {
  SStreamSrcMemory memory;
  SDataStream stream(SOpenMode::kWrite, memory);
  write(stream);
  stream.Finish();
  return memory.Detach();
}

SStreamSrcResource::SStreamSrcResource(const char* type, const char* name) {
  if (std::optional<std::string> resource = host::LoadResource(type, name)) {
    SetBlock(std::move(*resource));
  }
}

bool SStreamSrcResource::Open(SOpenMode mode) {
  SStreamSrcMemory::Open(mode);
  if (mode == SOpenMode::kWrite) failed_ = true;
  return !failed_;
}
