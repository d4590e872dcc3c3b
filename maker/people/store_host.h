// What the store of people needs of the program around it. Every operation has an answer for
// programs without a window, so each implements only what it cares about.
#pragma once

#include "framework/foundation/string.h"

class SSharedFileLock;

// The questions differ in their looks; their texts say what they are about.
enum class SStoreQuestion {
  kRetryDataFolder,     // Retry or Exit. After Exit the program has to end
  kRetryRemovableDisk,  // Retry or Cancel
  kRetryOptions,        // OK or Cancel, like all below
  kRetryLock,
  kNoLockFile,
  kCannotDelete,
};

// kCancelled: by the box's button. kClosed: the box went without an answer, as with its window.
enum class SLockWait { kLocked, kNoTarget, kTimedOut, kCancelled, kClosed };

class SStoreDialogs {
 public:
  virtual ~SStoreDialogs() = default;

  virtual void Announce(const SString&) {}
  // True for Retry and OK.
  virtual bool Ask(SStoreQuestion, const SString&) { return false; }

  // Whether WaitForLock can show something while it waits.
  virtual bool CanWait() const { return false; }
  // Shows the lock's wait text and calls its Poll until that answers something else than kWaiting.
  virtual SLockWait WaitForLock(SSharedFileLock&) { return SLockWait::kTimedOut; }
};

// Somebody's place in the store, by the names that are shown. What doesn't apply is empty.
struct SRosterPlace {
  SString teacher;
  SString className;
  SString firstName;
  SString lastName;
};

// Told after the store has changed, so that others who keep people can follow.
class SRosterEvents {
 public:
  virtual ~SRosterEvents() = default;

  virtual void OnStudentAdded(const SRosterPlace&) {}
  virtual void OnStudentDeleted(const SRosterPlace&) {}
  virtual void OnStudentRenamed(const SRosterPlace& /*old*/, const SRosterPlace& /*renamed*/) {}
  virtual void OnStudentMoved(const SRosterPlace& /*from*/, const SRosterPlace& /*to*/) {}
  virtual void OnClassAdded(const SRosterPlace&) {}
  virtual void OnClassDeleted(const SRosterPlace&) {}
  virtual void OnClassRenamed(const SRosterPlace& /*old*/, const SRosterPlace& /*renamed*/) {}
  virtual void OnClassMoved(const SRosterPlace& /*from*/, const SRosterPlace& /*to*/) {}
  virtual void OnTeacherRenamed(const SRosterPlace& /*old*/, const SRosterPlace& /*renamed*/) {}
};
