#include "framework/controls/behaviour/ctrl_button.h"

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/framework_options.h"
#include "framework/platform/windows/window.h"

bool ButtonsTakeFocus(const IControl& control) {
  return control.GetWindow() ? control.GetWindow()->ButtonsTakeFocus() : gTabBetweenAll;
}

int PressByKey(IControl& control, uint8_t code, const KeyEvent& event, bool returnToo) {
  const bool isPress =
      code == kKeySpace || (returnToo && (code == kKeyReturn || code == kKeyEnter));
  if (!isPress || event.modifiers & (kModCtrl | kModAlt | kModExtra)) return kKeyIgnored;
  control.Press();
  return kKeyWantsUp;
}

bool ReleaseByKey(IControl& control, uint8_t code) {
  if (code != kKeySpace) return false;
  control.MouseUp();
  control.SetPointerInside(false);
  // The pointer may lie over it all the same.
  PostMsg(std::make_unique<SRefreshMouseMsg>());
  return true;
}

ICtrlButton::ICtrlButton() = default;
ICtrlButton::~ICtrlButton() = default;

void ICtrlButton::SetAction(std::unique_ptr<SAction> action) { action_ = std::move(action); }

void ICtrlButton::Activate() {
  FireLinks(LinkEvent::kActivated);
  if (action_) action_->Perform();
  PostNotify(kNotifyActivated);
}

void ICtrlButton::MakeDefault() {
  if (!GetWindow()) return;
  GetWindow()->GetCtrlManager().SetDefaultButton(this, true);
  TakeFocus();
}

bool ICtrlButton::AcceptsFocus() const { return ButtonsTakeFocus(*this); }

void ICtrlButton::MouseUp() {
  IControl::MouseUp();
  if (IsPointerInside()) Activate();
}

int ICtrlButton::HandleKey(uint8_t code, const KeyEvent& event, char) {
  return PressByKey(*this, code, event, true);
}

bool ICtrlButton::HandleKeyUp(uint8_t code) { return ReleaseByKey(*this, code); }
