#include "framework/platform/events/key_codes.h"

#include <iterator>
#include <string_view>

#include "framework/foundation/string.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/texts.h"

namespace {

constexpr const char* kNames[] = {
    "",        "Esc",       "Clear",     "Bksp",       "Del",   "Tab", "Return", "Enter",
    "UpArrow", "DownArrow", "LeftArrow", "RightArrow", "Home",  "End", "PgUp",   "PgDown",
    "Help",    "Ins",       "0",         "1",          "2",     "3",   "4",      "5",
    "6",       "7",         "8",         "9",          "Space", "A",   "B",      "C",
    "D",       "E",         "F",         "G",          "H",     "I",   "J",      "K",
    "L",       "M",         "N",         "O",          "P",     "Q",   "R",      "S",
    "T",       "U",         "V",         "W",          "X",     "Y",   "Z",      "F1",
    "F2",      "F3",        "F4",        "F5",         "F6",    "F7",  "F8",     "F9",
    "F10",     "F11",       "F12",       "0",          "1",     "2",   "3",      "4",
    "5",       "6",         "7",         "8",          "9",     "=",   "/",      "*",
    "-",       "+",         ".",         ".",          ",",     ";",   "'",      "/",
    "\\",      "[",         "]",         "-",          "=",     "`",   "Shift",  "Control",
    "Alt",     "CapsLock",  "Control"};
static_assert(std::size(kNames) == 99);

// What the keys type on a US keyboard, from the key in the first column on.
struct KeyRun {
  uint8_t firstKey;
  std::string_view plain;
  std::string_view shifted;
};
constexpr KeyRun kRuns[] = {
    {kKey0, "0123456789", ")!@#$%^&*("},
    {kKeyA, "abcdefghijklmnopqrstuvwxyz", "ABCDEFGHIJKLMNOPQRSTUVWXYZ"},
    {kKeyPeriod, ".,;'/\\[]-=`", "><:\"?|{}_+~"},
    {kKeySpace, " ", ""},
    {kKeyBackspace, "\b", ""},
    {kKeyTab, "\t", ""},
    {kKeyReturn, "\r", ""},
    {kKeyEscape, "\x1B", ""},
    {kKeyDelete, "\x7F", ""},
};

}  // namespace

uint8_t CharToKeyCode(char ch) {
  for (const KeyRun& run : kRuns) {
    size_t place = run.plain.find(ch);
    if (place == run.plain.npos) place = run.shifted.find(ch);
    if (place != run.plain.npos) return static_cast<uint8_t>(run.firstKey + place);
  }
  return kKeyNone;
}

bool CharNeedsShift(char ch) {
  for (const KeyRun& run : kRuns) {
    if (run.shifted.find(ch) != run.shifted.npos) return true;
  }
  return false;
}

char KeyCodeToChar(uint8_t code, bool withShift) {
  for (const KeyRun& run : kRuns) {
    const std::string_view typed = withShift && !run.shifted.empty() ? run.shifted : run.plain;
    const size_t place = code - run.firstKey;  // far behind the end for a key before the first
    if (place < typed.size()) return typed[place];
  }
  return 0;
}

const char* GetKeyName(int code) {
  return code > 0 && code < static_cast<int>(std::size(kNames)) ? kNames[code] : "";
}

bool IsCharacterKey(int code) {
  return (code >= kKey0 && code <= kKey9) || (code >= kKeyA && code <= kKeyZ) ||
         (code >= kKeyPad0 && code <= kKeyBackquote);
}

SString ShortcutText(const KeyEvent& event, uint8_t code) {
  SString text;
  if (code == kKeyNone) return text;
  if (event.modifiers & kModCtrl) text += SString(text::kCtrlPrefix);
  if (event.modifiers & kModAlt) text += SString(text::kAltPrefix);
  if (event.modifiers & kModShift) text += SString(text::kShiftPrefix);
  text += GetKeyName(code);
  return text;
}
