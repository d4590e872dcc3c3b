// The list and the table that stand directly in a window.
#pragma once

#include "framework/controls/behaviour/ctrl_list.h"
#include "framework/controls/behaviour/ctrl_table.h"
#include "framework/platform/native/native_ctrl.h"

class SNativeList : public SNativeCtrl<ICtrlList> {
 public:
  void Draw(SDrawObj& port, const SRect& rect) override;
  void DrawBackground(const SRect& rect, SDrawObj& port) override;
  void DrawFrame(const SRect& rect, SDrawObj& port) override;
  void DrawRow(ICtrlListItem& item, const SRect& row, SDrawObj& port, bool selected,
               bool focusFrame) override;
};

class STableCtrlNative : public SNativeCtrl<ICtrlTable> {
 public:
  void Draw(SDrawObj& port, const SRect& rect) override { DrawTable(port, rect); }
  void InvalidateRect(const SRect& rect) override;
};
