#include "framework/foundation/stream_source.h"

#include <cstring>
#include <string>
#include <utility>

SStreamSrcNull NullStreamSource;

bool SStreamSource::Open(SOpenMode mode) {
  if (open_) return true;
  failed_ = false;
  open_ = true;
  mode_ = mode;
  return true;
}

bool SStreamSource::Close() {
  mode_ = SOpenMode::kRead;
  return true;
}

bool SStreamSource::UngetByte() { return false; }

bool SStreamSource::ReadString(SString* out, const char* delimiters, bool skipRun, bool consume) {
  out->Empty();
  const int32_t size = GetSize();
  if (GetPosition() >= size) {
    failed_ = true;
    return false;
  }
  const bool untilNul = !delimiters || !*delimiters;
  const auto endsToken = [&](uint8_t byte) {
    return byte == 0 || (!untilNul && std::strchr(delimiters, byte));
  };
  int32_t left = size - GetPosition();
  size_t length = 0;
  std::string token;
  for (; left > 0 && !failed_ && !endsToken(PeekByte()); --left, ++length) {
    const uint8_t byte = GetByte();
    if (length < SString::kMaxJoined) token += static_cast<char>(byte);
  }
  if (left > 0 && (consume || skipRun || untilNul)) {
    GetByte();
    --left;
  }
  if (skipRun && !untilNul) {
    for (; left > 0 && !failed_ && endsToken(PeekByte()); --left) GetByte();
  }
  if (length > SString::kMaxJoined) return false;
  *out = token;
  return length > 0 || !failed_;
}

const uint8_t* SStreamSrcNull::GetReadBuffer(int32_t* count) {
  *count = 0;
  return nullptr;
}

SourceHolder::SourceHolder(std::unique_ptr<SStreamSource> owned) : owned_(std::move(owned)) {
  if (owned_) source_ = owned_.get();
}
