#include "framework/controls/ctrl_popup_menu.h"

#include <algorithm>

#include "framework/controls/ctrl_button.h"
#include "framework/foundation/data_stream.h"
#include "framework/platform/key_codes.h"
#include "framework/platform/key_view.h"

LinkEvent SelectionEvent(int32_t from, int32_t to) {
  if (to == 0 && from != 0) return LinkEvent::kValueZero;
  if (to < 0 && from >= 0) return LinkEvent::kValueOther;
  if (to > 0 && from <= 0) return LinkEvent::kValuePositive;
  return LinkEvent::kNone;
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

SString ICtrlPopupMenu::GetText() const {
  return selection_ >= 0 && selection_ < GetItemCount() ? GetItemText(selection_) : SString();
}

void ICtrlPopupMenu::SetText(const SString& text) {
  for (int32_t i = 0; i < GetItemCount(); ++i) {
    if (GetItemText(i) == text) return SetValue(i);
  }
  SetValue(-1);
}

void ICtrlPopupMenu::Press() {
  SetPointerInside(true);
  MouseDown(SPoint(), false);
}

int ICtrlPopupMenu::HandleKey(uint8_t code, const KeyEvent& event, char) {
  if (event.modifiers & (kModCtrl | kModAlt | kModExtra)) return kKeyIgnored;
  const bool toggles = code == kKeySpace || code == kKeyEnter || code == kKeyReturn;
  const bool opens = code == kKeyUp || code == kKeyDown;
  if (!toggles && !(opens && !IsPressed())) return kKeyIgnored;
  if (IsPressed()) {
    MouseUp();
  } else {
    MouseDown(SPoint(), false);
  }
  return kKeyHandled;
}

void ICtrlPopupMenu::Update(CtrlUpdate code) {
  if (code == CtrlUpdate::kFocus && !IsFocused() && IsPressed()) MouseUp();
}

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
