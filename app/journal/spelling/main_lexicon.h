#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/journal/spelling/spelling_guesses.h"
#include "framework/foundation/text_id.h"

// The words that the program comes with; they are only read.
//
// The file is used as it lies on the disk, so that a check begins at once (88,000 words, 0.9 MB).
// Each word has a line, in the order of their bytes, so that halving finds it. What stands behind
// it:
//   because0     how rare it is: 0 everyday ... 5
//   damn9        right, but not to be suggested to a child
//   goed=went    wrong, and what is meant by it
// A second file has the rules for what sounds alike, one in a line: "20 ph f".
class SMainLexicon {
 public:
  // Answers the text that tells what was wrong; none when all is well.
  STextId Open();

  bool Contains(std::string_view word) const;
  bool IsNeverSuggested(std::string_view word) const;  // with whatever capitals

  const std::vector<SSoundRule>& GetSoundRules() const { return soundRules_; }
  void Suggest(std::string_view word, SSpellingGuesses& guesses) const;

 private:
  std::string_view Find(std::string_view word) const;
  void SuggestPairs(std::string_view word, SSpellingGuesses& guesses) const;

  std::string text_;
  std::vector<SSoundRule> soundRules_;
};
