#include "app/reports/graphs/render_graph_axes.h"

#include <algorithm>
#include <cmath>

#include "app/reports/graphs/graph_data.h"
#include "app/reports/graphs/turned_text.h"
#include "framework/platform/drawing/palette.h"

namespace {

constexpr int32_t kTick = 3;            // to either side of the axis
constexpr int32_t kNumberDistance = 5;  // between a number and the value axis
constexpr int32_t kLabelGap = 3;        // between neighbouring labels
constexpr int kShade = 4;               // of the ground of value labels

// The height of a title with the distance to what it names; 0 without one.
int32_t GetTitleRoom(const SDrawObj& port, uint16_t font, const SString& title) {
  return title.IsEmpty() ? 0 : port.GetFontMetrics(font).height * 4 / 3;
}

}  // namespace

// --- Layout

void SRenderGraphAxes::Layout(const SGraphData& data, SDrawObj& port, const SRect& inner) {
  SRenderGraph::Layout(data, port, inner);
  const SGraphSettings& settings = data.GetSettings();
  SRect room = GetPlotRect({{0, 0}, inner.GetSize()});
  room.left += GetTitleRoom(port, data.GetAxisTitleFont(), settings.valueAxisTitle);
  room.bottom -= GetTitleRoom(port, data.GetAxisTitleFont(), settings.categoryAxisTitle);
  port.SetFont(data.GetAxisLabelFont());
  const int32_t lineHeight = port.GetCurrentFontMetrics().height;
  room.top += lineHeight / 2;  // for the upper half of the highest number

  double low = 0, high = 0;
  data.GetRange(low, high);
  axes_ = room;
  labelHeight_ = lineHeight;
  roomBelow_ = 0;
  // The labels of each axis take room from the other one.
  for (int32_t used = -1; used < labelHeight_ + roomBelow_;) {
    used = labelHeight_ + roomBelow_;
    axes_.bottom = room.bottom - used;
    values_ = ComputeAxisScale(low, high, axes_.GetHeight(), 2 * lineHeight);
    valueLabelWidth_ =
        std::max(port.GetTextWidth(data.FormatValue(values_.start, values_.decimals)),
                 port.GetTextWidth(data.FormatValue(values_.GetEnd(), values_.decimals)));
    axes_.left = room.left + valueLabelWidth_ + kNumberDistance;
    if (HasCategoryAxis(data)) {
      numbers_.reset();
      LayoutCategories(data, port, room.GetHeight() / 3);
    } else {
      LayoutNumbers(data, port, room);
    }
    roomBelow_ = GetRoomBelow(data, lineHeight);
  }
}

void SRenderGraphAxes::LayoutCategories(const SGraphData& data, SDrawObj& port, int32_t maxHeight) {
  const int count = data.GetPointCount();
  const int32_t width = std::max(axes_.GetWidth(), 1);
  const int32_t lineHeight = port.GetCurrentFontMetrics().height;
  const int32_t slot = width / std::max(count, 1);
  slotWidth_ = slot;

  categories_.clear();
  int32_t widest = 0;
  for (int point = 0; point < count; ++point) {
    categories_.push_back(data.GetPointLabel(point));
    widest = std::max(widest, port.GetTextWidth(categories_.back()));
  }
  turnedLabels_ = widest > slot - kLabelGap;
  labelWidth_ = turnedLabels_ ? lineHeight : slot - kLabelGap;
  labelHeight_ = turnedLabels_ ? std::min(widest, maxHeight) : lineHeight;
  if (turnedLabels_) {
    for (SString& text : categories_) port.FitTextWithEllipsis(text, labelHeight_, kEllipsisEnd);
  }

  labelStep_ = 1;
  if (slot >= labelWidth_ || !CanThinLabels()) return;
  slotWidth_ = static_cast<double>(width) / count;
  labelStep_ = static_cast<int>(std::ceil(2 * labelWidth_ / slotWidth_));
}

