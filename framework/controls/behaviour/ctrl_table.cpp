#include "framework/controls/behaviour/ctrl_table.h"

#include <algorithm>
#include <utility>

#include "framework/controls/behaviour/ctrl_scroll_bar.h"
#include "framework/controls/standard/table_draw_procs.h"
#include "framework/foundation/data_stream.h"

STableRange::STableRange(STableCell a, STableCell b)
    : firstColumn(std::min(a.column, b.column)),
      firstRow(std::min(a.row, b.row)),
      lastColumn(std::max(a.column, b.column)),
      lastRow(std::max(a.row, b.row)) {}

bool STableRange::Contains(STableCell cell) const {
  return cell.column >= firstColumn && cell.column <= lastColumn && cell.row >= firstRow &&
         cell.row <= lastRow;
}

ICtrlTable::ICtrlTable() : drawProcs_(&GetStandardTableDrawProcs()) {}
ICtrlTable::~ICtrlTable() = default;

// --- Cells

void ICtrlTable::TakeCounts() {
  axes_[kVertical].count = model_->GetRowCount();
  axes_[kHorizontal].count = model_->GetColumnCount();
  for (Axis& axis : axes_) axis.alignments.resize(axis.count);
}

void ICtrlTable::SetSize(int rows, int columns) {
  if (model_) {
    model_->SetSize(rows, columns);
  } else {
    model_ = std::make_unique<SCtrlTableCellStore>(rows, columns);
  }
  TakeCounts();
  RefreshAxis(kVertical);
  RefreshAxis(kHorizontal);
  Update(CtrlUpdate::kContent);
}

// From the changed place on everything has moved.
void ICtrlTable::RowsOrColumnsChanged(int orientation, int at) {
  TakeCounts();
  RefreshAxis(orientation);
  const SRect content = GetContentRect();
  SRect rect = GetCellRect(orientation == kVertical ? STableCell{0, at} : STableCell{at, 0});
  rect.right = content.right;
  rect.bottom = content.bottom;
  InvalidateRect(rect);
}

void ICtrlTable::InsertRows(int at, int count) {
  if (!model_ || count <= 0) return;
  model_->InsertRows(at, count);
  RowsOrColumnsChanged(kVertical, at);
}

void ICtrlTable::DeleteRows(int at, int count) {
  if (!model_ || count <= 0) return;
  model_->DeleteRows(at, count);
  RowsOrColumnsChanged(kVertical, at);
}

void ICtrlTable::InsertColumns(int at, int count) {
  if (!model_ || count <= 0) return;
  model_->InsertColumns(at, count);
  RowsOrColumnsChanged(kHorizontal, at);
}

void ICtrlTable::DeleteColumns(int at, int count) {
  if (!model_ || count <= 0) return;
  model_->DeleteColumns(at, count);
  RowsOrColumnsChanged(kHorizontal, at);
}

void ICtrlTable::SetCellItem(STableCell cell, std::unique_ptr<ICtrlTableItem> item, bool redraw) {
  if (!model_) return;
  model_->SetCellItem(cell, std::move(item));
  if (redraw) InvalidateCells({cell, cell});
}

ICtrlTableItem* ICtrlTable::GetCellItem(STableCell cell) const {
  return model_ ? model_->GetCellItem(cell) : nullptr;
}

SString ICtrlTable::GetCellText(STableCell cell) const {
  return model_ ? model_->GetCellText(cell) : SString();
}

void ICtrlTable::DeleteAllItems() {
  if (model_) model_->DeleteAllItems();
}

// --- Sizes

// Negative when it has none of its own and there is no default.
int32_t ICtrlTable::GetStoredSize(int orientation, int index) const {
  const Axis& axis = axes_[orientation];
  if (index == 0 && axis.firstSize > 0) return axis.firstSize;
  int32_t own = -1;
  if (model_) {
    own = orientation == kVertical ? model_->GetRowHeight(index) : model_->GetColumnWidth(index);
  }
  return own >= 0 ? own : axis.defaultSize;
}

