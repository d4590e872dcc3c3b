#pragma once

#include <cstdint>
#include <vector>

#include "framework/platform/drawing/draw_obj.h"

class SGraphData;

// Draws a graph: this class its title and its legend, and the classes that derive from it the plot.
//
// The same graph is drawn on the screen and on paper. It is laid out anew when the room for it has
// changed, or when it was asked for; otherwise drawing is all that happens.
class SRenderGraph {
 public:
  virtual ~SRenderGraph() = default;
  virtual uint32_t GetTypeCode() const = 0;

  void Render(const SGraphData& data, SDrawObj& port, const SRect& rect);
  void RequestLayout() { layoutNeeded_ = true; }

 protected:
  // To be called first by an override of Layout or Draw. `inner` is the rectangle without a margin;
  // what is laid out counts from its top left corner.
  virtual void Layout(const SGraphData& data, SDrawObj& port, const SRect& inner);
  virtual void Draw(const SGraphData& data, SDrawObj& port, const SRect& inner);

  virtual void DrawLegendSwatch(const SGraphData& data, SDrawObj& port, const SRect& rect,
                                int series);
  virtual SString GetLegendSuffix(const SGraphData&, int /*series*/) const { return {}; }

  // What title and legend leave.
  SRect GetPlotRect(const SRect& inner) const;

 private:
  struct LegendEntry {
    SString text;
    SPoint place;  // in the legend
  };
  void LayoutLegend(const SGraphData& data, SDrawObj& port);
  SString GetLegendText(const SGraphData& data, SDrawObj& port, int series, int32_t room) const;
  void PlaceLegend(uint8_t position, SSize size);
  void DrawLegend(const SGraphData& data, SDrawObj& port, const SRect& inner);

  bool layoutNeeded_ = true;
  bool forPaper_ = false;
  SSize size_;
  SRect plot_;
  SRect legend_;  // with its frame
  std::vector<LegendEntry> legendEntries_;
  bool legendCut_ = false;  // the last entry only says that there are more
};
