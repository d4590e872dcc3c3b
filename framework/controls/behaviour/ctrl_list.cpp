#include "framework/controls/behaviour/ctrl_list.h"

#include <algorithm>
#include <utility>

#include "framework/controls/behaviour/ctrl_popup_menu.h"
#include "framework/controls/behaviour/ctrl_scroll_bar.h"
#include "framework/foundation/data_stream.h"
#include "framework/platform/drawing/draw_obj.h"
#include "framework/platform/windows/window.h"

namespace {
constexpr int kFrame = 2;  // between the bounds and the rows
}

// --- Redrawing

ICtrlList::ChangeBracket::ChangeBracket(ICtrlList& list) : list_(list) {
  if (list_.changeDepth_++ == 0) list_.dirty_ = SRect();
}

ICtrlList::ChangeBracket::~ChangeBracket() {
  if (list_.changeDepth_ == 1 && !list_.dirty_.IsEmpty()) {
    list_.Update(CtrlUpdate::kContent);
    list_.dirty_ = SRect();
  }
  --list_.changeDepth_;
}

void ICtrlList::MarkDirty(const SRect& rect) { dirty_.Union(rect); }

void ICtrlList::MarkRowsDirty(int first, int last) {
  for (int row : {first, last}) {
    if (row >= 0) MarkDirty(GetRowRect(row));
  }
}

void ICtrlList::MarkAllDirty() {
  SRect inner = GetBounds();
  MarkDirty(inner.Inset(1, 1));
}

ICtrlList::ICtrlList() : store_(std::make_unique<SCtrlListItemStore>()) { store_->SetOwner(this); }
ICtrlList::~ICtrlList() = default;

// --- Setting up

void ICtrlList::SetFont(uint16_t fontId) {
  if (std::exchange(fontId_, fontId) == fontId) return;
  rowHeight_ = 1;
  MeasureItems(0, GetItemCount());
}

void ICtrlList::SetItemStore(std::unique_ptr<SCtrlListItemStore> store) {
  const ChangeBracket bracket(*this);
  store_ = store ? std::move(store) : std::make_unique<SCtrlListItemStore>();
  store_->SetOwner(this);
  marks_.assign(multiSelect_ ? GetItemCount() : 0, kOff);
  currentRow_ = ClampRow(currentRow_);
  caretRow_ = ClampRow(caretRow_);
  rowHeight_ = 1;
  MeasureItems(0, GetItemCount());
  UpdateScrollState();
  MarkAllDirty();
}

void ICtrlList::SetMultiSelect(bool on) {
  if (multiSelect_ == on) return;
  if (!on) SelectRow(-1, false);
  multiSelect_ = on;
  marks_.assign(on ? GetItemCount() : 0, kOff);
  if (on && currentRow_ >= 0) marks_[currentRow_] = kOn;
}

void ICtrlList::SetVariableRowHeights(bool on) {
  variableHeights_ = on;
  UpdateScrollState();
}

void ICtrlList::SetFixedRowHeight(int32_t height) {
  fixedRowHeight_ = height;
  rowHeight_ = 1;
  MeasureItems(0, 0);
}

void ICtrlList::AttachScrollBar(int orientation, IControl* bar) {
  SWeakRef<IControl>& attached = bars_[orientation];
  if (attached) UnlinkScrollBar(*this, *attached);
  attached = bar;
  if (!bar) return;
  if (orientation == kHorizontal) MeasureItems(0, GetItemCount());
  LinkScrollBar(*this, *bar, orientation);
}

// --- Geometry

SRect ICtrlList::GetInner() const {
  SRect inner = GetBounds();
  return inner.Inset(kFrame, kFrame);
}

int ICtrlList::ClampRow(int row) const { return std::clamp(row, -1, store_->GetLastIndex()); }

int32_t ICtrlList::HeightOfRows(int first, int last) const {
  if (!variableHeights_) return std::max(last - first + 1, 0) * rowHeight_;
  int32_t height = 0;
  for (int row = first; row <= last; ++row) {
    if (const ICtrlListItem* item = GetItem(row)) height += item->GetRowHeight();
  }
  return height;
}

SRect ICtrlList::GetRowRect(int row) const {
  const SRect inner = GetInner();
  SRect rect = inner;
  rect.left -= offset_;
  rect.top = row < topRow_ ? inner.top : inner.top + HeightOfRows(topRow_, row - 1);
  rect.top = std::min(rect.top, inner.bottom);
  rect.bottom = row < topRow_ ? rect.top : rect.top + HeightOfRows(row, row);
  rect.bottom = std::min(rect.bottom, inner.bottom);
  return rect;
}

