#include "app/reports/graphs/render_bar_graph.h"

#include <algorithm>

#include "app/reports/graphs/graph_data.h"
#include "app/reports/texts.h"
#include "framework/platform/drawing/palette.h"

namespace {

constexpr int32_t kGroupDistance = 4;
constexpr int32_t kBevelMin = 4;  // bars up to this size are flat
constexpr int32_t kLabelMin = 3;  // and up to this width have no labels

SColor Lighten(SColor color) { return 0xFFFFFF - ((0xFFFFFF - color) >> 1 & 0x7F7F7F); }
SColor Darken(SColor color) { return color >> 1 & 0x7F7F7F; }

void DrawBar(SDrawObj& port, const SRect& bar, SColor color) {
  port.SetPen(1, kBlack);
  port.SetFillColor(color);
  port.DrawRect(bar);
  if (bar.GetWidth() <= kBevelMin || bar.GetHeight() <= kBevelMin) return;
  port.DrawPath(
      Lighten(color),
      {{bar.left + 1, bar.bottom - 3}, {bar.left + 1, bar.top + 1}, {bar.right - 3, bar.top + 1}});
  port.DrawPath(Darken(color), {{bar.right - 2, bar.top + 2},
                                {bar.right - 2, bar.bottom - 2},
                                {bar.left + 2, bar.bottom - 2}});
}

void DrawTooMany(SDrawObj& port, const SRect& plot) {
  constexpr uint16_t kFormat = kTextCenter | kTextWordBreak;
  const SString text = text::kTooManyBars;
  SRect place = plot;
  port.DrawTextInRect(text, place, kFormat | kTextMeasure);
  const int32_t free = std::max(plot.GetHeight() - place.GetHeight(), 0);
  port.DrawTextInRect(text, {plot.left, plot.top + free / 2, plot.right, plot.bottom}, kFormat);
}

}  // namespace

void SRenderBarGraph::DrawData(const SGraphData& data, SDrawObj& port, const SRect& plot) {
  const int32_t slot = GetSlotWidth(), seriesCount = std::max(data.GetSeriesCount(), 1);
  const int32_t roomy = (slot - kGroupDistance) / seriesCount;
  const int32_t width = roomy > 0 ? roomy : slot / seriesCount;
  if (data.GetPointCount() > 0 && width == 0) return DrawTooMany(port, plot);

  const int32_t zero = GetValueY(plot, 0), lineHeight = port.GetCurrentFontMetrics().height;
  const int32_t margin = (slot - seriesCount * width) / 2 + 1;
  for (int point = 0; point < data.GetPointCount(); ++point) {
    for (int series = 0; series < data.GetSeriesCount(); ++series) {
      const double value = data.GetValue(series, point);
      if (IsMissing(value)) continue;
      const int32_t left = plot.left + point * slot + margin + series * width;
      const int32_t end = GetValueY(plot, value);
      const SRect bar(left, std::min(zero, end), left + width, std::max(zero + 1, end));
      DrawBar(port, bar, data.GetSeriesColour(series));
      if (!data.GetSettings().showValueLabels || width <= kLabelMin) continue;
      AddValueLabel(port, data.GetValueLabel(series, point),
                    {left + width / 2, value < 0 ? bar.bottom : bar.top - lineHeight});
    }
  }
}

void SRenderBarGraph::DrawLegendSwatch(const SGraphData& data, SDrawObj& port, const SRect& rect,
                                       int series) {
  DrawBar(port, rect, data.GetSeriesColour(series));
}
