#include "app/lessons/lesson_exercises_screen.h"

#include <cmath>
#include <limits>

#include "app/lessons/lesson_goals.h"
#include "app/lessons/texts.h"
#include "app/printing/texts.h"
#include "app/shell/pool_sprites.h"
#include "app/shell/screen_names.h"
#include "app/shell/texts.h"
#include "app/typing/lesson_content.h"
#include "data/objects/typing_scores.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/foundation/random.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_codes.h"
#include "host/desktop/desktop.h"

namespace {

using enum SLessonDob::Stage;

enum Message : uint32_t {
  kLinePassed = 500,  // its score has been shown
  kLineRefused = 501,
  kReportDue = 502,
};

constexpr int kTypingLayer = 7, kGroundLayer = 5;
constexpr int32_t kReportDelay = 500;                    // ms
constexpr uint32_t kHintAfter[] = {4000, 11000, 11000};  // ms, by stage
constexpr SColor kReportColor = 0x440084;

constexpr int32_t kBarTop = 75, kBarBottom = 343;
constexpr int kBarColorIndex = 187;

constexpr int kFirstBoosterMission = 5, kLinesBeforeBooster = 3;
constexpr int kFirstGoalMission = 7;
constexpr int kMostTries = 7;        // before a line is let go,
constexpr int kMostTriesBehind = 2;  // and each one behind it, until he reaches his goals again
constexpr int kLetters = 26;

void Count(SChangeableDob& dob, SArray<int32_t>& counters, int key) {
  counters.EnsureSize(key + 1);
  ++counters[key];
  dob.SetDirty(true);
}

template <class Number>
void Add(SLessonDob& lesson, Number& total, int64_t amount) {
  const int64_t most = std::numeric_limits<Number>::max();
  lesson.Set(total, static_cast<Number>(std::min(total + amount, most)));
}

SString Number(int value) { return std::to_string(value); }

}  // namespace

SLessonExercisesScreen::SLessonExercisesScreen(SScreenContainer* host)
    : SLessonBaseScreen(host, screen::kLessonExercises), typingFont_(UsesLargeText() ? 22 : 16) {
  showsLabels_ = false;
  showsTitle_ = false;
}

// --- Building

void SLessonExercisesScreen::Started() {
  SetHandsTranslucent(false);
  SetUpTypingArea();
  SLessonBaseScreen::Started();
  LayOutStage();
  SetUpSprite(progressGround_, "PROGRESS_BAR_BKND", kGroundLayer, GetContainer());
  progressBar_.SetColor(AppPalette().GetColor(kBarColorIndex));
  progressBar_.SetLayer(kGroundLayer + 1);
  progressBar_.SetContainer(GetContainer());
  UpdateProgressBar();
  reportDelay_.SetContainer(GetContainer());
}

void SLessonExercisesScreen::LoadContent() {
  const SFileSpec file = GetContentFile(TextAt(text::kExerciseFiles, Options().vocabLevel));
  SXResFile resources(file);
  hasContent_ = resources.Open() && content_.Load(resources, App().GetMission(), !UsesLargeText(),
                                                  Options().spacesAfterPeriod);
}

void SLessonExercisesScreen::SetUpTypingArea() {
  if (Lesson().lesnExStage <= kNotBegun) Lesson().Set(Lesson().lesnExStage, kKeyOnSign);
  SetUpSprite(typingArea_, "TYPING_AREA_BKND", kGroundLayer);
  line_.SetFont(typingFont_);
  line_.SetLetterSpacing(UsesLargeText() ? 2 : 1);
  line_.SetColors(kBlack, kBlack, kBlack);
  line_.SetCaretWidth(2);
  line_.SetLayer(kTypingLayer);
  score_.SetLayer(kTypingLayer);
  textBox_.SetLayer(kTypingLayer);
  figures_.SetLayer(kTypingLayer);
}

