#include "host/desktop/sdl_keys.h"

#include "host/desktop/keys.h"

namespace host {
namespace {

struct NamedKey {
  SDL_Scancode place;
  Key key;
};

// Keys that keep their meaning whatever the layout is, and last the signs of an American keyboard.
constexpr NamedKey kByPlace[] = {
    {SDL_SCANCODE_ESCAPE, kKeyEscape},
    {SDL_SCANCODE_CLEAR, kKeyClear},
    {SDL_SCANCODE_BACKSPACE, kKeyBackspace},
    {SDL_SCANCODE_DELETE, kKeyDelete},
    {SDL_SCANCODE_TAB, kKeyTab},
    {SDL_SCANCODE_RETURN, kKeyReturn},
    {SDL_SCANCODE_KP_ENTER, kKeyEnter},
    {SDL_SCANCODE_UP, kKeyUp},
    {SDL_SCANCODE_DOWN, kKeyDown},
    {SDL_SCANCODE_LEFT, kKeyLeft},
    {SDL_SCANCODE_RIGHT, kKeyRight},
    {SDL_SCANCODE_HOME, kKeyHome},
    {SDL_SCANCODE_END, kKeyEnd},
    {SDL_SCANCODE_PAGEUP, kKeyPageUp},
    {SDL_SCANCODE_PAGEDOWN, kKeyPageDown},
    {SDL_SCANCODE_HELP, kKeyHelp},
    {SDL_SCANCODE_INSERT, kKeyInsert},
    {SDL_SCANCODE_SPACE, kKeySpace},
    {SDL_SCANCODE_KP_EQUALS, kKeyPadEquals},
    {SDL_SCANCODE_KP_DIVIDE, kKeyPadDivide},
    {SDL_SCANCODE_KP_MULTIPLY, kKeyPadMultiply},
    {SDL_SCANCODE_KP_MINUS, kKeyPadSubtract},
    {SDL_SCANCODE_KP_PLUS, kKeyPadAdd},
    {SDL_SCANCODE_KP_PERIOD, kKeyPadDecimal},
    {SDL_SCANCODE_LSHIFT, kKeyShift},
    {SDL_SCANCODE_RSHIFT, kKeyShift},
    {SDL_SCANCODE_LCTRL, kKeyControl},
    {SDL_SCANCODE_RCTRL, kKeyControl},
    {SDL_SCANCODE_LALT, kKeyAlt},
    {SDL_SCANCODE_RALT, kKeyAlt},
    {SDL_SCANCODE_CAPSLOCK, kKeyCapsLock},
    {SDL_SCANCODE_PERIOD, kKeyPeriod},
    {SDL_SCANCODE_COMMA, kKeyComma},
    {SDL_SCANCODE_SEMICOLON, kKeySemicolon},
    {SDL_SCANCODE_APOSTROPHE, kKeyQuote},
    {SDL_SCANCODE_SLASH, kKeySlash},
    {SDL_SCANCODE_BACKSLASH, kKeyBackslash},
    {SDL_SCANCODE_NONUSHASH, kKeyBackslash},
    {SDL_SCANCODE_NONUSBACKSLASH, kKeyBackslash},
    {SDL_SCANCODE_LEFTBRACKET, kKeyLeftBracket},
    {SDL_SCANCODE_RIGHTBRACKET, kKeyRightBracket},
    {SDL_SCANCODE_MINUS, kKeyMinus},
    {SDL_SCANCODE_EQUALS, kKeyEquals},
    {SDL_SCANCODE_GRAVE, kKeyBackquote},
};

// The digits of a row: SDL puts 0 behind 9.
Key Digit(Key zero, int fromOne) { return CountedKey(zero, (fromOne + 1) % 10); }

}  // namespace

Key KeyOf(const SDL_Keysym& key) {
  const SDL_Scancode place = key.scancode;
  // Some layouts write digits only with Shift; the row is theirs all the same.
  if (place >= SDL_SCANCODE_1 && place <= SDL_SCANCODE_0) {
    return Digit(kKey0, place - SDL_SCANCODE_1);
  }
  if (place >= SDL_SCANCODE_KP_1 && place <= SDL_SCANCODE_KP_PERIOD && !(key.mod & KMOD_NUM)) {
    constexpr Key kMoves[] = {kKeyEnd,  kKeyDown, kKeyPageDown, kKeyLeft,   kKeyClear, kKeyRight,
                              kKeyHome, kKeyUp,   kKeyPageUp,   kKeyInsert, kKeyDelete};
    return kMoves[place - SDL_SCANCODE_KP_1];
  }
  if (place >= SDL_SCANCODE_KP_1 && place <= SDL_SCANCODE_KP_0) {
    return Digit(kKeyPad0, place - SDL_SCANCODE_KP_1);
  }
  if (place >= SDL_SCANCODE_F1 && place <= SDL_SCANCODE_F12) {
    return CountedKey(kKeyF1, place - SDL_SCANCODE_F1);
  }
  // What it writes in the present layout.
  if (key.sym > ' ' && key.sym < 0x7F) {
    const Key written = KeyOfCharacter(static_cast<char>(key.sym));
    if (written != kKeyNone && (written < kKey0 || written > kKey9)) return written;
  }
  for (const NamedKey& named : kByPlace) {
    if (named.place == place) return named.key;
  }
  // A letter's place in a layout of other letters.
  if (place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z) {
    return CountedKey(kKeyA, place - SDL_SCANCODE_A);
  }
  return kKeyNone;
}

uint16_t ModifiersOf(uint16_t sdlModifiers) {
  uint16_t modifiers = 0;
  if (sdlModifiers & KMOD_CTRL) modifiers |= kWithControl;
  if (sdlModifiers & KMOD_SHIFT) modifiers |= kWithShift;
  if (sdlModifiers & KMOD_ALT) modifiers |= kWithAlt;
  if (sdlModifiers & KMOD_CAPS) modifiers |= kWithCapsLock;
  return modifiers;
}

}  // namespace host
