#include "framework/controls/standard/std_scroll_bar.h"

#include <algorithm>
#include <initializer_list>

#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/drawing/palette.h"

namespace {

constexpr SColor kTrack = 0xADADAD;
constexpr SColor kFace = 0xDEDEDE;
constexpr SColor kArrow = 0x000000;
constexpr SColor kDisabledArrow = 0x8C8C8C;
constexpr SColor kInactiveFrame = 0x444444;
constexpr SColor kPressedFace = 0x737373;

SPoint Turned(const SPoint& point) { return {point.y, point.x}; }
SRect Turned(const SRect& rect) { return {rect.top, rect.left, rect.bottom, rect.right}; }

}  // namespace

struct SSobStdScrollBar::Brush {
  SScreenPort& port;
  bool vertical;

  void Box(const SRect& rect, SColor frame, SColor fill) const {
    port.SetPen(1, frame);
    port.SetFillColor(fill);
    port.DrawRect(vertical ? rect : Turned(rect));
  }
  void Fill(const SRect& rect, SColor color) const {
    port.FillRect(vertical ? rect : Turned(rect), color);
  }
  // Joined lines; the last point stays out.
  void Path(SColor color, std::initializer_list<SPoint> points) const {
    port.SetPen(1, color);
    const SPoint* from = points.begin();
    for (const SPoint& to : points) {
      const SPoint a = vertical ? *from : Turned(*from);
      const SPoint b = vertical ? to : Turned(to);
      port.DrawLine(a.x, a.y, b.x, b.y);
      from = &to;
    }
  }
};

// --- Where the parts are

int32_t SSobStdScrollBar::Along(const SPoint& point) const {
  const SPoint onScreen = sob_ctrl::ToScreen(*this, point);
  return IsVertical() ? onScreen.y : onScreen.x;
}

int SSobStdScrollBar::PartAt(const SPoint& point) const {
  if (!GetBounds().Contains(sob_ctrl::ToScreen(*this, point))) return kNoPart;
  const int32_t position = Along(point);
  if (position < Start() + GetThickness()) return kArrowBack;
  if (position > End() - GetThickness()) return kArrowForward;
  if (position < thumb_) return kPageBack;
  if (position > thumb_ + GetThickness() + 1) return kPageForward;
  return kThumb;
}

void SSobStdScrollBar::LayoutParts() {
  const double range = GetMaxValue() - GetMinValue();
  const double part = range > 0 ? (GetValue() - GetMinValue()) / range : 0;
  const int32_t room = End() - Start() - 3 * GetThickness() + 1;
  thumb_ = Start() + static_cast<int32_t>(part * room) + GetThickness() - 1;
}

// The pointer holds the thumb in its middle.
int32_t SSobStdScrollBar::ValueAtPoint(const SPoint& point) const {
  const int32_t room = End() - Start() - 3 * GetThickness();
  if (room <= 0) return GetMinValue();
  const double part =
      static_cast<double>(Along(point) - GetThickness() / 2 - Start() - GetThickness()) / room;
  const double range = GetMaxValue() - GetMinValue();
  return GetMinValue() + static_cast<int32_t>(std::clamp(part, 0.0, 1.0) * range);
}

// --- Drawing

bool SSobStdScrollBar::IsPartDown(int part) const {
  return IsPressed() && GetHilitedPart() == part;
}

void SSobStdScrollBar::Draw(const SRect&, SScreenPort& port) {
  SDrawState state(port);
  const Brush brush{port, IsVertical()};
  const SRect bar = IsVertical() ? GetBounds() : Turned(GetBounds());
  const int32_t thick = GetThickness();
  const SColor frame = IsEnabled() ? kBlack : kInactiveFrame;

  brush.Box(bar, frame, kFace);
  if (IsEnabled()) {
    DrawTrack(brush, frame);
    DrawThumb(brush, frame);
  }
  brush.Path(frame, {{bar.left, bar.top + thick - 1}, {bar.right - 1, bar.top + thick - 1}});
  brush.Path(frame, {{bar.left, bar.bottom - thick}, {bar.right - 1, bar.bottom - thick}});
  DrawArrow(brush, {bar.left + 1, bar.top + 1, bar.right - 1, bar.top + thick - 1}, kArrowBack);
  DrawArrow(brush, {bar.left + 1, bar.bottom - thick + 1, bar.right - 1, bar.bottom - 1},
            kArrowForward);
  if (IsFocused()) {
    port.SetPen(2, frame);
    port.FrameRect(GetBounds());
  }
}

