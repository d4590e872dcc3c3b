#pragma once

#include <vector>

#include "framework/controls/behaviour/ctrl_table.h"
#include "framework/platform/printing/print_job.h"

// Prints a table over as many pages as it needs: first down the rows of the columns that fit, then
// the same for the next columns. Header row and header column stand on every page.
class SPrintTableJob : public SPrintJob {
 public:
  // The table belongs to the caller; null prints nothing. Without a range it is printed whole.
  explicit SPrintTableJob(ICtrlTable* table = nullptr, const STableRange* range = nullptr,
                          SPrinter* printer = nullptr)
      : SPrintTableJob(SString(), table, range, printer) {}
  SPrintTableJob(const SString& title, ICtrlTable* table, const STableRange* range = nullptr,
                 SPrinter* printer = nullptr);

  void SetRange(const STableRange& range);  // as far as the table has it
  void SetDrawFrame(bool on) { drawFrame_ = on; }

  // Finds where each page starts. False when not even the headers fit on one.
  bool Paginate();
  const std::vector<STableCell>& GetPageStarts() const { return pageStarts_; }

  bool Prepare(SPageLayout&) override { return table_ != nullptr; }
  bool BeginDocument(SPageLayout&, SPrinterPort&) override { return Paginate(); }
  bool HasNextPage(int16_t page, SPageLayout&, SPrinterPort&) override;
  bool PrintPage(int16_t page, SPrinterPort& port) override;

 protected:
  // Goes on with another table, printed whole.
  void SetTable(ICtrlTable* table);

  // The lines between and around the cells; lines leave out their end point.
  virtual void DrawRowLine(SPrinterPort& port, int32_t x1, int32_t x2, int32_t y);
  virtual void DrawColumnLine(SPrinterPort& port, int32_t y1, int32_t y2, int32_t x);
  virtual void DrawHeaderRowLine(SPrinterPort& port, int32_t x1, int32_t x2, int32_t y);
  virtual void DrawHeaderColumnLine(SPrinterPort& port, int32_t y1, int32_t y2, int32_t x);
  virtual void DrawFrame(SPrinterPort& port, const SRect& rect);

 private:
  // Rows or columns that stand on one page.
  struct Span {
    int first = 0;
    std::vector<int32_t> edges;  // where each of them begins, and where the last one ends
    int Count() const { return static_cast<int>(edges.size()) - 1; }
  };
  int32_t GetSize(int orientation, int index) const;
  int32_t GetHeaderSize(int orientation) const;  // 0 without a header
  int GetFirst(int orientation) const;           // behind the header
  int GetLast(int orientation) const;            // -1 when there is none
  int32_t GetRoom(int orientation) const;        // of a page, beside the header
  int FindNext(int orientation, int first) const;
  Span MakeSpan(int orientation, int first) const;
  void DrawCell(SPrinterPort& port, STableCell cell, const SPoint& corner, const SPoint& end);
  void DrawLines(SPrinterPort& port, const Span& columns, const Span& rows);

  ICtrlTable* table_;
  STableRange range_;
  std::vector<STableCell> pageStarts_;
  bool drawFrame_ = true;
};
