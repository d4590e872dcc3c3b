// The list: a column of rows, of which one or several can be selected.
//
// In multiple selection Shift extends the selection from its anchor, Ctrl toggles single rows; in
// the toggle mode of check lists every click does. Letters typed one after the other find a row
// that begins with them. The looks that derive from it draw frame and background and show the rows
// with `DrawRows`.
//
// Its value is the current row: the selected one, or the anchor in multiple selection; -1 for none.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "framework/controls/behaviour/control.h"
#include "framework/controls/behaviour/list_items.h"
#include "framework/platform/events/idler.h"

class ICtrlList : public IControl, public SIdler {
 public:
  ICtrlList();
  ~ICtrlList() override;
  CtrlKind GetKind() const override { return CtrlKind::kList; }

  // --- Rows
  int AddItem(std::unique_ptr<ICtrlListItem> item) { return store_->AddItem(std::move(item)); }
  int GetItemCount() const { return store_->GetCount(); }
  ICtrlListItem* GetItem(int row) const { return store_->GetItem(row); }
  SString GetItemText(int row) const { return store_->GetItemText(row); }
  int FindItemText(const SString& text) const { return store_->FindText(text); }
  void DeleteItem(int row) { store_->DeleteItem(row); }
  void DeleteAllItems() { store_->DeleteAll(); }
  void SetSorted(bool on) { store_->SetSorted(on); }
  bool IsSorted() const { return store_->IsSorted(); }
  void SortItems() { store_->Sort(); }
  // Takes another store, with rows of its own; null: an empty one.
  void SetItemStore(std::unique_ptr<SCtrlListItemStore> store);
  SCtrlListItemStore& GetItemStore() const { return *store_; }

  // --- Setting up
  void SetFont(uint16_t fontId);
  uint16_t GetFont() const { return fontId_; }
  void SetMultiSelect(bool on);
  void SetToggleMode(bool on) { toggleMode_ = on; }
  void SetSelectable(bool on) { selectable_ = on; }
  void SetAcceptsFocus(bool on) { acceptsFocus_ = on; }
  void SetVariableRowHeights(bool on);
  void SetFixedRowHeight(int32_t height);                // 0: the first item is measured
  void AttachScrollBar(int orientation, IControl* bar);  // null: none

  // --- Selection
  bool IsRowSelected(int row) const;
  std::vector<int> GetSelectedRows() const;
  int GetSelectedCount() const;
  void SelectRow(int row, bool scrollIntoView);
  int GetCaretRow() const { return caretRow_; }  // the moving end, in multiple selection
  void SetCaretRow(int row);
  void MarkRow(int row);  // selects it beside others, without redrawing
  void ToggleCaretRow();
  void ExtendTo(int row);     // from the current row
  void ToggleRange(int row);  // while dragging in toggle mode

  // --- Geometry, in the control's coordinates
  SRect GetRowRect(int row) const;
  virtual int RowAtPoint(const SPoint& point, bool clamp) const;
  int32_t HeightOfRows(int first, int last) const;
  int GetTopRow() const { return topRow_; }