void SLessonExercisesScreen::LayOutStage() {
  const bool large = UsesLargeText();
  const int stage = std::min<int>(Lesson().lesnExStage, kWholeLines);
  const int32_t scoreTops[] = {90, large ? 107 : 110, 100};
  score_.SetPlace({large ? 150 : 190, scoreTops[stage - 1]});
  label_.StartAtLabel(SString().Format("EXERCISE_%d", stage));
  typingArea_.StartAtLabel(SString().Format("EX_%d", stage));

  line_.SetTargetArea(stage == kWholeLines ? SRect(102, 8, 540, 38) : SRect());
  line_.SetTypedArea(stage == kWholeLines ? SRect(102, 48, 540, 78) : SRect(100, 12, 560, 52));
  if (stage == kKeyBesideLine) {
    textBox_.SetupStyled({260, 57, 375, 97}, "", typingFont_, kBlack, HAlign::kCenter,
                         VAlign::kMiddle);
  }
  const bool introIsOver = typingArea_.GetContainer() != nullptr;
  textBox_.SetContainer(stage == kKeyBesideLine && introIsOver ? GetContainer() : nullptr);
}

void SLessonExercisesScreen::UpdateProgressBar() {
  const int all = content_.CountFrom({});
  const int done = all - CountRemainingLines();
  if (done < 1) return progressBar_.SetRect({});
  const auto height = std::lround(done / static_cast<double>(all) * 268);
  const int32_t top = std::max(kBarBottom - static_cast<int32_t>(height), kBarTop);
  progressBar_.SetRect({630, top, 640, kBarBottom});
}

// --- The beginning

void SLessonExercisesScreen::Opened() {
  SLessonBaseScreen::Opened();
  if (!hasContent_) {
    AnnounceMissingContent(text::kLessonExercise,
                           GetContentFile(TextAt(text::kExerciseFiles, Options().vocabLevel)));
  } else {
    Narrate({"Exercises"});
  }
}

void SLessonExercisesScreen::OnIntroDone() {
  SLessonBaseScreen::OnIntroDone();
  typingArea_.SetContainer(GetContainer());
  SetUpNavButtons(kNavNotebook, kButtonLayer);
  for (uint16_t id = kNavRodururu; id < kNavAll; ++id) SetUpNavButtons(id, kButtonLayer);
  if (!hasContent_) return;
  if (Lesson().lesnExStage >= kReportShown) {  // the student left at the report
    ShowReport("");
    if (!Lesson().IsRecorded()) EndExercises();
    return;
  }

  line_.SetContainer(GetContainer());
  if (Lesson().lesnExStage == kKeyBesideLine) textBox_.SetContainer(GetContainer());
  ShowLine();
  lessonTime_.Start();
}

// --- A line

void SLessonExercisesScreen::ShowLine() {
  typingTime_.Pause();
  lineBegun_ = false;
  keystrokes_ = correctKeystrokes_ = 0;
  SExerciseContent::Position position = SExerciseContent::GetPosition(Lesson());
  const int stage = position.stage;
  const SString text = content_.GetText(position);
  if (text.IsEmpty()) return reportDelay_.Start(kReportDelay, this, kReportDue);

  SExerciseContent::SetPosition(Lesson(), position);
  if (position.stage != stage) LayOutStage();
  line_.SetText(text);
  line_.SetCaretActive(true);
  PromptNextChar();
}

void SLessonExercisesScreen::PromptNextChar() {
  const char ch = line_.GetExpected();
  ClearKeyPrompt(ch, true);
  if (Lesson().lesnExStage == kKeyOnSign) ShowWhichKey(ch, true);
  if (Lesson().lesnExStage == kKeyBesideLine) {
    SString name = KeyText(ch);
    if (ch == ' ') name.MakeLower();
    textBox_.SetText(name);
  }
  hintTime_.Reset();
  hintTime_.Start();
}

void SLessonExercisesScreen::Update() {
  const int stage = Lesson().lesnExStage;
  const bool isTyping = GetCurrentKey() && stage >= kKeyOnSign && stage <= kWholeLines;
  if (isTyping && hintTime_.IsRunning() && hintTime_.GetElapsed() > kHintAfter[stage - 1]) {
    hintTime_.Pause();
    DemonstrateKey();
  }
  SLessonBaseScreen::Update();
}

void SLessonExercisesScreen::Type(uint8_t code, const KeyEvent& event, char ch) {
  hintTime_.Pause();
  score_.Dismiss();
  SLessonBaseScreen::Type(code, event, ch);
}

void SLessonExercisesScreen::OnKeyTyped(uint8_t code, const KeyEvent& event, char typed,
                                        char expected) {
  if (!lineBegun_) typingTime_.Reset();
  lineBegun_ = true;
  typingTime_.Start();
  ++keystrokes_;
  CountKeyStats(code, event, typed, expected);
  if (typed == expected) {
    line_.KeyDown(code, event, typed);
    ++correctKeystrokes_;
    errorCounted_ = false;
  } else {
    CountKeyError(expected, typed);
  }
}

