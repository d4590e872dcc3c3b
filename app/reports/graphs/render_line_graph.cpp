#include "app/reports/graphs/render_line_graph.h"

#include <iterator>

#include "app/reports/graphs/graph_data.h"
#include "framework/platform/drawing/palette.h"

namespace {

constexpr int32_t kMarkerRadius = 3;
constexpr int kSmoothingRounds = 4;

// The markers of the series from the second one on; the others have a disk.
const std::vector<SPoint> kMarkers[] = {
    {{-3, -3}, {3, -3}, {3, 3}, {-3, 3}},
    {{0, -3}, {3, 0}, {0, 3}, {-3, 0}},
    {{0, -3}, {3, 3}, {-3, 3}},
    {{-3, 0}, {0, -3}, {3, 0}, {3, 3}, {0, 0}, {-3, 3}},
    {{-3, 0}, {0, -3}, {3, 0}, {3, 3}, {-3, 3}},
    {{-3, 0}, {3, -3}, {3, 3}},
    {{-3, 0}, {0, -3}, {3, -3}, {0, 0}, {3, 3}, {0, 3}},
    {{-3, 0}, {0, -3}, {3, -3}, {3, 3}, {0, 3}},
    {{-3, -3}, {3, 0}, {-3, 3}},
    {{3, 0}, {0, -3}, {-3, -3}, {0, 0}, {-3, 3}, {0, 3}},
    {{3, 0}, {0, -3}, {-3, -3}, {-3, 3}, {0, 3}},
    {{-3, -3}, {3, -3}, {0, 3}},
    {{-3, 0}, {0, 3}, {3, 0}, {3, -3}, {0, 0}, {-3, -3}},
    {{-3, 0}, {0, 3}, {3, 0}, {3, -3}, {-3, -3}},
    {{-3, -2}, {2, -2}, {2, 3}, {1, 3}, {-3, -1}},
    {{1, -3}, {2, -3}, {2, 2}, {-3, 2}, {-3, 1}},
    {{-2, -3}, {-1, -3}, {3, 1}, {3, 2}, {-2, 2}},
    {{3, -2}, {-2, -2}, {-2, 3}, {-1, 3}, {3, -1}},
    {{-1, -3}, {1, -3}, {1, 3}, {-1, 3}},
    {{-3, 1}, {-3, -1}, {3, -1}, {3, 1}},
    {{-3, -3}, {-1, -3}, {3, 1}, {3, 3}, {1, 3}, {-3, -1}},
    {{1, -3}, {3, -3}, {3, -1}, {-1, 3}, {-3, 3}, {-3, 1}},
    {{-3, -3},
     {-2, -3},
     {0, -1},
     {2, -3},
     {3, -3},
     {3, -2},
     {1, 0},
     {3, 2},
     {3, 3},
     {2, 3},
     {0, 1},
     {-2, 3},
     {-3, 3},
     {-3, 2},
     {-1, 0},
     {-3, -2}},
};

// Cuts the corners off, again and again, until a curve is left between the two ends.
std::vector<SPoint> Smooth(const std::vector<SPoint>& points) {
  std::vector<SPoint> curve = points;
  for (int round = 0; round < kSmoothingRounds; ++round) {
    std::vector<SPoint> cut;
    for (size_t i = 1; i < curve.size(); ++i) {
      const SPoint a = curve[i - 1], b = curve[i];
      cut.push_back({(3 * a.x + b.x) / 4, (3 * a.y + b.y) / 4});
      cut.push_back({(a.x + 3 * b.x) / 4, (a.y + 3 * b.y) / 4});
    }
    curve = std::move(cut);
  }
  curve.insert(curve.begin(), points.front());
  curve.push_back(points.back());
  return curve;
}

void DrawThrough(SDrawObj& port, const std::vector<SPoint>& points, SColor color) {
  port.SetPen(1, color);
  for (size_t i = 1; i < points.size(); ++i) {
    port.DrawLine(points[i - 1].x, points[i - 1].y, points[i].x, points[i].y);
  }
}

}  // namespace

void SRenderLineGraph::DrawData(const SGraphData& data, SDrawObj& port, const SRect& plot) {
  const uint16_t style = data.GetSettings().styleHigh;
  const int32_t lineHeight = port.GetCurrentFontMetrics().height;
  for (int series = 0; series < data.GetSeriesCount(); ++series) {
    std::vector<SPoint> points;
    for (int i = 0; i < data.GetPointCount(); ++i) {
      const double value = data.GetValue(series, i);
      if (IsMissing(value)) continue;
      const SPoint point{GetPointX(data, plot, i), GetValueY(plot, value)};
      points.push_back(point);
      if (!data.GetSettings().showValueLabels) continue;
      AddValueLabel(port, data.GetValueLabel(series, i),
                    {point.x, point.y - lineHeight - kMarkerRadius});
    }
    if (points.empty()) continue;

    const SColor color = data.GetSeriesColour(series);
    if (!(style & kLinePlain)) {
      DrawThrough(port, points, color);
      for (const SPoint& point : points) DrawMarker(port, point, series, color);
    } else if (style & kLineSmooth) {
      DrawThrough(port, points.size() > 2 ? Smooth(points) : points, color);
    } else if (!(style & kLineOnlyTexts)) {
      DrawThrough(port, points, color);
    }
  }
}

void SRenderLineGraph::DrawLegendSwatch(const SGraphData& data, SDrawObj& port, const SRect& rect,
                                        int series) {
  const SColor color = data.GetSeriesColour(series);
  const SPoint middle{(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2};
  DrawThrough(port, {{rect.left, middle.y}, {rect.right, middle.y}}, color);
  if (!(data.GetSettings().styleHigh & kLinePlain)) DrawMarker(port, middle, series, color);
}

void SRenderLineGraph::DrawMarker(SDrawObj& port, SPoint middle, int series, SColor color) {
  port.SetPen(1, kBlack);
  port.SetFillColor(color);
  if (series < 1 || series > static_cast<int>(std::size(kMarkers))) {
    port.DrawEllipse({middle.x - kMarkerRadius, middle.y - kMarkerRadius,
                      middle.x + kMarkerRadius + 1, middle.y + kMarkerRadius + 1});
    return;
  }
  SPolygon shape;
  shape.AddPoints(kMarkers[series - 1]);
  const SSize size = shape.GetBounds().GetSize();
  shape.MoveTo(middle.x - size.cx / 2, middle.y - size.cy / 2);
  port.DrawPolygon(shape);
}
