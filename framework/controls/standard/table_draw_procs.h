// How a table looks. The base draws the standard look; panels derive from it and change parts.
#pragma once

#include <cstdint>

#include "framework/controls/behaviour/table_model.h"
#include "framework/foundation/rect.h"

class ICtrlTable;
class SDrawObj;

class ICtrlTableDrawProcs {
 public:
  virtual ~ICtrlTableDrawProcs() = default;

  // The part of the bounds that holds cells.
  virtual SRect GetContentRect(const SRect& bounds) const {
    return {bounds.left + 1, bounds.top + 1, bounds.right - 2, bounds.bottom - 2};
  }
  // Pixels between neighbouring cells, for the grid.
  virtual int GetGridAllowance() const { return 1; }

  virtual void DrawBackground(ICtrlTable& table, const SRect& bounds, const SRect& content,
                              SDrawObj& port);
  virtual void DrawFrame(ICtrlTable& table, const SRect& bounds, SDrawObj& port);
  virtual void DrawGrid(ICtrlTable& table, const SRect& bounds, const SRect& content,
                        SDrawObj& port);
  virtual void DrawHeaderCell(ICtrlTable& table, STableCell cell, const SRect& rect, SDrawObj& port,
                              bool selected);
  // Marks a selected cell, filled or outlined.
  virtual void DrawSelection(ICtrlTable& table, STableCell cell, const SRect& rect, bool filled,
                             SDrawObj& port);
  virtual void DrawSecondaryRange(ICtrlTable& table, const SRect& rect, SDrawObj& port);
  // Whether the marks lie below the cells' content.
  virtual bool HighlightUnderContent() const { return true; }
};

// What every table has until it gets its own.
ICtrlTableDrawProcs& GetStandardTableDrawProcs();
