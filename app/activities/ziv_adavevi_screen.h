#pragma once

#include "app/activities/word_round.h"
#include "app/shell/space_effects.h"
#include "framework/controls/styled_text_sob.h"

// Puts the background back over whatever moves below.
class GroundSob : public SSob {
 public:
  void SetArea(const SRect& area) { Change(bounds_, area); }
  void Draw(const SRect& area, SScreenPort& port) override;
};

// A star of a figure: a dim dot until it is lit.
class FigureStar : public SSob {
 public:
  void SetMiddle(const SPoint& middle);
  void Light(SColor color);
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  SPoint middle_;
  SColor color_ = 0;  // 0: not lit
};

// Ziv Adavevi: ten stars of a figure in the sky, one for each word. The score is the number of
// words without a mistake.
//
// It is also the game break of a lesson. Then it leads back there, and nowhere else but to the main
// menu.
class SZivAdaveviScreen : public WordRound {
 public:
  explicit SZivAdaveviScreen(SScreenContainer* host);

  void Started() override;
  void Closing() override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  void MouseDown(const SPoint& point) override;
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;

 protected:
  void SetUpBar() override;
  void WordTyped(bool right) override;
  void RoundOver() override;
  void WordsMissing() override;
  void GoLesson() override;

 private:
  static constexpr int kStars = 10;

  void SetUpStars();
  void ShowCount();
  void ShowFigure();
  bool EndBreak();

  const bool isBreak_;
  bool breakIsOver_ = false;
  SProductFont titleFont_{18};
  SSpaceFlight flight_;
  GroundSob bar_;    // nothing flies over the bar,
  SASprite panels_;  // or over the paper below the texts
  FigureStar stars_[kStars];
  STextSob count_;
  SStyledTextSob story_;
  STimerSob2 breakEnd_;
};
