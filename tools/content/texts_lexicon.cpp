#include "tools/content/texts_lexicon.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <sstream>

#include "host/base/files.h"
#include "host/base/text.h"
#include "tools/content/builder.h"
#include "tools/content/texts_rude.h"
#include "tools/content/texts_source.h"

namespace {

constexpr char kFolder[] = "/usr/share/dict/scowl/";

constexpr char kEveryday[] = "0";
constexpr char kRarest[] = "5";
constexpr char kNotSuggested[] = "9";

// The lists, by the rarity of their words. Names are rarer than the lists have it, since each of
// them stands for one thing.
struct WordList {
  const char* name;
  const char* rarity;
};
constexpr WordList kLists[] = {
    {"english-words.10", "1"},         {"american-words.10", "1"},
    {"english-words.20", "2"},         {"american-words.20", "2"},
    {"english-words.35", "3"},         {"american-words.35", "3"},
    {"english-words.40", "4"},         {"american-words.40", "4"},
    {"english-words.50", "4"},         {"american-words.50", "4"},
    {"english-words.55", "5"},         {"american-words.55", "5"},
    {"english-words.60", "5"},         {"american-words.60", "5"},
    {"english-upper.10", "1"},         {"english-upper.35", "2"},
    {"english-upper.40", "4"},         {"english-upper.50", "4"},
    {"american-upper.50", "4"},        {"english-proper-names.35", "4"},
    {"english-proper-names.40", "4"},  {"english-proper-names.50", "5"},
    {"american-proper-names.50", "5"}, {"english-contractions.10", "1"},
    {"english-contractions.35", "1"},  {"english-contractions.40", "2"},
    {"english-contractions.50", "4"},  {"english-contractions.60", "5"},
    {"english-abbreviations.10", "4"}, {"english-abbreviations.20", "4"},
    {"english-abbreviations.35", "4"}, {"english-abbreviations.40", "4"},
};

class Lexicon {
 public:
  // A word that is there already keeps its mark.
  void Add(const std::string& word, const std::string& mark) { words_.emplace(word, mark); }
  void Mark(const std::string& word, const std::string& mark) { words_[word] = mark; }
  void Remove(const std::string& word) { words_.erase(word); }
  bool Contains(const std::string& word) const { return words_.contains(word); }

  void Silence(const RudeWords& rude) {
    for (auto& [word, mark] : words_) {
      if (rude.Contains(word)) mark = kNotSuggested;
    }
  }

  std::string GetText() const {
    std::string text;
    for (const auto& [word, mark] : words_) text += word + mark + '\n';
    return text;
  }

 private:
  std::map<std::string, std::string> words_;  // in the order of their bytes
};

void AddList(Builder& builder, const WordList& list, Lexicon& lexicon) {
  const auto text = host::LoadFile(kFolder + std::string(list.name));
  if (!text) return builder.Complain(list.name, "is missing: the package scowl has it");
  std::istringstream lines(*text);
  for (std::string word; std::getline(lines, word);) {
    if (!word.ends_with("'s")) lexicon.Add(host::FromUtf8(word), list.rarity);
  }
}

// Calls `use` with each word of a part.
template <class Use>
void ForEachWord(TextSource& source, const std::string& heading, Use use) {
  for (const TableRow& row : source.GetPart(heading, 1)) {
    for (const std::string& word : SplitWords(row.cells[0])) use(word, row.line);
  }
}

void AddMistakes(TextSource& source, Lexicon& lexicon) {
  for (const TableRow& row : source.GetPart("meant", 1)) {
    const std::string& meant = row.cells.back();
    for (const std::string& word : SplitWords(meant)) {
      if (!lexicon.Contains(word)) source.Complain(row.line, "no such word: " + word);
    }
    lexicon.Mark(row.cells[0], "=" + meant);
  }
}

bool IsSmallLetters(const std::string& text) {
  return !text.empty() && std::ranges::all_of(text, [](char c) { return c >= 'a' && c <= 'z'; });
}

// "20 | ph=f,ff" becomes the lines "20 ph f" and "20 ph ff".
std::string MakeSoundRules(TextSource& source) {
  std::string text;
  for (const TableRow& row : source.GetPart("sounds", 1)) {
    const int cost = std::atoi(row.cells[0].c_str());
    if (cost < 1 || cost > 100) source.Complain(row.line, "a cost goes from 1 to 100");
    for (const std::string& rule : SplitWords(row.cells.back())) {
      const size_t equals = rule.find('=');
      const std::string spelled = rule.substr(0, equals);
      std::istringstream ways(rule.substr(equals + 1) + ',');
      for (std::string written; std::getline(ways, written, ',');) {
        if (equals == std::string::npos || !IsSmallLetters(spelled) || !IsSmallLetters(written)) {
          source.Complain(row.line, rule + " is no rule like ph=f,ff");
        }
        text += std::to_string(cost) + ' ' + spelled + ' ' + written + '\n';
      }
    }
  }
  return text;
}

}  // namespace

void BuildLexicon(Builder& builder) {
  TextSource source(builder, "texts/spelling.txt");
  Lexicon lexicon;
  for (const WordList& list : kLists) AddList(builder, list, lexicon);
  ForEachWord(source, "added",
              [&](const auto& word, int) { lexicon.Add(host::FromUtf8(word), kRarest); });
  ForEachWord(source, "everyday", [&](const auto& word, int line) {
    if (!lexicon.Contains(word)) source.Complain(line, "no such word: " + word);
    lexicon.Mark(word, kEveryday);
  });
  ForEachWord(source, "left out", [&](const auto& word, int) { lexicon.Remove(word); });
  AddMistakes(source, lexicon);
  lexicon.Silence(RudeWords(builder));
  builder.Write("DAT/SSCEAM2.CLX", lexicon.GetText());
  builder.Write("DAT/SOUNDS.CLX", MakeSoundRules(source));
}
