#pragma once

#include <vector>

#include "framework/platform/events/msg_receiver.h"
#include "maker/people/store_host.h"

// Shows what the store of people has to say in message boxes. Before the event loop runs, questions
// come in the plain one. What is announced keeps nobody out, so it waits for the first page that
// stays: nobody reads a box over pictures that pass by, where every key means to go on.
class SStoreBoxes : public SStoreDialogs, public SMsgReceiver {
 public:
  void Announce(const SString& text) override;
  bool Ask(SStoreQuestion question, const SString& text) override;
  bool CanWait() const override;
  SLockWait WaitForLock(SSharedFileLock& lock) override;

  // To be called when a page comes that stays.
  void TellWhatWaits();

 private:
  bool ReceiveMsg(uint32_t code, uint32_t param) override;

  std::vector<SString> waiting_;
  bool isPageThere_ = false;
};
