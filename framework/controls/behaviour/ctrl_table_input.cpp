// The selection of a table, and what the pointer does to it.
#include <algorithm>
#include <utility>

#include "framework/controls/behaviour/ctrl_table.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/window_proc.h"
#include "framework/platform/windows/cursor.h"

namespace {

constexpr int kAutoScrollMs = 80;
// How near the pointer has to be to a border, and how small cells can be made by it; by
// Orientation.
constexpr int kBorderZone[] = {3, 5};
constexpr int32_t kSmallestSize[] = {4, 10};
constexpr int kCursorPart[] = {3, 2};  // of ShowSizingCursor

bool IsOnlyKey(uint16_t key) { return (GetModifiers() & ~(kModCapsLock | kModRightButton)) == key; }

}  // namespace

// --- Selection

int32_t ICtrlTable::GetValue() const {
  return static_cast<int32_t>(static_cast<uint32_t>(anchor_.row) << 16 |
                              static_cast<uint16_t>(anchor_.column));
}

void ICtrlTable::SetValue(int32_t packedCell) {
  const STableCell cell{static_cast<int16_t>(packedCell), static_cast<int16_t>(packedCell >> 16)};
  SelectCells(cell, cell);
}

void ICtrlTable::SetSelectionMode(int mode) {
  if (std::exchange(selectionMode_, mode) != mode && !selection_.IsEmpty()) {
    SelectCells(anchor_, extent_);
  }
}

void ICtrlTable::SetExtendedSelection(bool on) {
  extendedSelection_ = on;
  if (!on && !(anchor_ == extent_)) SelectCells(anchor_, anchor_);
}

STableRange ICtrlTable::GetSelectionBodyRange() const {
  const int row = IsHeaderRowShown();
  const int column = IsHeaderColumnShown();
  return {{std::max(selection_.firstColumn, column), std::max(selection_.firstRow, row)},
          {std::max(selection_.lastColumn, column), std::max(selection_.lastRow, row)}};
}

void ICtrlTable::StoreSelection(STableCell anchor, STableCell extent) {
  if (secondaryPress_) {
    if (secondaryAnchor_ == anchor && secondaryExtent_ == extent) return;
    secondaryAnchor_ = anchor;
    secondaryExtent_ = extent;
    secondaryRange_ = {anchor, extent};
    if (IsPressed() && callback_) callback_->SecondaryRangeChanged(secondaryRange_);
    return;
  }
  if (anchor_ == anchor && extent_ == extent) return;
  anchor_ = anchor;
  extent_ = extent;
  selection_ = {anchor, extent};
  FireLinks(LinkEvent::kValueChanged);
  if (callback_) callback_->SelectionChanged(selection_);
  if (IsPressed()) {
    changedInPress_ = true;
  } else {
    PostNotify(kNotifyValueChanged);
  }
}

void ICtrlTable::SetSelection(STableCell anchor, STableCell extent) {
  StoreSelection(anchor, extent);
  Update(CtrlUpdate::kContent);
}

int ICtrlTable::ClampToBody(int orientation, int index) const {
  const int first = axes_[orientation].headerShown;
  return std::clamp(index, first, std::max(axes_[orientation].count - 1, first));
}

void ICtrlTable::SelectCells(STableCell anchor, STableCell extent) {
  const int firstRow = IsHeaderRowShown();
  const int firstColumn = IsHeaderColumnShown();
  const auto clampRows = [&] {
    for (STableCell* cell : {&anchor, &extent}) cell->row = ClampToBody(kVertical, cell->row);
  };
  const auto clampColumns = [&] {
    for (STableCell* cell : {&anchor, &extent}) {
      cell->column = ClampToBody(kHorizontal, cell->column);
    }
  };
  const auto takeRows = [&](int from) {
    clampRows();
    anchor.column = from;
    extent.column = GetColumnCount() - 1;
  };
  const auto takeColumns = [&](int from) {
    clampColumns();
    anchor.row = from;
    extent.row = GetRowCount() - 1;
  };
  // From the headers whole rows and columns are selected, the headers with them.
  if (press_ == Press::kWholeRows) {
    if (IsHeaderRowShown() && (anchor.row == 0 || extent.row == 0)) return;
    takeRows(0);
  } else if (press_ == Press::kWholeColumns) {
    if (IsHeaderColumnShown() && (anchor.column == 0 || extent.column == 0)) return;
    takeColumns(0);
  } else if (selectionMode_ == kSelectRows) {
    takeRows(firstColumn);
  } else if (selectionMode_ == kSelectColumns) {
    takeColumns(firstRow);
  } else if (selectionMode_ == kSelectCells) {
    clampRows();
    clampColumns();
  }
  if (!secondaryPress_) return SetSelection(anchor, extent);
  StoreSelection(anchor, extent);
  Update(CtrlUpdate::kContent);
}

