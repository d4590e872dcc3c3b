// The program's text.
//
// One byte a character (Windows-1252), at most 32,767 of them; what would make a text longer than
// 32,766 by joining is dropped without a word. Positions and counts outside the text are cut to it
// or make an operation do nothing, as its comment says; "not found" is -1. Upper and lower case
// differ for A to Z only. Comparisons end at the first NUL, as C's do.
#pragma once

#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <type_traits>

#include "framework/foundation/text_id.h"

class SString {
 public:
  static constexpr int kMaxLength = 32767;
  static constexpr int kMaxJoined = 32766;

  SString() = default;
  SString(const char* text) : SString(std::string_view(text ? text : "")) {}
  SString(std::string_view text) : text_(text.substr(0, kMaxLength)) {}
  SString(const std::string& text) : SString(std::string_view(text)) {}
  SString(STextId text) : SString(text.words) {}
  SString(const char* characters, int count);
  SString(char c, int count) : text_(count > 0 ? count : 0, c) {}

  // Takes the words of that text. Without one, answers false and changes nothing.
  bool LoadString(STextId text);

  SString& operator=(char c) { return *this = SString(c, 1); }

  operator const char*() const { return text_.c_str(); }
  operator std::string_view() const { return text_; }
  const char* c_str() const { return text_.c_str(); }
  std::string_view view() const { return text_; }
  int GetLength() const { return static_cast<int>(text_.size()); }
  bool IsEmpty() const { return text_.empty(); }
  template <class Integer>
  char operator[](Integer index) const {
    return text_[static_cast<size_t>(index)];
  }

  void Empty() { text_.clear(); }
  void Assign(const char* characters, int count) { *this = SString(characters, count); }

  // Room for at least `length` characters, to be written by the caller. ReleaseBuffer then says how
  // long the text has become; -1 means up to the first NUL.
  char* GetBuffer(int length);
  void ReleaseBuffer(int length = -1);

  // --- Joining
  SString& operator+=(const SString& text) { return Append(text.text_); }
  SString& operator+=(const char* text) { return Append(text ? text : ""); }
  SString& operator+=(char c) { return Append(std::string_view(&c, 1)); }
  SString& Append(std::string_view text);
  SString& Append(const char* characters, int count) {
    return Append(std::string_view(characters, count > 0 ? count : 0));
  }
  void Prepend(char c, int count = 1);
  void Enclose(char before, char after);

  // --- Parts. A negative start or count counts as 0, and what lies behind the end is left out.
  SString Mid(int start, int count = kMaxLength) const;
  SString Left(int count) const { return Mid(0, count); }
  SString Right(int count) const;
  // The characters at the start that all occur in the set, or of which none does.
  SString SpanIncluding(const char* set) const;
  SString SpanExcluding(const char* set) const;
  // From the last '.' on, the dot included; empty without one.
  SString GetExtension() const;

  // --- Searching
  int Find(char c) const;
  int Find(const char* text, bool caseSensitive = true) const;
  int FindOneOf(const char* set) const;
  int ReverseFind(char c) const;
  int ReverseFind(const char* text, bool caseSensitive = true) const;
  bool StartsWith(const SString& text, bool caseSensitive = true) const;
  bool EndsWith(const SString& text, bool caseSensitive = true) const;
  // Whether the text sorts from `low` to `high`; an empty bound is no bound. With highIsPrefix,
  // texts that begin with `high` are inside too.
  bool IsInRange(const SString& low, const SString& high, bool highIsPrefix) const;
  bool IsInRangeNoCase(const SString& low, const SString& high, bool highIsPrefix) const;

  // --- Editing
  void SetAt(int index, char c);
  // Replace characters. Nothing happens unless the whole range lies inside the text.
  void FillRange(int index, char c, int count);
  void OverwriteRange(int index, const char* characters, int count);
  // At the length: appends. Outside the text: nothing.
  void Insert(int index, char c) { Insert(index, std::string_view(&c, 1)); }
  void Insert(int index, std::string_view text);
  void Delete(int index, int count = 1);
  void DeleteLeft(int count);
  void DeleteRight(int count);
  // Replaces every occurrence, from left to right; answers how many there were.
  int Replace(const char* old, const char* replacement);
  void ReplaceRange(int index, int count, std::string_view replacement);
  // Takes the text before the first `separator` out of this one, and the separator with it. Without
  // a separator that is the whole text.
  SString SplitAtChar(char separator);
  void CapitalizeFirst();
  void MakeUpper();
  void MakeLower();
  void MakeReverse();
  void TrimLeft();
  void TrimRight();
  void Trim() {
    TrimLeft();
    TrimRight();
  }
  // "&File" becomes "File", "Save &&As" "Save &As"; an '&' before a blank stays.
  void RemoveMnemonics();
  // The character behind the first '&' that marks one, and its position; 0 without one.
  char GetMnemonic(int* position = nullptr) const;
  // Cuts at the last '.'.
  void RemoveExtension();
  // Cuts a path behind its last separator; without one it becomes empty.
  void CutAfterLastSeparator();

