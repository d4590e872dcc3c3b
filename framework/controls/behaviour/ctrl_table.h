// The table: rows and columns of cells, with a header row and a header column that stay in place
// while the rest scrolls.
//
// Everything that holds for rows holds for columns in the same way, so most of it is written once,
// by Orientation: kVertical means rows and their heights, kHorizontal columns and their widths.
// Headers are row 0 and column 0.
//
// A table looks as its draw procedures say, and takes the pointer but no keys. The looks that
// derive from it bring changes to the screen.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "framework/controls/behaviour/control.h"
#include "framework/controls/behaviour/table_model.h"
#include "framework/platform/events/idler.h"

class ICtrlTableDrawProcs;

// All four are -1 when it is empty.
struct STableRange {
  int firstColumn = -1;
  int firstRow = -1;
  int lastColumn = -1;
  int lastRow = -1;

  STableRange() = default;
  STableRange(STableCell a, STableCell b);  // whichever comes first

  bool IsEmpty() const { return lastColumn < 0 || lastRow < 0; }
  bool Contains(STableCell cell) const;
  bool operator==(const STableRange&) const = default;
};

// What the owner of a table may want to hear of.
class STableCallback {
 public:
  enum Answer { kCancel = 0, kContinue = 1, kSecondaryRange = 2 };

  virtual ~STableCallback() = default;
  // A press hits the table. It may be cancelled, or drive the secondary range; clearing `onBorder`
  // prevents that it sizes a row or column.
  virtual Answer PressCell(STableCell, bool& /*onBorder*/) { return kContinue; }
  virtual void ReleasedAt(STableCell) {}
  virtual void SelectionChanged(const STableRange&) {}
  virtual void SecondaryRangeChanged(const STableRange&) {}
  virtual void RowResized(int /*row*/, int32_t /*oldHeight*/, int32_t /*newHeight*/) {}
  virtual void ColumnResized(int /*column*/, int32_t /*oldWidth*/, int32_t /*newWidth*/) {}
};

class ICtrlTable : public IControl, public SIdler {
 public:
  enum SelectionMode { kSelectNothing = 0, kSelectRows = 1, kSelectColumns = 2, kSelectCells = 3 };
  enum HighlightStyle { kFillSelected = 0, kOutlineAnchor = 1, kNoHighlight = 2 };

  ICtrlTable();
  ~ICtrlTable() override;
  CtrlKind GetKind() const override { return CtrlKind::kTable; }

  // --- Cells
  void SetSize(int rows, int columns);
  int GetRowCount() const { return axes_[kVertical].count; }
  int GetColumnCount() const { return axes_[kHorizontal].count; }
  void InsertRows(int at, int count);
  void DeleteRows(int at, int count);
  void InsertColumns(int at, int count);
  void DeleteColumns(int at, int count);
  void SetCellItem(STableCell cell, std::unique_ptr<ICtrlTableItem> item, bool redraw = true);
  ICtrlTableItem* GetCellItem(STableCell cell) const;
  SString GetCellText(STableCell cell) const;
  void DeleteAllItems();

  // --- Sizes in pixels. A negative default divides the content evenly; setting one row's height
  // then sets all. The default replaces what single rows had.
  int32_t GetRowHeight(int row) const { return GetCellSize(kVertical, row, GetContentRect()); }
  int32_t GetColumnWidth(int column) const {
    return GetCellSize(kHorizontal, column, GetContentRect());
  }
  // The size of a row or column within another content rectangle than the control's: for printing.
  int32_t GetCellSize(int orientation, int index, const SRect& content) const;
  void SetDefaultRowHeight(int32_t height) { SetDefaultSize(kVertical, height); }
  void SetDefaultColumnWidth(int32_t width) { SetDefaultSize(kHorizontal, width); }
  void SetRowHeight(int row, int32_t height) { SetCellSize(kVertical, row, height); }
  void SetColumnWidth(int column, int32_t width) { SetCellSize(kHorizontal, column, width); }
  void ResetRowHeights(int first, int last) { ResetCellSizes(kVertical, first, last); }
  void ResetColumnWidths(int first, int last) { ResetCellSizes(kHorizontal, first, last); }

