#include "app/pages/main_screen.h"

#include "app/pages/texts.h"
#include "app/printing/student_print_jobs.h"
#include "app/shell/pool_sprites.h"
#include "app/shell/screen_names.h"
#include "app/shell/sound_channels.h"
#include "app/shell/texts.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/foundation/random.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/events/key_codes.h"

namespace {

enum ControlId : uint16_t {
  kLoginButton = 2101,
  kNextButton = 2102,
  kLessonButton = 2104,
  kCertificateButton = 2105,
};
enum Message : uint32_t { kIdleTooLong = 1, kAmbientDue = 2 };

constexpr int32_t kIdleTime = 10000;  // ms
constexpr int32_t kFirstAmbientTime = 15000, kAmbientTime = 10000;

constexpr SColor kGreen = 0x00C800;
constexpr SColor kAmber = 0x00CAFF;

// Name, number, "keys:", keys.
const SRect kTextPlaces[] = {
    {212, 150, 400, 178}, {284, 175, 300, 199}, {305, 175, 345, 199}, {345, 175, 380, 199}};

constexpr int kTextLayer = 2, kToDoLayer = 3, kMovieLayer = 5, kSignLayer = 6, kButtonLayer = 7;

// The lines of the to-do list from the top, with their heights. The lesson stands above them.
struct ToDoLine {
  SActivity activity;
  const char* art;
  int32_t height;
};
constexpr ToDoLine kToDo[] = {
    {kZidoviduziDadeva, "MISSION_ZIDOVIDUZIDADEVA", 32},
    {kRodururu, "MISSION_RODURURU", 25},
    {kDareZovez, "MISSION_DAREZOVEZ", 38},
    {kZivAdavevi, "MISSION_ZIVADAVEVI", 19},
    {kRadeduvezOrididu, "MISSION_RADEDUVEZORIDIDU", 28},
};
static_assert(HasAllActivities(kToDo, &ToDoLine::activity, {kJournal}));  // it stands below them
constexpr int32_t kToDoTop = 254;

}  // namespace

SMainScreen::SMainScreen(SScreenContainer* host) : STPWScreen(host, screen::kMain) {
  STeacherOptionsGameDob& progress = App().GetProgress();
  if (App().GetMission() > App().GetLastMission()) {
    progress.Set(progress.currentMissionNumber, App().GetLastMission());
  }
  if (App().GetGame().handSkinTone < 0) ChooseHands();
}

// Nobody is asked whether to save a game only because it got hands.
void SMainScreen::ChooseHands() {
  App().GetGame().handSkinTone = static_cast<int16_t>(RandomInRange(0, 2));
}

bool SMainScreen::IsLessonDone() const {
  return App().GetProgress().GetActivityDone(kLesson, App().GetMission());
}

bool SMainScreen::CameFrom(const char* screen) const {
  return GetHost()->GetPreviousName() == screen;
}

// --- Building

void SMainScreen::Started() {
  if (!GetContainer()) return;
  GetContainer()->BeginChange();
  App().CheckCourseReopened();
  for (STimerSob2* timer : {&idleTimer_, &ambientTimer_}) timer->SetContainer(GetContainer());

  ShowText(kName, App().GetLogin().studentLogin.GetDisplayName(), kGreen);
  ShowToDoList();
  CreateButtons();
  BuildScene();
  GetContainer()->EndChange();
}

void SMainScreen::ShowText(Text text, const SString& value, SColor color) {
  const bool isName = text == kName;
  texts_[text].SetupStyled(kTextPlaces[text], value, isName ? nameFont_ : headerFont_, color,
                           isName ? HAlign::kCenter : HAlign::kLeft, VAlign::kMiddle);
  texts_[text].SetLayer(kTextLayer);
  texts_[text].SetContainer(GetContainer());
}

void SMainScreen::ShowPicture(SSprite& sprite, const char* name, int frame, int layer) {
  sprite.ShowFrame(SDatFileManager::GetPoolAnimation(name, true), frame);
  sprite.SetLayer(layer);
  sprite.SetContainer(GetContainer());
}

