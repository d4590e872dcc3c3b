#pragma once

#include "framework/foundation/color.h"
#include "framework/media/objects/sob.h"

// The blinking caret of typing lines. Every change makes it visible at once, so it never hides
// where the next character goes.
class SCaretSob : public SSob {
 public:
  // A caret that isn't active can't be seen. It isn't at first.
  void SetActive(bool on);
  void SetColor(SColor color) { color_ = color; }  // black until then
  void SetBounds(const SRect& rect);

  void MoveTo(const SPoint& topLeft) override;
  void ContainerChanged() override { Restart(); }
  void Tick(uint32_t ms) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  void Restart();

  uint32_t phase_ = 0;  // milliseconds since it came or went
  bool shown_ = false;
  bool active_ = false;
  SColor color_ = 0;
};
