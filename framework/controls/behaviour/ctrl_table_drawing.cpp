// How a table draws its cells.
#include "framework/controls/behaviour/ctrl_table.h"
#include "framework/controls/standard/table_draw_procs.h"
#include "framework/platform/drawing/draw_obj.h"

SRect ICtrlTable::GetCellRangeRect(const STableRange& range) const {
  const SRect content = GetContentRect();
  const auto span = [&](int orientation, int first, int last, int32_t start) {
    const Axis& axis = axes_[orientation];
    int32_t from = start;
    int32_t to = start;
    if (axis.headerShown) {
      to += GetCellSize(orientation, 0, content);
      if (first > 0) from = to;
    }
    for (int i = axis.scrollPos; i <= last; ++i) {
      if (i <= first) from = to;
      to += GetCellSize(orientation, i, content);
    }
    return std::pair(from, to - drawProcs_->GetGridAllowance());
  };
  const auto [left, right] = span(kHorizontal, range.firstColumn, range.lastColumn, content.left);
  const auto [top, bottom] = span(kVertical, range.firstRow, range.lastRow, content.top);
  return {left, top, right, bottom};
}

void ICtrlTable::DrawTable(SDrawObj& port, const SRect& clip) {
  const SRect bounds = GetBounds();
  SRect visible = bounds;
  if (visible.Intersect(clip).IsEmpty()) return;
  const SDrawState state(port);
  const SRect content = GetContentRect();
  port.PushClip();
  port.ClipTo(visible, true);
  drawProcs_->DrawBackground(*this, bounds, content, port);
  drawProcs_->DrawFrame(*this, bounds, port);
  drawProcs_->DrawGrid(*this, bounds, content, port);
  port.PushClip();
  port.ClipTo({content.left, content.top, content.right + 1, content.bottom + 1}, true);
  DrawHeaders(port, content, clip);
  DrawBody(port, content, clip);
  port.PopClip();
  if (IsFocused()) DrawFocusFrame(port, bounds);
  port.PopClip();
}

void ICtrlTable::DrawHeaderCell(SDrawObj& port, STableCell cell, HAlign hAlign, const SRect& rect,
                                const SRect& clip) {
  SRect seen = rect;
  if (seen.Intersect(clip).IsEmpty()) return;
  drawProcs_->DrawHeaderCell(*this, cell, rect, port, selection_.Contains(cell));
  port.SetTextColor(0x000000);
  if (ICtrlTableItem* item = GetCellItem(cell)) item->Draw(rect, port, this, hAlign, vAlign_);
}

void ICtrlTable::DrawHeaders(SDrawObj& port, const SRect& content, const SRect& clip) {
  const bool hasRow = IsHeaderRowShown();
  const bool hasColumn = IsHeaderColumnShown();
  const int32_t bodyLeft = content.left + (hasColumn ? GetCellSize(kHorizontal, 0, content) : 0);
  const int32_t bodyTop = content.top + (hasRow ? GetCellSize(kVertical, 0, content) : 0);
  port.SetFont(headerFont_);
  int32_t x = bodyLeft;
  for (int column = axes_[kHorizontal].scrollPos; hasRow && column <= partialRange_.lastColumn;
       ++column) {
    const int32_t right = x + GetCellSize(kHorizontal, column, content);
    DrawHeaderCell(port, {column, 0}, GetCellAlignment(0, column), {x, content.top, right, bodyTop},
                   clip);
    x = right;
  }
  int32_t y = bodyTop;
  for (int row = axes_[kVertical].scrollPos; hasColumn && row <= partialRange_.lastRow; ++row) {
    const int32_t bottom = y + GetCellSize(kVertical, row, content);
    DrawHeaderCell(port, {0, row}, GetCellAlignment(row, 0), {content.left, y, bodyLeft, bottom},
                   clip);
    y = bottom;
  }
  if (hasRow && hasColumn) {
    DrawHeaderCell(port, {0, 0}, defaultHAlign_, {content.left, content.top, bodyLeft, bodyTop},
                   clip);
  }
}

void ICtrlTable::DrawBodyCell(SDrawObj& port, STableCell cell, const SRect& rect) {
  const bool marked = selection_.Contains(cell) && highlightStyle_ != kNoHighlight && IsEnabled() &&
                      !IsWindowInactive();
  const bool filled = highlightStyle_ == kFillSelected || !(cell == anchor_);
  const bool under = drawProcs_->HighlightUnderContent();
  if (marked && under) drawProcs_->DrawSelection(*this, cell, rect, filled, port);
  if (ICtrlTableItem* item = GetCellItem(cell)) {
    item->Draw(rect, port, this, GetCellAlignment(cell.row, cell.column), vAlign_);
  }
  port.SetTextColor(0x000000);
  if (marked && !under) drawProcs_->DrawSelection(*this, cell, rect, filled, port);
}

void ICtrlTable::DrawBody(SDrawObj& port, const SRect& content, const SRect& clip) {
  const int gap = drawProcs_->GetGridAllowance();
  port.SetFont(cellFont_);
  port.SetTextColor(0x000000);
  int32_t y = content.top + (IsHeaderRowShown() ? GetCellSize(kVertical, 0, content) : 0);
  for (int row = axes_[kVertical].scrollPos; row <= partialRange_.lastRow && row < GetRowCount();
       ++row) {
    const int32_t bottom = y + GetCellSize(kVertical, row, content);
    int32_t x = content.left + (IsHeaderColumnShown() ? GetCellSize(kHorizontal, 0, content) : 0);
    for (int column = axes_[kHorizontal].scrollPos;
         column <= partialRange_.lastColumn && column < GetColumnCount(); ++column) {
      const int32_t right = x + GetCellSize(kHorizontal, column, content);
      const SRect rect(x, y, right - gap, bottom - gap);
      SRect seen = rect;
      if (!seen.Intersect(clip).IsEmpty()) DrawBodyCell(port, {column, row}, rect);
      x = right;
    }
    y = bottom;
  }
  // In an inactive window one outline stands for all marks.
  if (IsWindowInactive() && highlightStyle_ != kNoHighlight && !selection_.IsEmpty()) {
    const SRect rect = GetCellRangeRect(GetSelectionBodyRange());
    drawProcs_->DrawSelection(*this, anchor_, rect, false, port);
  }
  if (!secondaryRange_.IsEmpty()) {
    drawProcs_->DrawSecondaryRange(*this, GetCellRangeRect(secondaryRange_), port);
  }
}
