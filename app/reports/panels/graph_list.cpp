#include "app/reports/panels/graph_list.h"

#include <algorithm>

#include "app/reports/graphs/turned_text.h"
#include "framework/platform/drawing/fit_among.h"

namespace {

constexpr int32_t kRowInset = 2;      // of the rows within the list
constexpr int32_t kBarMargin = 2;     // above and below a bar
constexpr int32_t kTextDistance = 5;  // between a bar and its text

// Where the bars begin, from the list's left edge.
int32_t GetOrigin(const SSobGraphList& list) {
  return kRowInset + list.GetStyle().labelWidth + SSobGraphItem::kBarIndent;
}

}  // namespace

// --- The list

void SSobGraphList::SetStyle(const SGraphListStyle& style) {
  BeginChange();
  style_ = style;
  style_.maximum = std::max(style.maximum, 1);
  style_.step = std::max(style.step, 1);
  EndChange();
}

int32_t SSobGraphList::GetBarLength(int32_t value) const {
  const int64_t room = GetBounds().GetWidth() - GetOrigin(*this) - kRowInset;
  return static_cast<int32_t>(std::max<int64_t>(room, 0) * value / style_.maximum);
}

void SSobGraphList::DrawBackground(const SRect& rect, SDrawObj& port) {
  const int32_t origin = rect.left + GetOrigin(*this);
  port.FillRect({origin, rect.top, rect.right, rect.bottom}, kWhite);
  port.SetPen(1, style_.grid);
  for (int32_t value = 0; value <= style_.maximum; value += style_.step) {
    const int32_t x = origin + GetBarLength(value);
    if (style_.HasLine(value)) port.DrawLine(x, rect.top, x, rect.bottom);
  }
}

void SSobGraphList::DrawFrame(const SRect& rect, SDrawObj& port) {
  const int32_t left = rect.left + GetOrigin(*this) - (IsFocused() ? 2 : 1);
  SSobStdList::DrawFrame({left, rect.top, rect.right, rect.bottom}, port);
}

// --- The rows of the list

void SSobGraphItem::Draw(const SRect& row, SDrawObj& port, bool selected, ICtrlList& list, bool) {
  const auto& chart = static_cast<const SSobGraphList&>(list);
  const SGraphListStyle& style = chart.GetStyle();
  DrawIn(selected && list.IsEnabled() ? style.selected : style.normal, row, port, chart);
}

void SSobGraphItem::DrawIn(const SGraphListStyle::Colors& colors, const SRect& row, SDrawObj& port,
                           const SSobGraphList& list) const {
  const SGraphListStyle& style = list.GetStyle();
  const SDrawState state(port);

  port.SetFont(style.labelFont);
  port.SetTextColor(colors.label);
  SString label = label_;
  FitTextAmong(port, label, style.labelWidth, list.GetItemCount(),
               [&](int32_t i) { return list.GetItemText(i); });
  port.DrawTextInRect(label.view(), {row.left, row.top, row.left + style.labelWidth, row.bottom},
                      kTextSingleLine | kTextRight | kTextVCenter);

  const int32_t start = row.left + style.labelWidth + kBarIndent;
  const SRect bar(start, row.top + kBarMargin, start + list.GetBarLength(value_),
                  row.bottom - kBarMargin);
  port.FillRect(bar, colors.bar);

  if (valueText_.IsEmpty()) return;
  port.SetFont(style.valueFont);
  port.SetTextColor(colors.valueText);
  port.DrawTextInRect(valueText_.view(),
                      {bar.right + kTextDistance, row.top, row.right, row.bottom},
                      kTextSingleLine | kTextVCenter);
}

// --- The scale

void SSobGraphTags::Create(const SRect& bounds, uint16_t fontId, SColor color) {
  BeginChange();
  bounds_ = bounds;
  fontId_ = fontId;
  color_ = color;
  EndChange();
}

void SSobGraphTags::Draw(const SRect&, SScreenPort& port) {
  const SGraphListStyle& style = list_.GetStyle();
  const SDrawState state(port);
  port.SetFont(fontId_);
  port.SetTextColor(color_);
  const int32_t top = bounds_.bottom - port.GetCurrentFontMetrics().height;
  for (int32_t value = 0; value <= style.maximum; value += style.step) {
    if (!style.HasMark(value)) break;
    const SString text = SString().Format("%d%s", value, style.suffix);
    const int32_t middle = bounds_.left + GetOrigin(list_) + list_.GetBarLength(value);
    port.DrawTextAt(text.view(), middle - port.GetTextWidth(text.view()) / 2, top);
  }
}

// --- The caption

void SVerticalTextSob::Create(const SString& text, const SRect& bounds, uint16_t fontId,
                              SColor color) {
  BeginChange();
  text_ = text;
  bounds_ = bounds;
  fontId_ = fontId;
  color_ = color;
  EndChange();
}

void SVerticalTextSob::Draw(const SRect&, SScreenPort& port) {
  const SDrawState state(port);
  DrawTurnedText(port, text_, bounds_, fontId_, color_, VAlign::kMiddle);
}