int32_t ICtrlTable::GetCellSize(int orientation, int index, const SRect& content) const {
  const int32_t stored = GetStoredSize(orientation, index);
  const int count = axes_[orientation].count;
  if (stored >= 0 || count < 1) return stored;
  return (orientation == kVertical ? content.GetHeight() : content.GetWidth()) / count;
}

void ICtrlTable::SetDefaultSize(int orientation, int32_t size) {
  Axis& axis = axes_[orientation];
  if (model_ && orientation == kVertical) model_->ResetRowHeights(0, axis.count);
  if (model_ && orientation == kHorizontal) model_->ResetColumnWidths(0, axis.count);
  axis.defaultSize = axis.firstSize = size;
  RefreshAxis(orientation);
  Update(CtrlUpdate::kContent);
}

void ICtrlTable::SetCellSize(int orientation, int index, int32_t size) {
  Axis& axis = axes_[orientation];
  if (axis.defaultSize < 0) return SetDefaultSize(orientation, size);
  if (GetStoredSize(orientation, index) == size) return;
  if (index == 0) {
    axis.firstSize = size;
  } else if (model_ && orientation == kVertical) {
    model_->SetRowHeight(index, size);
  } else if (model_) {
    model_->SetColumnWidth(index, size);
  }
  RefreshAxis(orientation);
  const STableCell end{partialRange_.lastColumn + 1, partialRange_.lastRow + 1};
  InvalidateCells({orientation == kVertical ? STableCell{0, index} : STableCell{index, 0}, end});
}

void ICtrlTable::ResetCellSizes(int orientation, int first, int last) {
  if (!model_) return;
  const bool any = orientation == kVertical ? model_->ResetRowHeights(first, last)
                                            : model_->ResetColumnWidths(first, last);
  if (!any) return;
  RefreshAxis(orientation);
  Update(CtrlUpdate::kContent);
}

// --- Looks

void ICtrlTable::SetHeaderShown(int orientation, bool on) {
  if (std::exchange(axes_[orientation].headerShown, on) == on) return;
  RefreshAxis(orientation);
  Update(CtrlUpdate::kContent);
}

void ICtrlTable::SetHeaderFont(uint16_t fontId) {
  if (std::exchange(headerFont_, fontId) != fontId) Update(CtrlUpdate::kContent);
}

void ICtrlTable::SetCellFont(uint16_t fontId) {
  if (std::exchange(cellFont_, fontId) != fontId) Update(CtrlUpdate::kContent);
}

void ICtrlTable::SetDefaultAlignment(HAlign hAlign, VAlign vAlign) {
  if (defaultHAlign_ == hAlign && vAlign_ == vAlign) return;
  defaultHAlign_ = hAlign;
  vAlign_ = vAlign;
  Update(CtrlUpdate::kContent);
}

void ICtrlTable::SetRowAlignment(int row, std::optional<HAlign> hAlign) {
  if (row >= 0 && row < GetRowCount()) axes_[kVertical].alignments[row] = hAlign;
}

void ICtrlTable::SetColumnAlignment(int column, std::optional<HAlign> hAlign) {
  if (column >= 0 && column < GetColumnCount()) axes_[kHorizontal].alignments[column] = hAlign;
}

HAlign ICtrlTable::GetCellAlignment(int row, int column) const {
  const auto get = [](const Axis& axis, int index) {
    return index >= 0 && index < axis.count ? axis.alignments[index] : std::nullopt;
  };
  const std::optional<HAlign> ofRow = get(axes_[kVertical], row);
  const std::optional<HAlign> ofColumn = get(axes_[kHorizontal], column);
  if (ofRow && (!ofColumn || rowAlignWins_)) return *ofRow;
  return ofColumn.value_or(defaultHAlign_);
}

void ICtrlTable::SetHighlightStyle(int style) {
  if (std::exchange(highlightStyle_, style) != style) Update(CtrlUpdate::kContent);
}

void ICtrlTable::SetDrawProcs(ICtrlTableDrawProcs* procs) {
  ICtrlTableDrawProcs* next = procs ? procs : &GetStandardTableDrawProcs();
  if (std::exchange(drawProcs_, next) != next) Update(CtrlUpdate::kContent);
}

