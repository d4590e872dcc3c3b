#include "app/reports/panels/lesson_report_panel.h"

#include "app/reports/panels/error_report_panel.h"
#include "app/reports/texts.h"
#include "app/teacher/teacher_option_dlg_screen.h"
#include "framework/controls/boxes/message_boxes.h"

namespace {

const STableReport kReport = {.kind = ReportKind::kLesson,
                              .popupsTop = 74,
                              .table = {14, 110, 613, 365},
                              .title = text::kLessonReportButton,
                              .name = text::kLessonReport,
                              .fileName = text::kLessonReportFile,
                              .exported = text::kLessonReportExported};

constexpr uint16_t kDetails = 110;

}  // namespace

SPRLessonReportPanel::SPRLessonReportPanel(SOrbTeacherOptionDlgScreen& dialog)
    : STableReportPanel(dialog, kReport) {}

void SPRLessonReportPanel::LayoutControls() {
  AddButtons({GetPrintButton(), {details_, kDetails, text::kMoreDetailsButton}, GetExportButton()});
}

void SPRLessonReportPanel::UpdateButtons() {
  STableReportPanel::UpdateButtons();
  details_.SetEnabled(!GetRows().empty());
}

bool SPRLessonReportPanel::HandleCommand(uint16_t id, uint16_t code) {
  if (id != kDetails || code != kNotifyActivated) return STableReportPanel::HandleCommand(id, code);
  ShowErrors();
  return true;
}

void SPRLessonReportPanel::ShowErrors() {
  const SixStringRecord* row = GetSelectedRow();
  auto* errors = static_cast<SPRErrorReportPanel*>(Dialog().GetPanel(kErrorReportPanel));
  if (!row || !errors) {
    AnnounceMessageByID(text::kSelectRecordFirst);
    return;
  }
  errors->SetRecord(GetClassText(), GetReportName(*row), row->mission, row->errorId);
  Dialog().ShowPanel(kErrorReportPanel);
}
