// What the log-on page does, from the first click until a student's game is open.
#include "framework/controls/boxes/message_boxes.h"
#include "framework/controls/on_screen/sob_buttons.h"
#include "framework/controls/on_screen/sob_edit_text.h"
#include "framework/controls/on_screen/sob_list.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/events/key_codes.h"
#include "host/base/text.h"
#include "maker/application/box_fields.h"
#include "maker/application/login_name_item.h"
#include "maker/application/login_screen.h"
#include "maker/application/orb_app.h"
#include "maker/application/password_dialog.h"
#include "maker/application/texts.h"
#include "maker/people/options_files.h"
#include "maker/people/user_files.h"

namespace {

const SLoginNameObj* GetSelected(const SSobCtrlList* list) {
  const auto* item =
      list ? static_cast<ICtrlLoginNameItem*>(list->GetItem(list->GetValue())) : nullptr;
  return item ? &item->GetLogin() : nullptr;
}

SString GetTypedName(const SSobCtrlEditText* field) {
  SString name = field ? field->GetText() : SString();
  name.Trim();
  return name;
}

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

// Tab passes an empty one: the first child of a class goes on to the field for the name.
void SOrbLoginScreen::FillStudentList() {
  Fill(*studentList_, app_.GetLoginLists().students);
  studentList_->SetAcceptsFocus(studentList_->GetItemCount() > 0 || !firstNameField_);
}

void SOrbLoginScreen::ReloadStudents() {
  if (classList_ && !GetSelected(classList_.get())) {
    app_.GetLoginLists().students.clear();
  } else {
    app_.GetLoginLists().LoadStudentList(app_.GetStore(), app_.GetLogin().classLogin);
  }
  FillStudentList();
}

const SLoginNameObj* SOrbLoginScreen::FindStudent(const SString& first, const SString& last) const {
  for (const SLoginNameObj& student : app_.GetLoginLists().students) {
    if (student.MatchesName(first, last)) return &student;
  }
  return nullptr;
}

// A single field takes both names of a student who has two.
void SOrbLoginScreen::SetNames(const SString& first, const SString& last) {
  if (firstNameField_) {
    firstNameField_->SetText(lastNameField_ ? first : FormatPersonName(first, last));
  }
  if (lastNameField_) lastNameField_->SetText(last);
}

void SOrbLoginScreen::ClassSelected() {
  // The names of the selected student go with him; typed ones stay.
  if (GetSelected(studentList_.get())) SetNames("", "");
  if (const SLoginNameObj* chosen = GetSelected(classList_.get())) {
    app_.GetLogin().classLogin = *chosen;
  }
  ReloadStudents();
}

void SOrbLoginScreen::StudentSelected() {
  if (const SLoginNameObj* student = GetSelected(studentList_.get())) {
    SetNames(student->firstName, student->lastName);
  }
}

// --- Who is it?

bool SOrbLoginScreen::LogOn(const SLoginNameObj& student) {
  if (!app_.TryLockStudentFolder(student)) return false;
  app_.GetLogin().studentLogin = student;
  return true;
}

bool SOrbLoginScreen::ChooseStudent() {
  if (classList_ && !GetSelected(classList_.get())) {
    ShowHint(true);
    return false;
  }
  // Whoever goes to the fields to type a name takes the selection away.
  const SLoginNameObj* chosen = GetSelected(studentList_.get());
  const SString first = GetTypedName(firstNameField_.get());
  if (!chosen && !first.IsEmpty()) {
    const SString last = GetTypedName(lastNameField_.get());
    chosen = FindStudent(first, last);
    if (!chosen) return AddTypedStudent(first, last);
  }
  if (!chosen) {
    ShowHint(true);
    return false;
  }
  SLoginNameObj student = *chosen;
  SUserStore& store = app_.GetStore();
  const SLoginNameObj& classLogin = app_.GetLogin().classLogin;
  const bool hasFolder = store.GetUserFolder(&classLogin, &student, false, false).Exists();
  if (!hasFolder && !store.AddStudent(classLogin, student.firstName, student.lastName, &student)) {
    ReloadStudents();
    AnnounceMessageByID(text::kStudentListReloaded);
    return false;
  }
  return LogOn(student);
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
    const SLoginNameObj* found = FindStudent(first, last);
    return found && LogOn(*found);
  }
  SLoginNameObj student;
  if (!store.AddStudent(classLogin, first, last, &student)) return false;
  if (LogOn(student)) return true;
  students.push_back(student);
  FillStudentList();
  return false;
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
  return !options.studentsHavePassword ||
         AskStudentPassword(app_.GetStore(), login.classLogin, login.studentLogin);
}

