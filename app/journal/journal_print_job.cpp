#include "app/journal/journal_print_job.h"

bool SJournalPrintJob::Prepare(SPageLayout& layout) {
  layout.header.text = GetTitle();
  layout.header.alignment = HAlign::kCenter;
  layout.footer.dateFormat = kLongDate;
  layout.footer.showPageNumber = isNumbered_;
  layout.footer.alignment = HAlign::kCenter;
  layout.leftMargin = layout.rightMargin = layout.topMargin = layout.bottomMargin = 0.75;
  return !pages_.IsEmpty();
}

bool SJournalPrintJob::HasNextPage(int16_t page, SPageLayout&, SPrinterPort&) {
  return page <= pages_.GetCount();
}

bool SJournalPrintJob::PrintPage(int16_t page, SPrinterPort& port) {
  pages_.Draw(port, page, GetPageRect());
  return true;
}
