// Makes controls of one look. Each window's control manager has one, for its default ring and for
// layouts; a screen puts its own in place.
#pragma once

#include <memory>

#include "framework/controls/control.h"

class ICtrlFactory {
 public:
  virtual ~ICtrlFactory() = default;
  virtual bool IsKnownKind(CtrlKind kind) const = 0;
  virtual std::unique_ptr<IControl> CreateControl(CtrlKind kind) = 0;  // null for other kinds
  // Puts a new control where it is drawn, and takes it away from there.
  virtual void AttachControl(IControl*, CtrlKind) {}
  virtual void DetachControl(IControl*, CtrlKind) {}
};