  // --- Formatting. What gets longer than 511 characters is cut there.

  // As printf: %d %u %ld %hd %x %c %s %g %.2f and so on. Each value keeps its real type and width
  // whatever the format says, an SString fits %s, and what the format asks for beyond the values
  // stays as it stands: so a format that comes from a table can't do harm.
  template <class... Values>
  SString& Format(const char* format, const Values&... values) {
    const FormatValue list[] = {FormatValue(values)..., FormatValue()};
    return FormatList(format, list, sizeof...(values));
  }
  // Formats a named text; without one the string becomes empty.
  template <class... Values>
  SString& Format(STextId text, const Values&... values) {
    return Format(text.words, values...);
  }
  // Replaces every %1 by the first text, then every %2 by the second, and so on up to %5. A
  // placeholder inside an earlier text is replaced as well.
  template <class... Texts>
  SString& FormatArgs(const SString& pattern, const Texts&... texts) {
    static_assert(sizeof...(texts) >= 1 && sizeof...(texts) <= 5);
    const SString list[] = {SString(texts)...};
    return ReplaceArgs(pattern, list, sizeof...(texts));
  }

  // --- Numbers
  void SetLong(int32_t value);
  void SetULong(uint32_t value);
  // With 0 to 6 decimals; any other count writes the shortest form, as %g does.
  void SetDouble(double value, int decimals);
  // True when the whole text is a number that fits. The value is written in any case: of "4a2" it
  // is 42.
  bool ToLong(int32_t* value) const;
  bool ToULong(uint32_t* value) const;
  bool ToDouble(double* value) const;
  // With or without "0x", in either case.
  bool HexToNumber(uint32_t* value) const;
  bool HexToNumber(uint16_t* value) const;
  bool HexToNumber(int16_t* value) const;

  // --- Tokens. Start with position 0 and go on until the answer is false.
  static constexpr const char* kWhiteSpace = " \t\r\n";

  // Skips delimiters and takes what follows up to the next one.
  bool NextToken(SString* token, int* position, const char* delimiters = kWhiteSpace) const;
  // Takes what stands from the position up to the next delimiter, also nothing. Step over the
  // delimiter before asking for the next field.
  bool NextField(SString* field, int* position, const char* delimiters = kWhiteSpace) const;

  // Negative, 0 or positive.
  int Compare(const char* text) const { return std::strcmp(c_str(), text ? text : ""); }
  int CompareNoCase(const char* text) const;

  friend SString operator+(const SString& a, const SString& b) { return Join(a.text_, b.text_); }
  friend SString operator+(const SString& a, const char* b) { return Join(a.text_, b ? b : ""); }
  friend SString operator+(const char* a, const SString& b) { return Join(a ? a : "", b.text_); }
  friend SString operator+(const SString& a, char b) { return Join(a.text_, {&b, 1}); }
  friend SString operator+(char a, const SString& b) { return Join({&a, 1}, b.text_); }

  friend bool operator==(const SString& a, const SString& b) { return a.Compare(b) == 0; }
  friend bool operator==(const SString& a, const char* b) { return a.Compare(b) == 0; }
  friend auto operator<=>(const SString& a, const SString& b) { return a.Compare(b) <=> 0; }
  friend auto operator<=>(const SString& a, const char* b) { return a.Compare(b) <=> 0; }

 private:
  static SString Join(std::string_view left, std::string_view right);

  struct FormatValue {
    enum class Kind { kNone, kInteger, kReal, kText };

    FormatValue() = default;
    template <class Number, std::enable_if_t<std::is_arithmetic_v<Number>, int> = 0>
    FormatValue(Number number) {
      if constexpr (std::is_floating_point_v<Number>) {
        kind = Kind::kReal;
        real = number;
      } else {
        kind = Kind::kInteger;
        integer = static_cast<int64_t>(number);
      }
    }
    FormatValue(const char* t) : kind(Kind::kText), text(t ? t : "") {}
    FormatValue(const SString& t) : kind(Kind::kText), text(t.c_str()) {}
    FormatValue(const std::string& t) : kind(Kind::kText), text(t.c_str()) {}

    Kind kind = Kind::kNone;
    int64_t integer = 0;
    double real = 0;
    const char* text = "";
  };
  SString& FormatList(const char* format, const FormatValue* values, int count);
  SString& ReplaceArgs(const SString& pattern, const SString* texts, int count);

  std::string text_;
};

// The text between two '"'.
SString Quoted(const SString& text);
