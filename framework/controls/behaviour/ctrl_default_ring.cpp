#include "framework/controls/behaviour/ctrl_default_ring.h"

void ICtrlDefaultRing::SetButton(IControl* button) {
  if (button_ != button) {
    if (button_) button_->RemoveLinksTo(this);
    button_ = button;
    if (button_) {
      button_->AddLink(LinkEvent::kEnabled, this, LinkAction::kEnable);
      button_->AddLink(LinkEvent::kDisabled, this, LinkAction::kDisable);
      button_->AddLink(LinkEvent::kBoundsChanged, this, LinkAction::kFollow);
    }
  }
  if (!button_) return;
  SetEnabled(button_->IsEnabled());
  PlaceAround(button_->GetBounds());
}

void ICtrlDefaultRing::FollowControl(IControl* control) {
  if (control == button_) PlaceAround(control->GetBounds());
}