  // --- As a control
  bool AcceptsFocus() const override { return acceptsFocus_; }
  bool TakesFocusOnClick() const override { return true; }
  int32_t GetValue() const override { return currentRow_; }
  int32_t GetMaxValue() const override { return store_->GetLastIndex(); }
  void SetValue(int32_t row) override { SelectRow(row, true); }
  SString GetText() const override { return GetItemText(currentRow_); }
  void SetText(const SString& text) override;  // selects the first row of that text
  int32_t GetScrollPos(int orientation) const override;
  int32_t GetScrollMin(int) const override { return 0; }
  int32_t GetScrollMax(int orientation) const override;
  int32_t GetScrollPage(int orientation) const override;
  void SetScrollPos(int orientation, int32_t position) override;
  void MouseDown(const SPoint& point, bool doubleClick) override;
  void MouseUp() override;
  void CancelTracking() override { ICtrlList::MouseUp(); }
  void TrackMouse(const SPoint& point) override;
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  bool HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int count) override;
  bool UpdateMenuItem(uint16_t command, SMenuItem& item) override;
  bool DoCommand(uint16_t command) override;
  SRect GetFocusFrameRect() const override;
  void Update(CtrlUpdate code) override;
  bool WriteLayout(SDataStream& stream) const override;
  bool ReadLayout(SDataStream& stream) override;
  void Idle() override;

  // --- For the looks
  void DrawRows(SDrawObj& port, const SRect& rect);
  virtual void DrawRow(ICtrlListItem& item, const SRect& row, SDrawObj& port, bool selected,
                       bool focusFrame);
  virtual void DrawFrame(const SRect&, SDrawObj&) {}
  virtual void DrawBackground(const SRect&, SDrawObj&) {}
  virtual void DrawBelowRows(const SRect&, SDrawObj&) {}
  virtual void ScrolledRows(int /*oldTop*/, int /*newTop*/) {}  // and is redrawn
  virtual bool KeyDown(uint8_t code, const KeyEvent& event, char ch);
  virtual void CaretMoving(int /*row*/) {}

  // --- For the store
  void ItemsChanged(const SListChange& change);

 protected:
  // Collects what has to be redrawn; the outermost one has it done.
  class ChangeBracket {
   public:
    explicit ChangeBracket(ICtrlList& list);
    ~ChangeBracket();

   private:
    ICtrlList& list_;
  };
  const SRect& GetDirtyRect() const { return dirty_; }  // during Update(kContent)

  // A character with which somebody looks for a row.
  static bool IsTyped(const KeyEvent& event, char ch);

 private:
  // How a row is selected in multiple selection. The last two exist while a toggled range is being
  // drawn.
  enum Mark : uint8_t { kOff = 0, kOn = 1, kOffInverted = 2, kOnInverted = 3 };
  static bool IsShownSelected(uint8_t mark) { return mark == kOn || mark == kOffInverted; }

  SRect GetInner() const;
  int ClampRow(int row) const;
  void MarkDirty(const SRect& rect);
  void MarkRowsDirty(int first, int last);
  void MarkAllDirty();
  void EnsureRowHeight(SDrawObj& port);
  void UpdatePage();
  void MeasureItems(int first, int end);
  void UpdateScrollState();
  int FindLastVisible() const;
  bool IsRowShown(int row) const;
  int FindTopFor(int row) const;  // that shows this row as the last
  void SetTopRow(int row);
  template <class NewMark>
  void MoveCaret(int row, NewMark newMark);
  void ClearMarks();
  void SelectionMoved(int oldRow, int newRow);
  void ItemsInserted(const SListChange& change);
  void ItemsDeleted(const SListChange& change);
  void ItemsSorted(const SListChange& change);
  bool MoveSelection(int direction, bool extend);
  bool TypeAhead(char ch);
  void StartAutoScroll(int direction);
  void MoveTo(int row);  // the pointer or the auto-scroll, during a press

  std::unique_ptr<SCtrlListItemStore> store_;
  uint16_t fontId_ = 0;
  bool acceptsFocus_ = true;
  bool selectable_ = true;
  bool multiSelect_ = false;
  bool toggleMode_ = false;

  bool variableHeights_ = false;
  int32_t fixedRowHeight_ = 0;
  int32_t rowHeight_ = 1;  // below 2: not measured yet
  int rowsPerPage_ = 32767;
  int topRow_ = 0;
  int lastVisible_ = 0;
  int verticalMax_ = 0;
  int32_t widest_ = 0;
  int32_t horizontalMax_ = 0;
  int32_t offset_ = 0;  // scrolled to the side
  SWeakRef<IControl> bars_[2];

  int currentRow_ = -1;
  int caretRow_ = -1;
  std::vector<uint8_t> marks_;  // one a row in multiple selection, else none
  bool extending_ = false;      // what the present press or key does
  bool toggling_ = false;
  bool doubleClick_ = false;
  int clickedRow_ = -1;  // by the last press that wasn't the second half of a double click
  bool changedInPress_ = false;
  int autoScroll_ = 0;  // -1 up, 1 down
  SString typed_;       // letters that were typed in a row

  int changeDepth_ = 0;
  SRect dirty_;
};
