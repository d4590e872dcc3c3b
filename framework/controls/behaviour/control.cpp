#include "framework/controls/behaviour/control.h"

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/controls/behaviour/ctrl_static_text.h"
#include "framework/foundation/data_stream.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/framework_options.h"
#include "framework/platform/windows/window.h"

const SRect IControl::kNoFocusFrame(-10, -10, -10, -10);

IControl::IControl(SWindow* window, const SString& label, uint16_t id)
    : label_(label), id_(id), window_(window) {}

IControl::~IControl() {
  if (window_) window_->GetCtrlManager().ControlDeleted(this);
}

// --- Owner's settings

void IControl::SetBounds(const SRect& rect) {
  if (bounds_ == rect) return;
  bounds_ = rect;
  FireLinks(LinkEvent::kBoundsChanged);
  Update(CtrlUpdate::kBounds);
}

void IControl::PostNotify(uint16_t code) {
  if (receiver_) PostMsg(std::make_unique<SCtrlNotifyMsg>(receiver_, id_, code));
}

// --- Label and shortcut

SString IControl::GetLabelText(bool strip) const {
  SString text = label_;
  const bool otherKey = shortcut_ != 0 && (shortcut_ & 0xFF) != CharToKeyCode(label_.GetMnemonic());
  if (!strip && gShowKeyboardShortcuts && !otherKey) return text;
  text.RemoveMnemonics();
  return strip ? text : QuoteLabel(text);
}

void IControl::SetLabel(const SString& label) {
  if (label_ == label) return;
  label_ = label;
  Update(CtrlUpdate::kLabel);
}

void IControl::RegisterShortcut(bool on) {
  if (!window_ || (shortcut_ & 0xFF) == 0) return;
  SCtrlManager& manager = window_->GetCtrlManager();
  const auto change = [&](uint16_t keyWord) {
    if (on) {
      manager.SetShortcut(this, keyWord);
    } else {
      manager.RemoveShortcut(keyWord);
    }
  };
  change(shortcut_);
  if ((shortcut_ & 0xFF) == kKeyEnter) {
    change(static_cast<uint16_t>((shortcut_ & 0x3F00) | kKeyReturn));
  }
}

void IControl::SetShortcutKey(uint16_t keyWord) {
  RegisterShortcut(false);
  shortcut_ = keyWord;
  RegisterShortcut(true);
  Update(CtrlUpdate::kLabel);
}

void IControl::ShortcutFromLabel(bool force) {
  if (shortcut_ != 0 && !force) return;
  const uint8_t key = CharToKeyCode(GetLabelText(false).GetMnemonic());
  if (key != kKeyNone) {
    SetShortcutKey(kModAlt | key);
  } else if (force) {
    SetShortcutKey(0);
  }
}

// --- State

bool IControl::IsEnabled() const { return enabled_ && (!parent_ || parent_->IsEnabled()); }
bool IControl::IsVisible() const { return visible_ && (!parent_ || parent_->IsVisible()); }

void IControl::DropPressAndFocus() {
  if (pressed_) CancelTracking();
  if (focused_) SetFocus(false, false);
}

void IControl::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  if (!enabled) DropPressAndFocus();
  Update(CtrlUpdate::kEnabled);
  FireLinks(enabled ? LinkEvent::kEnabled : LinkEvent::kDisabled);
}

void IControl::SetVisible(bool visible) {
  if (visible_ == visible) return;
  visible_ = visible;
  if (!visible) DropPressAndFocus();
  Update(CtrlUpdate::kVisible);
  FireLinks(LinkEvent::kVisibilityChanged);
  FireLinks(visible ? LinkEvent::kShown : LinkEvent::kHidden);
}

bool IControl::IsDefaultButton() const {
  return window_ && window_->GetCtrlManager().IsDefaultButton(this);
}

bool IControl::IsWindowInactive() const { return !window_ || !window_->IsActive(); }

bool IControl::AreShortcutHintsShown() const {
  return window_ && window_->GetCtrlManager().AreHintsShown();
}

void IControl::SetFocus(bool on, bool) {
  if (focused_ == on || (on && (!window_ || !AcceptsFocus() || !IsEnabled()))) return;
  focused_ = on;
  if (window_) window_->GetCtrlManager().FocusControl(this, on);
  FireLinks(on ? LinkEvent::kFocusGained : LinkEvent::kFocusLost);
  Update(CtrlUpdate::kFocus);
  PostNotify(on ? kNotifyFocusGained : kNotifyFocusLost);
}

void IControl::SetWindow(SWindow* window) {
  if (window_ == window) return;
  RegisterShortcut(false);
  if (!window) {
    if (focused_) SetFocus(false, false);
    Update(CtrlUpdate::kDetaching);
  }
  window_ = window;
  RegisterShortcut(true);
  Update(CtrlUpdate::kWindow);
}

// --- Pointer and keys

void IControl::SetPointerInside(bool inside) {
  if (pointerInside_ == inside) return;
  pointerInside_ = inside;
  Update(CtrlUpdate::kPointer);
}

