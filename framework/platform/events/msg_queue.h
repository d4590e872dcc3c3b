// The one queue of messages that wait for the idle step.
//
// Handlers may post while the queue is being emptied: what they post waits for the next step, so a
// chain of messages can never hold up the event loop.
//
// A message whose receiver is inactive, when it is posted or when it is due, is held aside; it
// comes back, behind everything posted meanwhile, when the receiver is active again. So the loop of
// a box delivers nothing to what lies under the box: no page changes there, and no second button
// acts while the handler of the first one still waits for the answer.
#pragma once

#include <memory>

class SMsg;

void PostMsg(std::unique_ptr<SMsg> message);

// Delivers, in order, what was queued before the call.
void FlushMsgQueue();

bool HasQueuedMsgs();

// Drops everything undelivered: the program ends.
void ClearMsgQueue();

// Takes a message out of the queue and hands it back; null when it isn't there.
std::unique_ptr<SMsg> CancelMsg(SMsg* message);

// Drops every queued and held message of a receiver. Receivers call it as they go.
void CancelMsgsFor(const void* receiver);

// Queues again whatever may be received now. Called whenever a receiver becomes active.
void ReleaseHeldMsgs();
