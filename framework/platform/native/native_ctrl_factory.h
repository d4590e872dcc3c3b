#pragma once

#include "framework/controls/behaviour/ctrl_factory.h"

// Makes controls of the plain look, which every window has unless a screen brings its own.
class SNativeCtrlFactory : public ICtrlFactory {
 public:
  bool IsKnownKind(CtrlKind kind) const override;
  std::unique_ptr<IControl> CreateControl(CtrlKind kind) override;
};
