#include "framework/platform/printing/print_job.h"

#include "framework/platform/application.h"
#include "framework/platform/dialogs/message_box.h"
#include "framework/platform/printing/print_progress_dialog.h"
#include "framework/platform/texts.h"
#include "host/base/text.h"

namespace {

void TellOutcome(const host::Printer::Delivery& delivery) {
  if (!delivery.delivered) {
    ShowMessageBox(SString(text::kNotPrinted), nullptr, kBoxOk | kBoxStop);
  } else if (!delivery.file.empty()) {
    ShowMessageBox(SString(text::kPrintSavedAsFile), host::FromUtf8(delivery.file).c_str(),
                   kBoxOk | kBoxInformation);
  }
}

void TellNoSuchPage(uint16_t page) {
  ShowMessageBox(SString().FormatArgs(text::kDocumentEndsBefore, std::to_string(page)), nullptr,
                 kBoxOk | kBoxExclamation);
}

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
    ShowMessageBox(SString(text::kPrinterNotReady), nullptr, kBoxOk | kBoxInformation);
    return;
  }
  range_ = proposed_;
  if (!GetPrinter().ShowPrintDialog(range_)) return;
  BeginJob();

  SPrintProgressDialog progress(title_, port);
  progress.Show();
  CopyResult result = port.Open() ? CopyResult::kPrinted : CopyResult::kFailed;
  for (int copy = 0; copy < range_.copies && result == CopyResult::kPrinted; ++copy) {
    result = PrintCopy(port, progress);
  }
  if (result != CopyResult::kPrinted) port.Abort();
  const host::Printer::Delivery delivery = port.Close();
  progress.Close();
  if (result == CopyResult::kNoSuchPage) {
    TellNoSuchPage(range_.firstPage);
  } else if (result != CopyResult::kCancelled) {
    TellOutcome(delivery);
  }
}

SPrintJob::CopyResult SPrintJob::PrintCopy(SPrinterPort& port, SPrintProgressDialog& progress) {
  for (int32_t page = range_.firstPage; page <= range_.lastPage; ++page) {
    PumpPrintProgress();
    if (!port.IsOpen()) return CopyResult::kCancelled;
    const auto number = static_cast<int16_t>(page);
    const bool first = page == range_.firstPage;
    if (!first && !HasNextPage(number, *layout_, port)) break;
    if (!port.StartPage() || (first && !BeginDocument(*layout_, port))) return CopyResult::kFailed;

    // Only now does the job know its pages; one with a flowing text only when it gets there.
    const bool mayBeMissing = first && page > 1;
    if (mayBeMissing && !HasNextPage(number, *layout_, port)) return CopyResult::kNoSuchPage;
    progress.SetPage(number);
    port.SetFont(fontId_);
    DrawHeaderFooter(number, GetPrinter().GetHeaderRect(layout_),
                     GetPrinter().GetFooterRect(layout_), port, *layout_);
    if (!PrintPage(number, port)) {
      return mayBeMissing ? CopyResult::kNoSuchPage : CopyResult::kFailed;
    }
    if (!port.EndPage()) return CopyResult::kFailed;
  }
  PumpPrintProgress();
  return port.IsOpen() ? CopyResult::kPrinted : CopyResult::kCancelled;
}

void SPrintJob::DrawHeaderFooter(int16_t page, const SRect& header, const SRect& footer,
                                 SPrinterPort& port, SPageLayout& layout) {
  const auto draw = [&](const SHeaderFooterSpec& spec, const SRect& rect, uint16_t format) {
    const SString name = spec.showName && TheApp() ? TheApp()->GetName() : SString();
    const SString line = ComposeHeaderLine(spec.text, name, spec.showPageNumber ? page : 0,
                                           spec.dateFormat, printDate_);
    format |= HorizontalFormat(spec.alignment);
    if (!line.IsEmpty()) port.DrawTextInRect(line.view(), rect, format);
  };
  draw(layout.header, header, kTextWordBreak);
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