// The first and the last number stand half outside of the axis.
void SRenderGraphAxes::LayoutNumbers(const SGraphData& data, SDrawObj& port, const SRect& room) {
  double low = 0, high = 0;
  for (int point = 0; point < data.GetPointCount(); ++point) {
    low = std::min(low, data.GetX(point));
    high = std::max(high, data.GetX(point));
  }
  labelWidth_ = 0;
  for (int32_t needed = 1; needed > labelWidth_;) {
    labelWidth_ = needed;
    if (low < 0) axes_.left = room.left + labelWidth_ / 2;
    axes_.right = room.right - labelWidth_ / 2;
    numbers_ = ComputeAxisScale(low, high, axes_.GetWidth(), labelWidth_);
    for (int i = 0; i <= numbers_->intervals; ++i) {
      const SString text = data.FormatValue(numbers_->GetTick(i), numbers_->decimals);
      needed = std::max(needed, port.GetTextWidth(text) + kLabelGap);
    }
  }
}

// The value labels of the longest bars that hang down must not lie on the category labels.
int32_t SRenderGraphAxes::GetRoomBelow(const SGraphData& data, int32_t lineHeight) const {
  if (!data.GetSettings().showValueLabels || !LabelsBelowNegatives()) return 0;
  double lowest = 0;
  for (int point = 0; point < data.GetPointCount(); ++point) {
    for (int series = 0; series < data.GetSeriesCount(); ++series) {
      const double value = data.GetValue(series, point);
      if (!IsMissing(value)) lowest = std::min(lowest, value);
    }
  }
  return lowest < 0 ? std::max(lineHeight - values_.ToPixels(lowest), 0) : 0;
}

int32_t SRenderGraphAxes::GetPointX(const SGraphData& data, const SRect& plot, int point) const {
  if (numbers_) return plot.left + numbers_->ToPixels(data.GetX(point));
  const double slots = CentreInSlots() ? point + 0.5 : point;
  return plot.left + static_cast<int32_t>(slots * slotWidth_);
}

// --- Drawing

void SRenderGraphAxes::Draw(const SGraphData& data, SDrawObj& port, const SRect& inner) {
  SRenderGraph::Draw(data, port, inner);
  const SRect axes = SRect(axes_).Offset(inner.left, inner.top);
  DrawTitles(data, port, GetPlotRect(inner), axes);
  port.SetFont(data.GetAxisLabelFont());
  port.SetPen(1, kBlack);
  DrawValueAxis(data, port, axes);
  if (numbers_) {
    DrawNumbers(data, port, axes);
  } else {
    DrawCategories(port, axes);
  }
  valueLabels_.clear();
  DrawData(data, port, axes);
  DrawValueLabels(port, axes);
}

void SRenderGraphAxes::DrawTitles(const SGraphData& data, SDrawObj& port, const SRect& plot,
                                  const SRect& axes) const {
  const uint16_t font = data.GetAxisTitleFont();
  const int32_t height = port.GetFontMetrics(font).height;
  port.SetFont(font);
  port.DrawTextInRect(data.GetSettings().categoryAxisTitle,
                      {axes.left, plot.bottom - height, axes.right, plot.bottom},
                      kTextCenter | kTextSingleLine);
  DrawTurnedText(port, data.GetSettings().valueAxisTitle,
                 {plot.left, axes.top, plot.left + height, axes.bottom}, font, kBlack,
                 VAlign::kMiddle);
}

void SRenderGraphAxes::DrawValueAxis(const SGraphData& data, SDrawObj& port,
                                     const SRect& axes) const {
  const bool crossesZero = numbers_ && numbers_->start < 0;
  const int32_t x = axes.left + (crossesZero ? numbers_->ToPixels(0) : 0);
  const int32_t lineHeight = port.GetCurrentFontMetrics().height;
  for (int i = 0; i <= values_.intervals; ++i) {
    const double value = values_.GetTick(i);
    const int32_t y = axes.bottom - i * values_.intervalWidth;
    if (value != 0) port.DrawLine(x - kTick, y, x + kTick + 1, y);
    if (value == 0 && crossesZero && values_.start == 0) continue;  // the other axis has it
    const int32_t top = y - (value == 0 && crossesZero ? 0 : lineHeight / 2);
    const int32_t right = x - kNumberDistance;
    port.DrawTextInRect(data.FormatValue(value, values_.decimals),
                        {right - valueLabelWidth_, top, right, top + lineHeight},
                        kTextRight | kTextSingleLine);
  }
  port.DrawLine(x, axes.bottom, x, axes.bottom - values_.intervals * values_.intervalWidth - 1);
}

