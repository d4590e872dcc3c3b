#include "app/journal/spelling/spelling_guesses.h"

#include <algorithm>

#include "host/base/text.h"

namespace {

// Costs of a difference, in percent of a wrong consonant.
constexpr int kWrongLetter = 100;
constexpr int kWrongVowel = 60;
constexpr int kLetter = 100;  // missing, or too much
constexpr int kVowel = 75;
constexpr int kDoubled = 25;  // one instead of two, or two instead of one
constexpr int kApostrophe = 10;
constexpr int kSwapped = 45;
constexpr int kSilentE = 35;      // at the end
constexpr int kFirstLetter = 50;  // on top: it is rarely wrong
constexpr int kSpace = 60;
constexpr int kName = 25;          // on top: written without its capital
constexpr int kNoApostrophe = 50;  // on top: one was written, so it is most likely meant
// Indexed by how rare the word is.
constexpr int kRarity[] = {0, 15, 28, 45, 65, 85};

// How much a guess may differ: so much for each written letter, within these bounds.
constexpr int kLimitPerLetter = 32;
constexpr int kLeastLimit = 130, kMostLimit = 280;
// A guess that is so much worse than the best one only confuses.
constexpr int kWorse = 90;

constexpr bool IsVowel(char c) {
  return c == 'a' || c == 'e' || c == 'i' || c == 'o' || c == 'u' || c == 'y';
}
constexpr bool IsCapital(char c) { return c != host::ToLower(c); }

// What it costs to leave `c` out or to put it in, behind `before`.
int CostOf(char c, char before) {
  if (c == before) return kDoubled;
  if (c == '\'') return kApostrophe;
  return IsVowel(c) ? kVowel : kLetter;
}

void Lower(int cost, uint16_t& value) {
  if (cost < value) value = static_cast<uint16_t>(cost);
}

}  // namespace

SSpellingGuesses::SSpellingGuesses(std::string_view written, std::span<const SSoundRule> rules)
    : original_(written) {
  for (const char c : written) written_ += host::ToLower(c);
  if (written_.size() > kLongest) written_.clear();
  limit_ = std::clamp(kLimitPerLetter * static_cast<int>(written_.size()), kLeastLimit, kMostLimit);
  for (const SSoundRule& rule : rules) FindSound(rule);
  rows_[0][0] = 0;
  for (size_t j = 1; j <= written_.size(); ++j) {
    tooMuch_[j] = static_cast<uint16_t>(CostOf(written_[j - 1], j > 1 ? written_[j - 2] : '\0'));
    rows_[0][j] =
        static_cast<uint16_t>(rows_[0][j - 1] + tooMuch_[j] + (j == 1 ? kFirstLetter : 0));
  }
}

void SSpellingGuesses::FindSound(const SSoundRule& rule) {
  for (size_t at = written_.find(rule.written); at < written_.size();
       at = written_.find(rule.written, at + 1)) {
    sounds_[rule.spelled.back() - 'a'].push_back(
        {rule.spelled, at, at + rule.written.size(), rule.cost});
    reach_ = std::max(reach_, rule.spelled.size() - 1);
  }
}

// Fills the row of the first `depth` letters out of those above it.
void SSpellingGuesses::CompareLetter(size_t depth) {
  const size_t length = written_.size();
  const char c = word_[depth - 1];
  const char before = depth > 1 ? word_[depth - 2] : '\0';
  const Row& above = rows_[depth - 1];
  Row& row = rows_[depth];

  const int missing = CostOf(c, before) + (depth == 1 ? kFirstLetter : 0);
  row[0] = static_cast<uint16_t>(above[0] + missing);
  const bool isVowel = IsVowel(c);
  for (size_t j = 1; j <= length; ++j) {
    const char w = written_[j - 1];
    int wrong = 0;
    if (w != c) {
      wrong = isVowel && IsVowel(w) ? kWrongVowel : kWrongLetter;
      if (depth == 1 && j == 1) wrong += kFirstLetter;
    }
    row[j] = static_cast<uint16_t>(std::min(above[j - 1] + wrong, above[j] + missing));
    if (j > 1 && w == before && c == written_[j - 2] && w != c) {
      Lower(rows_[depth - 2][j - 2] + kSwapped, row[j]);
    }
  }
  if (c >= 'a' && c <= 'z') {
    for (const Sound& sound : sounds_[c - 'a']) {
      const size_t size = sound.spelled.size();
      if (size > depth || word_.compare(depth - size, size, sound.spelled) != 0) continue;
      Lower(rows_[depth - size][sound.from] + sound.cost, row[sound.to]);
    }
  }
  for (size_t j = 1; j <= length; ++j) Lower(row[j - 1] + tooMuch_[j], row[j]);
  nearest_[depth] = *std::min_element(row.begin(), row.begin() + length + 1);
}

