// Makes the controls of the standard look, for a screen.
#pragma once

#include "framework/controls/behaviour/ctrl_factory.h"

class SScreenContainer;
class SSobContainer;

class SSobStdCtrlFactory : public ICtrlFactory {
 public:
  // New controls are put into the container. It may be null.
  explicit SSobStdCtrlFactory(SSobContainer* container) : container_(container) {}

  bool IsKnownKind(CtrlKind kind) const override;
  std::unique_ptr<IControl> CreateControl(CtrlKind kind) override;
  void AttachControl(IControl* control, CtrlKind kind) override;
  void DetachControl(IControl* control, CtrlKind kind) override;  // only rings leave the screen

 private:
  SSobContainer* const container_;
};

// Makes standard controls for a screen: the default ring is the one of the screen that the window
// shows.
class SSobScreenCtrlFactory : public SSobStdCtrlFactory {
 public:
  SSobScreenCtrlFactory(SSobContainer* container, SScreenContainer& window)
      : SSobStdCtrlFactory(container), window_(window) {}

  std::unique_ptr<IControl> CreateControl(CtrlKind kind) override;

 private:
  SScreenContainer& window_;
};
