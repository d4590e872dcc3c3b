#include "app/reports/panels/mission_summary_panel.h"

#include "app/reports/pages/graphs_screen.h"
#include "app/reports/texts.h"
#include "framework/controls/boxes/message_boxes.h"

namespace {

const STableReport kReport = {.kind = ReportKind::kMissionSummary,
                              .popupsTop = 74,
                              .table = {9, 110, 617, 365},
                              .title = text::kMissionSummaryButton,
                              .name = text::kMissionSummaryReport,
                              .fileName = text::kMissionSummaryFile,
                              .exported = text::kMissionSummaryExported};

enum ControlId : uint16_t { kGraphs = 110 };

}  // namespace

SPRMissionSummaryReportPanel::SPRMissionSummaryReportPanel(SOrbTeacherOptionDlgScreen& dialog)
    : STableReportPanel(dialog, kReport) {}

void SPRMissionSummaryReportPanel::LayoutControls() {
  AddButtons({GetPrintButton(), GetExportButton(), {graphs_, kGraphs, text::kGraphsButton}});
}

void SPRMissionSummaryReportPanel::UpdateButtons() {
  STableReportPanel::UpdateButtons();
  graphs_.SetEnabled(!GetRows().empty());
}

bool SPRMissionSummaryReportPanel::HandleCommand(uint16_t id, uint16_t code) {
  if (id != kGraphs) return STableReportPanel::HandleCommand(id, code);
  if (code == kNotifyActivated) ShowGraphs();
  return true;
}

void SPRMissionSummaryReportPanel::ShowGraphs() {
  if (const SLoginNameObj* student = GetSelectedStudent()) {
    RunGraphsDialog(GetReportClass(), *student);
  } else {
    MessageBoxOKByID(text::kSelectStudentForGraphs);
  }
}
