#pragma once

#include <cstdint>
#include <memory>
#include <type_traits>

#include "framework/foundation/rect.h"
#include "framework/foundation/stream_source.h"

// Typed values over a stream source. Every binary file of the program gets its layout here: numbers
// most significant byte first, whatever the processor's order; strings with a NUL behind them and
// no length; rectangles as left, top, right, bottom.
//
// Test HasError after a sequence of values: a failure sticks, and everything that follows fails as
// well. A value whose reading failed must not be used.
class SDataStream {
 public:
  enum class ByteOrder { kBigEndian, kNative };

  // Opens the source in the given mode. Without a source the stream is in error from the start.
  SDataStream(SOpenMode mode, SStreamSource& source);
  SDataStream(SOpenMode mode, std::unique_ptr<SStreamSource> source);

  // Finishes a writer.
  ~SDataStream();
  SDataStream(const SDataStream&) = delete;
  SDataStream& operator=(const SDataStream&) = delete;

  void SetByteOrder(ByteOrder order) { byteOrder_ = order; }
  bool IsReading() const { return mode_ == SOpenMode::kRead; }

  // Completes what was written. With `rewind` the source is ready for a new reader.
  void Finish(bool rewind = false);

  bool HasError() const { return error_; }
  // For readers that find what they read impossible.
  void SetError() { error_ = true; }
  SStreamSource& GetSource() const { return *source_; }

  // Numbers, characters and truth values in their own width. Both answer whether it worked.
  template <typename T>
  requires std::is_arithmetic_v<T>
  bool WriteValue(T value) { return WriteNumber(&value, sizeof value); }
  template <typename T>
  requires std::is_arithmetic_v<T>
  bool ReadValue(T* value) { return ReadNumber(value, sizeof *value); }
  bool ReadValue(bool* value);
  // An enumeration in the width of its number, which may be one that has no name.
  template <typename T>
  requires std::is_enum_v<T>
  bool WriteEnum(T value) { return WriteNumber(&value, sizeof value); }
  template <typename T>
  requires std::is_enum_v<T>
  bool ReadEnum(T* value) { return ReadNumber(value, sizeof *value); }

  // 32-bit values, four-character codes among them.
  bool WriteLong(uint32_t value) { return WriteValue(value); }
  bool ReadLongAndCompare(uint32_t expected);

  bool WriteBytes(const void* bytes, int32_t count);
  bool ReadBytes(void* buffer, int32_t count);
  bool ReadBytesAndCompare(const void* expected, int32_t count);

  // ReadString takes the text up to the next NUL. A text that the end of the data cuts off is
  // delivered as well; HasError then stays false.
  bool WriteString(const SString& text);
  bool ReadString(SString* text);

  // Reads a token; see SStreamSource::ReadString. For lines: "\r\n", true, true.
  bool ReadLine(SString* text, const char* delimiters, bool skipRun, bool consume);

  SDataStream& WriteRect(const SRect& rect);
  SDataStream& ReadRect(SRect* rect);

  // Moves `count` bytes over from another stream.
  bool CopyFromStream(SDataStream& from, int32_t count);

 private:
  bool Note(bool worked) {
    if (!worked) error_ = true;
    return !error_;
  }
  bool IsReversed() const;
  bool WriteNumber(const void* value, int32_t width);
  bool ReadNumber(void* value, int32_t width);

  SOpenMode mode_;
  bool error_ = false;
  ByteOrder byteOrder_ = ByteOrder::kBigEndian;
  SourceHolder source_;
};
