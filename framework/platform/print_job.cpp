#include "framework/platform/print_job.h"

#include "framework/platform/application.h"
#include "framework/platform/message_box.h"
#include "framework/platform/print_progress_dialog.h"

namespace {

constexpr int kNoPrinterText = 4210;
constexpr int kNotPrintedText = 4211;
constexpr int kSavedAsFileText = 4212;

}  // namespace

SPrintJob::SPrintJob(const SString& title, SPageLayout* layout, SPrinter* printer)
    : title_(title), layout_(layout ? layout : &ownLayout_), printer_(printer) {}

SPrintJob::~SPrintJob() = default;

SRect SPrintJob::GetPageRect() const { return GetPrinter().GetContentRect(layout_); }

void SPrintJob::Print() {
  if (!Prepare(*layout_)) return;
  printDate_.SetToNow();
  SPrinterPort port(GetPrinter(), title_);
  if (!port.IsUsable()) {
    ShowMessageBox(SString::FromTable(kNoPrinterText), nullptr, kBoxOk | kBoxInformation);
    return;
  }
  range_ = SPrintRange();
  if (!GetPrinter().ShowPrintDialog(range_)) return;
  BeginJob();

  SPrintProgressDialog progress(title_, port);
  progress.Show();
  if (port.Open()) {
    for (int copy = 0; copy < range_.copies && PrintCopy(port, progress); ++copy) {
    }
  } else {
    progress.Close();
    ShowMessageBox(SString::FromTable(kNotPrintedText), nullptr, kBoxOk | kBoxStop);
    return;
  }
  const bool wasCancelled = !port.IsOpen();
  const host::Printer::Delivery delivery = port.Close();
  progress.Close();
  if (wasCancelled) return;
  if (!delivery.delivered) {
    ShowMessageBox(SString::FromTable(kNotPrintedText), nullptr, kBoxOk | kBoxStop);
  } else if (!delivery.file.empty()) {
    ShowMessageBox(SString::FromTable(kSavedAsFileText), delivery.file.c_str(),
                   kBoxOk | kBoxInformation);
  }
}

// False when no further copy can be printed.
bool SPrintJob::PrintCopy(SPrinterPort& port, SPrintProgressDialog& progress) {
  for (int32_t page = range_.firstPage; page <= range_.lastPage && port.IsOpen(); ++page) {
    PumpPrintProgress();
    const auto number = static_cast<int16_t>(page);
    const bool first = page == range_.firstPage;
    if (!first && !HasNextPage(number, *layout_, port)) break;
    if (!port.StartPage()) return false;
    if (first && !BeginDocument(*layout_, port)) {
      port.EndPage();
      return false;
    }
    progress.SetPage(number);
    port.SetFont(fontId_);
    DrawHeaderFooter(number, GetPrinter().GetHeaderRect(layout_),
                     GetPrinter().GetFooterRect(layout_), port, *layout_);
    const bool printed = PrintPage(number, port);
    if (!port.EndPage() || !printed) break;
  }
  PumpPrintProgress();
  return port.IsOpen();
}

void SPrintJob::DrawHeaderFooter(int16_t page, const SRect& header, const SRect& footer,
                                 SPrinterPort& port, SPageLayout& layout) {
  const auto draw = [&](const SHeaderFooterSpec& spec, const SRect& rect, uint16_t format) {
    const SString name = spec.showName && TheApp() ? TheApp()->GetName() : SString();
    const SString line = ComposeHeaderLine(spec.text, name, spec.showPageNumber ? page : 0,
                                           spec.dateFormat, printDate_);
    if (spec.alignment == 1) format |= kTextCenter;
    if (spec.alignment == 2) format |= kTextRight;
    if (!line.IsEmpty()) port.DrawTextInRect(line.view(), rect, format);
  };
  draw(layout.header, header, 0);
  const bool hasLines = layout.footer.text.Find('\n') >= 0;  // they hang below the page
  draw(layout.footer, footer, hasLines ? 0 : kTextBottom | kTextSingleLine);
}

SString ComposeHeaderLine(const SString& text, const char* name, int16_t page, uint32_t dateFormat,
                          const SDateRec& date) {
  SString line = text;
  if (name && *name) line += SString("  ") + name;
  if (dateFormat != 0) line += "  " + date.Format(dateFormat);
  if (page > 0) line += SString().Format("  Page %hd", page);
  return line;
}