int ICtrlList::RowAtPoint(const SPoint& point, bool clamp) const {
  const int32_t y = std::max(point.y - GetInner().top, 0);
  int row = topRow_;
  if (point.y < GetBounds().top) {
    row = topRow_ - 1;
  } else if (!variableHeights_) {
    row = topRow_ + std::min(y / std::max(rowHeight_, 1), rowsPerPage_);
  } else {
    while (row <= store_->GetLastIndex() && HeightOfRows(topRow_, row) <= y) ++row;
  }
  return clamp ? std::clamp(row, 0, std::max(store_->GetLastIndex(), 0)) : row;
}

void ICtrlList::EnsureRowHeight(SDrawObj& port) {
  if (variableHeights_ || rowHeight_ >= 2 || GetItemCount() == 0) return;
  const SDrawState state(port);
  port.SetFont(fontId_);
  rowHeight_ = fixedRowHeight_ > 0 ? fixedRowHeight_ : GetItem(0)->GetHeight(port);
  UpdatePage();
}

void ICtrlList::UpdatePage() {
  if (rowHeight_ >= 2) rowsPerPage_ = std::max(GetInner().GetHeight() / rowHeight_, 0);
  UpdateScrollState();
}

// Has these items lay themselves out for the window that the list is in.
void ICtrlList::MeasureItems(int first, int end) {
  if (!GetWindow() || !GetWindow()->IsOpen()) return;
  SDrawObj& port = GetWindow()->GetDrawObj();
  {
    const SDrawState state(port);
    port.SetFont(fontId_);
    for (int row = first; row < end; ++row) {
      GetItem(row)->Measure(port, GetInner().GetWidth(), fontId_);
    }
  }
  if (bars_[kHorizontal]) {
    if (first == 0) widest_ = 0;
    for (int row = first; row < end; ++row) widest_ = std::max(widest_, GetItem(row)->GetWidth());
  }
  EnsureRowHeight(port);
  UpdateScrollState();
}

// --- Scrolling

int32_t ICtrlList::GetScrollPos(int orientation) const {
  return orientation == kVertical ? topRow_ : offset_;
}

int32_t ICtrlList::GetScrollMax(int orientation) const {
  return orientation == kVertical ? verticalMax_ : horizontalMax_;
}

int32_t ICtrlList::GetScrollPage(int orientation) const {
  return orientation == kVertical ? lastVisible_ - topRow_ : GetBounds().GetWidth() - 5;
}

int ICtrlList::FindTopFor(int row) const {
  if (!variableHeights_) return std::max(row - rowsPerPage_ + 1, 0);
  const int32_t height = GetInner().GetHeight();
  int top = row;
  while (top > 0 && HeightOfRows(top - 1, row) <= height) --top;
  return std::max(top, 0);
}

int ICtrlList::FindLastVisible() const {
  if (!variableHeights_) return topRow_ + rowsPerPage_ - 1;
  const int32_t height = GetInner().GetHeight();
  int last = topRow_;
  while (last < store_->GetLastIndex() && HeightOfRows(topRow_, last + 1) <= height) ++last;
  return last;
}

void ICtrlList::UpdateScrollState() {
  const ChangeBracket bracket(*this);
  const int verticalMax = GetItemCount() == 0 ? 0 : FindTopFor(store_->GetLastIndex());
  if (std::exchange(verticalMax_, verticalMax) != verticalMax) {
    MarkAllDirty();
    FireLinks(LinkEvent::kScrollRangeV);
  }
  if (topRow_ > verticalMax_) SetTopRow(verticalMax_);
  const int lastVisible = FindLastVisible();
  if (std::exchange(lastVisible_, lastVisible) != lastVisible) {
    MarkAllDirty();
    FireLinks(LinkEvent::kScrollPageV);
  }
  if (!bars_[kHorizontal]) return;
  const int32_t horizontalMax = std::max(widest_ - GetScrollPage(kHorizontal), 0);
  if (std::exchange(horizontalMax_, horizontalMax) != horizontalMax) {
    MarkAllDirty();
    FireLinks(LinkEvent::kScrollRangeH);
  }
}

void ICtrlList::SetTopRow(int row) {
  if (topRow_ == row) return;
  const ChangeBracket bracket(*this);
  const int old = std::exchange(topRow_, row);
  MarkAllDirty();
  FireLinks(LinkEvent::kScrollPosV);
  UpdateScrollState();
  ScrolledRows(old, row);
}

void ICtrlList::SetScrollPos(int orientation, int32_t position) {
  const int32_t place = std::clamp(position, 0, GetScrollMax(orientation));
  if (orientation == kVertical) return SetTopRow(place);
  if (std::exchange(offset_, place) == place) return;
  const ChangeBracket bracket(*this);
  MarkAllDirty();
  FireLinks(LinkEvent::kScrollPosH);
}

// --- Changes of the rows

