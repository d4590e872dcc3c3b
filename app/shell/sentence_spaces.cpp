#include "app/shell/sentence_spaces.h"

namespace {

bool IsIn(const char* set, char c) { return c && SString(set).Find(c) >= 0; }

char CharAt(const SString& text, int index) {
  return index < text.GetLength() ? text[index] : '\0';
}

// Changes the blanks behind the mark that ends a sentence; answers where to go on.
int SpaceNextSentence(SString& text, int mark, int spaces) {
  const int first = mark + (IsIn("\")", CharAt(text, mark + 1)) ? 2 : 1);
  int end = first;
  while (CharAt(text, end) == ' ') ++end;
  if (end == first) return mark + 1;
  const int letter = end + (IsIn("\"(", CharAt(text, end)) ? 1 : 0);
  const char next = CharAt(text, letter);
  if (next < 'A' || next > 'Z') return mark + 1;

  const int found = end - first;
  if (spaces == 1) {
    text.Delete(first + 1, found - 1);
    return letter - (found - 1);
  }
  if (found > 1) return letter;
  text.Insert(first, ' ');
  return letter + 1;
}

}  // namespace

void SetSentenceSpaces(SString& text, int spaces) {
  text.Trim();
  for (int i = 0; i < text.GetLength();) {
    if (!IsIn(".!?", text[i])) {
      ++i;
    } else if (i > 0 && text[i - 1] == '\\') {
      text.Delete(i - 1);
      ++i;
    } else {
      i = SpaceNextSentence(text, i, spaces);
    }
  }
}
