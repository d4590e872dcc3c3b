#include "app/lessons/typing_screen.h"

#include <utility>

#include "framework/controls/ctrl_manager.h"
#include "framework/platform/framework_options.h"

void STypingScreen::SetUpButtons() {
  GetHost()->GetCtrlManager().AddControl(&typingControl_);
  SetUpMissionInfo(kButtonLayer, false);
  for (uint16_t id = kNavNotebook; id < kNavAll; ++id) SetUpNavButtons(id, kButtonLayer);
  EnableNavButtons(kNavPrint, false);
}

void STypingScreen::FocusTyping() {
  GetHost()->GetCtrlManager().SetFocusTo(&typingControl_, false);
}

void STypingScreen::PlaceBeforeTyping(IControl& control) {
  GetHost()->GetCtrlManager().MoveInTabOrderAfter(&typingControl_, &control);
}

void STypingScreen::MouseDown(const SPoint& point) {
  const SPoint inWindow{point.x + GetOrigin().x, point.y + GetOrigin().y};
  if (gTabBetweenAll && !HasTypingFocus() && !GetHost()->GetCtrlManager().FindControlAt(inWindow)) {
    FocusTyping();
  }
  STPWScreen::MouseDown(point);
}

void STypingScreen::WindowActivated(bool active) {
  STPWScreen::WindowActivated(active);
  if (!active) {
    pausedMeanwhile_ = typingTime_.IsRunning();
    typingTime_.Pause();
  } else if (std::exchange(pausedMeanwhile_, false)) {
    typingTime_.Start();
  }
}
