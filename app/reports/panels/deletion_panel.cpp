#include "app/reports/panels/deletion_panel.h"

#include "app/shell/tpw_app.h"
#include "app/teacher/teacher_option_dlg_screen.h"
#include "framework/controls/boxes/message_boxes.h"

namespace {

constexpr int kTitleText = 21560, kDeleteText = 21561, kConfirmText = 21562, kRetryText = 21563,
              kNotAllDeletedText = 21564, kInUseText = 21565;

constexpr uint16_t kDelete = 0;

SProgressDatabase& Database() { return STPWApp::Get().GetDatabase(); }

}  // namespace

void SPRDeletionPanel::SetSelection(const SLoginNameObj& classLogin,
                                    const SResultSelection& selection) {
  class_ = classLogin;
  selection_ = selection;
}

SString SPRDeletionPanel::GetTitle() const {
  return SString().FormatArgs(SString::FromTable(kTitleText), class_.GetDisplayName());
}

void SPRDeletionPanel::Layout() {
  table_.SetHeaderFont(Dialog().GetPopupFont());
  table_.SetCellFont(Dialog().GetFont());
  table_.Setup({15, 70, 595, 360});
  JoinScrollBar(table_, scrollBar_);
  AddObject(table_);
  AddObject(scrollBar_);
  AddButtons({{delete_, kDelete, kDeleteText}});
}

void SPRDeletionPanel::Load() {
  const SBusyCursor busy(Database().GetHost());
  Reports().SetSelection({class_, std::nullopt});
  SReportRows rows;
  if (Reports().SelectClassInDatabase(true) && Reports().SelectStudentsInDatabase(true)) {
    rows = Reports().QueryMaintenanceResults(selection_, false);
    SortReportRows(rows, ReportKind::kRecordSelection, 0);
  }
  table_.SetResults(rows);
  delete_.SetEnabled(!rows.empty());
}

bool SPRDeletionPanel::HandleCommand(uint16_t id, uint16_t code) {
  if (id != kDelete || code != kNotifyActivated) return false;
  if (MessageBoxByID(kConfirmText, MsgBtnsYesNoDefNo, kQuestionIcon) == kMsgYes) DeleteAll();
  Dialog().GoBack();
  return true;
}

// More may match than is listed at once.
void SPRDeletionPanel::DeleteAll() {
  const SBusyCursor busy(Database().GetHost());
  while (DeleteListed() && !Reports().QueryMaintenanceResults(selection_, true).empty()) continue;
}

bool SPRDeletionPanel::DeleteListed() {
  // On computers that share the database nobody else may use it meanwhile.
  const bool isShared = Database().GetStore().GetSettings().IsShared();
  if (isShared && !Database().ReopenAllQueries(true, true)) {
    AnnounceMessageByID(kInUseText);
    return false;
  }
  bool isDone = false;
  while (!(isDone = Reports().DeleteSelectedResults(false))) {
    if (MessageBoxByID(kRetryText, MsgBtnsYesNoDefYes, kQuestionIcon) != kMsgYes) {
      MessageBoxOKByID(kNotAllDeletedText);
      break;
    }
  }
  if (isShared) Database().ReopenAllQueries(false, true);
  return isDone;
}
