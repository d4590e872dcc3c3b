#include "app/lessons/checkpoint_screen.h"

#include "app/lessons/texts.h"
#include "app/shell/pool_sprites.h"
#include "app/shell/screen_names.h"
#include "app/shell/sound_channels.h"
#include "app/typing/lesson_content.h"
#include "framework/foundation/pref_file.h"
#include "framework/media/sound/sound_interface.h"

namespace {

// What the animations report.
enum Cue : int32_t { kIntroOver = 1, kHandsArrived = 2, kSegmentLit = 3, kHandsStopped = 4 };
enum Message : uint32_t { kWrongKey = 1000, kWordDone = 1001, kRightKey = 1002 };

constexpr SColor kWordColor = 0xF8F8F8;
constexpr int kBackToStart = 0;  // of the option for mistakes

}  // namespace

SCheckpointScreen::SCheckpointScreen(SScreenContainer* host)
    : STypingScreen(host, screen::kCheckpoint) {}

// --- Building

void SCheckpointScreen::Started() {
  if (!GetContainer()) return;
  GetContainer()->BeginChange();
  STypingScreen::Started();
  SetUpNavButtons(kNavMainMenu, 5);
  SetUpSprite(background_, "BACKGROUND", 0, GetContainer());
  SetUpSprite(flash_, "SCREEN_FLASH_ON", 1, GetContainer());
  flash_.SetCueReceiver(this);
  flash_.SetLabelValue("AFTER_INTRO", kIntroOver);

  SetUpSprite(clockHands_, "CLOCK_HANDS", 2);
  clockHands_.SetCueReceiver(this);
  clockHands_.Player().SetNotify(this, kHandsStopped);
  for (int i = 0; i < kWords; ++i) {
    SetUpSprite(segments_[i], SString().Format("CLOCK%d", i + 1), 3);
    segments_[i].SetCueReceiver(this);
    segments_[i].SetLabelValue("ALL_VISIBLE", kSegmentLit);
  }
  SetUpLine();
  task_.SetupStyled({20, 72, 190, 130}, "", taskFont_, kWordColor);
  task_.SetLayer(4);
  task_.SetContainer(GetContainer());
  ShowTask();
  GetContainer()->EndChange();
}

void SCheckpointScreen::LoadWords() {
  SPrefFile file(GetContentFile(text::kCheckpointFile));
  SString section;
  section.FormatArgs(text::kCheckpointSection, std::to_string(App().GetMission()));
  file.Open(SOpenMode::kRead);
  for (int i = 0; i < kWords; ++i)
    words_[i] = file.GetValueOr(section, std::to_string(i).c_str(), "");
}

void SCheckpointScreen::SetUpLine() {
  LoadWords();
  line_.SetFont(font_);
  line_.SetColors(kWordColor, kWordColor, kWordColor);
  line_.SetLetterSpacing(3);
  line_.SetCaretWidth(2);
  line_.SetShowWrongCharacters(true);
  line_.SetLayer(4);
  line_.SetNotify(this, kWrongKey, kWordDone, kRightKey);
  line_.SetTargetArea({300, 290, 380, 330});
  line_.SetTypedArea({300, 340, 380, 380});
  ShowWord();
}

void SCheckpointScreen::Opened() {
  STypingScreen::Opened();
  if (std::ranges::any_of(words_, &SString::IsEmpty)) {
    AnnounceMissingContent(text::kCheckpoint, GetContentFile(text::kCheckpointFile));
  } else {
    Narrate({"CheckPoint"});
  }
}

// --- Words

bool SCheckpointScreen::MistakesTurnBack() const {
  return Options().checkpoint == kBackToStart && mistakes_ <= kPatience;
}

void SCheckpointScreen::ShowTask() {
  task_.SetText(MistakesTurnBack() ? text::kMistakeTurnsBack : text::kMistakeStopsClock);
}

void SCheckpointScreen::ShowWord() {
  line_.SetText(words_[word_]);
  line_.SetCaretActive(true);
}

// The next word shows when the clock has moved on.
void SCheckpointScreen::TakeWord() {
  ++word_;
  const SString label = SString().Format("WORD%d", word_);
  clockHands_.ClearValues();
  clockHands_.SetLabelValue("SIT_" + label, kHandsArrived);
  clockHands_.StartAtLabel(label);
  PlayEffect("ClockTck");
}

void SCheckpointScreen::TakeWrongKey() {
  ++mistakes_;
  ShowTask();
  if (!MistakesTurnBack()) return SayKeyName(line_.GetExpected());
  for (; word_ > 0; --word_) {
    segments_[word_ - 1].SetContainer(nullptr);
    segments_[word_ - 1].GoToFrame(0);
  }
  clockHands_.StartAtLabel("START");
  ShowWord();
}

void SCheckpointScreen::Finish() {
  line_.SetText("");
  for (SESprite& segment : segments_) segment.StartAtLabel("FINAL_ANIM");
  clockHands_.StartAtLabel("FINAL_ANIM");
  PlayEffect("ClockWnd");
}

bool SCheckpointScreen::ReceiveMsg(uint32_t code, uint32_t parameter) {
  switch (code) {
    case kWrongKey:
      if (line_.GetExpected()) TakeWrongKey();
      return true;
    case kWordDone:
      SoundStopChannel(kKeyNameChannel);
      TakeWord();
      return true;
    case kRightKey:
      SoundStopChannel(kKeyNameChannel);
      return true;
    default:
      return STypingScreen::ReceiveMsg(code, parameter);
  }
}

bool SCheckpointScreen::ReceiveOrbMsg(const void*, int32_t code) {
  switch (code) {
    case kIntroOver:
      line_.SetContainer(GetContainer());
      clockHands_.SetContainer(GetContainer());
      break;
    case kHandsArrived:
      if (word_ > 0) segments_[word_ - 1].SetContainer(GetContainer());
      break;
    case kSegmentLit:
      if (word_ == kWords) {
        Finish();
      } else {
        ShowWord();
      }
      break;
    case kHandsStopped:
      if (IsInSection(clockHands_, "FINAL_ANIM")) Leave();
      break;
  }
  return false;
}

// --- Skipping

bool SCheckpointScreen::SkipIntro() {
  if (line_.GetContainer() || IsInSection(flash_, "AFTER_INTRO")) return false;
  GetContainer()->BeginChange();
  background_.StartAtLabel("AFTER_INTRO");
  flash_.StartAtLabel("AFTER_INTRO");
  ReceiveOrbMsg(nullptr, kIntroOver);
  GetContainer()->EndChange();
  return true;
}

bool SCheckpointScreen::LeaveEarly() {
  if (!clockHands_.GetContainer() || !IsInSection(clockHands_, "FINAL_ANIM")) return false;
  Leave();
  return true;
}

void SCheckpointScreen::Leave() {
  if (!std::exchange(leaving_, true)) GoTo(screen::kLearnNewKeys);
}
