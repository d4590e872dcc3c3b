#include "framework/foundation/polygon.h"

#include <cfloat>
#include <cstdlib>

namespace {

bool IsBetween(int32_t value, int32_t a, int32_t b) {
  return value >= std::min(a, b) && value <= std::max(a, b);
}

bool IsInBoxOf(SPoint p, SPoint a, SPoint b) {
  return IsBetween(p.x, a.x, b.x) && IsBetween(p.y, a.y, b.y);
}

// Whether the edge from a to b passes the point at less than one pixel, across and down.
bool Touches(SPoint p, SPoint a, SPoint b) {
  if (!IsInBoxOf(p, a, b)) return false;
  const int64_t ex = int64_t{b.x} - a.x, ey = int64_t{b.y} - a.y;
  const int64_t wx = int64_t{b.x} - p.x, wy = int64_t{b.y} - p.y;
  const int64_t along = ex * wx + ey * wy;
  const int64_t length = ex * ex + ey * ey;
  return std::abs(along * ex - length * wx) < length && std::abs(along * ey - length * wy) < length;
}

// The quarters around the point, counted from the upper right one to the left.
int GetQuadrant(SPoint v, SPoint p) {
  if (v.y < p.y) return v.x >= p.x ? 0 : 1;
  return v.x < p.x ? 2 : 3;
}

int64_t SquaredDistance(SPoint a, SPoint b) {
  const int64_t dx = int64_t{a.x} - b.x, dy = int64_t{a.y} - b.y;
  return dx * dx + dy * dy;
}

}  // namespace

void SPolygon::AddPoints(std::span<const SPoint> points) {
  for (SPoint p : points) {
    if (points_.empty()) bounds_.Set(p.x, p.y, p.x, p.y);
    bounds_.Set(std::min(bounds_.left, p.x), std::min(bounds_.top, p.y),
                std::max(bounds_.right, p.x), std::max(bounds_.bottom, p.y));
    points_.push_back(p);
  }
}

// Four rays leave the point: up, left, down and right. Each edge turns over the rays that it
// crosses; the point lies inside when all four were crossed an odd number of times.
bool SPolygon::Contains(SPoint point) const {
  const SPoint corner{bounds_.left, bounds_.top}, opposite{bounds_.right, bounds_.bottom};
  if (points_.size() < 2 || !IsInBoxOf(point, corner, opposite)) return false;

  bool odd[4] = {};
  SPoint a = points_.back();
  for (SPoint b : points_) {
    if (b == point || Touches(point, a, b)) return true;
    const int from = GetQuadrant(a, point), to = GetQuadrant(b, point);
    const int apart = std::abs(from - to);
    if (apart == 1) odd[std::min(from, to)] ^= true;
    if (apart == 3) odd[3] ^= true;
    // Between opposite quarters an edge crosses the two rays on that side of the point on which it
    // passes: it is steeper, or less steep, than the way from its beginning to the point.
    if (apart == 2) {
      const double toCorner = a.x == point.x
                                  ? (a.y < point.y ? DBL_MAX : -DBL_MAX)
                                  : -(double{1} * a.y - point.y) / (double{1} * a.x - point.x);
      const double slope = -(double{1} * b.y - a.y) / (double{1} * b.x - a.x);
      const int first = slope > toCorner ? to : from;
      odd[first] ^= true;
      odd[(first + 1) % 4] ^= true;
    }
    a = b;
  }
  return odd[0] && odd[1] && odd[2] && odd[3];
}

bool SPolygon::NearestBoundaryPoint(SPoint* point) const {
  if (IsEmpty() || Contains(*point)) return false;
  SPoint a = points_.back();
  SPoint best = a;
  for (SPoint b : points_) {
    SPoint candidate = b;
    const double ex = double{1} * b.x - a.x, ey = double{1} * b.y - a.y;
    if (ex != 0 || ey != 0) {
      const double along = ((double{1} * b.x - point->x) * ex + (double{1} * b.y - point->y) * ey) /
                           (ex * ex + ey * ey);
      const double back = std::clamp(along, -1.0, 2.0);  // 0 is b, 1 is a
      const SPoint projected{b.x - static_cast<int32_t>(back * ex),
                             b.y - static_cast<int32_t>(back * ey)};
      if (IsInBoxOf(projected, a, b)) candidate = projected;
    }
    if (SquaredDistance(candidate, *point) < SquaredDistance(best, *point)) best = candidate;
    a = b;
  }
  *point = best;
  return true;
}

void SPolygon::MoveTo(int32_t x, int32_t y) {
  if (IsEmpty()) return;
  const int32_t dx = x - bounds_.left, dy = y - bounds_.top;
  for (SPoint& p : points_) p = {p.x + dx, p.y + dy};
  bounds_.Offset(dx, dy);
}
