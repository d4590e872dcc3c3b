#pragma once

#include "framework/platform/native/native_controls.h"
#include "framework/platform/windows/dialog.h"

class SPrinterPort;

// Says which page is being printed, and lets the user cancel that.
class SPrintProgressDialog : public SGrayscaleDialog {
 public:
  SPrintProgressDialog(const SString& title, SPrinterPort& port);
  ~SPrintProgressDialog() override;

  void SetPage(int16_t page);  // shown at once

  void OnCreated() override;
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override;
  bool DoCommand(uint16_t command) override;

 private:
  SPrinterPort& port_;
  SNativeStaticText text_;
  SNativeButton cancel_;
};

// Lets the dialog answer: one pass of the event loop.
void PumpPrintProgress();
