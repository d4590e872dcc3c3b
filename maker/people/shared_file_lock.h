#pragma once

#include <cstdint>

#include "framework/foundation/file_spec.h"
#include "host/base/files.h"

class SUserStore;

// Keeps two computers from changing the same shared file at once.
//
// Whoever holds a small lock file open, beside the guarded one, has the lock; the others try again
// at growing intervals and finally ask the user. Only the network editions share their files: in
// all others a lock is had at once and nothing is opened.
//
// A second lock on the same file waits like one of another computer, also within this program.
class SSharedFileLock {
 public:
  enum class List { kClasses, kStudents, kSharedFiles, kTeachers };

  explicit SSharedFileLock(SUserStore& store);
  // Guards the file of that name in the folder. With an empty name the spec names the file itself.
  SSharedFileLock(SUserStore& store, const SFileSpec& folder, const SString& name);
  SSharedFileLock(const SSharedFileLock&) = delete;
  SSharedFileLock& operator=(const SSharedFileLock&) = delete;
  ~SSharedFileLock() { Release(); }

  // Has no effect while the lock is held.
  void SetTarget(const SFileSpec& folder, const SString& name);
  // The texts for one of the lists. Quiet: nothing is said when the user gives up waiting.
  void SetListTexts(List list, bool quiet = false);
  void SetTexts(const SString& wait, const SString& timeOutQuestion, const SString& failure);
  void SetWaitSeconds(int seconds) { waitSeconds_ = seconds; }
  // Asks with OK and Cancel, instead of an announcement, when the lock file can't be made.
  void SetAskOnFailure() { askOnFailure_ = true; }

  // With askRetry the user may wait again after a time-out.
  bool Acquire(bool askRetry = true);
  bool Release();
  // Whether this program has the lock, through whichever object.
  bool IsHeld() const;
  bool WasCancelled() const { return cancelled_; }

  // For the box that waits: StartWaiting once, then Poll in every idle step.
  enum class PollResult { kWaiting, kLocked, kTimedOut, kNoTarget };
  const SString& GetWaitText() const { return waitText_; }
  void StartWaiting();
  PollResult Poll();

  // For those who retry another shared file by themselves: waits, each time about twice as long.
  static void WaitBackOff(int* step);

 private:
  enum class TryResult { kLocked, kInUse, kNoTarget };
  TryResult TryOnce();
  TryResult TryQuickly();
  void ScheduleNextTry();

  SUserStore& store_;
  SString waitText_;
  SString timeOutQuestion_;
  SString failureText_;
  SString accessError_;
  SFileSpec lockFile_;
  host::File file_;
  int waitSeconds_ = -1;
  int step_ = 1;
  int64_t giveUpAt_ = 0;
  int64_t nextTryAt_ = 0;
  bool askOnFailure_ = false;
  bool cancelled_ = false;
};
