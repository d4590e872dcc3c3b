#include "framework/foundation/stream_src_file.h"

#include <algorithm>
#include <cstring>

namespace {
constexpr int32_t kWriteBuffer = 4096;
constexpr int32_t kReadBuffer = 65536;
}  // namespace

SStreamSrcFile::~SStreamSrcFile() {
  if (mode_ == SOpenMode::kWrite) Close();
}

bool SStreamSrcFile::Open(SOpenMode mode) {
  if (open_) return !failed_;
  SStreamSource::Open(mode);
  if (!file_.Open(mode, spec_) || file_.GetSize() > host::kLongestDocument) {
    failed_ = true;
    return false;
  }
  size_ = static_cast<int32_t>(file_.GetSize());
  buffer_.resize(mode == SOpenMode::kWrite ? kWriteBuffer : std::min(size_, kReadBuffer));
  return true;
}

bool SStreamSrcFile::Close() {
  if (mode_ != SOpenMode::kWrite) return !failed_;
  SStreamSource::Close();
  if (!WriteOut() || !file_.SetSize(moved_) || !file_.Flush()) failed_ = true;
  size_ = static_cast<int32_t>(file_.GetSize());
  return !failed_;
}

bool SStreamSrcFile::Rewind() {
  valid_ = cursor_ = moved_ = 0;
  if (!file_.Seek(SFile::Origin::kStart, 0)) failed_ = true;
  return !failed_;
}

int32_t SStreamSrcFile::GetPosition() const { return moved_ - valid_ + cursor_; }

int32_t SStreamSrcFile::GetSize() const {
  if (mode_ == SOpenMode::kRead) return size_;
  return std::max(static_cast<int32_t>(file_.GetSize()), GetPosition());
}

bool SStreamSrcFile::Extend(int32_t count) {
  return mode_ == SOpenMode::kWrite && file_.SetSize(GetPosition() + count);
}

// Reads the next block; the old one has to be used up.
bool SStreamSrcFile::Refill() {
  cursor_ = 0;
  valid_ = file_.Read(static_cast<int32_t>(buffer_.size()), buffer_.data());
  moved_ += valid_;
  if (valid_ == 0) failed_ = true;
  return !failed_;
}

bool SStreamSrcFile::WriteOut() {
  const int32_t written = file_.Write(cursor_, buffer_.data());
  if (written < cursor_) failed_ = true;
  moved_ += written;
  cursor_ = 0;
  return !failed_;
}

bool SStreamSrcFile::Read(void* buffer, int32_t count, bool reverse) {
  auto* const out = static_cast<uint8_t*>(buffer);
  for (int32_t done = 0; done < count && !failed_;) {
    if (cursor_ == valid_ && !Refill()) break;
    const int32_t run = std::min(count - done, valid_ - cursor_);
    const uint8_t* const from = buffer_.data() + cursor_;
    if (reverse) {
      std::reverse_copy(from, from + run, out + count - done - run);
    } else {
      std::memcpy(out + done, from, run);
    }
    cursor_ += run;
    done += run;
  }
  return !failed_;
}

bool SStreamSrcFile::Write(const void* bytes, int32_t count, bool reverse) {
  const auto* const from = static_cast<const uint8_t*>(bytes);
  if (reverse) {
    for (int32_t i = count; i > 0 && !failed_;) PutByte(from[--i]);
    return !failed_;
  }
  if (failed_ || count < 1) return !failed_;
  if (cursor_ + count < kWriteBuffer) {
    std::memcpy(buffer_.data() + cursor_, from, count);
    cursor_ += count;
  } else if (WriteOut()) {
    const int32_t written = file_.Write(count, from);
    moved_ += written;
    if (written < count) failed_ = true;
  }
  return !failed_;
}

uint8_t SStreamSrcFile::PeekByte() {
  if (failed_ || (cursor_ == valid_ && !Refill())) return 0;
  return buffer_[cursor_];
}

uint8_t SStreamSrcFile::GetByte() {
  const uint8_t byte = PeekByte();
  if (!failed_) ++cursor_;
  return byte;
}

bool SStreamSrcFile::PutByte(uint8_t byte) {
  if (failed_ || (cursor_ == kWriteBuffer && !WriteOut())) return false;
  buffer_[cursor_++] = byte;
  return true;
}

bool SStreamSrcFile::UngetByte() {
  if (cursor_ > 0) --cursor_;
  return !failed_;
}

const uint8_t* SStreamSrcFile::GetReadBuffer(int32_t* count) {
  if (failed_ || (cursor_ == valid_ && !Refill())) {
    *count = 0;
    return nullptr;
  }
  *count = std::clamp(*count, 0, valid_ - cursor_);
  const uint8_t* const bytes = buffer_.data() + cursor_;
  cursor_ += *count;
  return bytes;
}

bool SStreamSrcFile::Skip(int32_t count) {
  if (failed_) return false;
  if (mode_ == SOpenMode::kRead && count <= valid_ - cursor_) {
    cursor_ += count;
    return true;
  }
  if (mode_ == SOpenMode::kWrite && !WriteOut()) return false;
  const int32_t position = GetPosition() + count;
  valid_ = cursor_ = 0;
  moved_ = position;
  if (!file_.Seek(SFile::Origin::kStart, position)) failed_ = true;
  return !failed_;
}
