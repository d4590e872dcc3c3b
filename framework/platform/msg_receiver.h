// Those who get messages from the deferred queue (msg.h).
//
// Two families exist side by side: `SMsgReceiver` for the framework's own messages (commands,
// control notifications, pointers) and `SOrbMsgReceiver` for what sprites, sounds and dialogs
// report to a screen. A window that hosts screens is both.
//
// A receiver is registered from construction to destruction, so a message never reaches one that is
// gone. While a receiver is inactive, new messages for it wait; they are queued again, in their old
// order, when it becomes active.
#pragma once

#include <cstdint>

class SMsgReceiver {
 public:
  // `parent` decides instead of this receiver whether it may receive, as long as it lives.
  explicit SMsgReceiver(SMsgReceiver* parent = nullptr);
  virtual ~SMsgReceiver();  // drops every message for this receiver
  SMsgReceiver(const SMsgReceiver&) = delete;
  SMsgReceiver& operator=(const SMsgReceiver&) = delete;

  // Each answers whether the message was handled.
  virtual bool ReceiveMsg(uint32_t code, uint32_t param);
  virtual bool ReceiveValue(uint32_t value);
  virtual bool ReceiveCtrlNotify(uint16_t id, uint16_t code);  // codes: CtrlNotify in control.h
  virtual bool ReceivePtrMsg(void* ptr, uint32_t param);

  void SetActive(bool active);

  // Both take a pointer that may be stale.
  static bool IsRegistered(const SMsgReceiver* receiver);
  static bool CanReceive(const SMsgReceiver* receiver);

 private:
  SMsgReceiver* const parent_;
};

class SOrbMsgReceiver {
 public:
  explicit SOrbMsgReceiver(SOrbMsgReceiver* parent = nullptr);
  virtual ~SOrbMsgReceiver();  // drops every message for this receiver
  SOrbMsgReceiver(const SOrbMsgReceiver&) = delete;
  SOrbMsgReceiver& operator=(const SOrbMsgReceiver&) = delete;

  // `sender` is only good for comparing: by the time the message comes, it may be gone.
  virtual bool ReceiveOrbMsg(const void* sender, int32_t code);
  virtual bool ReceiveOrbMsg2(int32_t value, int32_t code);
  virtual bool ReceiveOrbMsg3(int32_t value, int32_t code);

  void SetActive(bool active);

  static bool IsRegistered(const SOrbMsgReceiver* receiver);
  static bool CanReceive(const SOrbMsgReceiver* receiver);

 private:
  SOrbMsgReceiver* const parent_;
};
