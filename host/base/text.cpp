#include "host/base/text.h"

#include <algorithm>
#include <iterator>
#include <optional>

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

// The letters that an accent makes of plain ones.
constexpr struct {
  char32_t accent;
  std::string_view plain, accented;
} kAccents[] = {
    {0x0300, "AEIOUaeiou", "\xC0\xC8\xCC\xD2\xD9\xE0\xE8\xEC\xF2\xF9"},
    {0x0301, "AEIOUYaeiouy", "\xC1\xC9\xCD\xD3\xDA\xDD\xE1\xE9\xED\xF3\xFA\xFD"},
    {0x0302, "AEIOUaeiou", "\xC2\xCA\xCE\xD4\xDB\xE2\xEA\xEE\xF4\xFB"},
    {0x0303, "ANOano", "\xC3\xD1\xD5\xE3\xF1\xF5"},
    {0x0308, "AEIOUYaeiouy", "\xC4\xCB\xCF\xD6\xDC\x9F\xE4\xEB\xEF\xF6\xFC\xFF"},
    {0x030A, "Aa", "\xC5\xE5"},
    {0x030C, "SZsz", "\x8A\x8E\x9A\x9E"},
    {0x0327, "Cc", "\xC7\xE7"},
};

char WithAccent(char letter, char32_t accent) {
  for (const auto& [mark, plain, accented] : kAccents) {
    const size_t at = mark == accent ? plain.find(letter) : plain.npos;
    if (at != plain.npos) return accented[at];
  }
  return letter;
}

// The plain forms of the characters from `first` to `last`. What nobody sees leaves nothing.
constexpr struct {
  char32_t first, last;
  std::string_view text;
} kPlainForms[] = {
    {0x0085, 0x0085, "\n"}, {0x0132, 0x0132, "IJ"},  {0x0133, 0x0133, "ij"},
    {0x02B9, 0x02BC, "'"},  {0x0300, 0x036F, ""},    {0x1680, 0x1680, " "},
    {0x2000, 0x200A, " "},  {0x200B, 0x200F, ""},    {0x2010, 0x2015, "-"},
    {0x201B, 0x201B, "'"},  {0x2028, 0x2029, "\n"},  {0x202A, 0x202E, ""},
    {0x202F, 0x202F, " "},  {0x2032, 0x2032, "'"},   {0x2043, 0x2043, "-"},
    {0x205F, 0x205F, " "},  {0x2060, 0x206F, ""},    {0x2212, 0x2212, "-"},
    {0x3000, 0x3000, " "},  {0xFB00, 0xFB00, "ff"},  {0xFB01, 0xFB01, "fi"},
    {0xFB02, 0xFB02, "fl"}, {0xFB03, 0xFB03, "ffi"}, {0xFB04, 0xFB04, "ffl"},
    {0xFB05, 0xFB06, "st"}, {0xFE00, 0xFE0F, ""},    {0xFE58, 0xFE58, "-"},
    {0xFE63, 0xFE63, "-"},  {0xFEFF, 0xFEFF, ""},    {0xFF0D, 0xFF0D, "-"},
};

// Nothing for a character that has none.
std::optional<std::string_view> PlainFormOf(char32_t character) {
  for (const auto& [first, last, text] : kPlainForms) {
    if (character >= first && character <= last) return text;
  }
  for (const auto& [first, letters] : kPlainLetters) {
    if (character < first || character - first >= letters.size()) continue;
    const std::string_view letter = letters.substr(character - first, 1);
    if (letter != " ") return letter;
  }
  return {};
}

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

// Takes the accents off the front, which some systems write behind their letter. Answers the only
// one; 0 for none, and for several, which no letter of ours has.
char32_t TakeAccents(std::string_view* utf8) {
  char32_t only = 0;
  int count = 0;
  for (std::string_view rest = *utf8; !rest.empty(); *utf8 = rest) {
    const char32_t character = TakeCharacter(&rest);
    if (character < 0x0300 || character > 0x036F) break;
    only = ++count == 1 ? character : 0;
  }
  return only;
}

// The byte that stands for the character, if there is one.
std::optional<char> ByteOf(char32_t character) {
  if (character < 0x80 || (character >= 0xA0 && character < 0x100)) {
    return static_cast<char>(character);
  }
  const auto* const found = std::find(std::begin(kWindows1252), std::end(kWindows1252), character);
  if (found == std::end(kWindows1252)) return {};
  return static_cast<char>(0x80 + (found - kWindows1252));
}

}  // namespace

std::string ToUpper(std::string_view text) {
  std::string result(text);
  for (char& c : result) c = ToUpper(c);
  return result;
}

char ToPlain(char c) {
  // The plain forms of the characters from 0x80 on; a point where there is none.
  constexpr std::string_view kPlain =
      "..........s.o.z..''...--..s.o.zy ............-......'..........."
      "aaaaaaaceeeeiiiidnooooo*ouuuuytsaaaaaaaceeeeiiiidnooooo/ouuuuyty";
  static_assert(kPlain.size() == 0x80);
  const auto byte = static_cast<unsigned char>(c);
  const char plain = byte < 0x80 ? '.' : kPlain[byte - 0x80];
  return plain == '.' ? ToLower(c) : plain;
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

std::string ToUtf8(std::string_view text) {
  std::string result;
  for (char c : text) AppendUtf8(ToUnicode(c), &result);
  return result;
}

std::string FromUtf8(std::string_view utf8, char missing) {
  std::string result;
  while (!utf8.empty()) {
    const char32_t character = TakeCharacter(&utf8);
    if (const auto byte = ByteOf(character)) {
      result += *byte;
    } else if (const auto form = PlainFormOf(character)) {
      result += *form;
    } else if (missing != 0) {
      result += missing;
    }
    const char32_t accent = TakeAccents(&utf8);
    if (accent != 0 && !result.empty()) result.back() = WithAccent(result.back(), accent);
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