void SLessonExercisesScreen::OnCharAccepted() {
  if (line_.GetExpected()) {
    PromptNextChar();
  } else {
    JudgeLine();
  }
}

// How often each key is typed wrong, for the reports. Shift counts as a key of its own.
void SLessonExercisesScreen::CountKeyStats(uint8_t code, const KeyEvent& event, char typed,
                                           char expected) {
  SDErrorDob& errors = App().GetGame().errorDob;
  const int key = CharToKeyIndex(expected);
  if (key == kNoKey) return;
  const bool needsShift = CharNeedsShift(expected);
  const int shift = ShiftKeyFor(expected);
  Count(errors, errors.keyTypedTotal, key);
  if (needsShift) Count(errors, errors.keyTypedTotal, shift);
  if (typed == expected) return;
  if (needsShift && !(event.modifiers & kModShift)) Count(errors, errors.keyTypedWrong, shift);
  if (!needsShift || code != CharToKeyCode(expected)) Count(errors, errors.keyTypedWrong, key);
}

// A letter that goes wrong too often has to be practised.
void SLessonExercisesScreen::CountKeyError(char expected, char typed) {
  const int key = CharToKeyIndex(expected);
  if (!Options().allowPowerBooster || App().GetMission() < kFirstBoosterMission ||
      Lesson().numLinesPassed <= kLinesBeforeBooster || errorCounted_ || key >= kLetters) {
    return;
  }
  const char letter = KeyIndexToChar(key);
  const bool onlyShiftIsWrong = expected != letter && CharToKeyIndex(typed) == key;
  if (onlyShiftIsWrong) return;
  errorCounted_ = true;
  Count(Lesson(), Lesson().keyErrorsDuringExercises, key);
  const bool isTooOften =
      Lesson().keyErrorsDuringExercises[key] >= Options().numberErrorsPowerBooster;
  if (!powerBoosterKey_ && isTooOften) powerBoosterKey_ = letter;
}

void SLessonExercisesScreen::JudgeLine() {
  typingTime_.Pause();
  ClearKeyPrompt(0, true);
  ShowWhichKey(0, false);
  if (Lesson().lesnExStage == kKeyBesideLine) textBox_.SetText("");
  SLessonScoreSob::Score score;
  const bool passed = TakeLineResult(score);
  if (passed) {
    Lesson().SetTriesUsed(0);
    MoveOn();
  } else {
    RefuseLine(score);
  }
  UpdateProgressBar();
  score_.Show(GetContainer(), score, typingFont_, this, passed ? kLinePassed : kLineRefused);
  // The power may go at any time. But a server may be slow, so the score is seen first.
  CopyToWindow();
  host::Desktop::Current().Present();
  App().SaveProgress();
}

// Milliseconds. A line of one character takes no time at all.
uint32_t SLessonExercisesScreen::GetLineTime() {
  return std::max<uint32_t>(typingTime_.GetElapsed(), 1);
}

// Adds the line to three totals of the lesson. Once they are full they stay as they are: one that
// went on alone would make the scores wrong.
void SLessonExercisesScreen::AddTry(uint32_t& time, int16_t& keystrokes, int16_t& correct) {
  if (keystrokes + keystrokes_ > std::numeric_limits<int16_t>::max()) return;
  Add(Lesson(), time, GetLineTime());
  Add(Lesson(), keystrokes, keystrokes_);
  Add(Lesson(), correct, correctKeystrokes_);
}

// Adds the line to the totals of the lesson, and answers whether it met the goals.
bool SLessonExercisesScreen::TakeLineResult(SLessonScoreSob::Score& score) {
  SLessonDob& lesson = Lesson();
  AddTry(lesson.aveTotalTime, lesson.aveTotalKeystrokes, lesson.aveCorrectKeystrokes);

  score.accuracy = ComputeAccuracy(keystrokes_, correctKeystrokes_);
  score.accuracyMet = score.accuracy >= App().GetProgress().accuracy;
  score.speedMet = true;
  if (App().IsSpeedGoalActive()) {
    score.wpm = ComputeWPM(keystrokes_, GetLineTime() * 0.001);
    score.speedMet = score.wpm >= App().GetProgress().speed;
  }
  if (!score.accuracyMet) Add(lesson, lesson.accRetypes, 1);
  if (!score.speedMet) Add(lesson, lesson.wpmRetypes, 1);
  if (!score.accuracyMet || !score.speedMet) {
    Add(lesson, lesson.generalRetypes, 1);
    return false;
  }
  Add(lesson, lesson.numLinesPassed, 1);
  return true;
}

