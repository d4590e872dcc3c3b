// What characters and keys have to do with each other.
#pragma once

#include "host/desktop/event.h"

namespace host {

// The key that writes a character on its own. For a letter with an accent it is that of its base
// letter, for a capital the letter's. kKeyNone for signs without a key of their own.
Key KeyOfCharacter(char character);

// What a key gives that writes no sign: Return, Tab, Control and a letter and so on; 0 when
// nothing.
char ControlCharacterOf(Key key, uint16_t modifiers);

// `first` and those after it: CountedKey(kKeyA, 2) is C.
constexpr Key CountedKey(Key first, int number) { return static_cast<Key>(first + number); }

}  // namespace host
