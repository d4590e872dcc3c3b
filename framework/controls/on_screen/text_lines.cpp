#include "framework/controls/on_screen/text_lines.h"

#include <algorithm>

#include "framework/platform/drawing/fonts.h"
#include "host/base/text.h"

using host::IsBlank;
using host::IsLineBreak;

namespace {
constexpr int32_t kLongestLine = 255;
}  // namespace

void STextLines::Set(const SString& text, const Setting& setting, int32_t firstVisible) {
  text_ = text;
  setting_ = setting;
  lines_.clear();
  if (setting.singleLine) {
    Line line{0, GetLength(), false, 0, MeasureFrom(0, GetLength())};
    if (line.width < setting.width) {
      Align(line);
    } else {
      line.first = std::clamp(firstVisible, 0, GetLength());
      line.length = GetLength() - line.first;
    }
    lines_.push_back(line);
    return;
  }
  for (int32_t next = 0;;) {
    lines_.push_back(TakeLine(next));
    const Line& line = lines_.back();
    next = line.first + line.length + line.hardBreak;
    if (next >= GetLength() && !line.hardBreak) return;
  }
}

int32_t STextLines::MeasureFrom(int32_t first, int32_t length) const {
  return GetTextWidth(setting_.fontId, text_.view().substr(first, length));
}

void STextLines::Align(Line& line) const {
  const int32_t free = setting_.width - line.width;
  if (setting_.alignment == HAlign::kRight) line.x = free - 1;
  if (setting_.alignment == HAlign::kCenter) line.x = free / 2;
}

// As many whole words as fit, or as much of a word that is too long.
STextLines::Line STextLines::TakeLine(int32_t first) const {
  const std::string_view rest = text_.view().substr(first);
  const int32_t size = static_cast<int32_t>(std::min<size_t>(rest.size(), kLongestLine));
  Line line{first};
  int32_t end = 0;  // of what is taken, with the blanks behind it
  while (end < size && !IsLineBreak(rest[end])) {
    int32_t wordEnd = end;
    while (wordEnd < size && !IsBlank(rest[wordEnd]) && !IsLineBreak(rest[wordEnd])) ++wordEnd;
    const int32_t width = MeasureFrom(first, wordEnd);
    if (width >= setting_.width && line.width > 0) break;
    if (width >= setting_.width && wordEnd > end) {
      ++end;
      while (end < wordEnd && MeasureFrom(first, end + 1) < setting_.width) ++end;
      line.width = MeasureFrom(first, end);
      break;
    }
    line.width = width;
    end = wordEnd;
    while (end < size && IsBlank(rest[end])) ++end;
  }
  line.length = end;
  line.hardBreak = end < static_cast<int32_t>(rest.size()) && IsLineBreak(rest[end]);
  Align(line);
  return line;
}

std::string_view STextLines::TextOf(int32_t line) const {
  return text_.view().substr(lines_[line].first, lines_[line].length);
}

int32_t STextLines::LineOf(int32_t position, bool atEnd) const {
  const auto next = std::upper_bound(lines_.begin(), lines_.end(), position,
                                     [](int32_t p, const Line& line) { return p < line.first; });
  const int32_t line = std::max(static_cast<int32_t>(next - lines_.begin()) - 1, 0);
  const bool isBorder = line > 0 && lines_[line].first == position && !lines_[line - 1].hardBreak;
  return atEnd && isBorder ? line - 1 : line;
}

int32_t STextLines::XOf(int32_t line, int32_t position) const {
  const Line& l = lines_[line];
  return l.x + MeasureFrom(l.first, std::clamp(position - l.first, 0, l.length));
}

int32_t STextLines::PositionAt(int32_t line, int32_t x) const {
  const Line& l = lines_[line];
  int32_t last = l.length;
  // Behind the blanks at its end a full line's last position would be the next line's first.
  if (last > 0 && line + 1 < Count() && !l.hardBreak && IsBlank(text_[l.first + last - 1])) --last;
  int32_t low = 0, high = last;
  while (low < high) {
    const int32_t middle = (low + high) / 2;
    const int32_t left = l.x + MeasureFrom(l.first, middle);
    const int32_t right = l.x + MeasureFrom(l.first, middle + 1);
    if ((left + right) / 2 < x) {
      low = middle + 1;
    } else {
      high = middle;
    }
  }
  return l.first + low;
}
