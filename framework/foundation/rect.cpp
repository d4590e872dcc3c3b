#include "framework/foundation/rect.h"

namespace {

int32_t Scale(int32_t length, double factor) { return static_cast<int32_t>(length * factor + 0.5); }

}  // namespace

double ScaleRectToFit(SRect* rect, const SRect& bounds, HAlign horizontal, VAlign vertical) {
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
    const int32_t height = Scale(rect->GetHeight(), widthFactor);
    fitted.top += RoomBefore(vertical, bounds.GetHeight() - height);
    fitted.bottom = fitted.top + height;
  } else {
    const int32_t width = Scale(rect->GetWidth(), heightFactor);
    fitted.left += RoomBefore(horizontal, bounds.GetWidth() - width);
    fitted.right = fitted.left + width;
  }
  *rect = fitted;
  return fitWidth ? widthFactor : heightFactor;
}