// --- Where the pointer is

ICtrlTable::AxisHit ICtrlTable::HitAxis(int orientation, int32_t position,
                                        const SRect& content) const {
  const Axis& axis = axes_[orientation];
  const int zone = kBorderZone[orientation];
  int32_t edge = orientation == kVertical ? content.top : content.left;
  if (axis.headerShown) {
    edge += GetCellSize(orientation, 0, content);
    if (position <= edge) return {0, edge - position <= zone ? 0 : -1};
  } else if (position <= edge) {
    return {-1, -1};
  }
  AxisHit hit{axis.scrollPos, -1};
  for (; hit.index < axis.count; ++hit.index) {
    edge += GetCellSize(orientation, hit.index, content);
    if (std::abs(position - edge) <= zone) hit.border = hit.index;
    if (position <= edge) break;
  }
  return hit;
}

ICtrlTable::Hit ICtrlTable::HitTestCell(const SPoint& point) const {
  const SRect content = GetContentRect();
  const SPoint place = ToControlPoint(point);
  const AxisHit row = HitAxis(kVertical, place.y, content);
  const AxisHit column = HitAxis(kHorizontal, place.x, content);
  return {{column.index, row.index}, row.border, column.border};
}

// Heights are sized in the header column, widths in the header row; the headers themselves keep
// theirs.
bool ICtrlTable::IsOnSizingBorder(const Hit& hit) const {
  const int firstRow = IsHeaderRowShown();
  const int firstColumn = IsHeaderColumnShown();
  return (IsHeaderColumnShown() && hit.cell.column == 0 && hit.rowBorder >= firstRow) ||
         (IsHeaderRowShown() && hit.cell.row == 0 && hit.columnBorder >= firstColumn);
}

// --- Presses

void ICtrlTable::MouseDown(const SPoint& point, bool doubleClick) {
  SetPressed(true, LinkEvent::kMouseDown);
  press_ = Press::kNone;
  secondaryPress_ = changedInPress_ = false;
  for (Axis& axis : axes_) axis.autoScroll = 0;
  doubleClick_ = doubleClick;
  altPress_ = IsOnlyKey(kModAlt);
  pointerCell_ = STableCell();

  const Hit hit = HitTestCell(point);
  bool onBorder = resizable_ && IsOnSizingBorder(hit);
  if (callback_) {
    const STableCallback::Answer answer = callback_->PressCell(hit.cell, onBorder);
    if (answer == STableCallback::kCancel) return CancelTracking();
    secondaryPress_ = answer == STableCallback::kSecondaryRange;
  }
  pointerCell_ = hit.cell;
  if (onBorder && !secondaryPress_ && BeginSizing(hit)) return;
  BeginSelecting(hit);
}

bool ICtrlTable::BeginSizing(const Hit& hit) {
  const bool sizesRow = IsHeaderColumnShown() && hit.cell.column == 0 && hit.rowBorder >= 0;
  press_ = sizesRow ? Press::kSizeRow : Press::kSizeColumn;
  sizedIndex_ = sizesRow ? hit.rowBorder : hit.columnBorder;
  if (sizesRow) {
    pointerCell_.row = sizedIndex_;
    sizeAtPress_ = GetRowHeight(sizedIndex_);
  } else {
    pointerCell_.column = sizedIndex_;
    sizeAtPress_ = GetColumnWidth(sizedIndex_);
  }
  return true;
}

void ICtrlTable::BeginSelecting(const Hit& hit) {
  const bool inHeaderColumn = IsHeaderColumnShown() && hit.cell.column == 0;
  const bool inHeaderRow = IsHeaderRowShown() && hit.cell.row == 0;
  if (selectionMode_ == kSelectNothing || (inHeaderColumn && !axes_[kHorizontal].headerSelects) ||
      (inHeaderRow && !axes_[kVertical].headerSelects)) {
    return MouseUp();
  }
  if (inHeaderColumn && inHeaderRow) {
    SetSelection({0, 0}, {GetColumnCount() - 1, GetRowCount() - 1});
    return MouseUp();
  }
  if (altPress_) return;
  press_ = inHeaderColumn ? Press::kWholeRows : inHeaderRow ? Press::kWholeColumns : Press::kSelect;
  const bool extends = extendedSelection_ && !secondaryPress_ && IsOnlyKey(kModShift);
  SelectCells(extends ? anchor_ : hit.cell, hit.cell);
}

