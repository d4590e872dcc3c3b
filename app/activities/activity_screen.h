#pragma once

#include "app/typing/typing_screen.h"
#include "framework/media/objects/text_sob.h"

// What the five activities have in common: the bar and the panel, a line that tells what to do, and
// the end.
//
// An activity is done when it has been finished, whatever the score. Its screen stays as it is, to
// be looked at and printed, until the student goes on; its own button, in the bar by then at the
// latest, starts it again.
class ActivityScreen : public STypingScreen {
 public:
  void Started() override;

 protected:
  ActivityScreen(SScreenContainer* host, const SString& name, SActivity activity);

  virtual void SetUpBar();
  bool IsTyping() const override { return !finished_; }

  void SetUpHint(const SRect& area, SColor color);
  void ShowHint(STextId textId);
  // How it went, in large letters. The hint then tells how to go on.
  void ShowResult(const SString& result, const SRect& area, SColor color);
  // Shows a score in percent as the result, and keeps it for the printed page.
  void ShowScore(int percent, const SRect& area, SColor color);

  // A file of the program's text folder, and the message that it has nothing for this mission.
  static SFileSpec GetFile(const char* name);
  void AnnounceMissing(const char* file) const;

  // What is heard when a word or line is complete.
  void PlayStepEffect(bool withoutMistake) const {
    PlayEffect(withoutMistake ? "StepDone" : "StepSlip");
  }

  // Marks the activity as done and stores its result.
  void Finish(int score, int accuracy = -1);
  bool IsFinished() const { return finished_; }

  void Print() override;       // refuses before the end
  virtual void PrintResult();  // the picture of the screen
  SString GetPrintTitle() const;
  SString GetPrintHeading() const;  // with the score

 private:
  struct Info {
    SActivity activity;
    STextId titleId;
    NavButton button;
  };
  static const Info kInfo[];

  const Info& info_;
  SProductFont hintFont_{16};
  SProductFont resultFont_{22};
  STextSob hint_;
  STextSob result_;
  SString score_;
  bool finished_ = false;
};

// The colours of the activities: the program's art has them, too.
namespace activity_colors {
inline constexpr SColor kUntyped = 0x805B62;  // text that is still to be typed, on paper
inline constexpr SColor kNow = 0xBE30B8;      // what is asked for
inline constexpr SColor kRight = 0x68D630;
inline constexpr SColor kSlipped = 0x2CA2F6;
inline constexpr SColor kOpen = 0x902A42;  // not reached yet, on the night sky
}  // namespace activity_colors
