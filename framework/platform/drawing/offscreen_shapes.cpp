// Shapes, lines and text on offscreen ports.
#include <algorithm>

#include "framework/platform/drawing/offscreen_port.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/drawing/raster.h"
#include "framework/platform/drawing/text_blender.h"
#include "host/desktop/font.h"

namespace {

SRect LineBounds(const SPoint& a, const SPoint& b, int32_t width) {
  return SRect(std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x) + 1,
               std::max(a.y, b.y) + 1)
      .Inset(-width, -width);
}

// The whole outline of a polygon: each line leaves its end to the next.
void DrawPolygonOutline(const SRaster& raster, std::span<const SPoint> points, int32_t width) {
  const SPoint* previous = &points.back();
  for (const SPoint& point : points) {
    raster.Line(*previous, point, width);
    previous = &point;
  }
}

// The lines from the centre of a pie to its ends.
void DrawRadials(const SRaster& raster, const SSector& sector, int32_t start, int32_t sweep,
                 int32_t width) {
  if (sweep >= 360) return;
  for (const int32_t angle : {start, start + sweep})
    raster.Line(sector.EdgePoint(angle), sector.Center(), width);
  raster.Line(sector.Center(), {sector.Center().x + 1, sector.Center().y}, width);
}

void DrawGlyph(const SPixelRows& rows, const SRect& clip, const host::Glyph& glyph, int32_t left,
               int32_t top, STextBlender& blend) {
  const SRect visible = SRect(SPoint{left, top}, SSize{glyph.width, glyph.height}).Intersect(clip);
  for (int32_t y = visible.top; y < visible.bottom; ++y) {
    const uint8_t* coverage = glyph.coverage.data() + (y - top) * glyph.width - left;
    uint8_t* row = rows.Row(y);
    for (int32_t x = visible.left; x < visible.right; ++x) row[x] = blend(row[x], coverage[x]);
  }
}

}  // namespace

void SOffscreenPort::PaintShape(const Shape& shape, const Pen* outline, const SColor* fill) {
  const int32_t width = outline ? outline->width : 0;
  // Outlines of polygons lie on both sides of the edge.
  const bool standsOut = shape.kind == Shape::kPolygon;
  const SRect changed =
      ClipToPixels(standsOut ? SRect(shape.rect).Inset(-width - 1, -width - 1) : shape.rect);
  if (changed.IsEmpty()) return;
  const auto raster = [&](SColor color) {
    return SRaster(GetRows(), changed, AppPalette().GetIndex(color));
  };

  switch (shape.kind) {
    case Shape::kRect:
      if (fill) raster(*fill).Rect(SRect(shape.rect).Inset(width, width));
      if (outline) raster(outline->color).Frame(shape.rect, width);
      break;
    case Shape::kRoundRect:
    case Shape::kEllipse: {
      const SRowShape whole = shape.kind == Shape::kEllipse
                                  ? SRowShape::Ellipse(shape.rect)
                                  : SRowShape(shape.rect, shape.cornerWidth, shape.cornerHeight);
      const SRowShape inside = outline ? whole.Inside(width) : whole;
      if (fill) raster(*fill).Shape(inside);
      if (outline) raster(outline->color).Ring(whole, inside);
      break;
    }
    case Shape::kPie:
    case Shape::kArc: {
      const SRowShape whole = SRowShape::Ellipse(shape.rect);
      const SSector sector(shape.rect, shape.start, shape.sweep);
      if (fill) raster(*fill).Ring(whole, SRowShape(), sector);
      if (outline) raster(outline->color).Ring(whole, whole.Inside(width), sector);
      if (outline && shape.kind == Shape::kPie)
        DrawRadials(raster(outline->color), sector, shape.start, shape.sweep, width);
      break;
    }
    case Shape::kPolygon:
      if (shape.points.size() < 2) break;
      if (fill) raster(*fill).Polygon(shape.points);
      if (outline) DrawPolygonOutline(raster(outline->color), shape.points, width);
      break;
  }
  PixelsChanged(changed);
}

void SOffscreenPort::InvertShape(const Shape& shape) {
  const SRect changed = ClipToPixels(shape.rect);
  if (changed.IsEmpty()) return;
  SRaster(GetRows(), changed, GetInvertTable())
      .Shape(SRowShape(shape.rect, shape.cornerWidth, shape.cornerHeight));
  PixelsChanged(changed);
}

void SOffscreenPort::PaintLine(const SPoint& from, const SPoint& to, const Pen& pen) {
  const SRect changed = ClipToPixels(LineBounds(from, to, pen.width));
  if (changed.IsEmpty()) return;
  SRaster(GetRows(), changed, AppPalette().GetIndex(pen.color)).Line(from, to, pen.width);
  PixelsChanged(changed);
}

void SOffscreenPort::InvertLine(const SPoint& from, const SPoint& to, const Pen&) {
  const SRect changed = ClipToPixels(LineBounds(from, to, 1));
  if (changed.IsEmpty()) return;
  SRaster(GetRows(), changed, GetInvertTable()).Line(from, to, 1);
  PixelsChanged(changed);
}

void SOffscreenPort::InvertDottedFrame(const SRect& rect) {
  const SRect changed = ClipToPixels(rect);
  if (changed.IsEmpty()) return;
  const SRaster raster(GetRows(), changed, GetInvertTable());
  for (int32_t y = rect.top; y < rect.bottom; ++y) {
    const bool isEdge = y == rect.top || y == rect.bottom - 1;
    const int32_t step = isEdge ? 1 : std::max(rect.GetWidth() - 1, 1);
    for (int32_t x = rect.left; x < rect.right; x += step)
      if ((x + y) % 2 == 0) raster.Pixel(x, y);
  }
  PixelsChanged(changed);
}

void SOffscreenPort::PaintText(std::string_view text, int32_t x, int32_t y, const SFontEntry& font,
                               SColor color) {
  if (!font.font) return;
  const int32_t width = font.font->TextWidth(text);
  // Slanted letters stand out a little.
  const int32_t margin = font.metrics.height;
  const SRect clip = ClipToPixels({x - margin, y - margin, x + width + margin, y + 2 * margin});
  if (clip.IsEmpty()) return;
  const uint8_t index = AppPalette().GetIndex(color);
  STextBlender& blend = GetTextBlender(index);
  const int32_t baseline = y + font.metrics.ascent;
  const SPixelRows rows = GetRows();
  int32_t origin = x;
  for (const char character : text) {
    const host::Glyph& glyph = font.font->GlyphOf(character);
    DrawGlyph(rows, clip, glyph, origin + glyph.left, baseline - glyph.top, blend);
    origin += glyph.advance;
  }
  if (font.font->Style().underline) {
    const int32_t top = baseline + font.font->Metrics().underlineTop;
    SRaster(rows, clip, index).Rect({x, top, origin, top + font.font->Metrics().underlineHeight});
  }
  PixelsChanged(clip);
}
