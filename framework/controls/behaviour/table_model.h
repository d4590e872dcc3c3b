// The contents of a table: a grid of items, and the sizes of single rows and columns.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "framework/foundation/rect.h"
#include "framework/foundation/string.h"

class ICtrlTable;
class SDrawObj;

// A cell by its column and row, which count from 0.
struct STableCell {
  int column = -1;
  int row = -1;
  bool operator==(const STableCell&) const = default;
};

class ICtrlTableItem {
 public:
  virtual ~ICtrlTableItem() = default;

  bool SetString(const SString& text);  // answers whether it was another one
  const SString& GetString() const { return text_; }
  bool IsEmpty() const { return text_.IsEmpty(); }
  void Clear() { text_.Empty(); }

  virtual void Draw(const SRect& cell, SDrawObj& port, ICtrlTable* table, HAlign hAlign,
                    VAlign vAlign) = 0;

 private:
  SString text_;
};

// A text on one line.
class ICtrlTableStringItem : public ICtrlTableItem {
 public:
  void Draw(const SRect& cell, SDrawObj& port, ICtrlTable* table, HAlign hAlign,
            VAlign vAlign) override;
};

// A text that breaks into lines.
class ICtrlTableMultiLineStringItem : public ICtrlTableItem {
 public:
  void Draw(const SRect& cell, SDrawObj& port, ICtrlTable* table, HAlign hAlign,
            VAlign vAlign) override;
};

class SCtrlTableCellStore {
 public:
  SCtrlTableCellStore(int rows, int columns);

  int GetRowCount() const { return static_cast<int>(cells_.size()); }
  int GetColumnCount() const { return columns_; }

  // At least one row and one column. What falls outside is deleted.
  void SetSize(int rows, int columns);
  void InsertRows(int first, int count);
  void DeleteRows(int first, int count);
  void InsertColumns(int first, int count);
  void DeleteColumns(int first, int count);

  // Null empties the cell. Outside the grid the item is deleted.
  void SetCellItem(STableCell cell, std::unique_ptr<ICtrlTableItem> item);
  ICtrlTableItem* GetCellItem(STableCell cell) const;  // null for an empty cell, and outside
  SString GetCellText(STableCell cell) const;
  bool IsCellEmpty(STableCell cell) const;
  void DeleteAllItems();

  // Sizes of their own; -1 for none.
  void SetRowHeight(int row, int32_t height);
  int32_t GetRowHeight(int row) const;
  bool ResetRowHeights(int first, int last);  // answers whether there was one
  void SetColumnWidth(int column, int32_t width);
  int32_t GetColumnWidth(int column) const;
  bool ResetColumnWidths(int first, int last);

  bool IsChanged() const { return changed_; }
  void SetChanged(bool changed) { changed_ = changed; }

 private:
  using Row = std::vector<std::unique_ptr<ICtrlTableItem>>;

  std::vector<Row> cells_;
  int columns_;
  std::map<int, int32_t> rowHeights_;
  std::map<int, int32_t> columnWidths_;
  bool changed_ = false;
};
