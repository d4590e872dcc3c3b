#pragma once

#include "app/shell/tpw_screen.h"

// The beginning of every lesson: one of two speakers shows where the fingers rest. Each key or
// press skips one part.
class SHomeRowReminderScreen : public STPWScreen {
 public:
  explicit SHomeRowReminderScreen(SScreenContainer* host);

  void Started() override;
  void Opened() override;
  bool ReceiveOrbMsg(const void* sender, int32_t code) override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  void MouseDown(const SPoint& point) override;

 private:
  static constexpr int kSprites = 6;  // that play side by side, with the same parts
  void SkipAhead();
  void Leave();

  SASprite sprites_[kSprites];
  bool leaving_ = false;
};
