#include "app/typing/compare_typed_text.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "app/shell/sentence_spaces.h"
#include "app/typing/error_marks.h"
#include "data/objects/content_dob.h"
#include "data/objects/session_dob.h"
#include "framework/foundation/dob_pref_archive.h"
#include "framework/foundation/file_spec.h"

void PrintTo(const SErrorObject& error, std::ostream* out) {
  *out << "(" << error.position << ", " << error.value << ")";
}

namespace {

using Lines = std::vector<SString>;

struct Found {
  SErrorList errors;
  int missed = 0;
};
Found Compare(const Lines& source, const char* typed, bool lineMode = false) {
  Found found;
  uint16_t missed = 77;
  const int32_t count =
      CompareTypedText(source, typed, found.errors, lineMode, missed, /*isCutOff=*/false);
  EXPECT_EQ(count, std::ssize(found.errors));
  found.missed = missed;
  return found;
}

TEST(CompareTypedText, FindsOneErrorForEachSlip) {
  const struct {
    const char* slip;
    const char* source;
    const char* typed;
    SErrorList errors;
    int missed;
  } cases[] = {
      {"none", "the cat sat", "the cat sat", {}, 0},
      {"misspelled", "the cat sat", "the cta sat", {{4, 3}}, 0},
      {"left out", "the cat sat", "the sat", {{3, 0}}, 3},
      {"left out within the next", "on a sax at noon", "on sax at noon", {{2, 0}}, 1},
      {"added", "the cat sat", "the big cat sat", {{4, 4}}, 0},
      {"run together", "the cat sat", "the catsat", {{4, 6}}, 0},
      {"one letter too many", "the cat sat", "the catt sat", {{4, 4}}, 0},
      {"one letter too few", "the cat sat", "the ca sat", {{4, 2}}, 0},
      {"stopped early", "the cat sat", "the", {{3, -2}}, 8},
      {"stopped before a last blank", "the cat ", "the", {{3, 0}}, 4},
      {"a blank at the end, by habit", "the cat", "the cat ", {}, 0},
      {"stopped in a word", "the cat sat", "the c", {{4, 1}, {5, 0}}, 4},
      {"typed on", "the cat sat", "the cat sat on it", {{11, 6}}, 0},
      {"last point left out", "the cat sat.", "the cat sat", {{11, 0}}, 1},
      {"point left out", "Hi. Tom", "Hi Tom", {{2, 0}}, 1},
      {"comma for a blank", "the cat", "the,cat", {{3, 1}}, 0},
      {"two blanks", "the cat sat", "the  cat sat", {{4, 1}}, 0},
      {"capital", "The cat", "the cat", {{0, 3}}, 0},
      {"blanks for a tab", "a\tcat", "a   cat", {}, 0},
      {"two slips", "one two three four", "one tow three fuor", {{4, 3}, {14, 4}}, 0},
      {"wrong closing quote", "\"Not me,\" said the cat.", "\"Not me,[ said the cat.", {{8, 1}}, 0},
      {"beginning lost", "\"Then it's very long.\"", "hen it's very long.\"", {{0, 3}}, 0},
      {"split", "the cat sat on", "the ca t sat on", {{4, 4}}, 0},
      {"misspelled, and one left out", "the cat sat on", "the cta on", {{4, 3}, {7, 0}}, 4},
      {"two words misspelled", "the cat sat on", "the cta sta on", {{4, 3}, {8, 3}}, 0},
      {"two words exchanged", "the dog ran off", "dog the ran off", {{0, 3}, {4, 3}}, 0},
      {"nothing typed", "the cat", "", {{0, -2}}, 7},
  };
  for (const auto& c : cases) {
    const Found found = Compare({c.source}, c.typed);
    EXPECT_EQ(found.errors, c.errors) << c.slip;
    EXPECT_EQ(found.missed, c.missed) << c.slip;
  }
}

// The eye goes back to the wrong place of a long text. What is typed from there on is right.
TEST(CompareTypedText, FindsThePlaceAgainAfterSeveralWords) {
  const Lines source = {
      "My aunt rides a new scooter. The frog sang all night. Our magician lost her white rabbit."};
  const struct {
    const char* typed;
    SErrorList errors;
    int missed;
  } cases[] = {
      {"My aunt scooter. The frog sang all night. Our magician lost her white rabbit.",
       {{7, -3}},
       11},
      {"My aunt rides a new scooter. Our magician lost her white rabbit.", {{28, -5}}, 24},
      {"My aunt rides a new rides a new scooter. The frog sang all night. Our magician lost her "
       "white rabbit.",
       {{20, 12}},
       0},
  };
  for (const auto& c : cases) {
    const Found found = Compare(source, c.typed);
    EXPECT_EQ(found.errors, c.errors) << c.typed;
    EXPECT_EQ(found.missed, c.missed) << c.typed;
  }
}

TEST(CompareTypedText, TakesLinesOneByOne) {
  const Lines poem = {"the cat", "sat on it"};
  const struct {
    const char* typed;
    SErrorList errors;
  } cases[] = {
      {"the cat\nsat on it", {}},
      {"the\nsat on it", {{3, 0}}},              // the first line ends early
      {"the cat\nsat", {{11, -2}}},              // the second one isn't finished
      {"the cat and dog\nsat on it", {{7, 8}}},  // typed on behind the first line
  };
  for (const auto& c : cases) {
    EXPECT_EQ(Compare(poem, c.typed, true).errors, c.errors) << c.typed;
  }
  uint16_t missed = 5;
  SErrorList errors;
  EXPECT_EQ(CompareTypedText({}, "x", errors, false, missed, false), -1);
  EXPECT_EQ(missed, 0);
}

// The texts of all typing tests that are shipped: each line, and each text as a whole.
std::set<std::string> LoadShippedTests() {
  const auto folder = std::filesystem::path(CHECKOUT "/build/content/DAT/");
  std::set<std::string> texts;
  const auto add = [&](SString text, int spaces) {
    SetSentenceSpaces(text, spaces);
    texts.insert(text.c_str());
  };
  const auto load = [&](const char* file, int level, int mission, int theme) {
    SContentDob content;
    const SFileSpec spec((folder / file).lexically_normal().c_str());
    if (!LoadDobFromPrefFile(content, spec, SString().Format("%d_%d_%d", level, mission, theme))) {
      return;
    }
    SString whole;
    for (const SString& line : content.contentStrings) {
      add(line, 1);
      whole += line + " ";
    }
    add(whole, 2);
  };
  for (int mission = 1; mission <= 25; ++mission) {
    load("DictStat.ini", 0, mission, 0);
    for (int level = 0; level < 3; ++level) {
      for (const int theme : {0, 1}) load("Warp.ini", level, mission, theme);
    }
  }
  return texts;
}

// What a text becomes by one slip at that place: a key is left out, swapped with the next one,
// doubled, or another one comes in its place or before it.
std::vector<std::string> GetSlips(const std::string& text, size_t at) {
  const std::string before = text.substr(0, at), key = text.substr(at, 1);
  const std::string after = text.substr(at + 1);
  std::vector<std::string> slips = {before + after, before + key + key + after};
  if (!after.empty()) slips.push_back(before + after[0] + key + after.substr(1));
  for (const char* other : {"a", "[", " ", ".", "\""}) {
    slips.push_back(before + other + after);
    slips.push_back(before + other + key + after);
  }
  std::erase(slips, text);
  return slips;
}

// From the beginning of the word before a place to the end of the word behind it.
std::pair<int, int> GetWordsAround(const std::string& text, int at) {
  const int length = std::ssize(text);
  int start = at, end = std::min(at + 2, length);
  while (start > 0 && text[start] != ' ') --start;
  while (start > 0 && text[start - 1] == ' ') --start;
  while (start > 0 && text[start - 1] != ' ') --start;
  while (end < length && text[end - 1] != ' ') ++end;
  while (end < length && text[end] == ' ') ++end;
  while (end < length && text[end] != ' ') ++end;
  return {start, end};
}

TEST(CompareTypedText, OneSlipInAShippedTestCostsNoMoreThanTheWordsBesideIt) {
  const std::set<std::string> texts = LoadShippedTests();
  ASSERT_GT(texts.size(), 500u);
  for (const std::string& text : texts) {
    const Lines source = {text};
    for (int at = 0; at < std::ssize(text); ++at) {
      const auto [start, end] = GetWordsAround(text, at);
      for (const std::string& typed : GetSlips(text, at)) {
        const Found found = Compare(source, typed.c_str());
        const int typedEnd = end + std::ssize(typed) - std::ssize(text);
        const auto isNear = [&](const SErrorObject& error) {
          return error.position >= start && error.GetCount() == 1 &&
                 error.position + std::max<int>(error.value, 0) <= typedEnd;
        };
        // What stands between two words spoils both when it changes places with a letter.
        const bool isSwapped = typed.size() == text.size() && typed[at] == text[at + 1];
        ASSERT_TRUE(!found.errors.empty() && found.errors.size() <= 1u + isSwapped &&
                    std::ranges::all_of(found.errors, isNear) && found.missed <= end - start)
            << text << "\n"
            << typed << "\n"
            << testing::PrintToString(found.errors) << found.missed;
      }
    }
  }
}

TEST(CompareTypedText, AWordLeftOutOfAShippedTestCostsThatWordAlone) {
  for (const std::string& text : LoadShippedTests()) {
    // With two letters only, one can't tell which word is missing.
    if (text.find_first_not_of("fj ") == std::string::npos) continue;
    for (size_t start = 0, end; start < text.size(); start = end) {
      end = std::min(text.find_first_not_of(' ', text.find(' ', start)), text.size());
      const std::string typed = text.substr(0, start) + text.substr(end);
      const Found found = Compare({text}, typed.c_str());
      const size_t typedEnd = typed.find_last_not_of(' ') + 1;
      ASSERT_TRUE(found.errors.size() == 1 && found.errors[0].IsOmission() &&
                  found.missed <= static_cast<int>(text.size() - typedEnd))
          << text << "\n"
          << typed << "\n"
          << testing::PrintToString(found.errors) << found.missed;
    }
  }
}

TEST(CompareTypedText, TwoWordsExchangedInAShippedTestCostNoMoreThanBoth) {
  for (const std::string& text : LoadShippedTests()) {
    size_t first = 0, second, end;
    for (; (second = text.find(' ', first) + 1) != 0; first = second) {
      end = std::min(text.find(' ', second), text.size());
      const std::string typed = text.substr(0, first) + text.substr(second, end - second) + " " +
                                text.substr(first, second - 1 - first) + text.substr(end);
      const Found found = Compare({text}, typed.c_str());
      int lost = found.missed;
      for (const SErrorObject& error : found.errors) lost += std::max<int>(error.value, 0);
      ASSERT_LE(lost, end - first + 1) << "one blank beside them at most\n"
                                       << text << "\n"
                                       << typed;
    }
  }
}

// Behind each word the child, who has made a mistake in the first one, takes the end of a line on
// the screen for the end of the text.
TEST(IsTypedToEnd, IsTrueForTheLastWordOnly) {
  for (const std::string& text : LoadShippedTests()) {
    if (text.size() < 100) continue;  // a single line
    const std::string typed = "8" + text;
    for (size_t end = 0; (end = typed.find(' ', end)) != std::string::npos; ++end) {
      EXPECT_FALSE(IsTypedToEnd(text, typed.substr(0, end))) << typed.substr(0, end);
    }
    EXPECT_TRUE(IsTypedToEnd(text, typed)) << text;
    EXPECT_TRUE(IsTypedToEnd(text, typed.substr(0, typed.size() - 1) + "x")) << text;
    EXPECT_TRUE(IsTypedToEnd(text, text.substr(text.size() / 3))) << text;
  }
}

// Whatever a child types: the comparison ends, and its errors lie in the text and don't overlap.
TEST(CompareTypedText, CopesWithAnything) {
  const char* pieces[] = {"a", "cat", " ",  "  ", ".",      "\n", "\"",
                          "t", ", ",  "\t", "'",  "at sat", "!"};
  uint32_t seed = 1;
  const auto draw = [&](int limit) {
    seed = seed * 1103515245 + 12345;
    return seed / 65536 % limit;
  };
  const auto make = [&] {
    std::string text;
    for (int i = draw(9); i > 0; --i) text += pieces[draw(std::size(pieces))];
    return text;
  };
  for (int round = 0; round < 20000; ++round) {
    const Lines source = {make(), make()};
    const std::string typed = make();
    const Found found = Compare(source, typed.c_str(), round % 2);
    int end = 0;
    for (const SErrorObject& error : found.errors) {
      ASSERT_GE(error.position, end) << typed << "|" << source[0] << "|" << source[1];
      end = error.position + std::max<int>(error.value, 0);
      ASSERT_LE(end, typed.size()) << typed << "|" << source[0] << "|" << source[1];
    }
  }
}

TEST(ErrorMarks, StandWhereSomethingIsMissing) {
  SSessionDob session;
  for (int i = 0; i < 2; ++i) {
    session.stringsToType.SetAtGrow(i, i ? "on it" : "the cat sat");
    session.typedStrings.SetAtGrow(i, i ? "on ti" : "the sat");
  }
  const SErrorList errors = CompareForPrint(session);
  EXPECT_EQ(errors, (SErrorList{{3, 0}, {11, 2}}));

  SString text = "the sat\non ti";
  MarkOmissions(text, errors);
  EXPECT_EQ(text, "the\x85 sat\non ti");
  std::string marks;
  for (const bool wrong : FindWrongCharacters(text, errors)) marks += wrong ? 'x' : '.';
  EXPECT_EQ(marks, "...x........xx");
  RemoveOmissionMarks(text);
  EXPECT_EQ(text, "the sat\non ti");
}

// What the clock cuts off isn't asked for; what the student leaves out himself is.
TEST(ErrorMarks, EndWithTheClock) {
  const struct {
    const char* typed;
    size_t errors, errorsByClock;
  } cases[] = {{"the cat sat", 1, 0}, {"the c", 2, 0}, {"the cxt s", 3, 1}, {"", 1, 0}};
  for (const auto& c : cases) {
    SSessionDob session;
    session.stringsToType.SetAtGrow(0, "the cat sat on it");
    session.typedStrings.SetAtGrow(0, c.typed);
    EXPECT_EQ(CompareForPrint(session).size(), c.errors) << c.typed;
    session.endedByClock = true;
    EXPECT_EQ(CompareForPrint(session).size(), c.errorsByClock) << c.typed;
  }
}

TEST(CountWords, TakesAnApostropheAsPartOfAWord) {
  EXPECT_EQ(CountWords(0, "don't stop"), -2);
  EXPECT_EQ(CountWords(6, "stop. "), 0);
  EXPECT_EQ(CountWords(9, "stop"), 0);
}

}  // namespace
