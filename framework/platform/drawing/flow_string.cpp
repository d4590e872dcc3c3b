#include "framework/platform/drawing/flow_string.h"

#include <algorithm>

#include "framework/platform/drawing/draw_obj.h"
#include "host/base/text.h"

using host::IsBlank;
using host::IsLineBreak;

void SFlowString::SetText(const SString& text) {
  text_ = text;
  position_ = 0;
}

bool SFlowString::DrawNext(const SRect& rect, HAlign alignment, SDrawObj& port, SRect* rest,
                           int spacing) {
  return Flow(rect, alignment, port, rest, spacing, true);
}

bool SFlowString::SkipNext(const SRect& rect, SDrawObj& port) {
  return Flow(rect, HAlign::kLeft, port, nullptr, 1, false);
}

bool SFlowString::Flow(const SRect& rect, HAlign alignment, SDrawObj& port, SRect* rest,
                       int spacing, bool draw) {
  if (IsDone() || rect.GetWidth() <= 0) {
    if (rest) *rest = SRect();
    return !IsDone();
  }
  const int32_t lineHeight =
      std::max(port.GetCurrentFontMetrics().lineHeight, 1) * std::max(spacing, 1);
  int32_t y = rect.top;
  for (; !IsDone() && y <= rect.bottom - lineHeight; y += lineHeight) {
    const Line line = TakeLine(rect.GetWidth(), port);
    std::string_view shown = text_.view().substr(position_, line.length);
    if (shown.ends_with("\r\n")) shown.remove_suffix(1);
    if (!shown.empty() && IsLineBreak(shown.back())) shown.remove_suffix(1);
    const int32_t free = rect.GetWidth() - line.width;
    const int32_t x =
        rect.left + (alignment == HAlign::kRight ? free - 1 : RoomBefore(alignment, free));
    if (draw) DrawLine(port, shown, position_, lineHeight, x, y);
    position_ += line.length;
  }
  if (rest) *rest = SRect(rect.left, y, rect.right, rect.bottom);
  return !IsDone();
}

// As many words as stay narrower than the width, with the blanks behind them. A word that is too
// long for any line is cut.
SFlowString::Line SFlowString::TakeLine(int32_t width, const SDrawObj& port) const {
  const std::string_view text = text_.view().substr(position_);
  const int size = static_cast<int>(text.size());
  Line line;
  int32_t gap = 0;
  while (line.length < size) {
    const int start = line.length;
    int end = start;
    while (end < size && !IsBlank(text[end]) && !IsLineBreak(text[end])) ++end;
    const int32_t wordWidth = port.GetTextWidth(text.substr(start, end - start));
    if (line.width + gap + wordWidth >= width) {
      if (line.width > 0) return line;
      int cut = start + 1;
      while (cut < end && port.GetTextWidth(text.substr(0, cut + 1)) < width) ++cut;
      return {cut, port.GetTextWidth(text.substr(0, cut))};
    }
    line.width += gap + wordWidth;
    line.length = end;
    if (end < size && IsLineBreak(text[end])) {
      line.length += text.substr(end, 2) == "\r\n" ? 2 : 1;
      return line;
    }
    while (line.length < size && IsBlank(text[line.length])) ++line.length;
    gap = port.GetTextWidth(text.substr(end, line.length - end));
  }
  return line;
}

void SFlowString::DrawLine(SDrawObj& port, std::string_view line, int, int32_t, int32_t x,
                           int32_t y) {
  port.DrawTextAt(line, x, y);
}