void SMainScreen::Play(Movie movie, int layer) {
  constexpr const char* kNames[kMovieCount] = {
      "BLINKING_LIGHTS",
      "DRIVER",
      "FATHER_TIME_MOVIE",
      "FATHER_TIME_COLLAPSE_LEFT",
      "FATHER_TIME_COLLAPSE_RIGHT",
      "FATHER_TIME_COLLAPSE_LINES",
      "FP_BACKGROUND_MASK",
      "FP_BACKGROUND_LINES",
      "FP_FATHER_TIME",
      "FP_FATHER_TIME_MOUTH",
      "FP_BACKGROUND_INFO_LEFT",
      "FP_BACKGROUND_INFO_RIGHT",
  };
  SetUpSprite(movies_[movie], kNames[movie], layer, GetContainer());
}

void SMainScreen::SetUpButton(SSobROAnimButton& button, uint16_t id, const char* art, uint16_t key,
                              const char* sound) {
  const auto find = [&](const char* look) {
    return SDatFileManager::GetPoolAnimation(SString(art) + look, false);
  };
  button.SetId(id);
  button.SetReceiver(this);
  button.SetShortcutKey(key);
  if (sound && Options().rolloverButtons) {
    button.SetTrackSound(SDatFileManager::GetPoolSound(sound, true));
  }
  button.SetUpAnimation(find("_UP"));
  button.SetDownAnimation(SDatFileManager::GetPoolAnimation(SString(art) + "_DOWN", true));
  button.SetCursorOverAnimation(find("_CURSOROVER"));
  button.SetFocusAnimation(find("_FOCUS"));
  button.SetDisabledAnimation(find("_DISABLED"));
  button.SetLayer(kButtonLayer);
  button.SetContainer(GetContainer());
}

void SMainScreen::SetUpActivityButtons() {
  for (uint16_t id : {kNavNotebook, kNavCharts, kNavRodururu, kNavZidoviduziDadeva, kNavDareZovez,
                      kNavRadeduvezOrididu, kNavZivAdavevi}) {
    SetUpNavButtons(id, kButtonLayer);
  }
  nextButton_.SetEnabled(App().IsMissionComplete());
  // Return presses what is to be done next.
  const bool goesOn = App().IsMissionComplete() && !App().IsPlayAndPractice();
  (goesOn ? nextButton_ : lessonButton_).TakeFocus();
}

void SMainScreen::CreateButtons() {
  const auto altKey = [](char letter) {
    return static_cast<uint16_t>(kModAlt | CharToKeyCode(letter));
  };
  SetUpButton(lessonButton_, kLessonButton, "LESSON", altKey('l'), nullptr);
  lessonButton_.SetNumber(App().GetMission());
  SetUpButton(nextButton_, kNextButton, "NEXT_MISSION", altKey('m'), "NEXTMISSION");
  SetUpButton(loginButton_, kLoginButton, "BACK_TO_LOGIN", kKeyEscape, "BACK_TO_LOGIN");
  SetUpActivityButtons();
}

// Play and Practice has no list: there is nothing that must be done.
void SMainScreen::ShowToDoList() {
  if (App().IsPlayAndPractice()) return;
  const int16_t mission = App().GetMission();
  const STeacherOptionsGameDob& progress = App().GetProgress();
  GetContainer()->BeginChange();
  ShowText(kNumber, SString().Format("%d", mission), kGreen);
  ShowText(kKeysLabel, text::kKeysOfMission, kAmber);
  ShowText(kKeys, GetMissionKeys(mission), kGreen);

  SSprite* line = toDo_;
  ShowPicture(*line++, "MISSION_LESSON", IsLessonDone() ? 0 : mission, kToDoLayer);
  int32_t y = kToDoTop;
  int count = 1;
  const auto show = [&](SActivity activity, const char* art, bool moves) {
    const bool shown = Options().GetMissionActivity(activity, mission) == kActivityRequired;
    if (shown) {
      ShowPicture(*line, art, progress.GetActivityDone(activity, mission) ? 0 : 1, kToDoLayer);
      if (moves) line->MoveTo({line->GetTopLeft().x, y});
    } else {
      line->SetContainer(nullptr);
    }
    ++line;
    return shown;
  };
  for (const ToDoLine& toDo : kToDo) {
    if (!show(toDo.activity, toDo.art, true)) continue;
    y += toDo.height;
    ++count;
  }
  // In a full list the notebook finds no room below the others.
  const bool full = count == 6 || (count == 5 && Options().GetMissionActivity(
                                                     kZivAdavevi, mission) == kActivityOff);
  show(kJournal, full ? "MISSION_NOTEBOOK_UPPER" : "MISSION_NOTEBOOK_LOWER", !full);
  GetContainer()->EndChange();
}

