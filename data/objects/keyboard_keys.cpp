#include "data/objects/keyboard_keys.h"

#include <algorithm>
#include <string_view>

namespace {

constexpr bool IsCapital(char ch) { return ch >= 'A' && ch <= 'Z'; }

constexpr bool IsInPlace(const SKey& key) { return key.label.number == 20500 + (&key - kKeys); }

// Whether the mark that Shift makes of the key has a row, too.
constexpr bool HasShiftedMark(const SKey& key) {
  const std::string_view characters = key.characters;
  return characters.size() < 2 || IsCapital(characters[1]) || characters[1] == '\r' ||
         std::ranges::count(kShiftedMarks, characters[1], &SShiftedMark::character) == 1;
}

static_assert(kKeyCount == 48 && std::ranges::all_of(kKeys, IsInPlace));
static_assert(std::ranges::all_of(kKeys, HasShiftedMark));
static_assert(kKeys[kLeftShiftKey].sign.picture == std::string_view("LEFTSHIFT"));
static_assert(kKeys[kRightShiftKey].sign.picture == std::string_view("RIGHTSHIFT"));

}  // namespace

int CharToKeyIndex(char ch) {
  for (int key = 0; key < kKeyCount; ++key) {
    if (std::string_view(kKeys[key].characters).find(ch) != std::string_view::npos) return key;
  }
  return kNoKey;
}

char KeyIndexToChar(int key) { return key >= 0 && key < kKeyCount ? kKeys[key].characters[0] : 0; }

const char* KeyArtName(int key) {
  return key >= 0 && key < kKeyCount ? kKeys[key].sign.picture : "";
}

const SKeySign* FindKeySign(char ch) {
  for (const SShiftedMark& mark : kShiftedMarks) {
    if (mark.character == ch) return &mark.sign;
  }
  const int key = CharToKeyIndex(ch);
  return key == kNoKey ? nullptr : &kKeys[key].sign;
}

int LessonOfKey(char ch) {
  const SKeySign* sign = FindKeySign(ch);
  return sign && !IsCapital(ch) ? sign->mission : -1;
}

SString NewKeysOfLesson(int mission) {
  SString characters;
  for (const SKey& key : kKeys) {
    for (const char ch : std::string_view(key.characters)) {
      if (LessonOfKey(ch) == mission && ch != ' ') characters += ch;
    }
  }
  return characters;
}

SString KeyText(char ch) {
  const bool isUnseen = ch == ' ' || ch == '\n' || ch == '\r';
  return isUnseen ? SString(kKeys[CharToKeyIndex(ch)].label) : SString(ch, 1);
}

SString KeyDisplayName(char ch) {
  const SKeySign* sign = FindKeySign(ch);
  const bool isWord = sign && sign->picture[1];
  return isWord ? SString(sign->picture) : SString(ch, 1);
}

bool IsHomeKey(char ch) {
  const int key = CharToKeyIndex(ch);
  return key != kNoKey && kFingers[kKeys[key].finger].homeKey == KeyIndexToChar(key);
}
