// The push button.
#pragma once

#include <memory>

#include "framework/controls/behaviour/control.h"

class SAction;

class ICtrlButton : public IControl {
 public:
  ICtrlButton();
  ~ICtrlButton() override;

  CtrlKind GetKind() const override { return CtrlKind::kButton; }

  void SetAction(std::unique_ptr<SAction> action);
  // What a press does when it ends inside: the action, and notification 1.
  virtual void Activate();
  // Makes it what Return presses in its window, whoever has the focus, and focuses it.
  void MakeDefault();

  bool AcceptsFocus() const override;
  void MouseUp() override;
  void CancelTracking() override { IControl::MouseUp(); }
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool HandleKeyUp(uint8_t code) override;
  SRect GetFocusFrameRect() const override { return kNoFocusFrame; }

 private:
  std::unique_ptr<SAction> action_;
};

// Whether buttons and the like take the keyboard focus in the control's window.
bool ButtonsTakeFocus(const IControl& control);

// The key and its release as buttons and check boxes know them: Space, and for buttons Return.
int PressByKey(IControl& control, uint8_t code, const KeyEvent& event, bool returnToo);
bool ReleaseByKey(IControl& control, uint8_t code);
