#include "framework/controls/behaviour/ctrl_toggle.h"

#include <algorithm>

#include "framework/controls/behaviour/ctrl_button.h"
#include "framework/controls/behaviour/ctrl_popup_menu.h"
#include "framework/foundation/data_stream.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"

ICtrlToggle::ICtrlToggle() = default;
ICtrlToggle::~ICtrlToggle() = default;

void ICtrlToggle::SetAction(std::unique_ptr<SAction> action) { action_ = std::move(action); }

void ICtrlToggle::SetState(int32_t state) {
  const int32_t next = std::clamp<int32_t>(state, kMixed, kOn);
  if (state_ == next) return;
  state_ = next;
  Update(CtrlUpdate::kContent);
  FireLinks(LinkEvent::kValueChanged);
  FireLinks(next == kOn    ? LinkEvent::kValuePositive
            : next == kOff ? LinkEvent::kValueZero
                           : LinkEvent::kValueOther);
}

void ICtrlToggle::NotifyChanged() {
  if (action_) action_->Perform();
  PostNotify(kNotifyValueChanged);
}

void ICtrlToggle::Flip() {
  SetState(state_ == kOn ? kOff : kOn);
  NotifyChanged();
}

void ICtrlToggle::MouseUp() {
  if (IsPointerInside()) Flip();
  IControl::MouseUp();
}

bool ICtrlToggle::WriteLayout(SDataStream& stream) const {
  return IControl::WriteLayout(stream) && stream.WriteValue(static_cast<int16_t>(state_));
}

bool ICtrlToggle::ReadLayout(SDataStream& stream) {
  int16_t state = kOff;
  if (!IControl::ReadLayout(stream) || !stream.ReadValue(&state)) return false;
  state_ = state;
  return true;
}

bool ICtrlCheckBox::AcceptsFocus() const { return ButtonsTakeFocus(*this); }

int ICtrlCheckBox::HandleKey(uint8_t code, const KeyEvent& event, char) {
  return PressByKey(*this, code, event, false);
}

bool ICtrlCheckBox::HandleKeyUp(uint8_t code) { return ReleaseByKey(*this, code); }

ICtrlRadioBtn::~ICtrlRadioBtn() {
  if (group_) group_->RemoveButton(this);
}

void ICtrlRadioBtn::SetState(int32_t state) {
  const int32_t before = GetState();
  ICtrlToggle::SetState(state);
  if (group_ && GetState() == kOn && before != kOn) group_->SelectButton(this);
}

void ICtrlRadioBtn::MouseUp() {
  if (IsPointerInside() && !group_) {
    Flip();
  } else if (IsPointerInside() && GetState() != kOn) {
    group_->SelectButton(this);
    group_->PostNotify(kNotifyValueChanged);
  }
  IControl::MouseUp();
}

ICtrlRadioGroup::~ICtrlRadioGroup() {
  for (ICtrlRadioBtn* button : buttons_) button->group_ = nullptr;
}

void ICtrlRadioGroup::AddButton(ICtrlRadioBtn* button) {
  if (!button) return;
  buttons_.push_back(button);
  button->group_ = this;
  if (button->GetState() != ICtrlToggle::kOn) return;
  ICtrlRadioBtn* old = std::exchange(selected_, button);
  value_ = GetButtonCount() - 1;
  if (old) old->SetState(ICtrlToggle::kOff);
}

void ICtrlRadioGroup::RemoveButton(ICtrlRadioBtn* button) {
  if (std::erase(buttons_, button) == 0) return;
  button->group_ = nullptr;
  if (selected_ == button) selected_ = nullptr;
  value_ = current_ = IndexOf(selected_);
}

int ICtrlRadioGroup::IndexOf(const ICtrlRadioBtn* button) const {
  auto found = std::find(buttons_.begin(), buttons_.end(), button);
  return found == buttons_.end() ? -1 : static_cast<int>(found - buttons_.begin());
}

