#pragma once

#include "app/shell/tpw_screen.h"
#include "framework/controls/behaviour/ctrl_button.h"
#include "framework/foundation/date_time.h"

// A page on which a student types, in a lesson or an activity. All of them share one rule for keys,
// so that no slip of a finger leaves the page or ends the typing:
//
//   shortcuts     always work and are never mistakes: all with Alt or Ctrl, and the keys without a
//                 character
//   Alt alone     shows the hints, but doesn't open the menu bar; F10 does
//   Tab           moves the focus to the buttons
//   Return        presses a button only when that has the focus, and Return isn't asked for
//   Escape        types nothing
//   all the rest  goes to `Type`, and takes the focus back from wherever it is
//
// The text is given, so every key of it counts at once. On layouts with dead keys an apostrophe
// would wait for the next letter, and the two would make an accented one: both count as their signs
// on a US keyboard.
//
// When the typing is over, Space presses a focused button too; the other keys, and a click beside
// the buttons, lead to `GoOn`.
class STypingScreen : public STPWScreen {
 public:
  void Started() override;  // overrides call it before they add a control
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) final;
  bool IsTypedInto() final { return true; }  // also when it is over: he types on without looking
  void MouseDown(const SPoint& point) final;
  void WindowActivated(bool active) final;
  bool MenuOpening() final;
  void MenuClosed() final;

 protected:
  using STPWScreen::STPWScreen;

  // So often a page sends a student back for his mistakes, or keeps a goal that he misses. Then it
  // comes to meet him, so that nobody is held up.
  static constexpr int kPatience = 3;

  // --- What a page makes of the keys, in the order in which it is asked
  virtual void ShiftPressed() {}
  // A key or click while an animation plays that can be cut short. True: that is all it does.
  virtual bool SkipAhead() { return false; }
  // From the beginning until the result shows, the pauses between lines included.
  virtual bool IsTyping() const = 0;
  virtual bool ExpectsReturn() const { return false; }
  // Gets each key that the student types, also Return, Backspace and the like: whether these are
  // mistakes is up to the page.
  virtual void Type(uint8_t code, const KeyEvent& event, char ch) = 0;
  virtual void GoOn() {}

  // --- The focus
  // What has it while the student types: a control that is never seen, unless there is a field.
  virtual IControl& GetTypingControl() { return focusKeeper_; }
  void FocusTyping();
  void PlaceBeforeTyping(IControl& control);  // in the order of Tab

  // --- The bar of a lesson, which has no lesson button, and the panel. Both wait for the end of
  // the introduction: nothing can be printed yet, and the panel is disabled.
  void SetUpLessonButtons();
  static constexpr int kButtonLayer = 11;

  // --- The time that the student needs
  SStopwatch typingTime_;
  virtual void HoldTime(bool on);  // while a box, a menu or another program is in front

 private:
  char GetSign(uint8_t code, const KeyEvent& event, char ch);
  bool IsForButtons(uint8_t code);

  ICtrlButton focusKeeper_;
  bool pausedMeanwhile_ = false;
  bool deadKeyWaits_ = false;  // it gave no character, and becomes part of the next one
};
