#pragma once

#include <optional>

#include "app/reports/graphs/axis_scale.h"
#include "app/reports/graphs/render_graph.h"

// Graphs between two axes. The upright one has the values. Along the other one stand the points:
// each in a slot of its own over its label, or, when that axis has numbers, at its X.
class SRenderGraphAxes : public SRenderGraph {
 protected:
  void Layout(const SGraphData& data, SDrawObj& port, const SRect& inner) override;
  void Draw(const SGraphData& data, SDrawObj& port, const SRect& inner) override;

  // --- What makes a kind of graph
  // `plot` begins at the value axis and ends at its lowest tick. The font is that of the labels.
  virtual void DrawData(const SGraphData& data, SDrawObj& port, const SRect& plot) = 0;
  // Whether the value stands for none, so that its point is left out.
  virtual bool IsMissing(double /*value*/) const { return false; }
  virtual bool HasCategoryAxis(const SGraphData&) const { return true; }
  // Whether labels may be left out where there is no room for all.
  virtual bool CanThinLabels() const { return true; }
  // Points and ticks stand in the middle of the slots, else the ticks between them.
  virtual bool CentreInSlots() const { return false; }
  virtual bool LabelsBelowNegatives() const { return false; }

  // --- Places, for DrawData
  int32_t GetSlotWidth() const { return static_cast<int32_t>(slotWidth_); }
  int32_t GetPointX(const SGraphData& data, const SRect& plot, int point) const;
  int32_t GetValueY(const SRect& plot, double value) const {
    return plot.bottom - values_.ToPixels(value);
  }

  // Notes what is to be written beside a point. It is drawn at the end, above all data.
  void AddValueLabel(SDrawObj& port, const SString& text, SPoint topMiddle);

 private:
  struct ValueLabel {
    SString text;
    SRect place;
  };

  void LayoutCategories(const SGraphData& data, SDrawObj& port, int32_t maxHeight);
  void LayoutNumbers(const SGraphData& data, SDrawObj& port, const SRect& room);
  int32_t GetRoomBelow(const SGraphData& data, int32_t lineHeight) const;
  void DrawTitles(const SGraphData& data, SDrawObj& port, const SRect& plot,
                  const SRect& axes) const;
  void DrawValueAxis(const SGraphData& data, SDrawObj& port, const SRect& axes) const;
  void DrawCategories(SDrawObj& port, const SRect& axes) const;
  void DrawNumbers(const SGraphData& data, SDrawObj& port, const SRect& axes) const;
  void DrawValueLabels(SDrawObj& port, const SRect& axes);

  SRect axes_;  // without their labels
  SAxisScale values_;
  int32_t valueLabelWidth_ = 0;
  std::optional<SAxisScale> numbers_;  // of the other axis, when it has numbers

  std::vector<SString> categories_;
  double slotWidth_ = 0;  // a whole number, unless labels are left out
  int labelStep_ = 1;
  bool turnedLabels_ = false;
  int32_t labelWidth_ = 0;   // along the axis
  int32_t labelHeight_ = 0;  // across it
  int32_t roomBelow_ = 0;    // between axis and labels

  std::vector<ValueLabel> valueLabels_;
};
