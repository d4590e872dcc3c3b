// Messages between objects, delivered later from the idle step of the event loop (msg_queue.h).
//
//   PostMsg(std::make_unique<SCtrlNotifyMsg>(receiver, id, code));
//
// Posting never delivers, so a handler may delete or rebuild whatever the poster stands on. Kinds
// that say "one pending" refuse a second message of the same content while one is queued.
#pragma once

#include <cstdint>
#include <memory>
#include <utility>

#include "framework/platform/events/msg_receiver.h"

class SAction;

class SMsg {
 public:
  // How `PostCopy` sends.
  static constexpr uint16_t kDeferred = 0;
  static constexpr uint16_t kAtOnce = 0xFFFF;

  SMsg() = default;
  virtual ~SMsg();
  SMsg(const SMsg&) = delete;
  SMsg& operator=(const SMsg&) = delete;

  virtual std::unique_ptr<SMsg> Clone() const = 0;
  virtual void Dispatch() = 0;

  // Identity of the receiver, for dropping its messages; null when there is none.
  virtual const void* GetReceiver() const = 0;
  virtual bool IsReceiverAlive() const = 0;
  // False: the message is not delivered now, and waits until a receiver becomes active.
  virtual bool CanQueue() const = 0;

  // Called as the message enters the queue; false refuses it, since its twin waits there.
  bool OnQueued();
  // Called as it leaves the queue, whether delivered or dropped.
  void OnUnqueued();

  // Sends a copy; the message itself stays with its owner. Other modes send nothing.
  void PostCopy(uint16_t mode) const;

 protected:
  // For the kinds with "one pending". `queued` is of the same kind.
  virtual bool IsTwinOf(const SMsg& /*queued*/) const { return false; }
  // Whether a queued message refuses all its twins. One that doesn't refuses only the next, and of
  // three in a row two are delivered.
  virtual bool RefusesAllTwins() const { return false; }
};

// The kinds that name a receiver of their own family.
template <class Receiver>
class SReceiverMsg : public SMsg {
 public:
  explicit SReceiverMsg(Receiver* receiver) : receiver_(receiver) {}
  const void* GetReceiver() const override { return receiver_.Get(); }
  bool IsReceiverAlive() const override { return receiver_ != nullptr; }
  bool CanQueue() const override { return receiver_ && receiver_->CanReceive(); }

 protected:
  const SWeakRef<Receiver> receiver_;
};

class SCodeMsg : public SReceiverMsg<SMsgReceiver> {
 public:
  SCodeMsg(SMsgReceiver* receiver, uint32_t code, uint32_t param)
      : SReceiverMsg(receiver), code_(code), param_(param) {}
  std::unique_ptr<SMsg> Clone() const override;
  void Dispatch() override;

 private:
  const uint32_t code_, param_;
};

class SValueMsg : public SReceiverMsg<SMsgReceiver> {
 public:
  SValueMsg(SMsgReceiver* receiver, uint32_t value) : SReceiverMsg(receiver), value_(value) {}
  std::unique_ptr<SMsg> Clone() const override;
  void Dispatch() override;

 private:
  const uint32_t value_;
};

class SPtrMsg : public SReceiverMsg<SMsgReceiver> {
 public:
  SPtrMsg(SMsgReceiver* receiver, SWeakRef<void> ptr, uint32_t param)
      : SReceiverMsg(receiver), ptr_(std::move(ptr)), param_(param) {}
  std::unique_ptr<SMsg> Clone() const override;
  void Dispatch() override;

 private:
  const SWeakRef<void> ptr_;
  const uint32_t param_;
};

// What a control tells its command receiver. One pending of the same receiver, id and code.
class SCtrlNotifyMsg : public SReceiverMsg<SMsgReceiver> {
 public:
  SCtrlNotifyMsg(SMsgReceiver* receiver, uint16_t id, uint16_t code)
      : SReceiverMsg(receiver), id_(id), code_(code) {}
  std::unique_ptr<SMsg> Clone() const override;
  void Dispatch() override;

 private:
  bool IsTwinOf(const SMsg& queued) const override;

  const uint16_t id_, code_;
};

// What a sprite, a sound or an animation tells a screen.
class SOrbCodeMsg : public SReceiverMsg<SOrbMsgReceiver> {
 public:
  SOrbCodeMsg(SOrbMsgReceiver* receiver, SWeakRef<const void> sender, int32_t code)
      : SReceiverMsg(receiver), sender_(std::move(sender)), code_(code) {}
  std::unique_ptr<SMsg> Clone() const override;
  void Dispatch() override;

 private:
  const SWeakRef<const void> sender_;
  const int32_t code_;
};

// Two values for a screen, by that operation of it. One pending in the whole program.
template <bool (SOrbMsgReceiver::*kReceive)(int32_t, int32_t)>
class SOrbSingleMsg : public SReceiverMsg<SOrbMsgReceiver> {
 public:
  SOrbSingleMsg(SOrbMsgReceiver* receiver, int32_t value, int32_t code)
      : SReceiverMsg(receiver), value_(value), code_(code) {}
  std::unique_ptr<SMsg> Clone() const override {
    return std::make_unique<SOrbSingleMsg>(receiver_, value_, code_);
  }
  void Dispatch() override {
    if (receiver_) (receiver_.Get()->*kReceive)(value_, code_);
  }

 private:
  bool IsTwinOf(const SMsg&) const override { return true; }

  const int32_t value_, code_;
};
using SOrbSingleMsg2 = SOrbSingleMsg<&SOrbMsgReceiver::ReceiveOrbMsg2>;
using SOrbSingleMsg3 = SOrbSingleMsg<&SOrbMsgReceiver::ReceiveOrbMsg3>;

// The kinds that go to the application object.
class SApplicationMsg : public SMsg {
 public:
  const void* GetReceiver() const override;
  bool IsReceiverAlive() const override;
  bool CanQueue() const override;
};

// A menu command (commands.h). It waits while a dialog is in front. One pending of a command.
class SCommandMsg : public SApplicationMsg {
 public:
  explicit SCommandMsg(uint16_t command) : command_(command) {}
  std::unique_ptr<SMsg> Clone() const override;
  void Dispatch() override;
  bool CanQueue() const override;

 private:
  bool IsTwinOf(const SMsg& queued) const override;

  const uint16_t command_;
};

// An event of the application itself (AppMsg in application.h). One pending of a code.
class SAppMsg : public SApplicationMsg {
 public:
  explicit SAppMsg(uint32_t code) : code_(code) {}
  std::unique_ptr<SMsg> Clone() const override;
  void Dispatch() override;

 private:
  bool IsTwinOf(const SMsg& queued) const override;

  const uint32_t code_;
};

// Makes the front window look at the pointer again, after something under it has changed. One
// pending in the whole program.
class SRefreshMouseMsg : public SApplicationMsg {
 public:
  std::unique_ptr<SMsg> Clone() const override;
  void Dispatch() override;

 private:
  bool IsTwinOf(const SMsg&) const override { return true; }
};

// Performs an action later. It can't be cloned.
class SActionMsg : public SMsg {
 public:
  explicit SActionMsg(std::unique_ptr<SAction> action);
  ~SActionMsg() override;
  std::unique_ptr<SMsg> Clone() const override;
  void Dispatch() override;
  const void* GetReceiver() const override { return nullptr; }
  bool IsReceiverAlive() const override { return true; }
  bool CanQueue() const override { return true; }

 private:
  std::unique_ptr<SAction> action_;
};
