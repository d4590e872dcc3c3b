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
#include "maker/application/who_box.h"
#include "maker/people/options_files.h"
#include "maker/people/typed_name.h"

namespace {

// Null for a row that isn't there.
const SLoginNameObj* GetPerson(const SSobCtrlList& list, int row) {
  const auto* item = static_cast<ICtrlLoginNameItem*>(list.GetItem(row));
  return item ? &item->GetLogin() : nullptr;
}

const SLoginNameObj* GetSelected(const SSobCtrlList* list) {
  return list ? GetPerson(*list, list->GetValue()) : nullptr;
}

int FindRow(const SSobCtrlList& list, const SLoginNameObj& person) {
  int row = list.GetItemCount() - 1;
  while (row >= 0 && !GetPerson(list, row)->IsSameAs(person)) --row;
  return row;
}

SString GetTyped(const SSobCtrlEditText* field) {
  return field ? TurnName(field->GetText()) : SString();
}

// Whoever was asked for a part of his name often types everything again: "tobi" and "tobi bakare",
// "tobi bakare" and "bakare", or twice "tobi bakare".
SLoginNameObj WithoutRepeats(const SLoginNameObj& typed) {
  const SString &first = typed.firstName, &last = typed.lastName;
  const int longer = last.GetLength() - first.GetLength();
  if (longer > 0 && last.Left(first.GetLength() + 1).CompareNoCase(first + " ") == 0) {
    return {first, last.Right(longer - 1), ""};
  }
  if (longer < 0 && first.Right(last.GetLength() + 1).CompareNoCase(" " + last) == 0) {
    return {first.Left(-longer - 1), last, ""};
  }
  const bool isSame = first.CompareNoCase(last) == 0 && first.Find(' ') >= 0;
  return isSame ? SLoginNameObj{first, "", ""} : typed;
}

// Whoever was asked for his last name and added nothing has typed it already, if he has one.
SLoginNameObj WithLastName(const SLoginNameObj& typed) {
  const int blank = typed.firstName.ReverseFind(' ');
  if (!typed.lastName.IsEmpty() || blank < 0) return typed;
  return {typed.firstName.Left(blank), typed.firstName.Mid(blank + 1), ""};
}

// A name that the program shows, as if it had been there always.
void Show(SSobCtrlEditText& field, const SString& name) {
  field.SetTextRaw(name);
  field.Update(CtrlUpdate::kContent);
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

void SOrbLoginScreen::ForgetStudent() {
  studentList_->SelectRow(-1, false);
  searchedName_.Empty();
  for (SSobCtrlEditText* field : {firstNameField_.get(), lastNameField_.get()}) {
    if (field) field->SetText("");
  }
  nameField_ = firstNameField_.get();
  asked_ = nullptr;
}

void SOrbLoginScreen::BeginAnew() {
  searchedName_.Empty();
  if (GetSelected(studentList_.get())) return;
  ForgetStudent();
  if (firstNameField_) firstNameField_->TakeFocus();
}

// A name that was typed stays; that of a row goes with it.
void SOrbLoginScreen::ClassSelected() {
  if (GetSelected(studentList_.get())) ForgetStudent();
  searchedName_.Empty();
  if (const SLoginNameObj* chosen = GetSelected(classList_.get())) {
    app_.GetLogin().classLogin = *chosen;
  }
  ReloadStudents();
}

void SOrbLoginScreen::StudentSelected() {
  searchedName_.Empty();
  const SLoginNameObj* chosen = GetSelected(studentList_.get());
  if (!chosen || !firstNameField_) return;
  Show(*firstNameField_, lastNameField_ ? chosen->firstName : chosen->GetDisplayName());
  if (lastNameField_) Show(*lastNameField_, chosen->lastName);
}

// --- Who is it?

bool SOrbLoginScreen::LogOn(const SLoginNameObj& student) {
  if (!app_.TryLockStudentFolder(student)) {
    BeginAnew();
    return false;
  }
  app_.GetLogin().studentLogin = student;
  return true;
}

// Either a row is chosen or a name is typed.
bool SOrbLoginScreen::ChooseStudent() {
  GetLogOnButtons().front()->MakeDefault();
  if (const SLoginNameObj* chosen = GetSelected(studentList_.get())) {
    return LogOnListed({app_.GetLogin().classLogin, *chosen});
  }
  const SLoginNameObj typed = GetTypedName();
  if (!typed.GetDisplayName().IsEmpty()) return ChooseByName(typed);
  ShowHint(true);
  return false;
}

// The whole name may stand in either field.
SLoginNameObj SOrbLoginScreen::GetTypedName() const {
  if (!firstNameField_) return {TurnName(searchedName_), "", ""};
  const SLoginNameObj typed{GetTyped(firstNameField_.get()), GetTyped(lastNameField_.get()), ""};
  return asked_ ? WithoutRepeats(typed) : typed;
}

bool SOrbLoginScreen::IsPartMissing(const SLoginNameObj& typed) const {
  return lastNameField_ && (typed.firstName.IsEmpty() || typed.lastName.IsEmpty());
}

bool SOrbLoginScreen::ChooseByName(const SLoginNameObj& typed) {
  const SString name = TidyName(typed.GetDisplayName());
  const SLoginNameObj* ownClass = IsClassMissing() ? nullptr : &app_.GetLogin().classLogin;
  const STypedName found = app_.GetLoginLists().FindStudent(app_.GetStore(), name, ownClass);
  if (!app_.IsRunning()) return false;  // the lists are out of reach, and the program ends
  // By a first name alone the second Emma would get the account of the first.
  if (found.isWhole &&
      !(IsPartMissing(typed) && found.students.front().student.lastName.IsEmpty())) {
    return LogOnListed(found.students.front());
  }

  const std::vector<SString> names = FormatNames(found.students);
  const SLoginList& students = app_.GetLoginLists().students;
  const bool mayBeNew = firstNameField_ && (IsPartMissing(typed) ||
                                            !FindByName(students, typed.firstName, typed.lastName));
  if (names.empty() && !mayBeNew) {
    ForgetStudent();
    ShowHint(true);
    return false;
  }
  if (names.empty() && AskForMissingPart(typed)) return false;
  const int answer = AskWhoItIs(name, names, mayBeNew);
  if (answer >= 0 && IsInClassOf(found.students[answer])) {
    return LogOnListed(found.students[answer]);
  }
  if (answer != kTypesAgain && mayBeNew) {
    if (AskForMissingPart(typed)) return false;
    if (names.empty() || AskWhetherNameIsRight(typed.GetDisplayName())) {
      const SLoginNameObj newcomer = lastNameField_ ? WithLastName(typed) : typed;
      return AddStudent(newcomer.firstName, newcomer.lastName);
    }
  }
  BeginAnew();
  return false;
}

// Without its data the program ends, and there is nothing to tell any more.
void SOrbLoginScreen::Tell(STextId textId) const {
  if (app_.IsRunning()) AnnounceMessageByID(textId);
}

// Nobody is new without a class and a first name. He is asked for his last name once, since some
// have none; but two of one first name need it.
bool SOrbLoginScreen::AskForMissingPart(const SLoginNameObj& newcomer) {
  if (IsClassMissing() || newcomer.firstName.IsEmpty()) {
    ShowHint(true);
    return true;
  }
  const bool isTaken = FindByName(app_.GetLoginLists().students, newcomer.firstName);
  if (!IsPartMissing(newcomer) || (asked_ == lastNameField_.get() && !isTaken)) return false;
  Tell(text::kAskLastName);
  AskFor(*lastNameField_);
  return true;
}

// With the class of those who are in another one.
std::vector<SString> SOrbLoginScreen::FormatNames(const std::vector<SListedStudent>& listed) const {
  std::vector<SString> names;
  for (const SListedStudent& one : listed) {
    names.push_back(app_.FormatDisplayName(one.student));
    if (!IsOfChosenClass(one)) names.back() += ", " + app_.FormatDisplayName(one.classLogin);
  }
  return names;
}

bool SOrbLoginScreen::IsOfChosenClass(const SListedStudent& listed) const {
  return !IsClassMissing() && listed.classLogin.IsSameAs(app_.GetLogin().classLogin);
}

// A first name alone may be that of somebody else in another class.
bool SOrbLoginScreen::IsInClassOf(const SListedStudent& listed) const {
  return IsOfChosenClass(listed) || !listed.student.lastName.IsEmpty() ||
         AskWhetherInClass(app_.FormatDisplayName(listed.classLogin));
}

// The class of the student is chosen with him. He gets a folder when his own has gone.
bool SOrbLoginScreen::LogOnListed(const SListedStudent& listed) {
  const SLoginNameObj& classLogin = app_.GetLogin().classLogin;
  if (!IsOfChosenClass(listed)) {
    classList_->SelectRow(FindRow(*classList_, listed.classLogin), true);
    ClassSelected();
  }
  SLoginNameObj student = listed.student;
  SUserStore& store = app_.GetStore();
  const bool hasFolder = store.GetUserFolder(&classLogin, &student).Exists();
  if (!hasFolder && !store.AddStudent(classLogin, student.firstName, student.lastName, &student)) {
    ReloadStudents();
    Tell(text::kStudentListReloaded);
    return false;
  }
  return LogOn(student);
}

bool SOrbLoginScreen::AddStudent(const SString& first, const SString& last) {
  SUserStore& store = app_.GetStore();
  SLoginList& students = app_.GetLoginLists().students;
  const SLoginNameObj& classLogin = app_.GetLogin().classLogin;
  const int most = store.GetSettings().maxStudents;
  if (most >= 0 && students.size() >= static_cast<size_t>(most)) {
    Tell(text::kNoMoreStudents);
    BeginAnew();
    return false;
  }
  SString folderName;
  if (!store.IsNewStudent(classLogin, first, last, &folderName, &students)) {
    // Somebody else has added that name in the meantime.
    FillStudentList();
    Tell(text::kStudentListReloaded);
    return false;
  }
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
  BeginAnew();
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
  if (ChooseStudent() && CheckPassword()) {
    app_.GetLogin().isLoggedIn = true;
    if (app_.ReloadOptionsInForce() &&
        (button == kNewGameButton ? app_.GetGameFiles().New() : OpenStudentGame())) {
      return true;
    }
    app_.GetLogin().isLoggedIn = false;
    app_.ReloadOptionsInForce();
    ReloadStudents();
    // He is still there, and may want the other button.
    studentList_->SelectRow(FindRow(*studentList_, app_.GetLogin().studentLogin), true);
    StudentSelected();
  }
  app_.UnlockStudentFolder();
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
    const SFileSpec last = games.FindLast();
    if (SOrbGameDob::IsValidGameFile(last)) return games.OpenFromFile(last);
  }
  return games.GoOn();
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
    case kNotifyDoubleClick:
      if (id == kStudentList) {
        LogInStudent(kContinueButton);
      } else if (id == kClassList && (studentList_->GetItemCount() > 0 || !firstNameField_)) {
        studentList_->TakeFocus();
      } else if (id == kClassList) {
        firstNameField_->TakeFocus();
      }
      return isList;
    case kNotifyFocusLost:
      if (id == kFirstNameField) nameField_ = firstNameField_.get();
      if (id == kLastNameField) nameField_ = lastNameField_.get();
      return false;
    default:
      return false;
  }
}