void IControl::SetPressed(bool pressed, LinkEvent event) {
  pressed_ = pressed;
  FireLinks(event);
  Update(CtrlUpdate::kPressed);
}

void IControl::MouseDown(const SPoint&, bool) { SetPressed(true, LinkEvent::kMouseDown); }
void IControl::MouseUp() { SetPressed(false, LinkEvent::kReleased); }
void IControl::CancelTracking() { MouseUp(); }
void IControl::TrackMouse(const SPoint& point) { SetPointerInside(HitTest(point)); }

void IControl::Press() {
  SetPointerInside(true);
  SetPressed(true, LinkEvent::kKeyPressed);
}

int IControl::HandleKey(uint8_t, const KeyEvent&, char) { return kKeyIgnored; }
bool IControl::HandleKeyRepeat(uint8_t, const KeyEvent&, char, int) { return false; }

// --- Links

void IControl::AddLink(LinkEvent event, IControl* target, LinkAction action) {
  // Cleared records at the end are used again; those in the middle would come too early.
  while (!links_.empty() && !links_.back().target) links_.pop_back();
  links_.push_back({event, target, action});
}

void IControl::RemoveLinksTo(const IControl* target) {
  for (Link& link : links_) {
    if (target && link.target == target) link = Link();
  }
}

void IControl::ClearLinks() {
  for (Link& link : links_) link = Link();
}

void IControl::FireLinks(LinkEvent event) {
  // An action may change the links.
  for (size_t i = 0; i < links_.size(); ++i) {
    const Link link = links_[i];
    if (link.target && link.event == event) Perform(link);
  }
}

void IControl::Perform(const Link& link) {
  IControl& target = *link.target;
  switch (link.action) {
    case LinkAction::kCopyText:
      return target.SetText(GetText());
    case LinkAction::kClearText:
      return target.SetText(SString());
    case LinkAction::kCopyValue:
      return target.SetValue(GetValue());
    case LinkAction::kValueZero:
      return target.SetValue(0);
    case LinkAction::kValueOne:
      return target.SetValue(1);
    case LinkAction::kValueNone:
      return target.SetValue(-1);
    case LinkAction::kCopyRange:
      return target.SetValueRange(GetMinValue(), GetMaxValue());
    case LinkAction::kUnitBack:
      return target.ScrollByUnit(false);
    case LinkAction::kUnitForward:
      return target.ScrollByUnit(true);
    case LinkAction::kPageBack:
      return target.ScrollByPage(false);
    case LinkAction::kPageForward:
      return target.ScrollByPage(true);
    case LinkAction::kCopyScrollPosV:
    case LinkAction::kCopyScrollPosH: {
      const int orientation = link.action == LinkAction::kCopyScrollPosV ? kVertical : kHorizontal;
      return target.SetScrollPos(orientation, GetScrollPos(orientation));
    }
    case LinkAction::kScrollStartV:
      return target.SetScrollPos(kVertical, target.GetScrollMin(kVertical));
    case LinkAction::kScrollEndV:
      return target.SetScrollPos(kVertical, target.GetScrollMax(kVertical));
    case LinkAction::kScrollStartH:
      return target.SetScrollPos(kHorizontal, target.GetScrollMin(kHorizontal));
    case LinkAction::kScrollEndH:
      return target.SetScrollPos(kHorizontal, target.GetScrollMax(kHorizontal));
    case LinkAction::kCopyScrollRangeV:
      return target.SetScrollRange(kVertical, GetScrollMin(kVertical), GetScrollMax(kVertical));
    case LinkAction::kCopyScrollRangeH:
      return target.SetScrollRange(kHorizontal, GetScrollMin(kHorizontal),
                                   GetScrollMax(kHorizontal));
    case LinkAction::kCopyScrollPageV:
      return target.SetScrollPage(kVertical, GetScrollPage(kVertical));
    case LinkAction::kCopyScrollPageH:
      return target.SetScrollPage(kHorizontal, GetScrollPage(kHorizontal));
    case LinkAction::kEnable:
      return target.SetEnabled(true);
    case LinkAction::kDisable:
    case LinkAction::kDisable2:
      return target.SetEnabled(false);
    case LinkAction::kShow:
      return target.SetVisible(true);
    case LinkAction::kCopyVisible:
      return target.SetVisible(IsVisible());
    case LinkAction::kFocus:
      return target.TakeFocus();
    case LinkAction::kUnfocus:
      return target.SetFocus(false, false);
    case LinkAction::kFollow:
      return target.FollowControl(this);
    case LinkAction::kNone:
      return;
  }
}

// --- Layout

bool IControl::WriteLayout(SDataStream& stream) const {
  stream.WriteValue(static_cast<uint32_t>(GetKind()));
  stream.WriteValue(id_);
  stream.WriteRect(bounds_);
  stream.WriteString(label_);
  stream.WriteValue(shortcut_);
  return !stream.HasError();
}

bool IControl::ReadLayout(SDataStream& stream) {
  stream.ReadValue(&id_);
  stream.ReadRect(&bounds_);
  stream.ReadString(&label_);
  stream.ReadValue(&shortcut_);
  return !stream.HasError();
}
