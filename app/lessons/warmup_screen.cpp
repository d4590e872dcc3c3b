#include "app/lessons/warmup_screen.h"

#include "app/lessons/texts.h"
#include "app/shell/pool_sprites.h"
#include "app/shell/screen_names.h"
#include "app/shell/sound_channels.h"
#include "app/typing/lesson_content.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/foundation/pref_file.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_codes.h"

namespace {

constexpr uint32_t kNextLineDue = 1001;
constexpr int32_t kLinePause = 1400;  // ms

// The lesson about Shift: first the student finds it, then he types the key to it, then he
// practises both.
enum ShiftStep { kNoShiftLesson = -2, kBeforeShift = -1, kFindShift = 0, kHoldShift = 1 };

SString Fill(STextId textId, const SString& value) { return SString().FormatArgs(textId, value); }

// The drills reach for the 6 from the right hand's home key; the teacher may prefer the left hand.
void ReachForSix(SString& keys) {
  const char home = FingerHomeKey('6')[0];
  for (int i = 1; i + 1 < keys.GetLength(); ++i) {
    if (keys[i] != '6') continue;
    keys.SetAt(i - 1, home);
    keys.SetAt(i + 1, home);
  }
}

}  // namespace

struct SWarmupScreen::ModeInfo {
  const char* label;
  STextId nameId;
  const char* greeting;  // a sound
};
const SWarmupScreen::ModeInfo SWarmupScreen::kModes[] = {
    {"WARMUP", text::kWarmup, "WarmUp"},
    {"WARMUP", text::kWarmup, nullptr},
    {"LEARN_NEW_KEYS", text::kLearnNewKeys, "LearnNewKeys"},
    {"POWER_BOOSTER", text::kPowerBooster, nullptr},
    {"POWER_BOOSTER", text::kPowerBooster, nullptr},
};

SWarmupScreen::SWarmupScreen(SScreenContainer* host, const SString& name)
    : SLessonBaseScreen(host, name),
      mode_(name == screen::kLearnNewKeys   ? kNewKeys
            : name == screen::kPowerBooster ? kBoosterDemo
                                            : kWarmup),
      lineFont_(UsesLargeText() ? 22 : 16) {
  const auto isNew = [this](int key) { return kKeys[key].sign.mission == App().GetMission(); };
  shiftStep_ = isNew(kLeftShiftKey) || isNew(kRightShiftKey) ? kBeforeShift : kNoShiftLesson;
  showsTitle_ = mode_ == kWarmup;
}

// --- The beginning

void SWarmupScreen::Started() {
  SLessonBaseScreen::Started();
  label_.StartAtLabel(kModes[mode_].label);
  instruction_.SetupStyled({60, 20, GetSize().cx - 60, 180}, "", instructionFont_, kBlack,
                           HAlign::kCenter);
  instruction_.SetLayer(10);
  lineTimer_.SetContainer(GetContainer());
}

SFileSpec SWarmupScreen::GetFile() const {
  return GetContentFile(mode_ <= kEnterDrill ? text::kWarmupFile : text::kNewKeysFile);
}

void SWarmupScreen::LoadContent() {
  SPrefFile file(GetFile());
  if (!file.Open(SOpenMode::kRead)) return;
  const SString newKeys = text::kNewKeysSection;
  const SString mission = std::to_string(App().GetMission());
  const SString boosterMission = std::to_string(App().GetPowerBoosterLesson());
  switch (mode_) {
    case kWarmup:
    case kEnterDrill: {
      SString name;
      file.GetValue(Fill(text::kLessonKeyOfLevel, GetContentLevelName()), mission, &name);
      file.GetValue(SString(text::kWarmupSection), name, &practice_);
      return;
    }
    case kNewKeys:
      file.GetValue(newKeys, mission, &practice_);
      return ReachForSix(practice_);
    case kBoosterDemo: {
      file.GetValue(newKeys, boosterMission, &practice_);
      const auto isCapital = [](char ch) { return ch >= 'A' && ch <= 'Z'; };
      const std::string_view text = practice_;
      practice_ = text.substr(0, std::ranges::find_if(text, isCapital) - text.begin());
      return;
    }
    case kBoosterPractice: {
      const SString section = Fill(text::kPowerBoosterSection, boosterMission);
      practice_ = file.GetValueOr(section, "1", "");
      for (int i = 2;; ++i) {
        const SString line = file.GetValueOr(section, std::to_string(i).c_str(), "");
        if (line.IsEmpty()) return;
        linesLeft_.push_back(line);
      }
    }
  }
}

