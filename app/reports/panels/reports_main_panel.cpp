#include "app/reports/panels/reports_main_panel.h"

#include "app/shell/box_controls.h"
#include "app/teacher/panel_ids.h"

SPRMainPanel::SPRMainPanel(SOrbTeacherOptionDlgScreen& dialog) : SJustButtonsTOPanel(dialog) {
  AddPanelButton(SString::FromTable(20897), kMissionSummaryPanel);
  AddPanelButton(SString::FromTable(20912), kMissionClassPanel);
  AddPanelButton(SString::FromTable(20927), kLessonReportPanel);
  AddPanelButton(SString::FromTable(20928), kActivityReportPanel);
  AddPanelButton(SString::FromTable(20929), kMaintenancePanel);
}
