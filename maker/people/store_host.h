// What the store of people needs of the program around it. Every operation has an answer for
// programs without a window, so each implements only what it cares about.
#pragma once

#include "framework/foundation/string.h"
#include "maker/people/login_name.h"

class SSharedFileLock;

// The questions differ in their looks; their texts say what they are about.
enum class SStoreQuestion {
  kRetryDataFolder,  // Retry or Exit. After Exit the program has to end
  kRetryOptions,     // OK or Cancel, like all below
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

// For those who keep something under people's places, as the database does with results. Each
// answers true once it has followed, and that is safe on the disk.
//
// A change may be cut off anywhere (see roster_change.h), so each has to bear being told again,
// also after it got only half through; and a renaming or move is taken back by telling the opposite
// one. Somebody who isn't listed any more is also told as renamed, before another one gets the
// place that he had, and when it is free again.
class SRosterEvents {
 public:
  using Place = const SRosterPlace&;
  virtual ~SRosterEvents() = default;

  virtual bool OnStudentAdded(Place) { return true; }
  virtual bool OnStudentDeleted(Place) { return true; }
  virtual bool OnStudentRenamed(Place /*old*/, Place /*renamed*/) { return true; }
  virtual bool OnStudentMoved(Place /*from*/, Place /*to*/) { return true; }
  virtual bool OnClassAdded(Place) { return true; }
  virtual bool OnClassDeleted(Place, const SLoginList& /*students*/) { return true; }
  virtual bool OnClassRenamed(Place /*old*/, Place /*renamed*/) { return true; }
  virtual bool OnClassMoved(Place /*from*/, Place /*to*/) { return true; }
  virtual bool OnTeacherDeleted(Place) { return true; }
  virtual bool OnTeacherRenamed(Place /*old*/, Place /*renamed*/) { return true; }
};
