#include "framework/controls/skinned/dib_poly_button.h"

void SSobDibPolyButton::SetPolygon(const SPolygon* outline) {
  hasOutline_ = outline;
  outline_ = outline ? *outline : SPolygon();
}

bool SSobDibPolyButton::HitTest(const SPoint& point) const {
  return hasOutline_ ? outline_.Contains(sob_ctrl::ToScreen(*this, point))
                     : SSobDibButton::HitTest(point);
}

bool SSobDibPolyButton::Contains(const SPoint& point) {
  return hasOutline_ ? outline_.Contains(point) : SSob::GetBounds().Contains(point);
}
