#include "app/teacher/teacher_option_dlg_screen.h"

#include <algorithm>

#include "app/shell/tpw_app.h"
#include "app/teacher/roster_lists.h"
#include "app/teacher/texts.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/menus/commands.h"

SString STOSelection::GetText() const {
  if (IsEverybody()) return text::kAllClasses;
  const SLoginList& chosen = IsStudents() ? students : classes;
  if (chosen.size() > 1) {
    return SString().FormatArgs(IsStudents() ? text::kSeveralStudents : text::kSeveralClasses,
                                std::to_string(chosen.size()));
  }
  const SString name = FormatRosterName(chosen.front());
  return IsStudents() ? name : SString(text::kClass) + " " + name;
}

void STOSelection::FollowMove(const SLoginNameObj& from, const SLoginList& moved,
                              const SLoginNameObj& to, const SLoginList& there) {
  if (!IsStudents() || !FindByFolder(classes, from.folderName)) return;
  SLoginList followed;
  for (const SLoginNameObj& student : students) {
    const SLoginNameObj* old = FindByFolder(moved, student.folderName);
    const SLoginNameObj* now = old ? FindByName(there, old->firstName, old->lastName) : nullptr;
    if (now) followed.push_back(*now);
  }
  if (followed.empty()) return;
  isNobody = followed.size() < students.size();
  classes = {to};
  students = followed;
}

SOrbTeacherOptionDlgScreen::SOrbTeacherOptionDlgScreen(SScreenContainer* dialog,
                                                       PanelMaker makePanel)
    : SBoxScreen(dialog, {640, 442}), makePanel_(makePanel) {
  RemoveFrame();  // it fills the window, as the children's pages do
  title_.Setup({320, 32}, "", titleFont_, box_look::kText, HAlign::kCenter, VAlign::kMiddle);
  title_.SetContainer(GetContainer());
  AddButton(back_, kBackButton, text::kBackButton, GetLeftButtonRect());
  AddButton(done_, kDoneButton, text::kDoneButton, GetRightButtonRect());
}

SOrbTeacherOptionDlgScreen::~SOrbTeacherOptionDlgScreen() = default;

void SOrbTeacherOptionDlgScreen::Started() {
  SBoxScreen::Started();
  ShowPanel(kMainPanel);
}

// --- Panels

SGenericTOPanel* SOrbTeacherOptionDlgScreen::GetPanel(int id) {
  if (id < 0 || id >= kTOPanelCount) return nullptr;
  if (!panels_[id]) {
    panels_[id] = makePanel_(id, *this);
    if (panels_[id]) panels_[id]->Layout();
  }
  return panels_[id].get();
}

bool SOrbTeacherOptionDlgScreen::ShowPanel(int id) {
  if (!GetPanel(id) || !CanLeave(false) || !GetPanel(id)->Prepare()) return false;
  // Whoever comes back to a panel in another way than by the button hasn't gone further.
  way_.erase(std::ranges::find(way_, id), way_.end());
  way_.push_back(id);
  SwitchTo(id);
  return true;
}

void SOrbTeacherOptionDlgScreen::GoBack() {
  if (way_.size() < 2) return Finish();
  if (!CanLeave(false)) return;
  way_.pop_back();
  SwitchTo(way_.back());
}

void SOrbTeacherOptionDlgScreen::SwitchTo(int id) {
  STPWApp& app = STPWApp::Get();
  app.BeginBusyCursor();
  if (current_) current_->Hide();
  current_ = GetPanel(id);
  SString title = current_->GetTitle();
  title.RemoveMnemonics();
  FitText(title, titleFont_, GetPanelArea().GetWidth());
  title_.SetText(title);
  back_.SetVisible(way_.size() > 1);
  current_->Show();
  for (SBoxButton* button : {&back_, &done_}) GetHost()->GetCtrlManager().MoveToTabEnd(button);
  app.EndBusyCursor();
}

// --- Leaving

bool SOrbTeacherOptionDlgScreen::CanLeave(bool) { return !current_ || current_->Save(); }

void SOrbTeacherOptionDlgScreen::Finish() {
  if (CanLeave(false)) GetHost()->EndModal(kMsgOk);
}

int SOrbTeacherOptionDlgScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  const int handled = SBoxScreen::KeyDown(code, event, ch);
  if (handled != kKeyIgnored) return handled;
  if (current_ && current_->HandleKey(code)) return kKeyHandled;
  if (code != kKeyEscape) return kKeyIgnored;
  // A control that is held down takes the key for itself.
  if (GetHost()->GetCtrlManager().KeyDown(code, event, ch) != kKeyIgnored) return kKeyHandled;
  if (!current_ || current_->AskBeforeSaving()) GoBack();
  return kKeyHandled;
}

bool SOrbTeacherOptionDlgScreen::DoCommand(uint16_t command) {
  if (command != kCmdClose && command != kCmdCancel) {
    return SBoxScreen::DoCommand(command);
  }
  Finish();
  return true;
}

bool SOrbTeacherOptionDlgScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated) return false;
  if (id == kBackButton) GoBack();
  if (id == kDoneButton) Finish();
  return true;
}
