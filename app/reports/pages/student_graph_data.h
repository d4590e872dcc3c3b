#pragma once

#include "app/reports/graphs/graph_data.h"
#include "app/shell/product_font.h"
#include "data/objects/activities.h"

// One value for each mission, as they stand in the present game.
class SStudentGraphData : public SGraphData {
 public:
  // The axis goes from 0 to 100, whatever the values.
  void SetPercentScale(bool on) { percentScale_ = on; }
  void SetMissionCount(int count) { missionCount_ = count; }

  int GetSeriesCount() const override { return 1; }
  int GetPointCount() const override { return missionCount_; }
  SString GetSeriesName(int) const override { return {}; }
  SString GetPointLabel(int point) const override;        // "3: GH"
  double GetValue(int series, int point) const override;  // -1: no result
  double GetX(int point) const override { return point + 1; }
  SString GetValueLabel(int, int) const override { return {}; }
  void GetRange(double& low, double& high) const override;

  uint16_t GetTitleFont() const override { return font_; }
  uint16_t GetLegendFont() const override { return font_; }
  uint16_t GetAxisTitleFont() const override { return font_; }
  uint16_t GetAxisLabelFont() const override { return font_; }

 private:
  const SProductFont font_{13};
  int missionCount_ = kMissionCount;
  bool percentScale_ = false;
};