ICtrlRadioBtn* ICtrlRadioGroup::GetButton(int32_t index) const {
  return index >= 0 && index < GetButtonCount() ? buttons_[index] : nullptr;
}

// Switches the button of that index on and all others off; -1 switches all off.
void ICtrlRadioGroup::Select(int index, int32_t newValue) {
  // Marked as selected first: switching a button on asks the group to select it.
  selected_ = GetButton(index);
  const int32_t old = std::exchange(value_, newValue);
  current_ = newValue;
  for (ICtrlRadioBtn* button : buttons_) {
    button->SetState(button == selected_ ? ICtrlToggle::kOn : ICtrlToggle::kOff);
  }
  FireLinks(SelectionEvent(old, newValue));
  FireLinks(LinkEvent::kValueChanged);
  Update(CtrlUpdate::kContent);
}

void ICtrlRadioGroup::SelectButton(ICtrlRadioBtn* button) {
  if (button == selected_) return;
  const int index = IndexOf(button);
  Select(index, index);
}

void ICtrlRadioGroup::SelectById(uint16_t id) {
  for (ICtrlRadioBtn* button : buttons_) {
    if (button->GetId() == id) return SelectButton(button);
  }
}

void ICtrlRadioGroup::SetValue(int32_t index) {
  if (index == value_) return;
  const bool exists = GetButton(index);
  // Without a selection the group keeps a value that no button has, until buttons are added.
  Select(exists ? index : -1, exists || !selected_ ? index : -1);
}

void ICtrlRadioGroup::ClearSelection() {
  selected_ = nullptr;
  value_ = current_ = -1;
  for (ICtrlRadioBtn* button : buttons_) button->SetState(ICtrlToggle::kMixed);
}

void ICtrlRadioGroup::SetCurrentButton(const ICtrlRadioBtn* button) {
  if (IndexOf(button) >= 0) current_ = IndexOf(button);
}

bool ICtrlRadioGroup::IsCurrentButton(const ICtrlRadioBtn* button) const {
  return button && GetButton(current_) == button;
}

void ICtrlRadioGroup::SetFocus(bool on, bool byTab) {
  byTab_ = byTab;
  if (!on) current_ = value_;
  IControl::SetFocus(on, byTab);
}

bool ICtrlRadioGroup::AcceptsFocus() const { return ButtonsTakeFocus(*this); }

// The answer is always that the key wasn't used: it stays available to what holds the group.
int ICtrlRadioGroup::HandleKey(uint8_t, const KeyEvent& event, char ch) {
  const bool forward = ch == kCharDown || ch == kCharRight;
  const bool backward = ch == kCharUp || ch == kCharLeft;
  if (event.modifiers & (kModCtrl | kModAlt | kModExtra) || !(forward || backward)) {
    return kKeyIgnored;
  }
  const int start = value_ == current_ ? IndexOf(selected_) : current_;
  if (!GetButton(start)) return kKeyIgnored;
  const int step = forward ? 1 : -1;
  int next = start + step;
  while (GetButton(next) && !GetButton(next)->IsEnabled()) next += step;
  if (!GetButton(next)) next = start;
  if (GetButton(next) == selected_) {
    current_ = value_;
    Update(CtrlUpdate::kFocus);
  } else {
    SelectButton(GetButton(next));
    PostNotify(kNotifyValueChanged);
  }
  return kKeyIgnored;
}

bool ICtrlRadioGroup::HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int) {
  return HandleKey(code, event, ch) != kKeyIgnored;
}

void ICtrlRadioGroup::Update(CtrlUpdate code) {
  if (code == CtrlUpdate::kEnabled) {
    for (ICtrlRadioBtn* button : buttons_) button->SetEnabled(IsEnabled());
  } else if (code == CtrlUpdate::kFocus && GetButton(current_)) {
    GetButton(current_)->Update(code);
  }
}
