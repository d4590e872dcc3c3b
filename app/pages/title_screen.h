#pragma once

#include "app/shell/space_effects.h"
#include "app/shell/tpw_screen.h"

// The opening of the program. It ends by itself, at a key or at a click.
class STitleScreen : public STPWScreen {
 public:
  explicit STitleScreen(SScreenContainer* host);

  void Started() override;
  void Opened() override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  void MouseDown(const SPoint& point) override;
  bool ReceiveOrbMsg(const void* sender, int32_t code) override;

 private:
  SASprite sprites_[8];  // from the bottom up; the first one is as long as the opening
  SSpaceFlight flight_;
};
