#include "app/reports/graphs/render_graph.h"

#include <algorithm>

#include "app/reports/graphs/graph_data.h"
#include "framework/platform/drawing/palette.h"

namespace {

constexpr int32_t kMargin = 10;      // around the graph, and between its parts
constexpr int32_t kLegendInset = 4;  // between the legend's frame and its entries
constexpr int32_t kSwatchDistance = 2;

constexpr uint16_t kTitleFormat = kTextCenter | kTextWordBreak;

bool IsRow(uint8_t position) { return position == kLegendTop || position == kLegendBottom; }

int32_t GetInset(const SGraphData& data) {
  return data.GetSettings().legendFrame ? kLegendInset : 0;
}

}  // namespace

void SRenderGraph::Render(const SGraphData& data, SDrawObj& port, const SRect& rect) {
  const SDrawState state(port);
  const SRect inner = SRect(rect).Inset(kMargin, kMargin);
  if (layoutNeeded_ || size_ != inner.GetSize() || forPaper_ != port.IsPrinter()) {
    layoutNeeded_ = false;
    size_ = inner.GetSize();
    forPaper_ = port.IsPrinter();
    Layout(data, port, inner);
  }
  port.SetPen(1, kBlack);
  port.SetTextColor(kBlack);
  Draw(data, port, inner);
}

SRect SRenderGraph::GetPlotRect(const SRect& inner) const {
  return SRect(plot_).Offset(inner.left, inner.top);
}

void SRenderGraph::Layout(const SGraphData& data, SDrawObj& port, const SRect& inner) {
  plot_ = SRect({0, 0}, inner.GetSize());
  if (!data.GetSettings().title.IsEmpty()) {
    SRect title = plot_;
    port.SetFont(data.GetTitleFont());
    port.DrawTextInRect(data.GetSettings().title, title, kTitleFormat | kTextMeasure);
    plot_.top = title.bottom + kMargin;
  }
  legendEntries_.clear();
  if (data.GetSettings().showLegend) LayoutLegend(data, port);
}

void SRenderGraph::Draw(const SGraphData& data, SDrawObj& port, const SRect& inner) {
  port.SetFont(data.GetTitleFont());
  port.DrawTextInRect(data.GetSettings().title, inner, kTitleFormat);
  if (!legendEntries_.empty()) DrawLegend(data, port, inner);
}

// --- The legend

// Entries stand in rows above or below the plot, and in a column beside it.
void SRenderGraph::LayoutLegend(const SGraphData& data, SDrawObj& port) {
  port.SetFont(data.GetLegendFont());
  const int32_t height = port.GetCurrentFontMetrics().lineHeight;
  const uint8_t position = data.GetSettings().legendPosition;
  const int32_t inset = GetInset(data);
  const int32_t room = (IsRow(position) ? plot_.GetWidth() : plot_.GetWidth() / 3) - 2 * inset;

  SPoint next{0, 0};
  int32_t width = 0;
  for (int series = 0; series < data.GetSeriesCount(); ++series) {
    const SString text = GetLegendText(data, port, series, room - height - kSwatchDistance);
    const int32_t entryWidth = height + kSwatchDistance + port.GetTextWidth(text);
    if (next.x > 0 && (!IsRow(position) || next.x + entryWidth > room)) {
      next = {0, next.y + height};
    }
    legendEntries_.push_back({text, next});
    width = std::max(width, next.x + entryWidth);
    next.x += entryWidth + kMargin;
  }

  const auto lines =
      static_cast<size_t>(std::max((plot_.GetHeight() - 2 * inset) / std::max(height, 1), 0));
  legendCut_ = !IsRow(position) && legendEntries_.size() > lines;
  if (legendCut_) {
    legendEntries_.resize(lines);
    if (lines > 0) legendEntries_.back().text = "<...>";
  }
  if (legendEntries_.empty()) return;
  PlaceLegend(position, {width + 2 * inset, legendEntries_.back().place.y + height + 2 * inset});
}

// What follows the name is more important than its end.
SString SRenderGraph::GetLegendText(const SGraphData& data, SDrawObj& port, int series,
                                    int32_t room) const {
  SString text = data.GetSeriesName(series), suffix = GetLegendSuffix(data, series);
  if (port.GetTextWidth(suffix) >= room) suffix.Empty();
  port.FitTextWithEllipsis(text, room - port.GetTextWidth(suffix), kEllipsisEnd);
  return text + suffix;
}

// Gives the legend its place, and the plot what is left.
void SRenderGraph::PlaceLegend(uint8_t position, SSize size) {
  SRect free = plot_;
  if (position == kLegendTop) {
    plot_.top += size.cy + kMargin;
  } else if (position == kLegendBottom) {
    plot_.bottom -= size.cy + kMargin;
  } else if (position == kLegendTopLeft || position == kLegendLeft ||
             position == kLegendBottomLeft) {
    plot_.left += size.cx + kMargin;
  } else {
    plot_.right -= size.cx + kMargin;
    free.left = free.right - size.cx;
  }
  SPoint place = free.GetTopLeft();
  if (IsRow(position)) place.x += (free.GetWidth() - size.cx) / 2;
  if (position == kLegendLeft || position == kLegendRight) {
    place.y += (free.GetHeight() - size.cy) / 2;
  } else if (position >= kLegendBottomRight && position <= kLegendBottomLeft) {
    place.y = free.bottom - size.cy;
  }
  legend_ = SRect(place, size);
}

void SRenderGraph::DrawLegend(const SGraphData& data, SDrawObj& port, const SRect& inner) {
  SRect box = SRect(legend_).Offset(inner.left, inner.top);
  if (data.GetSettings().legendFrame) port.FrameRect(box);
  box.Inset(GetInset(data), GetInset(data));
  port.SetFont(data.GetLegendFont());
  const int32_t height = port.GetCurrentFontMetrics().lineHeight;
  const int count = static_cast<int>(legendEntries_.size());
  for (int i = 0; i < count; ++i) {
    const LegendEntry& entry = legendEntries_[i];
    const int32_t x = box.left + entry.place.x, y = box.top + entry.place.y;
    port.DrawTextAt(entry.text, x + height + kSwatchDistance, y);
    if (legendCut_ && i == count - 1) break;
    DrawLegendSwatch(data, port, {x, y + 2, x + height - 4, y + height - 2}, i);
  }
}

void SRenderGraph::DrawLegendSwatch(const SGraphData& data, SDrawObj& port, const SRect& rect,
                                    int series) {
  port.SetPen(1, kBlack);
  port.SetFillColor(data.GetSeriesColour(series));
  port.DrawRect(rect);
}
