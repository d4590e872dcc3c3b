#include "framework/platform/msg_queue.h"

#include <cstdint>
#include <list>
#include <map>
#include <vector>

#include "framework/platform/msg.h"

namespace {

using Msgs = std::list<std::unique_ptr<SMsg>>;

struct Queue {
  struct Entry {
    uint64_t number;
    std::unique_ptr<SMsg> message;
  };
  std::list<Entry> waiting;
  uint64_t nextNumber = 1;
  std::map<const void*, Msgs> held;  // by receiver
};

Queue& TheQueue() {
  static auto& queue = *new Queue;
  return queue;
}

void Append(std::unique_ptr<SMsg> message) {
  if (!message->OnQueued()) return;  // refused: deleted
  TheQueue().waiting.push_back({TheQueue().nextNumber++, std::move(message)});
}

// The message has left the queue already, so its destructor and `OnUnqueued` may post or cancel.
void Drop(std::unique_ptr<SMsg> message) {
  if (message->IsQueued()) message->OnUnqueued();
}

}  // namespace

void PostMsg(std::unique_ptr<SMsg> message) {
  if (message->CanQueue()) {
    Append(std::move(message));
  } else if (message->IsReceiverAlive()) {
    const void* receiver = message->GetReceiver();
    TheQueue().held[receiver].push_back(std::move(message));
  }
}

void FlushMsgQueue() {
  auto& waiting = TheQueue().waiting;
  const uint64_t end = TheQueue().nextNumber;
  while (!waiting.empty() && waiting.front().number < end) {
    auto message = std::move(waiting.front().message);
    waiting.pop_front();
    message->OnUnqueued();
    message->Dispatch();
  }
}

bool HasQueuedMsgs() { return !TheQueue().waiting.empty(); }

void ClearMsgQueue() {
  auto& waiting = TheQueue().waiting;
  while (!waiting.empty()) {
    auto message = std::move(waiting.front().message);
    waiting.pop_front();
    Drop(std::move(message));
  }
}

std::unique_ptr<SMsg> CancelMsg(SMsg* message) {
  auto& waiting = TheQueue().waiting;
  for (auto entry = waiting.begin(); entry != waiting.end(); ++entry) {
    if (entry->message.get() != message) continue;
    auto found = std::move(entry->message);
    waiting.erase(entry);
    found->OnUnqueued();
    return found;
  }
  return nullptr;
}

void CancelMsgsFor(const void* receiver) {
  Msgs dropped;
  if (auto held = TheQueue().held.extract(receiver)) dropped = std::move(held.mapped());
  auto& waiting = TheQueue().waiting;
  for (auto entry = waiting.begin(); entry != waiting.end();) {
    if (entry->message->GetReceiver() == receiver) {
      dropped.push_back(std::move(entry->message));
      entry = waiting.erase(entry);
    } else {
      ++entry;
    }
  }
  for (auto& message : dropped) Drop(std::move(message));
}

void ReleaseHeldMsgs() {
  std::vector<Msgs> released;
  auto& held = TheQueue().held;
  for (auto entry = held.begin(); entry != held.end();) {
    const SMsg& first = *entry->second.front();
    if (first.IsReceiverAlive() && !first.CanQueue()) {
      ++entry;
    } else {
      released.push_back(std::move(entry->second));
      entry = held.erase(entry);
    }
  }
  for (auto& messages : released) {
    for (auto& message : messages) {
      if (message->IsReceiverAlive()) Append(std::move(message));
    }
  }
}
