#include "app/reports/graphs/turned_text.h"

#include <algorithm>

#include "framework/platform/drawing/offscreen_port.h"
#include "framework/platform/drawing/palette.h"

namespace {

// Paper is finer than the screen: text that goes there as a picture is drawn this much larger.
constexpr int32_t kPaperScale = 8;

SRect Place(const SSize& size, const SRect& rect, VAlign align) {
  const int32_t down = RoomBefore(align, rect.GetHeight() - size.cy);
  return SRect(SPoint{rect.left + (rect.GetWidth() - size.cx) / 2, rect.top + down}, size);
}

void DrawOnScreen(SDrawObj& port, const SString& text, const SRect& rect, uint16_t fontId,
                  SColor color, VAlign align) {
  SOffscreenPort level, turned;
  level.RenderSmoothText(text.view(), {0, 0, rect.GetHeight(), rect.GetWidth()}, kTextSingleLine,
                         fontId);
  if (level.GetWidth() == 0) return;
  turned.SetSize(level.GetHeight(), level.GetWidth());
  level.RotateQuarterInto(turned, 90);
  const SRect place = Place(turned.GetRect().GetSize(), rect, align);
  port.FillThroughPortMask(turned, place.left, place.top, turned.GetRect(), color);
}

void DrawOnPaper(SDrawObj& port, const SString& text, const SRect& rect, uint16_t fontId,
                 SColor color, VAlign align) {
  const SFontEntry* font = GetFontEntry(fontId);
  if (!font) return;
  const uint16_t large =
      AcquireFont(font->face, static_cast<int16_t>(font->size * kPaperScale), font->style);
  const SSize size{GetTextWidth(large, text.view()), GetFontEntry(large)->metrics.height};
  SOffscreenPort level(size.cx, size.cy), turned(size.cy, size.cx);
  {
    const SDrawState state(level);
    level.FillRect(level.GetRect(), kWhite);
    level.SetFont(large);
    level.SetTextColor(color);
    level.DrawTextAt(text.view(), 0, 0);
  }
  level.RotateQuarterInto(turned, 90);
  turned.StretchTo(port, Place({size.cy / kPaperScale, size.cx / kPaperScale}, rect, align),
                   turned.GetRect(), true);
  ReleaseFont(large);
}

}  // namespace

void DrawTurnedText(SDrawObj& port, const SString& text, const SRect& rect, uint16_t fontId,
                    SColor color, VAlign align) {
  if (text.IsEmpty()) return;
  (port.IsPrinter() ? DrawOnPaper : DrawOnScreen)(port, text, rect, fontId, color, align);
}
