// The kinds of files that the program reads and writes, by four-character codes.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/foundation/string.h"

// The first character is the most significant byte: FourCode("PREF").
constexpr uint32_t FourCode(const char (&code)[5]) {
  uint32_t value = 0;
  for (int i = 0; i < 4; ++i) value = value << 8 | static_cast<uint8_t>(code[i]);
  return value;
}

class SFileType {
 public:
  SFileType() = default;
  // Five fields, such as "Text File|Text Files|txt|TEXT|1". Anything else gives an invalid type.
  explicit SFileType(const char* descriptor) { Parse(descriptor); }
  void Parse(const char* descriptor);
  void Clear() { *this = SFileType(); }

  bool IsValid() const { return valid_; }
  const SString& GetSingular() const { return singular_; }
  const SString& GetPlural() const { return plural_; }
  const SString& GetExtension() const { return extension_; }  // without the dot
  uint32_t GetCode() const { return code_; }                  // not the one it is registered under
  bool GetFlag() const { return flag_; }

  // Extensions are compared without regard to case.
  bool operator==(const SFileType& other) const;

 private:
  SString singular_;
  SString plural_;
  SString extension_;
  uint32_t code_ = 0;
  bool flag_ = false;
  bool valid_ = false;
};

// The type registered under a code, or an invalid one.
const SFileType& GetFileType(uint32_t code);
// Registers what a text describes. The first type
// under a code stays, and an invalid one is ignored.
void RegisterFileType(uint32_t code, const char* descriptor);
void RegisterFileType(uint32_t code, STextId textId);

// A list of different types, for a file dialog.
class SFileTypeList {
 public:
  int GetCount() const { return static_cast<int>(types_.size()); }
  bool Contains(const SFileType& type) const;
  void AddUnique(const SFileType& type);
  SFileTypeList& operator+=(const SFileTypeList& other);
  // Outside the list: the type for any file ('????'), if there is one, or an invalid type.
  const SFileType& GetAt(int index) const;

 private:
  std::vector<SFileType> types_;
};
