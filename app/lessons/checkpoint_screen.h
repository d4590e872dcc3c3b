#pragma once

#include "app/typing/type_sob2.h"
#include "app/typing/typing_screen.h"
#include "framework/media/objects/text_sob.h"

// Nine words of the keys learned so far, before new ones are taught. Each word moves the hands of a
// clock on and lights one more of its segments. By the teacher's choice a mistake turns the clock
// back to the first word, or the word waits for the right key; after some mistakes it always waits.
// Nothing is scored.
class SCheckpointScreen : public STypingScreen {
 public:
  explicit SCheckpointScreen(SScreenContainer* host);

  void Started() override;
  void Opened() override;
  bool ReceiveOrbMsg(const void* sender, int32_t code) override;
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;

 protected:
  bool SkipAhead() override { return SkipIntro() || LeaveEarly(); }
  bool IsTyping() const override { return true; }
  void Type(uint8_t code, const KeyEvent& event, char ch) override {
    line_.KeyDown(code, event, ch);
  }

 private:
  static constexpr int kWords = 9;

  void LoadWords();
  void SetUpLine();
  bool SkipIntro();
  bool LeaveEarly();
  void Leave();

  bool MistakesTurnBack() const;
  void ShowTask();
  void ShowWord();
  void TakeWord();
  void TakeWrongKey();
  void Finish();

  SProductFont font_{22};
  SProductFont taskFont_{13};
  SESprite background_;
  SESprite flash_;
  STextSob task_;
  STypeSob2 line_;
  SESprite clockHands_;
  SESprite segments_[kWords];
  SString words_[kWords];
  int word_ = 0;  // the one that is typed; kWords: all are done
  int mistakes_ = 0;
  bool leaving_ = false;
};
