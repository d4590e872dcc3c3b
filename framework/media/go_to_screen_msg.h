#pragma once

#include "framework/foundation/string.h"
#include "framework/platform/msg.h"

class SOrbMsgReceiver;
class SScreenContainer;

// Switches a window to another screen. One pending of the same window and screen.
class SGoToScreenMsg : public SMsg {
 public:
  SGoToScreenMsg(SScreenContainer* window, const SString& name, bool fade);
  ~SGoToScreenMsg() override;
  std::unique_ptr<SMsg> Clone() const override;
  void Dispatch() override;
  const void* GetReceiver() const override;
  bool IsReceiverAlive() const override;
  bool CanQueue() const override;
  bool OnQueued() override;
  void OnUnqueued() override;

 private:
  SScreenContainer* const window_;
  const SOrbMsgReceiver* const receiver_;  // the same object, for when it is gone
  const SString name_;
  const bool fade_;
};
