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
    {SDL_SCANCODE_ESCAPE, Key::kEscape},
    {SDL_SCANCODE_CLEAR, Key::kClear},
    {SDL_SCANCODE_BACKSPACE, Key::kBackspace},
    {SDL_SCANCODE_DELETE, Key::kDelete},
    {SDL_SCANCODE_TAB, Key::kTab},
    {SDL_SCANCODE_RETURN, Key::kReturn},
    {SDL_SCANCODE_KP_ENTER, Key::kEnter},
    {SDL_SCANCODE_UP, Key::kUp},
    {SDL_SCANCODE_DOWN, Key::kDown},
    {SDL_SCANCODE_LEFT, Key::kLeft},
    {SDL_SCANCODE_RIGHT, Key::kRight},
    {SDL_SCANCODE_HOME, Key::kHome},
    {SDL_SCANCODE_END, Key::kEnd},
    {SDL_SCANCODE_PAGEUP, Key::kPageUp},
    {SDL_SCANCODE_PAGEDOWN, Key::kPageDown},
    {SDL_SCANCODE_HELP, Key::kHelp},
    {SDL_SCANCODE_INSERT, Key::kInsert},
    {SDL_SCANCODE_SPACE, Key::kSpace},
    {SDL_SCANCODE_KP_EQUALS, Key::kPadEqual},
    {SDL_SCANCODE_KP_DIVIDE, Key::kPadSlash},
    {SDL_SCANCODE_KP_MULTIPLY, Key::kPadStar},
    {SDL_SCANCODE_KP_MINUS, Key::kPadMinus},
    {SDL_SCANCODE_KP_PLUS, Key::kPadPlus},
    {SDL_SCANCODE_KP_PERIOD, Key::kPadPoint},
    {SDL_SCANCODE_LSHIFT, Key::kShift},
    {SDL_SCANCODE_RSHIFT, Key::kShift},
    {SDL_SCANCODE_LCTRL, Key::kControl},
    {SDL_SCANCODE_RCTRL, Key::kControl},
    {SDL_SCANCODE_LALT, Key::kAlt},
    {SDL_SCANCODE_RALT, Key::kAlt},
    {SDL_SCANCODE_CAPSLOCK, Key::kCapsLock},
    {SDL_SCANCODE_PERIOD, Key::kPoint},
    {SDL_SCANCODE_COMMA, Key::kComma},
    {SDL_SCANCODE_SEMICOLON, Key::kSemicolon},
    {SDL_SCANCODE_APOSTROPHE, Key::kApostrophe},
    {SDL_SCANCODE_SLASH, Key::kSlash},
    {SDL_SCANCODE_BACKSLASH, Key::kBackslash},
    {SDL_SCANCODE_NONUSHASH, Key::kBackslash},
    {SDL_SCANCODE_NONUSBACKSLASH, Key::kBackslash},
    {SDL_SCANCODE_LEFTBRACKET, Key::kLeftBracket},
    {SDL_SCANCODE_RIGHTBRACKET, Key::kRightBracket},
    {SDL_SCANCODE_MINUS, Key::kMinus},
    {SDL_SCANCODE_EQUALS, Key::kEqual},
    {SDL_SCANCODE_GRAVE, Key::kBackQuote},
};

// The digits of a row: SDL puts 0 behind 9.
Key Digit(Key zero, int fromOne) { return CountedKey(zero, (fromOne + 1) % 10); }

}  // namespace

Key KeyOf(const SDL_Keysym& key) {
  const SDL_Scancode place = key.scancode;
  // Some layouts write digits only with Shift; the row is theirs all the same.
  if (place >= SDL_SCANCODE_1 && place <= SDL_SCANCODE_0) {
    return Digit(Key::k0, place - SDL_SCANCODE_1);
  }
  if (place >= SDL_SCANCODE_KP_1 && place <= SDL_SCANCODE_KP_PERIOD && !(key.mod & KMOD_NUM)) {
    constexpr Key kMoves[] = {Key::kEnd,    Key::kDown,   Key::kPageDown, Key::kLeft,
                              Key::kClear,  Key::kRight,  Key::kHome,     Key::kUp,
                              Key::kPageUp, Key::kInsert, Key::kDelete};
    return kMoves[place - SDL_SCANCODE_KP_1];
  }
  if (place >= SDL_SCANCODE_KP_1 && place <= SDL_SCANCODE_KP_0) {
    return Digit(Key::kPad0, place - SDL_SCANCODE_KP_1);
  }
  if (place >= SDL_SCANCODE_F1 && place <= SDL_SCANCODE_F12) {
    return CountedKey(Key::kF1, place - SDL_SCANCODE_F1);
  }
  // What it writes in the present layout.
  if (key.sym > ' ' && key.sym < 0x7F) {
    const Key written = KeyOfCharacter(static_cast<char>(key.sym));
    if (written != Key::kNone && (written < Key::k0 || written > Key::k9)) return written;
  }
  for (const NamedKey& named : kByPlace) {
    if (named.place == place) return named.key;
  }
  // A letter's place in a layout of other letters.
  if (place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z) {
    return CountedKey(Key::kA, place - SDL_SCANCODE_A);
  }
  return Key::kNone;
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
