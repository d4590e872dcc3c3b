#pragma once

#include <vector>

#include "framework/platform/events/msg_receiver.h"
#include "maker/people/store_host.h"

// Shows what the store of people has to say in message boxes. Before the event loop runs, questions
// come in the plain one, and what is announced waits for the log-on page, since nobody is kept out
// by it.
class SStoreBoxes : public SStoreDialogs, public SMsgReceiver {
 public:
  void Announce(const SString& text) override;
  bool Ask(SStoreQuestion question, const SString& text) override;
  bool CanWait() const override;
  SLockWait WaitForLock(SSharedFileLock& lock) override;

  // To be called when the log-on page comes.
  void TellWhatWaits();

 private:
  bool ReceiveMsg(uint32_t code, uint32_t param) override;

  std::vector<SString> waiting_;
};
