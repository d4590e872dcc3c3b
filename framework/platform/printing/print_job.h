#pragma once

#include <cstdint>
#include <memory>

#include "framework/foundation/date_time.h"
#include "framework/foundation/string.h"
#include "framework/platform/printing/printer.h"
#include "framework/platform/printing/printer_port.h"

class SPrintProgressDialog;

// Something to print. A job says how many pages there are and draws each of them; this class asks
// the user for printer, pages and copies, shows how far it is, and puts a line above and below each
// page.
//
//   SReportJob(report).Print();
class SPrintJob {
 public:
  // Without a layout or printer of its own it takes the usual ones. What is given must outlive it.
  explicit SPrintJob(const SString& title = SString(), SPageLayout* layout = nullptr,
                     SPrinter* printer = nullptr);
  virtual ~SPrintJob();
  SPrintJob(const SPrintJob&) = delete;
  SPrintJob& operator=(const SPrintJob&) = delete;

  void Print();

  const SString& GetTitle() const { return title_; }
  SPageLayout& GetLayout() { return *layout_; }
  SPrinter& GetPrinter() const { return printer_ ? *printer_ : GetSharedPrinter(); }
  SRect GetPageRect() const;  // between the header and the footer

  // The pages that the print dialog proposes; otherwise it is all of them.
  void ProposePages(uint16_t first, uint16_t last) { proposed_ = {first, last}; }

  // In which each page starts; kSystemFont is the plain one.
  void SetFont(uint16_t fontId) { fontId_ = fontId; }

  // --- The steps of a job, in their order. Every job has a page 1; later ones as long as
  // `HasNextPage` says so. The user may begin at any page, also at one that isn't there. When
  // `BeginDocument` or `PrintPage` answer false, he is told so, and nothing goes to the printer.
  virtual bool Prepare(SPageLayout&) { return true; }
  virtual void BeginJob() {}
  virtual bool BeginDocument(SPageLayout&, SPrinterPort&) { return true; }  // for each copy
  virtual bool HasNextPage(int16_t /*page*/, SPageLayout&, SPrinterPort&) { return false; }
  virtual void DrawHeaderFooter(int16_t page, const SRect& header, const SRect& footer,
                                SPrinterPort& port, SPageLayout& layout);
  virtual bool PrintPage(int16_t /*page*/, SPrinterPort&) { return false; }

 protected:
  SString title_;

 private:
  enum class CopyResult { kPrinted, kCancelled, kNoSuchPage, kFailed };
  CopyResult PrintCopy(SPrinterPort& port, SPrintProgressDialog& progress);

  SPageLayout ownLayout_;
  SPageLayout* layout_;
  SPrinter* printer_;
  SPrintRange proposed_, range_;
  SDateRec printDate_;
  uint16_t fontId_ = kSystemFont;
};

// One line of a header or footer: the text, and what is asked for behind it. Page 0 and date format
// 0 are left out.
SString ComposeHeaderLine(const SString& text, const char* name, int16_t page, uint32_t dateFormat,
                          const SDateRec& date);
