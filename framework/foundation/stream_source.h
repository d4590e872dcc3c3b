#pragma once

#include <cstdint>
#include <memory>

#include "framework/foundation/file.h"
#include "framework/foundation/string.h"

// A byte channel with a position: what data streams and text readers read from and write to.
//
// `failed` sticks: after an I/O error, and after reading past the end, every operation refuses
// until the source is closed and built anew. Position and size tell the two apart. Use a source in
// one direction only, and call Close after writing: it brings the last bytes to their place.
// Reading back from the same source is then possible after Rewind.
class SStreamSource {
 public:
  virtual ~SStreamSource() = default;

  // An open source answers true and changes nothing.
  virtual bool Open(SOpenMode mode);
  virtual bool Close();

  virtual bool Rewind() = 0;
  virtual int32_t GetPosition() const = 0;
  virtual int32_t GetSize() const = 0;

  // While writing: makes the data (a file) or the room (memory) reach `count` bytes further than
  // the position.
  virtual bool Extend(int32_t count) = 0;

  // Whole runs. `reverse` mirrors the run: the first byte of the stream is the last of the buffer.
  virtual bool Read(void* buffer, int32_t count, bool reverse = false) = 0;
  virtual bool Write(const void* bytes, int32_t count, bool reverse = false) = 0;

  // Reads a token, up to one of `delimiters`, a NUL or the end. `consume` also takes the delimiter
  // that ended it, `skipRun` all that follow one another; a NUL counts as one. Without delimiters
  // the token ends at a NUL, which is taken. False at the end of the data, and for a token that is
  // longer than texts can be.
  virtual bool ReadString(SString* out, const char* delimiters, bool skipRun, bool consume);

  // Single bytes; 0 at the end. PeekByte doesn't move on.
  virtual uint8_t PeekByte() = 0;
  virtual uint8_t GetByte() = 0;
  virtual bool PutByte(uint8_t byte) = 0;

  // Steps back over a byte just read, where the source can.
  virtual bool UngetByte();

  // Hands out the next bytes in place and moves past them. `count` says how many are wanted and
  // then how many there are, possibly fewer. Null when nothing can be given. The bytes stay until
  // the next operation on the source.
  virtual const uint8_t* GetReadBuffer(int32_t* count) = 0;

  virtual bool Skip(int32_t count) = 0;

  bool HasFailed() const { return failed_; }

 protected:
  bool failed_ = false;
  bool open_ = false;
  SOpenMode mode_ = SOpenMode::kRead;
};

// Stands for the absence of a source: everything fails.
class SStreamSrcNull final : public SStreamSource {
 public:
  bool Open(SOpenMode) override { return false; }
  bool Close() override { return false; }
  bool Rewind() override { return false; }
  int32_t GetPosition() const override { return 0; }
  int32_t GetSize() const override { return 0; }
  bool Extend(int32_t) override { return false; }
  bool Read(void*, int32_t, bool) override { return false; }
  bool Write(const void*, int32_t, bool) override { return false; }
  bool ReadString(SString*, const char*, bool, bool) override { return false; }
  uint8_t PeekByte() override { return 0; }
  uint8_t GetByte() override { return 0; }
  bool PutByte(uint8_t) override { return false; }
  bool UngetByte() override { return false; }
  const uint8_t* GetReadBuffer(int32_t* count) override;
  bool Skip(int32_t) override { return false; }
};

extern SStreamSrcNull NullStreamSource;

// Points at a source that it owns or only borrows, and at the null source when there is none.
class SourceHolder {
 public:
  SourceHolder() = default;
  explicit SourceHolder(SStreamSource& borrowed) : source_(&borrowed) {}
  explicit SourceHolder(std::unique_ptr<SStreamSource> owned);

  SStreamSource* operator->() const { return source_; }
  SStreamSource& operator*() const { return *source_; }

 private:
  std::unique_ptr<SStreamSource> owned_;
  SStreamSource* source_ = &NullStreamSource;
};
