#include "framework/controls/on_screen/sob_default_ring.h"

#include "framework/media/objects/sob_container.h"

void SSobCtrlEmptyDefaultRing::ContainerChanged() {
  SSobCtrl::ContainerChanged();
  PlaceBelowButton();
}

void SSobCtrlEmptyDefaultRing::Update(CtrlUpdate code) {
  // The window's control manager has let it go.
  if (code == CtrlUpdate::kWindow && !GetWindow()) SetContainer(nullptr);
  if (code == CtrlUpdate::kContent) PlaceBelowButton();
  SSobCtrl::Update(code);
}

void SSobCtrlEmptyDefaultRing::PlaceBelowButton() {
  SSob* button = dynamic_cast<SSob*>(GetButton());
  if (button && GetContainer() && button->GetContainer() == GetContainer())
    GetContainer()->PlaceBehind(this, button);
}

void SSobCtrlDefaultRing::SetFrame(std::shared_ptr<IDrawFrame> frame) {
  if (frame_ == frame) return;
  frame_ = std::move(frame);
  if (GetButton()) PlaceAround(GetButton()->GetBounds());
  Invalidate();
}

void SSobCtrlDefaultRing::SetFrameState(int state) {
  frameState_ = state;
  Invalidate();
}

void SSobCtrlDefaultRing::PlaceAround(const SRect& buttonBounds) {
  SetBounds(SRect(buttonBounds).Inset(-GetFrameWidth(), -GetFrameWidth()));
}

void SSobCtrlDefaultRing::Draw(const SRect&, SScreenPort& port) {
  if (frame_) frame_->Draw(GetBounds(), frameState_, port);
}

SSobStdDefaultRing::SSobStdDefaultRing()
    : SSobCtrlDefaultRing(std::make_shared<SDrawFrameButtonOutline>(true)) {}

void SSobStdDefaultRing::Draw(const SRect&, SScreenPort& port) {
  SDrawFrameButtonOutline(IsEnabled()).Draw(GetBounds(), IDrawFrame::kNormal, port);
}
