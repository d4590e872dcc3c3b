#pragma once

#include "framework/controls/standard/std_controls.h"

// A push button that looks like the drawn ones of the program: the cap of a key.
class KeyCapButton : public SSobStdButton {
 public:
  void Draw(const SRect& area, SScreenPort& port) override;
};
