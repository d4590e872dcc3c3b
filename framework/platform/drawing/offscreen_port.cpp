#include "framework/platform/drawing/offscreen_port.h"

#include <algorithm>
#include <cstring>

#include "framework/platform/drawing/blit.h"
#include "framework/platform/drawing/dib.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/drawing/raster.h"

namespace {

// The mean colour of the source pixels that one enlarged or reduced pixel stands for.
uint8_t MeanIndex(const SPixelRows& picture, const SRect& area) {
  const SPalette& palette = AppPalette();
  int64_t red = 0, green = 0, blue = 0;
  for (int32_t y = area.top; y < area.bottom; ++y) {
    for (int32_t x = area.left; x < area.right; ++x) {
      const SColor color = palette.GetColors()[picture.Row(y)[x]];
      red += GetRed(color);
      green += GetGreen(color);
      blue += GetBlue(color);
    }
  }
  const int64_t count = int64_t{area.GetWidth()} * area.GetHeight();
  return palette.GetIndex(MakeColor(static_cast<int>(red / count), static_cast<int>(green / count),
                                    static_cast<int>(blue / count)));
}

}  // namespace

// --- Pixels

bool SOffscreenPort::SetSize(int32_t width, int32_t height) {
  if (width != GetWidth() || height != GetHeight()) *surface_ = host::Surface(width, height);
  return HasSurface();
}

void SOffscreenPort::SetSurface(host::Surface* surface) {
  own_ = {};
  surface_ = surface ? surface : &own_;
}

SPixelRows SOffscreenPort::GetRows() const {
  if (!HasSurface()) return {};
  return {surface_->Row(0), GetWidth(), GetHeight(), surface_->Stride()};
}

SRect SOffscreenPort::ClipToPixels(const SRect& rect) const {
  return SRect(rect).Intersect(ClipRegion()).Intersect(GetRect());
}

void SOffscreenPort::Clear(uint8_t index) {
  const SPixelRows rows = GetRows();
  for (int32_t y = 0; y < rows.height; ++y) std::memset(rows.Row(y), index, rows.step);
  PixelsChanged(GetRect());
}

uint8_t SOffscreenPort::GetPixel(int32_t x, int32_t y) const {
  return GetDibPixel8(GetRows(), x, y);
}

void SOffscreenPort::FlipRows() {
  const SPixelRows rows = GetRows();
  for (int32_t y = 0; y < rows.height / 2; ++y)
    std::swap_ranges(rows.Row(y), rows.Row(y) + rows.width, rows.Row(rows.height - 1 - y));
  PixelsChanged(GetRect());
}

void SOffscreenPort::RemoveSystemColors() {
  SRaster(GetRows(), GetRect(), GetOwnColorTable()).Rect(GetRect());
  PixelsChanged(GetRect());
}

void SOffscreenPort::RotateQuarterInto(SOffscreenPort& destination, int angle) const {
  const SPixelRows from = GetRows();
  if (!from || !destination.HasSurface()) return;
  if (destination.GetWidth() < from.height || destination.GetHeight() < from.width)
    destination.SetSize(std::max(destination.GetWidth(), from.height),
                        std::max(destination.GetHeight(), from.width));
  const SPixelRows to = destination.GetRows();
  const bool clockwise = angle == 270 || angle == -90;
  for (int32_t y = 0; y < from.height; ++y) {
    for (int32_t x = 0; x < from.width; ++x) {
      const uint8_t pixel = from.Row(y)[x];
      if (clockwise) {
        to.Row(x)[from.height - 1 - y] = pixel;
      } else {
        to.Row(from.width - 1 - x)[y] = pixel;
      }
    }
  }
  destination.PixelsChanged(destination.GetRect());
}

// --- Pictures

void SOffscreenPort::CopyTo(SDrawObj& destination, int32_t dx, int32_t dy, int32_t width,
                            int32_t height, int32_t sx, int32_t sy, int transparentIndex) {
  const SSize size{width, height};
  destination.PaintPicture(GetRows(), SRect(SPoint{sx, sy}, size), SRect(SPoint{dx, dy}, size),
                           transparentIndex, false);
}

void SOffscreenPort::StretchTo(SDrawObj& destination, const SRect& to, const SRect& from,
                               bool smooth) {
  destination.PaintPicture(GetRows(), from, to, -1, smooth);
}

void SOffscreenPort::DrawDib(SDib& bitmap, int32_t x, int32_t y, const SRect& source) {
  if (!bitmap.Load(true) || !bitmap.IsPacked()) return SDrawObj::DrawDib(bitmap, x, y, source);
  const SRect changed = ClipToPixels(SRect(SPoint{x, y}, source.GetSize()));
  if (changed.IsEmpty()) return;
  const SRect part = SRect(changed).Offset(source.left - x, source.top - y);
  const int key = bitmap.GetTransparentIndex();
  if (key < 0) {
    DrawPackedDib(GetRows(), changed.left, changed.top, bitmap.GetPacked(), part);
  } else {
    DrawPackedDibTransparent(GetRows(), changed.left, changed.top, bitmap.GetPacked(), part,
                             static_cast<uint8_t>(key));
  }
  PixelsChanged(changed);
}

void SOffscreenPort::PaintPicture(const SPixelRows& picture, const SRect& from, const SRect& to,
                                  int transparentIndex, bool smooth) {
  const SRect changed = ClipToPixels(to);
  if (!picture || changed.IsEmpty() || from.IsEmpty()) return;
  if (from.GetSize() != to.GetSize()) {
    Stretch(picture, from, to, changed, transparentIndex, smooth);
  } else {
    const int32_t sx = from.left + changed.left - to.left, sy = from.top + changed.top - to.top;
    if (transparentIndex < 0) {
      CopyDibRect8(GetRows(), changed.left, changed.top, picture, sx, sy, changed.GetWidth(),
                   changed.GetHeight());
    } else {
      CopyDibRect8Transparent(GetRows(), changed.left, changed.top, picture, sx, sy,
                              changed.GetWidth(), changed.GetHeight(),
                              static_cast<uint8_t>(transparentIndex));
    }
  }
  PixelsChanged(changed);
}

void SOffscreenPort::Stretch(const SPixelRows& picture, const SRect& from, const SRect& to,
                             const SRect& visible, int transparentIndex, bool smooth) {
  const SRect whole{0, 0, picture.width, picture.height};
  const auto column = [&](int32_t x) {
    return from.left + static_cast<int32_t>(int64_t{x - to.left} * from.GetWidth() / to.GetWidth());
  };
  const auto row = [&](int32_t y) {
    return from.top + static_cast<int32_t>(int64_t{y - to.top} * from.GetHeight() / to.GetHeight());
  };
  const SPixelRows rows = GetRows();
  for (int32_t y = visible.top; y < visible.bottom; ++y) {
    for (int32_t x = visible.left; x < visible.right; ++x) {
      const int32_t sx = column(x), sy = row(y);
      if (!whole.Contains({sx, sy})) continue;
      const uint8_t pixel = picture.Row(sy)[sx];
      if (pixel == transparentIndex) continue;
      const SRect area{sx, sy, std::max(column(x + 1), sx + 1), std::max(row(y + 1), sy + 1)};
      rows.Row(y)[x] = smooth ? MeanIndex(picture, SRect(area).Intersect(whole)) : pixel;
    }
  }
}
