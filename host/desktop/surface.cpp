#include "host/desktop/surface.h"

#include <algorithm>

namespace host {

Rect Intersection(const Rect& a, const Rect& b) {
  const Rect common{std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right),
                    std::min(a.bottom, b.bottom)};
  return common.IsEmpty() ? Rect{} : common;
}

Rect Hull(const Rect& a, const Rect& b) {
  if (a.IsEmpty()) return b;
  if (b.IsEmpty()) return a;
  return {std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right),
          std::max(a.bottom, b.bottom)};
}

Surface::Surface(int32_t width, int32_t height) {
  if (width < 1 || height < 1) return;
  width_ = width;
  height_ = height;
  stride_ = (width + 3) & ~3;
  pixels_.resize(static_cast<size_t>(stride_) * height_);
}

}  // namespace host
