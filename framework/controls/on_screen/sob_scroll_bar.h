#pragma once

#include "framework/controls/behaviour/ctrl_scroll_bar.h"
#include "framework/controls/on_screen/sob_ctrl.h"

// The scroll bar of screens, without a look: looks know where its parts are.
//
// A press steps at once, and goes on while it lasts. While the thumb is dragged the pointer may
// leave the bar a little.
class SSobCtrlScrollBar : public SSobCtrl<ICtrlScrollBar> {
 public:
  void SetValues(int32_t min, int32_t max, int32_t page, int32_t value);
  void SetBounds(const SRect& rect) override;  // also decides which way it lies
  bool IsVertical() const { return vertical_; }
  int32_t GetThickness() const { return thickness_; }  // the short side

  bool HitTest(const SPoint& point) const override;
  void MouseDown(const SPoint& point, bool doubleClick) override;
  void MouseUp() override;
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;
  void Tick(uint32_t ms) override;
  void Update(CtrlUpdate code) override;

 protected:
  virtual void LayoutParts() {}  // value, range or size are new

 private:
  SRect hitRect_;
  bool vertical_ = true;
  int32_t thickness_ = 0;
  int32_t untilStep_ = 0;  // milliseconds
};