void SWarmupScreen::Opened() {
  SLessonBaseScreen::Opened();
  const ModeInfo& mode = kModes[mode_];
  if (practice_.IsEmpty()) {
    AnnounceMissingContent(mode.nameId, GetFile());
  } else if (mode.greeting) {
    Narrate({mode.greeting});
  }
}

void SWarmupScreen::OnIntroDone() {
  SLessonBaseScreen::OnIntroDone();
  instruction_.SetContainer(GetContainer());
  NextPracticeStep();
}

// --- Practice

void SWarmupScreen::NextPracticeStep() {
  betweenLines_ = false;
  if (!WaitsForShiftAlone()) ++index_;
  if (index_ >= practice_.GetLength()) return FinishPractice();

  const char ch = practice_[index_];
  if (TeachesShift(ch)) {
    PromptKeyWithShift(ch, shiftStep_++);
  } else {
    PromptKey(ch, true);
  }
  if (mode_ != kBoosterPractice) ShowInstruction();
  SayCurrentKey();
}

bool SWarmupScreen::TeachesShift(char ch) const {
  const bool hasDemo = mode_ == kNewKeys || mode_ == kBoosterDemo;
  return hasDemo &&
         (shiftStep_ > kBeforeShift || (shiftStep_ == kBeforeShift && CharNeedsShift(ch)));
}

void SWarmupScreen::FinishPractice() {
  SLessonDob& lesson = App().GetGame().lessonDob;
  switch (mode_) {
    case kWarmup:
      if (App().GetMission() < LessonOfKey('\r')) return LeaveWarmup();
      if (practice_.IsEmpty()) return;
      mode_ = kEnterDrill;
      practice_ = text::kEnterDrill;
      index_ = -1;
      return NextPracticeStep();
    case kEnterDrill:
      return LeaveWarmup();
    case kNewKeys:
      lesson.Set(lesson.learnedNewKeys, true);
      App().SaveProgress();
      return GoTo(screen::kLessonExercises);
    case kBoosterDemo:
      return StartBoosterPractice();
    case kBoosterPractice:
      ClearKeyPrompt(0, true);
      if (!linesLeft_.empty()) {
        practice_ = linesLeft_.front();
        linesLeft_.erase(linesLeft_.begin());
      }
      betweenLines_ = true;
      return lineTimer_.Start(kLinePause, this, kNextLineDue);
  }
}

// The lesson begins here. A place in that of another mission is kept until then: whoever has only
// looked around can go on there.
void SWarmupScreen::LeaveWarmup() {
  const SLessonDob& lesson = App().GetGame().lessonDob;
  const int16_t mission = App().GetMission();
  if (!lesson.IsUnderWay() || lesson.currentLessonNumber != mission) {
    App().GetGame().ResetLessonProgress(mission);
  }
  if (lesson.lesnExStage == SLessonDob::kChallengeDue) return GoTo(screen::kFinalChallenge);
  if (lesson.lesnExStage > SLessonDob::kNotBegun) return GoTo(screen::kLessonExercises);
  const bool firstPass = !lesson.learnedNewKeys && mission > 1;
  GoTo(firstPass ? screen::kCheckpoint : screen::kLearnNewKeys);
}

void SWarmupScreen::OnKeyTyped(uint8_t code, const KeyEvent& event, char typed, char expected) {
  if (mode_ == kBoosterPractice && typed == expected) line_.KeyDown(code, event, typed);
}

// --- The lines of a Power Booster

void SWarmupScreen::StartBoosterPractice() {
  mode_ = kBoosterPractice;
  ClearKeyPrompt(0, true);
  LoadContent();
  instruction_.SetContainer(nullptr);
  SetUpSprite(typingArea_, "TYPING_AREA_BKND", 5, GetContainer());
  typingArea_.StartAtLabel("PRACTICE");
  line_.SetColors(kBlack, kBlack, kBlack);
  line_.SetCaretWidth(2);
  line_.SetFont(lineFont_);
  line_.SetTypedArea({100, 15, 600, 55});
  line_.SetLayer(7);
  line_.SetText(practice_);
  line_.SetContainer(GetContainer());
  index_ = -1;
  NextPracticeStep();
}

void SWarmupScreen::StartNextLine() {
  lineTimer_.Cancel();
  betweenLines_ = false;
  if (isLastLine_) return GoTo(screen::kLessonExercises);
  isLastLine_ = linesLeft_.empty();
  line_.SetText(practice_);
  line_.SetCaretActive(true);
  index_ = -1;
  NextPracticeStep();
}

