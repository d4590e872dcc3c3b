#include "maker/application/store_boxes.h"

#include "framework/controls/boxes/message_boxes.h"
#include "framework/platform/application.h"
#include "framework/platform/dialogs/message_box.h"
#include "framework/platform/events/msg.h"
#include "maker/application/lock_wait_dialog.h"
#include "maker/application/texts.h"

namespace {

constexpr uint16_t kExit = 21;
constexpr uint16_t kRetry = 5;

uint16_t ShowQuestion(SStoreQuestion question, const SString& text) {
  const SMsgDefaultBtn retry(SMsgBtn(text::kRetryButton, kRetry));
  switch (question) {
    case SStoreQuestion::kRetryDataFolder:
      return MessageBoxText(text, SMsgBtn(text::kExitChoice, kExit) + retry + MsgBtnStdLook,
                            kInformationIcon);
    case SStoreQuestion::kRetryOptions:
      return MessageBoxText(text, MsgBtnsOKCancelDefOK, kInformationIcon);
    case SStoreQuestion::kRetryLock:
      return MessageBoxText(text, MsgBtnsOKCancelDefOK, kStopIcon);
    case SStoreQuestion::kNoLockFile:
    case SStoreQuestion::kCannotDelete:
      break;
  }
  return MessageBoxText(text, MsgBtnsOKCancelDefOK);
}

bool IsLoopRunning() { return TheApp() && TheApp()->IsRunning(); }

}  // namespace

void SStoreBoxes::Announce(const SString& text) {
  if (isPageThere_) return void(AnnounceMessage(text));
  waiting_.push_back(text);
}

void SStoreBoxes::TellWhatWaits() {
  if (!isPageThere_) PostMsg(std::make_unique<SCodeMsg>(this, 0, 0));
}

bool SStoreBoxes::ReceiveMsg(uint32_t, uint32_t) {
  isPageThere_ = true;
  for (const SString& text : std::exchange(waiting_, {})) AnnounceMessage(text);
  return true;
}

// After "Exit" the program ends: without its data it can't go on.
bool SStoreBoxes::Ask(SStoreQuestion question, const SString& text) {
  const bool retries = question == SStoreQuestion::kRetryDataFolder;
  if (!IsLoopRunning()) {
    // At the session's end there is no answer, and that must not mean to try again.
    const BoxAnswer answer =
        ShowMessageBox(text, nullptr, retries ? kBoxRetryCancel : kBoxOkCancel);
    return answer == BoxAnswer::kRetry || answer == BoxAnswer::kOk;
  }
  const uint16_t yes = retries ? kRetry : uint16_t{kMsgOk};
  const bool goesOn = ShowQuestion(question, text) == yes;
  if (!goesOn && retries) TheApp()->Stop();
  return goesOn;
}

bool SStoreBoxes::CanWait() const { return IsLoopRunning(); }

SLockWait SStoreBoxes::WaitForLock(SSharedFileLock& lock) { return ShowLockWaitScreen(lock); }
