#include "app/reports/results_table.h"

#include <algorithm>
#include <memory>

#include "framework/controls/on_screen/text_lines.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/drawing/fit_among.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"

namespace {

constexpr int32_t kTitleHeight = 36;  // of two lines
constexpr int32_t kTextMargin = 2;
constexpr int kPageKeyRows = 2;

// A text that is shortened where the cell is too narrow, so that it can still be told from the
// others of its column.
class PRTableStringItem : public ICtrlTableStringItem {
 public:
  explicit PRTableStringItem(int column) : column_(column) {}

  void Draw(const SRect& cell, SDrawObj& port, ICtrlTable* table, HAlign hAlign,
            VAlign vAlign) override {
    SString text = GetString();
    const auto getText = [&](int32_t row) { return table->GetCellText({column_, row}); };
    FitTextAmong(port, text, cell.GetWidth() - 2 * kTextMargin, table->GetRowCount(), getText);
    ICtrlTableStringItem shown;
    shown.SetString(text);
    shown.Draw(cell, port, table, hAlign, vAlign);
  }

 private:
  const int column_;
};

std::unique_ptr<ICtrlTableItem> MakeItem(const SString& text, int column, bool hasLines) {
  std::unique_ptr<ICtrlTableItem> item;
  if (hasLines) {
    item = std::make_unique<ICtrlTableMultiLineStringItem>();
  } else {
    item = std::make_unique<PRTableStringItem>(column);
  }
  item->SetString(text);
  return item;
}

}  // namespace

// --- Setting up

void SProgressResultsTable::Prepare(int32_t SReportColumn::*width) {
  const SReportTable& report = GetReportTable(kind_);
  SetResults({});
  SetHeaderRowShown(true);
  SetDefaultRowHeight(report.rowHeight);
  SetRowHeight(0, kTitleHeight);
  for (int i = 0; i < GetColumnCount(); ++i) SetColumnWidth(i, report.columns[i].*width);
  SetDefaultAlignment(HAlign::kCenter, VAlign::kMiddle);
}

void SProgressResultsTable::Setup(const SRect& rect) {
  SetBounds(rect);
  Prepare(&SReportColumn::width);
  SetSelectionMode(kSelectRows);
  SelectRow(GetReportTable(kind_).selectedRow);
}

void SProgressResultsTable::SetupForPaper(uint16_t titleFont, uint16_t cellFont) {
  Prepare(&SReportColumn::printWidth);
  SetHeaderColumnShown(true);  // where the columns need two pages, both say whose results they are
  SetHeaderFont(titleFont);
  SetCellFont(cellFont);
}

void SProgressResultsTable::SetResults(const SReportRows& rows) {
  const SReportTable& report = GetReportTable(kind_);
  const int columnCount = static_cast<int>(report.columns.size());
  resultCount_ = static_cast<int>(rows.size());
  BeginChange();
  SetSize(std::max(resultCount_, report.shownRows) + 1, columnCount);
  DeleteAllItems();
  for (int column = 0; column < columnCount; ++column) {
    const SReportColumn& source = report.columns[column];
    SetCellItem({column, 0}, MakeItem(source.title, column, true), false);
    for (int row = 0; row < resultCount_; ++row) {
      SetCellItem({column, row + 1}, MakeItem(source.getText(rows[row]), column, source.hasLines),
                  false);
    }
  }
  if (!GetSelection().IsEmpty()) SelectRow(report.selectedRow);  // on paper nothing is selected
  EndChange();
}

// --- Selecting

int SProgressResultsTable::GetSelectedRecordIndex() const {
  const int row = GetSelection().firstRow;
  return row >= 1 && row <= resultCount_ ? row - 1 : -1;
}

void SProgressResultsTable::SelectRecord(int index) {
  SelectRow(index + 1);
  ScrollSelectionIntoView();
}

void SProgressResultsTable::SelectRow(int row) {
  SetSelection({0, row}, {GetColumnCount() - 1, row});
}

int SProgressResultsTable::HandleKey(uint8_t code, const KeyEvent&, char) {
  return HandleNavigationKey(code) ? kKeyHandled : kKeyIgnored;
}

bool SProgressResultsTable::HandleKeyRepeat(uint8_t code, const KeyEvent&, char, int count) {
  for (int i = 0; i < count; ++i) {
    if (!HandleNavigationKey(code)) return false;
  }
  return true;
}

bool SProgressResultsTable::HandleNavigationKey(uint8_t code) {
  const int row = GetSelection().firstRow;
  switch (code) {
    case kKeyUp:
      if (row > 1) SelectRow(row - 1);
      break;
    case kKeyDown:
      if (row < GetRowCount() - 1) SelectRow(row + 1);
      break;
    case kKeyPageUp:
      SetScrollPos(kVertical, GetScrollPos(kVertical) - kPageKeyRows);
      return true;
    case kKeyPageDown:
      SetScrollPos(kVertical, GetScrollPos(kVertical) + kPageKeyRows);
      return true;
    default:
      return false;
  }
  ScrollSelectionIntoView();
  return true;
}
