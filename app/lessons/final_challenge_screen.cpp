#include "app/lessons/final_challenge_screen.h"

#include "app/lessons/texts.h"
#include "app/printing/texts.h"
#include "app/shell/pool_sprites.h"
#include "app/shell/screen_names.h"
#include "app/shell/sentence_spaces.h"
#include "app/shell/sound_channels.h"
#include "app/shell/texts.h"
#include "app/typing/lesson_content.h"
#include "data/objects/typing_scores.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/foundation/file_type.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/drawing/palette.h"

namespace {

// What the animations report.
enum Cue : int32_t { kIntroOver = 0, kLeavingOver = 1, kFiguresDue = 2 };
enum Message : uint32_t {
  kWrongKey = 1000,
  kLineDone = 1001,
  kRightKey = 1002,
  kNextLineDue = 1003,
  kMayGoOn = 1004,
};

constexpr int32_t kLinePause = 500;  // ms
constexpr int32_t kLateKeys = 1000;

}  // namespace

// --- The text

bool FinalChallengeText::Load(const SFileSpec& file, int mission, int level, int spaces) {
  constexpr uint32_t kTypes[] = {FourCode("fc_P"), FourCode("fc_I"), FourCode("fc_A")};
  SXResFile resources(file);
  if (!resources.Open()) return false;
  lines_ = LoadTextLines(resources, kTypes[level == 0 || level == 1 ? level : 2], mission);
  for (SString& line : lines_) SetSentenceSpaces(line, spaces);
  std::erase_if(lines_, [](const SString& line) { return line.IsEmpty(); });
  return !lines_.empty();
}

SString FinalChallengeText::GetLine(int index) const {
  return index >= 0 && index < GetCount() ? lines_[index] : SString();
}

// --- Building

SFinalChallengeScreen::SFinalChallengeScreen(SScreenContainer* host)
    : STypingScreen(host, screen::kFinalChallenge), lineFont_(UsesLargeText() ? 22 : 16) {}

void SFinalChallengeScreen::Started() {
  if (!GetContainer()) return;
  GetContainer()->BeginChange();
  STypingScreen::Started();
  SetUpLessonButtons();
  SetUpSprite(grounds_[0], "TYPING_AREA_BKND", 1, GetContainer());
  SetUpSprite(grounds_[1], "TYPING_AREA_BKND2", 2, GetContainer());
  SetUpSprite(disabledMission_, "DISABLED_MISSION", 12, GetContainer());
  SetUpLine();

  for (int i = 0; i < kIntroParts; ++i) {
    SetUpSprite(intro_[i], SString().Format("INTRO_%d", i), 6 + i, GetContainer());
  }
  intro_[3].StartAtLabel(SString().Format("LESSON_%d", App().GetMission()));
  intro_[4].Player().SetNotify(this, kIntroOver);
  for (int i = 0; i < kLeavingParts; ++i) {
    SetUpSprite(leaving_[i], SString().Format("LEAVING_%d", i), 6 + i);
  }
  leaving_[0].Player().SetNotify(this, kLeavingOver);

  hasText_ = text_.Load(GetContentFile(text::kFinalChallengeFile), App().GetMission(),
                        Options().vocabLevel, Options().spacesAfterPeriod);
  current_ = text_.NextLine();
  ShowLine();
  GetContainer()->EndChange();
}

void SFinalChallengeScreen::SetUpLine() {
  line_.SetNotify(this, kWrongKey, kLineDone, kRightKey);
  line_.SetFont(lineFont_);
  line_.SetLetterSpacing(UsesLargeText() ? 2 : 1);
  line_.SetColors(kBlack, kBlack, kBlack);
  line_.SetCaretWidth(2);
  line_.SetShowWrongCharacters(true);
  line_.SetLayer(3);
  line_.SetTargetArea({92, 98, 562, 138});
  line_.SetTypedArea({92, 165, 562, 205});
  delay_.SetContainer(GetContainer());
  lateKeys_.SetContainer(GetContainer());
}

void SFinalChallengeScreen::ShowLine() {
  line_.SetText(current_);
  line_.SetCaretActive(true);
}

void SFinalChallengeScreen::Opened() {
  STypingScreen::Opened();
  if (!hasText_) {
    AnnounceMissingContent(text::kFinalChallenge, GetContentFile(text::kFinalChallengeFile));
  } else {
    Narrate({"FinalChallenge"});
  }
}

// --- Beginning and end

bool SFinalChallengeScreen::ReceiveOrbMsg(const void*, int32_t code) {
  switch (code) {
    case kIntroOver:
      // The end may be reported when the student has skipped the rest already.
      if (intro_[0].GetContainer()) EndIntro();
      break;
    case kLeavingOver:
      Leave();
      break;
    case kFiguresDue:
      grounds_[1].SetContainer(nullptr);
      accuracyFigure_.SetContainer(GetContainer());
      speedFigure_.SetContainer(GetContainer());
      report_.ClearValues();
      break;
  }
  return false;
}

