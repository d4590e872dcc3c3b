#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// What children write for a part of a word that they know by ear: "f" for "ph", as in "fone".
struct SSoundRule {
  int cost = 0;                  // in percent of a wrong consonant
  std::string spelled, written;  // one or more of the letters a to z
};

// What somebody may have meant who wrote a word that doesn't exist.
//
// Children write by ear ("frend", "becuz", "nite"), swap letters and double the wrong ones. So the
// difference between two words isn't a count of letters: what sounds alike lies close together, and
// everyday words come before rare ones.
//
//   SSpellingGuesses guesses("frend", rules);
//   for (...) guesses.Consider(word, rarity);  // the whole lexicon
//   guesses.GetBest()                          // friend, frond
class SSpellingGuesses {
 public:
  static constexpr size_t kLongest = 30;  // letters; nothing is suggested for a longer word
  static constexpr size_t kMost = 20;
  static constexpr int kRarest = 5;

  // The rules must outlive it.
  SSpellingGuesses(std::string_view written, std::span<const SSoundRule> rules);

  // `rarity` goes from 0, everyday, to kRarest. It goes fast when the words come sorted: what a
  // word has in common with the one before it is not compared again.
  void Consider(std::string_view word, int rarity);
  // Two words that were written without the space between them.
  void AddPair(std::string_view first, std::string_view second, int rarity);
  // A text that surely was meant.
  void AddMeant(std::string_view text) { Add(text, 0); }

  // The best first, with capitals where the written word has them.
  std::vector<std::string> GetBest() const;

 private:
  using Row = std::array<uint16_t, kLongest + 1>;
  struct Sound {  // a part of the written word that may stand for `spelled`
    std::string_view spelled;
    size_t from, to;
    int cost;
  };
  struct Guess {
    std::string text;
    int cost;
  };

  void FindSound(const SSoundRule& rule);
  void CompareLetter(size_t depth);
  int GetDifference() const;
  void Add(std::string_view text, int cost);
  std::string WithCapitals(std::string_view text) const;

  const std::string original_;
  std::string written_;                           // in small letters
  std::array<uint16_t, kLongest + 1> tooMuch_{};  // the cost of each of its letters, from 1
  std::array<std::vector<Sound>, 26> sounds_;     // by the last letter of `spelled`
  size_t reach_ = 1;                    // how many rows back a sound, or a swap, may begin
  std::string word_;                    // the one considered last, in small letters
  std::array<Row, kLongest + 1> rows_;  // [i][j]: i letters of it against j written ones
  std::array<uint16_t, kLongest + 1> nearest_{};  // the smallest value of each row
  size_t compared_ = 0;                           // rows that hold
  size_t hopeless_ = kLongest + 1;  // words that begin with so many letters of it are too different
  int limit_;
  std::vector<Guess> best_;  // sorted
};
