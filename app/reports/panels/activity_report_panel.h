#pragma once

#include "app/reports/panels/table_report_panel.h"

// What students of a class have reached in the activities that have a score: in all or one of them,
// and each result, the average or the best one.
class SPRActivityReportPanel : public STableReportPanel {
 public:
  explicit SPRActivityReportPanel(SOrbTeacherOptionDlgScreen& dialog);

  bool HandleCommand(uint16_t id, uint16_t code) override;

 private:
  SReportRows Query(const SReportSelection& whom) override;
  void LayoutControls() override;
  void UpdateButtons() override;
  SString GetHeading(const SString& student) const override;
  SString GetExportTitle() const override;

  STPWTOPopup activityPopup_, scorePopup_;
};
