#include "app/reports/panels/deletion_panel.h"

#include "app/reports/texts.h"
#include "app/shell/tpw_app.h"
#include "app/teacher/teacher_option_dlg_screen.h"
#include "app/teacher/texts.h"
#include "framework/controls/boxes/message_boxes.h"

namespace {

constexpr uint16_t kDelete = 0;

SProgressDatabase& Database() { return STPWApp::Get().GetDatabase(); }

}  // namespace

void SPRDeletionPanel::SetSelection(const SLoginNameObj& classLogin,
                                    const SResultSelection& selection) {
  class_ = classLogin;
  selection_ = selection;
}

SString SPRDeletionPanel::GetTitle() const {
  return SString().FormatArgs(text::kRecordsToBeDeleted, QuoteLabel(class_.GetDisplayName()));
}

void SPRDeletionPanel::Layout() {
  table_.SetHeaderFont(Dialog().GetPopupFont());
  table_.SetCellFont(Dialog().GetFont());
  table_.Setup({15, 70, 595, 360});
  JoinScrollBar(table_, scrollBar_);
  AddObject(table_);
  AddObject(scrollBar_);
  AddButtons({{delete_, kDelete, text::kDeleteRecordsButton}});
}

void SPRDeletionPanel::Load() {
  const SBusyCursor busy(Database().GetHost());
  reportClass_ = Reports().SelectClassInDatabase(class_, true);
  if (reportClass_) reportClass_ = Reports().SelectStudentsInDatabase(class_, true);
  listed_.clear();
  if (reportClass_) listed_ = Reports().QueryMaintenanceResults(reportClass_, selection_, false);
  table_.SetResults(listed_);
  delete_.SetEnabled(!listed_.empty());
}

bool SPRDeletionPanel::HandleCommand(uint16_t id, uint16_t code) {
  if (id != kDelete || code != kNotifyActivated) return false;
  if (Confirm()) DeleteAll();
  Dialog().GoBack();
  return true;
}

bool SPRDeletionPanel::Confirm() {
  const auto [records, students] = Reports().CountMaintenanceResults(reportClass_, selection_);
  const auto count = [](STextId one, STextId several, int number) {
    return number == 1 ? SString(one) : SString().FormatArgs(several, std::to_string(number));
  };
  const SString question = SString().FormatArgs(
      text::kAskDeleteRecords, count(text::kOneRecord, text::kSeveralRecords, records),
      students == 1 ? GetReportName(listed_.front())
                    : SString().FormatArgs(text::kSeveralStudents, std::to_string(students)),
      class_.GetDisplayName());
  return MessageBoxText(question, MsgBtnsYesNoDefNo, kQuestionIcon) == kMsgYes;
}

void SPRDeletionPanel::DeleteAll() {
  while (!Reports().DeleteResults(reportClass_, selection_)) {
    if (MessageBoxByID(text::kRecordsNotDeletedAskRetry, MsgBtnsYesNoDefYes, kQuestionIcon) !=
        kMsgYes) {
      MessageBoxOKByID(text::kNotAllDeleted);
      return;
    }
  }
  // The records are gone also when the room that they took can't be given back now.
  const SBusyCursor busy(Database().GetHost());
  Database().PackAndReindexDatabase();
}
