// What a table's columns are, and how they write numbers and dates.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace tables {

struct Column {
  std::string name;  // up to 10 characters, upper case
  // 'C' text, 'N' or 'F' number, 'D' date (YYYYMMDD), 'L' yes or no (T, F), 'M' memo: bytes of any
  // kind and length, kept in a file beside the table.
  char type = 'C';
  int width = 0;
  int decimals = 0;
  int offset = 0;  // where it begins in a row; tables fill it in
  // What no other row has: the number by which others refer to it, or all parts of its name
  // together. Two rows with the same would be taken for one another, so a table that has them
  // counts as damaged.
  enum class Own : uint8_t { kNothing, kNumber, kPartOfName };
  Own own = Own::kNothing;
};

// Right-aligned and filled with blanks. Empty when the number doesn't fit.
std::string FormatNumber(double number, int width, int decimals);
// Reads a number as far as it goes, behind any blanks; 0 when there is none.
double ToNumber(std::string_view text);

// Days are counted so that day 1 is 1 January of the year 1; 0 stands for no date.
int32_t ToDay(std::string_view date);
std::string ToDate(int32_t day);
std::string Today();

}  // namespace tables
