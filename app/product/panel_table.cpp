#include "app/product/panel_table.h"

#include "app/reports/panels/activity_report_panel.h"
#include "app/reports/panels/deletion_panel.h"
#include "app/reports/panels/error_report_panel.h"
#include "app/reports/panels/import_export_panel.h"
#include "app/reports/panels/lesson_report_panel.h"
#include "app/reports/panels/maintenance_panel.h"
#include "app/reports/panels/mission_class_panel.h"
#include "app/reports/panels/mission_summary_panel.h"
#include "app/reports/panels/reports_main_panel.h"
#include "app/teacher/data_folder_panel.h"
#include "app/teacher/main_panel.h"
#include "app/teacher/mission_options_panel.h"
#include "app/teacher/option_page_panel.h"
#include "app/teacher/panel_ids.h"
#include "app/teacher/roster_panel.h"
#include "app/teacher/whom_panel.h"

namespace {

using Maker = std::unique_ptr<SGenericTOPanel> (*)(SOrbTeacherOptionDlgScreen& dialog);

template <class Panel>
std::unique_ptr<SGenericTOPanel> Make(SOrbTeacherOptionDlgScreen& dialog) {
  return std::make_unique<Panel>(dialog);
}

constexpr struct {
  int id;
  Maker make;
} kPanels[] = {
    {kMainPanel, Make<STOMainPanel>},
    {kRosterPanel, Make<SRosterPanel>},
    {kWhomPanel, Make<SWhomPanel>},
    {kNamesPanel, Make<SOptionPagePanelOf<kNamesPanel>>},
    {kDataFolderPanel, Make<SDataFolderPanel>},
    {kProgramOptionsPanel, Make<SOptionPagePanelOf<kProgramOptionsPanel>>},
    {kLessonOptionsPanel, Make<SOptionPagePanelOf<kLessonOptionsPanel>>},
    {kActivityOptionsPanel, Make<SOptionPagePanelOf<kActivityOptionsPanel>>},
    {kMissionOptionsPanel, Make<SMissionOptionsPanel>},
    {kGoalOptionsPanel, Make<SOptionPagePanelOf<kGoalOptionsPanel>>},
    {kReportsPanel, Make<SPRMainPanel>},
    {kMissionSummaryPanel, Make<SPRMissionSummaryReportPanel>},
    {kMissionClassPanel, Make<SPRMissionClassReportPanel>},
    {kLessonReportPanel, Make<SPRLessonReportPanel>},
    {kActivityReportPanel, Make<SPRActivityReportPanel>},
    {kMaintenancePanel, Make<SPRMaintenancePanel>},
    {kErrorReportPanel, Make<SPRErrorReportPanel>},
    {kDeletionPanel, Make<SPRDeletionPanel>},
    {kImportExportPanel, Make<SImportExportStudentDataPanel>},
};

}  // namespace

std::unique_ptr<SGenericTOPanel> MakeTOPanel(int id, SOrbTeacherOptionDlgScreen& dialog) {
  for (const auto& panel : kPanels) {
    if (panel.id == id) return panel.make(dialog);
  }
  return nullptr;
}
