// What the log-on page does, from the first click until a student's game is open.
#include <algorithm>
#include <vector>

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/controls/on_screen/sob_buttons.h"
#include "framework/controls/on_screen/sob_edit_text.h"
#include "framework/controls/on_screen/sob_list.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/events/key_codes.h"
#include "maker/application/box_fields.h"
#include "maker/application/login_name_item.h"
#include "maker/application/login_screen.h"
#include "maker/application/orb_app.h"
#include "maker/application/password_dialog.h"
#include "maker/application/texts.h"
#include "maker/people/options_files.h"
#include "maker/people/user_files.h"

namespace {

// Null for a row that isn't there.
const SLoginNameObj* GetPerson(const SSobCtrlList& list, int row) {
  const auto* item = static_cast<ICtrlLoginNameItem*>(list.GetItem(row));
  return item ? &item->GetLogin() : nullptr;
}

const SLoginNameObj* GetSelected(const SSobCtrlList* list) {
  return list ? GetPerson(*list, list->GetValue()) : nullptr;
}

SString GetTypedName(const SSobCtrlEditText* field) {
  return field ? TurnName(field->GetText()) : SString();
}

void GoToEnd(SSobCtrlEditText& field) {
  field.TakeFocus();
  field.SetSelection(field.GetTextLength(), field.GetTextLength());
}

// Asks with No as the default, which is the answer of whoever doesn't read the question.
bool Ask(const SString& question) {
  return MessageBoxText(question, MsgBtnsYesNoDefNo, kQuestionIcon) == kMsgYes;
}

bool IsDeleting(char ch) { return ch == '\b' || ch == kCharDelete; }

void Fill(SSobCtrlList& list, const SLoginList& people) {
  list.GetContainer()->BeginChange();  // the scroll bar follows every row
  list.DeleteAllItems();
  list.SetSorted(false);  // sorting once is quicker than finding a place for each
  for (const SLoginNameObj& person : people) {
    list.AddItem(
        std::make_unique<ICtrlLoginNameItem>(person, SOrbApp::Get().FormatDisplayName(person)));
  }
  list.SetSorted(true);
  list.GetContainer()->EndChange();
}

}  // namespace

// --- The lists

void SOrbLoginScreen::FillClassList() { Fill(*classList_, app_.GetLoginLists().classes); }

// Tab passes an empty list: the first child of a class goes on to the field for the name.
void SOrbLoginScreen::FillStudentList() {
  Fill(*studentList_, app_.GetLoginLists().students);
  studentList_->SetAcceptsFocus(studentList_->GetItemCount() > 0 || !firstNameField_);
}

bool SOrbLoginScreen::IsClassMissing() const {
  return classList_ && !GetSelected(classList_.get());
}

void SOrbLoginScreen::ReloadStudents() {
  if (IsClassMissing()) {
    app_.GetLoginLists().students.clear();
  } else {
    app_.GetLoginLists().LoadStudentList(app_.GetStore(), app_.GetLogin().classLogin);
  }
  FillStudentList();
}

// A single field takes both names of a student who has two.
void SOrbLoginScreen::SetNames(const SString& first, const SString& last) {
  rowName_ = SString();
  typesLastName_ = false;
  isTried_ = {};
  if (firstNameField_) {
    firstNameField_->SetText(lastNameField_ ? first : FormatPersonName(first, last));
  }
  if (lastNameField_) lastNameField_->SetText(last);
}

SString SOrbLoginScreen::GetNameInFields() const {
  return FormatPersonName(GetTypedName(firstNameField_.get()), GetTypedName(lastNameField_.get()));
}

// The names of a row that was chosen go when something else is; typed ones stay.
void SOrbLoginScreen::DropNamesOfRow() {
  if (!rowName_.IsEmpty() && GetNameInFields() == rowName_) SetNames("", "");
}

// The next one at the keyboard may be somebody else.
void SOrbLoginScreen::ForgetStudent() {
  studentList_->SelectRow(-1, false);
  SetNames("", "");
}

