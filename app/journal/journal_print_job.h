#pragma once

#include "app/journal/text/journal_pages.h"
#include "framework/platform/printing/print_job.h"

// Prints a document. Who wants a single page of it finds its number in the print dialog.
class SJournalPrintJob : public SPrintJob {
 public:
  static constexpr int kAllPages = 0;

  // The title stands above each page. The pages must outlive the job.
  SJournalPrintJob(const SJournalPages& pages, const SString& title, int page = kAllPages)
      : SPrintJob(title), pages_(pages), isNumbered_(page == kAllPages) {
    if (page != kAllPages) ProposePages(static_cast<uint16_t>(page), static_cast<uint16_t>(page));
  }

  bool Prepare(SPageLayout& layout) override;
  bool HasNextPage(int16_t page, SPageLayout& layout, SPrinterPort& port) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 private:
  const SJournalPages& pages_;
  const bool isNumbered_;
};
