#include "app/lessons/lesson_base_screen.h"

#include "app/shell/pool_sprites.h"
#include "app/shell/sound_channels.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/msg_queue.h"

namespace {

// What the animations report.
enum Cue : int32_t {
  kIntroOver = 0,
  kCapDown = 1,
  kCapUp = 2,
  kStruck = 3,  // the hand is home again
  kRightShiftDown = 4,
  kRightShiftUp = 5,
  kRightShiftStruck = 6,
  kLeftShiftDown = 7,
  kLeftShiftUp = 8,
  kLeftShiftStruck = 9,
  kKeyLit = 10,  // time for the hand to strike
  kShiftLit = 11,
};

enum ControlId : uint16_t { kFastButton, kSlowButton };

constexpr int kHandLayer = 7, kDotLayer = 8;
constexpr char kHome[] = "HOME_POSITION";

}  // namespace

SLessonBaseScreen::SLessonBaseScreen(SScreenContainer* host, const SString& name)
    : STypingScreen(host, name) {
  LoadExtraPool(SString().Format("HAND%d", std::clamp<int>(App().GetGame().handSkinTone, 0, 2)));
}

SLessonBaseScreen::~SLessonBaseScreen() = default;

// --- Building

void SLessonBaseScreen::Started() {
  if (!GetContainer()) return;
  GetContainer()->BeginChange();
  STypingScreen::Started();
  SetUpLessonButtons();
  SetUpSpeedButton(fastButton_, kFastButton, "FAST_BTN", "FastBtn");
  SetUpSpeedButton(slowButton_, kSlowButton, "SLOW_BTN", "SlowBtn");
  slowButton_.SetContainer(GetContainer());
  SetUpSprite(background_, "BACKGROUND", 0, GetContainer());
  CreateKeyboard();
  CreateHands();
  CreateIntro();
  GetContainer()->EndChange();
  LoadContent();
}

void SLessonBaseScreen::SetUpSpeedButton(SSobRODibButton& button, uint16_t id, const char* art,
                                         const char* sound) {
  button.SetId(id);
  button.SetReceiver(this);
  button.SetShortcutKey(kModAlt | CharToKeyCode('l'));
  button.SetAnimation(SDatFileManager::GetPoolAnimation(art, true));
  button.SetHintPlace({.vertical = {SHintRule::kEndsAt, 12}});  // clear of those of the bar
  button.SetLayer(kButtonLayer);
  if (Options().rolloverButtons) button.SetTrackSound(SDatFileManager::GetPoolSound(sound, true));
  if (Options().soundEffects) {
    button.SetReleaseSound(SDatFileManager::GetPoolSound("ButtonToggle", true));
  }
}

void SLessonBaseScreen::CreateHands() {
  SetUpSprite(hands_[kRight], "RIGHT_HAND", kHandLayer, GetContainer());
  SetUpSprite(hands_[kLeft], "LEFT_HAND", kHandLayer, GetContainer());
  for (SHandSob& hand : hands_) {
    hand.SetTone(App().GetGame().handSkinTone);
    hand.SetCueReceiver(this);
  }
  for (int key = 0; key < kNoKey; ++key) {
    if (key == kLeftShiftKey || key == kRightShiftKey) continue;
    SHandSob& hand = hands_[HandForKey(KeyIndexToChar(key))];
    hand.SetLabelValue(SString("PRESS_") + KeyArtName(key), kCapDown);
    hand.SetLabelValue(SString("RELEASE_") + KeyArtName(key), kCapUp);
  }
  hands_[kLeft].SetLabelValue("PRESS_LEFTSHIFT", kLeftShiftDown);
  hands_[kLeft].SetLabelValue("PRESS_HOLD_SHIFT", kLeftShiftDown);
  hands_[kLeft].SetLabelValue("RELEASE_LEFTSHIFT", kLeftShiftUp);
  hands_[kRight].SetLabelValue("PRESS_RIGHTSHIFT", kRightShiftDown);
  hands_[kRight].SetLabelValue("PRESS_HOLD_SHIFT", kRightShiftDown);
  hands_[kRight].SetLabelValue("RELEASE_RIGHTSHIFT", kRightShiftUp);

  if (showsLabels_) return;
  SetUpSprite(dots_[kRight], "RIGHT_FLASHING_DOT", kDotLayer, GetContainer());
  SetUpSprite(dots_[kLeft], "LEFT_FLASHING_DOT", kDotLayer, GetContainer());
  for (SESprite& dot : dots_) dot.SetCueReceiver(this);
}

void SLessonBaseScreen::CreateKeyboard() {
  const int mission = App().GetMission();
  const auto isTaught = [&](int key) {
    return mission >= kKeys[key].sign.mission || IsHomeKey(KeyIndexToChar(key));
  };
  for (int key = 0; key < kNoKey; ++key) {
    keyCaps_[key].Create(GetContainer(), key, this, showsLabels_);
    if (showsLabels_ && isTaught(key)) keyCaps_[key].MakePlain();
  }
  SetUpSprite(whichKey_, "WHICH_KEY_DISPLAY", 5, GetContainer());
  SetUpSprite(shiftDisplay_, "SHIFT_KEY_DISPLAY", 5, GetContainer());
}

