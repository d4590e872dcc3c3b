// The table on a screen. A new selection redraws only the cells that it changes.
#pragma once

#include "framework/controls/behaviour/ctrl_table.h"
#include "framework/controls/on_screen/sob_ctrl.h"

class SSobStdTable : public SSobCtrl<ICtrlTable> {
 public:
  void SetShowsButtonCursor(bool on) { showsButtonCursor_ = on; }  // over its cells

  void SetSelection(STableCell anchor, STableCell extent) override;
  void InvalidateRect(const SRect& rect) override;
  void DrawFocusFrame(SDrawObj& port, const SRect& bounds) override;
  void Update(CtrlUpdate code) override;
  void Draw(const SRect& area, SScreenPort& port) override { DrawTable(port, area); }

 protected:
  SPoint ToControlPoint(const SPoint& point) const override {
    return sob_ctrl::ToScreen(*this, point);
  }

 private:
  bool showsButtonCursor_ = false;
  bool selecting_ = false;
};