void SOrbLoginScreen::ClassSelected() {
  DropNamesOfRow();
  searchedName_ = SString();
  // Who was told to type his whole name begins it anew in another class.
  if (!std::exchange(toldName_, SString()).IsEmpty()) isTried_.fill(true);
  if (const SLoginNameObj* chosen = GetSelected(classList_.get())) {
    app_.GetLogin().classLogin = *chosen;
  }
  ReloadStudents();
}

void SOrbLoginScreen::StudentSelected() {
  searchedName_ = SString();
  if (const SLoginNameObj* student = GetSelected(studentList_.get())) {
    SetNames(student->firstName, student->lastName);
    rowName_ = GetNameInFields();
  }
}

// --- Who is it?

bool SOrbLoginScreen::LogOn(const SLoginNameObj& student) {
  if (!app_.TryLockStudentFolder(student)) return false;
  app_.GetLogin().studentLogin = student;
  return true;
}

bool SOrbLoginScreen::ChooseStudent() {
  GetLogOnButtons().front()->MakeDefault();
  if (IsClassMissing()) {
    ShowHint(true);
    return false;
  }
  const SLoginList& students = app_.GetLoginLists().students;
  const SString told = std::exchange(toldName_, SString());
  // Whoever goes to the fields takes the selection away, but not what the row has put there.
  const SLoginNameObj* chosen = GetSelected(studentList_.get());
  if (GetNameInFields() != rowName_) CompleteName(told);
  const SString first = GetTypedName(firstNameField_.get());
  const SString last = GetTypedName(lastNameField_.get());
  if (!chosen && GetNameInFields() == rowName_) chosen = FindByName(students, first, last);
  if (!chosen && !first.IsEmpty()) {
    const STypedName typed = FindByTypedName(students, first, last);
    chosen = typed.person;
    if (typed.isShared) {
      // Whoever stays with it has no other name.
      if (MakeTypedKey(first, last) != MakeTypedKey(told)) {
        AnnounceMessageByID(text::kLastNameNeeded);
        toldName_ = GetNameInFields();
        typesLastName_ = lastNameField_ != nullptr;
        EndName();
        GoToNameField();
        return false;
      }
      const SLoginNameObj& classLogin = app_.GetLogin().classLogin;
      if (chosen && !AskWhetherListed(*chosen, classLogin)) return false;
      if (!chosen && typed.longer && AskWhetherListed(*typed.longer, classLogin))
        chosen = typed.longer;
    }
    if (!chosen && ChangeToOwnClass(first, last)) return ChooseStudent();
    if (!chosen) chosen = FindWithFewerNames(GetNameInFields());
    if (!chosen) return AddTypedStudent(first, last);
  }
  if (!chosen) {
    ShowHint(true);
    return false;
  }
  SLoginNameObj student = *chosen;
  SUserStore& store = app_.GetStore();
  const SLoginNameObj& classLogin = app_.GetLogin().classLogin;
  const bool hasFolder = store.GetUserFolder(&classLogin, &student).Exists();
  if (!hasFolder && !store.AddStudent(classLogin, student.firstName, student.lastName, &student)) {
    ReloadStudents();
    AnnounceMessageByID(text::kStudentListReloaded);
    return false;
  }
  return LogOn(student);
}

// Whoever has clicked the wrong class, or was there before the teacher made any, is listed in
// another one. Where only one child has his name he is asked whether he is that one, and with a yes
// that class is chosen. A first name alone says too little for that.
bool SOrbLoginScreen::ChangeToOwnClass(const SString& first, const SString& last) {
  if (GetNameInFields().Find(' ') < 0) return false;
  int own = -1;
  SLoginNameObj student;
  for (int row = 0; classList_ && row < classList_->GetItemCount(); ++row) {
    if (row == classList_->GetValue()) continue;
    const auto roll = app_.GetStore().ReadStudentRoll(*GetPerson(*classList_, row));
    if (!roll) continue;
    const STypedName typed = FindByTypedName(roll->people, first, last);
    if (!typed.person) continue;
    if (typed.isShared || own >= 0) return false;
    own = row;
    student = *typed.person;
  }
  if (own < 0 || !AskWhetherListed(student, *GetPerson(*classList_, own))) return false;
  classList_->SelectRow(own, true);
  ClassSelected();
  return true;
}

