#include "framework/controls/standard/std_table.h"

#include "framework/media/objects/sob_container.h"
#include "framework/media/screens/rect_list.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/drawing/palette.h"

void SSobStdTable::InvalidateRect(const SRect& rect) {
  if (!GetContainer() || !IsVisible()) return;
  GetContainer()->InvalidateRect(SRect(rect).Intersect(GetBounds()));
}

void SSobStdTable::SetSelection(STableCell anchor, STableCell extent) {
  const STableCell anchorBefore = GetAnchor();
  const SRect before = GetCellRangeRect(GetSelection());
  selecting_ = true;
  ICtrlTable::SetSelection(anchor, extent);
  selecting_ = false;
  const SRect now = GetCellRangeRect(GetSelection());

  SRectList changed;
  AppendUnion(changed, before, now);
  if (before != now) SubtractRectFromList(changed, SRect(before).Intersect(now));
  // The anchor may look different within the selection.
  if (!(anchor == anchorBefore)) {
    changed.push_back(GetCellRect(anchorBefore));
    changed.push_back(GetCellRect(anchor));
  }
  if (!GetContainer()) return;
  GetContainer()->BeginChange();
  for (const SRect& rect : changed) InvalidateRect(rect);
  GetContainer()->EndChange();
}

void SSobStdTable::DrawFocusFrame(SDrawObj& port, const SRect& bounds) {
  port.SetPen(2, kBlack);
  port.FrameRect(bounds);
}

void SSobStdTable::Update(CtrlUpdate code) {
  if (selecting_ && code == CtrlUpdate::kContent) return;
  SSobCtrl::Update(code);
  if (code == CtrlUpdate::kFocus) Invalidate();
  if (showsButtonCursor_ && (code == CtrlUpdate::kPressed || code == CtrlUpdate::kPointer)) {
    sob_ctrl::ShowButtonCursor(*this);
  }
}
