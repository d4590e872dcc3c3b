// Formatting, numbers and tokens.
#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "framework/foundation/string.h"
#include "host/base/text.h"

namespace {

constexpr int kMaxFormatted = 511;

// Reads digits; true when there is nothing else and the value fits. What was read is the value in
// any case.
bool ReadDigits(std::string_view digits, uint32_t largest, uint32_t* value) {
  *value = 0;
  bool good = !digits.empty();
  for (char c : digits) {
    if (!host::IsDigit(c)) {
      good = false;
      continue;
    }
    const uint32_t digit = static_cast<uint32_t>(c - '0');
    good = good && *value <= (largest - digit) / 10;
    *value = *value * 10 + digit;
  }
  return good;
}

}  // namespace

bool SString::LoadString(STextId text) {
  if (text) *this = text.words;
  return static_cast<bool>(text);
}

SString& SString::FormatList(const char* format, const FormatValue* values, int count) {
  std::string result;
  for (const char* next = format; *next;) {
    if (*next != '%') {
      result += *next++;
      continue;
    }
    const char* const start = next++;
    if (*next == '%') {
      result += *next++;
      continue;
    }
    std::string pattern = "%";
    while (*next && std::strchr("-+ #0123456789.", *next)) pattern += *next++;
    while (*next && std::strchr("hlLjzt", *next)) ++next;
    const char conversion = *next;
    if (count == 0 || !conversion || !std::strchr("diuxXocsfFeEgG", conversion)) {
      result.append(start, next);  // nothing to put there
      continue;
    }
    ++next;
    --count;
    char piece[kMaxFormatted + 1];
    const FormatValue& value = *values++;
    const bool asReal = std::strchr("fFeEgG", conversion) != nullptr;
    if (value.kind == FormatValue::Kind::kText) {
      std::snprintf(piece, sizeof piece, (pattern + 's').c_str(), value.text);
    } else if (value.kind == FormatValue::Kind::kReal || asReal) {
      const double number =
          value.kind == FormatValue::Kind::kReal ? value.real : static_cast<double>(value.integer);
      std::snprintf(piece, sizeof piece, (pattern + (asReal ? conversion : 'g')).c_str(), number);
    } else if (conversion == 'c') {
      std::snprintf(piece, sizeof piece, (pattern + 'c').c_str(), static_cast<int>(value.integer));
    } else {
      const bool asUnsigned = std::strchr("uxXo", conversion) != nullptr;
      const bool isNarrow = value.integer < 0 && value.integer >= INT32_MIN;
      const long long number = asUnsigned && isNarrow ? value.integer & 0xFFFFFFFF : value.integer;
      pattern += "ll";
      pattern += asUnsigned ? conversion : 'd';
      std::snprintf(piece, sizeof piece, pattern.c_str(), number);
    }
    result += piece;
  }
  return *this = std::string_view(result).substr(0, kMaxFormatted);
}

SString& SString::ReplaceArgs(const SString& pattern, const SString* texts, int count) {
  SString result = pattern;
  for (int i = 0; i < count; ++i) {
    const char placeholder[] = {'%', static_cast<char>('1' + i), 0};
    result.Replace(placeholder, texts[i]);
  }
  return *this = result;
}

void SString::SetLong(int32_t value) { *this = std::to_string(value); }
void SString::SetULong(uint32_t value) { *this = std::to_string(value); }

void SString::SetDouble(double value, int decimals) {
  char text[400];  // the largest number has 309 digits before the point
  if (decimals >= 0 && decimals <= 6) {
    std::snprintf(text, sizeof text, "%.*f", decimals, value);
  } else {
    std::snprintf(text, sizeof text, "%g", value);
  }
  *this = text;
}

bool SString::ToLong(int32_t* value) const {
  const bool isNegative = text_.starts_with('-');
  const bool hasSign = isNegative || text_.starts_with('+');
  uint32_t size;
  const bool good = ReadDigits(view().substr(hasSign), 0x7FFFFFFFu + isNegative, &size);
  *value = static_cast<int32_t>(isNegative ? 0 - size : size);
  return good;
}

bool SString::ToULong(uint32_t* value) const {
  return ReadDigits(view().substr(text_.starts_with('+')), UINT32_MAX, value);
}

bool SString::ToDouble(double* value) const {
  char* end = nullptr;
  *value = std::strtod(c_str(), &end);
  return !IsEmpty() && end == c_str() + GetLength();
}

bool SString::HexToNumber(uint32_t* value) const {
  *value = 0;
  std::string_view digits = text_;
  if (digits.starts_with("0x") || digits.starts_with("0X")) digits.remove_prefix(2);
  for (char c : digits) {
    const size_t digit = std::string_view("0123456789ABCDEF").find(host::ToUpper(c));
    if (digit == std::string_view::npos) return false;
    *value = *value * 16 + static_cast<uint32_t>(digit);
  }
  return !digits.empty();
}

bool SString::HexToNumber(uint16_t* value) const {
  uint32_t number;
  const bool good = HexToNumber(&number);
  *value = static_cast<uint16_t>(number);
  return good && number <= UINT16_MAX;
}

bool SString::HexToNumber(int16_t* value) const {
  uint32_t number;
  const bool good = HexToNumber(&number);
  *value = static_cast<int16_t>(number);
  return good && static_cast<int32_t>(number) == *value;
}

bool SString::NextToken(SString* token, int* position, const char* delimiters) const {
  token->Empty();
  const size_t start = text_.find_first_not_of(delimiters, *position);
  if (start == std::string::npos) return false;
  const size_t end = std::min(text_.find_first_of(delimiters, start), text_.size());
  *position = static_cast<int>(end);
  *token = view().substr(start, end - start);
  return true;
}

bool SString::NextField(SString* field, int* position, const char* delimiters) const {
  field->Empty();
  if (*position >= GetLength()) return false;
  const size_t end = std::min(text_.find_first_of(delimiters, *position), text_.size());
  *field = view().substr(*position, end - *position);
  *position = static_cast<int>(end);
  return true;
}