void ICtrlList::ItemsChanged(const SListChange& change) {
  const ChangeBracket bracket(*this);
  const int oldRow = currentRow_;
  const int oldCount = GetSelectedCount();
  clickedRow_ = -1;
  switch (change.kind) {
    case SListChange::kSorted:
      ItemsSorted(change);
      break;
    case SListChange::kInserted:
      ItemsInserted(change);
      break;
    case SListChange::kDeleted:
      ItemsDeleted(change);
      break;
    case SListChange::kCleared:
      marks_.clear();
      currentRow_ = caretRow_ = -1;
      widest_ = offset_ = 0;
      FireLinks(LinkEvent::kScrollPosH);
      break;
  }
  MarkAllDirty();
  UpdateScrollState();
  if (change.kind != SListChange::kSorted) FireLinks(LinkEvent::kRangeChanged);
  const bool moved = oldRow != currentRow_;
  if (moved) SelectionMoved(oldRow, currentRow_);
  if (change.kind != SListChange::kSorted && (moved || oldCount != GetSelectedCount())) {
    PostNotify(kNotifyValueChanged);
  }
}

void ICtrlList::ItemsInserted(const SListChange& change) {
  const int count = change.end - change.first;
  if (multiSelect_) marks_.insert(marks_.begin() + change.first, count, kOff);
  if (currentRow_ >= change.first) currentRow_ += count;
  if (caretRow_ >= change.first) caretRow_ += count;
  MeasureItems(change.first, change.end);
}

void ICtrlList::ItemsDeleted(const SListChange& change) {
  const int count = change.end - change.first;
  const auto follow = [&](int row) { return row >= change.end ? row - count : row; };
  const bool lostCurrent = currentRow_ >= change.first && currentRow_ < change.end;
  currentRow_ = ClampRow(follow(currentRow_));
  caretRow_ = ClampRow(follow(caretRow_));
  if (!multiSelect_) return;
  marks_.erase(marks_.begin() + change.first, marks_.begin() + change.end);
  if (lostCurrent) {
    const std::vector<int> selected = GetSelectedRows();
    currentRow_ = selected.empty() ? -1 : selected.front();
  }
}

void ICtrlList::ItemsSorted(const SListChange& change) {
  const auto follow = [&](int row) { return row < 0 ? row : change.places[row]; };
  currentRow_ = follow(currentRow_);
  caretRow_ = follow(caretRow_);
  const auto old = marks_;
  for (size_t row = 0; row < old.size(); ++row) marks_[change.places[row]] = old[row];
}

// --- As a control

SRect ICtrlList::GetFocusFrameRect() const {
  SRect rect = GetBounds();
  for (const IControl* bar : bars_) {
    if (bar) rect.Union(bar->GetBounds());
  }
  return rect;
}

void ICtrlList::Update(CtrlUpdate code) {
  if (code != CtrlUpdate::kBounds) return;
  UpdatePage();
  MeasureItems(0, GetItemCount());
}

bool ICtrlList::WriteLayout(SDataStream& stream) const {
  IControl::WriteLayout(stream);
  stream.WriteValue(acceptsFocus_);
  stream.WriteValue(variableHeights_);
  stream.WriteValue(static_cast<int16_t>(fixedRowHeight_));
  return store_->WriteLayout(stream);
}

bool ICtrlList::ReadLayout(SDataStream& stream) {
  int16_t fixedRowHeight = 0;
  IControl::ReadLayout(stream);
  stream.ReadValue(&acceptsFocus_);
  stream.ReadValue(&variableHeights_);
  stream.ReadValue(&fixedRowHeight);
  fixedRowHeight_ = fixedRowHeight;
  return store_->ReadLayout(stream);
}

// --- Drawing

void ICtrlList::DrawRow(ICtrlListItem& item, const SRect& row, SDrawObj& port, bool selected,
                        bool focusFrame) {
  item.Draw(row, port, selected, *this, focusFrame);
}

void ICtrlList::DrawRows(SDrawObj& port, const SRect& rect) {
  EnsureRowHeight(port);
  const SDrawState state(port);
  port.SetFont(fontId_);
  DrawBackground(rect, port);
  DrawFrame(rect, port);
  SRect inner = rect;
  inner.Inset(kFrame, kFrame);
  port.PushClip();
  port.ClipTo(inner, true);
  SRect row(inner.left - offset_, inner.top, inner.right, inner.top);
  const int end =
      variableHeights_ ? GetItemCount() : std::min(topRow_ + rowsPerPage_, GetItemCount());
  for (int i = topRow_; i < end && row.top < inner.bottom; ++i) {
    row.bottom = row.top + HeightOfRows(i, i);
    DrawRow(*GetItem(i), row, port, IsRowSelected(i), multiSelect_ && i == caretRow_);
    row.top = row.bottom;
  }
  if (row.top < inner.bottom) DrawBelowRows({inner.left, row.top, inner.right, inner.bottom}, port);
  port.PopClip();
}
