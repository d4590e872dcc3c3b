// A dialog: always in front of documents, and usually modal.
//
//   SMyDialog dialog;
//   int result = dialog.DoModal();
//
// While it runs, the window in front of which it opened gets no input, and menu commands reach the
// dialog only.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/platform/events/event_loop.h"
#include "framework/platform/windows/window.h"

namespace host {
class Place;
}

class SDialog : public SWindow, public SEventLoop {
 public:
  static constexpr int kNoResult = -1;

  // Where it opens unless the user has moved it before.
  enum PlacementMode {
    kThirdDownMain = 0,  // in the main window
    kCentredMain = 1,
    kThirdDownOwner = 2,  // in the window in front
    kCentredOwner = 3,
  };

  SDialog();
  ~SDialog() override;

  // Where the dialog's position is remembered once the user has moved it.
  void SetPositionKeys(int placementMode, const SPrefKey& keys);

  // Answers the result of `EndModal`, or kNoResult when it was closed another way. Does nothing for
  // a dialog that isn't modal.
  int DoModal();

  // For a modal dialog whose owner does the work: opens it without running its loop.
  void Show();
  void Close();

  void SetTitle(const SString& title) override;
  bool Hide(bool ask) override;
  bool DoCommand(uint16_t command) override;
  void Moved() override { moved_ = true; }
  void EndModal(uint16_t result) override;
  WindowKind GetKind() const override { return WindowKind::kDialog; }
  void OnCreated() override;
  void BeforeHide() override;

 protected:
  // To be set by the subclass.
  bool modal_ = false;
  FrameStyle dialogFrame_ = kFrameDialog;
  SString dialogTitle_;
  int width_ = 0;  // of the client area; 0 is the work area's
  int height_ = 0;
  int placementMode_ = kThirdDownMain;

 private:
  bool LoadPosition(SPoint& position) const;
  void SavePosition(SPoint position) const;
  void ReleaseOwner();

  bool inLoop_ = false;
  bool moved_ = false;  // by the user, since it was shown
  int result_ = kNoResult;
  SPrefKey positionKeys_;
  SWeakRef<SWindow> owner_;
  SWeakRef<SWindow> disabledWindow_;
  std::unique_ptr<host::Place> place_;  // while it is open, by its title
};

// A dialog on plain paper, for controls of the plain look.
class SGrayscaleDialog : public SDialog {
 public:
  uint32_t GetBackgroundColor() const override;
};
