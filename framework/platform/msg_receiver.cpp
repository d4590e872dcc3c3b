#include "framework/platform/msg_receiver.h"

#include <unordered_map>

#include "framework/platform/msg_queue.h"

namespace {

// All receivers of a family, and whether each is active. Never destroyed: receivers with static
// storage may outlive any table.
template <class Receiver>
std::unordered_map<const Receiver*, bool>& Registry() {
  static auto& registry = *new std::unordered_map<const Receiver*, bool>;
  return registry;
}

template <class Receiver>
void ChangeActive(const Receiver* receiver, bool active) {
  auto found = Registry<Receiver>().find(receiver);
  if (found == Registry<Receiver>().end() || found->second == active) return;
  found->second = active;
  if (active) ReleaseHeldMsgs();
}

}  // namespace

SMsgReceiver::SMsgReceiver(SMsgReceiver* parent) : parent_(parent) {
  Registry<SMsgReceiver>()[this] = true;
}

SMsgReceiver::~SMsgReceiver() {
  CancelMsgsFor(this);
  Registry<SMsgReceiver>().erase(this);
}

bool SMsgReceiver::ReceiveMsg(uint32_t, uint32_t) { return false; }
bool SMsgReceiver::ReceiveValue(uint32_t) { return false; }
bool SMsgReceiver::ReceiveCtrlNotify(uint16_t, uint16_t) { return false; }
bool SMsgReceiver::ReceivePtrMsg(void*, uint32_t) { return false; }

void SMsgReceiver::SetActive(bool active) { ChangeActive(this, active); }

bool SMsgReceiver::IsRegistered(const SMsgReceiver* receiver) {
  return Registry<SMsgReceiver>().contains(receiver);
}

bool SMsgReceiver::CanReceive(const SMsgReceiver* receiver) {
  if (!IsRegistered(receiver)) return false;
  while (IsRegistered(receiver->parent_)) receiver = receiver->parent_;
  return Registry<SMsgReceiver>()[receiver];
}

SOrbMsgReceiver::SOrbMsgReceiver(SOrbMsgReceiver* parent) : parent_(parent) {
  Registry<SOrbMsgReceiver>()[this] = true;
}

SOrbMsgReceiver::~SOrbMsgReceiver() {
  Registry<SOrbMsgReceiver>().erase(this);
  CancelMsgsFor(this);
}

bool SOrbMsgReceiver::ReceiveOrbMsg(const void*, int32_t) { return false; }
bool SOrbMsgReceiver::ReceiveOrbMsg2(int32_t, int32_t) { return false; }
bool SOrbMsgReceiver::ReceiveOrbMsg3(int32_t, int32_t) { return false; }

void SOrbMsgReceiver::SetActive(bool active) { ChangeActive(this, active); }

bool SOrbMsgReceiver::IsRegistered(const SOrbMsgReceiver* receiver) {
  return Registry<SOrbMsgReceiver>().contains(receiver);
}

bool SOrbMsgReceiver::CanReceive(const SOrbMsgReceiver* receiver) {
  if (!IsRegistered(receiver)) return false;
  while (IsRegistered(receiver->parent_)) receiver = receiver->parent_;
  return Registry<SOrbMsgReceiver>()[receiver];
}
