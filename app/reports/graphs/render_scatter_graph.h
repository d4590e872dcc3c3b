#pragma once

#include "app/reports/graphs/render_line_graph.h"

// Only the markers of the points. Without point labels the points stand over their names, with them
// each is labelled with both and stands at its X.
class SRenderScatterGraph : public SRenderLineGraph {
 public:
  uint32_t GetTypeCode() const override { return FourCode("scat"); }

 protected:
  void DrawLegendSwatch(const SGraphData& data, SDrawObj& port, const SRect& rect,
                        int series) override;
  void DrawData(const SGraphData& data, SDrawObj& port, const SRect& plot) override;
  bool HasCategoryAxis(const SGraphData& data) const override;
};