// --- Hints

void SOrbLoginScreen::AskFor(IControl& control) {
  asked_ = &control;
  control.TakeFocus();
}

void SOrbLoginScreen::ShowHint(bool withText) {
  const SLoginNameObj typed = GetTypedName();
  Hint hint = Hint::kName;
  SString text;
  if (IsClassMissing()) {
    hint = Hint::kClass;
    text = text::kFirstSelectClass;
    AskFor(*classList_);
  } else if (!firstNameField_) {
    hint = Hint::kList;
    text = text::kSelectNameInStudentList;
  } else if (typed.firstName.IsEmpty() && !typed.lastName.IsEmpty()) {
    text = text::kNeedFirstName;
    AskFor(*firstNameField_);
  } else if (!typed.firstName.IsEmpty()) {
    text = text::kClickDoneToStart;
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
  if ((ch == ' ' || ch == '\r' || ch == '\n') && StopHint()) return kKeyHandled;
  if (isChoiceHeld_) return kKeyHandled;
  if (IsLogOnButtonPressed()) return SSobScreen::KeyDown(code, event, ch);
  if (IsOfName(event, ch)) {
    if (!firstNameField_) {
      SearchStudent(ch);
      return kKeyHandled;
    }
    GoToNameField(ch);
  } else if (ChooseByArrow(code, event, ch)) {
    return kKeyHandled;
  }
  return SSobScreen::KeyDown(code, event, ch);
}

// A letter that stays down is one letter.
bool SOrbLoginScreen::KeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) {
  if (IsOfName(event, ch) && !IsDeleting(ch)) return true;
  return SSobScreen::KeyRepeat(code, event, ch, count);
}

