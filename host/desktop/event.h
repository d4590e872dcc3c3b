#pragma once

#include <cstdint>
#include <string>

#include "host/desktop/surface.h"

namespace host {

// The keys of a keyboard. Letters are named by what the present layout writes on them, so that a
// shortcut is where its letter is; a key that writes a sign which has no name here is named after
// its place on an American keyboard. So every key that types something has a name.
//
// The numbers stay as they are: they index tables and are part of stored key words.
enum Key : uint8_t {
  kKeyNone = 0,
  kKeyEscape = 1,
  kKeyClear,
  kKeyBackspace,
  kKeyDelete,
  kKeyTab,
  kKeyReturn,
  kKeyEnter,  // of the number pad
  kKeyUp,
  kKeyDown,
  kKeyLeft,
  kKeyRight,
  kKeyHome,
  kKeyEnd,
  kKeyPageUp,
  kKeyPageDown,
  kKeyHelp,
  kKeyInsert,
  kKey0 = 18,  // to 27: the digits
  kKey9 = 27,
  kKeySpace = 28,
  kKeyA = 29,  // to 54: the letters
  kKeyZ = 54,
  kKeyF1 = 55,  // to 66
  kKeyF4 = 58,
  kKeyF10 = 64,
  kKeyF12 = 66,
  kKeyPad0 = 67,  // to 76: the keypad's digits
  kKeyPad9 = 76,
  kKeyPadEquals,
  kKeyPadDivide,
  kKeyPadMultiply,
  kKeyPadSubtract,
  kKeyPadAdd,
  kKeyPadDecimal,
  kKeyPeriod = 83,
  kKeyComma,
  kKeySemicolon,
  kKeyQuote,
  kKeySlash,
  kKeyBackslash,
  kKeyLeftBracket,
  kKeyRightBracket,
  kKeyMinus,
  kKeyEquals,
  kKeyBackquote = 93,
  kKeyShift = 94,
  kKeyControl,
  kKeyAlt,
  kKeyCapsLock,
};

// Bits of a modifier word.
enum Modifier : uint16_t {
  kWithControl = 0x100,
  kWithShift = 0x200,
  kWithAlt = 0x400,
  kWithCapsLock = 0x800,      // it is on, not held
  kWithRightButton = 0x2000,  // of the pointer
};

// Clicks no further apart than this, in picture pixels, are on one spot. Two controls lie further
// apart.
inline constexpr int32_t kSpot = 8;

// One thing that happened to the window, told in picture pixels. While a button is held, the
// pointer is followed beyond the picture as well, so positions may lie outside it.
struct Event {
  enum class Kind : uint8_t {
    kNone,
    kKeyDown,  // key, character, modifiers; `repeated` when it is only held
    kKeyUp,    // key, modifiers
    kPointerMove,
    kPointerLeave,  // it went over the bars beside the picture, or off the window
    kButtonDown,    // position, `right`, `clicks`: 2 for all quick ones after the first
    kButtonUp,
    kWheel,         // position, `wheel`: 120 for a notch away from the user
    kActivate,      // the window has the keyboard again
    kDeactivate,    // another program has it. Held keys and buttons count as released
    kCloseRequest,  // somebody closes the window: the program may ask, and may stay
    kSessionEnd,    // the computer or the session is ending: save and go, without a question
    kOpen,          // the program was started again; `text` is the command line of that start
  };

  Kind kind = Kind::kNone;
  Key key = kKeyNone;
  // What the key types, in Windows-1252, with dead keys composed; 0 when it types nothing, and
  // always 0 with Alt. Control and a letter give 1 to 26.
  char character = 0;
  bool repeated = false;
  bool right = false;
  uint8_t clicks = 1;
  uint16_t modifiers = 0;
  int32_t wheel = 0;
  Point position;
  std::string text;  // also the name of the layout, when a key has typed what no text here can hold
};

}  // namespace host
