// Keys by number, whatever the keyboard's layout: 1 to 98, the same as the host's.
//
// A key word is 16 bits: the code in the low byte, modifier bits (key_view.h) in the high one.
#pragma once

#include <cstdint>

class SString;
struct KeyEvent;

enum KeyCode : uint8_t {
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

// What the keys that type nothing give as character, when Alt isn't held.
inline constexpr char kCharPageUp = 0x0B;
inline constexpr char kCharPageDown = 0x0C;
inline constexpr char kCharLeft = 0x1C;
inline constexpr char kCharRight = 0x1D;
inline constexpr char kCharUp = 0x1E;
inline constexpr char kCharDown = 0x1F;
inline constexpr char kCharDelete = 0x7F;

// The key that types a character on a US keyboard; kKeyNone for those beyond 7 bits.
uint8_t CharToKeyCode(char ch);
bool CharNeedsShift(char ch);

const char* GetKeyName(int code);  // "" when there is no such key
bool IsCharacterKey(int code);

// Such as "Ctrl+Shift+F4"; empty for code 0.
SString ShortcutText(const KeyEvent& event, uint8_t code);
