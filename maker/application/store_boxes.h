#pragma once

#include "maker/people/store_host.h"

// Shows what the store of people has to say: in message boxes, or in the plain one while the event
// loop doesn't run.
class SStoreBoxes : public SStoreDialogs {
 public:
  void Announce(const SString& text) override;
  bool Ask(SStoreQuestion question, const SString& text) override;
  bool CanWait() const override;
  SLockWait WaitForLock(SSharedFileLock& lock) override;
};
