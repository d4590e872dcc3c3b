#pragma once

#include "app/reports/panels/table_report_panel.h"

// The best that students of a class have reached in each mission. From a single student there is a
// way to his graphs.
class SPRMissionSummaryReportPanel : public STableReportPanel {
 public:
  explicit SPRMissionSummaryReportPanel(SOrbTeacherOptionDlgScreen& dialog);

  bool HandleCommand(uint16_t id, uint16_t code) override;

 private:
  SReportRows Query(const SReportSelection& whom) override {
    return Reports().QueryCurrentStudentResults(whom, false);
  }
  void LayoutControls() override;
  void UpdateButtons() override;
  void ShowGraphs();

  SBoxButton graphs_;
};
