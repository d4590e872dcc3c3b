#include "app/reports/panels/maintenance_panel.h"

#include "app/reports/panels/deletion_panel.h"
#include "app/reports/texts.h"
#include "app/shell/texts.h"
#include "app/shell/tpw_app.h"
#include "app/teacher/roster_lists.h"
#include "app/teacher/teacher_option_dlg_screen.h"
#include "app/teacher/texts.h"
#include "engines/tables/column.h"

namespace {

enum ControlId : uint16_t { kShowSelection, kOptimize, kClass, kStudent, kDate, kMission, kField };

constexpr int32_t kRowHeight = 25;

}  // namespace

SString SPRMaintenancePanel::GetTitle() const { return text::kMaintenanceButton; }

void SPRMaintenancePanel::Layout() {
  box_.Create(text::kDeleteProgressRecords, HAlign::kLeft, {40, 80, 600, 362},
              Dialog().GetCaptionFont());
  AddObject(box_);
  AddPopup(classPopup_, kClass, text::kClass, 115, 470);
  AddPopup(studentPopup_, kStudent, text::kStudent, 165, 470);

  AddRange(missions_, kMission, text::kMissionNumberPrefix, 215, 33);
  missions_.popup.AddItem(text::kBetween);
  for (SBoxEditText* field : {&missions_.first, &missions_.last}) {
    field->SetCharFilter(ICtrlEditText::kDigits);
    field->SetMaxLength(2);
  }
  AddRange(dates_, kDate, text::kDate, 265, 100);
  for (const STextId item : {text::kOnOrBefore, text::kOnOrAfter, text::kBetween}) {
    dates_.popup.AddItem(item);
  }
  SRect below = dates_.first.GetBounds();
  below.Offset(0, kRowHeight);
  dateOrder_.Create(text::kMonthDayYear, below, Dialog().GetPopupFont(), HAlign::kLeft,
                    VAlign::kMiddle);
  AddObject(dateOrder_);
  ShowFields();

  showSelection_.Create(text::kShowSelectionButton, {250, 315, 390, 341}, Dialog().GetFont());
  AddControl(showSelection_, kShowSelection);
  const SRect row = Dialog().GetRightButtonRect();
  optimize_.Create(text::kOptimizeButton, {row.left - 170, row.top, row.left - 10, row.bottom},
                   Dialog().GetFont());
  AddControl(optimize_, kOptimize);
}

// The boxes stand below each other, the titles to the left of them.
void SPRMaintenancePanel::AddPopup(STPWTOPopup& popup, uint16_t id, STextId title, int32_t top,
                                   int32_t right) {
  constexpr int32_t kTitlesRight = 170;
  const SString text = SString(title) + ":";
  const int32_t left = kTitlesRight - GetTextWidth(Dialog().GetPopupFont(), text.view());
  popup.Create(text, {left, top, right, top + kRowHeight}, Dialog().GetPopupFont());
  AddControl(popup, id);
}

void SPRMaintenancePanel::AddRange(Range& range, uint16_t id, STextId title, int32_t top,
                                   int32_t fieldWidth) {
  AddPopup(range.popup, id, title, top, 305);
  range.popup.AddItem(text::kAll);
  int32_t left = 320;
  const auto place = [&](int32_t width) {
    const SRect rect(left, top, left + width, top + kRowHeight);
    left = rect.right + 10;
    return rect;
  };
  range.first.Create("", HAlign::kLeft, place(fieldWidth), Dialog().GetFont());
  range.between.Create(text::kAnd, place(35), Dialog().GetFont(), HAlign::kCenter, VAlign::kMiddle);
  range.last.Create("", HAlign::kLeft, place(fieldWidth), Dialog().GetFont());
  AddControl(range.first, kField);
  AddObject(range.between);
  AddControl(range.last, kField);
}

// Only what counts: a date that stands there while "All" is chosen would seem to spare the others.
void SPRMaintenancePanel::ShowFields() {
  const auto show = [](Range& range, bool first, bool last) {
    range.first.SetVisible(first);
    range.between.SetVisible(last);
    range.last.SetVisible(last);
  };
  const bool hasMissions = missions_.popup.GetValue() > 0;
  show(missions_, hasMissions, hasMissions);
  const auto dates = static_cast<SDateRange>(dates_.popup.GetValue());
  show(dates_, dates != SDateRange::kAny, dates == SDateRange::kBetween);
  dateOrder_.SetVisible(dates != SDateRange::kAny);
}

bool SPRMaintenancePanel::Prepare() {
  classPopup_.Fill();
  FillStudents();
  missions_.popup.SetValue(0);
  dates_.popup.SetValue(0);
  ShowFields();
  return true;
}

void SPRMaintenancePanel::Show() {
  SGenericTOPanel::Show();
  showSelection_.TakeFocus();
}

void SPRMaintenancePanel::FillStudents() {
  shownClass_ = classPopup_.GetValue();
  const SLoginNameObj* classLogin = classPopup_.GetClass();
  if (classLogin) FillRosterPopup(studentPopup_, students_, classLogin, text::kAll);
  studentPopup_.SetEnabled(classLogin);
  showSelection_.SetEnabled(classLogin);
}

bool SPRMaintenancePanel::CatchUp() {
  if (classPopup_.GetValue() == shownClass_) return false;
  FillStudents();
  return true;
}

bool SPRMaintenancePanel::HandleCommand(uint16_t id, uint16_t code) {
  if (id == kShowSelection && code == kNotifyActivated) {
    ShowSelection();
  } else if (id == kOptimize && code == kNotifyActivated) {
    STPWApp::Get().GetDatabase().OptimizeDatabase();
  } else if (id == kClass && code == kNotifyValueChanged) {
    FillStudents();
  } else if ((id == kMission || id == kDate) && code == kNotifyValueChanged) {
    ShowFields();
  } else {
    return false;
  }
  return true;
}

SResultSelection SPRMaintenancePanel::GetSelection() const {
  SResultSelection selection;
  if (const int32_t student = studentPopup_.GetValue(); student > 0) {
    selection.student = students_[student - 1];
  }
  if (missions_.popup.GetValue() > 0) {
    selection.firstMission = missions_.first.GetValue();
    selection.lastMission = missions_.last.GetValue();
  }
  selection.dates = static_cast<SDateRange>(dates_.popup.GetValue());
  selection.firstDate = dates_.first.GetText();
  selection.lastDate = dates_.last.GetText();
  return selection;
}

bool SPRMaintenancePanel::CheckDates() {
  for (SBoxEditText* field : {&dates_.first, &dates_.last}) {
    if (!field->IsVisible() || tables::ToDay(ToDbDate(field->GetText())) != 0) continue;
    MessageBoxOKByID(text::kTypeWholeDate);
    field->TakeFocus();
    field->SelectAll();
    return false;
  }
  return true;
}

void SPRMaintenancePanel::ShowSelection() {
  if (!CheckDates()) return;
  auto& deletion = static_cast<SPRDeletionPanel&>(*Dialog().GetPanel(kDeletionPanel));
  deletion.SetSelection(*classPopup_.GetClass(), GetSelection());
  Dialog().ShowPanel(kDeletionPanel);
}
