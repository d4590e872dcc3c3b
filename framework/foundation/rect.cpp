#include "framework/foundation/rect.h"

namespace {

int32_t Scale(int32_t length, double factor) { return static_cast<int32_t>(length * factor + 0.5); }

// Moves an extent of that length between two bounds.
void Place(int32_t first, int32_t last, int32_t length, SFitAlign align, int32_t* start,
           int32_t* end) {
  const int32_t room = last - first - length;
  *start = first + (align == SFitAlign::kEnd ? room : align == SFitAlign::kCentre ? room / 2 : 0);
  *end = *start + length;
}

}  // namespace

double ScaleRectToFit(SRect* rect, const SRect& bounds, SFitAlign horizontal, SFitAlign vertical) {
  if (rect->IsEmpty() || bounds.IsEmpty()) {
    *rect = bounds;
    return 1;
  }
  const double widthFactor = static_cast<double>(bounds.GetWidth()) / rect->GetWidth();
  const double heightFactor = static_cast<double>(bounds.GetHeight()) / rect->GetHeight();

  // The side that sticks out further decides, unless the other one would then stick out.
  bool fitWidth = rect->GetWidth() - bounds.GetWidth() > rect->GetHeight() - bounds.GetHeight();
  if (fitWidth && Scale(rect->GetHeight(), widthFactor) > bounds.GetHeight()) fitWidth = false;
  if (!fitWidth && Scale(rect->GetWidth(), heightFactor) > bounds.GetWidth()) fitWidth = true;

  SRect fitted = bounds;
  if (fitWidth) {
    Place(bounds.top, bounds.bottom, Scale(rect->GetHeight(), widthFactor), vertical, &fitted.top,
          &fitted.bottom);
  } else {
    Place(bounds.left, bounds.right, Scale(rect->GetWidth(), heightFactor), horizontal,
          &fitted.left, &fitted.right);
  }
  *rect = fitted;
  return fitWidth ? widthFactor : heightFactor;
}
