#pragma once

#include "app/reports/panels/chart_report_panel.h"
#include "app/reports/panels/class_popup.h"

// How far each student of a class has come. Who has completed the course gets his certificate here.
class SPRMissionClassReportPanel : public SChartReportPanel {
 public:
  using SChartReportPanel::SChartReportPanel;

  SString GetTitle() const override;
  void Layout() override;
  void Refresh() override;
  bool HandleCommand(uint16_t id, uint16_t code) override;
  bool CatchUp() override;

 private:
  void Load() override;
  void FillChart();
  void Print();
  void Export();

  SLoginList graduates_;
  SReportRows rows_;
  int32_t shownClass_ = -1;  // the item whose rows these are

  const SProductFont scaleFont_{16};
  SClassPopup classPopup_;
  STPWTOPopup orderPopup_;
  SBoxButton print_, certificates_, export_;
};
