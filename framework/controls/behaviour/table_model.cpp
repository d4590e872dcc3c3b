#include "framework/controls/behaviour/table_model.h"

#include <algorithm>
#include <utility>

#include "framework/controls/on_screen/text_lines.h"

namespace {

constexpr int kTextMargin = 2;

SRect TextRect(const SRect& cell) {
  return {cell.left + kTextMargin, cell.top, cell.right - kTextMargin, cell.bottom};
}

int32_t FindSize(const std::map<int, int32_t>& sizes, int index) {
  auto found = sizes.find(index);
  return found == sizes.end() ? -1 : found->second;
}

bool EraseSizes(std::map<int, int32_t>& sizes, int first, int last) {
  if (first > last) return false;
  const auto from = sizes.lower_bound(first);
  const auto to = sizes.upper_bound(last);
  const bool any = from != to;
  sizes.erase(from, to);
  return any;
}

}  // namespace

bool ICtrlTableItem::SetString(const SString& text) {
  if (text_ == text) return false;
  text_ = text;
  return true;
}

void ICtrlTableStringItem::Draw(const SRect& cell, SDrawObj& port, ICtrlTable*, HAlign hAlign,
                                VAlign vAlign) {
  if (IsEmpty()) return;
  const SRect rect = TextRect(cell);
  port.DrawTextInRect(GetString().view(), rect,
                      kTextSingleLine | HorizontalFormat(hAlign) | VerticalFormat(vAlign));
}

void ICtrlTableMultiLineStringItem::Draw(const SRect& cell, SDrawObj& port, ICtrlTable*,
                                         HAlign hAlign, VAlign vAlign) {
  if (IsEmpty()) return;
  SRect rect = TextRect(cell);
  if (vAlign != VAlign::kTop) {
    SRect measured = rect;
    port.DrawTextInRect(GetString().view(), measured, kTextWordBreak | kTextMeasure);
    const int32_t space = rect.GetHeight() - measured.GetHeight();
    if (space > 0) rect.top += RoomBefore(vAlign, space);
    if (space > 0 && vAlign == VAlign::kMiddle) rect.bottom -= space / 2;
  }
  const SRect place = rect;
  port.DrawTextInRect(GetString().view(), place, kTextWordBreak | HorizontalFormat(hAlign));
}

SCtrlTableCellStore::SCtrlTableCellStore(int rows, int columns) : columns_(1) {
  SetSize(rows, columns);
}

void SCtrlTableCellStore::SetSize(int rows, int columns) {
  columns_ = std::max(columns, 1);
  cells_.resize(std::max(rows, 1));
  for (Row& row : cells_) row.resize(columns_);
  changed_ = true;
}

void SCtrlTableCellStore::InsertRows(int first, int count) {
  if (count <= 0) return;
  const int place = std::clamp(first, 0, GetRowCount());
  SetSize(GetRowCount() + count, columns_);
  std::rotate(cells_.begin() + place, cells_.end() - count, cells_.end());
}

void SCtrlTableCellStore::DeleteRows(int first, int count) {
  const int place = std::clamp(first, 0, GetRowCount());
  const int deleted = std::min(count, GetRowCount() - place);
  if (deleted <= 0) return;
  std::rotate(cells_.begin() + place, cells_.begin() + place + deleted, cells_.end());
  SetSize(GetRowCount() - deleted, columns_);
}

void SCtrlTableCellStore::InsertColumns(int first, int count) {
  if (count <= 0) return;
  const int place = std::clamp(first, 0, columns_);
  SetSize(GetRowCount(), columns_ + count);
  for (Row& row : cells_) std::rotate(row.begin() + place, row.end() - count, row.end());
}

void SCtrlTableCellStore::DeleteColumns(int first, int count) {
  const int place = std::clamp(first, 0, columns_);
  const int deleted = std::min(count, columns_ - place);
  if (deleted <= 0) return;
  for (Row& row : cells_) {
    std::rotate(row.begin() + place, row.begin() + place + deleted, row.end());
  }
  SetSize(GetRowCount(), columns_ - deleted);
}

void SCtrlTableCellStore::SetCellItem(STableCell cell, std::unique_ptr<ICtrlTableItem> item) {
  if (cell.row < 0 || cell.row >= GetRowCount() || cell.column < 0 || cell.column >= columns_) {
    return;
  }
  cells_[cell.row][cell.column] = std::move(item);
  changed_ = true;
}

ICtrlTableItem* SCtrlTableCellStore::GetCellItem(STableCell cell) const {
  if (cell.row < 0 || cell.row >= GetRowCount() || cell.column < 0 || cell.column >= columns_) {
    return nullptr;
  }
  return cells_[cell.row][cell.column].get();
}

SString SCtrlTableCellStore::GetCellText(STableCell cell) const {
  const ICtrlTableItem* item = GetCellItem(cell);
  return item ? item->GetString() : SString();
}

bool SCtrlTableCellStore::IsCellEmpty(STableCell cell) const {
  const ICtrlTableItem* item = GetCellItem(cell);
  return !item || item->IsEmpty();
}

void SCtrlTableCellStore::DeleteAllItems() {
  for (Row& row : cells_) {
    for (auto& item : row) item.reset();
  }
  changed_ = true;
}

void SCtrlTableCellStore::SetRowHeight(int row, int32_t height) {
  if (row < 0 || row >= GetRowCount()) return;
  rowHeights_[row] = height;
  changed_ = true;
}

void SCtrlTableCellStore::SetColumnWidth(int column, int32_t width) {
  if (column < 0 || column >= columns_) return;
  columnWidths_[column] = width;
  changed_ = true;
}

int32_t SCtrlTableCellStore::GetRowHeight(int row) const { return FindSize(rowHeights_, row); }

int32_t SCtrlTableCellStore::GetColumnWidth(int column) const {
  return FindSize(columnWidths_, column);
}

bool SCtrlTableCellStore::ResetRowHeights(int first, int last) {
  const bool any = EraseSizes(rowHeights_, first, last);
  changed_ |= any;
  return any;
}

bool SCtrlTableCellStore::ResetColumnWidths(int first, int last) {
  const bool any = EraseSizes(columnWidths_, first, last);
  changed_ |= any;
  return any;
}
