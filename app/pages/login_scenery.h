#pragma once

#include "framework/media/objects/sprites.h"

class SSobContainer;

// What moves on the log-on page and on that of Play and Practice: things that float by, a car and
// its driver.
class SLoginScenery {
 public:
  void Show(SSobContainer* container, int personLayer);

 private:
  SASprite things_[13];
  SASprite car_;
  SASprite driver_;
};
