// Characters: the one place that knows what upper case is and how texts leave the program.
//
// Inside the program a text has one byte a character, in Windows-1252. Only A to Z have another
// case, in texts, file names and table keys alike. White space is what C calls white space, and the
// blank of web pages, at which no line breaks: nobody sees which of the two he has copied.
// Nothing here follows the desktop's locale; nobody calls setlocale, so C's number functions don't
// follow it either.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace host {

constexpr char ToUpper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c; }
constexpr char ToLower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; }
constexpr char kNoBreakSpace = '\xA0';
constexpr bool IsSpace(char c) {
  return c == ' ' || (c >= '\t' && c <= '\r') || c == kNoBreakSpace;
}
constexpr bool IsBlank(char c) { return c == ' ' || c == '\t'; }
constexpr bool IsLineBreak(char c) { return c == '\r' || c == '\n'; }
// What would tear a text apart where it is shown or written as one line. A tab doesn't.
constexpr bool IsControl(char c) { return static_cast<uint8_t>(c) < ' ' && c != '\t'; }
constexpr bool IsDigit(char c) { return c >= '0' && c <= '9'; }
// Letters, also those with an accent, and digits. An apostrophe parts words.
constexpr bool IsWordChar(char c) {
  return IsDigit(c) || (ToLower(c) >= 'a' && ToLower(c) <= 'z') || static_cast<uint8_t>(c) >= 0xC0;
}

std::string ToUpper(std::string_view text);

// What a simple keyboard has for a character: the letter without its accent, the straight
// apostrophe, the hyphen for all dashes; letters in lower case. Any other character stays.
char ToPlain(char c);

// Negative, 0 or positive. Compares lower-case letters, byte by byte: '_' sorts before the letters.
int CompareNoCase(std::string_view a, std::string_view b);
inline bool EqualNoCase(std::string_view a, std::string_view b) {
  return a.size() == b.size() && CompareNoCase(a, b) == 0;
}

// The Unicode character that a byte stands for.
char32_t ToUnicode(char c);

// For the display, the clipboard, the printer and file names that somebody reads or types.
// A character without a byte gets its plain form: the letter without its accent, the letters of a
// ligature, and a simple space, hyphen, apostrophe or line end for all their kinds. One that has
// none becomes `missing`, or is dropped when that is 0.
std::string ToUtf8(std::string_view text);
std::string FromUtf8(std::string_view utf8, char missing = '?');
// Texts in our own bytes hardly ever are, unless they are plain ASCII.
bool IsUtf8(std::string_view bytes);

}  // namespace host
