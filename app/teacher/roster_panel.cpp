#include "app/teacher/roster_panel.h"

#include <algorithm>
#include <functional>

#include "app/shell/tpw_app.h"
#include "app/teacher/roster_dialogs.h"
#include "app/teacher/roster_lists.h"
#include "app/teacher/selection_options.h"
#include "app/teacher/teacher_option_dlg_screen.h"
#include "app/teacher/texts.h"
#include "framework/platform/events/key_codes.h"
#include "host/base/drafts.h"
#include "host/desktop/desktop.h"
#include "maker/application/password_dialog.h"
#include "maker/application/texts.h"
#include "maker/people/option_changes.h"
#include "maker/people/texts.h"
#include "maker/people/user_files.h"

namespace {

SUserStore& Store() { return STPWApp::Get().GetStore(); }

SString Fill(STextId textId, const SString& value) { return SString().FormatArgs(textId, value); }
SString Fill(STextId textId, size_t number) { return Fill(textId, std::to_string(number)); }

bool Confirm(const SString& question) {
  return MessageBoxText(question, MsgBtnsYesNoDefNo, kQuestionIcon) == kMsgYes;
}

// The first text names the only one, the other one says how many there are.
bool ConfirmFor(const SLoginList& students, STextId oneText, STextId severalText) {
  return Confirm(students.size() == 1 ? Fill(oneText, FormatRosterName(students.front()))
                                      : Fill(severalText, students.size()));
}

// By his name, which nobody else in the list has.
int FindRow(const SLoginList& names, const SLoginNameObj& person) {
  const SLoginNameObj* place = FindByName(names, person.firstName, person.lastName);
  return place ? static_cast<int>(place - names.data()) : -1;
}

// Does something for one after the other, until that answers false, and shows how far it is. Keys
// and clicks that come meanwhile do nothing: they were meant for the lists as they were before.
void ForEach(const SLoginList& people, STextId work,
             const std::function<bool(const SLoginNameObj&)>& act) {
  SDatabaseHost& host = STPWApp::Get().GetDatabase().GetHost();
  const SBusyCursor busy(host);
  for (size_t i = 0; i < people.size(); ++i) {
    host.ShowProgress(Fill(work, FormatRosterName(people[i])), i, people.size());
    if (!act(people[i])) break;
  }
  host::Desktop::Current().DropPresses();
}

// Somebody else of that name, which would mix up their results.
bool IsNameTaken(const SLoginList& names, const SString& first, const SString& last,
                 const SLoginNameObj* except = nullptr) {
  const SLoginNameObj* namesake = FindByName(names, first, last);
  return namesake && !(except && namesake->IsSameAs(*except));
}

}  // namespace

// --- Layout

struct SRosterPanel::Button {
  STextId textId;
  SRect rect;
  void (SRosterPanel::*action)();
};

// In the order of ControlId.
const SRosterPanel::Button SRosterPanel::kButtons[kButtonCount] = {
    {text::kNewClassButton, {27, 300, 213, 325}, &SRosterPanel::AddClass},
    {text::kRenameClassButton, {27, 329, 213, 354}, &SRosterPanel::RenameClass},
    {text::kDeleteClassButton, {27, 358, 213, 383}, &SRosterPanel::DeleteClass},
    {text::kAddStudentsButton, {450, 78, 613, 103}, &SRosterPanel::AddStudents},
    {text::kRenameStudentButton, {450, 109, 613, 134}, &SRosterPanel::RenameStudent},
    {text::kMoveToClassButton, {450, 140, 613, 165}, &SRosterPanel::MoveStudents},
    {text::kDeleteStudentsButton, {450, 171, 613, 196}, &SRosterPanel::DeleteStudents},
    {text::kShowPasswordButton, {450, 220, 613, 245}, &SRosterPanel::ShowPassword},
    {text::kChangePasswordButton, {450, 251, 613, 276}, &SRosterPanel::ChangePassword},
    {text::kClearPasswordButton, {450, 282, 613, 307}, &SRosterPanel::ClearPasswords},
    {text::kCleanUpFilesButton, {450, 358, 613, 383}, &SRosterPanel::CleanUpFiles},
};

SString SRosterPanel::GetTitle() const { return text::kClassesAndStudents; }

void SRosterPanel::Layout() {
  LayoutColumn(classes_, kClassList, {15, 50, 225, 392}, 170, 292);
  for (uint16_t id = kAddClass; id < kControlCount; ++id) {
    if (id == kAddStudents) {
      LayoutColumn(students_, kStudentList, {235, 50, 625, 392}, 178, 383);
      students_.list.SetMultiSelect(true);
    }
    const Button& button = kButtons[id - kAddClass];
    ButtonOf(id).Create(button.textId, button.rect, Dialog().GetPopupFont());
    AddControl(ButtonOf(id), id);
  }
}

