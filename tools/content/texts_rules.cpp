#include "tools/content/texts_rules.h"

#include <algorithm>
#include <map>

#include "data/objects/activities.h"
#include "data/objects/keyboard_keys.h"
#include "framework/platform/drawing/fonts.h"
#include "host/base/text.h"
#include "tools/content/texts_source.h"

namespace {

// The program ships this face under a name of its own.
constexpr const char* kFace = "Liberation Sans";

bool IsCapital(char c) { return c >= 'A' && c <= 'Z'; }

int FindMissionOfKey(char c) {
  const SKeySign* sign = FindKeySign(c);
  if (!sign) return kMissionCount + 1;
  if (!IsCapital(c)) return sign->mission;
  const int shift = ShiftKeyFor(kKeys[CharToKeyIndex(c)].finger);
  return std::max(sign->mission, kKeys[shift].sign.mission);
}

bool IsOneOf(std::string_view set, std::string_view text, size_t position) {
  return position < text.size() && set.find(text[position]) != std::string_view::npos;
}

constexpr std::string_view kMarks = ".!?";

// Whether one sentence ends before that blank and another begins behind it.
bool IsBetweenSentences(std::string_view text, size_t blank) {
  if (text[blank] != ' ' || blank < 2) return false;
  const size_t mark = blank - (IsOneOf("\")", text, blank - 1) ? 2 : 1);
  const size_t next = blank + (IsOneOf("\"(", text, blank + 1) ? 2 : 1);
  return IsOneOf(kMarks, text, mark) && !(mark > 0 && text[mark - 1] == '\\') &&
         next < text.size() && IsCapital(text[next]);
}

// What is typed: without the marks of points that end no sentence, and with wide gaps.
std::string ToTypedText(std::string_view text) {
  std::string typed;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '\\' && IsOneOf(kMarks, text, i + 1)) continue;
    typed += text[i];
    if (IsBetweenSentences(text, i)) typed += ' ';
  }
  return typed;
}

void CheckFit(TextSource& source, int line, const std::string& text, int32_t width,
              const TypingLetters& letters) {
  const int32_t needed = MeasureTyping(text, letters);
  if (needed <= width) return;
  source.Complain(line, "\"" + text + "\" is " + std::to_string(needed - width) +
                            " pixels too wide in letters of size " + std::to_string(letters.size));
}

void CheckKeys(TextSource& source, int line, const std::string& text, int mission) {
  if (const std::string unknown = FindUnknownKeys(ToTypedText(text), mission); !unknown.empty()) {
    source.Complain(line, "\"" + text + "\" needs keys that mission " + std::to_string(mission) +
                              " doesn't know: " + unknown);
  }
  // A typing line takes a capital I for an l in such texts.
  if (text.find("lll") != std::string::npos || text.find("lLl") != std::string::npos) {
    source.Complain(line, "three letters l in a row can't be judged");
  }
}

}  // namespace

std::string FindUnknownKeys(std::string_view text, int mission) {
  std::string unknown;
  for (const char c : text) {
    if (FindMissionOfKey(c) > mission && unknown.find(c) == std::string::npos) unknown += c;
  }
  return unknown;
}

int32_t MeasureTyping(const std::string& text, const TypingLetters& letters) {
  static std::map<int16_t, uint16_t> fonts;
  const auto [font, isNew] = fonts.try_emplace(letters.size);
  if (isNew) font->second = AcquireFont(kFace, letters.size, kBold);
  int32_t width = 0;
  for (const char c : ToTypedText(text)) {
    width += GetTextWidth(font->second, {&c, 1}) + letters.spacing;
  }
  return width;
}

void CheckTyping(TextSource& source, const TableRow& row, int mission, int32_t width) {
  for (const std::string& cell : row.cells) {
    // A line of one character is over before its time can be taken.
    if (cell.size() < 2) source.Complain(row.line, "a line needs two characters or more");
    CheckFit(source, row.line, cell, width, kLargeLetters);
  }
  CheckKeys(source, row.line, JoinCells(row), mission);
  CheckFit(source, row.line, JoinCells(row), width, kSmallLetters);
}

void CheckWord(TextSource& source, int line, const std::string& text, int mission, int32_t width,
               const TypingLetters& letters) {
  if (text.empty()) source.Complain(line, "a text is missing");
  CheckKeys(source, line, text, mission);
  CheckFit(source, line, text, width, letters);
}

void CheckNewKeys(TextSource& source, const std::vector<TableRow>& rows, int mission) {
  constexpr int kLeast = 2;
  const SString newKeys = NewKeysOfLesson(mission).SpanExcluding("\n\r");  // Enter ends each line
  for (const char key : newKeys.view()) {
    const auto isKey = [&](char c) { return host::ToLower(c) == key; };
    int count = 0;
    for (const TableRow& row : rows) count += std::ranges::count_if(JoinCells(row), isKey);
    if (count >= kLeast || rows.empty()) continue;
    source.Complain(rows[0].line, std::string("the new key ") + key +
                                      " comes less than twice from here to the next heading");
  }
}

std::string JoinCells(const TableRow& row) {
  std::string text;
  for (const std::string& cell : row.cells) text += (text.empty() ? "" : " ") + cell;
  return text;
}
