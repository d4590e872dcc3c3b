#include "app/journal/spelling/spell_checker.h"

#include <algorithm>

#include "app/journal/spelling/spelling_guesses.h"
#include "framework/controls/boxes/message_boxes.h"
#include "host/base/text.h"

namespace {

// Whether there was no error; else it is shown.
bool Succeeds(STextId errorText) {
  if (errorText) MessageBoxOKByID(errorText);
  return !errorText;
}

}  // namespace

bool SSpellChecker::Open() { return Succeeds(user_.Open()) && Succeeds(main_.Open()); }

bool SSpellChecker::CheckWord(std::string_view word) const {
  if (std::ranges::any_of(word, host::IsDigit)) return true;  // 7, 3rd
  const auto knows = [this](std::string_view form) {
    return user_.Contains(form) || main_.Contains(form);
  };
  std::string small;
  for (const char c : word) small += host::ToLower(c);
  if (knows(word)) return true;
  std::string name = small;
  name[0] = host::ToUpper(name[0]);
  if (word == name) return knows(small);
  return word == host::ToUpper(word) && (knows(small) || knows(name));
}

std::vector<std::string> SSpellChecker::Suggest(std::string_view word) const {
  SSpellingGuesses guesses(word, main_.GetSoundRules());
  main_.Suggest(word, guesses);
  // All students share the personal dictionary, and any of them can put a rude word into it.
  for (const std::string& own : user_.GetWords()) {
    if (!main_.IsNeverSuggested(own)) guesses.Consider(own, 0);
  }
  return guesses.GetBest();
}

bool SSpellChecker::AddWord(std::string_view word) { return Succeeds(user_.Add(word)); }

bool SSpellChecker::DeleteWord(std::string_view word) { return Succeeds(user_.Remove(word)); }
