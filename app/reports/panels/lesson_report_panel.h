#pragma once

#include "app/reports/panels/table_report_panel.h"

// Every lesson that students of a class have done. From each there is a way to the errors that were
// made in it.
class SPRLessonReportPanel : public STableReportPanel {
 public:
  explicit SPRLessonReportPanel(SOrbTeacherOptionDlgScreen& dialog);

  bool HandleCommand(uint16_t id, uint16_t code) override;

 private:
  SReportRows Query(const SReportSelection& whom) override {
    return Reports().QueryLessonResults(whom);
  }
  void LayoutControls() override;
  void UpdateButtons() override;
  void ShowErrors();

  SBoxButton details_;
};