// --- Scrolling

SRect ICtrlTable::GetContentRect() const { return drawProcs_->GetContentRect(GetBounds()); }

int32_t ICtrlTable::GetBodySize(int orientation) const {
  const SRect content = GetContentRect();
  const int32_t whole = orientation == kVertical ? content.GetHeight() : content.GetWidth();
  return axes_[orientation].headerShown ? whole - GetCellSize(orientation, 0, content) : whole;
}

void ICtrlTable::RefreshAxis(int orientation) {
  if (axes_[orientation].scrollPos < GetScrollMin(orientation)) {
    SetScrollPos(orientation, GetScrollMin(orientation));
  }
  UpdateScrollMax(orientation);
  UpdateVisibleRange(orientation);
}

// The position that shows this row or column whole as the last one.
int ICtrlTable::FindScrollPosFor(int orientation, int last) const {
  const SRect content = GetContentRect();
  int32_t room = GetBodySize(orientation) + drawProcs_->GetGridAllowance() + 1 -
                 GetCellSize(orientation, last, content);
  int first = last;
  while (first > GetScrollMin(orientation)) {
    room -= GetCellSize(orientation, first - 1, content);
    if (room < 0) break;
    --first;
  }
  return first;
}

void ICtrlTable::UpdateScrollMax(int orientation) {
  Axis& axis = axes_[orientation];
  const int max = axis.count == 0 ? GetScrollMin(orientation)
                                  : std::max<int>(FindScrollPosFor(orientation, axis.count - 1),
                                                  GetScrollMin(orientation));
  if (std::exchange(axis.scrollMax, max) == max) return;
  // A bar that took the new range now would scroll what is being sized away from the pointer.
  if (IsSizing() && axis.scrollPos != GetScrollMin(orientation)) return;
  FireLinks(orientation == kVertical ? LinkEvent::kScrollRangeV : LinkEvent::kScrollRangeH);
}

void ICtrlTable::UpdateVisibleRange(int orientation) {
  const Axis& axis = axes_[orientation];
  const SRect content = GetContentRect();
  int32_t room = GetBodySize(orientation) + drawProcs_->GetGridAllowance() + 1;
  int end = axis.scrollPos;
  for (; end < axis.count && room > 0; ++end) room -= GetCellSize(orientation, end, content);
  const int lastPartial = end - 1;
  const int lastFull = room < 0 ? lastPartial - 1 : lastPartial;
  const auto store = [&](STableRange& range, int last) {
    int& first = orientation == kVertical ? range.firstRow : range.firstColumn;
    int& stored = orientation == kVertical ? range.lastRow : range.lastColumn;
    first = std::min(axis.scrollPos, last);
    const int newLast = std::max(axis.scrollPos, last);
    return std::exchange(stored, newLast) != newLast;
  };
  store(partialRange_, lastPartial);
  if (store(fullRange_, lastFull)) {
    FireLinks(orientation == kVertical ? LinkEvent::kScrollPageV : LinkEvent::kScrollPageH);
  }
}

int32_t ICtrlTable::GetScrollPage(int orientation) const {
  const int last = orientation == kVertical ? fullRange_.lastRow : fullRange_.lastColumn;
  return std::max(last - axes_[orientation].scrollPos, 1);
}

void ICtrlTable::SetScrollPos(int orientation, int32_t position) {
  const bool vertical = orientation == kVertical;
  const Axis& axis = axes_[orientation];
  if (position > axis.scrollMax) {
    position = axis.scrollMax;
    // A bar that was ahead of the table falls back.
    FireLinks(vertical ? LinkEvent::kScrollRangeV : LinkEvent::kScrollRangeH);
  }
  position = std::max(position, GetScrollMin(orientation));
  if (position == axis.scrollPos) return;
  StoreScrollPos(orientation, position);
  FireLinks(vertical ? LinkEvent::kScrollPosV : LinkEvent::kScrollPosH);
}

