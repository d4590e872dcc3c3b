// Reports on paper: under a heading of several lines, centred, and with the number of the page at
// the foot.
#pragma once

#include <vector>

#include "framework/platform/printing/print_table_job.h"

// In points. A table of this width lies whole on A4 and on Letter.
inline constexpr int32_t kWidestPrintedTable = 535;

// "Tapwise 3 - Lesson Report": the name of the document.
SString GetPrintTitle(const SString& reportName);
// What stands above each page: the program, the report, and then what it is about, if anything.
SString GetPrintHeading(const SString& reportName, const SString& subject = SString());
// The margins of a report, its heading, and the number of the page.
void SetUpReportPage(SPageLayout& layout, const SString& heading);

// A table over as many pages as it needs. All that is given stays with the caller.
class STeacherOptionsTableJob : public SPrintTableJob {
 public:
  STeacherOptionsTableJob(const SString& title, ICtrlTable& table, const SString& heading)
      : SPrintTableJob(title, &table), heading_(heading) {}

  bool Prepare(SPageLayout& layout) override;

 private:
  const SString heading_;
};

// Several tables, each on pages of its own that are numbered from 1.
class STeacherOptionsMultiplePRTablesJob : public SPrintTableJob {
 public:
  struct Item {
    SString heading;
    ICtrlTable* table;
  };
  STeacherOptionsMultiplePRTablesJob(const SString& title, std::vector<Item> items)
      : SPrintTableJob(title, nullptr), items_(std::move(items)) {}

  bool Prepare(SPageLayout& layout) override;  // false without tables
  bool BeginDocument(SPageLayout& layout, SPrinterPort& port) override;
  bool HasNextPage(int16_t page, SPageLayout& layout, SPrinterPort& port) override;
  void DrawHeaderFooter(int16_t page, const SRect& header, const SRect& footer, SPrinterPort& port,
                        SPageLayout& layout) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 private:
  struct Page {
    const Item* item;
    int16_t number;  // within the table
  };
  const std::vector<Item> items_;
  std::vector<Page> pages_;
};
