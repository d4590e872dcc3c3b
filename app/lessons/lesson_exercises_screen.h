#pragma once

#include "app/lessons/exercise_content.h"
#include "app/lessons/lesson_base_screen.h"
#include "app/lessons/lesson_score_sob.h"
#include "app/typing/timer_sobs.h"
#include "app/typing/type_sob2.h"
#include "framework/media/objects/rect_sobs.h"

struct SGoals;

// The heart of a lesson: lines to type in three stages. First the student sees only the next key on
// the sign, then beside his line, and at last he copies whole lines.
//
//   a line is typed -> it met the goals: he moves on, else it comes again -> its score shows
//
// Where the student stands is kept in the lesson record, so he goes on there whenever he comes
// back. Between two lines a letter that keeps going wrong leads to a Power Booster, and after some
// minutes a game is offered.
//
// Unless the teacher wants the goals to stay as they are, nobody is held up by one that is out of
// his reach: while he tries a line it comes down to him, and at the lowest goals he is let go on.
class SLessonExercisesScreen : public SLessonBaseScreen {
 public:
  explicit SLessonExercisesScreen(SScreenContainer* host);

  void Started() override;
  void Opened() override;
  void Update() override;
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;

 protected:
  bool IsTyping() const override { return !reportShown_; }
  void Type(uint8_t code, const KeyEvent& event, char ch) override;
  void GoOn() override;  // from the report
  void LoadContent() override;
  void OnIntroDone() override;
  void OnKeyTyped(uint8_t code, const KeyEvent& event, char typed, char expected) override;
  void OnCharAccepted() override;

 private:
  SLessonDob& Lesson() const { return App().GetGame().lessonDob; }

  void SetUpTypingArea();
  void LayOutStage();
  void UpdateProgressBar();

  // --- A line
  void ShowLine();
  void PromptNextChar();
  void CountKeyStats(uint8_t code, const KeyEvent& event, char typed, char expected);
  void CountKeyError(char expected, char typed);
  void JudgeLine();
  uint32_t GetLineTime();
  void AddTry(uint32_t& time, int16_t& keystrokes, int16_t& correct);
  bool TakeLineResult(SLessonScoreSob::Score& score);
  void MoveOn();
  void RefuseLine(SLessonScoreSob::Score& score);

  // --- Between lines. True: another screen comes.
  int CountRemainingLines() const {
    return content_.CountFrom(SExerciseContent::GetPosition(Lesson()));
  }
  bool StartPowerBooster();
  bool OfferGameBreak(bool hasSucceeded);

  // --- The end
  void FinishExercises();
  void EndExercises();
  void ShowReport(const SString& goalsText);

  // --- Goals
  bool AreGoalsFixed() const;
  SGoals GetGoals() const;
  SGoals GetLowestGoals() const;
  void SetGoals(const SGoals& goals);
  SString DescribeNewGoals(const SGoals& before) const;

  SProductFont typingFont_;
  SProductFont reportFont_{16}, figureFont_{26};
  SExerciseContent content_;
  bool hasContent_ = false;

  SASprite typingArea_;
  STypeSob2 line_;
  STextSob textBox_;  // the next key, at last the report
  STextSob figures_;  // below the report
  SLessonScoreSob score_;
  SASprite progressGround_;
  SRectSob progressBar_;

  int16_t keystrokes_ = 0;  // of the line
  int16_t correctKeystrokes_ = 0;
  bool lineBegun_ = false;
  SStopwatch lessonTime_;  // since the last game
  SStopwatch hintTime_;    // since the key was prompted

  bool errorCounted_ = false;  // several wrong keys in a row count once
  char powerBoosterKey_ = 0;   // the letter that has to be practised
  STimerSob2 reportDelay_;
  bool reportShown_ = false;
};
