#include "framework/controls/on_screen/sob_list.h"

#include <algorithm>

#include "framework/media/objects/sob_container.h"
#include "framework/platform/drawing/palette.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "host/base/text.h"

namespace {

constexpr uint32_t kTypeAheadMs = 750;
constexpr int32_t kCheckMarkWidth = 30;

}  // namespace

void SSobCtrlList::SetBoundsAndFont(const SRect& rect, uint16_t fontId) {
  BeginChange();
  SetBounds(rect);
  SetFont(fontId);
  EndChange();
}

void SSobCtrlList::SetFocusPicture(SSob* picture) {
  focusPicture_ = picture;
  if (picture) picture->Show(IsFocused());
}

int SSobCtrlList::RowAtPoint(const SPoint& point, bool clamp) const {
  return ICtrlList::RowAtPoint(sob_ctrl::ToScreen(*this, point), clamp);
}

void SSobCtrlList::Update(CtrlUpdate code) {
  // A change of rows is redrawn as far as it reaches.
  if (code == CtrlUpdate::kContent && GetContainer() && IsVisible() && !GetDirtyRect().IsEmpty()) {
    ICtrlList::Update(code);
    GetContainer()->InvalidateRect(SRect(GetDirtyRect()).Intersect(GetBounds()));
    return;
  }
  SSobCtrl::Update(code);
  if (code == CtrlUpdate::kFocus) {
    if (focusPicture_) focusPicture_->Show(IsFocused());
    Invalidate();
  }
  if (showsButtonCursor_ && (code == CtrlUpdate::kPressed || code == CtrlUpdate::kPointer))
    sob_ctrl::ShowButtonCursor(*this);
}

void SSobCtrlList::Draw(const SRect&, SScreenPort& port) { DrawRows(port, GetBounds()); }

// --- Check list

SSobCtrlCheckList::SSobCtrlCheckList() {
  SetMultiSelect(true);
  SetToggleMode(true);
}

void SSobCtrlCheckList::DrawRow(ICtrlListItem& item, const SRect& row, SDrawObj& port,
                                bool selected, bool focusFrame) {
  const int32_t l = row.left, t = row.top, b = row.bottom, middle = t + row.GetHeight() / 2;
  if (selected) {
    port.SetPen(1, kBlack);
    port.DrawLine(l + 8, middle, l + 12, b - 4);
    port.DrawLine(l + 8, middle - 1, l + 12, b - 5);
    port.DrawLine(l + 12, b - 4, l + 20, t + 1);
    port.DrawLine(l + 12, b - 3, l + 20, t + 2);
  }
  item.Draw({l + kCheckMarkWidth, t, row.right, b}, port, false, *this, focusFrame);
}

bool SSobCtrlCheckList::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  if (ch == ' ') {
    ToggleCaretRow();
    PostNotify(kNotifyValueChanged);
  } else if (ch == kCharUp || ch == kCharDown) {
    GoToRow(GetCaretRow() + (ch == kCharUp ? -1 : 1));
  } else if (IsTyped(event, ch)) {
    typed_ += ch;
    StartIdler(this, kTypeAheadMs);
    GoToTyped();
  } else {
    return ICtrlList::KeyDown(code, event, ch);
  }
  return true;
}

void SSobCtrlCheckList::Idle() {
  typed_.Empty();
  ICtrlList::Idle();
}

// The row that begins with what was typed, or else the last one that sorts before it. The first row
// may be one for all, which doesn't sort.
void SSobCtrlCheckList::GoToTyped() {
  int before = 0;
  for (int row = 0; row < GetItemCount(); ++row) {
    const SString begin = GetItemText(row).Left(typed_.GetLength());
    const int order = host::CompareNoCase(begin.view(), typed_.view());
    if (order == 0) return GoToRow(row);
    if (order < 0) before = row;
  }
  GoToRow(before);
}

void SSobCtrlCheckList::GoToRow(int row) {
  if (row < 0 || row >= GetItemCount()) return;
  SetCaretRow(row);
  const int page = GetScrollPage(kVertical);
  if (row < GetTopRow()) SetScrollPos(kVertical, row);
  if (row > GetTopRow() + page) SetScrollPos(kVertical, row - page);
}

// --- Rows

int32_t SSobCtrlCustomEllipsesListItem::GetHeight(SDrawObj& port) const {
  return port.GetCurrentFontMetrics().lineHeight;
}

void SSobCtrlCustomEllipsesListItem::FitText(SDrawObj& port, const SRect& row) {
  shown_ = text_;
  port.FitTextWithEllipsis(shown_, row.GetWidth() - GetTextIndent(), kEllipsisEnd);
}