  // --- Looks
  void SetHeaderRowShown(bool on) { SetHeaderShown(kVertical, on); }
  void SetHeaderColumnShown(bool on) { SetHeaderShown(kHorizontal, on); }
  bool IsHeaderRowShown() const { return axes_[kVertical].headerShown; }
  bool IsHeaderColumnShown() const { return axes_[kHorizontal].headerShown; }
  void SetHeaderFont(uint16_t fontId);
  void SetCellFont(uint16_t fontId);
  uint16_t GetHeaderFont() const { return headerFont_; }
  uint16_t GetCellFont() const { return cellFont_; }
  void SetDefaultAlignment(HAlign hAlign, VAlign vAlign);
  void SetRowAlignment(int row, std::optional<HAlign> hAlign);  // none: the default
  void SetColumnAlignment(int column, std::optional<HAlign> hAlign);
  void SetRowAlignWins(bool on) { rowAlignWins_ = on; }  // where row and column both have one
  HAlign GetCellAlignment(int row, int column) const;
  VAlign GetVAlign() const { return vAlign_; }
  void SetHighlightStyle(int style);
  void SetDrawProcs(ICtrlTableDrawProcs* procs);  // stay with the caller; null: the standard ones

  // --- What the pointer may do
  void SetSelectionMode(int mode);
  void SetExtendedSelection(bool on);  // Shift and dragging extend it
  void SetHeaderRowSelectsColumns(bool on) { axes_[kVertical].headerSelects = on; }
  void SetHeaderColumnSelectsRows(bool on) { axes_[kHorizontal].headerSelects = on; }
  // Lets the borders of headers size rows and columns.
  void SetResizable(bool on) { resizable_ = on; }
  void SetCallback(STableCallback* callback) { callback_ = callback; }  // stays with the caller

  // --- Selection
  STableCell GetAnchor() const { return anchor_; }
  const STableRange& GetSelection() const { return selection_; }
  STableRange GetSelectionBodyRange() const;                        // without headers
  void SelectCells(STableCell anchor, STableCell extent);           // as the selection mode allows
  virtual void SetSelection(STableCell anchor, STableCell extent);  // as it is
  void ScrollCellIntoView(STableCell cell);
  void ScrollSelectionIntoView();

  // --- Geometry, in the control's coordinates
  SRect GetContentRect() const;
  SRect GetCellRect(STableCell cell) const { return GetCellRangeRect({cell, cell}); }
  SRect GetCellRangeRect(const STableRange& range) const;
  // The cells that are shown whole.
  const STableRange& GetFullRange() const { return fullRange_; }

  struct Hit {
    STableCell cell;     // one past the last beyond the table
    int rowBorder = -1;  // the row whose lower edge is near
    int columnBorder = -1;
  };
  virtual Hit HitTestCell(const SPoint& point) const;

  // --- Drawing
  void DrawTable(SDrawObj& port, const SRect& clip);
  virtual void DrawFocusFrame(SDrawObj&, const SRect& /*bounds*/) {}
  // The classes that give the table its looks have its cells redrawn.
  virtual void InvalidateCells(const STableRange& range) {
    InvalidateRect(GetCellRangeRect(range));
  }
  virtual void InvalidateRect(const SRect& rect) = 0;

  // --- As a control. Its value is the anchor: column in the low half, row in the high one.
  void SetBounds(const SRect& rect) override;
  int32_t GetValue() const override;
  void SetValue(int32_t packedCell) override;
  int32_t GetScrollPos(int orientation) const override { return axes_[orientation].scrollPos; }
  int32_t GetScrollMin(int orientation) const override { return axes_[orientation].headerShown; }
  int32_t GetScrollMax(int orientation) const override { return axes_[orientation].scrollMax; }
  int32_t GetScrollPage(int orientation) const override;
  void SetScrollPos(int orientation, int32_t position) override;
  void AttachScrollBar(int orientation, IControl* bar);  // null: none
  void MouseDown(const SPoint& point, bool doubleClick) override;
  void MouseUp() override;
  void TrackMouse(const SPoint& point) override;
  SRect GetFocusFrameRect() const override { return kNoFocusFrame; }
  bool WriteLayout(SDataStream& stream) const override;
  bool ReadLayout(SDataStream& stream) override;
  void Idle() override;

