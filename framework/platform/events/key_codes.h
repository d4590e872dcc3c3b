// Keys by number, whatever the keyboard's layout: the host's own, 1 to 98.
//
// A key word is 16 bits: the code in the low byte, modifier bits (key_view.h) in the high one.
#pragma once

#include <cstdint>

#include "host/desktop/event.h"

class SString;
struct KeyEvent;

using enum host::Key;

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
// What the key types there; 0 when that is nothing.
char KeyCodeToChar(uint8_t code, bool withShift);

const char* GetKeyName(int code);  // "" when there is no such key
bool IsCharacterKey(int code);

// The name of a shortcut, such as "Ctrl+Shift+F4"; empty for code 0.
SString ShortcutText(const KeyEvent& event, uint8_t code);
