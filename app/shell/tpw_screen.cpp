#include "app/shell/tpw_screen.h"

#include "app/shell/caps_lock_dialog.h"
#include "app/shell/screen_names.h"
#include "app/shell/sound_channels.h"
#include "app/shell/texts.h"
#include "data/objects/keyboard_keys.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/controls/on_screen/sob_default_ring.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/events/key_codes.h"

namespace {

constexpr char kSharedPool[] = "TPWSCRN";
constexpr int kNoActivity = -1;

constexpr uint16_t AltKey(char letter, uint16_t more = 0) {
  return static_cast<uint16_t>(kModAlt | more | (kKeyA + letter - 'a'));
}

// A hint may be wider than its button. So four hints stand above their buttons, a row higher than
// those that lie on theirs.
SHintPlace GetHintPlace(uint16_t button) {
  using enum STPWScreen::NavButton;
  const bool isRaised = button == kNavMainMenu || button == kNavPrint || button == kNavCharts ||
                        button == kNavDareZovez;
  return isRaised ? SHintPlace{{SHintRule::kCentred}, {SHintRule::kEndsAt, 3}}
                  : STPWScreen::kHintOnButton;
}

bool HasBackground(const SString& pool) {
  const SPoolFile* file = SDatFileManager::FindPool(pool);
  return file && !file->Header().backgroundDib.IsEmpty();
}

}  // namespace

struct STPWScreen::NavInfo {
  const char* art;
  uint16_t key;
  const char* sound;  // while the pointer is over it
  void (STPWScreen::*go)();
  int activity;  // that has to belong to the mission
};

constexpr STPWScreen::NavInfo STPWScreen::kNavInfo[] = {
    {"BTN_LESSON", AltKey('l'), "Lesson", &STPWScreen::GoLesson, kNoActivity},
    {"BTN_NOTEBOOK", AltKey('n'), "Notebook", &STPWScreen::GoJournal, kJournal},
    {"BTN_CHARTS", AltKey('h', kModShift), "Charts", &STPWScreen::GoCharts, kNoActivity},
    {"BTN_PRINT", AltKey('p'), "Print", &STPWScreen::Print, kNoActivity},
    {"BTN_MAINMENU", AltKey('m'), "MainMenu", &STPWScreen::GoMainMenu, kNoActivity},
    {"BTN_RODURURU", AltKey('y'), "Rodururu", &STPWScreen::GoRodururu, kRodururu},
    {"BTN_ZIDOVIDUZIDADEVA", AltKey('w'), "WindTyp", &STPWScreen::GoZidoviduziDadeva,
     kZidoviduziDadeva},
    {"BTN_DAREZOVEZ", AltKey('e', kModShift), "DareZove", &STPWScreen::GoDareZovez, kDareZovez},
    {"BTN_RADEDUVEZORIDIDU", AltKey('d'), "DictStat", &STPWScreen::GoRadeduvezOrididu,
     kRadeduvezOrididu},
    {"BTN_ZIVADAVEVI", AltKey('k'), "KeyFig", &STPWScreen::GoZivAdavevi, kZivAdavevi},
};

STPWScreen::STPWScreen(SScreenContainer* host, const SString& name)
    : SSobScreen(host, name, &STPWApp::Get().GetSettings().contentSize, HasBackground(name)) {
  LoadExtraPool(kSharedPool);
  for (uint16_t id = kNavLesson; id < kNavAll; ++id) {
    navButtons_[id].SetId(id);
    navButtons_[id].SetHintPlace(GetHintPlace(id));
  }
}

STPWScreen::~STPWScreen() = default;

// --- The bar

template <class Do>
void STPWScreen::ForNavButtons(uint16_t id, Do action) {
  for (auto& [buttonId, button] : navButtons_) {
    if (id == kNavAll || id == buttonId) action(button);
  }
}

bool STPWScreen::IsNavButtonEnabled(uint16_t id) const {
  static_assert(HasAllActivities(kNavInfo, &NavInfo::activity));
  const int activity = kNavInfo[id - kNavLesson].activity;
  const int16_t mission = App().GetMission();
  if (id == kNavCharts) return !App().IsPlayAndPractice();
  if (id == kNavPrint) return Options().allowPrinting;
  if (activity == kNoActivity) return true;
  if (App().IsPlayAndPractice() && (activity != kRodururu || mission >= 4)) return true;
  // Activities use the keys of the mission, so these come first.
  return Options().GetMissionActivity(activity, mission) != kActivityOff &&
         (App().GetGame().lessonDob.HasTaughtKeysOf(mission) ||
          App().GetProgress().GetActivityDone(kLesson, mission));
}

void STPWScreen::SetUpNavButtons(uint16_t id, int layer) {
  ForNavButtons(id, [&](SSobRODibButton& button) {
    const NavInfo& info = kNavInfo[button.GetId() - kNavLesson];
    button.SetShortcutKey(info.key);
    if (Options().rolloverButtons) {
      button.SetTrackSound(SDatFileManager::GetPoolSound(info.sound, true));
    }
    button.SetAnimation(SDatFileManager::GetPoolAnimation(info.art, true));
    button.SetReceiver(this);
    button.SetLayer(layer);
    button.SetContainer(GetContainer());
    button.SetEnabled(IsNavButtonEnabled(button.GetId()));
  });
}