// --- Into the game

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
  }
  app_.SetLoginBusy(false);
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
                           settings.store.gameExtension, UsePersonalGameFolders(options), &file) &&
        SOrbGameDob::IsValidGameFile(file)) {
      return games.OpenFromFile(file);
    }
  }
  if (games.Open()) return true;
  SetNames("", "");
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
      if (isList) id == kClassList ? ClassSelected() : StudentSelected();
      return isList;
    case kNotifyDoubleClick:
      if (id == kStudentList) {
        LogInStudent(HasTwoButtons() ? kNewGameButton : kContinueButton);
      } else if (id == kClassList && (studentList_->GetItemCount() > 0 || !firstNameField_)) {
        studentList_->SetFocus(true, false);
      } else if (id == kClassList) {
        firstNameField_->SetFocus(true, false);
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
  if (classList_ && !GetSelected(classList_.get())) {
    hint = Hint::kClass;
    text = text::kFirstSelectClass;
  } else if (!firstNameField_) {
    hint = Hint::kList;
    text = text::kSelectNameInStudentList;
  } else if (!GetTypedName(firstNameField_.get()).IsEmpty()) {
    text = text::kClickDoneToStart;
  } else if (!GetTypedName(lastNameField_.get()).IsEmpty()) {
    text = text::kFirstNameNeeded;
  } else {
    text = SString(GetSelectNameMsgId()) + "  " +
           SString(lastNameField_ ? GetTypeFirstNameHintId() : text::kHintNewStudent);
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

int SOrbLoginScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  const bool ends = ch == ' ' || ch == '\r' || ch == '\n';
  if ((ends && StopHint()) || FindByKey(code, event, ch)) return kKeyHandled;
  return SSobScreen::KeyDown(code, event, ch);
}

// Arrows and letters look for a name right away, though the page begins with the focus on its
// button.
bool SOrbLoginScreen::FindByKey(uint8_t code, const KeyEvent& event, char ch) {
  const bool onButton = (continueButton_ ? continueButton_ : newGameButton_)->IsFocused();
  SSobCtrlList& list = classList_ && classList_->IsFocused() ? *classList_ : *studentList_;
  if (!onButton && !list.IsFocused()) return false;
  if (firstNameField_ && &list == studentList_.get() && TypeNameInList(code, event, ch))
    return true;
  const bool found = SelectFirstByArrow(list, code) ||
                     (onButton && ch != ' ' && list.HandleKey(code, event, ch) != kKeyIgnored);
  if (found) list.SetFocus(true, false);
  return found;
}

// A name that is typed at once must end up as it would in the fields, whoever is in the list today.
// So a blank belongs to it, and Tab and Backspace act on it there.
bool SOrbLoginScreen::TypeNameInList(uint8_t code, const KeyEvent& event, char ch) {
  if (!ch || (event.modifiers & (kModCtrl | kModAlt))) return false;
  const bool isBegun =
      !typedName_.IsEmpty() && studentList_->IsFocused() && studentList_->GetValue() == typedRow_;
  if (!isBegun) typedName_ = SString();
  const bool isLetter = static_cast<uint8_t>(ch) > ' ' && ch != kCharDelete;
  if (isLetter || (isBegun && ch == ' ')) {
    TakeNameLetter(ch);
    return true;
  }
  if (isBegun && (code == kKeyTab || code == kKeyBackspace)) MoveNameToField();
  typedName_ = SString();
  return false;
}

// Who types a name at once means the one in the list that begins so. If there is none he is new,
// and the name goes on in its field: else he would get the work of the next one in the alphabet.
void SOrbLoginScreen::TakeNameLetter(char ch) {
  typedName_ += ch;
  for (int row = 0; row < studentList_->GetItemCount(); ++row) {
    const SString start = studentList_->GetItemText(row).Left(typedName_.GetLength());
    if (host::CompareNoCase(start.view(), typedName_.view()) != 0) continue;
    typedRow_ = row;
    studentList_->SetFocus(true, false);
    studentList_->SelectRow(row, true);
    return StudentSelected();
  }
  MoveNameToField();
}

void SOrbLoginScreen::MoveNameToField() {
  firstNameField_->SetFocus(true, false);
  SetNames(typedName_, SString());
  firstNameField_->SetSelection(typedName_.GetLength(), typedName_.GetLength());
}
