// The keyboard as lessons know it: 48 keys, with the finger that types each one, the mission that
// teaches it, and its names in the pictures.
#pragma once

#include "data/objects/error_dob.h"
#include "framework/foundation/string.h"

// Keys are numbered as in the statistics (SDErrorDob::SKeyIndex). Both characters of a key give its
// number, those that no lesson teaches kNoKey. Only by number can the Shift keys be asked for.
inline constexpr int kNoKey = SDErrorDob::kKeyCount;
inline constexpr int kLeftShiftKey = SDErrorDob::kKeyLeftShift;
inline constexpr int kRightShiftKey = SDErrorDob::kKeyRightShift;
int CharToKeyIndex(char ch);
char KeyIndexToChar(int key);  // what it types without Shift; 0 for a Shift key
const char* KeyArtName(int key);

enum FingerCode {
  kLeftPinky,
  kLeftRing,
  kLeftMiddle,
  kLeftIndex,
  kLeftThumb,  // types nothing
  kRightThumb,
  kRightIndex,
  kRightMiddle,
  kRightRing,
  kRightPinky,
};
// The teacher decides which hand types the 6. A character without a key gives the left pinky.
FingerCode KeyFinger(char ch);
constexpr bool IsLeftHand(FingerCode finger) { return finger <= kLeftThumb; }
const char* FingerName(FingerCode finger);
// Where the finger of that character rests: a character, or "spacebar".
SString FingerHomeKey(char ch);
bool IsHomeKey(char ch);

// The Shift key for a character: that of the other hand.
int ShiftKeyFor(char ch);
// Whether the lessons have come to that Shift key by the mission.
bool IsShiftTaught(int shiftKey, int mission);

// The character as a student reads it: "Enter" and "Spacebar" have no sign of their own.
SString KeyText(char ch);
// The same within a sentence, where a punctuation mark would be read as the sentence's own:
// "period".
SString KeyInSentence(char ch);

// How the character is called in the pictures that show which key to type. "a" and "A" differ.
SString KeyDisplayName(char ch);

int LessonOfKey(char ch);  // the mission that teaches it; -1 for capitals and others
const char* NewKeysOfLesson(int mission);  // "" outside the course

// The student's level as content files name it.
const char* GetContentLevelName();
