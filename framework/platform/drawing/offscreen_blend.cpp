// Pictures mixed into offscreen ports: at a level, through masks, turned.
#include <algorithm>
#include <cmath>

#include "framework/platform/drawing/blit.h"
#include "framework/platform/drawing/dib.h"
#include "framework/platform/drawing/offscreen_port.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/drawing/raster.h"
#include "host/desktop/font.h"

namespace {

constexpr int kOpaque = 255;
// Masks made of text are never quite empty or full.
constexpr int kNearlyEmpty = 10;
constexpr int kNearlyFull = 245;
constexpr double kRadiansPerDegree = 3.14159265358979323846 / 180;

// Mixes palette entries; `weight` is that of the colour above, of 256.
class Mixer {
 public:
  uint8_t operator()(uint8_t above, uint8_t below, uint32_t weight) const {
    const SColor a = colors_[above], b = colors_[below];
    const uint32_t redBlue =
        ((a & 0xFF00FF) * weight + (b & 0xFF00FF) * (256 - weight)) >> 8 & 0xFF00FF;
    const uint32_t green = ((a & 0xFF00) * weight + (b & 0xFF00) * (256 - weight)) >> 8 & 0xFF00;
    return palette_.GetIndex(redBlue | green);
  }

 private:
  const SPalette& palette_ = AppPalette();
  const SInverseColorTable::Colors& colors_ = palette_.GetColors();
};

// Takes up how much a text covers of each pixel, instead of its colour.
class CoveragePort : public SOffscreenPort {
 protected:
  void PaintText(std::string_view text, int32_t x, int32_t y, const SFontEntry& font,
                 SColor) override {
    if (!font.font) return;
    for (const char character : text) {
      const host::Glyph& glyph = font.font->GlyphOf(character);
      const SPoint corner{x + glyph.left, y + font.metrics.ascent - glyph.top};
      const SRect visible = SRect(corner, SSize{glyph.width, glyph.height}).Intersect(GetRect());
      for (int32_t row = visible.top; row < visible.bottom; ++row) {
        const uint8_t* coverage = glyph.coverage.data() + (row - corner.y) * glyph.width - corner.x;
        uint8_t* pixels = GetRows().Row(row);
        for (int32_t column = visible.left; column < visible.right; ++column)
          pixels[column] = std::max(pixels[column], coverage[column]);
      }
      x += glyph.advance;
    }
  }
};

int32_t CornerInset(int cornerRadius, int32_t row) {
  static constexpr int32_t kSmall[] = {3, 1, 1, 0}, kLarge[] = {4, 2, 1, 1};
  if (row > 3) return 0;
  return cornerRadius == 8 ? kSmall[row] : cornerRadius == 10 ? kLarge[row] : 0;
}

}  // namespace

// Calls pixel(destination, x, y) for each pixel of `part` of a picture that is visible when the
// part lies at `at`; (x, y) is its place in the picture.
template <class PixelOperation>
void SOffscreenPort::ForPixels(const SPixelRows& picture, const SPoint& at, const SRect& part,
                               PixelOperation pixel) {
  if (!picture) return;
  const SPoint shift{at.x - part.left, at.y - part.top};
  const SRect inPicture = SRect(part).Intersect({0, 0, picture.width, picture.height});
  const SRect visible = ClipToPixels(SRect(inPicture).Offset(shift.x, shift.y));
  if (visible.IsEmpty()) return;
  const SPixelRows rows = GetRows();
  for (int32_t y = visible.top; y < visible.bottom; ++y)
    for (int32_t x = visible.left; x < visible.right; ++x)
      pixel(rows.Row(y)[x], x - shift.x, y - shift.y);
  PixelsChanged(visible);
}

void SOffscreenPort::BlendRows(const SPixelRows& source, int transparentIndex, const SPoint& at,
                               const SRect& part, uint8_t level) {
  if (level == 0) return;
  ForPixels(source, at, part, [&, mix = Mixer()](uint8_t& pixel, int32_t x, int32_t y) {
    const uint8_t above = source.Row(y)[x];
    if (above != transparentIndex) pixel = mix(above, pixel, level);
  });
}