int SSpellingGuesses::GetDifference() const {
  const size_t length = written_.size();
  int difference = rows_[word_.size()][length];
  if (word_.size() > 1 && word_.back() == 'e') {
    difference = std::min(difference, rows_[word_.size() - 1][length] + kSilentE);
  }
  if (length > 1 && written_.back() == 'e') {
    difference = std::min(difference, rows_[word_.size()][length - 1] + kSilentE);
  }
  return difference;
}

void SSpellingGuesses::Consider(std::string_view word, int rarity) {
  if (written_.empty() || word.empty() || word.size() > kLongest) return;
  size_t common = 0;
  while (common < word.size() && common < word_.size() &&
         host::ToLower(word[common]) == word_[common]) {
    ++common;
  }
  if (common >= hopeless_) return;
  hopeless_ = kLongest + 1;
  word_.resize(common);
  compared_ = std::min(compared_, common);
  for (const char c : word.substr(common)) word_ += host::ToLower(c);

  while (compared_ < word_.size()) {
    CompareLetter(++compared_);
    const size_t first = compared_ - std::min(compared_, reach_);
    if (*std::min_element(nearest_.begin() + first, nearest_.begin() + compared_ + 1) > limit_) {
      hopeless_ = compared_;
      return;
    }
  }
  const int difference = GetDifference();
  if (difference > limit_) return;
  if (difference == 0) return Add(word, 0);  // only a capital was wrong
  const bool lacksCapital = IsCapital(word[0]) && !IsCapital(original_[0]);
  const bool hasLostApostrophe =
      original_.find('\'') != std::string::npos && word.find('\'') == std::string_view::npos;
  Add(word, difference + kRarity[rarity] + (lacksCapital ? kName : 0) +
                (hasLostApostrophe ? kNoApostrophe : 0));
}

void SSpellingGuesses::AddPair(std::string_view first, std::string_view second, int rarity) {
  Add(std::string(first) + ' ' + std::string(second), kSpace + kRarity[rarity]);
}

void SSpellingGuesses::Add(std::string_view text, int cost) {
  Guess guess{WithCapitals(text), cost};
  const auto same = std::ranges::find(best_, guess.text, &Guess::text);
  if (same != best_.end()) {
    if (same->cost <= cost) return;
    best_.erase(same);
  }
  best_.insert(std::ranges::upper_bound(best_, cost, {}, &Guess::cost), std::move(guess));
  if (best_.size() > kMost) best_.pop_back();
  limit_ = std::min(limit_, best_.front().cost + kWorse);
}

std::string SSpellingGuesses::WithCapitals(std::string_view text) const {
  std::string result(text);
  if (!IsCapital(original_[0])) return result;
  if (original_.size() > 1 &&
      std::ranges::none_of(original_, [](char c) { return c != host::ToUpper(c); })) {
    return host::ToUpper(text);
  }
  result[0] = host::ToUpper(result[0]);
  return result;
}

std::vector<std::string> SSpellingGuesses::GetBest() const {
  std::vector<std::string> texts;
  for (const Guess& guess : best_) {
    if (guess.cost <= best_.front().cost + kWorse) texts.push_back(guess.text);
  }
  return texts;
}
