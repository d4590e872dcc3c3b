#include "app/typing/typing_screen.h"

#include <utility>

#include "framework/controls/behaviour/ctrl_manager.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/framework_options.h"

// --- Building

void STypingScreen::Started() {
  GetHost()->GetCtrlManager().AddControl(&focusKeeper_);
  FocusTyping();
}

void STypingScreen::SetUpLessonButtons() {
  SetUpMissionInfo(kButtonLayer, false);
  for (uint16_t id = kNavNotebook; id < kNavAll; ++id) SetUpNavButtons(id, kButtonLayer);
  EnableNavButtons(kNavPrint, false);
}

void STypingScreen::FocusTyping() {
  GetHost()->GetCtrlManager().SetFocusTo(&GetTypingControl(), false);
}

void STypingScreen::PlaceBeforeTyping(IControl& control) {
  GetHost()->GetCtrlManager().MoveInTabOrderAfter(&GetTypingControl(), &control);
}

// --- Keys and clicks

int STypingScreen::KeyDown(uint8_t code, const KeyEvent& event, char ch) {
  if (code == kKeyShift) ShiftPressed();
  const bool isShortcut = event.modifiers & (kModCtrl | kModAlt);
  if (!isShortcut) ch = GetSign(code, event, ch);
  if (!ch || isShortcut) return STPWScreen::KeyDown(code, event, ch);
  if (SkipAhead()) return kKeyHandled;
  if (IsForButtons(code)) return STPWScreen::KeyDown(code, event, ch);

  if (IsTyping()) {
    FocusTyping();
    GetMissionInfo().Close();  // it covers what is typed, or the hands
    if (code != kKeyEscape) Type(code, event, ch);
  } else {
    GoOn();
  }
  return kKeyHandled;
}

char STypingScreen::GetSign(uint8_t code, const KeyEvent& event, char ch) {
  const char sign = KeyCodeToChar(code, event.modifiers & kModShift);
  if (!sign) return ch;
  const bool isMadeOfTwo = std::exchange(deadKeyWaits_, !ch);
  return ch && !isMadeOfTwo ? ch : sign;
}

bool STypingScreen::IsForButtons(uint8_t code) {
  if (code == kKeyTab) return gTabBetweenAll;
  if (GetTypingControl().IsFocused()) return false;
  if (code == kKeyReturn || code == kKeyEnter) return !ExpectsReturn();
  return code == kKeySpace && !IsTyping();
}

void STypingScreen::MouseDown(const SPoint& point) {
  const SPoint inWindow{point.x + GetOrigin().x, point.y + GetOrigin().y};
  const bool isOnControl = GetHost()->GetCtrlManager().FindControlAt(inWindow) != nullptr;
  if (!SkipAhead() && !isOnControl) {
    FocusTyping();
    if (!IsTyping()) GoOn();
  }
  STPWScreen::MouseDown(point);
}

void STypingScreen::WindowActivated(bool active) {
  STPWScreen::WindowActivated(active);
  HoldTime(!active);
}

bool STypingScreen::MenuOpening() {
  HoldTime(true);
  return true;
}

void STypingScreen::MenuClosed() { HoldTime(false); }

void STypingScreen::HoldTime(bool on) {
  if (on) {
    pausedMeanwhile_ = typingTime_.IsRunning();
    typingTime_.Pause();
  } else if (std::exchange(pausedMeanwhile_, false)) {
    typingTime_.Start();
  }
}
