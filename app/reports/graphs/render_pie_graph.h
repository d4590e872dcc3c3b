#pragma once

#include "app/reports/graphs/render_graph.h"
#include "framework/foundation/file_type.h"

// A pie for each point, with a slice for each series; clockwise from the top. Values below 0 count
// as 0.
class SRenderPieGraph : public SRenderGraph {
 public:
  uint32_t GetTypeCode() const override { return FourCode("pie "); }

 protected:
  void Layout(const SGraphData& data, SDrawObj& port, const SRect& inner) override;
  void Draw(const SGraphData& data, SDrawObj& port, const SRect& inner) override;
  // The share of the series in percent, where there is only one pie.
  SString GetLegendSuffix(const SGraphData& data, int series) const override;

 private:
  void DrawPie(const SGraphData& data, SDrawObj& port, const SRect& place, int point) const;

  int columns_ = 1;
  SSize cell_;  // of one pie with its label
  int32_t diameter_ = 0;
};
