#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/foundation/file_spec.h"
#include "host/base/files.h"

// How a file, a stream or a preference file is opened.
enum class SOpenMode : uint32_t { kRead = 0, kWrite = 1 };

// One open file with a position. Any number of readers may hold a file at once; a writer holds it
// alone, against other processes and against other SFile objects of this one.
//
// Everything answers false or 0 while the file is closed.
class SFile {
 public:
  enum class Origin { kStart = 0, kEnd = 1, kCurrent = 2 };

  // Opens a file that exists, whatever the spec remembers of it; kWrite also allows reading. Never
  // waits for another holder. `error` is left alone when the spec isn't valid.
  bool Open(SOpenMode mode, const SFileSpec& spec, host::FileError* error = nullptr);
  bool Close();
  bool IsOpen() const { return file_.IsOpen(); }

  // Read or write, and answer the number of bytes moved; reading gives 0 at the end of the file.
  int32_t Read(int32_t count, void* buffer);
  int32_t Write(int32_t count, const void* bytes);
  // The whole content, wherever the position is. False when it can't be read to the end.
  bool ReadAll(std::string* content) const;

  bool Seek(Origin origin, int32_t offset);
  uint32_t GetSize() const { return static_cast<uint32_t>(file_.GetSize()); }

  // Cuts or grows the file. The position stays, and may then lie beyond the end.
  bool SetSize(uint32_t size);
  // Ends the file at the current position.
  bool SetEndOfFile();

  // Waits until the disk has everything.
  bool Flush();

  // Puts a new content in the place of the whole file, in one step: whatever happens, the disk
  // holds the old or the new one. For kWrite.
  bool Replace(std::string_view content);

 private:
  host::File file_;
  int64_t position_ = 0;
};
