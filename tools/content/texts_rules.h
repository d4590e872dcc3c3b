// What can be typed in a mission, and how wide it gets.
#pragma once

#include <string>
#include <string_view>
#include <vector>

// The characters of a text that a student of that mission hasn't learned yet, each once. Capitals
// of the left hand come with the right Shift key in mission 4, the others in mission 7.
std::string FindUnknownKeys(std::string_view text, int mission);

// A typing line's letters: bold, each with some pixels behind it. What is large depends on the
// mission and on the teacher, so every text has to fit in both sizes.
struct TypingLetters {
  int16_t size = 0;
  int32_t spacing = 0;
};
inline constexpr TypingLetters kLargeLetters{22, 2};
inline constexpr TypingLetters kSmallLetters{16, 1};
inline constexpr TypingLetters kWordLetters{22, 3};  // of the checkpoint and the activities

// In pixels. Sentences count with two blanks between them, which a teacher may choose.
int32_t MeasureTyping(const std::string& text, const TypingLetters& letters);

class TextSource;
struct TableRow;

// Complains unless a student of that mission can type the row within that many pixels: each cell by
// itself in large letters, and all cells, with blanks between them, in small ones.
void CheckTyping(TextSource& source, const TableRow& row, int mission, int32_t width);

// Complains unless a student of that mission can type the text, in that kind of letters, within
// that many pixels.
void CheckWord(TextSource& source, int line, const std::string& text, int mission, int32_t width,
               const TypingLetters& letters = kWordLetters);

// Complains when a part of a mission hardly practises one of the new keys.
void CheckNewKeys(TextSource& source, const std::vector<TableRow>& rows, int mission);

std::string JoinCells(const TableRow& row);
