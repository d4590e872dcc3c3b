// The finger that types a character, as the student is taught: the teacher decides which hand types
// the 6.
#pragma once

#include "data/objects/keyboard_keys.h"

// The left pinky for a character without a key.
FingerCode KeyFinger(char ch);

// The finger's name in the pictures.
const char* FingerName(FingerCode finger);

// Where the finger of that character rests: a character, or "spacebar".
SString FingerHomeKey(char ch);

// The Shift key for what that finger types: that of the other hand.
int ShiftKeyFor(char ch);
