#include "host/base/text.h"

#include <algorithm>
#include <iterator>

namespace host {
namespace {

// The characters of the bytes 0x80 to 0x9F; all others are their own.
constexpr char32_t kWindows1252[32] = {
    0x20AC, 0x81,   0x201A, 0x0192, 0x201E, 0x2026, 0x2020, 0x2021, 0x02C6, 0x2030, 0x0160,
    0x2039, 0x0152, 0x8D,   0x017D, 0x8F,   0x90,   0x2018, 0x2019, 0x201C, 0x201D, 0x2022,
    0x2013, 0x2014, 0x02DC, 0x2122, 0x0161, 0x203A, 0x0153, 0x9D,   0x017E, 0x0178};

// The plain letters of the characters from `first` on; a blank where there is none.
constexpr struct {
  char32_t first;
  std::string_view letters;
} kPlainLetters[] = {
    {0x0100,
     "AaAaAaCcCcCcCcDdDdEeEeEeEeEeGgGgGgGgHhHhIiIiIiIiIiIiJjKkkLlLlLlL"
     "lLlNnNnNnnNnOoOoOoOoRrRrRrSsSsSsSsTtTtTtUuUuUuUuUuUuWwYyYZzZzZzs"},
    {0x0180,
     "bBBb  OCcDDDd  EEFfG   IKkl  NnOOo  Pp     tTtTUu VYyZz         "
     "    DDdLLlNNnAaIiOoUuUuUuUuUu AaAaAaGgGgKkOoOo  jDDdGg  NnAaAaOo"
     "AaAaEeEeIiIiOoOoRrRrUuUuSsTt  HhNd  ZzAaEeOoOoOoOoYylnt   ACcLTs"
     "z  BU EeJj qRrYy   bocdd eee    "},
    {0x1E00,
     "AaBbBbBbCcDdDdDdDdDdEeEeEeEeEeFfGgHhHhHhHhHhIiIiKkKkKkLlLlLlLlMm"
     "MmMmNnNnNnNnOoOoOoOoPpPpRrRrRrRrSsSsSsSsSsTtTtTtTtUuUuUuUuUuVvVv"
     "WwWwWwWwWwXxXxYyZzZzZzhtwyas    AaAaAaAaAaAaAaAaAaAaAaAaEeEeEeEe"
     "EeEeEeEeIiIiOoOoOoOoOoOoOoOoOoOoOoOoUuUuUuUuUuUuUuYyYyYyYy    Yy"},
};

char PlainLetterOf(char32_t character) {
  for (const auto& [first, letters] : kPlainLetters) {
    if (character < first || character - first >= letters.size()) continue;
    const char letter = letters[character - first];
    return letter == ' ' ? 0 : letter;
  }
  return 0;
}

// Some systems write an accent as a character of its own, behind its letter.
bool IsLooseAccent(char32_t character) { return character >= 0x0300 && character < 0x0370; }

void AppendUtf8(char32_t c, std::string* out) {
  if (c < 0x80) {
    *out += static_cast<char>(c);
  } else if (c < 0x800) {
    *out += static_cast<char>(0xC0 | c >> 6);
    *out += static_cast<char>(0x80 | (c & 0x3F));
  } else {
    *out += static_cast<char>(0xE0 | c >> 12);
    *out += static_cast<char>(0x80 | (c >> 6 & 0x3F));
    *out += static_cast<char>(0x80 | (c & 0x3F));
  }
}

// Takes one character off the front; 0xFFFD for bytes that are no UTF-8.
char32_t TakeCharacter(std::string_view* utf8) {
  const auto first = static_cast<unsigned char>(utf8->front());
  utf8->remove_prefix(1);
  if (first < 0x80) return first;
  const int more = first >= 0xF0 && first < 0xF8 ? 3 : first >= 0xE0 ? 2 : first >= 0xC2 ? 1 : 0;
  if (more == 0 || first >= 0xF8) return 0xFFFD;
  char32_t c = first & (0x3F >> more);
  for (int i = 0; i < more; ++i) {
    if (utf8->empty() || (utf8->front() & 0xC0) != 0x80) return 0xFFFD;
    c = c << 6 | (utf8->front() & 0x3F);
    utf8->remove_prefix(1);
  }
  return c;
}

}  // namespace

std::string ToUpper(std::string_view text) {
  std::string result(text);
  for (char& c : result) c = ToUpper(c);
  return result;
}

int CompareNoCase(std::string_view a, std::string_view b) {
  const size_t shared = std::min(a.size(), b.size());
  for (size_t i = 0; i < shared; ++i) {
    const int difference =
        static_cast<unsigned char>(ToLower(a[i])) - static_cast<unsigned char>(ToLower(b[i]));
    if (difference != 0) return difference;
  }
  return a.size() < b.size() ? -1 : a.size() > b.size() ? 1 : 0;
}

char32_t ToUnicode(char c) {
  const auto byte = static_cast<unsigned char>(c);
  return byte >= 0x80 && byte < 0xA0 ? kWindows1252[byte - 0x80] : byte;
}

char FromUnicode(char32_t character) {
  if (character < 0x80 || (character >= 0xA0 && character < 0x100)) {
    return static_cast<char>(character);
  }
  const auto* const found = std::find(std::begin(kWindows1252), std::end(kWindows1252), character);
  if (found != std::end(kWindows1252)) return static_cast<char>(0x80 + (found - kWindows1252));
  return PlainLetterOf(character);
}

std::string ToUtf8(std::string_view text) {
  std::string result;
  for (char c : text) AppendUtf8(ToUnicode(c), &result);
  return result;
}

std::string FromUtf8(std::string_view utf8, char missing) {
  std::string result;
  while (!utf8.empty()) {
    const char32_t character = TakeCharacter(&utf8);
    const char c = FromUnicode(character);
    if (c != 0 || character == 0) {
      result += c;
    } else if (missing != 0 && !IsLooseAccent(character)) {
      result += missing;
    }
  }
  return result;
}

bool IsUtf8(std::string_view bytes) {
  while (!bytes.empty()) {
    const bool isSpelledOut = bytes.starts_with("\xEF\xBF\xBD");
    if (TakeCharacter(&bytes) == 0xFFFD && !isSpelledOut) return false;
  }
  return true;
}

}  // namespace host
