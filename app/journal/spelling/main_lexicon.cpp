#include "app/journal/spelling/main_lexicon.h"

#include <algorithm>
#include <optional>
#include <sstream>

#include "app/journal/texts.h"
#include "framework/media/pools/media_host.h"
#include "host/base/files.h"
#include "host/base/text.h"

namespace {

constexpr std::string_view kMarks = "0123456789=";  // what a word ends before
constexpr char kRarestInPair = '2';
constexpr std::string_view kNotSuggested = "9";

bool IsSuggested(char mark) { return mark >= '0' && mark <= '0' + SSpellingGuesses::kRarest; }

// How rare a word is that may stand beside another one without a space; -1 for no such word.
int GetRarityInPair(std::string_view word, std::string_view mark) {
  if (mark.empty() || mark[0] > kRarestInPair) return -1;
  return word.size() > 1 || word == "a" || word == "I" ? mark[0] - '0' : -1;
}

std::string InSmallLetters(std::string_view word) {
  std::string small;
  for (const char c : word) small += host::ToLower(c);
  return small;
}

// Nothing when the text is damaged.
std::optional<std::vector<SSoundRule>> ReadSoundRules(const std::string& text) {
  constexpr int kHighestCost = 100;
  const auto isLetter = [](char c) { return c >= 'a' && c <= 'z'; };
  std::vector<SSoundRule> rules;
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) {
    SSoundRule& rule = rules.emplace_back();
    if (!(std::istringstream(line) >> rule.cost >> rule.spelled >> rule.written)) return {};
    if (rule.cost < 1 || rule.cost > kHighestCost) return {};
    if (!std::ranges::all_of(rule.spelled + rule.written, isLetter)) return {};
  }
  return rules;
}

}  // namespace

STextId SMainLexicon::Open() {
  auto text = host::LoadFile(MediaPath("DAT", "SSCEAM2", ".CLX").view());
  const auto sounds = host::LoadFile(MediaPath("DAT", "SOUNDS", ".CLX").view());
  if (!text || !sounds) return text::kLexiconNotFound;
  auto rules = ReadSoundRules(*sounds);
  if (!text->ends_with('\n') || !rules) return text::kLexiconDamaged;
  text_ = std::move(*text);
  soundRules_ = std::move(*rules);
  return STextId();
}

// What stands behind the word; empty when there is no such word.
std::string_view SMainLexicon::Find(std::string_view word) const {
  const std::string_view text = text_;
  size_t first = 0, end = text.size();  // both where a line begins
  while (first < end) {
    const size_t middle = first + (end - first) / 2;
    const size_t begin = middle > first ? text.rfind('\n', middle - 1) + 1 : first;
    const std::string_view line = text.substr(begin, text.find('\n', begin) - begin);
    const std::string_view found = line.substr(0, line.find_first_of(kMarks));
    if (found == word) return line.substr(found.size());
    if (found < word) {
      first = begin + line.size() + 1;
    } else {
      end = begin;
    }
  }
  return {};
}

bool SMainLexicon::Contains(std::string_view word) const {
  const std::string_view mark = Find(word);
  return !mark.empty() && mark[0] != '=';
}

bool SMainLexicon::IsNeverSuggested(std::string_view word) const {
  std::string form = InSmallLetters(word);
  if (Find(form) == kNotSuggested) return true;
  if (!form.empty()) form[0] = host::ToUpper(form[0]);
  return Find(form) == kNotSuggested;
}

void SMainLexicon::Suggest(std::string_view word, SSpellingGuesses& guesses) const {
  const std::string small = InSmallLetters(word);
  const std::string_view mark = Find(small);
  if (mark.starts_with('=')) guesses.AddMeant(mark.substr(1));
  SuggestPairs(small, guesses);

  const std::string_view text = text_;
  for (size_t begin = 0, end; begin < text.size(); begin = end + 1) {
    end = text.find('\n', begin);
    if (end > begin + 1 && IsSuggested(text[end - 1])) {
      guesses.Consider(text.substr(begin, end - 1 - begin), text[end - 1] - '0');
    }
  }
}

void SMainLexicon::SuggestPairs(std::string_view word, SSpellingGuesses& guesses) const {
  for (size_t i = 1; i < word.size(); ++i) {
    std::string_view first = word.substr(0, i), second = word.substr(i);
    for (std::string_view* part : {&first, &second}) {
      if (*part == "i") *part = "I";
    }
    const int rarity = GetRarityInPair(first, Find(first));
    const int other = rarity < 0 ? -1 : GetRarityInPair(second, Find(second));
    if (other >= 0) guesses.AddPair(first, second, std::max(rarity, other));
  }
}
