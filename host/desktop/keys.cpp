#include "host/desktop/keys.h"

#include <string_view>

#include "host/base/text.h"

namespace host {

Key KeyOfCharacter(char character) {
  // The signs of the keys from kKeyPeriod on.
  constexpr std::string_view kSigns = ".,;'/\\[]-=`";

  const char c = ToPlain(character);
  if (c >= 'a' && c <= 'z') return CountedKey(kKeyA, c - 'a');
  if (c >= '0' && c <= '9') return CountedKey(kKey0, c - '0');
  if (c == ' ') return kKeySpace;
  const size_t sign = kSigns.find(c);
  return sign == std::string_view::npos ? kKeyNone : CountedKey(kKeyPeriod, int(sign));
}

char ControlCharacterOf(Key key, uint16_t modifiers) {
  if (modifiers & kWithAlt) return 0;
  switch (key) {
    case kKeyEscape:
      return 27;
    case kKeyBackspace:
      return 8;
    case kKeyTab:
      return 9;
    case kKeyReturn:
    case kKeyEnter:
      return 13;
    default:
      break;
  }
  const bool letter = key >= kKeyA && key <= kKeyZ;
  return letter && (modifiers & kWithControl) ? static_cast<char>(1 + key - kKeyA) : '\0';
}

}  // namespace host
