#pragma once

#include <cstdint>
#include <memory>

#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/msg_receiver.h"

class ICtrlDefaultRing;
class SDrawObj;
class SMenuItem;
class SScreenContainer;

// One page of the program: it fills a window, which creates it by name, hands on the window's input
// and deletes it when another page takes its place.
//
// In a window that is shown, a screen lives through: constructor, `Started`, `Shown`, `Activate`,
// `Opened` ... `Activate(false)`, `Hiding`, `StudentLeaving`, `Closing`, destructor. Points are in
// the screen's own coordinates.
class SScreen : public SOrbMsgReceiver, public SMsgReceiver, public SKeyView {
 public:
  enum Message : uint32_t {
    kRebuildScreen = 60016,     // options changed: the page is built anew
    kReplayScreenSound = 60017  // the sound level changed
  };

  SScreen(SScreenContainer* host, const SString& name);
  ~SScreen() override;
  SScreen(const SScreen&) = delete;
  SScreen& operator=(const SScreen&) = delete;

  const SString& GetName() const { return name_; }
  SScreenContainer* GetHost() const { return host_; }
  const SSize& GetSize() const { return size_; }
  const SPoint& GetOrigin() const { return origin_; }  // in the window's client area
  bool IsActive() const { return active_; }
  bool IsClosing() const { return closing_; }
  // Whether the teacher's options may be opened from here, and whether the user is warned first.
  bool AreOptionsAllowed() const { return optionsAllowed_; }
  bool WarnsBeforeOptions() const { return optionsWarning_; }

  virtual void Started() {}            // the event loop runs
  virtual void Shown();                // the window is visible; ends the sounds of the page before
  virtual bool Activate(bool active);  // false: no change
  virtual void WindowActivated(bool active) { Activate(active); }
  virtual void Opened() {}  // seen for the first time
  virtual void Update() {}  // in every idle step

  virtual bool CanLeave(bool /*quitting*/) { return true; }
  virtual void Hiding() {}
  virtual void StudentLeaving() {}  // the student's game is saved soon: store what belongs into it
  virtual void Closing() {}         // deletion follows

  // Copies an area to `dest`, where the window's client area begins at (0, 0).
  virtual void Draw(SDrawObj& /*dest*/, const SRect& /*area*/) {}
  virtual void SetOrigin(const SPoint& origin) { origin_ = origin; }

  // `inside` tells whether the pointer is over the screen.
  virtual void MouseDown(const SPoint& /*point*/) {}
  virtual void MouseUp(const SPoint& /*point*/, bool /*inside*/) {}
  virtual void DoubleClick(const SPoint& /*point*/) {}
  virtual void MouseMove(const SPoint& /*point*/, bool /*inside*/) {}

  virtual bool MenuOpening() { return true; }  // false keeps the menu closed
  virtual void MenuClosed() {}
  virtual bool CanDoCommand(uint16_t /*command*/, SMenuItem& /*item*/) { return false; }
  virtual bool DoCommand(uint16_t /*command*/) { return false; }

  // The ring around the window's default button; null for none.
  virtual std::unique_ptr<ICtrlDefaultRing> CreateDefaultRing();

  virtual bool IsDragPoint(const SPoint& /*point*/) { return false; }  // a dialog is moved by it

  bool ReceiveMsg(uint32_t code, uint32_t parameter) override;
  // Not once it has asked for another page: of two buttons in quick succession the first one
  // counts.
  bool HeedsButtons() const override { return !leaving_; }

  SKeyView* GetNextKeyView() override;
  SWindow* GetWindow() override;

 protected:
  SSize size_;
  bool optionsAllowed_ = true;
  bool optionsWarning_ = false;

 private:
  friend class SScreenContainer;

  SString name_;
  SPoint origin_;
  SScreenContainer* host_;
  bool active_ = false;
  bool leaving_ = false;  // a change of page is on its way
  bool closing_ = false;  // nothing is drawn any more
};
