// Makes controls of one look. Each window's control manager has one, for its default ring and for
// layouts; a screen puts its own in place.
#pragma once

#include <memory>
#include <span>

#include "framework/controls/behaviour/control.h"

class ICtrlFactory {
 public:
  virtual ~ICtrlFactory() = default;
  virtual bool IsKnownKind(CtrlKind kind) const = 0;
  virtual std::unique_ptr<IControl> CreateControl(CtrlKind kind) = 0;  // null for other kinds
  // Puts a new control where it is drawn, and takes it away from there.
  virtual void AttachControl(IControl*, CtrlKind) {}
  virtual void DetachControl(IControl*, CtrlKind) {}
};

// A factory's table says what makes each kind.
struct SCtrlMaker {
  CtrlKind kind;
  std::unique_ptr<IControl> (*make)();
};

template <class Control>
std::unique_ptr<IControl> MakeCtrl() {
  return std::make_unique<Control>();
}

inline const SCtrlMaker* FindCtrlMaker(std::span<const SCtrlMaker> makers, CtrlKind kind) {
  for (const SCtrlMaker& maker : makers) {
    if (maker.kind == kind) return &maker;
  }
  return nullptr;
}
