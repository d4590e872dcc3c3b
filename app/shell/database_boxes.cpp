#include "app/shell/database_boxes.h"

#include <algorithm>

#include "app/shell/status_window.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/media/screens/screen_window.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/application.h"
#include "framework/platform/dialogs/message_box.h"
#include "framework/platform/events/idler.h"
#include "host/base/clock.h"
#include "maker/application/texts.h"

namespace {

constexpr uint16_t kRetry = 5;
constexpr uint32_t kWhole = 1000;  // the steps of a bar

SMsgBtnList ButtonsOf(SDatabaseQuestion question) {
  const SMsgBtn retry(text::kRetryButton, kRetry);
  switch (question) {
    case SDatabaseQuestion::kRetryOpen:
      return retry + SMsgDefaultBtn(MsgBtnCancel);
    case SDatabaseQuestion::kRetryStart:
    case SDatabaseQuestion::kRetryLock:
      return SMsgDefaultBtn(retry) + MsgBtnCancel;
    case SDatabaseQuestion::kRetryReopen:
      return SMsgDefaultBtn(retry) + SMsgBtn(text::kExitChoice, kMsgCancel);
    case SDatabaseQuestion::kOptimize:
      break;
  }
  return MsgBtnsYesNoDefNo;
}

}  // namespace

SDatabaseBoxes::SDatabaseBoxes() = default;
SDatabaseBoxes::~SDatabaseBoxes() = default;

bool SDatabaseBoxes::Ask(SDatabaseQuestion question, const SString& text) {
  if (!TheApp()->IsRunning()) {
    return ShowMessageBox(text, nullptr, kBoxRetryCancel | kBoxStop) == BoxAnswer::kRetry;
  }
  const uint16_t answer =
      MessageBoxText(text, ButtonsOf(question),
                     question == SDatabaseQuestion::kOptimize ? kQuestionIcon : kStopIcon);
  const bool goesOn = answer == kRetry || answer == kMsgYes;
  if (!goesOn && question == SDatabaseQuestion::kRetryReopen) TheApp()->Stop();
  return goesOn;
}

void SDatabaseBoxes::Announce(const SString& text) {
  TheApp()->IsRunning() ? void(MessageBoxOK(text))
                        : void(ShowMessageBox(text, nullptr, kBoxOk | kBoxInformation));
}

void SDatabaseBoxes::BeginBusy() {
  constexpr int64_t kPatience = 1000;
  if (busy_++ == 0) nextLook_ = host::Now() + kPatience;
  TheApp()->BeginBusyCursor();
}

void SDatabaseBoxes::EndBusy() {
  TheApp()->EndBusyCursor();
  if (--busy_ == 0) status_.reset();
}

void SDatabaseBoxes::ShowProgress(const SString& work, size_t done, size_t all) {
  constexpr int64_t kInterval = 100;
  if (busy_ == 0 || !TheApp()->IsRunning() || host::Now() < nextLook_) return;
  if (!status_) status_ = std::make_unique<SStatusWindow>(work, kWhole);
  status_->SetMessage(work);
  status_->SetProgress(static_cast<uint32_t>(done * kWhole / std::max<size_t>(all, 1)));
  nextLook_ = host::Now() + kInterval;
}

void SDatabaseBoxes::RunIdleStep() {
  SoundService();
  RunIdlers();
}

void SDatabaseBoxes::RedrawScreen() {
  if (SScreenWindow* window = TheApp()->GetMainScreen()) window->DrawAll();
}