bool SFinalChallengeScreen::SkipIntro() {
  if (!intro_[0].GetContainer()) return false;
  for (SASprite& ground : grounds_) ground.StartAtLabel("MAIN_BKND");
  EndIntro();
  return true;
}

void SFinalChallengeScreen::EndIntro() {
  disabledMission_.SetContainer(nullptr);
  for (SASprite& part : intro_) part.SetContainer(nullptr);
  GetMissionInfo().SetEnabled(true);
  if (!hasText_) return;
  line_.SetContainer(GetContainer());
}

void SFinalChallengeScreen::ShowGoOnHint() {
  goOnHint_.SetupStyled({320, 40, 572, 68}, text::kPressKeyToGoOn, hintFont_, kWhite,
                        HAlign::kRight, VAlign::kMiddle);
  goOnHint_.SetLayer(5);
  goOnHint_.SetContainer(GetContainer());
}

void SFinalChallengeScreen::GoOn() {
  if (!goOnHint_.GetContainer()) return;
  GetContainer()->BeginChange();
  goOnHint_.SetContainer(nullptr);
  GetMissionInfo().SetEnabled(false);
  for (SASprite& part : leaving_) part.SetContainer(GetContainer());
  disabledMission_.GoToFrame(0);
  disabledMission_.SetContainer(GetContainer());
  GetContainer()->EndChange();
}

bool SFinalChallengeScreen::LeaveEarly() {
  if (!leaving_[0].GetContainer()) return false;
  Leave();
  return true;
}

void SFinalChallengeScreen::Leave() {
  if (!std::exchange(left_, true)) GoMainMenu();
}

// --- Typing

void SFinalChallengeScreen::Type(uint8_t code, const KeyEvent& event, char ch) {
  if (line_.GetContainer()) line_.KeyDown(code, event, ch);
}

bool SFinalChallengeScreen::ReceiveMsg(uint32_t code, uint32_t parameter) {
  switch (code) {
    case kWrongKey:
      typingTime_.Start();
      ++keystrokes_;
      SayKeyName(line_.GetExpected());
      return true;
    case kRightKey:
    case kLineDone:
      SoundStopChannel(kKeyNameChannel);
      typingTime_.Start();
      ++keystrokes_;
      ++correctKeystrokes_;
      if (code == kLineDone) NextLine();
      return true;
    case kNextLineDue:
      ShowLine();
      return true;
    case kMayGoOn:
      ShowGoOnHint();
      return true;
    default:
      return STypingScreen::ReceiveMsg(code, parameter);
  }
}

void SFinalChallengeScreen::NextLine() {
  current_ = text_.NextLine();
  if (!current_.IsEmpty()) return delay_.Start(kLinePause, this, kNextLineDue);
  ShowScore();
}

// --- The scores

void SFinalChallengeScreen::ShowScore() {
  const int16_t accuracy = ComputeAccuracy(keystrokes_, correctKeystrokes_);
  const bool hasSpeed = App().IsSpeedGoalActive();
  const int16_t speed = hasSpeed ? ComputeWPM(keystrokes_, typingTime_.GetElapsed() * 0.001) : -1;

  GetContainer()->BeginChange();
  SetUpNavButtons(kNavPrint, kButtonLayer);
  line_.SetContainer(nullptr);
  ShowFigure(accuracyFigure_, {360, 93, 450, 148},
             SString().FormatArgs(text::kPercent, std::to_string(accuracy)));
  ShowFigure(speedFigure_, {360, 156, 455, 206}, hasSpeed ? std::to_string(speed) : "");
  SetUpSprite(report_, hasSpeed ? "REPORT" : "REPORT_NO_WPM", 4, GetContainer());
  report_.SetCueReceiver(this);
  report_.SetLabelValue("SHOW_SCORE", kFiguresDue);
  lateKeys_.Start(kLateKeys, this, kMayGoOn);
  GetContainer()->EndChange();

  // With the record the scores of the lesson are gone.
  const SLessonScores scores = App().ComputeLessonScores();
  result_ = {.studentName = App().GetLogin().studentLogin.GetDisplayName(),
             .mission = App().GetMission(),
             .lessonAccuracy = scores.lastAccuracy,
             .lessonSpeed = scores.lastWpm,
             .accuracy = accuracy,
             .speed = speed,
             .lines = {}};
  for (int i = 0; i < text_.GetCount(); ++i) result_.lines.push_back(text_.GetLine(i));
  if (!RecordLessonResult(accuracy, speed)) MessageBoxOKByID(text::kResultNotStored);
  SLessonDob& lesson = App().GetGame().lessonDob;
  lesson.Set(lesson.lesnExStage, SLessonDob::kFinished);
}

void SFinalChallengeScreen::ShowFigure(STextSob& figure, const SRect& place, const SString& value) {
  figure.SetupStyled(place, value, scoreFont_, kBlack, HAlign::kCenter, VAlign::kMiddle);
  figure.SetLayer(5);
}

void SFinalChallengeScreen::Print() { SPrintFinalChallenge(result_).Print(); }
