#pragma once

#include <vector>

#include "framework/foundation/stream_source.h"

// A file, read in blocks of up to 64 KB and written in blocks of 4 KB.
//
// Writing starts over the old bytes of a file that exists (SFileSpec::Create makes one), and Close
// cuts it to what was written. The file stays held until the source is destroyed.
class SStreamSrcFile : public SStreamSource {
 public:
  explicit SStreamSrcFile(const SFileSpec& spec) : spec_(spec) {}
  ~SStreamSrcFile() override;

  bool Open(SOpenMode mode) override;
  bool Close() override;
  bool Rewind() override;
  int32_t GetPosition() const override;
  int32_t GetSize() const override;
  bool Extend(int32_t count) override;
  bool Read(void* buffer, int32_t count, bool reverse = false) override;
  bool Write(const void* bytes, int32_t count, bool reverse = false) override;
  uint8_t PeekByte() override;
  uint8_t GetByte() override;
  bool PutByte(uint8_t byte) override;
  bool UngetByte() override;
  const uint8_t* GetReadBuffer(int32_t* count) override;
  bool Skip(int32_t count) override;

 private:
  bool Refill();
  bool WriteOut();

  SFileSpec spec_;
  SFile file_;
  std::vector<uint8_t> buffer_;
  int32_t valid_ = 0;   // bytes in the buffer that came from the file
  int32_t cursor_ = 0;  // bytes of the buffer that were read, or wait to be written
  int32_t moved_ = 0;   // bytes that went between buffer and file so far
  int32_t size_ = 0;    // of the file when it was opened
};
