// A page of styled text on a screen: help, credits, the texts of activities.
//
// With a scroll bar the arrow and page keys scroll it while it has the focus; a crawling page moves
// up by itself and begins anew when it is through.
#pragma once

#include "framework/controls/on_screen/sob_ctrl.h"
#include "framework/media/objects/styled_text_view.h"

class SStyledTextSob : public SSobCtrl<SStyledTextView> {
 public:
  SStyledTextSob() { SetFlags(kTimed); }

  // With both, the text begins just below the visible area.
  void SetActive(bool autoScroll, bool startBelow) { SetScrollMode(autoScroll, startBelow); }
  void SetBackgroundColor(SColor color) { Change(background_, color); }  // white until then
  void SetFillBackground(bool on) { Change(fillBackground_, on); }

  bool AcceptsFocus() const override { return true; }
  int32_t GetScrollPos(int) const override { return position_; }  // in steps of kScrollStep pixels
  void SetScrollPos(int orientation, int32_t position) override;
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;

  void Update(CtrlUpdate code) override;
  void MoveTo(const SPoint& topLeft) override;
  void Tick(uint32_t ms) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  int32_t position_ = 0;
  uint32_t elapsed_ = 0;  // since the last step
  SColor background_ = 0xFFFFFF;
  bool fillBackground_ = false;
};
