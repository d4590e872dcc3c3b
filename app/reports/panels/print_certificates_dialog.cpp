#include "app/reports/panels/print_certificates_dialog.h"

#include <memory>

#include "app/printing/student_print_jobs.h"
#include "app/reports/report_columns.h"
#include "app/reports/texts.h"
#include "app/shell/box_screen.h"
#include "app/teacher/roster_lists.h"
#include "app/teacher/texts.h"
#include "framework/platform/events/key_codes.h"

namespace {

constexpr SSize kScreenSize{375, 340};

class SPrintCertificatesTODlgScreen : public SBoxScreen {
 public:
  SPrintCertificatesTODlgScreen(SScreenContainer* dialog, const SLoginList& students,
                                const SString& className);

  void Opened() override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

 private:
  enum ControlId : uint16_t { kSelectAll = 1, kPrint, kCancel };

  void SelectAll();
  void PrintCertificates();

  const SLoginList& students_;
  const SProductFont titleFont_{18}, captionFont_{16}, listFont_{14, 0};
  STextSob title_;
  STOGroupBox group_;
  SBoxCheckList list_;
  SBoxScrollBar scrollBar_;
  SBoxButton selectAll_, print_, cancel_;
};

SPrintCertificatesTODlgScreen::SPrintCertificatesTODlgScreen(SScreenContainer* dialog,
                                                             const SLoginList& students,
                                                             const SString& className)
    : SBoxScreen(dialog, kScreenSize), students_(students) {
  title_.Setup({kScreenSize.cx / 2, 50}, text::kPrintCertificates, titleFont_, box_look::kText,
               HAlign::kCenter, VAlign::kMiddle);
  constexpr int32_t kCaptionWidth = 246;
  SString caption = WithLabel(text::kClass, className);
  FitText(caption, captionFont_, kCaptionWidth);
  group_.Create(QuoteLabel(caption), HAlign::kLeft, {49, 70, 315, 265}, captionFont_);
  list_.SetBoundsAndFont({59, 95, 289, 255}, listFont_);
  for (const SLoginNameObj& student : students) {
    list_.AddItem(std::make_unique<ICtrlStrListItem>(FormatRosterName(student)));
  }
  JoinScrollBar(list_, scrollBar_);
  for (SSob* object : std::initializer_list<SSob*>{&title_, &group_, &list_, &scrollBar_}) {
    object->SetContainer(GetContainer());
  }
  AddButton(selectAll_, kSelectAll, text::kSelectAllButton, {60, 275, 148, 300});
  AddButton(print_, kPrint, text::kPrintButton, {168, 275, 224, 300});
  AddButton(cancel_, kCancel, text::kCancelCertificates, {244, 275, 315, 300}, kKeyEscape);
}

void SPrintCertificatesTODlgScreen::Opened() { print_.TakeFocus(); }

bool SPrintCertificatesTODlgScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated) return false;
  if (id == kSelectAll) SelectAll();
  if (id == kPrint) PrintCertificates();
  if (id == kCancel) GetHost()->EndModal(kMsgCancel);
  return true;
}

void SPrintCertificatesTODlgScreen::SelectAll() {
  for (int row = 0; row < list_.GetItemCount(); ++row) list_.MarkRow(row);
  list_.Invalidate();
}

void SPrintCertificatesTODlgScreen::PrintCertificates() {
  std::vector<SString> names;
  for (const int row : list_.GetSelectedRows()) names.push_back(students_[row].GetDisplayName());
  if (names.empty()) {
    AnnounceMessageByID(text::kSelectStudentFirst);
    return;
  }
  SPrintFinalCertificate(names).Print();
}

}  // namespace

SPrintCertificatesTODlg::SPrintCertificatesTODlg(const SLoginList& students,
                                                 const SString& className) {
  StartScreen(std::make_unique<SPrintCertificatesTODlgScreen>(this, students, className));
}
