// Points, sizes and rectangles.
#pragma once

#include <algorithm>
#include <cstdint>

#include "framework/foundation/alignment.h"

struct SPoint {
  int32_t x = 0;
  int32_t y = 0;
  bool operator==(const SPoint&) const = default;
};

struct SSize {
  int32_t cx = 0;
  int32_t cy = 0;
  bool operator==(const SSize&) const = default;
};

// Right and bottom lie outside. A rectangle without width or height is empty; no operation swaps
// edges or clears an empty one.
struct SRect {
  int32_t left = 0;
  int32_t top = 0;
  int32_t right = 0;
  int32_t bottom = 0;

  SRect() = default;
  SRect(int32_t l, int32_t t, int32_t r, int32_t b) : left(l), top(t), right(r), bottom(b) {}
  SRect(SPoint origin, SSize size)
      : SRect(origin.x, origin.y, origin.x + size.cx, origin.y + size.cy) {}
  SRect(SPoint topLeft, SPoint bottomRight)
      : SRect(topLeft.x, topLeft.y, bottomRight.x, bottomRight.y) {}

  SRect& Set(int32_t l, int32_t t, int32_t r, int32_t b) { return *this = SRect(l, t, r, b); }
  bool operator==(const SRect&) const = default;

  int32_t GetWidth() const { return right - left; }
  int32_t GetHeight() const { return bottom - top; }
  SPoint GetTopLeft() const { return {left, top}; }
  SSize GetSize() const { return {GetWidth(), GetHeight()}; }
  bool IsEmpty() const { return left >= right || top >= bottom; }
  bool Contains(SPoint p) const { return p.x >= left && p.x < right && p.y >= top && p.y < bottom; }

  SRect& Offset(int32_t dx, int32_t dy) {
    return Set(left + dx, top + dy, right + dx, bottom + dy);
  }
  // Makes it smaller on every side; negative values make it larger.
  SRect& Inset(int32_t dx, int32_t dy) { return Set(left + dx, top + dy, right - dx, bottom - dy); }
  // What both cover; may be empty.
  SRect& Intersect(const SRect& r) {
    return Set(std::max(left, r.left), std::max(top, r.top), std::min(right, r.right),
               std::min(bottom, r.bottom));
  }
  // The smallest rectangle around both. An empty one doesn't count.
  SRect& Union(const SRect& r) {
    if (r.IsEmpty()) return *this;
    if (IsEmpty()) return *this = r;
    return Set(std::min(left, r.left), std::min(top, r.top), std::max(right, r.right),
               std::max(bottom, r.bottom));
  }
};

// Enlarges or shrinks a rectangle in proportion until it just fits into the bounds, and places it
// there; answers the factor. When one of them is empty it becomes the bounds, with factor 1.
double ScaleRectToFit(SRect* rect, const SRect& bounds, HAlign horizontal, VAlign vertical);