void ICtrlTable::StoreScrollPos(int orientation, int position) {
  if (std::exchange(axes_[orientation].scrollPos, position) != position) {
    UpdateVisibleRange(orientation);
  }
  Update(CtrlUpdate::kContent);
}

void ICtrlTable::AttachScrollBar(int orientation, IControl* bar) {
  IControl*& attached = axes_[orientation].bar;
  if (attached) UnlinkScrollBar(*this, *attached);
  attached = bar;
  if (bar) LinkScrollBar(*this, *bar, orientation);
}

void ICtrlTable::ScrollIntoView(int orientation, int first, int last) {
  const bool vertical = orientation == kVertical;
  const int shownFirst = vertical ? fullRange_.firstRow : fullRange_.firstColumn;
  const int shownLast = vertical ? fullRange_.lastRow : fullRange_.lastColumn;
  const bool isWider = last - first > shownLast - shownFirst;
  if (first < shownFirst || (isWider && last > shownLast)) {
    SetScrollPos(orientation, first);
  } else if (last > shownLast) {
    SetScrollPos(orientation, FindScrollPosFor(orientation, last));
  }
}

void ICtrlTable::ScrollCellIntoView(STableCell cell) {
  if (selection_.IsEmpty()) return;
  ScrollIntoView(kVertical, cell.row, cell.row);
  ScrollIntoView(kHorizontal, cell.column, cell.column);
}

void ICtrlTable::ScrollSelectionIntoView() {
  if (selection_.IsEmpty()) return;
  ScrollIntoView(kVertical, selection_.firstRow, selection_.lastRow);
  ScrollIntoView(kHorizontal, selection_.firstColumn, selection_.lastColumn);
}

// --- As a control

void ICtrlTable::SetBounds(const SRect& rect) {
  if (GetBounds() == rect) return;
  bounds_ = rect;
  FireLinks(LinkEvent::kBoundsChanged);
  RefreshAxis(kVertical);
  RefreshAxis(kHorizontal);
  Update(CtrlUpdate::kBounds);
}

bool ICtrlTable::WriteLayout(SDataStream& stream) const {
  if (!IControl::WriteLayout(stream)) return false;
  const Axis& rows = axes_[kVertical];
  const Axis& columns = axes_[kHorizontal];
  stream.WriteValue(static_cast<int16_t>(selectionMode_));
  for (bool flag : {extendedSelection_, layoutFlag_, columns.headerShown, rows.headerShown,
                    columns.headerSelects, rows.headerSelects, resizable_}) {
    stream.WriteValue(flag);
  }
  stream.WriteEnum(defaultHAlign_);
  stream.WriteEnum(vAlign_);
  for (int value : {rows.count, columns.count, int{rows.defaultSize}, int{columns.defaultSize},
                    int{rows.firstSize}, int{columns.firstSize}}) {
    stream.WriteValue(static_cast<int16_t>(value));
  }
  return !stream.HasError();
}

bool ICtrlTable::ReadLayout(SDataStream& stream) {
  if (!IControl::ReadLayout(stream)) return false;
  Axis& rows = axes_[kVertical];
  Axis& columns = axes_[kHorizontal];
  const auto read = [&stream](int* value) {
    int16_t stored = 0;
    stream.ReadValue(&stored);
    *value = stored;
  };
  read(&selectionMode_);
  for (bool* flag : {&extendedSelection_, &layoutFlag_, &columns.headerShown, &rows.headerShown,
                     &columns.headerSelects, &rows.headerSelects, &resizable_}) {
    stream.ReadValue(flag);
  }
  stream.ReadEnum(&defaultHAlign_);
  stream.ReadEnum(&vAlign_);
  for (int* value : {&rows.count, &columns.count, &rows.defaultSize, &columns.defaultSize,
                     &rows.firstSize, &columns.firstSize}) {
    read(value);
  }
  for (Axis* axis : {&rows, &columns}) {
    axis->count = std::max(axis->count, 0);
    axis->alignments.assign(axis->count, std::nullopt);
  }
  return !stream.HasError();
}
