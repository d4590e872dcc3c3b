// The printer, and where on the page a job may draw. Everything is in points: 1/72 inch from the
// top left corner of the paper.
#pragma once

#include <cstdint>

#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"
#include "host/desktop/printer.h"

// What stands in the line above or below the pages.
struct SHeaderFooterSpec {
  SString text;
  bool showName = false;  // of the program
  bool showPageNumber = false;
  uint32_t dateFormat = 0;  // bits of SDateFormat; 0: no date
  HAlign alignment = HAlign::kLeft;
  double distance = 0.5;  // from the edge of the paper, in inches
};

struct SPageLayout {
  SHeaderFooterSpec header;
  SHeaderFooterSpec footer;
  double leftMargin = 1.0;  // in inches, as all of them
  double rightMargin = 1.0;
  double topMargin = 1.0;
  double bottomMargin = 1.0;
  bool ignorePrintableArea = false;
};

// The pages that somebody wants, from 1 on.
struct SPrintRange {
  uint16_t firstPage = 1;
  uint16_t lastPage = 0xFFFF;
  uint16_t copies = 1;
};

// Until the user was asked, it stands for a sheet of Letter paper. The queue and the paper that he
// chooses are kept in the preferences, and offered again as long as that queue is there.
class SPrinter {
 public:
  SPrinter() = default;
  // For a sheet of another kind.
  explicit SPrinter(const host::Paper& paper) : queue_{.paper = paper} {}

  bool IsReady() const;
  bool IsLandscape() const { return landscape_; }
  void SetLandscape(bool landscape) { landscape_ = landscape; }

  // Ask the system for its queues, and then the user. False when he cancels; nothing has changed
  // then.
  bool ShowPrintSetup();
  bool ShowPrintDialog(SPrintRange& range);

  const host::PrintQueue& GetQueue() const { return queue_; }
  host::Paper GetPaper() const;  // as it is drawn on: upright or turned
  SRect GetPageRect() const;
  // How far each side of the sheet can't be printed on.
  SRect GetUnprintableMargins() const;

  // The bands above and below the pages' content, and the content between them. Without a layout:
  // no bands, and the whole page.
  SRect GetHeaderRect(const SPageLayout* layout) const;
  SRect GetFooterRect(const SPageLayout* layout) const;
  SRect GetContentRect(const SPageLayout* layout) const;

 private:
  struct Bands {
    int32_t left, right;              // edges of all three
    int32_t headerTop, headerBottom;  // from the top
    int32_t footerTop, footerBottom;  // from the top, too
  };
  Bands GetBands(const SPageLayout& layout) const;

  host::PrintQueue queue_;
  bool landscape_ = false;
};

// The one that jobs use when they aren't given another.
SPrinter& GetSharedPrinter();