void SRenderGraphAxes::DrawCategories(SDrawObj& port, const SRect& axes) const {
  const int count = static_cast<int>(categories_.size());
  const int32_t zero = GetValueY(axes, 0);
  port.DrawLine(axes.left, zero, axes.left + static_cast<int32_t>(count * slotWidth_) + 1, zero);
  const int32_t top = axes.bottom + roomBelow_ + kTick + 2;  // below the markers, too
  int32_t free = axes.left - labelWidth_;                    // from here on there is no label yet
  for (int next = 0; next < count + labelStep_ - 1; next += labelStep_) {
    const int i = std::min(next, count - 1);  // the last one has a label, too
    const auto start = axes.left + static_cast<int32_t>(i * slotWidth_);
    const auto middle = axes.left + static_cast<int32_t>((i + 0.5) * slotWidth_);
    const int32_t tick = CentreInSlots() ? middle : start;
    port.DrawLine(tick, zero - kTick, tick, zero + kTick + 1);
    const int32_t left = middle - labelWidth_ / 2;
    if (left < free || categories_[i].IsEmpty()) continue;
    const SRect place(left, top, left + labelWidth_, top + labelHeight_);
    free = place.right;
    if (turnedLabels_) {
      DrawTurnedText(port, categories_[i], place, port.GetFont(), kBlack, VAlign::kTop);
    } else {
      port.DrawTextInRect(categories_[i], place, kTextCenter | kTextSingleLine);
    }
  }
}

void SRenderGraphAxes::DrawNumbers(const SGraphData& data, SDrawObj& port,
                                   const SRect& axes) const {
  const int32_t zero = GetValueY(axes, 0);
  port.DrawLine(axes.left, zero, axes.left + numbers_->intervals * numbers_->intervalWidth + 1,
                zero);
  for (int i = 0; i <= numbers_->intervals; ++i) {
    const double value = numbers_->GetTick(i);
    if (value == 0 && (numbers_->start == 0 || values_.start < 0)) continue;  // on the other axis
    const int32_t x = axes.left + i * numbers_->intervalWidth;
    port.DrawLine(x, zero - kTick, x, zero + kTick + 1);
    port.DrawTextInRect(
        data.FormatValue(value, numbers_->decimals),
        {x - labelWidth_ / 2, zero + kTick, x + (labelWidth_ + 1) / 2, zero + kTick + labelHeight_},
        kTextCenter | kTextSingleLine);
  }
}

// --- Value labels

void SRenderGraphAxes::AddValueLabel(SDrawObj& port, const SString& text, SPoint topMiddle) {
  if (text.IsEmpty()) return;
  const int32_t half = port.GetTextWidth(text) / 2 + 1;
  valueLabels_.push_back({text,
                          {topMiddle.x - half, topMiddle.y, topMiddle.x + half,
                           topMiddle.y + port.GetCurrentFontMetrics().height}});
}

void SRenderGraphAxes::DrawValueLabels(SDrawObj& port, const SRect& axes) {
  for (ValueLabel& label : valueLabels_) {
    SRect& place = label.place;
    place.Offset(std::min(axes.right - place.right, 0), 0);
    place.Offset(std::max(axes.left - place.left, 0), 0);
    port.ShadeRect(place, kShade);
  }
  for (const ValueLabel& label : valueLabels_) {
    port.DrawTextInRect(label.text, label.place, kTextCenter | kTextSingleLine);
  }
}
