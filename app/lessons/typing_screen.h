#pragma once

#include "app/shell/tpw_screen.h"
#include "framework/controls/ctrl_button.h"
#include "framework/foundation/date_time.h"

// A screen of a lesson on which a student types. All buttons are at hand, but the keyboard belongs
// to the typing: no button keeps the focus when he goes on.
class STypingScreen : public STPWScreen {
 public:
  void MouseDown(const SPoint& point) override;  // beside all controls it leads back to typing
  void WindowActivated(bool active) override;

 protected:
  using STPWScreen::STPWScreen;

  static constexpr int kButtonLayer = 11;
  // The bar without its lesson button, and the panel. Both wait for the end of the introduction:
  // nothing can be printed yet, and the panel is disabled.
  void SetUpButtons();
  void FocusTyping();
  bool HasTypingFocus() const { return typingControl_.IsFocused(); }
  void PlaceBeforeTyping(IControl& control);  // in the order of Tab

  SStopwatch typingTime_;  // stands still while a box or another program is in front

 private:
  ICtrlButton typingControl_;  // is never seen: it has the focus while the student types
  bool pausedMeanwhile_ = false;
};