void SOffscreenPort::BlendRowsWithMask(const SPixelRows& source, int transparentIndex,
                                       const SPoint& at, const SRect& part,
                                       const SPixelRows& mask) {
  if (!mask || mask.width != source.width || mask.height != source.height) return;
  ForPixels(source, at, part, [&, mix = Mixer()](uint8_t& pixel, int32_t x, int32_t y) {
    const uint8_t above = source.Row(y)[x], weight = mask.Row(y)[x];
    if (weight == 0 || above == transparentIndex) return;
    pixel = weight == kOpaque ? above : mix(above, pixel, weight);
  });
}

void SOffscreenPort::FillThroughMaskRows(const SPixelRows& mask, const SPoint& at,
                                         const SRect& part, SColor color) {
  const uint8_t index = AppPalette().GetIndex(color);
  ForPixels(mask, at, part, [&, mix = Mixer()](uint8_t& pixel, int32_t x, int32_t y) {
    const uint8_t weight = mask.Row(y)[x];
    if (weight <= kNearlyEmpty) return;
    pixel = weight >= kNearlyFull ? index : mix(index, pixel, weight);
  });
}

void SOffscreenPort::DrawPortWithPortMask(SOffscreenPort& source, int32_t x, int32_t y,
                                          const SRect& part, SOffscreenPort& mask) {
  BlendRowsWithMask(source.GetRows(), -1, {x, y}, part, mask.GetRows());
}

void SOffscreenPort::DrawPortWithDibMask(SOffscreenPort& source, int32_t x, int32_t y,
                                         const SRect& part, SDib& mask) {
  BlendRowsWithMask(source.GetRows(), -1, {x, y}, part, mask.GetRows());
}

void SOffscreenPort::DrawDibWithPortMask(SDib& source, int32_t x, int32_t y, const SRect& part,
                                         SOffscreenPort& mask) {
  BlendRowsWithMask(source.GetRows(), source.GetTransparentIndex(), {x, y}, part, mask.GetRows());
}

void SOffscreenPort::DrawDibWithDibMask(SDib& source, int32_t x, int32_t y, const SRect& part,
                                        SDib& mask) {
  BlendRowsWithMask(source.GetRows(), source.GetTransparentIndex(), {x, y}, part, mask.GetRows());
}

void SOffscreenPort::DrawPortBlended(SOffscreenPort& source, int transparentIndex, int32_t x,
                                     int32_t y, const SRect& part, uint8_t level) {
  if (level == kOpaque)
    return source.CopyTo(*this, x, y, part.GetWidth(), part.GetHeight(), part.left, part.top,
                         transparentIndex);
  BlendRows(source.GetRows(), transparentIndex, {x, y}, part, level);
}

void SOffscreenPort::DrawDibBlended(SDib& bitmap, int32_t x, int32_t y, const SRect& part,
                                    uint8_t level) {
  if (level == kOpaque) return DrawDib(bitmap, x, y, part);
  BlendRows(bitmap.GetRows(), bitmap.GetTransparentIndex(), {x, y}, part, level);
}

void SOffscreenPort::FillThroughDibMask(SDib& mask, int32_t x, int32_t y, const SRect& part,
                                        SColor color) {
  FillThroughMaskRows(mask.GetRows(), {x, y}, part, color);
}

void SOffscreenPort::FillThroughPortMask(SOffscreenPort& mask, int32_t x, int32_t y,
                                         const SRect& part, SColor color) {
  FillThroughMaskRows(mask.GetRows(), {x, y}, part, color);
}

void SOffscreenPort::DarkenThroughDibMask(SDib& mask, int32_t x, int32_t y, const SRect& part,
                                          int floor) {
  if (!mask.Load(true)) return;
  if (!mask.IsPacked()) {
    const SPixelRows rows = mask.GetRows();
    return ForPixels(rows, {x, y}, part, [&](uint8_t& pixel, int32_t column, int32_t row) {
      pixel = ShadePixel(pixel, rows.Row(row)[column], floor);
    });
  }
  const SRect changed = ClipToPixels(SRect(SPoint{x, y}, part.GetSize()));
  if (changed.IsEmpty()) return;
  DrawPackedDibShade(GetRows(), changed.left, changed.top, mask.GetPacked(),
                     SRect(changed).Offset(part.left - x, part.top - y),
                     static_cast<uint8_t>(std::max(floor, 0)));
  PixelsChanged(changed);
}