void SRosterPanel::LayoutColumn(Column& column, uint16_t id, const SRect& box, int32_t listWidth,
                                int32_t listBottom) {
  constexpr int32_t kMargin = 12, kCaption = 28, kRowHeight = 20;
  const int32_t left = box.left + kMargin, top = box.top + kCaption, right = left + listWidth;
  column.box.Create("", HAlign::kLeft, box, Dialog().GetCaptionFont());
  column.list.SetBoundsAndFont({left, top, right, listBottom}, Dialog().GetFont());
  column.list.SetFixedRowHeight(kRowHeight);
  JoinScrollBar(column.list, column.bar);
  AddObject(column.box);
  AddObject(column.bar);
  AddControl(column.list, id);
}

int SRosterPanel::List::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  constexpr uint8_t kKeyF2 = kKeyF1 + 1;
  const uint16_t wish = code == kKeyDelete   ? kNotifyDelete
                        : code == kKeyInsert ? kNotifyInsert
                        : code == kKeyF2     ? kNotifyRename
                                             : 0;
  if (!wish) return SBoxList::HandleKey(code, event, ch);
  PostNotify(wish);
  return kKeyHandled;
}

// --- What is listed

void SRosterPanel::Show() {
  Refresh();
  SGenericTOPanel::Show();
  classes_.list.TakeFocus();
}

void SRosterPanel::Refresh() {
  SLoginNameObj selected;
  if (const SLoginNameObj* classLogin = GetClass()) selected = *classLogin;
  ReadClasses(selected);
}

const SLoginNameObj* SRosterPanel::GetClass() const {
  const int32_t row = classes_.list.GetValue();
  return row < 0 ? nullptr : &classes_.names[row];
}

const SLoginNameObj* SRosterPanel::GetStudent() const {
  const std::vector<int> rows = students_.list.GetSelectedRows();
  return rows.empty() ? nullptr : &students_.names[rows.front()];
}

SLoginList SRosterPanel::GetSelectedStudents() const {
  SLoginList selected;
  for (const int row : students_.list.GetSelectedRows()) selected.push_back(students_.names[row]);
  return selected;
}

SLoginNameObj SRosterPanel::GetNeighbour(const Column& column) {
  const std::vector<int> rows = column.list.GetSelectedRows();
  if (rows.empty()) return {};
  const size_t after = rows.back() + 1;
  if (after < column.names.size()) return column.names[after];
  return rows.front() > 0 ? column.names[rows.front() - 1] : SLoginNameObj();
}

void SRosterPanel::ReadClasses(const SLoginNameObj& selected) {
  FillRosterList(classes_.list, classes_.names, nullptr);
  classes_.list.SetValue(std::max(FindRow(classes_.names, selected), 0));
  UpdateCaption(classes_, text::kClasses);
  ReadStudents({});
}

void SRosterPanel::ReadStudents(const SLoginList& selected) {
  shownClass_ = classes_.list.GetValue();
  if (const SLoginNameObj* classLogin = GetClass()) {
    FillRosterList(students_.list, students_.names, classLogin);
  } else {
    students_.list.DeleteAllItems();
    students_.names.clear();
  }
  students_.list.SetValue(-1);
  for (const SLoginNameObj& student : selected) {
    const int row = FindRow(students_.names, student);
    if (students_.list.GetValue() < 0) students_.list.SetValue(row);
    students_.list.MarkRow(row);
  }
  UpdateCaption(students_, text::kStudents);
  UpdateButtons();
}

void SRosterPanel::UpdateCaption(Column& column, STextId textId) {
  column.box.SetCaption(
      SString().FormatArgs(text::kCaptionWithCount, textId, std::to_string(column.names.size())),
      HAlign::kLeft);
}

bool SRosterPanel::CatchUp() {
  if (classes_.list.GetValue() != shownClass_) {
    if (!GetClass()) classes_.list.SetValue(0);  // the Up key in the first row
    ReadStudents({});
    return true;
  }
  if (students_.list.GetSelectedRows() == shownStudents_) return false;
  UpdateButtons();
  return true;
}

