#include "framework/platform/drawing/raster.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>

namespace {

constexpr double kRadiansPerDegree = 3.14159265358979323846 / 180;

// How many columns an ellipse leaves free at the left in each row of its upper half.
std::vector<int32_t> EllipseInsets(int32_t width, int32_t height) {
  const auto isInside = [&](int64_t x, int64_t y) {
    const int64_t dx = (2 * x + 1 - width) * height, dy = (2 * y + 1 - height) * width;
    return static_cast<double>(dx) * dx + static_cast<double>(dy) * dy <=
           std::pow(static_cast<double>(width) * height, 2);
  };
  std::vector<int32_t> insets;
  int32_t inset = (width - 1) / 2;
  for (int32_t y = 0; y < (height + 1) / 2; ++y) {
    while (inset > 0 && isInside(inset - 1, y)) --inset;
    insets.push_back(inset);
  }
  return insets;
}

}  // namespace

// --- SRowShape

SRowShape::SRowShape(const SRect& rect, int32_t cornerWidth, int32_t cornerHeight)
    : rect_(rect),
      cornerWidth_(std::clamp(cornerWidth, 0, std::max(rect.GetWidth(), 0))),
      cornerHeight_(std::clamp(cornerHeight, 0, std::max(rect.GetHeight(), 0))) {
  if (rect.IsEmpty()) return;
  rows_.assign(rect.GetHeight(), {rect.left, rect.right});
  if (cornerWidth_ < 2 || cornerHeight_ < 2) return;
  const std::vector<int32_t> insets = EllipseInsets(cornerWidth_, cornerHeight_);
  for (size_t i = 0; i < insets.size(); ++i)
    rows_[i] = rows_[rows_.size() - 1 - i] = {rect.left + insets[i], rect.right - insets[i]};
}

SRowSpan SRowShape::Row(int32_t y) const {
  return y >= rect_.top && y < rect_.bottom && !rows_.empty() ? rows_[y - rect_.top] : SRowSpan{};
}

SRowShape SRowShape::Inside(int32_t outline) const {
  SRowShape inside(SRect(rect_).Inset(outline, outline), cornerWidth_ - 2 * outline,
                   cornerHeight_ - 2 * outline);
  if (outline > 1 || cornerWidth_ < 2 || inside.rows_.empty()) return inside;
  // A thin outline is made of the pixels that touch the outside, or it would be thicker in the
  // slanting parts.
  for (int32_t y = inside.Top(); y < inside.Bottom(); ++y) {
    const SRowSpan above = Row(y - 1), here = Row(y), below = Row(y + 1);
    inside.rows_[y - inside.Top()] = {std::max({here.left + 1, above.left, below.left}),
                                      std::min({here.right - 1, above.right, below.right})};
  }
  return inside;
}

// --- SSector

SSector::Ray SSector::MakeRay(int32_t angle) {
  const double radians = angle % 360 * kRadiansPerDegree;
  return {std::cos(radians), std::sin(radians)};
}

SSector::SSector(const SRect& rect, int32_t start, int32_t sweep)
    : rect_(rect), start_(MakeRay(start)), end_(MakeRay(start + sweep)), sweep_(sweep) {}

// Points on the ray itself count as left of it.
bool SSector::Ray::IsRightOf(double px, double py) const {
  const double side = x * py - y * px;
  return side < 0 || (side == 0 && x * px + y * py <= 0);
}

bool SSector::Contains(int32_t x, int32_t y) const {
  if (sweep_ >= 360) return true;
  double px = 2 * x + 1 - rect_.left - rect_.right;
  const double py = rect_.top + rect_.bottom - (2 * y + 1);
  if (px == 0 && py == 0) px = 1;  // the very centre has no angle: let it be 0
  const bool afterStart = !start_.IsRightOf(px, py), beforeEnd = end_.IsRightOf(px, py);
  return sweep_ <= 180 ? sweep_ > 0 && afterStart && beforeEnd : afterStart || beforeEnd;
}

SPoint SSector::Center() const {
  return {(rect_.left + rect_.right - 1) / 2, (rect_.top + rect_.bottom - 1) / 2};
}

SPoint SSector::EdgePoint(int32_t angle) const {
  const Ray ray = MakeRay(angle);
  const double rx = (rect_.GetWidth() - 1) / 2.0, ry = (rect_.GetHeight() - 1) / 2.0;
  if (rx <= 0 || ry <= 0) return Center();
  const double length = 1 / std::hypot(ray.x / rx, ray.y / ry);
  return {static_cast<int32_t>(std::lround(rect_.left + rx + length * ray.x)),
          static_cast<int32_t>(std::lround(rect_.top + ry - length * ray.y))};
}

// --- SRaster

SRaster::SRaster(const SPixelRows& rows, const SRect& clip, uint8_t index)
    : rows_(rows), clip_(SRect(clip).Intersect({0, 0, rows.width, rows.height})), index_(index) {}

SRaster::SRaster(const SPixelRows& rows, const SRect& clip, const uint8_t* table)
    : SRaster(rows, clip, uint8_t{0}) {
  table_ = table;
}

