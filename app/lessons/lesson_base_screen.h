#pragma once

#include <array>

#include "app/lessons/hand_sob.h"
#include "app/lessons/lesson_key_cap.h"
#include "app/typing/fingers.h"
#include "app/typing/typing_screen.h"

// What the typing lessons have in common: a keyboard, two hands that show how to type, the sign
// with the key that comes next, and the introduction.
//
// One character at a time is prompted. Its key lights up (or a dot shines on its finger), then the
// hand strikes it and goes home, and that repeats until the student types it. The prompt is driven
// by cues in the animations:
//
//   light steady -> HIT -> PRESS: cap down -> RELEASE: cap up -> HOME_POSITION -> light ...
//
// Derived screens say what comes: they prompt from `OnIntroDone` on and after each
// `OnCharAccepted`.
class SLessonBaseScreen : public STypingScreen {
 public:
  SLessonBaseScreen(SScreenContainer* host, const SString& name);
  ~SLessonBaseScreen() override;

  void Started() override;
  bool ReceiveOrbMsg(const void* sender, int32_t code) override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;

  char GetCurrentKey() const { return currentKey_; }  // the one that is prompted; 0: none

 protected:
  void ShiftPressed() override;
  bool SkipAhead() override;  // the introduction
  bool IsTyping() const override { return true; }
  bool ExpectsReturn() const override { return currentKey_ == '\r'; }
  void Type(uint8_t code, const KeyEvent& event, char ch) override;

  // --- For derived screens, in the order in which they are called
  virtual void LoadContent() {}  // at the end of `Started`
  virtual void OnIntroDone();    // takes the introduction away; call it first
  virtual void OnKeyTyped(uint8_t /*code*/, const KeyEvent&, char /*typed*/, char /*expected*/) {}
  virtual void OnCharAccepted() {}  // the right key, or Shift where that alone was asked for

  // --- Prompting
  // Makes `ch` the expected character (0: none) and takes the prompt of the one before away. The
  // same character again keeps its prompt unless `force`.
  void ClearKeyPrompt(char ch, bool force = false);
  void ShowWhichKey(char ch, bool bright);  // on the sign
  void PromptKey(char ch, bool bright);
  // Prompts for a key with Shift while that is taught. Step -1 asks for Shift alone, 0 for the key
  // to it; from step 1 on both are shown together.
  void PromptKeyWithShift(char ch, int step);
  // Strikes the expected key and says its name.
  void DemonstrateKey();
  bool WaitsForShiftAlone() const { return shiftDemo_ == kShiftAlone; }

  // --- Parts of the picture
  void SetHandsTranslucent(bool on);
  bool IsIntroShown() const { return intro_[kIntroPart1].GetContainer() != nullptr; }

  SASprite label_;                     // what the student is doing
  SLessonKeyCap keyCaps_[kNoKey + 1];  // the last one is no key, and never seen
  // Whether the keys have labels; otherwise dots shine on the fingers. To be set before `Started`.
  bool showsLabels_ = true;
  // Whether the number of the mission is shown first. To be set before `Started`.
  bool showsTitle_ = true;

 private:
  enum Hand { kLeft, kRight, kHands };
  enum IntroPart { kIntroPart1, kIntroPart2, kTitle, kDigit1, kDigit2, kIntroParts };

  static Hand HandForKey(char ch) { return IsLeftHand(KeyFinger(ch)) ? kLeft : kRight; }
  static Hand Other(Hand hand) { return hand == kLeft ? kRight : kLeft; }

  void SetUpSpeedButton(SSobRODibButton& button, uint16_t id, const char* art, const char* sound);
  void SetSpeed(bool fast);
  void CreateHands();
  void CreateKeyboard();
  void CreateIntro();
  void ShowMissionNumber();

  void TakeCue(int32_t cue);
  void StrikeKey();
  void StrikeShift(const SString& label);
  bool FlashesShift() const;
  void FlashKeyPrompt();
  void FlashFingerDot();
  void FlashDot(Hand hand, const char* finger, int32_t cue);

  SASprite background_;
  SASprite intro_[kIntroParts];
  SESprite whichKey_;      // the sign: the key that is to be pressed, above the keyboard
  SASprite shiftDisplay_;  // the Shift key that it takes, on the side of the hand that holds it
  SHandSob hands_[kHands];
  SESprite dots_[kHands];
  SSobRODibButton fastButton_;
  SSobRODibButton slowButton_;  // shown while the hands are fast

  char currentKey_ = 0;
  // Shift is taught by itself first. Then the prompts no longer show it on their own account.
  enum { kNotTaught, kShiftAlone, kShiftWithKey } shiftDemo_ = kNotTaught;
};
