#pragma once

#include <utility>
#include <vector>

#include "app/activities/word_round.h"
#include "app/shell/space_effects.h"
#include "framework/controls/on_screen/styled_text_sob.h"

// Puts the background back over whatever moves below.
class GroundSob : public SSob {
 public:
  void SetArea(const SRect& area) { Change(bounds_, area); }
  void Draw(const SRect& area, SScreenPort& port) override;
};

// The lines that join the stars of a figure.
class FigureLines : public SSob {
 public:
  void SetArea(const SRect& area) { Change(bounds_, area); }
  void Add(const SPoint& from, const SPoint& to);
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  std::vector<std::pair<SPoint, SPoint>> lines_;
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
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;

 protected:
  void SetUpBar() override;
  void GoOn() override;  // after a break
  void WordTyped(bool right) override;
  void RoundOver() override;
  void WordsMissing() override;
  void GoLesson() override;

 private:
  static constexpr int kStars = 10;

  void SetUpStars();
  void LightStar(int star, bool right);
  void ShowCount();
  void ShowFigure();

  const bool isBreak_;
  bool breakIsOver_ = false;
  SProductFont titleFont_{18};
  SSpaceFlight flight_;
  GroundSob bar_;    // nothing flies over the bar,
  SASprite panels_;  // or over the paper below the texts
  SASprite stars_[kStars];
  std::vector<std::pair<int, int>> joinedStars_;  // in the figure
  FigureLines lines_;                             // between those that are lit
  STextSob count_;
  SStyledTextSob story_;
  STimerSob2 breakEnd_;
};
