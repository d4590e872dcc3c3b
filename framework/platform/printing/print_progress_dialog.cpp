#include "framework/platform/printing/print_progress_dialog.h"

#include "framework/platform/application.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/menus/commands.h"
#include "framework/platform/printing/printer_port.h"
#include "framework/platform/texts.h"

namespace {

constexpr uint16_t kCmdStopPrinting = 62000;

}  // namespace

SPrintProgressDialog::SPrintProgressDialog(const SString& title, SPrinterPort& port) : port_(port) {
  modal_ = true;
  dialogFrame_ = kFrameCaption;
  dialogTitle_ = title;
  width_ = 240;
  height_ = 92;
}

SPrintProgressDialog::~SPrintProgressDialog() { Close(); }

void SPrintProgressDialog::OnCreated() {
  SGrayscaleDialog::OnCreated();
  const SRect area = GetClientRect().Inset(10, 10);
  const int32_t middle = (area.top + area.bottom) / 2;
  text_.SetBounds({area.left, area.top, area.right, middle});
  AddControl(&text_);

  constexpr SSize kButton{88, 26};
  cancel_.SetBounds(SRect(
      SPoint{(area.left + area.right - kButton.cx) / 2, (middle + area.bottom - kButton.cy) / 2},
      kButton));
  cancel_.SetLabel(text::kDialogCancel);
  cancel_.SetShortcutKey(kKeyEscape);
  cancel_.SetReceiver(this);
  AddControl(&cancel_);
}

void SPrintProgressDialog::SetPage(int16_t page) {
  text_.SetText(SString().FormatArgs(text::kPrintingPage, SString().Format("%hd", page)));
  PaintInvalid();
}

bool SPrintProgressDialog::ReceiveCtrlNotify(uint16_t, uint16_t code) {
  return code == kNotifyActivated && DoCommand(kCmdStopPrinting);
}

// The job closes the dialog when it finds that it was stopped.
bool SPrintProgressDialog::DoCommand(uint16_t command) {
  if (command != kCmdStopPrinting && command != kCmdCancel && command != kCmdClose) {
    return SGrayscaleDialog::DoCommand(command);
  }
  port_.Abort();
  return true;
}

void PumpPrintProgress() {
  if (TheApp()) TheApp()->RunOnce();
}
