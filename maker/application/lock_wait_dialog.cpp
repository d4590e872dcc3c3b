#include "maker/application/lock_wait_dialog.h"

#include "framework/controls/boxes/message_box_screens.h"
#include "framework/platform/application.h"
#include "maker/people/shared_file_lock.h"

namespace {

class SLockWaitDialog : public SMsgBoxDialog {
 public:
  explicit SLockWaitDialog(SSharedFileLock& lock) : lock_(lock) {
    lock_.StartWaiting();
    Setup(lock_.GetWaitText(), MsgBtnCancel, kInformationIcon);
  }

  SLockWait GetResult() const { return result_; }

  void Idle() override {
    switch (lock_.Poll()) {
      case SSharedFileLock::PollResult::kWaiting:
        break;
      case SSharedFileLock::PollResult::kLocked:
        End(SLockWait::kLocked);
        break;
      case SSharedFileLock::PollResult::kTimedOut:
        End(SLockWait::kTimedOut);
        break;
      case SSharedFileLock::PollResult::kNoTarget:
        End(SLockWait::kNoTarget);
        break;
    }
    SMsgBoxDialog::Idle();
  }

 private:
  void End(SLockWait result) {
    result_ = result;
    EndModal(0);
  }

  SSharedFileLock& lock_;
  SLockWait result_ = SLockWait::kClosed;
};

}  // namespace

SLockWait ShowLockWaitScreen(SSharedFileLock& lock) {
  TheApp()->BeginBusyCursor();
  SLockWaitDialog dialog(lock);
  const bool cancelled = dialog.DoModal() == kMsgCancel;
  TheApp()->EndBusyCursor();
  return cancelled ? SLockWait::kCancelled : dialog.GetResult();
}
