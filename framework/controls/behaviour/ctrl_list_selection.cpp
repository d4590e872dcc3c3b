// The selection of a list, and how pointer and keys change it.
#include <algorithm>
#include <utility>

#include "framework/controls/behaviour/ctrl_list.h"
#include "framework/controls/behaviour/ctrl_popup_menu.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/window_proc.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/menus/menu.h"
#include "host/base/text.h"

namespace {

constexpr int kAutoScrollMs = 80;
constexpr int kTypeAheadMs = 750;

uint16_t OnlyKeys(uint16_t modifiers) {
  return modifiers & static_cast<uint16_t>(~(kModCapsLock | kModRightButton));
}

}  // namespace

// --- Selecting

bool ICtrlList::IsRowSelected(int row) const {
  if (!multiSelect_) return row >= 0 && row == currentRow_;
  return row >= 0 && row < static_cast<int>(marks_.size()) && IsShownSelected(marks_[row]);
}

std::vector<int> ICtrlList::GetSelectedRows() const {
  std::vector<int> rows;
  for (int row = 0; row < GetItemCount(); ++row) {
    if (IsRowSelected(row)) rows.push_back(row);
  }
  return rows;
}

int ICtrlList::GetSelectedCount() const {
  if (!multiSelect_) return currentRow_ >= 0;
  return static_cast<int>(std::count_if(marks_.begin(), marks_.end(), IsShownSelected));
}

void ICtrlList::ClearMarks() {
  for (size_t row = 0; row < marks_.size(); ++row) {
    if (std::exchange(marks_[row], kOff) != kOff) MarkDirty(GetRowRect(static_cast<int>(row)));
  }
}

// Tells those who are linked. `oldRow` may be what the old selection counts as.
void ICtrlList::SelectionMoved(int oldRow, int newRow) {
  FireLinks(SelectionEvent(oldRow, newRow));
  FireLinks(LinkEvent::kValueChanged);
  if (IsPressed()) changedInPress_ = true;
}

void ICtrlList::SelectRow(int wanted, bool scrollIntoView) {
  const ChangeBracket bracket(*this);
  const int row = ClampRow(wanted);
  const int old = currentRow_;
  const bool hadSelection = multiSelect_ && GetSelectedCount() > 0;
  if (multiSelect_) {
    ClearMarks();
    MarkRowsDirty(caretRow_, row);
    caretRow_ = row;
  }
  if (row == old && (!multiSelect_ || row < 0)) return;
  currentRow_ = row;
  if (multiSelect_ && row >= 0) marks_[row] = kOn;
  if (scrollIntoView && row >= 0) {
    if (row < topRow_) SetTopRow(row);
    if (row > lastVisible_) SetTopRow(FindTopFor(row));
  }
  MarkRowsDirty(old, row);
  SelectionMoved(hadSelection ? row + 1 : old, row);
}

void ICtrlList::SetText(const SString& text) {
  const int row = FindItemText(text);
  if (row >= 0) SetValue(row);
}

void ICtrlList::SetCaretRow(int row) {
  if (row < 0 || row > store_->GetLastIndex()) return;
  const ChangeBracket bracket(*this);
  MarkRowsDirty(caretRow_, row);
  caretRow_ = row;
}

void ICtrlList::MarkRow(int row) {
  if (row >= 0 && row < static_cast<int>(marks_.size())) marks_[row] = kOn;
}

void ICtrlList::ToggleCaretRow() {
  if (!multiSelect_ || caretRow_ < 0) return;
  const ChangeBracket bracket(*this);
  marks_[caretRow_] = IsRowSelected(caretRow_) ? kOff : kOn;
  MarkRowsDirty(caretRow_, caretRow_);
  FireLinks(LinkEvent::kValueChanged);
}

// Moves the caret and gives each row the mark that `newMark` answers for (row, old mark, whether it
// lies between the anchor and the caret).
template <class NewMark>
void ICtrlList::MoveCaret(int row, NewMark newMark) {
  if (!multiSelect_ || row == caretRow_ || row < 0 || row > store_->GetLastIndex()) return;
  const ChangeBracket bracket(*this);
  CaretMoving(row);
  MarkRowsDirty(caretRow_, row);
  caretRow_ = row;
  const int first = std::min(std::max(currentRow_, 0), row);
  const int last = std::max(currentRow_, row);
  bool changed = false;
  for (int i = 0; i < GetItemCount(); ++i) {
    const bool before = IsRowSelected(i);
    marks_[i] = newMark(i, marks_[i], i >= first && i <= last);
    if (before == IsRowSelected(i)) continue;
    MarkRowsDirty(i, i);
    changed = true;
  }
  if (!changed) return;
  FireLinks(LinkEvent::kValueChanged);
  if (IsPressed()) changedInPress_ = true;
}

