#include "framework/controls/skinned/diagonal_scroll_bar.h"

#include <algorithm>

void SDiagonalSobDibScrollBar::SetShape(Points track, Points upArrow, Points downArrow) {
  SPolygon* part = parts_;
  for (const Points& points : {track, upArrow, downArrow}) {
    part->Clear();
    part++->AddPoints(points);
  }
}

// While the thumb is dragged, the pointer may leave the bar a little.
bool SDiagonalSobDibScrollBar::HitTest(const SPoint& point) const {
  if (IsPressed()) return SSobDibScrollBar::HitTest(point);
  const SPoint local = sob_ctrl::ToScreen(*this, point);
  return std::ranges::any_of(parts_, [&](const SPolygon& part) { return part.Contains(local); });
}
