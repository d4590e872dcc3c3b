#include "tools/content/texts_activities.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <sstream>

#include "data/objects/activities.h"
#include "framework/foundation/file_type.h"
#include "tools/content/texts.h"
#include "tools/content/texts_rules.h"
#include "tools/content/texts_source.h"
#include "tools/content/voices.h"

namespace {

void CheckAscii(TextSource& source, int line, const std::string& text, size_t length) {
  if (text.empty()) source.Complain(line, "a text is missing");
  if (text.size() > length) {
    source.Complain(line, "\"" + text + "\" has more than " + std::to_string(length) + " letters");
  }
  const auto isPlain = [](char c) { return c >= ' ' && c <= '~'; };
  if (!std::all_of(text.begin(), text.end(), isPlain)) {
    source.Complain(line, "only plain letters can be shown in \"" + text + "\"");
  }
}

constexpr int kStars = 10;  // of a figure in Ziv Adavevi, and words to type for it

// One list of words for two activities, so that no child types a word in both.
void BuildWords(Builder& builder) {
  constexpr size_t kCrossings = 9;  // in Zidoviduzi Dadeva
  constexpr size_t kLetters = 8;
  constexpr int32_t kWidth = 300;

  TextSource source(builder, "texts/words.txt");
  std::vector<Builder::Resource> figures, winds;
  int mission = 0;
  for (const TableRow& row : source.GetMissions("", 1, kStars + kCrossings)) {
    ++mission;
    for (const std::string& word : row.cells) {
      CheckWord(source, row.line, word, mission, kWidth);
      CheckAscii(source, row.line, word, kLetters);
    }
    const auto middle = row.cells.begin() + kStars;
    figures.push_back(MakeLines(FourCode("keyf"), mission, {row.cells.begin(), middle}));
    winds.push_back(MakeLines(FourCode("wind"), mission, {middle, row.cells.end()}));
  }
  builder.WriteContainer("DAT/KeyFig.bin", figures);
  builder.WriteContainer("DAT/WindTyp.bin", winds);
}

void CheckStar(TextSource& source, int line, const std::string& star) {
  constexpr int kLeft = 32, kTop = 24, kRight = 388, kBottom = 278;  // of the sky, for its middle
  int x = 0, y = 0;
  if (std::sscanf(star.c_str(), "%d,%d", &x, &y) != 2 || x < kLeft || x > kRight || y < kTop ||
      y > kBottom) {
    source.Complain(line, "the star " + star + " is no place in the sky");
  }
}

// "0-1 1-2": between which stars.
void CheckFigureLines(TextSource& source, int line, const std::string& lines) {
  std::istringstream words(lines);
  for (std::string word; words >> word;) {
    int from = -1, to = -1;
    char more = 0;
    const bool isPair = std::sscanf(word.c_str(), "%d-%d%c", &from, &to, &more) == 2;
    if (!isPair || std::min(from, to) < 0 || std::max(from, to) >= kStars) {
      source.Complain(line, word + " is no line between two stars");
    }
  }
}

void BuildStars(Builder& builder) {
  constexpr size_t kStoryLetters = 246;

  TextSource source(builder, "texts/stars.txt");
  const auto stories = source.GetMissions("stories", 1, 2);
  const auto stars = source.GetMissions("stars", 1, kStars);
  const auto lines = source.GetMissions("lines", 1, 1);
  IniText figures, texts;
  for (size_t i = 0; i < kMissionCount; ++i) {
    const std::string section = std::to_string(i + 1);
    const std::string &name = stories[i].cells[0], &story = stories[i].cells[1];
    CheckAscii(source, stories[i].line, name, 24);
    CheckAscii(source, stories[i].line, story, kStoryLetters);
    figures.AddSection(section);
    figures.Add("Name", name);
    for (int star = 0; star < kStars; ++star) {
      CheckStar(source, stars[i].line, stars[i].cells[star]);
      figures.Add(star, stars[i].cells[star]);
    }
    CheckFigureLines(source, lines[i].line, lines[i].cells[0]);
    figures.Add("Lines", lines[i].cells[0]);
    texts.AddSection(section);
    texts.Add("Text", story + "<BR>");  // styled text keeps its last words only before a tag
  }
  builder.Write("DAT/KFigures.ini", figures.Get());
  builder.Write("DAT/KFBio.ini", texts.Get());
}

void BuildPlaces(Builder& builder) {
  constexpr size_t kLetters[] = {24, 90, 24};  // of place, fact and country
  TextSource source(builder, "texts/places.txt");
  IniText places;
  int mission = 0;
  for (const TableRow& row : source.GetMissions("", 1, std::size(kLetters))) {
    places.AddSection(std::to_string(++mission));
    for (size_t i = 0; i < std::size(kLetters); ++i) {
      CheckAscii(source, row.line, row.cells[i], kLetters[i]);
      places.Add(i + 1, row.cells[i]);
    }
  }
  builder.Write("DAT/WindCont.ini", places.Get());
}

// Facts for Rodururu, which leaves out first letters of small words.
void BuildFacts(Builder& builder) {
  constexpr size_t kFacts = 40;
  constexpr size_t kLetters = 80;
  constexpr int kRound = 10;  // so many come in one round, also when only "f" and "j" are known

  TextSource source(builder, "texts/facts.txt");
  std::vector<std::string> facts;
  int easy = 0;
  const auto& rows = source.GetPart("", kFacts);
  for (const TableRow& row : rows) {
    const std::string& fact = row.cells[0];
    CheckAscii(source, row.line, fact, kLetters);
    // Facts are listed in the order of their texts, which so is that of their years.
    if (fact.find(": ") != 4 || !std::all_of(fact.begin(), fact.begin() + 4, ::isdigit)) {
      source.Complain(row.line, "a fact begins with its year and a colon");
    }
    if (fact.find(" f") != std::string::npos || fact.find(" j") != std::string::npos) ++easy;
    facts.push_back(fact);
  }
  if (easy < kRound && !rows.empty()) {
    source.Complain(rows[0].line, "ten facts need a word that begins with f or j");
  }
  builder.WriteContainer("DAT/TIME.bin", std::vector{MakeLines(FourCode("time"), 1, facts)});
}

constexpr char kDictations[] = "texts/dictation.txt";
constexpr size_t kDictatedLines = 4;

void CheckDictation(TextSource& source, const TableRow& row, int mission) {
  constexpr size_t kLetters = 30;
  const std::string& line = row.cells[0];
  CheckWord(source, row.line, line, mission, INT32_MAX);
  CheckAscii(source, row.line, line, kLetters);
  const auto isHeard = [](char c) { return c == ' ' || std::islower(c) || std::isdigit(c); };
  if (!std::all_of(line.begin(), line.end(), isHeard)) {
    source.Complain(row.line, "nobody hears capitals and marks in \"" + line + "\"");
  }
}

void BuildDictations(Builder& builder) {
  TextSource source(builder, kDictations);
  IniText tests;
  for (int mission = 1; mission <= kMissionCount; ++mission) {
    const std::string number = std::to_string(mission);
    std::vector<std::string> lines;
    for (const TableRow& row : source.GetPart(number, kDictatedLines)) {
      CheckDictation(source, row, mission);
      lines.push_back(row.cells[0]);
    }
    for (const char* level : {"0_", "1_", "2_"}) tests.AddTest(level + number + "_0", lines);
  }
  builder.Write("DAT/DictStat.ini", tests.Get());
}

}  // namespace

void BuildActivityTexts(Builder& builder) {
  BuildWords(builder);
  BuildStars(builder);
  BuildPlaces(builder);
  BuildFacts(builder);
  BuildDictations(builder);
}

std::vector<SpokenSound> ReadDictation(Builder& builder) {
  TextSource source(builder, kDictations);
  std::vector<SpokenSound> sounds;
  for (int mission = 1; mission <= kMissionCount; ++mission) {
    const std::string number = std::to_string(mission);
    size_t line = 0;
    for (const TableRow& row : source.GetPart(number, kDictatedLines)) {
      // The second cell says it as the synthesizer speaks it well.
      sounds.push_back({"teacher", "DS" + number + "_" + std::to_string(line++),
                        row.cells.size() > 1 ? row.cells[1] : row.cells[0] + "."});
    }
  }
  return sounds;
}
