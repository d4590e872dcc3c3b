#pragma once

#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "framework/controls/behaviour/control.h"
#include "framework/controls/behaviour/ctrl_manager.h"
#include "tests/framework/platform/test_application.h"

// Writes down the notifications of its controls: "5:2" is code 2 from control 5.
class Notes : public SMsgReceiver {
 public:
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override {
    log_.push_back(std::to_string(id) + ":" + std::to_string(code));
    return true;
  }
  std::vector<std::string> Take() {
    FlushMsgQueue();
    return std::exchange(log_, {});
  }

 private:
  std::vector<std::string> log_;
};

// A window for controls, in an application on a scripted desktop.
class ControlTest : public ApplicationTest {
 protected:
  ControlTest() { window_.Open("w", kFrameFill, 0, 0, kCentred); }
  ~ControlTest() override { window_.Hide(false); }

  // Adds a control with the next id, in a row of boxes of 50 x 20 pixels.
  template <class Control>
  Control& Add(Control& control) {
    control.SetId(nextId_);
    control.SetReceiver(&notes_);
    control.SetBounds(SRect(SPoint{nextId_ * 60, 0}, SSize{50, 20}));
    window_.AddControl(&control);
    ++nextId_;
    return control;
  }
  static SPoint Middle(const IControl& control) {
    const SRect& r = control.GetBounds();
    return {(r.left + r.right) / 2, (r.top + r.bottom) / 2};
  }
  void Click(const IControl& control) {
    Manager().MouseDown(Middle(control));
    Manager().MouseUp(Middle(control));
  }
  void Press(uint8_t code, char ch = 0, uint16_t modifiers = 0) {
    Manager().KeyDown(code, KeyEvent{modifiers}, ch);
    Manager().KeyUp(code);
  }
  SCtrlManager& Manager() { return window_.GetCtrlManager(); }

  Notes notes_;
  SWindow window_;

 private:
  uint16_t nextId_ = 1;
};
