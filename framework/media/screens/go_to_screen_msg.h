#pragma once

#include "framework/foundation/string.h"
#include "framework/platform/events/msg.h"

class SScreenContainer;

// Switches a window to another screen. It waits while a box is open above that window, for the
// present screen may be the one that waits for the answer. One pending of the same window and
// screen.
class SGoToScreenMsg : public SReceiverMsg<SOrbMsgReceiver> {
 public:
  SGoToScreenMsg(SScreenContainer* window, const SString& name, bool fade);
  std::unique_ptr<SMsg> Clone() const override;
  void Dispatch() override;

 private:
  bool IsTwinOf(const SMsg& queued) const override;
  bool RefusesAllTwins() const override { return true; }
  SScreenContainer* GetWindow() const;  // null when it is gone

  const SString name_;
  const bool fade_;
};
