#include "framework/platform/drawing/draw_obj.h"

#include <algorithm>
#include <cmath>

#include "framework/platform/drawing/dib.h"
#include "framework/platform/drawing/palette.h"

namespace {

constexpr double kRadiansPerDegree = 0.01745329252;
constexpr int kUnchangedLevel = 10;
constexpr int kBlackLevel = 20;

int32_t RoundUp(double value) { return static_cast<int32_t>(std::ceil(value)); }

}  // namespace

// --- The state

void SDrawObj::BeginState() {
  if (stateNesting_ == 0) {
    if (!HasSurface()) return;
    pen_ = {};
    fillColor_.reset();
    textColor_ = kBlack;
    opaqueText_ = false;
    font_ = kSystemFont;
  }
  if (++stateNesting_ == 1) OnStateBegun();
}

void SDrawObj::EndState() {
  if (stateNesting_ == 1) {
    clipRect_ = kNoClip;
    region_.reset();
    clipStack_.clear();
  }
  if (stateNesting_ > 0) --stateNesting_;
}

void SDrawObj::SetPen(int32_t width, SColor color) {
  if (InState()) pen_ = {std::max(width, 1), color};
}

void SDrawObj::PushPen() {
  if (InState()) penStack_.push_back(pen_);
}

void SDrawObj::PopPen() {
  if (!InState() || penStack_.empty()) return;
  pen_ = penStack_.back();
  penStack_.pop_back();
}

void SDrawObj::SetFillColor(SColor color) {
  if (InState()) fillColor_ = color;
}

void SDrawObj::SetTextColor(SColor color) {
  if (InState()) textColor_ = color;
}

void SDrawObj::SetTextBackground(bool opaque) {
  if (InState()) opaqueText_ = opaque;
}

// --- Clipping

void SDrawObj::ClipTo(const SRect& rect, bool intersect) {
  clipRect_ = rect;
  if (!InState()) return;
  region_ = intersect && region_ ? SRect(rect).Intersect(*region_) : rect;
}

void SDrawObj::PushClip() {
  if (InState()) clipStack_.push_back(region_);
}

void SDrawObj::PopClip() {
  if (!InState() || clipStack_.empty()) return;
  region_ = clipStack_.back();
  clipStack_.pop_back();
  clipRect_ = region_.value_or(kNoClip);
}

SRect SDrawObj::ClipRegion() const {
  return region_ ? SRect(clipRect_).Intersect(*region_) : clipRect_;
}

// --- Shapes

void SDrawObj::DrawShape(const Shape& shape) {
  const SColor fill = FillColor();
  if (InState()) PaintShape(shape, &pen_, &fill);
}

void SDrawObj::FrameShape(const Shape& shape) {
  if (InState()) PaintShape(shape, &pen_, nullptr);
}

void SDrawObj::FillShape(const Shape& shape, SColor color) {
  if (InState()) PaintShape(shape, nullptr, &color);
}

void SDrawObj::DrawRect(const SRect& rect) { DrawShape({Shape::kRect, rect}); }
void SDrawObj::FrameRect(const SRect& rect) { FrameShape({Shape::kRect, rect}); }
void SDrawObj::PaintRect(const SRect& rect) { FillRect(rect, fillColor_.value_or(kBlack)); }
void SDrawObj::FillRect(const SRect& rect, SColor color) { FillShape({Shape::kRect, rect}, color); }
void SDrawObj::InvertRect(const SRect& rect) {
  if (InState()) InvertShape({Shape::kRect, rect});
}

void SDrawObj::DrawRoundRect(const SRect& rect, int32_t cornerWidth, int32_t cornerHeight) {
  DrawShape({Shape::kRoundRect, rect, cornerWidth, cornerHeight});
}
void SDrawObj::FrameRoundRect(const SRect& rect, int32_t cornerWidth, int32_t cornerHeight) {
  FrameShape({Shape::kRoundRect, rect, cornerWidth, cornerHeight});
}
void SDrawObj::PaintRoundRect(const SRect& rect, int32_t cornerWidth, int32_t cornerHeight) {
  FillRoundRect(rect, cornerWidth, cornerHeight, fillColor_.value_or(kBlack));
}
void SDrawObj::FillRoundRect(const SRect& rect, int32_t cornerWidth, int32_t cornerHeight,
                             SColor color) {
  FillShape({Shape::kRoundRect, rect, cornerWidth, cornerHeight}, color);
}
void SDrawObj::InvertRoundRect(const SRect& rect, int32_t cornerWidth, int32_t cornerHeight) {
  if (InState()) InvertShape({Shape::kRoundRect, rect, cornerWidth, cornerHeight});
}

void SDrawObj::DrawEllipse(const SRect& rect) { DrawShape({Shape::kEllipse, rect}); }
void SDrawObj::FrameEllipse(const SRect& rect) { FrameShape({Shape::kEllipse, rect}); }
void SDrawObj::PaintEllipse(const SRect& rect) { FillEllipse(rect, FillColor()); }
void SDrawObj::FillEllipse(const SRect& rect, SColor color) {
  FillShape({Shape::kEllipse, rect}, color);
}