void STPWScreen::EnableNavButtons(uint16_t id, bool on) {
  ForNavButtons(id, [&](SSobRODibButton& button) { button.SetEnabled(on); });
}

void STPWScreen::RemoveNavButtons(uint16_t id) {
  ForNavButtons(id, [](SSobRODibButton& button) { button.SetContainer(nullptr); });
}

void STPWScreen::SetNavHintPlace(uint16_t id, const SHintPlace& place) {
  ForNavButtons(id, [&](SSobRODibButton& button) { button.SetHintPlace(place); });
}

bool STPWScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code == kNotifyActivated && id >= kNavLesson && id < kNavAll) {
    const auto go = kNavInfo[id - kNavLesson].go;
    (this->*go)();
  }
  return false;
}

std::unique_ptr<ICtrlDefaultRing> STPWScreen::CreateDefaultRing() {
  return std::make_unique<SSobCtrlEmptyDefaultRing>();
}

// --- Going elsewhere

void STPWScreen::GoTo(const SString& screenName) {
  GetHost()->GoToScreen(screenName, App().GetSettings().screenFade);
}

// Whoever repeats a lesson may have meant to go on. In Play and Practice there is nothing to go on
// to.
void STPWScreen::GoLesson() {
  const bool isDone = App().GetProgress().GetActivityDone(kLesson, App().GetMission());
  if (isDone && !App().IsPlayAndPractice() &&
      MessageBoxByID(text::kAskRepeatLesson, MsgBtnsYesNoDefNo) != kMsgYes) {
    return;
  }
  GoTo(screen::kHomeReminder);
}

void STPWScreen::GoDareZovez() {
  App().SetDictation(false);
  GoTo(screen::kDictWarp);
}

void STPWScreen::GoRadeduvezOrididu() {
  App().SetDictation(true);
  GoTo(screen::kDictWarp);
}

// --- The guard against Caps Lock

void STPWScreen::Opened() {
  if (watchesCapsLock_) App().ShowCapsLockDialog();
}

void STPWScreen::Update() {
  if (watchesCapsLock_) App().ShowCapsLockDialog();
  SSobScreen::Update();
}

int STPWScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  if (code != kKeyCapsLock || !watchesCapsLock_) return SSobScreen::KeyDown(code, event, ch);
  App().ShowCapsLockDialog();
  return kKeyHandled;
}

// --- For lessons and activities

bool STPWScreen::UsesLargeText() const {
  constexpr int kAlways = 1, kForBeginners = 2;
  return Options().textSize == kAlways ||
         (Options().textSize == kForBeginners && App().GetMission() < 9);
}

void STPWScreen::AddSound(SSoundListObj& sounds, const SString& name) {
  if (SSound* sound = SDatFileManager::GetPoolSound(name, true)) sounds.AddSound(*sound);
}

void STPWScreen::AddKeyName(SSoundListObj& sentence, char key) {
  if (key >= 'A' && key <= 'Z') AddSound(sentence, "TypeShif");
  if (const SKeySign* sign = FindKeySign(key)) AddSound(sentence, SString("Type") + sign->sound);
}

void STPWScreen::Say(SSoundListObj& sentence) {
  SoundStopChannel(kKeyNameChannel);
  sentence.Play(kNarrationChannel);
}

void STPWScreen::Narrate(std::initializer_list<const char*> sounds) const {
  if (!Options().fatherTimeNarration) return;
  SSoundListObj speech;
  for (const char* sound : sounds) AddSound(speech, sound);
  Say(speech);
}

void STPWScreen::SayKeyName(char key) const {
  if (!Options().keyVoiceOver || !key || SoundIsChannelPlaying(kNarrationChannel)) return;
  SSoundListObj name;
  AddKeyName(name, key);
  name.Play(kKeyNameChannel);
}

void STPWScreen::PlayEffect(const SString& name) const {
  if (!Options().soundEffects) return;
  if (SSound* sound = SDatFileManager::GetPoolSound(name, true)) sound->Play();
}

bool STPWScreen::RecordResult(const SActivityResult& result) {
  App().GetProgress().SetActivityDone(result.activity, result.mission, true);
  missionInfo_.UpdateIcons();
  return App().RecordActivityResult(result);
}

bool STPWScreen::RecordLessonResult(int16_t postAccuracy, int16_t postWpm) {
  const SLessonScores scores = App().ComputeLessonScores();
  return RecordResult({.activity = kLesson,
                       .mission = App().GetMission(),
                       .scoreWpm = scores.lastWpm,
                       .accuracy = scores.lastAccuracy,
                       .avgWpm = scores.allWpm,
                       .avgAcc = scores.allAccuracy,
                       .postWpm = postWpm,
                       .postAcc = postAccuracy});
}
