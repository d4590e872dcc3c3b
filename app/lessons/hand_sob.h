#pragma once

#include "framework/media/objects/sprites.h"

// One of the two hands above the keyboard on the screen.
//
// The fingers are translucent, so that the keys below can be seen; towards the wrist the hand gets
// solid. It can move at half speed.
class SHandSob : public SESprite {
 public:
  void SetFast(bool fast) { fast_ = fast; }  // it is at first
  void SetTranslucent(bool translucent);     // it is at first
  void SetTone(int tone);  // of the skin: 0 to 2. Lighter ones show more of the keys

  void Draw(const SRect& area, SScreenPort& port) override;
  uint32_t LimitTimeStep(uint32_t ms) override;
  void Tick(uint32_t ms) override;

 private:
  bool fast_ = true;
  bool translucent_ = true;
  int tone_ = 2;
};
