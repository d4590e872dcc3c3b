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

// Where the list shows "Lee, Ann", that is what a child types.
SString GetTypedName(const SSobCtrlEditText* field) {
  const SString name = field ? TidyName(field->GetText()) : SString();
  const int comma = name.Find(',');
  return comma < 0 ? name : TidyName(name.Mid(comma + 1) + " " + name.Left(comma));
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
  rowName_ = nameToComplete_ = SString();
  typesLastName_ = isNameTried_ = false;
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
  searchedName_ = nameToComplete_ = SString();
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

// Whatever keeps a name from logging on, it stays as it is, and nobody types on at it.
bool SOrbLoginScreen::ChooseStudent() {
  isNameTried_ = true;
  if (firstNameField_) triedTexts_[false] = firstNameField_->GetText();
  if (lastNameField_) triedTexts_[true] = lastNameField_->GetText();
  GetLogOnButtons().front()->MakeDefault();
  if (IsClassMissing()) {
    ShowHint(true);
    return false;
  }
  const SLoginList& students = app_.GetLoginLists().students;
  const SString first = GetTypedName(firstNameField_.get());
  const SString last = GetTypedName(lastNameField_.get());
  // Whoever goes to the fields takes the selection away, but not what the row has put there.
  const SLoginNameObj* chosen = GetSelected(studentList_.get());
  if (!chosen && GetNameInFields() == rowName_) chosen = FindByName(students, first, last);
  if (!chosen && !first.IsEmpty()) {
    const STypedName typed = FindByTypedName(students, first, last);
    chosen = typed.person;
    if (typed.isShared) {
      // Whoever stays with it has no other name.
      if (GetNameInFields() != nameToComplete_) {
        AskForLastName();
        return false;
      }
      if (chosen && !AskWhetherListed(*chosen, app_.GetLogin().classLogin)) return false;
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

void SOrbLoginScreen::AskForLastName() {
  AnnounceMessageByID(text::kLastNameNeeded);
  nameToComplete_ = GetNameInFields();
  isNameTried_ = false;
  typesLastName_ = lastNameField_ != nullptr;
  GoToNameField();
  EndName();
}

// Whoever is asked for his last name may type again before it what stands there already, so that
// goes as soon as it ends.
bool SOrbLoginScreen::DropRepeatedName() {
  const std::string key = MakeTypedKey(nameToComplete_);
  if (key.empty() || MakeTypedKey(GetNameInFields()) != key + " " + key) return false;
  SSobCtrlEditText& field = GetNameField();
  field.SetText(typesLastName_ ? SString() : nameToComplete_ + " ");
  field.SetSelection(field.GetTextLength(), field.GetTextLength());
  return true;
}

// Parts what stands in the field from the name that is typed behind it.
void SOrbLoginScreen::EndName() {
  SSobCtrlEditText& field = GetNameField();
  const SString name = TidyName(field.GetText());
  if (!name.IsEmpty()) field.SetText(name + " ");
  field.SetSelection(field.GetTextLength(), field.GetTextLength());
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
      if (id == kFirstNameField || id == kLastNameField) NameFieldEntered(id == kLastNameField);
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

// --- Keys

int SOrbLoginScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  const bool ends = ch == ' ' || ch == '\r' || ch == '\n';
  if (ends && StopHint()) return kKeyHandled;
  if (isChoiceHeld_) return kKeyHandled;
  if (IsLogOnButtonPressed()) return SSobScreen::KeyDown(code, event, ch);
  const bool tabsOn = code == kKeyTab && !(event.modifiers & kModShift);
  const bool parts = tabsOn || ch == ' ';
  if ((parts || ends) && DropRepeatedName() && parts) return kKeyHandled;
  if (tabsOn && IsNameBegun()) {
    if (EndTry()) typesLastName_ = false;
    GoToNameField();
    if (!lastNameField_) EndName();
  } else if (tabsOn && !searchedName_.IsEmpty()) {
    searchedName_ += " ";
  } else if (firstNameField_ && IsOfName(event, ch)) {
    if (EndTry() && !IsDeleting(ch)) SetNames("", "");
    GoToNameField();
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
  return (IsOfName(event, ch) && !IsDeleting(ch)) || SSobScreen::KeyRepeat(code, event, ch, count);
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
         (isNameTried_ || IsInNameField() || (classList_ && classList_->IsFocused()));
}

// Whoever clicks into a name that was tried types it anew.
void SOrbLoginScreen::NameFieldEntered(bool isLastName) {
  typesLastName_ = isLastName;
  if (GetNameField().GetText() == triedTexts_[isLastName]) GetNameField().SelectAll();
}

// Answers whether the next key follows a name that was tried. It doesn't when somebody has gone
// into a field to put that right.
bool SOrbLoginScreen::EndTry() { return std::exchange(isNameTried_, false) && !IsInNameField(); }

SSobCtrlEditText& SOrbLoginScreen::GetNameField() const {
  return typesLastName_ ? *lastNameField_ : *firstNameField_;
}

// The name goes on where it was left.
void SOrbLoginScreen::GoToNameField() {
  DropNamesOfRow();
  if (IsInNameField()) return;
  SSobCtrlEditText& field = GetNameField();
  field.TakeFocus();
  field.SetSelection(field.GetTextLength(), field.GetTextLength());
}

// Without fields a name is looked for in the list. Its row is selected once it is whole; until then
// the list shows where such names begin.
void SOrbLoginScreen::SearchStudent(char ch) {
  if (IsDeleting(ch)) {
    searchedName_ = searchedName_.Left(searchedName_.GetLength() - 1);
  } else {
    searchedName_ += ch;
  }
  const SString name = TidyName(searchedName_);
  const std::string start = MakeTypedKey(name);
  const STypedName typed = FindByTypedName(app_.GetLoginLists().students, name);
  int named = -1, begun = -1;
  for (int row = studentList_->GetItemCount() - 1; row >= 0 && !start.empty(); --row) {
    const SLoginNameObj& student = *GetPerson(*studentList_, row);
    if (typed.person && !typed.isShared && student.IsSameAs(*typed.person)) named = row;
    if (student.GetTypedKey().starts_with(start) ||
        MakeTypedKey(studentList_->GetItemText(row)).starts_with(start)) {
      begun = row;
    }
  }
  studentList_->TakeFocus();
  if (begun >= 0) studentList_->SetScrollPos(kVertical, begun);
  studentList_->SelectRow(named, true);
}

// Arrows choose what is to be chosen next, also while the focus is on the button.
bool SOrbLoginScreen::ChooseByArrow(uint8_t code, const KeyEvent& event, char ch) {
  const bool onButton = GetLogOnButtons().front()->IsFocused();
  const bool choosesClass = IsClassMissing() || (classList_ && classList_->IsFocused());
  SSobCtrlList& list = choosesClass ? *classList_ : *studentList_;
  if (!onButton && !list.IsFocused()) return false;
  const bool chosen = SelectFirstByArrow(list, code) ||
                      (onButton && ch != ' ' && list.HandleKey(code, event, ch) != kKeyIgnored);
  if (chosen) list.TakeFocus();
  return chosen;
}
