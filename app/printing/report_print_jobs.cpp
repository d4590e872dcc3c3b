#include "app/printing/report_print_jobs.h"

#include "app/shell/texts.h"

SString GetPrintTitle(const SString& reportName) {
  return SString(text::kProgramName) + " - " + reportName;
}

SString GetPrintHeading(const SString& reportName, const SString& subject) {
  const SString heading = SString(text::kProgramName) + "\n" + reportName;
  return subject.IsEmpty() ? heading : heading + "\n" + subject;
}

void SetUpReportPage(SPageLayout& layout, const SString& heading) {
  layout.leftMargin = layout.rightMargin = 0.4;
  layout.topMargin = 1.5;
  layout.bottomMargin = 1.0;
  layout.header = {.text = heading, .alignment = HAlign::kCenter};
  layout.footer = {.showPageNumber = true, .alignment = HAlign::kCenter};
}

// --- One table

bool STeacherOptionsTableJob::Prepare(SPageLayout& layout) {
  SetUpReportPage(layout, heading_);
  return true;
}

// --- Several tables

bool STeacherOptionsMultiplePRTablesJob::Prepare(SPageLayout& layout) {
  SetUpReportPage(layout, SString());
  return !items_.empty();
}

bool STeacherOptionsMultiplePRTablesJob::BeginDocument(SPageLayout&, SPrinterPort&) {
  pages_.clear();
  for (const Item& item : items_) {
    SetTable(item.table);
    if (!Paginate()) return false;
    const auto count = static_cast<int16_t>(GetPageStarts().size());
    for (int16_t number = 1; number <= count; ++number) pages_.push_back({&item, number});
  }
  return true;
}

bool STeacherOptionsMultiplePRTablesJob::HasNextPage(int16_t page, SPageLayout&, SPrinterPort&) {
  return page <= std::ssize(pages_);
}

void STeacherOptionsMultiplePRTablesJob::DrawHeaderFooter(int16_t page, const SRect& header,
                                                          const SRect& footer, SPrinterPort& port,
                                                          SPageLayout& layout) {
  layout.header.text = pages_[page - 1].item->heading;
  SPrintTableJob::DrawHeaderFooter(pages_[page - 1].number, header, footer, port, layout);
}

bool STeacherOptionsMultiplePRTablesJob::PrintPage(int16_t page, SPrinterPort& port) {
  SetTable(pages_[page - 1].item->table);
  return Paginate() && SPrintTableJob::PrintPage(pages_[page - 1].number, port);
}
