#include "app/journal/spelling/spelling_walk.h"

#include <algorithm>

#include "app/journal/spelling/spell_checker.h"
#include "app/journal/text/sob_rich_text.h"
#include "host/base/text.h"

using host::IsWordChar;

namespace {

constexpr int32_t kLongestWord = 256;

constexpr bool IsApostrophe(char c) { return c == '\'' || c == '\x92'; }

// Where a place of the text is after `word` has become `length` characters long.
int32_t Moved(int32_t place, const STextRange& word, int32_t length) {
  if (place >= word.end) return place + length - word.GetLength();
  return std::min(place, word.start + length);
}

}  // namespace

SSpellingWalk::SSpellingWalk(SSobCtrlRichText& editor, const SSpellChecker& checker)
    : editor_(editor), checker_(checker), selection_(editor.GetSelection()) {
  const SRichText& text = editor.GetContent().text;
  end_ = selection_.IsEmpty() ? text.GetLength() : selection_.end;
  const int32_t start = selection_.IsEmpty() ? 0 : text.GetWord(selection_.start).start;
  word_ = {start, start};
}

SSpellingWalk::~SSpellingWalk() { editor_.SetSelection(selection_.start, selection_.end); }

std::string SSpellingWalk::GetWord() const {
  return editor_.GetPlainText().substr(word_.start, word_.GetLength());
}

SRect SSpellingWalk::GetWordRect() const { return editor_.GetSelectionRect(); }

// False when there is no other whole word.
bool SSpellingWalk::GoToNextWord() {
  const std::string& text = editor_.GetPlainText();
  const auto start = std::find_if(text.begin() + word_.end, text.end(), IsWordChar);
  const auto end = std::find_if_not(start, text.end(), IsWordChar);
  word_ = {static_cast<int32_t>(start - text.begin()), static_cast<int32_t>(end - text.begin())};
  return !word_.IsEmpty() && word_.end <= end_;
}

// In "did'nt", "ca'nt" or "dosen't" only the whole word shows what was meant.
void SSpellingWalk::TakeWordWithApostrophe() {
  const SRichText& text = editor_.GetContent().text;
  const std::string& chars = text.GetChars();
  const int32_t length = text.GetLength();
  const auto isNot = [&](const STextRange& part) {
    const std::string_view word = std::string_view(chars).substr(part.start, part.GetLength());
    return host::EqualNoCase(word, "t") || host::EqualNoCase(word, "nt");
  };
  const auto isPart = [&](int32_t at) {
    return at >= 0 && at < length && (IsWordChar(chars[at]) || IsApostrophe(chars[at]));
  };
  const bool isFollowed = word_.end < length && IsApostrophe(chars[word_.end]);
  if (!isNot(word_) && !(isFollowed && isNot(text.GetWord(word_.end + 1)))) return;
  while (isPart(word_.start - 1)) --word_.start;
  while (isPart(word_.end)) ++word_.end;
  while (IsApostrophe(chars[word_.start])) ++word_.start;
  while (IsApostrophe(chars[word_.end - 1])) --word_.end;
}

bool SSpellingWalk::FindNext() {
  while (GoToNextWord()) {
    if (word_.GetLength() > kLongestWord || checker_.CheckWord(GetWord())) continue;
    TakeWordWithApostrophe();
    const std::string word = GetWord();
    if (skipped_.contains(word)) continue;
    const auto replaced = replaced_.find(word);
    if (replaced != replaced_.end() && Replace(replaced->second)) continue;
    editor_.SetSelection(word_.start, word_.end);
    return true;
  }
  return false;
}

bool SSpellingWalk::Replace(std::string_view text) {
  editor_.SetSelection(word_.start, word_.end);
  if (!editor_.ReplaceSelection(text)) return false;
  const int32_t length = editor_.GetSelection().end - word_.start;
  for (int32_t* place : {&selection_.start, &selection_.end, &end_}) {
    *place = Moved(*place, word_, length);
  }
  word_.end = word_.start + length;
  return true;
}

bool SSpellingWalk::ReplaceAlways(std::string_view text) {
  const std::string word = GetWord();
  if (!Replace(text)) return false;
  replaced_.emplace(word, text);
  return true;
}