SDrawObj::Shape SDrawObj::MakeSector(Shape::Kind kind, const SRect& rect, int16_t start,
                                     int16_t sweep) {
  // The end angle has 16 bits, like the others; only where it points matters.
  const int end = static_cast<int16_t>(start + sweep);
  Shape shape{kind, rect};
  shape.start = (start % 360 + 360) % 360;
  shape.sweep = ((end - start) % 360 + 360) % 360;
  if (shape.sweep == 0 && sweep != 0) shape.sweep = 360;
  return shape;
}

void SDrawObj::DrawPie(const SRect& rect, int16_t start, int16_t sweep) {
  DrawShape(MakeSector(Shape::kPie, rect, start, sweep));
}
void SDrawObj::FramePie(const SRect& rect, int16_t start, int16_t sweep) {
  FrameShape(MakeSector(Shape::kPie, rect, start, sweep));
}
void SDrawObj::PaintPie(const SRect& rect, int16_t start, int16_t sweep) {
  FillPie(rect, start, sweep, FillColor());
}
void SDrawObj::FillPie(const SRect& rect, int16_t start, int16_t sweep, SColor color) {
  FillShape(MakeSector(Shape::kPie, rect, start, sweep), color);
}
void SDrawObj::DrawArc(const SRect& rect, int16_t start, int16_t sweep) {
  FrameShape(MakeSector(Shape::kArc, rect, start, sweep));
}

SDrawObj::Shape SDrawObj::MakePolygon(const SPolygon& polygon) {
  Shape shape{Shape::kPolygon, polygon.GetBounds()};
  shape.points = polygon.GetPoints();
  return shape;
}

void SDrawObj::DrawPolygon(const SPolygon& polygon) { DrawShape(MakePolygon(polygon)); }
void SDrawObj::FramePolygon(const SPolygon& polygon) { FrameShape(MakePolygon(polygon)); }
void SDrawObj::PaintPolygon(const SPolygon& polygon) { FillPolygon(polygon, FillColor()); }
void SDrawObj::FillPolygon(const SPolygon& polygon, SColor color) {
  FillShape(MakePolygon(polygon), color);
}

SPoint SDrawObj::GetArcPoint(const SRect& rect, int16_t angle) const {
  const int32_t inset = pen_.width / 2;
  const SRect inner = SRect(rect).Inset(inset, inset);
  const SPoint center{inner.left + inner.GetWidth() / 2, inner.top + inner.GetHeight() / 2};
  const double radians = angle * kRadiansPerDegree;
  return {center.x + RoundUp((inner.right - center.x) * std::cos(radians)),
          center.y - RoundUp((inner.bottom - center.y) * std::sin(radians))};
}

SPoint SDrawObj::PolarToPoint(const SPoint& center, int32_t radius, int16_t angle) {
  const double radians = angle * kRadiansPerDegree;
  return {center.x + RoundUp(radius * std::cos(radians)),
          center.y - RoundUp(radius * std::sin(radians))};
}

void SDrawObj::DrawFocusFrame(const SRect& rect, bool solid) {
  if (solid) return FrameRect(rect);
  if (InState()) InvertDottedFrame(rect);
}

// --- Lines and pixels

void SDrawObj::SetPixel(int32_t x, int32_t y, SColor color) {
  FillRect({x, y, x + 1, y + 1}, color);
}

void SDrawObj::MoveTo(int32_t x, int32_t y) {
  if (InState()) penPosition_ = {x, y};
}

void SDrawObj::MoveBy(int32_t dx, int32_t dy) { MoveTo(penPosition_.x + dx, penPosition_.y + dy); }

void SDrawObj::LineTo(int32_t x, int32_t y) {
  if (!InState()) return;
  PaintLine(penPosition_, {x, y}, pen_);
  penPosition_ = {x, y};
}

void SDrawObj::DrawLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2) {
  MoveTo(x1, y1);
  LineTo(x2, y2);
}

void SDrawObj::DrawPath(SColor color, std::initializer_list<SPoint> points) {
  SetPen(1, color);
  const SPoint* previous = nullptr;
  for (const SPoint& point : points) {
    if (previous) DrawLine(previous->x, previous->y, point.x, point.y);
    previous = &point;
  }
}

void SDrawObj::DrawInvertedLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2) {
  if (!InState()) return;
  InvertLine({x1, y1}, {x2, y2}, pen_);
  penPosition_ = {x2, y2};
}

// --- Pictures

void SDrawObj::CopyTo(SDrawObj&, int32_t, int32_t, int32_t, int32_t, int32_t, int32_t, int) {}

void SDrawObj::StretchTo(SDrawObj&, const SRect&, const SRect&, bool) {}

void SDrawObj::DrawDib(SDib& bitmap, int32_t x, int32_t y, const SRect& source) {
  if (!bitmap.Load(true)) return;
  if (bitmap.IsPacked()) {
    SDib plain(bitmap);
    plain.SetExpandRle(true);
    return DrawDib(plain, x, y, source);
  }
  PaintPicture(bitmap.GetRows(), source, SRect(SPoint{x, y}, source.GetSize()),
               bitmap.GetTransparentIndex(), false);
}

void SDrawObj::StretchDib(SDib& bitmap, const SRect& destination, const SRect& source) {
  PaintPicture(bitmap.GetRows(), source, destination, -1, false);
}

void SDrawObj::ShadeRect(const SRect& rect, int level) {
  if (level == kUnchangedLevel) return;
  const int grey = level < kUnchangedLevel ? 255 : std::max((kBlackLevel - level) * 255 / 10, 0);
  FillRect(rect, MakeColor(grey, grey, grey));
}
