#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "framework/foundation/string.h"
#include "framework/platform/drawing/draw_obj.h"

// A text broken into the lines of an edit field, and the way between characters and pixels in it.
//
// A line break is one CR or LF. It belongs to no line, so the position before it is the end of its
// line. Where a line is only full, its end is also the beginning of the next one.
class STextLines {
 public:
  struct Setting {
    uint16_t fontId = 0;
    int32_t width = 1;
    HAlign alignment = HAlign::kLeft;
    bool singleLine = true;
  };

  struct Line {
    int32_t first = 0;
    int32_t length = 0;  // blanks at its end included
    bool hardBreak = false;
    int32_t x = 0;      // from the left edge of the field
    int32_t width = 0;  // without blanks at its end
    bool operator==(const Line&) const = default;
  };

  STextLines() : lines_(1) {}

  // `firstVisible` only counts for a single line that is longer than the field.
  void Set(const SString& text, const Setting& setting, int32_t firstVisible = 0);

  const SString& GetText() const { return text_; }
  int32_t GetLength() const { return text_.GetLength(); }
  int32_t Count() const { return static_cast<int32_t>(lines_.size()); }
  const Line& At(int32_t line) const { return lines_[line]; }
  std::string_view TextOf(int32_t line) const;

  // The line that a position is in. On the border of two it is the later one, unless `atEnd`.
  int32_t LineOf(int32_t position, bool atEnd = false) const;
  int32_t XOf(int32_t line, int32_t position) const;
  // The position nearest to a place in a line.
  int32_t PositionAt(int32_t line, int32_t x) const;

 private:
  Line TakeLine(int32_t first) const;
  int32_t MeasureFrom(int32_t first, int32_t length) const;
  void Align(Line& line) const;

  SString text_;
  Setting setting_;
  std::vector<Line> lines_;  // at least one
};
