// The ring around the button that Return presses. The control manager makes one and moves it.
#pragma once

#include "framework/controls/behaviour/control.h"

class ICtrlDefaultRing : public IControl {
 public:
  CtrlKind GetKind() const override { return CtrlKind::kDefaultRing; }

  // The ring follows the place and the enabled state of this button. Null: none.
  void SetButton(IControl* button);
  IControl* GetButton() const { return button_; }

  // Looks grow it around the button.
  virtual void PlaceAround(const SRect& buttonBounds) { SetBounds(buttonBounds); }

  void FollowControl(IControl* control) override;

 private:
  SWeakRef<IControl> button_;
};
