#pragma once

#include "app/activities/wind_text_sob.h"
#include "app/activities/word_round.h"
#include "framework/media/objects/rect_sobs.h"
#include "framework/media/objects/sprites.h"

// A picture that moves to its place instead of jumping there.
class GlidingSprite : public SASprite {
 public:
  void GlideTo(const SPoint& place) { goal_ = place; }
  void JumpTo(const SPoint& place);
  void Tick(uint32_t ms) override;

 private:
  SPoint goal_;
};

// Zidoviduzi Dadeva: each of nine words carries a balloon across, letter by letter. By the
// teacher's choice a mistake blows it back to where the word began, or it waits for the right key;
// after some mistakes in a word it always waits. The score is the share of words without a mistake,
// and the journey ends at a place that is worth knowing.
class SZidoviduziDadevaScreen : public WordRound {
 public:
  explicit SZidoviduziDadevaScreen(SScreenContainer* host);

  void Started() override;

 protected:
  void WordBegins() override;
  void LetterMissed() override;
  void LetterTyped() override;
  void WordTyped(bool right) override;
  void RoundOver() override;

 private:
  static constexpr int kWords = 9;

  void SetUpFields();
  bool MistakesBlowBack() const;
  void ShowTask();
  void ShowPlace();

  SProductFont placeFont_{22};
  SProductFont factFont_{16};
  GlidingSprite balloon_;
  SRectSob fields_[kWords];
  SASprite card_;  // below the text of the place
  SWindTextSob place_;
};
