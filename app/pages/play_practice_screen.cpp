#include "app/pages/play_practice_screen.h"

#include "app/pages/texts.h"
#include "app/shell/screen_names.h"
#include "app/shell/texts.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_codes.h"

namespace {

enum ControlId : uint16_t { kOk, kLoginScreen, kAccuracy, kSpeed, kMissions, kLevels };

constexpr int kMaxAccuracy = 100;
constexpr int kButtonLayer = 4, kListLayer = 5;  // an open list covers the buttons

}  // namespace

SPlayPracticeScreen::SPlayPracticeScreen(SScreenContainer* host)
    : STPWScreen(host, screen::kPlayPractice) {
  if (!App().IsPlayAndPractice()) App().EnterPlayAndPractice();
}

// --- Building

void SPlayPracticeScreen::Started() {
  if (!GetContainer()) return;
  scenery_.Show(GetContainer(), 0);
  ground_.ShowFrame(SDatFileManager::GetPoolAnimation("SPR_POPUPBKGND", true), 0);
  ground_.SetContainer(GetContainer());

  const int mission = App().GetMission();
  SetUpList(missions_, kMissions, {63, 76, 317, 112});
  SetUpList(levels_, kLevels, {365, 76, 565, 116});
  FillMissions(App().GetLastMission());
  missions_.SetValue(mission - 1);
  FillLevels(mission);
  levels_.SetValue(Options().vocabLevel - (mission > kLastPrimaryMission ? 1 : 0));

  SetUpGoal(accuracy_, kAccuracy, {200, 156, 293, 184}, App().GetProgress().accuracy, 3);
  SetUpGoal(speed_, kSpeed, {370, 156, 490, 184}, App().GetProgress().speed, 2);
  SetUpButton(okButton_, kOk, "BTN_OKAY", 'd', "OK");
  SetUpButton(loginButton_, kLoginScreen, "BTN_LOGIN_SCREEN", 'l', "LoginScr");
}

void SPlayPracticeScreen::SetUpButton(SSobRODibButton& button, uint16_t id, const char* art,
                                      char key, const char* sound) {
  button.SetId(id);
  button.SetReceiver(this);
  button.SetShortcutKey(kModAlt | CharToKeyCode(key));
  if (Options().rolloverButtons) button.SetTrackSound(SDatFileManager::GetPoolSound(sound, true));
  button.SetAnimation(SDatFileManager::GetPoolAnimation(art, true));
  button.SetLayer(kButtonLayer);
  button.SetContainer(GetContainer());
}

void SPlayPracticeScreen::SetUpList(STPWTOPopup& list, uint16_t id, const SRect& rect) {
  list.Create("", rect, listFont_);
  list.SetId(id);
  list.SetReceiver(this);
  list.SetLayer(kListLayer);
  list.SetContainer(GetContainer());
}

void SPlayPracticeScreen::SetUpGoal(Goal& goal, uint16_t id, const SRect& rect, int32_t value,
                                    int32_t maxLength) {
  goal.field.Create(SString().Format("%d", value), HAlign::kLeft, rect, fieldFont_);
  goal.field.SetCharFilter(ICtrlEditText::kDigits);
  goal.field.SetMaxLength(maxLength);
  goal.field.SetId(id);
  goal.field.SetReceiver(this);
  goal.field.SetContainer(GetContainer());
  goal.lastValue = value;
}

void SPlayPracticeScreen::FillMissions(int count) {
  missions_.RemoveAllItems();
  for (int mission = 1; mission <= count; ++mission) missions_.AddItem(GetMissionTitle(mission));
}

// The last missions don't exist in the primary level.
void SPlayPracticeScreen::FillLevels(int mission) {
  levels_.RemoveAllItems();
  for (int level = mission > kLastPrimaryMission ? 1 : 0; level < 3; ++level) {
    levels_.AddItem(text::kLevelNames[level]);
  }
}

void SPlayPracticeScreen::Opened() {
  STPWScreen::Opened();
  App().PlayTheme(*this);
}

// --- Choosing

int SPlayPracticeScreen::GetChosenLevel() const {
  return levels_.GetValue() + (GetChosenMission() > kLastPrimaryMission ? 1 : 0);
}

void SPlayPracticeScreen::MissionChosen() {
  const SString level = levels_.GetText();
  FillLevels(GetChosenMission());
  levels_.SetText(level);
  if (levels_.GetValue() < 0) levels_.SetValue(0);
}

void SPlayPracticeScreen::LevelChosen() {
  const int32_t chosen = missions_.GetValue();
  const bool primary = levels_.GetText() == SString(text::kLevelNames[0]);
  FillMissions(primary ? kLastPrimaryMission : kMissionCount);
  if (chosen < missions_.GetItemCount()) missions_.SetValue(chosen);
}

// Leading zeros go at once, and with them the place that the caret had gained.
void SPlayPracticeScreen::GoalTyped(Goal& goal) {
  SBoxEditText& field = goal.field;
  const int32_t value = field.GetValue();
  if (&goal == &accuracy_ && value > kMaxAccuracy) {
    MessageBoxOKByID(text::kAccuracyGoalTooHigh);
    goal.lastValue = kMaxAccuracy;
    field.SetValue(kMaxAccuracy);
    field.SetSelection(0, 0);
    return;
  }
  const int32_t back = value == goal.lastValue ? 1 : 0;
  const int32_t start = std::max(field.GetSelectionAnchor() - back, 0);
  const int32_t end = std::max(field.GetSelectionCaret() - back, 0);
  goal.lastValue = value;
  if (value > 0) {
    field.SetValue(value);
    field.SetSelection(start, end);
  } else {
    field.SetText("");
  }
}

void SPlayPracticeScreen::Begin() {
  STeacherOptionsGameDob& progress = App().GetProgress();
  progress.SetAccuracyGoal(static_cast<int16_t>(accuracy_.field.GetValue()));
  progress.SetSpeedGoal(static_cast<int16_t>(speed_.field.GetValue()));
  progress.Set(progress.currentMissionNumber, static_cast<int16_t>(GetChosenMission()));
  STeacherOptionsDob& options = App().GetOptions();
  options.Set(options.vocabLevel, static_cast<int16_t>(GetChosenLevel()));
  GoTo(screen::kMain);
}

bool SPlayPracticeScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  if (code == kNotifyActivated && id == kOk) {
    Begin();
  } else if (code == kNotifyActivated && id == kLoginScreen) {
    App().LeavePlayAndPractice();
    GoTo(screen::kLogin);
  } else if (code == kNotifyValueChanged && id == kMissions) {
    MissionChosen();
  } else if (code == kNotifyValueChanged && id == kLevels) {
    LevelChosen();
  } else if (code == kNotifyTextChanged && (id == kAccuracy || id == kSpeed)) {
    GoalTyped(id == kAccuracy ? accuracy_ : speed_);
  } else {
    return STPWScreen::ReceiveCtrlNotify(id, code);
  }
  return true;
}
