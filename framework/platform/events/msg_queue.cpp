#include "framework/platform/events/msg_queue.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <list>

#include "framework/platform/events/msg.h"

namespace {

struct Entry {
  uint64_t number;  // tells the order of posting
  std::unique_ptr<SMsg> message;
};
using Entries = std::list<Entry>;

// The messages that wait, and those held back; each list is in the order of the numbers.
struct Queue {
  Entries waiting;
  Entries held;
  uint64_t nextNumber = 1;
};

// Never destroyed: receivers with static storage cancel their messages as they go.
Queue& TheQueue() {
  static auto& queue = *new Queue;
  return queue;
}

void Append(std::unique_ptr<SMsg> message) {
  if (!message->OnQueued()) return;  // refused: deleted
  TheQueue().waiting.push_back({TheQueue().nextNumber++, std::move(message)});
}

void Hold(Entry entry) {
  if (!entry.message->IsReceiverAlive()) return;
  Entries& held = TheQueue().held;
  held.insert(std::ranges::upper_bound(held, entry.number, {}, &Entry::number), std::move(entry));
}

// The messages have left the list before they are deleted, so their destructors may post or cancel.
template <class Condition>
Entries TakeOut(Entries& from, Condition condition) {
  Entries taken;
  for (auto next = from.begin(); next != from.end();) {
    const auto entry = next++;
    if (!condition(*entry->message)) continue;
    entry->message->OnUnqueued();
    taken.splice(taken.end(), from, entry);
  }
  return taken;
}

}  // namespace

void PostMsg(std::unique_ptr<SMsg> message) {
  if (message->CanQueue()) {
    Append(std::move(message));
  } else {
    Hold({TheQueue().nextNumber++, std::move(message)});
  }
}

void FlushMsgQueue() {
  Entries& waiting = TheQueue().waiting;
  const uint64_t end = TheQueue().nextNumber;
  while (!waiting.empty() && waiting.front().number < end) {
    Entry entry = std::move(waiting.front());
    waiting.pop_front();
    entry.message->OnUnqueued();
    // Asked again: a box may have opened since it was posted, and this may be the box's own loop.
    if (entry.message->CanQueue()) {
      entry.message->Dispatch();
    } else {
      Hold(std::move(entry));
    }
  }
}

bool HasQueuedMsgs() { return !TheQueue().waiting.empty(); }

void ClearMsgQueue() {
  for (Entries* entries : {&TheQueue().held, &TheQueue().waiting}) {
    TakeOut(*entries, [](const SMsg&) { return true; });
  }
}

std::unique_ptr<SMsg> CancelMsg(SMsg* message) {
  Entries found =
      TakeOut(TheQueue().waiting, [message](const SMsg& other) { return &other == message; });
  return found.empty() ? nullptr : std::move(found.front().message);
}

void CancelMsgsFor(const void* receiver) {
  for (Entries* entries : {&TheQueue().held, &TheQueue().waiting}) {
    TakeOut(*entries, [=](const SMsg& message) { return message.GetReceiver() == receiver; });
  }
}

void ReleaseHeldMsgs() {
  for (Entry& entry : TakeOut(TheQueue().held, std::mem_fn(&SMsg::CanQueue))) {
    Append(std::move(entry.message));
  }
}