void SRosterPanel::UpdateButtons() {
  shownStudents_ = students_.list.GetSelectedRows();
  const SLoginNameObj* classLogin = GetClass();
  const int selected = students_.list.GetSelectedCount();
  // A new one would take the place of the last class at once.
  const bool isLastDefault = classes_.names.size() == 1 && students_.names.empty() && classLogin &&
                             IsDefaultClassLogin(*classLogin);
  ButtonOf(kRenameClass).SetEnabled(classLogin);
  ButtonOf(kDeleteClass).SetEnabled(classLogin && !isLastDefault);
  ButtonOf(kAddStudents).SetEnabled(classLogin);
  ButtonOf(kMoveStudents).SetEnabled(selected > 0 && classes_.names.size() > 1);
  for (const uint16_t id : {kDeleteStudents, kClearPasswords, kCleanUp})
    ButtonOf(id).SetEnabled(selected > 0);
  for (const uint16_t id : {kRenameStudent, kShowPassword, kChangePassword}) {
    ButtonOf(id).SetEnabled(selected == 1);
  }
}

// --- Commands

bool SRosterPanel::HandleCommand(uint16_t id, uint16_t code) {
  const bool isClass = id == kClassList;
  if (id >= kAddClass) {
    if (code == kNotifyActivated) Do(id);
    return code == kNotifyActivated;
  }
  switch (code) {
    case kNotifyValueChanged:
      CatchUp();
      return true;
    case List::kNotifyInsert:
      Do(isClass ? kAddClass : kAddStudents);
      return true;
    case kNotifyDoubleClick:
    case List::kNotifyRename:
      Do(isClass ? kRenameClass : kRenameStudent);
      return true;
    case List::kNotifyDelete:
      Do(isClass ? kDeleteClass : kDeleteStudents);
      return true;
    default:
      return false;
  }
}

void SRosterPanel::Do(uint16_t id) {
  const auto action = kButtons[id - kAddClass].action;
  if (ButtonOf(id).IsEnabled()) (this->*action)();
}

void SRosterPanel::AddClass() {
  const auto add = [this](const SString& name, const SString&) {
    if (IsNameTaken(classes_.names, name, "")) {
      MessageBoxOK(Fill(text::kClassExists, name));
      return false;
    }
    SLoginNameObj added;
    if (!Store().AddClass(name, &added)) return false;
    ReadClasses(added);
    return true;
  };
  SAddNameDialog({text::kNewClassTitle, false, false, {}}, add).DoModal();
}

void SRosterPanel::RenameClass() {
  const SLoginNameObj old = *GetClass();
  const auto rename = [&](const SString& name, const SString&) {
    if (IsNameTaken(classes_.names, name, "", &old)) {
      MessageBoxOK(Fill(text::kClassExists, name));
      return false;
    }
    if (!Store().RenameClass(old, nullptr, name)) return false;
    ReadClasses({name, "", old.folderName});
    return true;
  };
  SAddNameDialog({text::kRenameClassTitle, false, false, old}, rename).DoModal();
}

void SRosterPanel::DeleteClass() {
  const SLoginNameObj classLogin = *GetClass();
  const STextId question =
      students_.names.empty() ? text::kAskDeleteEmptyClass : text::kAskDeleteClass;
  if (!Confirm(SString().FormatArgs(question, FormatRosterName(classLogin),
                                    std::to_string(students_.names.size())))) {
    return;
  }
  const SLoginNameObj next = GetNeighbour(classes_);
  ForEach({classLogin}, text::kDeleting,
          [](const SLoginNameObj& one) { return Store().DeleteClass(one, nullptr); });
  Dialog().GetSelection().FollowDeletion();
  ReadClasses(next);
}

void SRosterPanel::AddStudents() {
  const auto add = [this](const SString& first, const SString& last) {
    if (IsNameTaken(students_.names, first, last)) {
      MessageBoxOK(Fill(text::kStudentExists, FormatRosterName({first, last, ""})));
      return false;
    }
    SLoginNameObj added;
    if (!Store().AddStudent(*GetClass(), first, last, &added)) return false;
    ReadStudents({added});
    return true;
  };
  SAddNameDialog({text::kAddStudentsTitle, true, true, {}}, add).DoModal();
  students_.list.TakeFocus();
}

void SRosterPanel::RenameStudent() {
  const SLoginNameObj old = *GetStudent();
  const auto rename = [&](const SString& first, const SString& last) {
    if (IsNameTaken(students_.names, first, last, &old)) {
      MessageBoxOK(Fill(text::kStudentExists, FormatRosterName({first, last, ""})));
      return false;
    }
    if (!Store().RenameStudent(*GetClass(), old, nullptr, first, last)) return false;
    ReadStudents({{first, last, old.folderName}});
    return true;
  };
  SAddNameDialog({text::kRenameStudentTitle, true, false, old}, rename).DoModal();
}

void SRosterPanel::DeleteStudents() {
  const SLoginNameObj classLogin = *GetClass();
  const SLoginList students = GetSelectedStudents();
  if (!ConfirmFor(students, text::kAskDeleteStudent, text::kAskDeleteStudents)) return;
  const SLoginNameObj next = GetNeighbour(students_);
  ForEach(students, text::kDeleting, [&](const SLoginNameObj& student) {
    bool cancelled = false;
    Store().DeleteStudent(classLogin, student, nullptr, &cancelled);
    return !cancelled;
  });
  Dialog().GetSelection().FollowDeletion();
  ReadStudents({next});
}

