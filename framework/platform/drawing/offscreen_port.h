#pragma once

#include <cstdint>

#include "framework/platform/drawing/draw_obj.h"
#include "host/desktop/surface.h"

// A picture in memory that everything can be drawn into: screens are put together here before they
// go to their window. Pixels are indexes into the application palette.
class SOffscreenPort : public SDrawObj {
 public:
  SOffscreenPort() = default;  // without pixels; drawing has no effect
  SOffscreenPort(int32_t width, int32_t height) { SetSize(width, height); }

  // New pixels, all 0, unless it has that size already. False when it has no pixels afterwards.
  bool SetSize(int32_t width, int32_t height);
  int32_t GetWidth() const { return surface_->Width(); }
  int32_t GetHeight() const { return surface_->Height(); }
  SRect GetRect() const { return {0, 0, GetWidth(), GetHeight()}; }
  SPixelRows GetRows() const;

  void Clear(uint8_t index);
  uint8_t GetPixel(int32_t x, int32_t y) const;  // 0 outside
  void FlipRows();

  // Moves pixels off the fixed colours (0 to 9, 246 to 255).
  void RemoveSystemColors();

  // Draws this picture into the other port, turned by 90 degrees: counter-clockwise unless `angle`
  // is 270 or -90. A smaller port is enlarged.
  void RotateQuarterInto(SOffscreenPort& destination, int angle) const;

  // Makes this port the mask of a text, just as large as it, for DrawMaskPortAligned. `rect` gives
  // the width at which lines break.
  void RenderSmoothText(std::string_view text, const SRect& rect, uint16_t format, uint16_t fontId);

  void CopyTo(SDrawObj& destination, int32_t dx, int32_t dy, int32_t width, int32_t height,
              int32_t sx, int32_t sy, int transparentIndex = -1) override;
  void StretchTo(SDrawObj& destination, const SRect& to, const SRect& from, bool smooth) override;
  void DrawDib(SDib& bitmap, int32_t x, int32_t y, const SRect& source) override;
  void ShadeRect(const SRect& rect, int level) override;
  void BlendRect(const SRect& rect, int percent, int cornerRadius) override;

  void DrawPortWithPortMask(SOffscreenPort& source, int32_t x, int32_t y, const SRect& part,
                            SOffscreenPort& mask) override;
  void DrawPortWithDibMask(SOffscreenPort& source, int32_t x, int32_t y, const SRect& part,
                           SDib& mask) override;
  void DrawDibWithPortMask(SDib& source, int32_t x, int32_t y, const SRect& part,
                           SOffscreenPort& mask) override;
  void DrawDibWithDibMask(SDib& source, int32_t x, int32_t y, const SRect& part,
                          SDib& mask) override;
  void DrawPortBlended(SOffscreenPort& source, int transparentIndex, int32_t x, int32_t y,
                       const SRect& part, uint8_t level) override;
  void DrawDibBlended(SDib& bitmap, int32_t x, int32_t y, const SRect& part,
                      uint8_t level) override;
  void FillThroughDibMask(SDib& mask, int32_t x, int32_t y, const SRect& part,
                          SColor color) override;
  void FillThroughPortMask(SOffscreenPort& mask, int32_t x, int32_t y, const SRect& part,
                           SColor color) override;
  void DarkenThroughDibMask(SDib& mask, int32_t x, int32_t y, const SRect& part,
                            int floor) override;
  void DrawMaskPortAligned(SOffscreenPort& mask, const SRect& rect, uint16_t format) override;
  void DrawDibRotated(SDib& bitmap, double angle, const SPoint& center) override;

 protected:
  // Draws into pixels that somebody else owns; null: none for now. A window's port lies on its
  // layer of the screen this way.
  void SetSurface(host::Surface* surface);

  // After each drawing: what may have changed. A window tells its layer.
  virtual void PixelsChanged(const SRect&) {}

  bool HasSurface() const override { return surface_->Width() > 0; }
  void PaintShape(const Shape& shape, const Pen* outline, const SColor* fill) override;
  void PaintLine(const SPoint& from, const SPoint& to, const Pen& pen) override;
  void PaintText(std::string_view text, int32_t x, int32_t y, const SFontEntry& font,
                 SColor color) override;
  void PaintPicture(const SPixelRows& picture, const SRect& from, const SRect& to,
                    int transparentIndex, bool smooth) override;
  void InvertShape(const Shape& shape) override;
  void InvertLine(const SPoint& from, const SPoint& to, const Pen& pen) override;
  void InvertDottedFrame(const SRect& rect) override;

 private:
  SRect ClipToPixels(const SRect& rect) const;
  template <class PixelOperation>
  void ForPixels(const SPixelRows& picture, const SPoint& at, const SRect& part,
                 PixelOperation pixel);
  void BlendRows(const SPixelRows& source, int transparentIndex, const SPoint& at,
                 const SRect& part, uint8_t level);
  void BlendRowsWithMask(const SPixelRows& source, int transparentIndex, const SPoint& at,
                         const SRect& part, const SPixelRows& mask);
  void FillThroughMaskRows(const SPixelRows& mask, const SPoint& at, const SRect& part,
                           SColor color);
  void Stretch(const SPixelRows& picture, const SRect& from, const SRect& to, const SRect& visible,
               int transparentIndex, bool smooth);

  host::Surface own_;
  host::Surface* surface_ = &own_;
};
