#pragma once

#include <initializer_list>

#include "framework/controls/skinned/dib_scroll_bar.h"
#include "framework/foundation/polygon.h"

// A scroll bar whose picture lies aslant: only the picture reacts to the pointer, not the whole
// rectangle around it. The thumb moves straight down, under art that covers what stands out.
class SDiagonalSobDibScrollBar : public SSobDibScrollBar {
 public:
  using Points = std::initializer_list<SPoint>;

  // In the screen's coordinates.
  void SetShape(Points track, Points upArrow, Points downArrow);

  bool HitTest(const SPoint& point) const override;

 private:
  SPolygon parts_[3];
};
