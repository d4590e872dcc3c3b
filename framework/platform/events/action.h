// What a button does when it is pressed, as an object that the button owns.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/foundation/weak_ref.h"

class SMsg;
class SWindow;

class SAction {
 public:
  virtual ~SAction() = default;
  virtual void Perform() = 0;
  virtual std::unique_ptr<SAction> Clone() const = 0;
};

// Posts a copy of a message, each time it is performed.
class SMsgAction : public SAction {
 public:
  // `mode`: SMsg::kDeferred or SMsg::kAtOnce.
  explicit SMsgAction(std::unique_ptr<SMsg> message, uint16_t mode = 0);
  ~SMsgAction() override;
  void Perform() override;
  std::unique_ptr<SAction> Clone() const override;

 private:
  const std::unique_ptr<SMsg> message_;
  const uint16_t mode_;
};

// Ends the modal loop of a dialog with a result. Nothing when the window is gone.
class SWindowMsgAction : public SAction {
 public:
  SWindowMsgAction(SWindow* window, uint16_t result);
  void Perform() override;
  std::unique_ptr<SAction> Clone() const override;

 private:
  const SWeakRef<SWindow> window_;
  const uint16_t result_;
};