// Whoever was there before the teacher asked for last names is listed without one. Null unless he
// says that he is that one.
const SLoginNameObj* SOrbLoginScreen::FindWithFewerNames(SString name) const {
  const SLoginNameObj* listed = nullptr;
  for (int blank = name.ReverseFind(' '); !listed && blank > 0; blank = name.ReverseFind(' ')) {
    name = name.Left(blank);
    listed = FindByTypedName(app_.GetLoginLists().students, name).person;
  }
  return listed && AskWhetherListed(*listed, app_.GetLogin().classLogin) ? listed : nullptr;
}

// Asks whether he is somebody whom his name may mean. The question names the class, since either
// may be the wrong one.
bool SOrbLoginScreen::AskWhetherListed(const SLoginNameObj& student,
                                       const SLoginNameObj& classLogin) const {
  const SString shown = app_.FormatDisplayName(student);
  const SString withClass =
      ShowsClasses() ? shown + " (" + app_.FormatDisplayName(classLogin) + ")" : shown;
  return Ask(SString().FormatArgs(text::kAskWhetherListed, withClass, shown));
}

// The whole name may stand in the field for the last one. Whoever was `told` to type his whole name
// may have typed that again before the rest.
void SOrbLoginScreen::CompleteName(const SString& told) {
  const SString last = GetTypedName(lastNameField_.get());
  if (GetTypedName(firstNameField_.get()).IsEmpty() && last.Find(' ') > 0) SetNames(last, "");
  const SString name = GetNameInFields(), twice = told + " " + told + " ";
  if (!told.IsEmpty() && (name + " ").Left(twice.GetLength()).CompareNoCase(twice) == 0 &&
      !FindByTypedName(app_.GetLoginLists().students, name).person) {
    SetNames(told, name.Mid(twice.GetLength()));
  }
}

bool SOrbLoginScreen::AddTypedStudent(const SString& first, const SString& last) {
  SUserStore& store = app_.GetStore();
  SLoginList& students = app_.GetLoginLists().students;
  const SLoginNameObj& classLogin = app_.GetLogin().classLogin;
  const int most = store.GetSettings().maxStudents;
  if (most >= 0 && students.size() >= static_cast<size_t>(most)) {
    AnnounceMessageByID(text::kNoMoreStudents);
    return false;
  }
  SString folderName;
  if (!store.IsNewStudent(classLogin, first, last, &folderName, &students)) {
    // Somebody else has added that name in the meantime.
    FillStudentList();
    AnnounceMessageByID(text::kStudentListReloaded);
    const SLoginNameObj* found = FindByName(students, first, last);
    return found && LogOn(*found);
  }
  const SString shown = app_.FormatDisplayName({first, last, ""});
  if (!Ask(SString().FormatArgs(text::kAskWhetherNew, shown))) return false;
  SLoginNameObj student;
  if (!store.AddStudent(classLogin, first, last, &student)) return false;
  // He is there from now on, whatever may still keep him from logging on.
  students.push_back(student);
  FillStudentList();
  return LogOn(student);
}

// Whether a password is asked for follows from the options of this student, and not from those that
// still hold for everybody.
bool SOrbLoginScreen::CheckPassword() {
  if (!app_.GetSettings().studentPasswords) return true;
  const SLoginBlock& login = app_.GetLogin();
  STeacherOptionsDob options;
  if (!AccessTeacherOptionsFile(app_.GetStore(), &login.classLogin, &login.studentLogin, options)) {
    return false;
  }
  if (!options.studentsHavePassword ||
      AskStudentPassword(app_.GetStore(), login.classLogin, login.studentLogin)) {
    return true;
  }
  ForgetStudent();
  return false;
}

