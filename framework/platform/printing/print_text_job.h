#pragma once

#include "framework/platform/drawing/flow_string.h"
#include "framework/platform/printing/print_job.h"

// Prints a text over as many pages as it takes.
class SPrintTextJob : public SPrintJob {
 public:
  explicit SPrintTextJob(const SString& text = SString(), int32_t alignment = 0)
      : flow_(text), alignment_(alignment) {}

  void SetText(const SString& text) { flow_.SetText(text); }
  void SetAlignment(int32_t alignment) { alignment_ = alignment; }  // 1 right, 2 centred, else left

  bool BeginDocument(SPageLayout& layout, SPrinterPort& port) override;
  bool HasNextPage(int16_t page, SPageLayout& layout, SPrinterPort& port) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 private:
  SFlowString flow_;
  int32_t alignment_;
  int16_t nextPage_ = 1;  // of the text
};
