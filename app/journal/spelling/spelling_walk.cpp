#include "app/journal/spelling/spelling_walk.h"

#include <algorithm>

#include "app/journal/spelling/spell_checker.h"
#include "app/journal/text/sob_rich_text.h"
#include "host/base/text.h"

using host::IsWordChar;

namespace {

constexpr int32_t kLongestWord = 256;

bool IsApostrophe(char c) { return host::ToPlain(c) == '\''; }
bool IsInWord(char c) { return IsWordChar(c) || IsApostrophe(c); }

std::string WithPlainApostrophes(std::string text) {
  std::ranges::replace_if(text, IsApostrophe, '\'');
  return text;
}

// Whether the word that begins at `at` stands in single quotation marks, alone or with others. An
// apostrophe behind it may then be the closing one.
bool IsQuoted(std::string_view text, int32_t at) {
  for (; at > 0 && text[at - 1] != '\n'; --at) {
    if (!IsApostrophe(text[at - 1])) continue;
    const bool opens = at == 1 || !IsInWord(text[at - 2]), closes = !IsInWord(text[at]);
    if (opens != closes) return opens;
  }
  return false;
}

// Where a place of the text is after `word` has become `length` characters long.
int32_t Moved(int32_t place, const STextRange& word, int32_t length) {
  if (place >= word.end) return place + length - word.GetLength();
  return std::min(place, word.start + length);
}

}  // namespace

SSpellingWalk::SSpellingWalk(SSobCtrlRichText& editor, const SSpellChecker& checker)
    : editor_(editor), checker_(checker), selection_(editor.GetSelection()) {
  const std::string& text = editor.GetPlainText();
  end_ = selection_.IsEmpty() ? static_cast<int32_t>(text.size()) : selection_.end;
  next_ = selection_.IsEmpty() ? 0 : selection_.start;
  while (next_ > 0 && IsInWord(text[next_ - 1])) --next_;
}

SSpellingWalk::~SSpellingWalk() { editor_.SetSelection(selection_.start, selection_.end); }

std::string SSpellingWalk::GetWord() const {
  return WithPlainApostrophes(editor_.GetPlainText().substr(word_.start, word_.GetLength()));
}

SRect SSpellingWalk::GetWordRect() const { return editor_.GetSelectionRect(); }

// False when there is no other whole word.
//
// Apostrophes belong to the word that they stand in, so that "would'ent" is looked up as it is. But
// any word can have an owner's "'s" or "'" behind it.
bool SSpellingWalk::GoToNextWord() {
  const std::string& text = editor_.GetPlainText();
  const auto start = std::find_if(text.begin() + next_, text.end(), IsWordChar);
  const auto end = std::find_if_not(start, text.end(), IsInWord);
  word_ = {static_cast<int32_t>(start - text.begin()), static_cast<int32_t>(end - text.begin())};
  next_ = word_.end;
  while (!word_.IsEmpty() && IsApostrophe(text[word_.end - 1])) --word_.end;
  if (word_.end < next_ && IsQuoted(text, word_.start)) next_ = word_.end;
  const std::string word = GetWord();
  if (word.ends_with("'s") || word.ends_with("'S")) word_.end -= 2;
  return !word_.IsEmpty() && word_.end <= end_;
}

bool SSpellingWalk::FindNext() {
  while (GoToNextWord()) {
    const std::string word = GetWord();
    if (word_.GetLength() > kLongestWord || checker_.CheckWord(word)) continue;
    if (skipped_.contains(word)) continue;
    const auto replaced = replaced_.find(word);
    if (replaced != replaced_.end() && Replace(replaced->second)) continue;
    editor_.SetSelection(word_.start, word_.end);
    return true;
  }
  return false;
}

// Who wrote "dont'" or "hes's" has misplaced an ending that "don't" and "he's" bring along. But
// "Obrien's" keeps its own behind "O'Brien".
bool SSpellingWalk::Replace(std::string_view text) {
  const std::string ending = editor_.GetPlainText().substr(word_.end, next_ - word_.end);
  const bool bringsEnding =
      WithPlainApostrophes(std::string(text)).find(WithPlainApostrophes(ending)) !=
      std::string::npos;
  const STextRange old{word_.start, bringsEnding ? next_ : word_.end};
  editor_.SetSelection(old.start, old.end);
  if (!editor_.ReplaceSelection(text)) return false;
  const int32_t length = editor_.GetSelection().end - old.start;
  for (int32_t* place : {&selection_.start, &selection_.end, &end_, &next_}) {
    *place = Moved(*place, old, length);
  }
  word_.end = old.start + length;
  return true;
}

bool SSpellingWalk::ReplaceAlways(std::string_view text) {
  const std::string word = GetWord();
  if (!Replace(text)) return false;
  replaced_.emplace(word, text);
  return true;
}
