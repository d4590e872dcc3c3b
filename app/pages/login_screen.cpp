#include "app/pages/login_screen.h"

#include "app/shell/screen_names.h"
#include "app/shell/sound_channels.h"
#include "app/shell/tpw_app.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/controls/on_screen/sob_default_ring.h"
#include "framework/controls/on_screen/sob_edit_text.h"
#include "framework/controls/on_screen/sob_list.h"
#include "framework/foundation/random.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/media/sound/sound_list.h"
#include "framework/platform/events/key_codes.h"

namespace {
constexpr uint16_t kPlayAndPracticeButton = 20;
}  // namespace

// Whoever comes here starts afresh.
SLoginScreen::SLoginScreen(SScreenContainer* host) : SOrbLoginScreen(host) {
  STPWApp::Get().DropSession();
  STPWApp::Get().LeavePlayAndPractice();
}

// By now the options are those of the student who has logged on.
SLoginScreen::~SLoginScreen() { STPWApp::Get().UpdateClickSound(); }

void SLoginScreen::Started() {
  SOrbLoginScreen::Started();
  if (!GetContainer() || !app_.GetSettings().store.HasTeachers()) return;
  teachers_ = std::make_unique<STeacherList>();
  teachers_->Create(GetContainer(), this);
  TeacherChosen();
  // Tab goes on from the teacher to his classes.
  for (IControl* control : std::initializer_list<IControl*>{
           classList_.get(), studentList_.get(), firstNameField_.get(), lastNameField_.get()}) {
    if (control) GetHost()->GetCtrlManager().MoveToTabEnd(control);
  }
}

// Each teacher has classes of his own.
void SLoginScreen::TeacherChosen() {
  teachers_->TakeChosen();
  SHoldLoginInfo& lists = app_.GetLoginLists();
  lists.classes.clear();
  if (app_.GetStore().GetCurrentTeacher()) lists.LoadClassList(app_.GetStore());
  FillClassList();
  ClassSelected();
}

// Fields and lists lie where content/art/pools/login.py paints their grounds.
void SLoginScreen::CreateScreenParts() {
  SOrbLoginScreen::CreateScreenParts();
  firstNameRect_ = {349, 191, 467, 215};
  lastNameRect_ = {479, 191, 606, 215};
  scenery_.Show(GetContainer(), 2);
  const STeacherOptionsDob& options = app_.GetOptions();
  if (options.allowPlayandPracticeMode) CreatePlayAndPracticeButton();
  if (!options.rolloverButtons) return;
  if (continueButton_) continueButton_->SetTrackSound(SDatFileManager::GetPoolSound("OK", true));
  exitButton_->SetTrackSound(SDatFileManager::GetPoolSound("Quit", true));
}

void SLoginScreen::CreatePlayAndPracticeButton() {
  playAndPractice_.SetId(kPlayAndPracticeButton);
  playAndPractice_.SetReceiver(this);
  playAndPractice_.SetShortcutKey(kModAlt | CharToKeyCode('l'));
  if (app_.GetOptions().rolloverButtons) {
    playAndPractice_.SetTrackSound(SDatFileManager::GetPoolSound("PlayPrac", true));
  }
  playAndPractice_.SetAnimation(SDatFileManager::GetPoolAnimation("BTN_PLAY_AND_PRACTICE", true));
  playAndPractice_.SetLayer(6);
  playAndPractice_.SetContainer(GetContainer());
}

std::unique_ptr<ICtrlDefaultRing> SLoginScreen::CreateDefaultRing() {
  return std::make_unique<SSobCtrlEmptyDefaultRing>();
}

void SLoginScreen::LayoutLists() {
  studentList_->SetBounds({348, 27, 600, 159});
  if (classList_) classList_->SetBounds({179, 27, 306, 159});
  for (SSprite* label : {classListLabel_, studentListLabel_}) {
    if (label) label->SetLayer(4);
  }
}

void SLoginScreen::Opened() {
  SOrbLoginScreen::Opened();
  STPWApp& app = STPWApp::Get();
  if (!app.GetOptions().backgroundMusic) StopScreenSound();
  app.PlayTheme(*this);
  if (!app.GetOptions().fatherTimeNarration) {
    SoundStopChannel(kPageChannel);
    return;
  }
  SSoundListObj greeting;
  const bool first = RandomInRange(1, 2) == 1;
  for (const char* name : {first ? "Login1" : "Login2", first ? "Login4" : "Login3"}) {
    if (SSound* sound = SDatFileManager::GetPoolSound(name, true)) greeting.AddSound(*sound);
  }
  greeting.Play(kPageChannel);
}

bool SLoginScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (id == STeacherList::kId) {
    if (code == kNotifyValueChanged && !app_.IsLoginBusy()) TeacherChosen();
    return true;
  }
  if (id != kPlayAndPracticeButton || code != kNotifyActivated) {
    return SOrbLoginScreen::ReceiveCtrlNotify(id, code);
  }
  GetHost()->GoToScreen(screen::kPlayPractice, app_.GetSettings().screenFade);
  return true;
}
