#pragma once

#include <cstdint>
#include <memory>

#include "framework/foundation/string.h"
#include "framework/media/screens/screen.h"
#include "framework/platform/framework_options.h"
#include "framework/platform/windows/window.h"

class ICtrlDefaultRing;
namespace host {
class Place;
}

// A window that shows one screen at a time.
//
// Pages change through `GoToScreen`, which only posts the wish: the switch runs later from the
// message queue, so a screen may ask for it from its own handlers and is deleted after they
// returned, and never while a box is open above it. The click that caused a switch doesn't act on
// the new page: a screen hears of a release only after the press.
class SScreenContainer : public SWindow, public SOrbMsgReceiver {
 public:
  SScreenContainer();
  ~SScreenContainer() override;

  void GoToScreen(const SString& name, bool fade = gScreenFade);
  // The switch itself. The present screen may refuse, except when the login screen is next. When
  // the program has no screen of that name, the one before comes back.
  void SwitchToScreen(const SString& name, bool fade);

  // For screens that the caller builds. `StartScreen` also tells the screen that it has started.
  void SetScreen(std::unique_ptr<SScreen> screen);
  void StartScreen(std::unique_ptr<SScreen> screen);
  void CloseScreen();

  SScreen* GetScreen() const { return screen_.get(); }
  const SString& GetCurrentName() const { return currentName_; }
  const SString& GetPreviousName() const { return previousName_; }
  const SPoint& GetScreenOrigin() const { return screenOrigin_; }
  bool IsSwitching() const { return switching_; }

  // The pointer over this window. Screens without use for it hide it.
  void ShowPointer(bool show);

  // The ring around the default button, in the look of the screen; null without a screen.
  std::unique_ptr<ICtrlDefaultRing> CreateDefaultRing();

  // --- As a window: the screen is asked, the window's own controls as well.
  void Idle() override;
  bool DoCommand(uint16_t command) override;
  bool UpdateMenuItem(uint16_t command, SMenuItem& item) override;
  bool CanClose(bool quitting) override;
  void Draw(SDrawObj& port, const SRect& rect) override;
  void Activate(bool active) override;
  void MouseDown(const SPoint& point) override;
  void MouseUp(const SPoint& point, bool inside) override;
  void DoubleClick(const SPoint& point) override;
  void MouseMove(const SPoint& point, bool inside) override;
  bool PrepareForMenu() override;
  void MenuLoopEnded() override;
  void AfterHide() override { CloseScreen(); }

 protected:
  // Builds the screen of the present name. False when there is none.
  virtual bool LoadScreen() { return true; }
  std::unique_ptr<SScreen> CreateScreenByName();

  SString currentName_;
  SSize screenSize_;
  SPoint screenOrigin_;
  bool switching_ = true;
  bool openPending_ = true;  // `Opened` is due at the first activation
  bool pointerHiddenOnDeactivate_ = false;
  bool pointerShown_ = true;

 private:
  void TakeDownScreen(bool fades);
  void ShowNewScreen(bool fades);
  void GoBack(const SString& beforePrevious);
  void TellOpened();
  bool TakesInput() const { return screen_ && !switching_; }
  SPoint ToScreenPoint(const SPoint& point) const;
  bool IsOverScreen(const SPoint& point) const;

  SString previousName_;
  std::unique_ptr<SScreen> screen_;
  std::unique_ptr<host::Place> place_;  // tells tests which screen is open
  bool screenPressed_ = false;          // by the pointer, which is still down
  int failedSwitches_ = 0;              // in a row
};