void SRaster::Span(int32_t y, int32_t left, int32_t right) const {
  left = std::max(left, clip_.left);
  right = std::min(right, clip_.right);
  if (y < clip_.top || y >= clip_.bottom || left >= right) return;
  uint8_t* row = rows_.Row(y);
  if (!table_) {
    std::memset(row + left, index_, right - left);
  } else {
    for (int32_t x = left; x < right; ++x) row[x] = table_[row[x]];
  }
}

void SRaster::Rect(const SRect& rect) const {
  const int32_t bottom = std::min(rect.bottom, clip_.bottom);
  for (int32_t y = std::max(rect.top, clip_.top); y < bottom; ++y) Span(y, rect.left, rect.right);
}

void SRaster::Frame(const SRect& rect, int32_t width) const {
  const SRect inside = SRect(rect).Inset(width, width);
  if (inside.IsEmpty()) return Rect(rect);
  Rect({rect.left, rect.top, rect.right, inside.top});
  Rect({rect.left, inside.top, inside.left, inside.bottom});
  Rect({inside.right, inside.top, rect.right, inside.bottom});
  Rect({rect.left, inside.bottom, rect.right, rect.bottom});
}

void SRaster::Shape(const SRowShape& shape) const {
  for (int32_t y = shape.Top(); y < shape.Bottom(); ++y)
    Span(y, shape.Row(y).left, shape.Row(y).right);
}

void SRaster::Ring(const SRowShape& outer, const SRowShape& inner) const {
  for (int32_t y = outer.Top(); y < outer.Bottom(); ++y) {
    const SRowSpan whole = outer.Row(y), hole = inner.Row(y);
    if (hole.left >= hole.right) {
      Span(y, whole.left, whole.right);
    } else {
      Span(y, whole.left, hole.left);
      Span(y, hole.right, whole.right);
    }
  }
}

void SRaster::Ring(const SRowShape& outer, const SRowShape& inner, const SSector& sector) const {
  for (int32_t y = std::max(outer.Top(), clip_.top); y < std::min(outer.Bottom(), clip_.bottom);
       ++y) {
    const SRowSpan whole = outer.Row(y), hole = inner.Row(y);
    for (int32_t x = whole.left; x < whole.right; ++x) {
      const bool inHole = x >= hole.left && x < hole.right;
      if (!inHole && sector.Contains(x, y)) Pixel(x, y);
    }
  }
}

void SRaster::Line(const SPoint& from, const SPoint& to, int32_t width) const {
  const int32_t dx = to.x - from.x, dy = to.y - from.y;
  if (width == 1) {
    const int32_t steps = std::max(std::abs(dx), std::abs(dy));
    // Halves are rounded the same way in both directions.
    const auto at = [steps](int32_t start, int64_t distance, int64_t step) {
      return start +
             static_cast<int32_t>(std::floor((2.0 * distance * step + steps) / (2.0 * steps)));
    };
    for (int32_t i = 0; i < steps; ++i) Pixel(at(from.x, dx, i), at(from.y, dy, i));
    return;
  }
  if (const double length = std::hypot(dx, dy); length > 0) {
    const double across = width / 2.0 / length;
    const double nx = -dy * across, ny = dx * across;
    const Corner corners[] = {{from.x + nx, from.y + ny},
                              {to.x + nx, to.y + ny},
                              {to.x - nx, to.y - ny},
                              {from.x - nx, from.y - ny}};
    Corners(corners);
  }
  for (const SPoint& end : {from, to}) {
    const SPoint corner{end.x - width / 2, end.y - width / 2};
    Shape(SRowShape::Ellipse(SRect(corner, SSize{width, width})));
  }
}

void SRaster::Polygon(std::span<const SPoint> points) const {
  std::vector<Corner> corners;
  for (const SPoint& point : points)
    corners.push_back({static_cast<double>(point.x), static_cast<double>(point.y)});
  Corners(corners);
}

void SRaster::Corners(std::span<const Corner> corners) const {
  if (corners.size() < 2) return;
  const auto byHeight = [](const Corner& a, const Corner& b) { return a.y < b.y; };
  const auto [highest, lowest] = std::minmax_element(corners.begin(), corners.end(), byHeight);
  const int32_t top = std::max(clip_.top, static_cast<int32_t>(std::ceil(highest->y)));
  const int32_t bottom = std::min(clip_.bottom, static_cast<int32_t>(std::ceil(lowest->y)));

  std::vector<double> crossings;
  for (int32_t y = top; y < bottom; ++y) {
    crossings.clear();
    const Corner* previous = &corners.back();
    for (const Corner& corner : corners) {
      if ((previous->y <= y) != (corner.y <= y))
        crossings.push_back(previous->x + (y - previous->y) * (corner.x - previous->x) /
                                              (corner.y - previous->y));
      previous = &corner;
    }
    std::sort(crossings.begin(), crossings.end());
    for (size_t i = 0; i + 1 < crossings.size(); i += 2)
      Span(y, static_cast<int32_t>(std::ceil(crossings[i])),
           static_cast<int32_t>(std::ceil(crossings[i + 1])));
  }
}