void SMainScreen::BuildScene() {
  backdrop_.SetRect({{0, 0}, GetSize()});
  backdrop_.SetLayer(0);
  backdrop_.SetContainer(GetContainer());
  ShowPicture(frame_, "FRAME", 0, 1);
  Play(kLights, 1);
  Play(kDriver, 1);
  if (App().IsPlayAndPractice()) {
    ShowPicture(info_, "PLAY_PRACTICE_INFO_BACKGROUND", 0, kMovieLayer);
    Play(kGuide, kMovieLayer);
    texts_[kKeysLabel].SetContainer(nullptr);
    texts_[kKeys].SetContainer(nullptr);
  } else if (App().IsMissionComplete() && App().GetMission() == App().GetLastMission()) {
    ShowFinalPayoff();
  } else if (CameFrom(screen::kLogin)) {
    ShowPicture(info_, "MISSION_INFO_BACKGROUND", 0, kMovieLayer);
    Play(kCollapseLines, kSignLayer);
    Play(kGuide, kMovieLayer);
    movies_[kGuide].Player().SetNotify(this, 0);
  }
}

// The guide has introduced the mission. His picture folds up, and the list below it can be seen.
bool SMainScreen::ReceiveOrbMsg(const void*, int32_t code) {
  if (code != 0) return false;
  GetContainer()->BeginChange();
  Play(kCollapseLeft, kSignLayer);
  Play(kCollapseRight, kSignLayer);
  Remove(kGuide);
  info_.SetContainer(nullptr);
  GetContainer()->EndChange();
  return false;
}

// The course is done.
void SMainScreen::ShowFinalPayoff() {
  finalPayoff_ = true;
  idleTimer_.Cancel();  // there is nothing to be done next
  GetContainer()->BeginChange();
  info_.SetContainer(nullptr);
  Remove(kGuide);
  Remove(kCollapseLines);
  nextButton_.SetContainer(nullptr);
  if (App().GetGame().displayFinalPayoff) {
    Play(kPayoffMask, kMovieLayer);
    Play(kPayoffLines, kSignLayer);
    Play(kPayoffGuide, kMovieLayer);
    Play(kPayoffMouth, kMovieLayer);
    Play(kPayoffInfoLeft, kSignLayer);
    Play(kPayoffInfoRight, kSignLayer);
  }
  SetUpButton(certificateButton_, kCertificateButton, "PRINT_CERT", kModAlt | CharToKeyCode('m'),
              "PRINT_CERT");
  certificateButton_.SetEnabled(Options().allowPrinting);
  GetContainer()->EndChange();
}

// --- What is heard

void SMainScreen::Opened() {
  STPWScreen::Opened();
  SGameDob& game = App().GetGame();
  if (finalPayoff_) {
    if (!App().RecordCourseCompleted()) MessageBoxOKByID(text::kResultNotStored);
    if (!App().IsThemeSoundPlaying() && Options().backgroundMusic) {
      SetScreenSound(SDatFileManager::GetPoolSound("FP_AMB", true), true);
    }
    if (!Options().fatherTimeNarration || !game.displayFinalPayoff) return;
    SSoundListObj speech;
    speech.AddPause(2000);
    for (const char* part : {"FINAL_PAYOFF_1", "FINAL_PAYOFF_2", "FINAL_PAYOFF_3"}) {
      AddSound(speech, part);
    }
    speech.Play(kNarrationChannel);
    game.Set(game.displayFinalPayoff, false);
    return;
  }
  if (Options().soundEffects) {
    SSoundListObj monitor;
    monitor.AddPause(1700);
    AddSound(monitor, "TV_MONITOR");
    monitor.QueueAll(kPageChannel);
    ambientTimer_.Start(kFirstAmbientTime, this, kAmbientDue);
  }
  SayWelcome();
  idleTimer_.Start(kIdleTime, this, kIdleTooLong);
}