// --- Into the game

void SOrbLoginScreen::HoldChoice(bool hold) {
  isChoiceHeld_ = hold;
  for (SSobCtrlList* list : {classList_.get(), studentList_.get()}) {
    if (list) list->SetSelectable(!hold);
  }
}

bool SOrbLoginScreen::ReceiveMsg(uint32_t code, uint32_t parameter) {
  if (code != kHoldChoice) return SSobScreen::ReceiveMsg(code, parameter);
  HoldChoice(true);
  return true;
}

bool SOrbLoginScreen::LogInStudent(uint16_t button) {
  if (app_.IsLoginBusy() || GetHost()->IsSwitching()) return false;
  app_.SetLoginBusy(true);  // until the page goes
  searchedName_ = SString();
  if (ChooseStudent() && CheckPassword()) {
    app_.GetLogin().isLoggedIn = true;
    if (app_.ReloadOptionsInForce() &&
        (button == kNewGameButton ? app_.GetGameFiles().New() : OpenStudentGame())) {
      return true;
    }
    app_.GetLogin().isLoggedIn = false;
    app_.ReloadOptionsInForce();
    ReloadStudents();
  }
  app_.SetLoginBusy(false);
  HoldChoice(false);
  // Whoever was told to type his whole name goes on with it.
  const bool goesOn = !toldName_.IsEmpty();
  isTried_ = {!goesOn || lastNameField_, !goesOn};
  return false;
}

bool SOrbLoginScreen::OpenStudentGame() {
  const SMakerSettings& settings = app_.GetSettings();
  const STeacherOptionsDob& options = app_.GetOptions();
  SGameFiles& games = app_.GetGameFiles();
  if (!settings.gameFiles) return games.New();
  if (options.autoGameSaving) return games.OpenAutomaticGame();
  if (options.autoOpenStudFile) {
    const SLoginBlock& login = app_.GetLogin();
    SFileSpec file;
    if (FindInLastFileList(app_.GetStore(), login.classLogin, login.studentLogin,
                           settings.store.gameExtension, KeepsGamesOnDisks(options), &file) &&
        SOrbGameDob::IsValidGameFile(file)) {
      return games.OpenFromFile(file);
    }
  }
  if (games.Open()) return true;
  ForgetStudent();
  return false;
}

// --- What the student does

bool SOrbLoginScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  const bool isList = id == kClassList || id == kStudentList;
  switch (code) {
    case kNotifyActivated:
      if (id == kContinueButton || id == kNewGameButton) return LogInStudent(id);
      if (id != kHelpButton) return false;
      ShowHint(true);
      return true;
    case kNotifyValueChanged:
      // Whoever has logged on stays who he is until the page goes.
      if (isList && !app_.IsLoginBusy()) id == kClassList ? ClassSelected() : StudentSelected();
      return isList;
    case kNotifyFocusGained:
      if (id == kFirstNameField || id == kLastNameField) typesLastName_ = id == kLastNameField;
      return false;
    case kNotifyDoubleClick:
      if (id == kStudentList) {
        LogInStudent(HasTwoButtons() ? kNewGameButton : kContinueButton);
      } else if (id == kClassList && (studentList_->GetItemCount() > 0 || !firstNameField_)) {
        studentList_->TakeFocus();
      } else if (id == kClassList) {
        firstNameField_->TakeFocus();
      }
      return isList;
    default:
      return false;
  }
}

// --- Hints