void SLessonBaseScreen::CreateIntro() {
  SetUpSprite(intro_[kIntroPart1], "INTRO_1", 1, GetContainer());
  SetUpSprite(intro_[kIntroPart2], "INTRO_2", 3, GetContainer());
  SetUpSprite(label_, "LESSON_LABEL", 6, GetContainer());
  if (showsTitle_) ShowMissionNumber();
  intro_[showsTitle_ ? kTitle : kIntroPart2].Player().SetNotify(this, kIntroOver);
}

void SLessonBaseScreen::ShowMissionNumber() {
  const int mission = App().GetMission();
  SetUpSprite(intro_[kTitle], "LESSON_TITLE", 2, GetContainer());
  SetUpSprite(intro_[kDigit1], "TITLE_DIGIT_1", 2, GetContainer());
  if (mission < 10) {
    intro_[kDigit1].StartAtLabel(SString().Format("LESN_%d", mission));
    return;
  }
  intro_[kDigit1].StartAtLabel(SString().Format("FIRSTDIGIT_%d", mission / 10));
  SetUpSprite(intro_[kDigit2], "TITLE_DIGIT_2", 2, GetContainer());
  intro_[kDigit2].StartAtLabel(SString().Format("LESN_%d", mission));
}

// --- The introduction

bool SLessonBaseScreen::SkipAhead() {
  if (!IsIntroShown()) return false;
  background_.StartAtLabel("MAIN_BKND");
  ReceiveOrbMsg(nullptr, kIntroOver);
  return true;
}

void SLessonBaseScreen::OnIntroDone() {
  for (SASprite& part : intro_) part.SetContainer(nullptr);
  GetMissionInfo().SetEnabled(true);
}

// --- Buttons and focus

bool SLessonBaseScreen::ReceiveCtrlNotify(uint16_t id, uint16_t code) {
  const bool isSpeed = id == kFastButton || id == kSlowButton;
  if (code != kNotifyActivated || !isSpeed) return STypingScreen::ReceiveCtrlNotify(id, code);
  SetSpeed(id == kFastButton);
  return true;
}

void SLessonBaseScreen::SetSpeed(bool fast) {
  SSobRODibButton& next = fast ? slowButton_ : fastButton_;
  (fast ? fastButton_ : slowButton_).SetContainer(nullptr);
  next.SetContainer(GetContainer());
  PlaceBeforeTyping(next);
  FocusTyping();
  for (SHandSob& hand : hands_) hand.SetFast(fast);
}

void SLessonBaseScreen::SetHandsTranslucent(bool on) {
  for (SHandSob& hand : hands_) hand.SetTranslucent(on);
}

// --- What the student does

void SLessonBaseScreen::ShiftPressed() {
  if (WaitsForShiftAlone()) OnCharAccepted();
}

void SLessonBaseScreen::Type(uint8_t code, const KeyEvent& event, char ch) {
  if (!currentKey_) return;
  OnKeyTyped(code, event, ch, currentKey_);
  if (ch == currentKey_) {
    SoundStopChannel(kKeyNameChannel);
    OnCharAccepted();
  } else {
    DemonstrateKey();
  }
}

// --- Prompting

void SLessonBaseScreen::ClearKeyPrompt(char ch, bool force) {
  if (ch == currentKey_ && !force) return;
  // What the animations reported up to now is about the old prompt.
  CancelMsgsFor(static_cast<SOrbMsgReceiver*>(this));
  for (SHandSob& hand : hands_) {
    hand.SetLabelValue(kHome, 0);
    hand.StartAtLabel(kHome);
  }
  if (currentKey_) {
    keyCaps_[CharToKeyIndex(currentKey_)].MakePlain();
    const int shift = ShiftKeyFor(currentKey_);
    if (App().GetMission() >= kKeys[shift].sign.mission) keyCaps_[shift].MakePlain();
  }
  for (SESprite& dot : dots_) dot.StartAtLabel("NO_FLASING");
  shiftDisplay_.StartAtLabel("BLANK");
  whichKey_.StartAtLabel("BLANK");
  currentKey_ = ch;
}

void SLessonBaseScreen::ShowWhichKey(char ch, bool bright) {
  const SString name = ch ? KeyDisplayName(ch) : SString("BLANK");
  whichKey_.StartAtLabel("KEY_" + name + (bright ? "_B" : ""));
  if (ch && CharNeedsShift(ch)) {
    shiftDisplay_.StartAtLabel(SString("KEY_") + KeyArtName(ShiftKeyFor(ch)));
  }
}

