#include "framework/platform/native/native_list.h"

#include "framework/platform/drawing/plain_look.h"
#include "framework/platform/windows/window.h"

void SNativeList::Draw(SDrawObj& port, const SRect&) { DrawRows(port, GetBounds()); }

void SNativeList::DrawBackground(const SRect& rect, SDrawObj& port) {
  port.FillRect(SRect(rect).Inset(1, 1), plain_look::kField);
}

void SNativeList::DrawFrame(const SRect& rect, SDrawObj& port) {
  port.SetPen(1, IsFocused() && !IsWindowInactive() ? plain_look::kAccent : plain_look::kEdge);
  port.FrameRect(rect);
}

// A marked row is pale while something else has the keys.
void SNativeList::DrawRow(ICtrlListItem& item, const SRect& row, SDrawObj& port, bool selected,
                          bool focusFrame) {
  const bool strong = selected && IsFocused() && !IsWindowInactive();
  if (selected) port.FillRect(row, strong ? plain_look::kAccent : plain_look::kLine);
  port.SetTextColor(strong        ? plain_look::kField
                    : IsEnabled() ? plain_look::kText
                                  : plain_look::kPaleText);
  item.DrawContent(row, port, selected, *this, focusFrame);
  if (focusFrame) port.DrawFocusFrame(row);
}

void STableCtrlNative::InvalidateRect(const SRect& rect) {
  if (GetWindow() && IsVisible()) GetWindow()->InvalidateRect(SRect(rect).Intersect(GetBounds()));
}
