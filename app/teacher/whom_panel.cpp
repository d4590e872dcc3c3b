#include "app/teacher/whom_panel.h"

#include <algorithm>

#include "app/teacher/option_table.h"
#include "app/teacher/roster_lists.h"
#include "app/teacher/texts.h"
#include "maker/application/login_name_item.h"

namespace {

enum ControlId : uint16_t { kClassList, kStudentList, kFirstButton };
constexpr int kPanels[] = {kGoalOptionsPanel, kMissionOptionsPanel, kLessonOptionsPanel,
                           kActivityOptionsPanel, kProgramOptionsPanel};

constexpr int32_t kWhomHeight = 22, kLabelHeight = 20, kListWidth = 180, kBarWidth = 16, kGap = 16;

}  // namespace

SString SWhomPanel::GetTitle() const { return text::kGoalsAndOptionsButton; }

void SWhomPanel::Layout() {
  const SRect area = Dialog().GetPanelArea();
  whom_.Create("", {area.left, area.top, area.right, area.top + kWhomHeight}, whomFont_,
               HAlign::kLeft, VAlign::kMiddle);
  AddObject(whom_);
  LayOutPeople(classes_, kClassList, text::kChooseClasses, area.left);
  LayOutPeople(students_, kStudentList, text::kChooseStudents,
               area.left + kListWidth + kBarWidth + kGap);

  SRect button = students_.list.GetBounds();
  button.left = button.right + kBarWidth + kGap;
  button.right = area.right;
  for (int i = 0; i < kButtonCount; ++i) {
    constexpr int32_t kHeight = 30, kStep = 42;
    const STextId title = kPanels[i] == kMissionOptionsPanel ? text::kMissionOptions
                                                             : GetOptionPage(kPanels[i]).title;
    button.bottom = button.top + kHeight;
    buttons_[i].Create(title, button, Dialog().GetCaptionFont());
    AddControl(buttons_[i], static_cast<uint16_t>(kFirstButton + i));
    button.top += kStep;
  }
}

void SWhomPanel::LayOutPeople(People& people, uint16_t id, STextId labelText, int32_t left) {
  const SRect area = Dialog().GetPanelArea();
  const int32_t top = area.top + kWhomHeight + kLabelHeight + 8, right = left + kListWidth;
  people.label.Create(labelText, {left, top - kLabelHeight, right, top}, Dialog().GetFont(),
                      HAlign::kLeft, VAlign::kTop);
  people.label.ShortcutFromLabel(true);
  people.label.AddLink(LinkEvent::kKeyPressed, &people.list, LinkAction::kFocus);
  people.list.SetBoundsAndFont({left, top, right, area.bottom}, Dialog().GetFont());
  JoinScrollBar(people.list, people.scrollBar);
  AddObject(people.label);
  AddControl(people.list, id);
  AddObject(people.scrollBar);
}

// --- Showing

void SWhomPanel::Show() {
  STOSelection& selection = Dialog().GetSelection();
  Fill(classes_, nullptr, text::kAllClasses, selection.classes);
  selection.classes = TakeMarked(classes_);
  ShowStudents();
  SGenericTOPanel::Show();
  classes_.list.TakeFocus();
}

void SWhomPanel::Fill(People& people, const SLoginNameObj* classLogin, STextId allText,
                      const SLoginList& chosen) {
  people.names = ReadRoster(classLogin);
  people.list.DeleteAllItems();
  people.list.AddItem(std::make_unique<ICtrlLoginNameItem>(SLoginNameObj(), allText));
  for (const SLoginNameObj& name : people.names) {
    people.list.AddItem(std::make_unique<ICtrlLoginNameItem>(name, FormatRosterName(name)));
  }
  std::vector<int> rows;
  for (int row = 1; row <= std::ssize(people.names); ++row) {
    if (FindByFolder(chosen, people.names[row - 1].folderName)) rows.push_back(row);
  }
  if (chosen.empty()) rows = {0};
  if (Dialog().GetSelection().isNobody || rows.size() < chosen.size()) rows.clear();
  for (const int row : rows) people.list.MarkRow(row);
  people.list.GoToRow(rows.empty() ? 0 : rows.front());
}

// The row that was changed last decides whether all are meant, or some.
SLoginList SWhomPanel::TakeMarked(People& people) {
  SBoxCheckList& list = people.list;
  const int changed = list.GetCaretRow();
  if (list.IsRowSelected(0) && changed == 0) {
    list.SelectRow(0, false);
  } else if (list.IsRowSelected(0) && list.GetSelectedCount() > 1) {
    list.SetCaretRow(0);
    list.ToggleCaretRow();
    list.SetCaretRow(changed);
  }
  people.marked = list.GetSelectedRows();
  SLoginList chosen;
  for (const int row : people.marked) {
    if (row > 0) chosen.push_back(people.names[row - 1]);
  }
  Dialog().GetSelection().isNobody = people.marked.empty();
  return chosen;
}

// Students can be chosen within one class.
void SWhomPanel::ShowStudents() {
  STOSelection& selection = Dialog().GetSelection();
  const bool hasClass = selection.classes.size() == 1;
  if (hasClass) {
    Fill(students_, &selection.classes.front(), text::kAllStudents, selection.students);
    selection.students = TakeMarked(students_);
  } else {
    students_.list.DeleteAllItems();
    students_.list.AddItem(
        std::make_unique<ICtrlLoginNameItem>(SLoginNameObj(), text::kChooseOneClass));
    selection.students.clear();
  }
  students_.list.SetEnabled(hasClass);
  ShowWhom();
}

void SWhomPanel::ShowWhom() {
  const STOSelection& selection = Dialog().GetSelection();
  whom_.SetLabel(selection.isNobody
                     ? SString(text::kChooseWhom)
                     : QuoteLabel(SString().FormatArgs(text::kOptionsFor, selection.GetText())));
  for (SBoxButton& button : buttons_) button.SetEnabled(!selection.isNobody);
}

// --- Choosing

bool SWhomPanel::CatchUp() {
  STOSelection& selection = Dialog().GetSelection();
  if (classes_.list.GetSelectedRows() != classes_.marked) {
    selection.classes = TakeMarked(classes_);
    ShowStudents();
    return true;
  }
  if (!students_.list.IsEnabled() || students_.list.GetSelectedRows() == students_.marked) {
    return false;
  }
  selection.students = TakeMarked(students_);
  ShowWhom();
  return true;
}

bool SWhomPanel::HandleCommand(uint16_t id, uint16_t code) {
  if (id >= kFirstButton) {
    return code == kNotifyActivated && Dialog().ShowPanel(kPanels[id - kFirstButton]);
  }
  if (code == kNotifyValueChanged) CatchUp();
  return code == kNotifyValueChanged;
}
