#pragma once

#include <cstdint>

#include "framework/media/screens/screen_container.h"
#include "framework/platform/events/event_loop.h"

// A modal dialog whose whole content is one screen.
//
// It takes the screen's size, opens over the main screen, stays within the desktop and can be
// dragged wherever its screen says so. Its screen is gone when `DoModal` returns.
class SScreenDialog : public SScreenContainer, public SEventLoop {
 public:
  static constexpr uint16_t kNoResult = 0xFFFF;

  // Shows the screen of that name. Without a name the caller attaches one with `SetScreen` or
  // `StartScreen`. The busy cursor shows from here until the dialog is open.
  explicit SScreenDialog(const SString& screenName = SString());
  ~SScreenDialog() override;

  virtual uint16_t DoModal();
  void EndModal(uint16_t result) override;  // nothing unless it runs
  // What `DoModal` answers when the dialog is closed in another way, as by Escape.
  void SetDefaultResult(uint16_t result) { defaultResult_ = result; }

  virtual void CenterOnMainScreen();
  virtual bool IsDragPoint(const SPoint& point);

  WindowKind GetKind() const override { return WindowKind::kDialog; }
  void SetTitle(const SString& title) override;
  void ShowTitle(const SString& title);  // also above the screen, in a caption
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  bool DoCommand(uint16_t command) override;
  void MouseDown(const SPoint& point) override;
  void MouseUp(const SPoint& point, bool inside) override;
  void MouseMove(const SPoint& point, bool inside) override;
  void OnCreated() override;

 protected:
  bool LoadScreen() override;

 private:
  void HoldBusyCursor(bool hold);

  SString dialogTitle_;
  FrameStyle dialogFrame_ = kFrameNone;
  SPoint grabOffset_;  // from the pointer to the frame's corner
  uint16_t result_ = kNoResult;
  uint16_t defaultResult_ = kNoResult;
  bool running_ = false;
  bool dragging_ = false;
  bool holdsBusyCursor_ = false;
};