void ICtrlList::ExtendTo(int row) {
  MoveCaret(row, [](int, uint8_t, bool inside) -> uint8_t { return inside ? kOn : kOff; });
}

// The press has toggled the row that it began on already.
void ICtrlList::ToggleRange(int row) {
  MoveCaret(row, [this](int i, uint8_t mark, bool inside) -> uint8_t {
    return static_cast<uint8_t>((mark & kOn) | (inside && i != currentRow_ ? kOffInverted : kOff));
  });
}

// --- Pointer

// Rows below the last one for which there is room aren't drawn where all are equally high.
bool ICtrlList::IsRowShown(int row) const {
  return row >= topRow_ && row <= store_->GetLastIndex() &&
         (variableHeights_ || row <= lastVisible_);
}

// A double click means the row of its first click, whatever is under the pointer by now. No press
// scrolls, so that both see the same rows.
void ICtrlList::MouseDown(const SPoint& point, bool doubleClick) {
  if (!doubleClick) clickedRow_ = RowAtPoint(point, false);
  const int row = clickedRow_;
  const bool onRow = IsRowShown(row);
  changedInPress_ = false;
  if (onRow && store_->HandleClick(point, doubleClick, row, GetRowRect(row))) return;
  doubleClick_ = false;
  extending_ = false;
  toggling_ = multiSelect_ && toggleMode_;
  SetPressed(true, LinkEvent::kMouseDown);
  TakeFocus();
  if (!selectable_ || !onRow) return MouseUp();
  if (multiSelect_) {
    const uint16_t keys = OnlyKeys(GetModifiers());
    if (keys == kModCtrl) toggling_ = true;
    if (keys == kModShift) extending_ = true;
  }
  if (toggling_) {
    if (doubleClick) return MouseUp();  // or the row would be as it was before
    const ChangeBracket bracket(*this);
    currentRow_ = row;
    SetCaretRow(row);
    ToggleCaretRow();
    changedInPress_ = true;
  } else if (extending_) {
    if (currentRow_ >= 0) SelectRow(currentRow_, false);
    ExtendTo(row);
  } else {
    SelectRow(row, false);
    doubleClick_ = doubleClick;
  }
}

// The end of several rows follows the pointer, or the auto-scroll while the pointer is held
// outside.
void ICtrlList::MoveTo(int wanted) {
  const int row = std::clamp(wanted, 0, std::max(store_->GetLastIndex(), 0));
  toggling_ ? ToggleRange(row) : ExtendTo(row);
}

void ICtrlList::StartAutoScroll(int direction) {
  if (std::exchange(autoScroll_, direction) == direction) return;
  if (direction != 0) {
    StartIdler(this, kAutoScrollMs);
  } else {
    StopIdler(this);
  }
}

// A single row stays the one that was pressed: whoever lets go late is on his way elsewhere.
void ICtrlList::TrackMouse(const SPoint& point) {
  IControl::TrackMouse(point);
  if (!IsPressed() || !selectable_ || !(toggling_ || extending_)) return;
  const int row = RowAtPoint(point, false);
  const int direction = IsPointerInside() ? 0 : row < topRow_ ? -1 : row > lastVisible_ ? 1 : 0;
  if (direction == 0 ? IsRowShown(row) : direction != autoScroll_) MoveTo(row);
  StartAutoScroll(direction);
}

void ICtrlList::Idle() {
  if (!IsPressed() || autoScroll_ == 0) {
    StopIdler(this);
    typed_.Empty();
    return;
  }
  MoveTo(caretRow_ + autoScroll_);
  SetScrollPos(kVertical, topRow_ + autoScroll_);
}

