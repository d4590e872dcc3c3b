// A picture button that takes the pointer within an outline of its own.
#pragma once

#include "framework/controls/skinned/dib_buttons.h"
#include "framework/foundation/polygon.h"

class SSobDibPolyButton : public SSobDibButton {
 public:
  // In the screen's coordinates. Null: the picture decides again.
  void SetPolygon(const SPolygon* outline);

  bool HitTest(const SPoint& point) const override;
  bool Contains(const SPoint& point) override;

 private:
  SPolygon outline_;
  bool hasOutline_ = false;
};
