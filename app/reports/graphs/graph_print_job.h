#pragma once

#include "app/reports/graphs/graph_data.h"
#include "framework/platform/printing/print_job.h"

// A graph on one page, as large as it is.
class SGraphPrintJob : public SPrintJob {
 public:
  SGraphPrintJob(const SString& title, const SGraphData& data) : SPrintJob(title), data_(data) {}

  bool Prepare(SPageLayout& layout) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 private:
  const SGraphData& data_;
};