// Whether a button that logs on is held, for example by a key that is still down.
bool SOrbLoginScreen::IsLogOnButtonPressed() const {
  return std::ranges::any_of(GetLogOnButtons(), &SSobCtrlButton::IsPressed);
}

// Whatever has the focus, what is typed is a name. Only the space bar may press a button instead.
bool SOrbLoginScreen::IsOfName(const KeyEvent& event, char ch) const {
  const bool isTyped = ch == '\b' || static_cast<uint8_t>(ch) >= ' ';
  if (!isTyped || (event.modifiers & (kModCtrl | kModAlt | kModExtra))) return false;
  const IControl* focused = GetHost()->GetCtrlManager().GetFocusedControl();
  return ch != ' ' || !focused || focused->GetKind() != CtrlKind::kButton;
}

// The name goes on where it was left, for example to choose a class. It begins anew where it was
// that of a row, or typed to its end: then something else was asked for. A single letter can be put
// right, but not in the first name of a row: its last name would stay for somebody else.
void SOrbLoginScreen::GoToNameField(char ch) {
  for (SSobCtrlEditText* field : {firstNameField_.get(), lastNameField_.get()}) {
    if (field && field->IsFocused()) nameField_ = field;
  }
  const bool isInField = nameField_->IsFocused();
  const bool isOfRow = GetSelected(studentList_.get());
  if (isOfRow || (asked_ && asked_ != nameField_)) {
    const bool leavesLastName = isOfRow && lastNameField_ && nameField_ == firstNameField_.get();
    if (!IsDeleting(ch) || leavesLastName) ForgetStudent();
    asked_ = nullptr;
  }
  if (isInField) return;
  nameField_->TakeFocus();
  nameField_->SetSelection(nameField_->GetTextLength(), nameField_->GetTextLength());
}

// Without fields a name is looked for in the list. Its row is selected once it is whole; until then
// the list shows where such names begin.
void SOrbLoginScreen::SearchStudent(char ch) {
  if (IsDeleting(ch)) {
    searchedName_ = searchedName_.Left(searchedName_.GetLength() - 1);
  } else {
    searchedName_ += ch;
  }
  const SHoldLoginInfo& lists = app_.GetLoginLists();
  const STypedName found = FindByTypedName(searchedName_, {{{}, lists.students}}, nullptr);
  const int named = found.isWhole ? FindRow(*studentList_, found.students.front().student) : -1;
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
