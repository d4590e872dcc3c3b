#include "app/reports/panels/mission_summary_panel.h"

#include "app/reports/pages/graphs_screen.h"
#include "framework/controls/boxes/message_boxes.h"

namespace {

const STableReport kReport = {.kind = ReportKind::kMissionSummary,
                              .table = {15, 110, 625, 365},
                              .title = 20897,
                              .name = 21012,
                              .fileName = 21027,
                              .exported = 21032};

constexpr int kGraphsText = 20975;
constexpr int kSelectStudentText = 20976;

enum ControlId : uint16_t { kGraphs = 110 };

}  // namespace

SPRMissionSummaryReportPanel::SPRMissionSummaryReportPanel(SOrbTeacherOptionDlgScreen& dialog)
    : STableReportPanel(dialog, kReport) {}

void SPRMissionSummaryReportPanel::LayoutControls() {
  AddButtons({GetPrintButton(), GetExportButton(), {graphs_, kGraphs, kGraphsText}});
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
    MessageBoxOKByID(kSelectStudentText);
  }
}
