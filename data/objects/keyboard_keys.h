// The keyboard as lessons, statistics and reports know it: 48 keys, one row each.
//
// A key goes by the number of its row. Results are stored by that number, so rows never move. What
// a key is called stands in its row, too, and not in a texts.h.
#pragma once

#include <iterator>

#include "framework/foundation/string.h"

// The fingers from left to right. Statistics are summed by these numbers.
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
constexpr bool IsLeftHand(FingerCode finger) { return finger <= kLeftThumb; }

// Where a finger rests, and what it is called in the pictures.
struct SFinger {
  const char* picture;
  char homeKey;
};
inline constexpr SFinger kFingers[] = {
    {"LEFT_PINKY", 'a'}, {"LEFT_RING", 's'},   {"LEFT_MIDDLE", 'd'}, {"LEFT_INDEX", 'f'},
    {"LEFT_PINKY", 'a'}, {"RIGHT_THUMB", ' '}, {"RIGHT_INDEX", 'j'}, {"RIGHT_MIDDLE", 'k'},
    {"RIGHT_RING", 'l'}, {"RIGHT_PINKY", ';'},
};

// What belongs to a character that lessons teach, or to a Shift key.
struct SKeySign {
  int mission;          // that teaches it
  const char* picture;  // its name in the pictures
  const char* sound;    // "Semi" stands for the sound TypeSemi, which says "semicolon"
};

struct SKey {
  const char* characters;  // the first one is typed without Shift
  FingerCode finger;       // the 6 may be taught for the left hand, but counts for the right one
  STextId label;           // in reports
  SKeySign sign;           // of the first character
};

// The sound that says "slash" is called TypeBkSl.
// clang-format off
inline constexpr SKey kKeys[] = {
    // types  finger        in reports     taught, picture, sound
    {"aA",    kLeftPinky,   {20500, "A"},  {10, "A", "A"}},
    {"bB",    kLeftIndex,   {20501, "B"},  {6,  "B", "B"}},
    {"cC",    kLeftMiddle,  {20502, "C"},  {11, "C", "C"}},
    {"dD",    kLeftMiddle,  {20503, "D"},  {4,  "D", "D"}},
    {"eE",    kLeftMiddle,  {20504, "E"},  {5,  "E", "E"}},
    {"fF",    kLeftIndex,   {20505, "F"},  {1,  "F", "F"}},
    {"gG",    kLeftIndex,   {20506, "G"},  {3,  "G", "G"}},
    {"hH",    kRightIndex,  {20507, "H"},  {3,  "H", "H"}},
    {"iI",    kRightMiddle, {20508, "I"},  {5,  "I", "I"}},
    {"jJ",    kRightIndex,  {20509, "J"},  {1,  "J", "J"}},
    {"kK",    kRightMiddle, {20510, "K"},  {4,  "K", "K"}},
    {"lL",    kRightRing,   {20511, "L"},  {8,  "L", "L"}},
    {"mM",    kRightIndex,  {20512, "M"},  {13, "M", "M"}},
    {"nN",    kRightIndex,  {20513, "N"},  {6,  "N", "N"}},
    {"oO",    kRightRing,   {20514, "O"},  {9,  "O", "O"}},
    {"pP",    kRightPinky,  {20515, "P"},  {12, "P", "P"}},
    {"qQ",    kLeftPinky,   {20516, "Q"},  {12, "Q", "Q"}},
    {"rR",    kLeftIndex,   {20517, "R"},  {2,  "R", "R"}},
    {"sS",    kLeftRing,    {20518, "S"},  {8,  "S", "S"}},
    {"tT",    kLeftIndex,   {20519, "T"},  {7,  "T", "T"}},
    {"uU",    kRightIndex,  {20520, "U"},  {2,  "U", "U"}},
    {"vV",    kLeftIndex,   {20521, "V"},  {13, "V", "V"}},
    {"wW",    kLeftRing,    {20522, "W"},  {9,  "W", "W"}},
    {"xX",    kLeftRing,    {20523, "X"},  {14, "X", "X"}},
    {"yY",    kRightIndex,  {20524, "Y"},  {7,  "Y", "Y"}},
    {"zZ",    kLeftPinky,   {20525, "Z"},  {14, "Z", "Z"}},
    {"0)",    kRightPinky,  {20526, "0)"}, {21, "0", "0"}},
    {"1!",    kLeftPinky,   {20527, "1!"}, {21, "1", "1"}},
    {"2@",    kLeftRing,    {20528, "2@"}, {20, "2", "2"}},
    {"3",     kLeftMiddle,  {20529, "3#"}, {19, "3", "3"}},
    {"4$",    kLeftIndex,   {20530, "4$"}, {17, "4", "4"}},
    {"5%",    kLeftIndex,   {20531, "5%"}, {18, "5", "5"}},
    {"6",     kRightIndex,  {20532, "6"},  {18, "6", "6"}},
    {"7",     kRightIndex,  {20533, "7"},  {17, "7", "7"}},
    {"8",     kRightMiddle, {20534, "8"},  {19, "8", "8"}},
    {"9(",    kRightRing,   {20535, "9("}, {20, "9", "9"}},
    {";:",    kRightPinky,  {20536, ";:"}, {15, "SEMICOLON",    "Semi"}},
    {"'\"",   kRightPinky,  {20537, "'"},  {11, "APOSTROPHE",   "Apos"}},
    {",",     kRightMiddle, {20538, ","},  {15, "COMMA",        "Comm"}},
    {".",     kRightRing,   {20539, "."},  {10, "PERIOD",       "Peri"}},
    {"/?",    kRightPinky,  {20540, "/?"}, {24, "FORWARDSLASH", "BkSl"}},
    {"[",     kRightPinky,  {20541, "["},  {24, "LEFTBRACKET",  "LBrt"}},
    {"]",     kRightPinky,  {20542, "]"},  {24, "RIGHTBRACKET", "RBrt"}},
    {"-_",    kRightPinky,  {20543, "-_"}, {16, "HYPHEN",       "Hyph"}},
    {"",      kLeftPinky,   {20544, "Left Shift"},  {7, "LEFTSHIFT",  "LSh"}},
    {"",      kRightPinky,  {20545, "Right Shift"}, {4, "RIGHTSHIFT", "RSh"}},
    {"\n\r",  kRightPinky,  {20546, "Enter"},       {6, "ENTER",      "Entr"}},
    {" ",     kRightThumb,  {20547, "Spacebar"},    {1, "SPACEBAR",   "SpBr"}},
};