void SMainScreen::NarrateIfSilent(std::initializer_list<const char*> sounds) const {
  if (!SoundIsChannelPlaying(kNarrationChannel)) Narrate(sounds);
}

void SMainScreen::SayWelcome() const {
  if (CameFrom(screen::kLogin)) {
    Narrate({"INTRO-A1", "INTRO-A3"});
  } else if (CameFrom(screen::kPlayPractice)) {
    Narrate({SString().Format("PP_INTRO_%d", RandomInRange(1, 5))});
  } else if (App().IsPlayAndPractice()) {
    NarrateIfSilent({SString().Format("PP_RETURN_%d", RandomInRange(1, 2))});
  } else {
    NarrateIfSilent({"ENCOURAGE-1"});
  }
}

void SMainScreen::PlayAmbientSound() {
  constexpr const char* kSounds[] = {"BLINKING_LIGHTS", "MECHANICAL_SOUND", "CAR_MOVEMENT"};
  PlayEffect(kSounds[RandomInRange(0, 2)]);
}

bool SMainScreen::ReceiveMsg(uint32_t code, uint32_t parameter) {
  const bool handled = STPWScreen::ReceiveMsg(code, parameter);
  if (code == kIdleTooLong) {
    Narrate({IsLessonDone() || App().IsPlayAndPractice() ? "INTRO-A5" : "INTRO-B3"});
    idleTimer_.Start(kIdleTime);
  } else if (code == kAmbientDue) {
    PlayAmbientSound();
    ambientTimer_.Start(kAmbientTime);
  }
  return handled;
}

// Whoever has just logged on, or looked at his charts, may not know that the lesson comes first.
bool SMainScreen::NeedsReminder() const {
  return (CameFrom(screen::kLogin) || CameFrom(screen::kCharts)) && !App().IsPlayAndPractice() &&
         !IsLessonDone();
}

void SMainScreen::OutlineHover(const SPoint&, bool) {
  if (NeedsReminder()) idleTimer_.Start(kIdleTime);
}

// Whoever presses where there is no button is told what to do.
bool SMainScreen::OutlinePressHook(const SPoint& point, bool&) {
  const SPoint inWindow{point.x + GetOrigin().x, point.y + GetOrigin().y};
  if (NeedsReminder() && !GetHost()->GetCtrlManager().FindControlAt(inWindow)) {
    NarrateIfSilent({RandomInRange(0, 1) ? "INTRO-B2" : "INTRO-B3"});
  }
  return false;
}

// --- Going on

bool SMainScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code != kNotifyActivated) return STPWScreen::ReceiveCtrlNotify(id, code);
  switch (id) {
    case kLoginButton:
      App().DoCommand(kCmdOtherStudent);  // may ask about his game, and he may want to stay
      return true;
    case kLessonButton:
      GoLesson();
      return true;
    case kNextButton:
      GoToNextMission();
      return true;
    case kCertificateButton:
      SPrintFinalCertificate({App().GetLogin().studentLogin.GetDisplayName()}).Print();
      return true;
    default:
      return STPWScreen::ReceiveCtrlNotify(id, code);
  }
}

void SMainScreen::GoToNextMission() {
  const int16_t mission = App().GetMission();
  const bool last = mission == App().GetLastMission();
  if (!App().IsMissionComplete()) return;
  if (!App().RecordMissionCompleted()) MessageBoxOKByID(text::kResultNotStored);
  if (last && !App().IsPlayAndPractice()) return;

  STeacherOptionsGameDob& progress = App().GetProgress();
  const int16_t next = last ? 1 : mission + 1;
  progress.Set(progress.currentMissionNumber, next);
  App().CheckCourseReopened();
  ChooseHands();
  App().SaveProgress();

  ShowToDoList();
  lessonButton_.SetNumber(next);
  SetUpActivityButtons();
  const bool finished = next == App().GetLastMission() && App().IsMissionComplete();
  if (finished && !App().IsPlayAndPractice()) ShowFinalPayoff();
}
