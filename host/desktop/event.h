#pragma once

#include <cstdint>
#include <string>

#include "host/desktop/surface.h"

namespace host {

// The keys of a keyboard. Letters are named by what the present layout writes on them, so that a
// shortcut is where its letter is; a key that writes a sign which has no name here is named after
// its place on an American keyboard. So every key that types something has a name.
enum class Key : uint8_t {
  kNone = 0,
  kEscape = 1,
  kClear,
  kBackspace,
  kDelete,
  kTab,
  kReturn,
  kEnter,  // of the number pad
  kUp,
  kDown,
  kLeft,
  kRight,
  kHome,
  kEnd,
  kPageUp,
  kPageDown,
  kHelp,
  kInsert,
  k0 = 18,  // to 9
  k9 = 27,
  kSpace = 28,
  kA = 29,  // to Z
  kZ = 54,
  kF1 = 55,  // to F12
  kF12 = 66,
  kPad0 = 67,  // to 9
  kPad9 = 76,
  kPadEqual,
  kPadSlash,
  kPadStar,
  kPadMinus,
  kPadPlus,
  kPadPoint,
  kPoint = 83,
  kComma,
  kSemicolon,
  kApostrophe,
  kSlash,
  kBackslash,
  kLeftBracket,
  kRightBracket,
  kMinus,
  kEqual,
  kBackQuote,
  kShift = 94,
  kControl,
  kAlt,
  kCapsLock,
};

// Bits of a modifier word.
enum Modifier : uint16_t {
  kWithControl = 0x100,
  kWithShift = 0x200,
  kWithAlt = 0x400,
  kWithCapsLock = 0x800,      // it is on, not held
  kWithRightButton = 0x2000,  // of the pointer
};

// One thing that happened to the window, told in picture pixels. While a button is held, the
// pointer is followed beyond the picture as well, so positions may lie outside it.
struct Event {
  enum class Kind : uint8_t {
    kNone,
    kKeyDown,  // key, character, modifiers; `repeated` when it is only held
    kKeyUp,    // key, modifiers
    kPointerMove,
    kPointerLeave,  // it went over the bars beside the picture, or off the window
    kButtonDown,    // position, `right`, `clicks`: 2 for the second press of a double click
    kButtonUp,
    kWheel,         // position, `wheel`: 120 for a notch away from the user
    kActivate,      // the window has the keyboard again
    kDeactivate,    // another program has it. Held keys and buttons count as released
    kCloseRequest,  // somebody closes the window: the program may ask, and may stay
    kSessionEnd,    // the computer or the session is ending: save and go, without a question
    kOpen,          // the program was started again; `text` is the command line of that start
  };

  Kind kind = Kind::kNone;
  Key key = Key::kNone;
  // What the key types, in Windows-1252, with dead keys composed; 0 when it types nothing, and
  // always 0 with Alt. Control and a letter give 1 to 26.
  char character = 0;
  bool repeated = false;
  bool right = false;
  uint8_t clicks = 1;
  uint16_t modifiers = 0;
  int32_t wheel = 0;
  Point position;
  std::string text;
};

}  // namespace host
