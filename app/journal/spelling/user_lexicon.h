#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "framework/foundation/file_spec.h"
#include "framework/foundation/text_id.h"

// The words that those who write on this computer have added: the personal dictionary.
//
// It is a small text file among the settings. Behind a first line that names its kind, each word
// has a line of its own and ends at a tab. Lines that make no sense are passed over, and stay. A
// change reads the file again and replaces it in one step, so nothing that another program added is
// lost.
//
// Operations answer the text that tells what was wrong; none when all is well.
class SUserLexicon {
 public:
  static constexpr size_t kLongestWord = 63;

  STextId Open();  // makes the file when there is none

  const std::vector<std::string>& GetWords() const { return words_; }  // in the order of the file
  // Whether it is one of the words, or a part of one with a hyphen: the check sees the parts.
  bool Contains(std::string_view word) const { return parts_.contains(word); }

  STextId Add(std::string_view word);
  STextId Remove(std::string_view word);

 private:
  template <class Change>
  STextId ChangeFile(Change change);
  void Read(std::string_view text);

  SFileSpec file_;
  std::vector<std::string> words_;
  std::set<std::string, std::less<>> parts_;
};
