#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "framework/foundation/stream_source.h"

class SDataStream;

// Bytes in memory: somebody's range, which stays where it is and keeps its size, or a block of its
// own that grows with what is written.
class SStreamSrcMemory : public SStreamSource {
 public:
  SStreamSrcMemory() = default;
  SStreamSrcMemory(void* bytes, int32_t size);        // for reading and writing
  SStreamSrcMemory(const void* bytes, int32_t size);  // for reading
  explicit SStreamSrcMemory(std::string_view bytes)
      : SStreamSrcMemory(static_cast<const void*>(bytes.data()),
                         static_cast<int32_t>(bytes.size())) {}

  bool Open(SOpenMode mode) override;
  bool Close() override;
  bool Rewind() override;
  int32_t GetPosition() const override { return position_; }
  // While writing into the own block: its room. Close makes it the written length.
  int32_t GetSize() const override { return size_; }
  bool Extend(int32_t count) override;
  bool Read(void* buffer, int32_t count, bool reverse = false) override;
  bool Write(const void* bytes, int32_t count, bool reverse = false) override;
  bool ReadString(SString* out, const char* delimiters, bool skipRun, bool consume) override;
  uint8_t PeekByte() override;
  uint8_t GetByte() override;
  bool PutByte(uint8_t byte) override;
  bool UngetByte() override;
  const uint8_t* GetReadBuffer(int32_t* count) override;
  bool Skip(int32_t count) override;

  // Hands over the own block; the source is empty afterwards.
  std::string Detach();

 protected:
  // Takes a block of its own to read from.
  void SetBlock(std::string bytes);

 private:
  bool MakeRoom(int32_t count);

  std::string block_;
  bool ownsBlock_ = false;
  bool readOnly_ = false;
  uint8_t* data_ = nullptr;
  int32_t size_ = 0;
  int32_t position_ = 0;
};

// What `write` puts into a stream.
std::string WriteToBytes(const std::function<void(SDataStream&)>& write);

// A resource of the program, for reading. A missing one doesn't open.
class SStreamSrcResource final : public SStreamSrcMemory {
 public:
  SStreamSrcResource(const char* type, const char* name);
  bool Open(SOpenMode mode) override;
};