// The marks that are typed with Shift: they are taught by themselves.
struct SShiftedMark {
  char character;
  SKeySign sign;
};
inline constexpr SShiftedMark kShiftedMarks[] = {
    {'!', {15, "EXCLAMATIONPOINT", "Excl"}},
    {'"', {16, "QUOTE",            "Quot"}},
    {'$', {23, "DOLLAR",           "Doll"}},
    {'%', {23, "PERCENT",          "Perc"}},
    {'(', {22, "LEFTPARENTHESIS",  "LftP"}},
    {')', {22, "RIGHTPARENTHESIS", "RgtP"}},
    {':', {22, "COLON",            "Colo"}},
    {'?', {15, "QUESTIONMARK",     "Ques"}},
    {'@', {25, "ATSIGN",           "AtSi"}},
    {'_', {25, "_",                "Unde"}},
};
// clang-format on

inline constexpr int kKeyCount = std::size(kKeys);
inline constexpr int kNoKey = kKeyCount;  // the key of a character that no lesson teaches

// The Shift keys type nothing, so they can only be asked for by number.
inline constexpr int kLeftShiftKey = 44;
inline constexpr int kRightShiftKey = 45;
// The Shift key for what the finger types: that of the other hand.
constexpr int ShiftKeyFor(FingerCode finger) {
  return IsLeftHand(finger) ? kRightShiftKey : kLeftShiftKey;
}

// The key that types the character, with Shift or without.
int CharToKeyIndex(char ch);
// What a key types without Shift; 0 for a Shift key and for no key.
char KeyIndexToChar(int key);
// The name of a key in the pictures; "" for no key.
const char* KeyArtName(int key);

// What belongs to the character; null when no lesson teaches it. A capital has what its small
// letter has.
const SKeySign* FindKeySign(char ch);

// The mission that teaches the character; -1 for capitals, which come with the Shift keys, and for
// what no lesson teaches.
int LessonOfKey(char ch);
// All characters that the mission teaches. The space bar isn't counted as new.
SString NewKeysOfLesson(int mission);

// The character as a student reads it: "Enter" and "Spacebar" have no sign of their own.
SString KeyText(char ch);
// How the character is called in the pictures that show which key to type. "a" and "A" differ.
SString KeyDisplayName(char ch);

// Whether a finger rests on the character's key.
bool IsHomeKey(char ch);
