#pragma once

#include "app/activities/activity_screen.h"
#include "app/activities/key_cap_button.h"
#include "app/typing/test_edit_sobs.h"
#include "app/typing/timer_sobs.h"

// The two typing tests, Dare Zovez and Radeduvez Orididu: a text is copied, or written by
// dictation. Which of them it is the application knows.
//
// A box comes first (warp_dictation_dialogs.h). Then one line after the other is typed and ended by
// Enter, or the whole text at once. The time runs from the first key on. What was asked for, what
// was typed and how it went stands in the application's session.
class SWarpDictationScreen : public ActivityScreen {
 public:
  explicit SWarpDictationScreen(SScreenContainer* host);

  void Started() override;
  void Opened() override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;

 protected:
  bool IsTyping() const override;
  bool ExpectsReturn() const override { return state_ == State::kTyping; }
  void Type(uint8_t code, const KeyEvent& event, char ch) override;
  IControl& GetTypingControl() override;
  void HoldTime(bool on) override;
  void PrintResult() override;

 private:
  enum class State { kAsking, kTyping, kPaused, kOver };

  bool AskStudent();
  void SetUpSession();
  bool LoadText(int theme);

  void SetUpTest();
  void SetUpFields();
  void SetUpClock();
  void SetUpButton(KeyCapButton& button, uint16_t id, STextId textId, int32_t left);

  void ShowLine();
  void SpeakLine();
  void ShowCopy(bool show);
  void ShowTask();
  void RunClock(bool on);
  void Pause(bool on);
  void SeparateWords();
  void TakeLine();
  void TakeTypedText();

  void EndByClock();
  void EndTest();
  void CountErrors();
  void ShowScores();

  bool IsWholeText() const;
  const SString& GetLine() const { return session_.stringsToType[line_]; }

  const bool isDictation_;
  SSessionDob& session_;
  SProductFont font_;
  SProductFont smallFont_{16};
  SProductFont buttonFont_{13};
  SProductFont clockFont_{22};

  SASprite headphones_;  // of the guide in the background
  STestCopyEditSob copy_;
  STestTypingEditSob field_;
  STimerSob clock_;
  KeyCapButton pause_, repeat_;

  State state_ = State::kAsking;
  int line_ = 0;
  int leastLength_ = 0;     // of what is typed when the clock ends the test: one line
  int timesHeard_ = 0;      // the present line
  bool showsCopy_ = false;  // but for pauses
  SStopwatch hintTime_;     // since the hint that the line isn't all typed yet
};
