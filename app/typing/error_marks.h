// Shows the errors of a typed text, in a field and on paper.
#pragma once

#include "app/typing/compare_typed_text.h"
#include "framework/platform/drawing/draw_obj.h"

class SSessionDob;

// Stands in the text where something was left out.
inline constexpr char kOmissionMark = '\x85';

// Compares one line of a test with what was typed for it, and sets the number of characters that
// were left out. What the clock cut off isn't asked for; what the student left out himself is.
SErrorList CompareTestLine(const SSessionDob& session, int line, const SString& typed,
                           uint16_t& missed);

// The errors of all lines of a test, for its text as one: a character stands between two lines.
SErrorList CompareForPrint(const SSessionDob& session);

// Puts the marks for left-out text in. The positions of the errors count the text without marks.
void MarkOmissions(SString& text, const SErrorList& errors);
void RemoveOmissionMarks(SString& text);

// For every character of a text with its marks, whether it belongs to an error.
std::vector<bool> FindWrongCharacters(const SString& markedText, const SErrorList& errors);

// How errors are underlined: `offset` pixels from the bottom of the line.
struct SErrorLine {
  int32_t width = 2;
  int32_t offset = -3;
};

// One line of that text, beginning with character `first`, in the port's font and text colour; the
// errors in red.
void DrawErrors(SDrawObj& port, std::string_view line, const std::vector<bool>& wrong, size_t first,
                const SPoint& place, const SErrorLine& underline = {});
