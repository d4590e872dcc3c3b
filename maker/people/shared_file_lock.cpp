#include "maker/people/shared_file_lock.h"

#include <algorithm>
#include <vector>

#include "framework/foundation/file_type.h"
#include "framework/foundation/random.h"
#include "host/base/clock.h"
#include "host/base/text.h"
#include "maker/people/texts.h"
#include "maker/people/user_store.h"

namespace {

constexpr int kLockEnding = 3;
constexpr int kDefaultWaitSeconds = 20;

// The lock files that this program has open.
std::vector<SFileSpec> heldLocks;

struct ListTexts {
  STextId wait;
  STextId failure;
  STextId retry;
};
// Indexed by SSharedFileLock::List.
constexpr ListTexts kListTexts[] = {
    {text::kWaitForClasses, text::kNoAccessToClasses, text::kRetryReadingClasses},
    {text::kWaitForStudents, text::kNoAccessToStudents, text::kRetryReadingStudents},
    {text::kWaitForFiles, text::kNoAccessToSharedFiles, text::kRetryReadingFiles},
    {text::kWaitForTeachers, text::kNoAccessToTeachers, text::kRetryReadingTeachers}};

int RandomPause(int step) { return RandomInRange(step * 100, step * 200); }

}  // namespace

SSharedFileLock::SSharedFileLock(SUserStore& store)
    : store_(store),
      waitText_(text::kWaitForSharedInformation),
      failureText_(text::kOperationFailed) {}

SSharedFileLock::SSharedFileLock(SUserStore& store, const SFileSpec& folder, const SString& name)
    : SSharedFileLock(store) {
  SetTarget(folder, name);
}

void SSharedFileLock::SetTarget(const SFileSpec& folder, const SString& name) {
  if (!store_.GetSettings().IsShared() || file_.IsOpen()) return;
  SString guarded = name;
  lockFile_ = folder;
  if (guarded.IsEmpty() && !folder.IsFolder()) {
    guarded = folder.GetName();
    lockFile_.SetToParent();
  }
  if (!lockFile_.IsFolder()) {
    lockFile_.Clear();
    return;
  }
  accessError_.FormatArgs(text::kNoAccessToFileIn, host::FromUtf8(lockFile_.GetPath().view()));
  timeOutQuestion_.Format(text::kFileLockedAskRetry, guarded);
  if (guarded.GetLength() > kLockEnding) {
    guarded.DeleteRight(kLockEnding);
    guarded += "lok";
  }
  lockFile_.SetChild(guarded);
}

void SSharedFileLock::SetListTexts(List list, bool quiet) {
  const ListTexts& ids = kListTexts[static_cast<int>(list)];
  const SString failure = ids.failure;
  SetTexts(ids.wait, failure + SString(ids.retry), quiet ? SString() : failure);
}

void SSharedFileLock::SetTexts(const SString& wait, const SString& timeOutQuestion,
                               const SString& failure) {
  waitText_ = wait;
  timeOutQuestion_ = timeOutQuestion;
  failureText_ = failure;
}

bool SSharedFileLock::Acquire(bool askRetry) {
  // Who only looks can't make a lock file, nor need one: lists are replaced whole.
  if (!store_.GetSettings().IsShared() || SFileSpec::IsLookOnly()) return true;
  if (!lockFile_.IsValid()) return false;
  SStoreDialogs& dialogs = store_.GetDialogs();
  lockFile_.Refresh();
  if (!lockFile_.Exists() && !lockFile_.Create(GetFileType(FourCode("LOCK")))) {
    if (askOnFailure_) {
      cancelled_ = !dialogs.Ask(SStoreQuestion::kNoLockFile, accessError_);
    } else {
      dialogs.Announce(accessError_);
    }
    return false;
  }

  const TryResult quick = TryQuickly();
  if (quick != TryResult::kInUse || !dialogs.CanWait()) return quick == TryResult::kLocked;
  for (;;) {
    switch (dialogs.WaitForLock(*this)) {
      case SLockWait::kLocked:
        return true;
      case SLockWait::kNoTarget:
      case SLockWait::kClosed:
        return false;
      case SLockWait::kTimedOut:
        if (!askRetry || !dialogs.Ask(SStoreQuestion::kRetryLock, timeOutQuestion_)) return false;
        break;
      case SLockWait::kCancelled:
        if (!failureText_.IsEmpty()) dialogs.Announce(failureText_);
        return false;
    }
  }
}

bool SSharedFileLock::Release() {
  if (!file_.IsOpen()) return false;
  file_.Close();
  const auto held = std::find(heldLocks.begin(), heldLocks.end(), lockFile_);
  if (held != heldLocks.end()) heldLocks.erase(held);
  return true;
}

bool SSharedFileLock::IsHeld() const {
  return lockFile_.IsValid() &&
         std::find(heldLocks.begin(), heldLocks.end(), lockFile_) != heldLocks.end();
}

SSharedFileLock::TryResult SSharedFileLock::TryOnce() {
  if (file_.IsOpen()) return TryResult::kInUse;
  const host::FileError error = file_.Open(lockFile_.GetPath(), host::File::Mode::kWrite);
  if (error == host::FileError::kNotFound) return TryResult::kNoTarget;
  if (error != host::FileError::kNone) return TryResult::kInUse;
  heldLocks.push_back(lockFile_);
  return TryResult::kLocked;
}

// Some attempts that hold up the program: for 3 to 6 seconds while there are windows that could
// tell the user about a longer wait, otherwise for as long as the lock may take.
SSharedFileLock::TryResult SSharedFileLock::TryQuickly() {
  constexpr int kLongestStep = 32;
  const bool canWait = store_.GetDialogs().CanWait();
  const int seconds = waitSeconds_ < 1 ? kDefaultWaitSeconds : waitSeconds_;
  const int limit = canWait ? kLongestStep : 3 * seconds;
  TryResult result = TryResult::kInUse;
  int step = 1;
  for (int before = 0; result == TryResult::kInUse && before + step < limit;) {
    result = TryOnce();
    if (result != TryResult::kInUse) break;
    WaitBackOff(&step);
    if (!canWait && step == kLongestStep) {
      before += kLongestStep;
      step = 1;
    }
  }
  return result;
}

void SSharedFileLock::WaitBackOff(int* step) {
  host::Wait(RandomPause(*step));
  *step *= 2;
}

void SSharedFileLock::StartWaiting() {
  giveUpAt_ = host::Now() + 1000 * (waitSeconds_ < 0 ? kDefaultWaitSeconds : waitSeconds_);
  ScheduleNextTry();
}

void SSharedFileLock::ScheduleNextTry() {
  constexpr int kLongestStep = 64;
  nextTryAt_ = host::Now() + RandomPause(step_);
  if (step_ < kLongestStep) step_ *= 2;
}

SSharedFileLock::PollResult SSharedFileLock::Poll() {
  if (host::Now() >= giveUpAt_) return PollResult::kTimedOut;
  if (host::Now() <= nextTryAt_) return PollResult::kWaiting;
  switch (TryOnce()) {
    case TryResult::kLocked:
      return PollResult::kLocked;
    case TryResult::kNoTarget:
      return PollResult::kNoTarget;
    case TryResult::kInUse:
      break;
  }
  ScheduleNextTry();
  return PollResult::kWaiting;
}
