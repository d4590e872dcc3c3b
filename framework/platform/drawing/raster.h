// Turns shapes into pixels of one colour.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "framework/foundation/rect.h"
#include "framework/platform/drawing/pixel_rows.h"

// The columns of one row that a shape covers; none when left >= right.
struct SRowSpan {
  int32_t left = 0;
  int32_t right = 0;
};

// A shape without notches, row by row from its rectangle's top. Ellipses and corners are the same
// from all sides, however small.
class SRowShape {
 public:
  SRowShape() = default;  // empty
  SRowShape(const SRect& rect, int32_t cornerWidth, int32_t cornerHeight);
  static SRowShape Ellipse(const SRect& rect) {
    return SRowShape(rect, rect.GetWidth(), rect.GetHeight());
  }

  // The shape without an outline of that width.
  SRowShape Inside(int32_t outline) const;

  int32_t Top() const { return rect_.top; }
  int32_t Bottom() const { return rect_.bottom; }
  SRowSpan Row(int32_t y) const;  // empty above and below

 private:
  SRect rect_;
  int32_t cornerWidth_ = 0;
  int32_t cornerHeight_ = 0;
  std::vector<SRowSpan> rows_;
};

// A part of a circle, seen from its centre. Neighbouring sectors share no pixel and leave none out.
class SSector {
 public:
  // Degrees, counter-clockwise from three o'clock; `sweep` from 0 to 360.
  SSector(const SRect& rect, int32_t start, int32_t sweep);

  bool Contains(int32_t x, int32_t y) const;
  // Where the ray at that angle leaves the ellipse in the rectangle.
  SPoint EdgePoint(int32_t angle) const;
  SPoint Center() const;

 private:
  struct Ray {
    double x, y;
    bool IsRightOf(double px, double py) const;
  };
  static Ray MakeRay(int32_t angle);

  SRect rect_;
  Ray start_, end_;
  int32_t sweep_;
};

// Colours pixels within a clip rectangle.
class SRaster {
 public:
  SRaster(const SPixelRows& rows, const SRect& clip, uint8_t index);
  // Replaces each pixel through a table of 256 entries.
  SRaster(const SPixelRows& rows, const SRect& clip, const uint8_t* table);

  void Span(int32_t y, int32_t left, int32_t right) const;
  void Pixel(int32_t x, int32_t y) const { Span(y, x, x + 1); }
  void Rect(const SRect& rect) const;
  void Frame(const SRect& rect, int32_t width) const;
  void Shape(const SRowShape& shape) const;
  // What lies in `outer`, but not in `inner`.
  void Ring(const SRowShape& outer, const SRowShape& inner) const;
  // What lies in `outer` and the sector, but not in `inner`.
  void Ring(const SRowShape& outer, const SRowShape& inner, const SSector& sector) const;

  // Leaves out the end point. Wide lines have round ends.
  void Line(const SPoint& from, const SPoint& to, int32_t width) const;
  // Points on the right and lower edges lie outside.
  void Polygon(std::span<const SPoint> points) const;

 private:
  struct Corner {
    double x, y;
  };
  void Corners(std::span<const Corner> corners) const;

  SPixelRows rows_;
  SRect clip_;
  uint8_t index_ = 0;
  const uint8_t* table_ = nullptr;
};