void SOrbLoginScreen::ShowHint(bool withText) {
  Hint hint = Hint::kName;
  SString text;
  if (IsClassMissing()) {
    hint = Hint::kClass;
    text = text::kFirstSelectClass;
  } else if (!firstNameField_) {
    hint = Hint::kList;
    text = text::kSelectNameInStudentList;
  } else if (!GetTypedName(firstNameField_.get()).IsEmpty()) {
    text = text::kClickDoneToStart;
  } else if (!GetTypedName(lastNameField_.get()).IsEmpty()) {
    text = text::kFirstNameNeeded;
    firstNameField_->TakeFocus();
  } else {
    SString button = HasTwoButtons() ? text::kNewGame : text::kOkButton;
    button.RemoveMnemonics();
    text = SString(GetSelectNameMsgId()) + "  " +
           SString().FormatArgs(GetTypeFirstNameHintId(), button);
  }
  hintSound_ = GetHintSound(hint);
  SSoundListObj sounds(hintSound_.Get());
  AnnounceMessage(withText ? text : SString(), sounds);
}

bool SOrbLoginScreen::StopHint() {
  SSound* sound = std::exchange(hintSound_, nullptr);
  return sound && SoundStopSound(*sound);
}

void SOrbLoginScreen::Opened() {
  static bool spoken = false;
  if (app_.GetSettings().openingHint && !std::exchange(spoken, true)) ShowHint(false);
}

bool SOrbLoginScreen::MouseMoveHook(const SPoint& point) {
  StopHint();
  return SSobScreen::MouseMoveHook(point);
}

void SOrbLoginScreen::DoubleClick(const SPoint& point) {
  if (studentList_->IsPressed()) HoldChoice(true);
  SSobScreen::DoubleClick(point);
}

// A click into a name that was tried marks all of it, since the next letter replaces it.
void SOrbLoginScreen::MouseUp(const SPoint& point, bool inside) {
  SSobScreen::MouseUp(point, inside);
  for (SSobCtrlEditText* field : {firstNameField_.get(), lastNameField_.get()}) {
    if (field && field->IsFocused() && isTried_[field == lastNameField_.get()]) field->SelectAll();
  }
}

// --- Keys

int SOrbLoginScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  if ((ch == ' ' || ch == '\r' || ch == '\n') && StopHint()) return kKeyHandled;
  if (isChoiceHeld_) return kKeyHandled;
  if (IsLogOnButtonPressed()) return SSobScreen::KeyDown(code, event, ch);
  const bool tabsOn = code == kKeyTab && !(event.modifiers & kModShift);
  if (tabsOn && IsNameBegun()) {
    if (isTried_[typesLastName_] && !IsInNameField()) {
      firstNameField_->TakeFocus();
      firstNameField_->SelectAll();
      return kKeyHandled;
    }
    GoToNameField();
    if (typesLastName_ || !lastNameField_) EndName();
  } else if (tabsOn && !searchedName_.IsEmpty()) {
    searchedName_ += " ";
  } else if (firstNameField_ && IsOfName(event, ch)) {
    // After a try the next letter begins the name anew. Whoever goes into a field puts only that
    // right.
    if (!IsInNameField() && isTried_[typesLastName_] && !IsDeleting(ch)) SetNames("", "");
    LeaveEmptyField(ch);
    GoToNameField();
    isTried_[typesLastName_] = false;
  } else if (IsOfName(event, ch)) {
    SearchStudent(ch);
    return kKeyHandled;
  } else if (ChooseByArrow(code, event, ch)) {
    return kKeyHandled;
  }
  return SSobScreen::KeyDown(code, event, ch);
}

// A letter that stays down is one letter.
bool SOrbLoginScreen::KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) {
  if (IsOfName(event, ch) && !IsDeleting(ch)) return true;
  LeaveEmptyField(ch);
  return SSobScreen::KeyRepeat(code, event, ch, count);
}

// Whether a button that logs on is held, for example by a key that is still down.
bool SOrbLoginScreen::IsLogOnButtonPressed() const {
  return std::ranges::any_of(GetLogOnButtons(), &SSobCtrlButton::IsPressed);
}

bool SOrbLoginScreen::IsInNameField() const {
  return (firstNameField_ && firstNameField_->IsFocused()) ||
         (lastNameField_ && lastNameField_->IsFocused());
}

