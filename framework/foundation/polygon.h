#pragma once

#include <span>
#include <vector>

#include "framework/foundation/rect.h"

// A closed polygon: the last point joins the first. Its bounds are the smallest and largest
// coordinates themselves, so unlike in a rectangle to draw, right and bottom lie inside.
class SPolygon {
 public:
  void AddPoint(SPoint point) { AddPoints({&point, 1}); }
  void AddPoint(int32_t x, int32_t y) { AddPoint(SPoint{x, y}); }
  void AddPoints(std::span<const SPoint> points);
  void Clear() { *this = SPolygon(); }

  bool IsEmpty() const { return points_.empty(); }
  const std::vector<SPoint>& GetPoints() const { return points_; }
  const SRect& GetBounds() const { return bounds_; }

  // Points on the edge, or less than one pixel beside it, are inside.
  bool Contains(SPoint point) const;
  // Moves a point that lies outside to the nearest one of the edge. False when it lies inside.
  bool NearestBoundaryPoint(SPoint* point) const;
  // Moves the polygon so that the top left corner of its bounds comes to lie there.
  void MoveTo(int32_t x, int32_t y);

 private:
  std::vector<SPoint> points_;
  SRect bounds_;
};
