#pragma once

#include "app/reports/graphs/render_graph_axes.h"
#include "framework/foundation/file_type.h"

// Each point has a group of upright bars, one for each series.
class SRenderBarGraph : public SRenderGraphAxes {
 public:
  uint32_t GetTypeCode() const override { return FourCode("bar "); }

 protected:
  void DrawLegendSwatch(const SGraphData& data, SDrawObj& port, const SRect& rect,
                        int series) override;
  void DrawData(const SGraphData& data, SDrawObj& port, const SRect& plot) override;
  bool CanThinLabels() const override { return false; }
  bool LabelsBelowNegatives() const override { return true; }
};

// Missing values leave their place empty.
class SRenderBarAlt : public SRenderBarGraph {
 protected:
  bool IsMissing(double value) const override { return value == -1; }
};
