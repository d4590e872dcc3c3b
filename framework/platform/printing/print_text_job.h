#pragma once

#include "framework/platform/drawing/flow_string.h"
#include "framework/platform/printing/print_job.h"

// Prints a text over as many pages as it takes.
class SPrintTextJob : public SPrintJob {
 public:
  explicit SPrintTextJob(const SString& text = SString(), HAlign alignment = HAlign::kLeft)
      : flow_(text), alignment_(alignment) {}

  void SetText(const SString& text) { flow_.SetText(text); }
  void SetAlignment(HAlign alignment) { alignment_ = alignment; }

  bool BeginDocument(SPageLayout& layout, SPrinterPort& port) override;
  bool HasNextPage(int16_t page, SPageLayout& layout, SPrinterPort& port) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 private:
  SFlowString flow_;
  HAlign alignment_;
  int16_t nextPage_ = 1;  // of the text
};