// The scores of a lesson are those of the last try of each line, also of one that he was let go
// from: the few lines that he passed could make them far better than he types.
void SLessonExercisesScreen::MoveOn() {
  SLessonDob& lesson = Lesson();
  AddTry(lesson.bestTotalTime, lesson.bestTotalKeystrokes, lesson.bestCorrectKeystrokes);
  SExerciseContent::Position position = SExerciseContent::GetPosition(lesson);
  content_.MoveOn(position);
  SExerciseContent::SetPosition(lesson, position);
}

// Whoever only hammers on the keys has all his tries for the next line, too. Otherwise he would be
// through as soon as an honest child.
void SLessonExercisesScreen::RefuseLine(SLessonScoreSob::Score& score) {
  const int tries = Lesson().GetTriesUsed() + 1;
  Lesson().SetTriesUsed(tries);
  if (tries <= kPatience || AreGoalsFixed()) return;
  const SGoals before = GetGoals();
  const SGoals goals =
      LowerMissedGoals(before, GetLowestGoals(), score.accuracyMet, score.speedMet);
  if (goals != before) {
    SetGoals(goals);
    Lesson().SetLoweredGoals();
    score.message.FormatArgs(App().IsSpeedGoalActive() ? text::kGoalsNow : text::kAccuracyGoalNow,
                             Number(goals.accuracy), Number(goals.speed));
  }
  if (tries >= kMostTries) {
    if (goals == before) score.message = text::kOnToNextLine;
    const bool hammers = correctKeystrokes_ * 2 < keystrokes_;
    Lesson().SetTriesUsed(hammers ? 0 : kMostTries - kMostTriesBehind);
    MoveOn();
  }
}

// --- Between lines

bool SLessonExercisesScreen::ReceiveMsg(uint32_t code, uint32_t parameter) {
  switch (code) {
    case kLinePassed:
    case kLineRefused:
      if (!StartPowerBooster() && !OfferGameBreak(code == kLinePassed)) ShowLine();
      return true;
    case kReportDue:
      FinishExercises();
      return true;
    default:
      return SLessonBaseScreen::ReceiveMsg(code, parameter);
  }
}

bool SLessonExercisesScreen::StartPowerBooster() {
  const int mission = LessonOfKey(powerBoosterKey_);
  if (!powerBoosterKey_ || mission < 0 || !CountRemainingLines()) return false;
  SString text;
  text.FormatArgs(text::kPowerBoosterComing, KeyText(powerBoosterKey_));
  SSoundListObj speech;
  if (Options().fatherTimeNarration) {
    AddSound(speech, "PowerBooster5");
    AddKeyName(speech, powerBoosterKey_);
    AddSound(speech, "Reach");
  }
  AnnounceMessage(text, speech, Options().fatherTimeNarration);

  SLessonDob& lesson = Lesson();
  const SString newKeys = NewKeysOfLesson(mission);
  for (const char ch : newKeys.view()) {
    const int key = CharToKeyIndex(ch);
    if (key < lesson.keyErrorsDuringExercises.GetCount()) lesson.keyErrorsDuringExercises[key] = 0;
  }
  lesson.SetDirty(true);
  powerBoosterKey_ = 0;
  App().SetPowerBoosterLesson(mission);
  GoTo(screen::kPowerBooster);
  return true;
}

bool SLessonExercisesScreen::OfferGameBreak(bool hasSucceeded) {
  constexpr uint32_t kMinute = 60000;
  if (!CountRemainingLines() || lessonTime_.GetElapsed() <= Options().gamebreakInterval * kMinute) {
    return false;
  }
  constexpr int kFirstSound = 2, kPraise = kFirstSound + std::ssize(text::kAskGameBreak) - 1;
  const int sound = RandomInRange(kFirstSound, hasSucceeded ? kPraise : kPraise - 1);
  SSoundListObj speech;
  if (Options().fatherTimeNarration) AddSound(speech, SString().Format("GameBreak%d", sound));
  if (MessageBoxByID(text::kAskGameBreak[sound - kFirstSound], MsgBtnsYesNo, kQuestionIcon,
                     speech) != kMsgYes) {
    lessonTime_.Restart();
    return false;
  }
  lessonTime_.Pause();
  App().SetGameBreak(true);
  GoTo(screen::kZivAdavevi);
  return true;
}

