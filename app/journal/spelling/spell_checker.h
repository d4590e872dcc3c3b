#pragma once

#include "app/journal/spelling/main_lexicon.h"
#include "app/journal/spelling/user_lexicon.h"
#include "framework/foundation/string.h"

// Knows which words are right: those of the program's lexicon and of the personal dictionary.
//
// Whatever goes wrong is shown to the user at once; callers only learn that it did.
class SSpellChecker {
 public:
  bool Open();

  // A word may have a capital at its start, or all capitals, wherever it stands.
  bool CheckWord(std::string_view word) const;
  // What may have been meant, the best first.
  std::vector<std::string> Suggest(std::string_view word) const;

  // --- The personal dictionary
  const std::vector<std::string>& ListWords() const { return user_.GetWords(); }
  bool AddWord(std::string_view word);  // false also when it is there already
  bool DeleteWord(std::string_view word);

 private:
  SMainLexicon main_;
  SUserLexicon user_;
};
