#include "framework/platform/printing/print_table_job.h"

#include <algorithm>

namespace {

constexpr SColor kGridColor = 0x808080;

}  // namespace

SPrintTableJob::SPrintTableJob(const SString& title, ICtrlTable* table, const STableRange* range,
                               SPrinter* printer)
    : SPrintJob(title, nullptr, printer), table_(table) {
  SetTable(table);
  if (range) SetRange(*range);
}

void SPrintTableJob::SetTable(ICtrlTable* table) {
  table_ = table;
  range_ = STableRange();
  if (table) {
    range_.lastColumn = table->GetColumnCount() - 1;
    range_.lastRow = table->GetRowCount() - 1;
    range_.firstColumn = std::min(range_.lastColumn, 0);
    range_.firstRow = std::min(range_.lastRow, 0);
  }
}

void SPrintTableJob::SetRange(const STableRange& range) {
  if (!table_) return;
  SetTable(table_);
  const auto clamp = [](int& first, int& last, int wantedFirst, int wantedLast) {
    first = std::max(first, wantedFirst);
    last = std::min(last, wantedLast);
    if (last < first) first = last = -1;
  };
  clamp(range_.firstColumn, range_.lastColumn, range.firstColumn, range.lastColumn);
  clamp(range_.firstRow, range_.lastRow, range.firstRow, range.lastRow);
}

// --- Pages

int32_t SPrintTableJob::GetSize(int orientation, int index) const {
  return table_->GetCellSize(orientation, index, GetPageRect());
}

int32_t SPrintTableJob::GetHeaderSize(int orientation) const {
  const bool shown =
      orientation == kVertical ? table_->IsHeaderRowShown() : table_->IsHeaderColumnShown();
  return shown ? GetSize(orientation, 0) : 0;
}

int SPrintTableJob::GetFirst(int orientation) const {
  const bool hasHeader =
      orientation == kVertical ? table_->IsHeaderRowShown() : table_->IsHeaderColumnShown();
  return std::max(orientation == kVertical ? range_.firstRow : range_.firstColumn,
                  hasHeader ? 1 : 0);
}

int SPrintTableJob::GetLast(int orientation) const {
  return orientation == kVertical ? range_.lastRow : range_.lastColumn;
}

int32_t SPrintTableJob::GetRoom(int orientation) const {
  const SRect page = GetPageRect();
  return (orientation == kVertical ? page.GetHeight() : page.GetWidth()) -
         GetHeaderSize(orientation);
}

// The first one that doesn't fit beside those from `first` on. One always fits, however large.
int SPrintTableJob::FindNext(int orientation, int first) const {
  int next = first;
  int32_t sum = 0;
  while (next <= GetLast(orientation)) {
    sum += GetSize(orientation, next);
    if (sum > GetRoom(orientation)) break;
    ++next;
  }
  return std::max(next, first + 1);
}

bool SPrintTableJob::Paginate() {
  pageStarts_.clear();
  if (GetRoom(kVertical) < 0 || GetRoom(kHorizontal) < 0) return false;
  int column = GetFirst(kHorizontal);
  do {
    int row = GetFirst(kVertical);
    do {
      pageStarts_.push_back({column, row});
      row = FindNext(kVertical, row);
    } while (row <= GetLast(kVertical));
    column = FindNext(kHorizontal, column);
  } while (column <= GetLast(kHorizontal));
  return true;
}

bool SPrintTableJob::HasNextPage(int16_t page, SPageLayout&, SPrinterPort&) {
  return page <= static_cast<int>(pageStarts_.size());
}

// --- One page

SPrintTableJob::Span SPrintTableJob::MakeSpan(int orientation, int first) const {
  const SRect page = GetPageRect();
  Span span{first,
            {(orientation == kVertical ? page.top : page.left) + GetHeaderSize(orientation)}};
  const int end = std::min(FindNext(orientation, first), GetLast(orientation) + 1);
  for (int i = first; i < end; ++i) {
    span.edges.push_back(span.edges.back() + GetSize(orientation, i));
  }
  return span;
}

