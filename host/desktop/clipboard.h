#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

namespace host {

// What was copied, in one or several formats at the same time. A format is any number that the
// programs agree on; only text is exchanged with other programs, the rest stays in this one and is
// gone as soon as something is copied elsewhere.
//
// This class keeps everything to itself; a desktop derives the one that other programs see.
class Clipboard {
 public:
  static constexpr uint32_t kText = 0x54455854;  // "TEXT": Windows-1252, lines end with CR LF

  virtual ~Clipboard() = default;

  virtual void Clear() { contents_.clear(); }
  virtual bool Has(uint32_t format) { return contents_.contains(format); }
  virtual std::optional<std::string> Get(uint32_t format);

  // Adds a format to what is there; `Clear` first to replace it all.
  virtual void Put(uint32_t format, const std::string& bytes) { contents_[format] = bytes; }

 private:
  std::map<uint32_t, std::string> contents_;
};

}  // namespace host