// Whatever has the focus, what is typed is a name. Only the space bar may press a button instead.
bool SOrbLoginScreen::IsOfName(const KeyEvent& event, char ch) const {
  const bool isTyped = ch == '\b' || static_cast<uint8_t>(ch) >= ' ';
  if (!isTyped || (event.modifiers & (kModCtrl | kModAlt | kModExtra))) return false;
  const IControl* focused = GetHost()->GetCtrlManager().GetFocusedControl();
  return ch != ' ' || !focused || focused->GetKind() != CtrlKind::kButton;
}

// Whoever chooses his class in the middle of his name, or has tried it, goes on as if he hadn't.
bool SOrbLoginScreen::IsNameBegun() const {
  const SString name = GetNameInFields();
  return !name.IsEmpty() && name != rowName_ &&
         (isTried_[typesLastName_] || IsInNameField() || (classList_ && classList_->IsFocused()));
}

// Both fields are one name to whoever rubs it out.
void SOrbLoginScreen::LeaveEmptyField(char ch) {
  if (ch == '\b' && typesLastName_ && lastNameField_->GetText().IsEmpty())
    GoToEnd(*firstNameField_);
}

// Parts what stands in the last field from what is typed behind it.
void SOrbLoginScreen::EndName() {
  SSobCtrlEditText& field = lastNameField_ ? *lastNameField_ : *firstNameField_;
  const SString name = TidyName(field.GetText());
  if (!name.IsEmpty()) field.SetText(name + " ");
}

// The name goes on where it was left.
void SOrbLoginScreen::GoToNameField() {
  DropNamesOfRow();
  if (IsInNameField()) return;
  GoToEnd(typesLastName_ ? *lastNameField_ : *firstNameField_);
}

// Without fields a name is looked for in the list. Its row is selected once it is whole; until then
// the list shows where such names begin.
void SOrbLoginScreen::SearchStudent(char ch) {
  if (IsDeleting(ch)) {
    searchedName_ = searchedName_.Left(searchedName_.GetLength() - 1);
  } else {
    searchedName_ += ch;
  }
  const STypedName typed = FindByTypedName(app_.GetLoginLists().students, searchedName_);
  int named = typed.person && !typed.isShared ? studentList_->GetItemCount() - 1 : -1;
  while (named >= 0 && !GetPerson(*studentList_, named)->IsSameAs(*typed.person)) --named;
  const int begun = FindSearchedRow();
  studentList_->TakeFocus();
  if (begun >= 0) studentList_->SetScrollPos(kVertical, begun);
  studentList_->SelectRow(named, true);
}

int SOrbLoginScreen::FindSearchedRow() const {
  const std::string start = MakeTypedKey(searchedName_);
  for (int row = 0; row < studentList_->GetItemCount() && !start.empty(); ++row) {
    const SString shown = studentList_->GetItemText(row).Left(searchedName_.GetLength());
    if (GetPerson(*studentList_, row)->GetTypedKey().starts_with(start) ||
        shown.CompareNoCase(searchedName_) == 0) {
      return row;
    }
  }
  return -1;
}

// Arrows choose what is to be chosen next, also while the focus is on the button.
bool SOrbLoginScreen::ChooseByArrow(uint8_t code, const KeyEvent& event, char ch) {
  const bool onButton = GetLogOnButtons().front()->IsFocused();
  const bool choosesClass = IsClassMissing() || (classList_ && classList_->IsFocused());
  SSobCtrlList& list = choosesClass ? *classList_ : *studentList_;
  if (!onButton && !list.IsFocused()) return false;
  const int begun = choosesClass ? -1 : FindSearchedRow();
  const bool chosen = SelectFirstByArrow(list, code, begun) ||
                      (onButton && ch != ' ' && list.HandleKey(code, event, ch) != kKeyIgnored);
  if (chosen) list.TakeFocus();
  return chosen;
}
