#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

class Builder;

// What children are spared, from texts/rude.txt: words that the spelling check accepts but never
// suggests, and that no text may have.
class RudeWords {
 public:
  explicit RudeWords(Builder& builder);

  bool Contains(std::string_view word) const;  // with whatever capitals

  // The first rude word of a text, or rude letters in a row, whatever blanks part them. Empty when
  // the text has neither.
  std::string FindIn(std::string_view text) const;

 private:
  void Add(const std::string& pattern);

  std::set<std::string> words_;
  std::vector<std::string> beginnings_, parts_, letters_;
};

// Complains about each line of the texts that has something rude.
void CheckForRudeWords(Builder& builder);