void SLessonBaseScreen::PromptKey(char ch, bool bright) {
  ClearKeyPrompt(ch);
  ShowWhichKey(ch, bright);
  if (showsLabels_) {
    FlashKeyPrompt();
  } else {
    FlashFingerDot();
  }
}

void SLessonBaseScreen::PromptKeyWithShift(char ch, int step) {
  const bool showsShift = step == -1 || (step > 0 && CharNeedsShift(ch));
  if (showsShift) {
    ClearKeyPrompt(ch);
    shiftDisplay_.StartAtLabel(SString("KEY_") + KeyArtName(ShiftKeyFor(ch)));
    StrikeShift("DEMO_SHIFT");
  }
  if (step != -1) PromptKey(ch, false);
  shiftDemo_ = step == -1 ? kShiftAlone : kShiftWithKey;
}

void SLessonBaseScreen::DemonstrateKey() {
  if (!currentKey_) return;
  ShowWhichKey(currentKey_, false);
  StrikeKey();
  if (FlashesShift()) StrikeShift(SString("HIT_") + KeyArtName(ShiftKeyFor(currentKey_)));
  SayKeyName(currentKey_);
}

bool SLessonBaseScreen::FlashesShift() const {
  return shiftDemo_ == kNotTaught && CharNeedsShift(currentKey_);
}

void SLessonBaseScreen::FlashKeyPrompt() {
  if (!currentKey_) return;
  keyCaps_[CharToKeyIndex(currentKey_)].Flash(kKeyLit);
  if (FlashesShift()) keyCaps_[ShiftKeyFor(currentKey_)].Flash(kShiftLit);
}

void SLessonBaseScreen::FlashFingerDot() {
  if (!currentKey_) return;
  const Hand hand = HandForKey(currentKey_);
  FlashDot(hand, FingerName(KeyFinger(currentKey_)), kKeyLit);
  if (CharNeedsShift(currentKey_)) {
    FlashDot(Other(hand), FingerName(hand == kLeft ? kRightPinky : kLeftPinky), kShiftLit);
  }
}

void SLessonBaseScreen::FlashDot(Hand hand, const char* finger, int32_t cue) {
  dots_[hand].SetLabelValue(SString(finger) + "_LOOP", cue);
  dots_[hand].StartAtLabel(finger);
}

void SLessonBaseScreen::StrikeKey() {
  SHandSob& hand = hands_[HandForKey(currentKey_)];
  hand.SetLabelValue(kHome, kStruck);
  hand.StartAtLabel(SString("HIT_") + KeyArtName(CharToKeyIndex(currentKey_)));
}

// Shows Shift struck by the hand that doesn't strike the key.
void SLessonBaseScreen::StrikeShift(const SString& label) {
  const Hand hand = Other(HandForKey(currentKey_));
  hands_[hand].SetLabelValue(kHome, hand == kLeft ? kLeftShiftStruck : kRightShiftStruck);
  hands_[hand].StartAtLabel(label);
}

// --- What the animations report

bool SLessonBaseScreen::ReceiveOrbMsg(const void*, int32_t code) {
  if (code != kIntroOver) {
    TakeCue(code);
    return false;
  }
  // The end may be reported when the student has skipped the rest already.
  if (IsIntroShown()) OnIntroDone();
  return true;
}

void SLessonBaseScreen::TakeCue(int32_t cue) {
  switch (cue) {
    case kRightShiftDown:
      return keyCaps_[kRightShiftKey].PressDown();
    case kRightShiftUp:
      return keyCaps_[kRightShiftKey].GoUp();
    case kRightShiftStruck:
      return hands_[kRight].SetLabelValue(kHome, 0);
    case kLeftShiftDown:
      return keyCaps_[kLeftShiftKey].PressDown();
    case kLeftShiftUp:
      return keyCaps_[kLeftShiftKey].GoUp();
    case kLeftShiftStruck:
      return hands_[kLeft].SetLabelValue(kHome, 0);
  }

  const int key = CharToKeyIndex(currentKey_);
  if (key == kNoKey) return;
  const Hand hand = HandForKey(currentKey_);
  switch (cue) {
    case kCapDown:
      return keyCaps_[key].PressDown();
    case kCapUp:
      return keyCaps_[key].GoUp();
    case kStruck:
      hands_[hand].SetLabelValue(kHome, 0);
      return PromptKey(currentKey_, false);
    case kKeyLit:
      keyCaps_[key].StopReporting();
      dots_[hand].ClearValues();
      return StrikeKey();
    case kShiftLit:
      keyCaps_[kLeftShiftKey].StopReporting();
      keyCaps_[kRightShiftKey].StopReporting();
      dots_[Other(hand)].ClearValues();
      if (CharNeedsShift(currentKey_)) {
        StrikeShift(SString("HIT_") + KeyArtName(ShiftKeyFor(currentKey_)));
      }
      return;
  }
}
