#include "app/reports/graphs/render_scatter_graph.h"

#include "app/reports/graphs/graph_data.h"

namespace {

constexpr int32_t kLabelDistance = 3;  // up and to the right of the marker

}  // namespace

bool SRenderScatterGraph::HasCategoryAxis(const SGraphData& data) const {
  return !data.GetSettings().showPointLabels;
}

void SRenderScatterGraph::DrawData(const SGraphData& data, SDrawObj& port, const SRect& plot) {
  const int32_t lineHeight = port.GetCurrentFontMetrics().height;
  for (int series = 0; series < data.GetSeriesCount(); ++series) {
    for (int i = 0; i < data.GetPointCount(); ++i) {
      const SPoint point{GetPointX(data, plot, i), GetValueY(plot, data.GetValue(series, i))};
      DrawMarker(port, point, series, data.GetSeriesColour(series));
      if (!data.GetSettings().showValueLabels) continue;
      SString text = data.GetValueLabel(series, i);
      if (!HasCategoryAxis(data)) text = "(" + data.GetPointLabel(i) + ", " + text + ")";
      AddValueLabel(port, text,
                    {point.x + kLabelDistance + port.GetTextWidth(text) / 2 + 1,
                     point.y - lineHeight - kLabelDistance});
    }
  }
}

void SRenderScatterGraph::DrawLegendSwatch(const SGraphData& data, SDrawObj& port,
                                           const SRect& rect, int series) {
  DrawMarker(port, {(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2}, series,
             data.GetSeriesColour(series));
}
