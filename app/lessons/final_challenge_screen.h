#pragma once

#include "app/printing/student_print_jobs.h"
#include "app/typing/timer_sobs.h"
#include "app/typing/type_sob2.h"
#include "app/typing/typing_screen.h"
#include "framework/media/objects/text_sob.h"

// The text that is typed at the end of a lesson, line by line.
class FinalChallengeText {
 public:
  // False when the mission has none at that level. `spaces`: those between two sentences.
  bool Load(const SFileSpec& file, int mission, int level, int spaces);

  // Each answers an empty text where there is no line.
  SString NextLine() { return GetLine(++index_); }
  SString GetLine(int index) const;
  int GetCount() const { return static_cast<int>(lines_.size()); }

 private:
  std::vector<SString> lines_;
  int index_ = -1;  // before the first line
};

// The end of a lesson: a short text to copy. Every keystroke counts for accuracy, and for speed the
// time from the first one to the last, with the pauses between lines. When the scores show, the
// lesson is recorded.
class SFinalChallengeScreen : public STypingScreen {
 public:
  explicit SFinalChallengeScreen(SScreenContainer* host);

  void Started() override;
  void Opened() override;
  bool ReceiveOrbMsg(const void* sender, int32_t code) override;
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;

 protected:
  bool SkipAhead() override { return SkipIntro() || LeaveEarly(); }
  bool IsTyping() const override { return !report_.GetContainer() || lateKeys_.IsRunning(); }
  void Type(uint8_t code, const KeyEvent& event, char ch) override;
  void GoOn() override;  // from the scores
  void Print() override;

 private:
  static constexpr int kIntroParts = 5;
  static constexpr int kLeavingParts = 7;

  void SetUpLine();
  void ShowLine();

  bool SkipIntro();
  void EndIntro();
  void NextLine();
  void ShowScore();
  void ShowFigure(STextSob& figure, const SRect& place, const SString& value);
  void ShowGoOnHint();
  bool LeaveEarly();
  void Leave();

  SProductFont lineFont_;
  SProductFont scoreFont_{26};
  SProductFont hintFont_{16};
  FinalChallengeText text_;
  bool hasText_ = false;
  SString current_;  // the line that is typed

  SASprite grounds_[2];
  SASprite disabledMission_;  // lies over the mission panel while that can't be used
  SASprite intro_[kIntroParts];
  SASprite leaving_[kLeavingParts];
  SESprite report_;
  STextSob accuracyFigure_, speedFigure_;
  STextSob goOnHint_;
  STypeSob2 line_;
  STimerSob2 delay_;     // between two lines
  STimerSob2 lateKeys_;  // typed on behind the last letter, they don't take the score away

  int16_t keystrokes_ = 0;
  int16_t correctKeystrokes_ = 0;
  SChallengeResult result_;  // for the printer
  bool left_ = false;
};
