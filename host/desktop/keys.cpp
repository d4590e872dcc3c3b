#include "host/desktop/keys.h"

#include <string_view>

#include "host/base/text.h"

namespace host {

Key KeyOfCharacter(char character) {
  // From 0xC0 on.
  constexpr std::string_view kBaseLetters =
      "aaaaaaaceeeeiiiidnooooo*ouuuuytsaaaaaaaceeeeiiiidnooooo/ouuuuyty";
  // Of the keys from kPoint on.
  constexpr std::string_view kSigns = ".,;'/\\[]-=`";

  const auto byte = static_cast<uint8_t>(character);
  const char c = byte >= 0xC0 ? kBaseLetters[byte - 0xC0] : ToLower(character);
  if (c >= 'a' && c <= 'z') return CountedKey(Key::kA, c - 'a');
  if (c >= '0' && c <= '9') return CountedKey(Key::k0, c - '0');
  if (c == ' ') return Key::kSpace;
  const size_t sign = kSigns.find(c);
  return sign == std::string_view::npos ? Key::kNone : CountedKey(Key::kPoint, int(sign));
}

char ControlCharacterOf(Key key, uint16_t modifiers) {
  if (modifiers & kWithAlt) return 0;
  switch (key) {
    case Key::kEscape:
      return 27;
    case Key::kBackspace:
      return 8;
    case Key::kTab:
      return 9;
    case Key::kReturn:
    case Key::kEnter:
      return 13;
    default:
      break;
  }
  const bool letter = key >= Key::kA && key <= Key::kZ;
  return letter && (modifiers & kWithControl)
             ? static_cast<char>(1 + static_cast<int>(key) - static_cast<int>(Key::kA))
             : '\0';
}

}  // namespace host