void SPrintTableJob::DrawCell(SPrinterPort& port, STableCell cell, const SPoint& corner,
                              const SPoint& end) {
  ICtrlTableItem* item = table_->GetCellItem(cell);
  if (!item) return;
  port.SetTextColor(0);
  item->Draw({corner.x + 2, corner.y + 1, end.x, end.y}, port, table_,
             table_->GetCellAlignment(cell.row, cell.column), table_->GetVAlign());
}

bool SPrintTableJob::PrintPage(int16_t page, SPrinterPort& port) {
  if (page < 1 || page > static_cast<int>(pageStarts_.size())) return false;
  const STableCell start = pageStarts_[page - 1];
  const Span columns = MakeSpan(kHorizontal, start.column);
  const Span rows = MakeSpan(kVertical, start.row);
  const SPoint corner = GetPageRect().GetTopLeft();
  const SPoint body{columns.edges.front(), rows.edges.front()};
  const bool hasHeaderRow = table_->IsHeaderRowShown();
  const bool hasHeaderColumn = table_->IsHeaderColumnShown();

  port.SetFont(table_->GetHeaderFont());
  for (int i = 0; hasHeaderRow && i < columns.Count(); ++i) {
    DrawCell(port, {columns.first + i, 0}, {columns.edges[i], corner.y},
             {columns.edges[i + 1], body.y});
  }
  for (int i = 0; hasHeaderColumn && i < rows.Count(); ++i) {
    DrawCell(port, {0, rows.first + i}, {corner.x, rows.edges[i]}, {body.x, rows.edges[i + 1]});
  }
  if (hasHeaderRow && hasHeaderColumn) DrawCell(port, {0, 0}, corner, body);

  port.SetFont(table_->GetCellFont());
  for (int row = 0; row < rows.Count(); ++row) {
    for (int column = 0; column < columns.Count(); ++column) {
      DrawCell(port, {columns.first + column, rows.first + row},
               {columns.edges[column], rows.edges[row]},
               {columns.edges[column + 1], rows.edges[row + 1]});
    }
  }
  DrawLines(port, columns, rows);
  return true;
}

void SPrintTableJob::DrawLines(SPrinterPort& port, const Span& columns, const Span& rows) {
  const SPoint corner = GetPageRect().GetTopLeft();
  const int32_t right = columns.edges.back();
  const int32_t bottom = rows.edges.back();
  for (int i = 1; i < columns.Count(); ++i) {
    DrawColumnLine(port, corner.y, bottom, columns.edges[i]);
  }
  for (int i = 1; i < rows.Count(); ++i) DrawRowLine(port, corner.x, right + 1, rows.edges[i]);
  if (table_->IsHeaderRowShown()) {
    DrawHeaderRowLine(port, corner.x, right + 1, rows.edges.front());
  }
  if (table_->IsHeaderColumnShown()) {
    DrawHeaderColumnLine(port, corner.y, bottom, columns.edges.front());
  }
  if (drawFrame_) DrawFrame(port, {corner.x, corner.y, right + 1, bottom});
}

void SPrintTableJob::DrawRowLine(SPrinterPort& port, int32_t x1, int32_t x2, int32_t y) {
  port.SetPen(1, kGridColor);
  port.DrawLine(x1, y, x2 - 1, y);
}

void SPrintTableJob::DrawColumnLine(SPrinterPort& port, int32_t y1, int32_t y2, int32_t x) {
  port.SetPen(1, kGridColor);
  port.DrawLine(x, y1, x, y2 - 1);
}

void SPrintTableJob::DrawHeaderRowLine(SPrinterPort& port, int32_t x1, int32_t x2, int32_t y) {
  port.SetPen(1, 0);
  port.DrawLine(x1, y, x2 - 1, y);
}

void SPrintTableJob::DrawHeaderColumnLine(SPrinterPort& port, int32_t y1, int32_t y2, int32_t x) {
  port.SetPen(1, 0);
  port.DrawLine(x, y1, x, y2 - 1);
}

void SPrintTableJob::DrawFrame(SPrinterPort& port, const SRect& rect) {
  port.SetPen(1, 0);
  port.FrameRect(rect);
}
