#include "app/reports/panels/reports_main_panel.h"

#include "app/reports/texts.h"
#include "app/shell/box_controls.h"
#include "app/teacher/panel_ids.h"

SPRMainPanel::SPRMainPanel(SOrbTeacherOptionDlgScreen& dialog) : SJustButtonsTOPanel(dialog) {
  AddPanelButton(text::kMissionSummaryButton, kMissionSummaryPanel);
  AddPanelButton(text::kMissionClassButton, kMissionClassPanel);
  AddPanelButton(text::kLessonReportButton, kLessonReportPanel);
  AddPanelButton(text::kActivityReportButton, kActivityReportPanel);
  AddPanelButton(text::kMaintenanceButton, kMaintenancePanel);
}
