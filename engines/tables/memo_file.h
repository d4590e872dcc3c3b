// The file of a table's memos: bytes of any kind and length, in blocks that a row names by number.
//
// A memo is never changed in place. A new one goes to the end of the file and the row then names
// it, so a program that is killed in between leaves the old memo in force. Packing the table drops
// what no row names any more.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "host/base/files.h"

namespace tables {

class MemoFile {
 public:
  // Longer ones are refused: a few wrong bytes could ask for all memory otherwise.
  static constexpr size_t kLongestMemo = size_t{1} << 16;

  // A file without memos. The generation ties it to its table: see Table::Pack.
  static std::string MakeEmpty(uint32_t generation);
  // Adds a memo to such content; answers its number.
  static uint32_t AppendTo(std::string* content, std::string_view memo);
  static uint32_t GetGeneration(std::string_view content);

  host::FileError Open(const std::string& path, host::File::Mode mode) {
    return file_.Open(path, mode);
  }
  bool IsOpen() const { return file_.IsOpen(); }
  // Whether the file is long enough to be one of memos, and can be read where it begins.
  bool HasHead() const;
  uint32_t GetGeneration() const;

  // False when it can't be read. Empty when there is no such memo.
  bool Read(uint32_t number, std::string* memo) const;
  // The number of the new memo; 0 when it couldn't be written.
  uint32_t Append(std::string_view memo);
  bool Replace(std::string_view content) { return file_.Replace(content); }
  bool Flush() { return file_.Flush(); }

 private:
  host::File file_;
};

}  // namespace tables