void ICtrlList::MouseUp() {
  IControl::MouseUp();
  for (uint8_t& mark : marks_) mark = IsShownSelected(mark) ? kOn : kOff;
  StartAutoScroll(0);
  if (std::exchange(doubleClick_, false)) {
    PostNotify(kNotifyDoubleClick);
  } else if (changedInPress_) {
    PostNotify(kNotifyValueChanged);
  }
  changedInPress_ = false;
}

// --- Keys

// None does anything during a press, which means what was seen when it began.
int ICtrlList::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  return IsPressed() || KeyDown(code, event, ch) ? kKeyHandled : kKeyIgnored;
}

bool ICtrlList::HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) {
  if (IsPressed()) return true;
  if (!KeyDown(code, event, ch)) return false;
  while (--count > 0) KeyDown(code, event, ch);
  return true;
}

bool ICtrlList::IsTyped(const KeyEvent& event, char ch) {
  constexpr char kDelete = 0x7F;
  return static_cast<uint8_t>(ch) >= ' ' && ch != kDelete &&
         !(event.modifiers & (kModCtrl | kModAlt | kModExtra));
}

bool ICtrlList::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  if (store_->HandleKey(code, event, ch, currentRow_)) return true;
  const int page = GetScrollPage(kVertical);
  switch (code) {
    case kKeyPageUp:
      SetScrollPos(kVertical, topRow_ - page);
      return true;
    case kKeyPageDown:
      SetScrollPos(kVertical, topRow_ + page);
      return true;
    case kKeyHome:
      SetScrollPos(kVertical, 0);
      return true;
    case kKeyEnd:
      SetScrollPos(kVertical, verticalMax_);
      return true;
  }
  if (!selectable_) return false;
  const int oldRow = currentRow_;
  const int oldCount = GetSelectedCount();
  bool handled = false;
  if (ch == kCharUp || ch == kCharDown) {
    handled = MoveSelection(ch == kCharUp ? -1 : 1, OnlyKeys(event.modifiers) == kModShift);
  } else if (IsTyped(event, ch)) {
    handled = TypeAhead(ch);
  }
  if (oldRow != currentRow_ || oldCount != GetSelectedCount()) PostNotify(kNotifyValueChanged);
  return handled;
}

bool ICtrlList::MoveSelection(int direction, bool extend) {
  if (currentRow_ < 0) return false;
  const int from = multiSelect_ ? caretRow_ : currentRow_;
  const int row = std::clamp(from + direction, 0, store_->GetLastIndex());
  if (!multiSelect_ || !extend) {
    SetValue(row);
    return true;
  }
  ExtendTo(row);
  if (caretRow_ < topRow_) SetTopRow(caretRow_);
  if (caretRow_ > lastVisible_) SetTopRow(FindTopFor(caretRow_));
  return true;
}

// Selects a row that begins with what was typed. A sorted list goes to where it would stand; in
// others the same letter again finds the next row.
bool ICtrlList::TypeAhead(char ch) {
  typed_ += ch;
  StartIdler(this, kTypeAheadMs);
  const int count = GetItemCount();
  if (count == 0) return true;
  const auto compare = [this](int row) {
    return host::CompareNoCase(GetItemText(row).Left(typed_.GetLength()).view(), typed_.view());
  };
  if (IsSorted() && store_->SupportsOrderedSearch()) {
    int row = 0;
    while (row < count && compare(row) < 0) ++row;
    SetValue(row < count && compare(row) == 0 ? row : std::max(row - 1, 0));
    return true;
  }
  const int first = std::max(currentRow_, 0);
  const int start = typed_.GetLength() == 1 && currentRow_ >= 0 ? first + 1 : first;
  for (int i = 0; i < count; ++i) {
    const int row = (start + i) % count;
    if (compare(row) == 0) {
      SetValue(row);
      return true;
    }
  }
  return true;
}

// --- Commands

bool ICtrlList::UpdateMenuItem(uint16_t command, SMenuItem& item) {
  if (command != kCmdSelectAll || !selectable_ || !acceptsFocus_ || !multiSelect_) return false;
  item.SetEnabled(true);
  return true;
}

bool ICtrlList::DoCommand(uint16_t command) {
  if (command != kCmdSelectAll || !selectable_ || !acceptsFocus_ || !multiSelect_) return false;
  if (GetItemCount() > 0) {
    SetValue(0);
    ExtendTo(store_->GetLastIndex());
    PostNotify(kNotifyValueChanged);
  }
  return true;
}
