#include "framework/platform/printing/print_text_job.h"

bool SPrintTextJob::BeginDocument(SPageLayout&, SPrinterPort&) {
  flow_.Restart();
  nextPage_ = 1;
  return !flow_.IsDone();
}

bool SPrintTextJob::HasNextPage(int16_t, SPageLayout&, SPrinterPort&) { return !flow_.IsDone(); }

bool SPrintTextJob::PrintPage(int16_t page, SPrinterPort& port) {
  // The user may have asked for a later page: what comes before it is only passed over.
  while (nextPage_ < page && flow_.SkipNext(GetPageRect(), port)) ++nextPage_;
  if (flow_.IsDone()) return false;
  flow_.DrawNext(GetPageRect(), alignment_, port);
  nextPage_ = static_cast<int16_t>(page + 1);
  return true;
}
