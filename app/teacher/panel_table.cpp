#include "app/teacher/panel_table.h"

#include "app/reports/activity_report_panel.h"
#include "app/reports/deletion_panel.h"
#include "app/reports/error_report_panel.h"
#include "app/reports/import_export_panel.h"
#include "app/reports/lesson_report_panel.h"
#include "app/reports/maintenance_panel.h"
#include "app/reports/mission_class_panel.h"
#include "app/reports/mission_summary_panel.h"
#include "app/reports/reports_main_panel.h"
#include "app/teacher/data_folder_panel.h"
#include "app/teacher/main_panel.h"
#include "app/teacher/mission_options_panel.h"
#include "app/teacher/option_page_panel.h"
#include "app/teacher/roster_panel.h"
#include "app/teacher/whom_panel.h"

namespace {

using Maker = std::unique_ptr<SGenericTOPanel> (*)(SOrbTeacherOptionDlgScreen& dialog);

template <class Panel>
std::unique_ptr<SGenericTOPanel> Make(SOrbTeacherOptionDlgScreen& dialog) {
  return std::make_unique<Panel>(dialog);
}

Maker GetMaker(int id) {
  switch (id) {
    case kMainPanel:
      return Make<STOMainPanel>;
    case kRosterPanel:
      return Make<SRosterPanel>;
    case kWhomPanel:
      return Make<SWhomPanel>;
    case kNamesPanel:
      return Make<SOptionPagePanelOf<kNamesPanel>>;
    case kDataFolderPanel:
      return Make<SDataFolderPanel>;
    case kProgramOptionsPanel:
      return Make<SOptionPagePanelOf<kProgramOptionsPanel>>;
    case kLessonOptionsPanel:
      return Make<SOptionPagePanelOf<kLessonOptionsPanel>>;
    case kActivityOptionsPanel:
      return Make<SOptionPagePanelOf<kActivityOptionsPanel>>;
    case kMissionOptionsPanel:
      return Make<SMissionOptionsPanel>;
    case kGoalOptionsPanel:
      return Make<SOptionPagePanelOf<kGoalOptionsPanel>>;
    case kReportsPanel:
      return Make<SPRMainPanel>;
    case kMissionSummaryPanel:
      return Make<SPRMissionSummaryReportPanel>;
    case kMissionClassPanel:
      return Make<SPRMissionClassReportPanel>;
    case kLessonReportPanel:
      return Make<SPRLessonReportPanel>;
    case kActivityReportPanel:
      return Make<SPRActivityReportPanel>;
    case kMaintenancePanel:
      return Make<SPRMaintenancePanel>;
    case kErrorReportPanel:
      return Make<SPRErrorReportPanel>;
    case kDeletionPanel:
      return Make<SPRDeletionPanel>;
    case kImportExportPanel:
      return Make<SImportExportStudentDataPanel>;
    default:
      return nullptr;
  }
}

}  // namespace

bool IsTOPanelReady(int id) { return GetMaker(id); }

std::unique_ptr<SGenericTOPanel> MakeTOPanel(int id, SOrbTeacherOptionDlgScreen& dialog) {
  const Maker make = GetMaker(id);
  return make ? make(dialog) : nullptr;
}
