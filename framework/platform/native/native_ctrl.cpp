#include "framework/platform/native/native_ctrl.h"

#include "framework/platform/drawing/plain_look.h"
#include "framework/platform/windows/window.h"

void NativeCtrlRedraw(CtrlUpdate code, const IControl& control, SRect& lastBounds) {
  SWindow* window = control.GetWindow();
  // A control that has just been hidden has to be wiped off.
  if (window && (control.IsVisible() || code == CtrlUpdate::kVisible)) {
    if (code == CtrlUpdate::kBounds) window->InvalidateRect(lastBounds);
    window->InvalidateRect(control.GetBounds());
  }
  lastBounds = control.GetBounds();
}

void DrawCtrlText(SDrawObj& port, const SString& label, const SRect& rect, HAlign alignH,
                  VAlign alignV, bool enabled, uint16_t format) {
  SRect area(rect.left, rect.top, rect.right - 1, rect.bottom - 1);
  port.PushClip();
  port.ClipTo(area, true);
  format |= HorizontalFormat(alignH);
  if (alignV != VAlign::kTop) {
    SRect extent = area;
    port.DrawLabelInRect(label, extent, format | kTextMeasure);
    area.top += RoomBefore(alignV, area.GetHeight() - extent.GetHeight());
  }
  port.SetTextColor(enabled ? plain_look::kText : plain_look::kPaleText);
  port.DrawLabelInRect(label, area, format);
  port.PopClip();
}

void DrawCtrlBox(SDrawObj& port, const SRect& rect, SColor color, bool focused) {
  port.SetFillColor(color);
  port.SetPen(focused ? 2 : 1, focused ? plain_look::kAccent : plain_look::kEdge);
  port.DrawRoundRect(rect, 6, 6);
}

void DrawCtrlArrow(SDrawObj& port, const SRect& rect, SArrow direction, SColor color) {
  constexpr int32_t kSize = 4;
  const int32_t x = (rect.left + rect.right) / 2;
  const int32_t y = (rect.top + rect.bottom) / 2;
  const int32_t forward = direction == SArrow::kDown || direction == SArrow::kRight ? 1 : -1;
  // Line by line from its point.
  for (int32_t i = 0; i < kSize; ++i) {
    const int32_t away = forward * (kSize / 2 - i);
    if (direction == SArrow::kUp || direction == SArrow::kDown) {
      port.FillRect({x - i - 1, y + away, x + i + 1, y + away + 1}, color);
    } else {
      port.FillRect({x + away, y - i - 1, x + away + 1, y + i + 1}, color);
    }
  }
}

void DrawCtrlCheck(SDrawObj& port, const SPoint& start, SColor color) {
  port.SetPen(2, color);
  port.DrawLine(start.x, start.y, start.x + 3, start.y + 4);
  port.DrawLine(start.x + 3, start.y + 4, start.x + 10, start.y - 4);
}
