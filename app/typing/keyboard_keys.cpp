#include "app/typing/keyboard_keys.h"

#include <iterator>

#include "app/shell/tpw_app.h"
#include "app/typing/texts.h"

namespace {

struct Key {
  const char* art;
  const char* characters;  // the first one without Shift
  FingerCode finger;
};
constexpr Key kKeys[] = {
    {"A", "aA", kLeftPinky},
    {"B", "bB", kLeftIndex},
    {"C", "cC", kLeftMiddle},
    {"D", "dD", kLeftMiddle},
    {"E", "eE", kLeftMiddle},
    {"F", "fF", kLeftIndex},
    {"G", "gG", kLeftIndex},
    {"H", "hH", kRightIndex},
    {"I", "iI", kRightMiddle},
    {"J", "jJ", kRightIndex},
    {"K", "kK", kRightMiddle},
    {"L", "lL", kRightRing},
    {"M", "mM", kRightIndex},
    {"N", "nN", kRightIndex},
    {"O", "oO", kRightRing},
    {"P", "pP", kRightPinky},
    {"Q", "qQ", kLeftPinky},
    {"R", "rR", kLeftIndex},
    {"S", "sS", kLeftRing},
    {"T", "tT", kLeftIndex},
    {"U", "uU", kRightIndex},
    {"V", "vV", kLeftIndex},
    {"W", "wW", kLeftRing},
    {"X", "xX", kLeftRing},
    {"Y", "yY", kRightIndex},
    {"Z", "zZ", kLeftPinky},
    {"0", "0)", kRightPinky},
    {"1", "1!", kLeftPinky},
    {"2", "2@", kLeftRing},
    {"3", "3", kLeftMiddle},
    {"4", "4$", kLeftIndex},
    {"5", "5%", kLeftIndex},
    {"6", "6", kRightIndex},
    {"7", "7", kRightIndex},
    {"8", "8", kRightMiddle},
    {"9", "9(", kRightRing},
    {"SEMICOLON", ";:", kRightPinky},
    {"APOSTROPHE", "'\"", kRightPinky},
    {"COMMA", ",", kRightMiddle},
    {"PERIOD", ".", kRightRing},
    {"FORWARDSLASH", "/?", kRightPinky},
    {"LEFTBRACKET", "[", kRightPinky},
    {"RIGHTBRACKET", "]", kRightPinky},
    {"HYPHEN", "-_", kRightPinky},
    {"LEFTSHIFT", "", kLeftPinky},
    {"RIGHTSHIFT", "", kRightPinky},
    {"ENTER", "\n\r", kRightPinky},
    {"SPACEBAR", " ", kRightThumb},
};
static_assert(std::size(kKeys) == kNoKey);

struct Finger {
  const char* name;
  const char* homeKey;
};
constexpr Finger kFingers[] = {
    {"LEFT_PINKY", "a"}, {"LEFT_RING", "s"},          {"LEFT_MIDDLE", "d"}, {"LEFT_INDEX", "f"},
    {"LEFT_PINKY", "a"}, {"RIGHT_THUMB", "spacebar"}, {"RIGHT_INDEX", "j"}, {"RIGHT_MIDDLE", "k"},
    {"RIGHT_RING", "l"}, {"RIGHT_PINKY", ";"},
};

constexpr const char* kNewKeys[] = {
    "fj", "ru",   "gh",  "dk", "ei", "bn\r\n", "ty", "sl", "wo",  "a.", "c'",  "pq", "vm",
    "zx", "!?,;", "\"-", "47", "56", "38",     "29", "10", ":()", "%$", "[]/", "_@",
};

struct ShiftedName {
  char ch;
  const char* name;
};
constexpr ShiftedName kShiftedNames[] = {
    {'!', "EXCLAMATIONPOINT"},
    {'"', "QUOTE"},
    {'$', "DOLLAR"},
    {'%', "PERCENT"},
    {'(', "LEFTPARENTHESIS"},
    {')', "RIGHTPARENTHESIS"},
    {':', "COLON"},
    {'?', "QUESTIONMARK"},
    {'@', "ATSIGN"},
};

constexpr int kSixKey = SDErrorDob::kKey0 + 6;

bool Contains(std::string_view characters, char ch) {
  return characters.find(ch) != std::string_view::npos;
}

}  // namespace

int CharToKeyIndex(char ch) {
  int key = 0;
  while (key < kNoKey && !Contains(kKeys[key].characters, ch)) ++key;
  return key;
}

char KeyIndexToChar(int key) { return key >= 0 && key < kNoKey ? kKeys[key].characters[0] : 0; }

const char* KeyArtName(int key) { return key >= 0 && key < kNoKey ? kKeys[key].art : ""; }

FingerCode KeyFinger(char ch) {
  const int key = CharToKeyIndex(ch);
  if (key == kNoKey) return kLeftPinky;
  if (key == kSixKey && STPWApp::Get().GetOptions().teach6Key == 0) return kLeftIndex;
  return kKeys[key].finger;
}

const char* FingerName(FingerCode finger) { return kFingers[finger].name; }

SString FingerHomeKey(char ch) { return kFingers[KeyFinger(ch)].homeKey; }

bool IsHomeKey(char ch) {
  const int key = CharToKeyIndex(ch);
  return key != kNoKey && Contains("asdfjkl; ", KeyIndexToChar(key));
}

int ShiftKeyFor(char ch) { return IsLeftHand(KeyFinger(ch)) ? kRightShiftKey : kLeftShiftKey; }

bool IsShiftTaught(int shiftKey, int mission) {
  return mission >= (shiftKey == kRightShiftKey ? 4 : 7);
}

SString KeyText(char ch) {
  if (ch == '\n' || ch == '\r') return text::kEnterKey;
  return ch == ' ' ? SString(text::kSpacebar) : SString(ch, 1);
}

SString KeyInSentence(char ch) {
  constexpr std::string_view kMarks = ".,;:'\"!?-()_@[]/%$";  // in the order of their names
  static_assert(kMarks.size() == std::size(text::kMarkNames));
  const size_t mark = kMarks.find(ch);
  if (mark == std::string_view::npos) return KeyText(ch);
  return text::kMarkNames[mark];
}

SString KeyDisplayName(char ch) {
  for (const ShiftedName& shifted : kShiftedNames) {
    if (shifted.ch == ch) return shifted.name;
  }
  const int key = CharToKeyIndex(ch);
  const bool isNamed = key >= SDErrorDob::kKey0 && key != kNoKey && ch != '_';
  return isNamed ? SString(KeyArtName(key)) : SString(ch, 1);
}

int LessonOfKey(char ch) {
  if (ch == ' ') return 1;
  for (size_t i = 0; i < std::size(kNewKeys); ++i) {
    if (Contains(kNewKeys[i], ch)) return static_cast<int>(i) + 1;
  }
  return -1;
}

const char* NewKeysOfLesson(int mission) {
  return mission >= 1 && mission <= std::ssize(kNewKeys) ? kNewKeys[mission - 1] : "";
}

const char* GetContentLevelName() {
  constexpr const char* kLevels[] = {"Prim", "Int", "Adv"};
  const int level = STPWApp::Get().GetOptions().vocabLevel;
  return kLevels[level == 0 || level == 1 ? level : 2];
}