void SSobStdScrollBar::DrawTrack(const Brush& brush, SColor frame) const {
  SRect r = IsVertical() ? GetBounds() : Turned(GetBounds());
  r.top += GetThickness() - 1;
  r.bottom -= GetThickness() - 1;
  brush.Box(r, frame, kTrack);
  brush.Path(0xCECECE, {{r.right - 2, r.top + 1}, {r.right - 2, r.bottom - 2}});
  brush.Path(0xBDBDBD, {{r.right - 3, r.top + 2}, {r.right - 3, r.bottom - 2}});
  brush.Path(0x737373,
             {{r.right - 3, r.top + 1}, {r.left + 1, r.top + 1}, {r.left + 1, r.bottom - 2}});
  brush.Path(0x8C8C8C,
             {{r.right - 4, r.top + 2}, {r.left + 2, r.top + 2}, {r.left + 2, r.bottom - 2}});
  // The thumb's shadow.
  const int32_t below = thumb_ + GetThickness() + 1;
  brush.Path(0x8C8C8C, {{r.left + 2, below + 1}, {r.right - 4, below + 1}});
  brush.Path(0x737373, {{r.left + 1, below}, {r.right - 3, below}});
}

void SSobStdScrollBar::DrawThumb(const Brush& brush, SColor frame) const {
  const SRect bar = IsVertical() ? GetBounds() : Turned(GetBounds());
  const SRect r(bar.left, thumb_, bar.right, thumb_ + GetThickness() + 1);
  const bool down = IsPartDown(kThumb);
  const SColor light = down ? 0xADADAD : 0xFFFFFF;
  const SColor shadow = down ? 0x525252 : 0xBDBDBD;
  const SColor grip = down ? 0x212121 : 0xADADAD;
  brush.Box(r, frame, down ? kPressedFace : kFace);
  brush.Path(light, {{r.left + 2, r.top + 1}, {r.right - 3, r.top + 1}});
  brush.Path(light, {{r.left + 1, r.top + 2}, {r.left + 1, r.bottom - 3}});
  brush.Path(shadow,
             {{r.left + 2, r.bottom - 2}, {r.right - 2, r.bottom - 2}, {r.right - 2, r.top + 2}});
  for (int32_t y = r.top + 4; y < r.bottom - 6; y += 2) {
    brush.Path(light, {{r.left + 5, y}, {r.right - 6, y}});
    brush.Path(grip, {{r.left + 5, y + 1}, {r.right - 5, y + 1}});
  }
}

void SSobStdScrollBar::DrawArrow(const Brush& brush, const SRect& r, int part) const {
  if (IsEnabled()) {
    const bool down = IsPartDown(part);
    brush.Fill(r, down ? kPressedFace : kFace);
    brush.Path(down ? 0x525252 : 0xFFFFFF,
               {{r.left, r.bottom - 2}, {r.left, r.top}, {r.right - 2, r.top}});
    brush.Path(down ? 0x9C9C9C : 0xBDBDBD,
               {{r.left + 1, r.bottom - 1}, {r.right - 1, r.bottom - 1}, {r.right - 1, r.top + 1}});
  }
  // One row after the other, wider or narrower by a pixel on each side.
  const bool back = part == kArrowBack;
  int32_t inset = back ? r.GetWidth() / 2 - 1 : 3;
  for (int32_t y = r.top + 5; y <= r.bottom - 6; ++y, inset += back ? -1 : 1) {
    brush.Fill({r.left + inset, y, r.right - 1 - inset, y + 1},
               IsEnabled() ? kArrow : kDisabledArrow);
  }
}
