#include "app/reports/graphs/render_pie_graph.h"

#include <algorithm>
#include <cmath>

#include "app/reports/graphs/graph_data.h"
#include "framework/platform/drawing/palette.h"

namespace {

constexpr int32_t kPieDistance = 10;
constexpr int32_t kLabelInset = 3;  // of the slices' labels from the rim
constexpr int kShade = 4;
constexpr int16_t kTop = 90;  // in degrees, counter-clockwise from three o'clock

double GetShare(const SGraphData& data, int series, int point) {
  return std::max(data.GetValue(series, point), 0.0);
}

double GetTotal(const SGraphData& data, int point) {
  double total = 0;
  for (int series = 0; series < data.GetSeriesCount(); ++series) {
    total += GetShare(data, series, point);
  }
  return total;
}

int32_t GetLabelHeight(const SGraphData& data, const SDrawObj& port) {
  return data.GetSettings().showPointLabels ? port.GetFontMetrics(data.GetAxisTitleFont()).height
                                            : 0;
}

// Puts the label of a slice inside the pie: its outer corner touches the rim.
SRect PlaceSliceLabel(const SRect& pie, double degrees, SSize size) {
  const double radians = degrees * M_PI / 180, radius = pie.GetWidth() / 2.0 - kLabelInset;
  const double middleX = (pie.left + pie.right) / 2.0, middleY = (pie.top + pie.bottom) / 2.0;
  double x = std::cos(radians) * radius, y = -std::sin(radians) * radius;
  // From the middle of the pie to the corner of a label that lies centred on the rim.
  const double cornerX = x + std::copysign(size.cx / 2.0, x);
  const double cornerY = y + std::copysign(size.cy / 2.0, y);
  const double back = radius / std::hypot(cornerX, cornerY) - 1;
  x += cornerX * back;
  y += cornerY * back;
  return SRect(SPoint{static_cast<int32_t>(middleX + x - size.cx / 2.0),
                      static_cast<int32_t>(middleY + y - size.cy / 2.0)},
               size);
}

}  // namespace

SString SRenderPieGraph::GetLegendSuffix(const SGraphData& data, int series) const {
  const double total = data.GetPointCount() == 1 ? GetTotal(data, 0) : 0;
  if (total <= 0) return {};
  return SString().Format(" %g%%", std::round(GetShare(data, series, 0) / total * 10000) / 100);
}

// Takes the grid whose pies are the largest.
void SRenderPieGraph::Layout(const SGraphData& data, SDrawObj& port, const SRect& inner) {
  SRenderGraph::Layout(data, port, inner);
  const SSize plot = GetPlotRect(inner).GetSize();
  const int count = std::max(data.GetPointCount(), 1);
  diameter_ = 0;
  for (int columns = 1; columns <= count; ++columns) {
    if (count % columns != 0) continue;
    const SSize cell{plot.cx / columns, plot.cy / (count / columns)};
    const int32_t diameter = std::min(cell.cx, cell.cy - GetLabelHeight(data, port)) - kPieDistance;
    if (diameter <= diameter_) continue;
    columns_ = columns;
    cell_ = cell;
    diameter_ = diameter;
  }
}

void SRenderPieGraph::Draw(const SGraphData& data, SDrawObj& port, const SRect& inner) {
  SRenderGraph::Draw(data, port, inner);
  if (diameter_ == 0) return;
  const SRect plot = GetPlotRect(inner);
  const int32_t labelHeight = GetLabelHeight(data, port);
  for (int point = 0; point < std::max(data.GetPointCount(), 1); ++point) {
    const SRect cell(
        {plot.left + point % columns_ * cell_.cx, plot.top + point / columns_ * cell_.cy}, cell_);
    const SRect place(SPoint{cell.left + (cell_.cx - diameter_) / 2,
                             cell.top + (cell_.cy - diameter_ - labelHeight) / 2},
                      SSize{diameter_, diameter_});
    DrawPie(data, port, place, point);
    if (labelHeight == 0 || point >= data.GetPointCount()) continue;
    port.SetFont(data.GetAxisTitleFont());
    port.DrawTextInRect(data.GetPointLabel(point),
                        {cell.left, place.bottom, cell.right, place.bottom + labelHeight},
                        kTextCenter | kTextSingleLine);
  }
}

// Without any value the pie stays white.
void SRenderPieGraph::DrawPie(const SGraphData& data, SDrawObj& port, const SRect& place,
                              int point) const {
  port.SetPen(1, kBlack);
  port.SetFillColor(kWhite);
  port.DrawEllipse(place);
  const double total = point < data.GetPointCount() ? GetTotal(data, point) : 0;
  if (total <= 0) return;

  struct Label {
    SString text;
    SRect place;
  };
  std::vector<Label> labels;
  port.SetFont(data.GetAxisLabelFont());
  double before = 0;
  for (int series = 0; series < data.GetSeriesCount(); ++series) {
    const auto start = static_cast<int16_t>(std::round(before / total * 360));
    before += GetShare(data, series, point);
    const auto end = static_cast<int16_t>(std::round(before / total * 360));
    if (end == start) continue;
    port.SetFillColor(data.GetSeriesColour(series));
    if (end - start == 360) {
      port.DrawEllipse(place);
    } else {
      port.DrawPie(place, static_cast<int16_t>((kTop - end + 360) % 360),
                   static_cast<int16_t>(end - start));
    }
    const SString text = data.GetValueLabel(series, point);
    if (!data.GetSettings().showValueLabels || text.IsEmpty()) continue;
    labels.push_back({text, PlaceSliceLabel(place, kTop - (start + end) / 2.0,
                                            {port.GetTextWidth(text) + 2,
                                             port.GetCurrentFontMetrics().height})});
  }
  for (const Label& label : labels) port.ShadeRect(label.place, kShade);
  for (const Label& label : labels) {
    port.DrawTextInRect(label.text, label.place, kTextCenter | kTextSingleLine);
  }
}
