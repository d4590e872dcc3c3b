#pragma once

#include "app/reports/report_columns.h"
#include "app/shell/box_controls.h"

// The table of a report. It shows its rows in the order in which it gets them; below them empty
// lines fill the view.
//
//   SProgressResultsTable table(ReportKind::kLesson);
//   table.Setup(rect);
//   table.SetResults(rows);
class SProgressResultsTable : public SBoxTable {
 public:
  explicit SProgressResultsTable(ReportKind kind) : kind_(kind) {}

  // Titles, sizes and an empty view. To be called once; what the owner wants otherwise he changes
  // after it.
  void Setup(const SRect& rect);
  // Instead: as the report is printed. Sizes are points then, and the fonts are the caller's.
  void SetupForPaper(uint16_t titleFont, uint16_t cellFont);

  // Copies what it shows; the rows may go then. What was selected is so no longer, since another
  // one may stand there now.
  void SetResults(const SReportRows& rows);

  // Which of the rows is selected; -1 for the titles and for the lines below the last row.
  int GetSelectedRecordIndex() const;
  void SelectRecord(int index);

  // The arrows move the selection, Page Up and Down the view.
  bool AcceptsFocus() const override { return true; }
  bool TakesFocusOnClick() const override { return true; }
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;

 private:
  void Prepare(int32_t SReportColumn::*width);
  bool HandleNavigationKey(uint8_t code);
  void SelectRow(int row);

  const ReportKind kind_;
  int resultCount_ = 0;
};