 protected:
  virtual void StoreScrollPos(int orientation, int position);
  // A point in the coordinates of the control's bounds.
  virtual SPoint ToControlPoint(const SPoint& point) const { return point; }

 private:
  struct Axis {
    int count = 0;
    bool headerShown = false;
    bool headerSelects = false;  // a press in this header selects what it heads
    int32_t defaultSize = -1;
    int32_t firstSize = -1;  // of row or column 0, when above 0
    int scrollPos = 0;
    int scrollMax = 0;
    int autoScroll = 0;  // -1, 0 or 1 a step
    std::vector<std::optional<HAlign>> alignments;
    IControl* bar = nullptr;
  };
  enum class Press { kNone, kSelect, kWholeRows, kWholeColumns, kSizeRow, kSizeColumn };

  int32_t GetStoredSize(int orientation, int index) const;
  void SetDefaultSize(int orientation, int32_t size);
  void SetCellSize(int orientation, int index, int32_t size);
  void ResetCellSizes(int orientation, int first, int last);
  void SetHeaderShown(int orientation, bool on);
  void TakeCounts();
  void RowsOrColumnsChanged(int orientation, int at);

  void RefreshAxis(int orientation);
  void UpdateScrollMax(int orientation);
  void UpdateVisibleRange(int orientation);
  int32_t GetBodySize(int orientation) const;             // of the content, without the header
  int FindScrollPosFor(int orientation, int last) const;  // that shows this one whole, as the last
  void ScrollIntoView(int orientation, int first, int last);

  void StoreSelection(STableCell anchor, STableCell extent);
  int ClampToBody(int orientation, int index) const;
  struct AxisHit {
    int index;
    int border;  // -1: none is near
  };
  AxisHit HitAxis(int orientation, int32_t position, const SRect& content) const;
  bool IsSizing() const { return press_ == Press::kSizeRow || press_ == Press::kSizeColumn; }
  bool IsOnSizingBorder(const Hit& hit) const;
  bool BeginSizing(const Hit& hit);
  void BeginSelecting(const Hit& hit);
  void DragSize(const SPoint& point);
  void DragSelection(const SPoint& point);
  void EndSizing();

  void DrawHeaders(SDrawObj& port, const SRect& content, const SRect& clip);
  void DrawHeaderCell(SDrawObj& port, STableCell cell, HAlign hAlign, const SRect& rect,
                      const SRect& clip);
  void DrawBody(SDrawObj& port, const SRect& content, const SRect& clip);
  void DrawBodyCell(SDrawObj& port, STableCell cell, const SRect& rect);

  std::unique_ptr<SCtrlTableCellStore> model_;
  Axis axes_[2];  // by Orientation
  uint16_t headerFont_ = 0;
  uint16_t cellFont_ = 0;
  HAlign defaultHAlign_ = HAlign::kLeft;
  VAlign vAlign_ = VAlign::kMiddle;
  bool rowAlignWins_ = true;
  int highlightStyle_ = kFillSelected;
  ICtrlTableDrawProcs* drawProcs_;
  STableCallback* callback_ = nullptr;

  int selectionMode_ = kSelectCells;
  bool extendedSelection_ = false;
  bool resizable_ = false;
  bool layoutFlag_ = true;  // is stored in layouts, and means nothing here

  STableCell anchor_, extent_;
  STableRange selection_;
  STableRange partialRange_, fullRange_;
  // A second range, which a callback may have the pointer drive.
  STableCell secondaryAnchor_, secondaryExtent_;
  STableRange secondaryRange_;

  Press press_ = Press::kNone;
  bool secondaryPress_ = false;
  bool altPress_ = false;
  bool doubleClick_ = false;
  bool changedInPress_ = false;
  STableCell pointerCell_;
  int sizedIndex_ = -1;
  int32_t sizeAtPress_ = 0;
};
