// The receivers of messages from the deferred queue (msg.h).
//
// Two families exist side by side: `SMsgReceiver` for the framework's own messages (commands,
// control notifications, pointers) and `SOrbMsgReceiver` for what sprites, sounds and dialogs
// report to a screen. A window that hosts screens is both.
//
// A message never reaches a receiver that is gone, nor one that is inactive: it waits until that is
// active again. Windows and screens are inactive under a box, so whatever receives as a part of one
// names it as its parent.
#pragma once

#include <cstdint>

#include "framework/foundation/weak_ref.h"
#include "framework/platform/events/msg_queue.h"

// What the receivers of both families have.
template <class Family>
class SReceiverBase : public virtual SWeakTarget {
 public:
  SReceiverBase(const SReceiverBase&) = delete;
  SReceiverBase& operator=(const SReceiverBase&) = delete;

  // The parent decides instead of this receiver whether it may receive, as long as it lives.
  void SetParentReceiver(Family* parent) { parent_ = parent; }

  void SetActive(bool active) {
    if (active == active_) return;
    active_ = active;
    if (active) ReleaseHeldMsgs();
  }

  bool CanReceive() const { return parent_ ? parent_->CanReceive() : active_; }

 protected:
  explicit SReceiverBase(Family* parent) : parent_(parent) {}
  ~SReceiverBase() = default;

 private:
  SWeakRef<Family> parent_;
  bool active_ = true;
};

class SMsgReceiver : public SReceiverBase<SMsgReceiver> {
 public:
  explicit SMsgReceiver(SMsgReceiver* parent = nullptr);
  virtual ~SMsgReceiver();  // drops every message for this receiver

  // Each answers whether the message was handled.
  virtual bool ReceiveMsg(uint32_t code, uint32_t param);
  virtual bool ReceiveValue(uint32_t value);
  virtual bool ReceiveCtrlNotify(uint16_t id, uint16_t code);  // codes: CtrlNotify in control.h
  virtual bool ReceivePtrMsg(void* ptr, uint32_t param);       // null: it is gone by now

  // False: what its buttons report is dropped.
  virtual bool HeedsButtons() const { return true; }
};

class SOrbMsgReceiver : public SReceiverBase<SOrbMsgReceiver> {
 public:
  explicit SOrbMsgReceiver(SOrbMsgReceiver* parent = nullptr);
  virtual ~SOrbMsgReceiver();  // drops every message for this receiver

  virtual bool ReceiveOrbMsg(const void* sender, int32_t code);  // null: it is gone by now
  virtual bool ReceiveOrbMsg2(int32_t value, int32_t code);
  virtual bool ReceiveOrbMsg3(int32_t value, int32_t code);
};