// --- The end

void SLessonExercisesScreen::FinishExercises() {
  const SGoals before = GetGoals();
  if (!AreGoalsFixed() && !App().IsPlayAndPractice() && App().GetMission() >= kFirstGoalMission) {
    SetGoals(AdjustGoals(before, GetLowestGoals(), Lesson()));
  }
  ShowReport(DescribeNewGoals(before));
  EndExercises();
}

// Without a Final Challenge this is the end of the lesson.
void SLessonExercisesScreen::EndExercises() {
  if (!Options().allowPostTest && !RecordLessonResult(-1, -1))
    MessageBoxOKByID(text::kResultNotStored);
  Lesson().Set(Lesson().lesnExStage, kReportShown);
  App().SaveProgress();
}

void SLessonExercisesScreen::ShowReport(const SString& goalsText) {
  const SLessonScores scores = App().ComputeLessonScores();
  const SString accuracy = Number(scores.lastAccuracy), speed = Number(scores.lastWpm);
  SString report = SString().FormatArgs(text::kExercisesFinished, accuracy);
  SString figures = SString(text::kAccuracyLabel) + " " + accuracy + "%";
  if (App().IsSpeedGoalActive()) {
    report += SString().FormatArgs(text::kAndSpeed, speed) + goalsText;
    figures += "     " + SString(text::kSpeedLabel) + " " + speed;
  } else {
    report += text::kWithoutSpeed;
  }
  line_.SetContainer(nullptr);
  typingArea_.StartAtLabel("EX_REPORT");
  textBox_.SetupStyled({115, 0, 535, 95}, report, reportFont_, kReportColor, HAlign::kCenter,
                       VAlign::kMiddle);
  textBox_.SetContainer(GetContainer());
  figures_.Setup({320, 150}, figures, figureFont_, kReportColor, HAlign::kCenter, VAlign::kMiddle);
  figures_.SetContainer(GetContainer());
  reportShown_ = true;
}

void SLessonExercisesScreen::GoOn() {
  reportShown_ = false;
  Lesson().Set(Lesson().lesnExStage, Options().allowPostTest ? kChallengeDue : kFinished);
  if (Options().allowPostTest) {
    GoTo(screen::kFinalChallenge);
  } else {
    GoMainMenu();
  }
}

// --- Goals

// In Play and Practice there is no teacher who could want the goals to stay.
bool SLessonExercisesScreen::AreGoalsFixed() const {
  return !Options().allowAutoGoalAdj && !App().IsPlayAndPractice();
}

SGoals SLessonExercisesScreen::GetGoals() const {
  return {App().GetProgress().accuracy, App().GetProgress().speed};
}

SGoals SLessonExercisesScreen::GetLowestGoals() const {
  return {Options().minAccuracyGoal, Options().minWPMGoal};
}

void SLessonExercisesScreen::SetGoals(const SGoals& goals) {
  App().GetProgress().SetAccuracyGoal(goals.accuracy);
  App().GetProgress().SetSpeedGoal(goals.speed);
}

SString SLessonExercisesScreen::DescribeNewGoals(const SGoals& before) const {
  if (!App().IsSpeedGoalActive() || App().IsPlayAndPractice()) return SString();
  const SLessonScores scores = App().ComputeLessonScores();
  const bool areMet = scores.lastAccuracy >= before.accuracy && scores.lastWpm >= before.speed;
  const SGoals now = GetGoals();
  const bool isLower =
      Lesson().HasLoweredGoals() || now.accuracy < before.accuracy || now.speed < before.speed;
  if (now == before && !isLower && !areMet) return SString();
  const STextId id = isLower         ? text::kGoalsLowered
                     : now == before ? text::kGoalsRemain
                                     : text::kGoalsRaised;
  return SString().FormatArgs(id, Number(now.accuracy), Number(now.speed));
}