void SOffscreenPort::RenderSmoothText(std::string_view text, const SRect& rect, uint16_t format,
                                      uint16_t fontId) {
  CoveragePort mask;
  SRect extent = rect;
  for (const uint16_t step : {kTextMeasure, kTextLeft}) {
    mask.SetSize(std::max(extent.GetWidth(), 1), std::max(extent.GetHeight(), 1));
    const SDrawState state(mask);
    mask.SetFont(fontId ? fontId : GetFont());
    mask.DrawTextInRect(text, extent, format | step);
    extent.Offset(-extent.left, -extent.top);
  }
  SetSize(extent.GetWidth(), extent.GetHeight());
  mask.CopyTo(*this, 0, 0, GetWidth(), GetHeight(), 0, 0);
}

void SOffscreenPort::DrawMaskPortAligned(SOffscreenPort& mask, const SRect& rect, uint16_t format) {
  const int32_t width = mask.GetWidth(), height = mask.GetHeight();
  const int32_t x = format & kTextCenter  ? (rect.left + rect.right - width) / 2
                    : format & kTextRight ? rect.right - width
                                          : rect.left;
  const int32_t y = format & kTextVCenter  ? (rect.top + rect.bottom - height) / 2
                    : format & kTextBottom ? rect.bottom - height
                                           : rect.top;
  const bool clips = !(format & kTextNoClip);
  if (clips) {
    PushClip();
    ClipTo(SRect(rect).Intersect(GetClipRect()));
  }
  FillThroughPortMask(mask, x, y, mask.GetRect(), GetTextColor());
  if (clips) PopClip();
}

void SOffscreenPort::DrawDibRotated(SDib& bitmap, double angle, const SPoint& center) {
  const SPixelRows source = bitmap.GetRows();
  if (!source) return;
  const double sine = std::sin(angle * kRadiansPerDegree);
  const double cosine = std::cos(angle * kRadiansPerDegree);
  const int32_t reach = static_cast<int32_t>(std::hypot(source.width, source.height) / 2) + 1;
  const SRect changed =
      ClipToPixels({center.x - reach, center.y - reach, center.x + reach, center.y + reach});
  const SPixelRows rows = GetRows();
  for (int32_t y = changed.top; y < changed.bottom; ++y) {
    for (int32_t x = changed.left; x < changed.right; ++x) {
      // Where this pixel's middle lies in the picture before it is turned.
      const double dx = x + 0.5 - center.x, dy = y + 0.5 - center.y;
      const double sx = std::floor(source.width / 2.0 + dx * cosine - dy * sine);
      const double sy = std::floor(source.height / 2.0 + dx * sine + dy * cosine);
      if (sx < 0 || sy < 0 || sx >= source.width || sy >= source.height) continue;
      const uint8_t pixel = source.Row(static_cast<int32_t>(sy))[static_cast<int32_t>(sx)];
      if (pixel != bitmap.GetTransparentIndex()) rows.Row(y)[x] = pixel;
    }
  }
  if (!changed.IsEmpty()) PixelsChanged(changed);
}

void SOffscreenPort::ShadeRect(const SRect& rect, int level) {
  if (!InState() || level == 10) return;
  if (level < 1) return FillRect(rect, kWhite);
  if (level >= 20) return FillRect(rect, kBlack);
  const SRect changed = ClipToPixels(rect);
  if (changed.IsEmpty()) return;
  SRaster(GetRows(), changed, GetShadeTable(level)).Rect(changed);
  PixelsChanged(changed);
}

void SOffscreenPort::BlendRect(const SRect& rect, int percent, int cornerRadius) {
  if (percent >= 100) return;
  const SRect changed = ClipToPixels(rect);
  if (changed.IsEmpty()) return;
  const uint8_t index = AppPalette().GetIndex(FillColor());
  const uint32_t weight = static_cast<uint32_t>(std::max(percent, 0) * 256 / 100);
  const Mixer mix;
  const SPixelRows rows = GetRows();
  for (int32_t y = changed.top; y < changed.bottom; ++y) {
    const int32_t inset = CornerInset(cornerRadius, std::min(y - rect.top, rect.bottom - 1 - y));
    const int32_t right = std::min(changed.right, rect.right - inset);
    for (int32_t x = std::max(changed.left, rect.left + inset); x < right; ++x)
      rows.Row(y)[x] = mix(index, rows.Row(y)[x], weight);
  }
  PixelsChanged(changed);
}