// --- Moving

void SRosterPanel::MoveStudents() {
  const SLoginNameObj from = *GetClass();
  const SLoginList students = GetSelectedStudents();
  SLoginList others = classes_.names;
  std::erase_if(others, [&](const SLoginNameObj& other) { return other.IsSameAs(from); });
  const SLoginNameObj* to = ChooseClass(text::kMoveToWhichClass, others);
  if (!to) return;

  const SLoginList there = ReadRoster(to);
  const size_t limit = Store().GetSettings().maxStudents;
  const size_t room = limit > there.size() ? limit - there.size() : 0;
  if (room < students.size()) {
    MessageBoxOK(room == 0   ? SString().Format(text::kClassFull, text::kWordStudent)
                 : room == 1 ? SString(text::kRoomForOneStudent)
                             : Fill(text::kRoomForSomeStudents, room));
    return;
  }
  SString notMoved;
  SLoginList moving;
  SMovedStudents sentBack;
  ForEach(students, text::kLookingUp, [&](const SLoginNameObj& student) {
    if (IsNameTaken(there, student.firstName, student.lastName)) {
      notMoved += "\n" + FormatRosterName(student);
      return true;
    }
    moving.push_back(student);
    const SMissionMove move = FindMissionMove(Store(), from, *to, student);
    if (move.IsBack()) sentBack.Add(student, move.to);
    return true;
  });
  if (!ConfirmMoves({.back = sentBack, .ahead = {}})) return;

  bool hasOptions = true;
  SLoginList moved;
  ForEach(moving, text::kMoving, [&](const SLoginNameObj& student) {
    if (!MoveStudentWithOptions(Store(), from, *to, student, &hasOptions)) return false;
    moved.push_back(student);
    return true;
  });
  if (!moved.empty()) {
    ReadClasses(*to);
    ReadStudents(moved);
    Dialog().GetSelection().FollowMove(from, moved, *to, students_.names);
  }
  if (!notMoved.IsEmpty()) MessageBoxOK(SString(text::kNamesakesNotMoved) + notMoved);
  if (!hasOptions) MessageBoxOKByID(text::kOptionsOfMovedNotSaved);
}

// --- Passwords and files

void SRosterPanel::ShowPassword() {
  const SLoginNameObj student = *GetStudent();
  const SString name = FormatRosterName(student);
  const SPasswordStore store = SPasswordStore::ForStudent(Store(), *GetClass(), student);
  if (store.GetState() == SPasswordState::kNotSet) {
    MessageBoxOK(name + " " + SString(text::kHasNoPassword));
    return;
  }
  SString password;
  if (!store.Load(&password)) return;
  MessageBoxOK(SString(text::kPasswordOfStudent) + " " + name + "\n" + SString(text::kPasswordIs) +
               " " + password);
}

// Nobody can be asked for a damaged one.
void SRosterPanel::ChangePassword() {
  const SPasswordStore store = SPasswordStore::ForStudent(Store(), *GetClass(), *GetStudent());
  SString old;
  const bool isKnown = UnscramblePassword(store.ReadText(), &old);
  SOrbPasswordDialog(isKnown ? SOrbPasswordDialog::kChange : SOrbPasswordDialog::kNew, store)
      .DoModal();
}

void SRosterPanel::ClearPasswords() {
  const SLoginList students = GetSelectedStudents();
  if (!ConfirmFor(students, text::kAskClearPassword, text::kAskClearPasswords)) return;
  ForEach(students, text::kClearingPassword, [&](const SLoginNameObj& student) {
    SPasswordStore store = SPasswordStore::ForStudent(Store(), *GetClass(), student);
    return store.GetState() == SPasswordState::kNotSet || store.Clear();
  });
}

// Journals are what piles up; what a student has reached stays.
void SRosterPanel::CleanUpFiles() {
  const SLoginNameObj classLogin = *GetClass();
  const SLoginList students = GetSelectedStudents();
  if (!ConfirmFor(students, text::kAskDeleteDocumentsOfOne, text::kAskDeleteDocumentsOfSeveral))
    return;
  SStringArray endings;
  endings.SetAtGrow(0, GetFileType(FourCode("JRNL")).GetExtension());
  endings.SetAtGrow(1, host::kDraftEnding);  // with all that was ever on that page
  ForEach(students, text::kCleaningUp, [&](const SLoginNameObj& student) {
    DeleteUserFiles(Store(), &classLogin, &student, endings);
    return true;
  });
}
