#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>

#include "app/journal/text/rich_text.h"
#include "framework/foundation/rect.h"

class SSobCtrlRichText;
class SSpellChecker;

// The way of a spelling check through a document: from one unknown word to the next, within what
// was selected, or from the start to the end.
//
//   SSpellingWalk walk(editor, checker);
//   while (walk.FindNext()) ...  // GetWord(), then perhaps Replace or SkipAlways
//
// The word that it stands at is selected. At the end the old selection comes back.
class SSpellingWalk {
 public:
  SSpellingWalk(SSobCtrlRichText& editor, const SSpellChecker& checker);
  ~SSpellingWalk();
  SSpellingWalk(const SSpellingWalk&) = delete;
  SSpellingWalk& operator=(const SSpellingWalk&) = delete;

  bool FindNext();
  std::string GetWord() const;
  SRect GetWordRect() const;  // on the editor's screen

  // What the student decides holds for this walk, and for words with the same capitals.
  void SkipAlways() { skipped_.insert(GetWord()); }
  // False when the document has become too long, which the student has been told.
  bool Replace(std::string_view text);
  bool ReplaceAlways(std::string_view text);

 private:
  bool GoToNextWord();

  SSobCtrlRichText& editor_;
  const SSpellChecker& checker_;
  STextRange selection_;  // before the check
  int32_t end_;           // of what is checked
  STextRange word_;
  int32_t next_;  // where the next word is looked for: behind this one, with all that belongs to it
  std::set<std::string> skipped_;
  std::map<std::string, std::string> replaced_;
};