bool SWarmupScreen::ReceiveMsg(uint32_t code, uint32_t parameter) {
  if (code != kNextLineDue) return SLessonBaseScreen::ReceiveMsg(code, parameter);
  if (betweenLines_) StartNextLine();
  return true;
}

// Whoever types on doesn't have to wait, and his key counts.
void SWarmupScreen::Type(uint8_t code, const KeyEvent& event, char ch) {
  if (betweenLines_) StartNextLine();
  SLessonBaseScreen::Type(code, event, ch);
}

// --- What the student is told

void SWarmupScreen::ShowInstruction() {
  Instruction instruction = BuildInstruction();
  if (instruction.text.CompareNoCase(instruction_.GetText()) == 0) return;
  instruction_.SetText(instruction.text);
  if (!Options().instructionalDirections) return;
  // The first one waits until the screen has introduced itself.
  instruction.speech.SetInterrupt(std::exchange(narrated_, true));
  Say(instruction.speech);
  namedKey_ = instruction.namedKey;
}

SWarmupScreen::Instruction SWarmupScreen::BuildInstruction() const {
  Instruction instruction;
  const char ch = GetCurrentKey();
  if (mode_ == kWarmup) {
    instruction.text = text::kPressShadedKey;
    AddSound(instruction.speech, "PressShadedKey");
  } else if (mode_ == kEnterDrill) {
    instruction.text = Fill(text::kPracticeReach, KeyText('\r'));
    AddSound(instruction.speech, "PracticeThe");
    AddSound(instruction.speech, "TypeEntr");
    AddSound(instruction.speech, "Reach");
  } else if (TeachesShift(ch)) {
    DescribeShift(instruction, ch);
  } else {
    DescribeReach(instruction, ch);
  }
  return instruction;
}

void SWarmupScreen::DescribeShift(Instruction& instruction, char ch) const {
  const bool left = ShiftKeyFor(ch) == kLeftShiftKey;
  if (shiftStep_ > kHoldShift) {
    if (CharNeedsShift(ch)) {
      instruction.text = left ? text::kPracticeLeftShift : text::kPracticeRightShift;
      AddSound(instruction.speech, left ? "TypeLSh" : "TypeRSh");
    }
    return;
  }
  instruction.text = left ? text::kFindLeftShift : text::kFindRightShift;
  // The key isn't due before Shift is found, and then the speech ends with it.
  instruction.namedKey = ch;
  if (shiftStep_ == kFindShift) {
    return AddSound(instruction.speech, left ? "FindLeftShift" : "FindRightShift");
  }
  instruction.text += Fill(text::kHoldShiftAndPress, KeyText(ch));
  AddSound(instruction.speech, "HoldIt");
  AddSound(instruction.speech, "PressKey");
  AddKeyName(instruction.speech, KeyIndexToChar(CharToKeyIndex(ch)));
}

void SWarmupScreen::DescribeReach(Instruction& instruction, char ch) const {
  const char before = index_ > 0 ? practice_[index_ - 1] : ch;
  if (IsHomeKey(ch) && (before == ch || IsHomeKey(before))) {
    instruction.text = Fill(text::kPracticeTyping, KeyText(ch));
    AddSound(instruction.speech, "PracticeTyping");
    return instruction.EndWithKey(ch);
  }
  const char reached = IsHomeKey(ch) ? before : ch;
  const SString home = FingerHomeKey(ch);
  instruction.text =
      Fill(text::kPracticeReach, KeyText(reached)) + "\n" + Fill(text::kComeBackTo, home);
  AddSound(instruction.speech, "PracticeThe");
  AddKeyName(instruction.speech, reached);
  AddSound(instruction.speech, "Reach");
  AddSound(instruction.speech, "AlwaysComeback");
  instruction.EndWithKey(home.GetLength() == 1 ? home[0] : ' ');
}

void SWarmupScreen::Instruction::EndWithKey(char key) {
  AddKeyName(speech, key);
  namedKey = key;
}

// While the narrator speaks, the name waits: the end of a pause behind his sentence is reported.
// What the sentence ends with is not said again.
void SWarmupScreen::SayCurrentKey() {
  if (SoundIsChannelPlaying(kNarrationChannel)) {
    SoundQueuePause(kNarrationChannel, 0, false, this);
  } else {
    SayKeyName(GetCurrentKey());
  }
}

bool SWarmupScreen::ReceivePtrMsg(void*, uint32_t) {
  if (GetCurrentKey() != namedKey_) SayKeyName(GetCurrentKey());
  return true;
}
