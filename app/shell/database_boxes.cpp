#include "app/shell/database_boxes.h"

#include "framework/controls/boxes/message_boxes.h"
#include "framework/media/screens/screen_window.h"
#include "framework/media/sound/sound_interface.h"
#include "framework/platform/application.h"
#include "framework/platform/dialogs/message_box.h"
#include "framework/platform/events/idler.h"
#include "maker/application/texts.h"

namespace {

constexpr uint16_t kRetry = 5;

SMsgBtnList ButtonsOf(SDatabaseQuestion question) {
  const SMsgBtn retry(text::kRetryButton, kRetry);
  switch (question) {
    case SDatabaseQuestion::kRetryOpen:
      return retry + SMsgDefaultBtn(MsgBtnCancel);
    case SDatabaseQuestion::kRetryReopen:
      return SMsgDefaultBtn(retry) + SMsgBtn(text::kExitChoice, kMsgCancel);
    case SDatabaseQuestion::kRetryLock:
      return SMsgDefaultBtn(retry) + MsgBtnCancel;
    case SDatabaseQuestion::kOptimize:
      break;
  }
  return MsgBtnsYesNoDefNo;
}

}  // namespace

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

void SDatabaseBoxes::BeginBusy() { TheApp()->BeginBusyCursor(); }
void SDatabaseBoxes::EndBusy() { TheApp()->EndBusyCursor(); }

void SDatabaseBoxes::RunIdleStep() {
  SoundService();
  RunIdlers();
}

void SDatabaseBoxes::RedrawScreen() {
  if (SScreenWindow* window = TheApp()->GetMainScreen()) window->DrawAll();
}
