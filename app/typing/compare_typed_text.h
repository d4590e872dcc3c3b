// Finds the errors of a typed text: words that are misspelled, left out, added, split or run
// together, and what is wrong between them. Wherever the student's eye jumped to, he loses only
// what he typed wrong or left out.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "framework/foundation/string.h"

struct SErrorObject {
  int16_t position = 0;  // in the typed text
  // Above 0: so many typed characters are wrong. 0: one thing is missing there, a word or a
  // punctuation mark. Below 0: so many words are missing.
  int16_t value = 0;
  bool operator==(const SErrorObject&) const = default;

  bool IsOmission() const { return value <= 0; }
  // How many errors that is.
  int GetCount() const { return value < 0 ? -value : 1; }
};
using SErrorList = std::vector<SErrorObject>;

// Adds the errors to the list and answers how long it is; -1 when there is no source. Both texts
// may have several lines, those of the typed one end with CR or LF.
//
// Blanks at the end of either text don't count. `missed` becomes the number of characters that were
// left out. `lineMode`: a line break belongs where a source line ends. `isCutOff`: time ran out, so
// that the source counts only as far as it was typed.
int32_t CompareTypedText(std::span<const SString> source, std::string_view typed,
                         SErrorList& errors, bool lineMode, uint16_t& missed, bool isCutOff);

// Whether no word of the source is left behind those that were typed, right or wrong.
bool IsTypedToEnd(std::string_view source, std::string_view typed);

// Minus the number of words from `start` on, to be used as the value of an error.
int CountWords(int start, std::string_view text);
