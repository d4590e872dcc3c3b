#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <vector>

namespace host {

struct Point {
  int32_t x = 0;
  int32_t y = 0;
  bool operator==(const Point&) const = default;
};

// Excludes its right column and its bottom row.
struct Rect {
  int32_t left = 0;
  int32_t top = 0;
  int32_t right = 0;
  int32_t bottom = 0;

  int32_t Width() const { return right - left; }
  int32_t Height() const { return bottom - top; }
  bool IsEmpty() const { return right <= left || bottom <= top; }
  bool Contains(Point p) const { return left <= p.x && p.x < right && top <= p.y && p.y < bottom; }
  Rect MovedBy(int32_t x, int32_t y) const { return {left + x, top + y, right + x, bottom + y}; }
  bool operator==(const Rect&) const = default;
};

// What both have in common; empty when they don't touch.
Rect Intersection(const Rect& a, const Rect& b);

// The smallest rectangle that holds both. An empty one adds nothing.
Rect Hull(const Rect& a, const Rect& b);

using Colour = uint32_t;  // 0x00BBGGRR
using Palette = std::array<Colour, 256>;

// Pixels of one byte, each an index into the palette of the screen. The top row comes first; rows
// begin at multiples of four bytes.
class Surface {
 public:
  Surface() = default;

  // All pixels are 0. Sizes below 1 give a surface without pixels.
  Surface(int32_t width, int32_t height);

  int32_t Width() const { return width_; }
  int32_t Height() const { return height_; }
  int32_t Stride() const { return stride_; }
  Rect Bounds() const { return {0, 0, width_, height_}; }

  // The caller keeps to the rows and columns that there are.
  uint8_t* Row(int32_t y) { return pixels_.data() + static_cast<size_t>(y) * stride_; }
  const uint8_t* Row(int32_t y) const { return pixels_.data() + static_cast<size_t>(y) * stride_; }

 private:
  int32_t width_ = 0;
  int32_t height_ = 0;
  int32_t stride_ = 0;
  std::vector<uint8_t> pixels_;
};

}  // namespace host
