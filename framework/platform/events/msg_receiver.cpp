#include "framework/platform/events/msg_receiver.h"

SMsgReceiver::SMsgReceiver(SMsgReceiver* parent) : SReceiverBase(parent) {}
SMsgReceiver::~SMsgReceiver() { CancelMsgsFor(this); }

bool SMsgReceiver::ReceiveMsg(uint32_t, uint32_t) { return false; }
bool SMsgReceiver::ReceiveValue(uint32_t) { return false; }
bool SMsgReceiver::ReceiveCtrlNotify(uint16_t, uint16_t) { return false; }
bool SMsgReceiver::ReceivePtrMsg(void*, uint32_t) { return false; }

SOrbMsgReceiver::SOrbMsgReceiver(SOrbMsgReceiver* parent) : SReceiverBase(parent) {}
SOrbMsgReceiver::~SOrbMsgReceiver() { CancelMsgsFor(this); }

bool SOrbMsgReceiver::ReceiveOrbMsg(const void*, int32_t) { return false; }
bool SOrbMsgReceiver::ReceiveOrbMsg2(int32_t, int32_t) { return false; }
bool SOrbMsgReceiver::ReceiveOrbMsg3(int32_t, int32_t) { return false; }
