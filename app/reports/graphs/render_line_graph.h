#pragma once

#include "app/reports/graphs/render_graph_axes.h"
#include "framework/foundation/file_type.h"

// Each series is a line through its points. SLineStyle (graph_data.h) has its variations.
class SRenderLineGraph : public SRenderGraphAxes {
 public:
  uint32_t GetTypeCode() const override { return FourCode("line"); }

 protected:
  void DrawLegendSwatch(const SGraphData& data, SDrawObj& port, const SRect& rect,
                        int series) override;
  void DrawData(const SGraphData& data, SDrawObj& port, const SRect& plot) override;
  bool CentreInSlots() const override { return true; }

  // Each series has a shape of its own.
  static void DrawMarker(SDrawObj& port, SPoint middle, int series, SColor color);
};

// The line joins what there is, and steps over missing values.
class SRenderLineAlt : public SRenderLineGraph {
 protected:
  bool IsMissing(double value) const override { return value == -1; }
};
