#pragma once

#include "framework/platform/native/native_controls.h"
#include "framework/platform/windows/dialog.h"

// Tells how far a long piece of work has come: a line of text above a bar. It is there from its
// construction to its end, and shows every change at once. Keys and clicks that come meanwhile do
// nothing, neither here nor to what shows behind it.
class SStatusWindow : public SGrayscaleDialog {
 public:
  SStatusWindow(const SString& message, uint32_t maximum);
  ~SStatusWindow() override;

  void SetMessage(const SString& message);
  void SetProgress(uint32_t value);

  void OnCreated() override;

 private:
  void ShowChange();

  SNativeStaticText text_;
  SNativeProgressBar bar_;
};
