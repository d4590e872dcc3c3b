#pragma once

#include "app/lessons/lesson_base_screen.h"
#include "app/typing/timer_sobs.h"
#include "app/typing/type_sob2.h"
#include "framework/media/objects/text_sob.h"

// Drills single keys. It serves three screens: "WARMUP" at the beginning of a lesson, from mission
// 6 on with the reach for Enter, "LEARN_NEW_KEYS" for the keys of the mission, where missions 4 and
// 7 also teach the two Shift keys, and "POWER_BOOSTER" for a letter that keeps going wrong.
//
// Nothing is judged here: the right key goes on, a wrong one is answered by the hands.
class SWarmupScreen : public SLessonBaseScreen {
 public:
  SWarmupScreen(SScreenContainer* host, const SString& name);

  void Started() override;
  void Opened() override;
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;
  bool ReceivePtrMsg(void* sound, uint32_t parameter) override;

 protected:
  void Type(uint8_t code, const KeyEvent& event, char ch) override;
  void LoadContent() override;
  void OnIntroDone() override;
  void OnKeyTyped(uint8_t code, const KeyEvent& event, char typed, char expected) override;
  void OnCharAccepted() override { NextPracticeStep(); }

 private:
  enum Mode { kWarmup, kEnterDrill, kNewKeys, kBoosterDemo, kBoosterPractice };
  struct ModeInfo;
  static const ModeInfo kModes[];

  // What the student is told, on the screen and by the narrator.
  struct Instruction {
    SString text;
    SSoundListObj speech;
    char namedKey = 0;  // that isn't said again after the speech

    void EndWithKey(char key);
  };

  SFileSpec GetFile() const;
  void NextPracticeStep();
  void FinishPractice();
  void LeaveWarmup();

  bool TeachesShift(char ch) const;
  void ShowInstruction();
  Instruction BuildInstruction() const;
  void DescribeShift(Instruction& instruction, char ch) const;
  void DescribeReach(Instruction& instruction, char ch) const;
  void SayCurrentKey();

  void StartBoosterPractice();
  void StartNextLine();

  Mode mode_;
  SString practice_;
  int index_ = -1;  // of the character in `practice_` that is prompted
  int shiftStep_;   // of the lesson about Shift; see kNoShiftLesson

  SProductFont instructionFont_{30};
  STextSob instruction_;
  bool narrated_ = false;  // something was said on this screen
  char namedKey_ = 0;      // that isn't said again after the narrator's last sentence

  // The practice lines of a Power Booster.
  SProductFont lineFont_;
  SASprite typingArea_;
  STypeSob2 line_;
  std::vector<SString> linesLeft_;
  STimerSob2 lineTimer_;
  bool betweenLines_ = false;
  bool isLastLine_ = false;
};
