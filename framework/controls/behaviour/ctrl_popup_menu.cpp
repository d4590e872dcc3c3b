#include "framework/controls/behaviour/ctrl_popup_menu.h"

#include <algorithm>

#include "framework/controls/behaviour/ctrl_button.h"
#include "framework/foundation/data_stream.h"
#include "framework/platform/drawing/host_geometry.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/windows/window.h"
#include "host/desktop/desktop.h"

LinkEvent SelectionEvent(int32_t from, int32_t to) {
  if (to == 0 && from != 0) return LinkEvent::kValueZero;
  if (to < 0 && from >= 0) return LinkEvent::kValueOther;
  if (to > 0 && from <= 0) return LinkEvent::kValuePositive;
  return LinkEvent::kNone;
}

// --- Items and value

void ICtrlPopupMenu::AddItem(const SString& text) {
  CancelTracking();
  items_.push_back({text});
  FireLinks(LinkEvent::kRangeChanged);
}

void ICtrlPopupMenu::RemoveItem(int32_t index) {
  if (index < 0 || index >= GetItemCount()) return;
  CancelTracking();
  items_.erase(items_.begin() + index);
  FireLinks(LinkEvent::kRangeChanged);
  if (index <= selection_) SetValue(index == selection_ ? -1 : selection_ - 1);
}

void ICtrlPopupMenu::RemoveAllItems() {
  if (items_.empty()) return;
  CancelTracking();
  items_.clear();
  FireLinks(LinkEvent::kRangeChanged);
  SetValue(-1);
}

SString ICtrlPopupMenu::GetItemText(int32_t index) const {
  return index >= 0 && index < GetItemCount() ? items_[index].text : SString();
}

void ICtrlPopupMenu::SetItemEnabled(int32_t index, bool enabled) {
  if (index < 0 || index >= GetItemCount()) return;
  CancelTracking();
  items_[index].enabled = enabled;
}

bool ICtrlPopupMenu::IsItemEnabled(int32_t index) const {
  return index >= 0 && index < GetItemCount() && items_[index].enabled;
}

bool ICtrlPopupMenu::AcceptsFocus() const { return ButtonsTakeFocus(*this); }

void ICtrlPopupMenu::SetValue(int32_t index) {
  const int32_t next = std::max(index, -1);
  if (next == selection_ || next > GetMaxValue()) return;
  const LinkEvent event = SelectionEvent(selection_, next);
  selection_ = next;
  FireLinks(event);
  FireLinks(LinkEvent::kValueChanged);
  Update(CtrlUpdate::kContent);
}

void ICtrlPopupMenu::SetText(const SString& text) {
  for (int32_t i = 0; i < GetItemCount(); ++i) {
    if (GetItemText(i) == text) return SetValue(i);
  }
  SetValue(-1);
}

void ICtrlPopupMenu::Choose(int32_t item) {
  if (item == selection_) return;
  SetValue(item);
  PostNotify(kNotifyValueChanged);
}

// --- Opening and closing

void ICtrlPopupMenu::Open(const std::optional<SPoint>& press) {
  if (HasOpenList() || items_.empty() || !GetWindow()) return;
  marked_ = selection_;
  if (!ShowList(press)) return;
  SPoint pointer = FromHost(host::Desktop::Current().PointerPosition());
  GetWindow()->ScreenToClient(pointer);
  restArea_ = GetRestArea(press.value_or(pointer));
  opener_ = press ? Opener::kHeldButton : Opener::kKey;
  SetPressed(true, LinkEvent::kMouseDown);
}

void ICtrlPopupMenu::CancelTracking() {
  if (!HasOpenList()) return;
  HideList();
  SetPointerInside(false);
  SetPressed(false, LinkEvent::kReleased);
}

void ICtrlPopupMenu::ChooseMarked() {
  if (!HasOpenList()) return;
  CancelTracking();
  if (CanChoose(marked_)) Choose(marked_);
}

// --- Pointer

SRect ICtrlPopupMenu::GetRestArea(const SPoint& pointer) const {
  constexpr int32_t kTremor = 4;
  return SRect(pointer, SSize{1, 1}).Inset(-kTremor, -kTremor);
}

void ICtrlPopupMenu::MouseDown(const SPoint& point, bool doubleClick) {
  if (HasOpenList()) {
    PressWhileOpen(point, doubleClick);
  } else {
    Open(point);
  }
}

void ICtrlPopupMenu::PressWhileOpen(const SPoint& point, bool doubleClick) {
  // Who opened the list by a key has seen it before he clicks.
  if (opener_ == Opener::kKey) restArea_ = SRect();
  TrackMouse(point);
  if (!restArea_.IsEmpty()) {
    if (!doubleClick) CancelTracking();
  } else if (!IsPointerInside()) {
    CancelTracking();
  } else if (CanChoose(marked_)) {
    ChooseMarked();
  }
}

void ICtrlPopupMenu::MouseUp() {
  if (!HasOpenList() || opener_ != Opener::kHeldButton) return;
  if (!restArea_.IsEmpty()) {
    opener_ = Opener::kClick;
  } else if (IsPointerInside()) {
    ChooseMarked();
  } else {
    CancelTracking();
  }
}

void ICtrlPopupMenu::TrackMouse(const SPoint& point) {
  IControl::TrackMouse(point);
  if (!HasOpenList() || restArea_.Contains(point)) return;
  restArea_ = SRect();
  MarkAt(point);
}

// --- Keys

int ICtrlPopupMenu::StepOf(uint8_t keyCode) {
  if (keyCode == kKeyUp) return -1;
  return keyCode == kKeyDown ? 1 : 0;
}

void ICtrlPopupMenu::Press() { Open(std::nullopt); }

int ICtrlPopupMenu::HandleKey(uint8_t code, const KeyEvent& event, char) {
  if (event.modifiers & (kModCtrl | kModAlt | kModExtra)) return kKeyIgnored;
  const int step = StepOf(code);
  if (step == 0 && code != kKeySpace && code != kKeyEnter && code != kKeyReturn) return kKeyIgnored;
  if (!HasOpenList()) {
    Open(std::nullopt);
  } else if (step != 0) {
    MoveMark(step);
  } else {
    ChooseMarked();
  }
  return kKeyHandled;
}

// A key that is held neither opens nor closes the list.
bool ICtrlPopupMenu::HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int) {
  return HasOpenList() && StepOf(code) != 0 && HandleKey(code, event, ch) != kKeyIgnored;
}

// --- Layout

bool ICtrlPopupMenu::WriteLayout(SDataStream& stream) const {
  IControl::WriteLayout(stream);
  stream.WriteLong(GetItemCount());
  for (int32_t i = 0; i < GetItemCount(); ++i) stream.WriteString(GetItemText(i));
  stream.WriteLong(selection_);
  return !stream.HasError();
}

bool ICtrlPopupMenu::ReadLayout(SDataStream& stream) {
  uint32_t count = 0;
  IControl::ReadLayout(stream);
  stream.ReadValue(&count);
  SString text;
  for (uint32_t i = 0; i < count && stream.ReadString(&text); ++i) AddItem(text);
  return stream.ReadValue(&selection_);
}