void ICtrlTable::TrackMouse(const SPoint& point) {
  IControl::TrackMouse(point);
  if (IsPressed()) return IsSizing() ? DragSize(point) : DragSelection(point);
  if (!resizable_ || !(IsHeaderRowShown() || IsHeaderColumnShown())) return;
  const Hit hit = HitTestCell(point);
  const bool onBorder = IsPointerInside() && IsOnSizingBorder(hit);
  const bool sizesRow = IsHeaderColumnShown() && hit.cell.column == 0 && hit.rowBorder >= 0;
  ShowSizingCursor(onBorder ? kCursorPart[sizesRow ? kVertical : kHorizontal] : 0);
}

void ICtrlTable::DragSize(const SPoint& point) {
  const int orientation = press_ == Press::kSizeRow ? kVertical : kHorizontal;
  ShowSizingCursor(kCursorPart[orientation]);
  if (!IsPointerInside()) return;
  const SRect content = GetContentRect();
  const SPoint place = ToControlPoint(point);
  int32_t start = orientation == kVertical ? content.top : content.left;
  if (axes_[orientation].headerShown) start += GetCellSize(orientation, 0, content);
  for (int i = axes_[orientation].scrollPos; i < sizedIndex_; ++i) {
    start += GetCellSize(orientation, i, content);
  }
  const int32_t size = (orientation == kVertical ? place.y : place.x) - start;
  SetCellSize(orientation, sizedIndex_, std::max(size, kSmallestSize[orientation]));
}

void ICtrlTable::DragSelection(const SPoint& point) {
  pointerCell_ = HitTestCell(point).cell;
  const bool beyond =
      !IsPointerInside() ||
      (IsHeaderColumnShown() && press_ != Press::kWholeRows && pointerCell_.column == 0) ||
      (IsHeaderRowShown() && press_ != Press::kWholeColumns && pointerCell_.row == 0);
  const auto direction = [&](int index, int first, int last) {
    return !beyond ? 0 : index < first ? -1 : index >= last ? 1 : 0;
  };
  const int rows = direction(pointerCell_.row, partialRange_.firstRow, partialRange_.lastRow);
  const int columns =
      direction(pointerCell_.column, partialRange_.firstColumn, partialRange_.lastColumn);
  if (rows != axes_[kVertical].autoScroll || columns != axes_[kHorizontal].autoScroll) {
    axes_[kVertical].autoScroll = rows;
    axes_[kHorizontal].autoScroll = columns;
    if (rows != 0 || columns != 0) {
      StartIdler(this, kAutoScrollMs);
    } else {
      StopIdler(this);
    }
  }
  if (beyond || altPress_) return;
  const STableCell anchor = secondaryPress_ ? secondaryAnchor_ : anchor_;
  SelectCells(extendedSelection_ ? anchor : pointerCell_, pointerCell_);
}

void ICtrlTable::Idle() {
  STableCell target = pointerCell_;
  bool moved = false;
  for (int orientation : {kVertical, kHorizontal}) {
    const Axis& axis = axes_[orientation];
    if (axis.autoScroll == 0) continue;
    const int old = axis.scrollPos;
    SetScrollPos(orientation, old + axis.autoScroll);
    moved |= axis.scrollPos != old;
    const bool vertical = orientation == kVertical;
    const int last = vertical ? partialRange_.lastRow : partialRange_.lastColumn;
    const int reached = axis.autoScroll < 0 ? axis.scrollPos : last + 1;
    if (vertical) {
      target.row = reached;
    } else {
      target.column = reached;
    }
  }
  if (altPress_ || !moved) return;
  const STableCell anchor = secondaryPress_ ? secondaryAnchor_ : anchor_;
  SelectCells(extendedSelection_ ? anchor : target, target);
}

void ICtrlTable::EndSizing() {
  const bool sizedRow = press_ == Press::kSizeRow;
  const int32_t size = sizedRow ? GetRowHeight(sizedIndex_) : GetColumnWidth(sizedIndex_);
  press_ = Press::kNone;
  ShowSizingCursor(0);
  // Bars were not told while the border moved.
  FireLinks(sizedRow ? LinkEvent::kScrollRangeV : LinkEvent::kScrollRangeH);
  if (size == sizeAtPress_ || !callback_) return;
  if (sizedRow) {
    callback_->RowResized(sizedIndex_, sizeAtPress_, size);
  } else {
    callback_->ColumnResized(sizedIndex_, sizeAtPress_, size);
  }
}

void ICtrlTable::MouseUp() {
  IControl::MouseUp();
  StopIdler(this);
  if (IsSizing()) {
    EndSizing();
  } else if (secondaryPress_) {
    StoreSelection(STableCell(), STableCell());
    Update(CtrlUpdate::kContent);
  } else {
    if (changedInPress_) PostNotify(kNotifyValueChanged);
    if (doubleClick_) PostNotify(kNotifyDoubleClick);
  }
  press_ = Press::kNone;
  secondaryPress_ = false;
  if (callback_) callback_->ReleasedAt(pointerCell_);
}
