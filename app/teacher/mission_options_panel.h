#pragma once

#include "app/shell/box_controls.h"
#include "app/teacher/options_panel.h"

// A table for the keyboard, too: arrow keys go from cell to cell, and the space bar activates the
// marked one.
class SFocusableTable : public SBoxTable {
 public:
  bool AcceptsFocus() const override { return true; }
  bool TakesFocusOnClick() const override { return true; }
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
};

// Which activities are off, required or optional in each of the missions.
class SMissionOptionsPanel : public SOptionsPanel, private STableCallback {
 public:
  explicit SMissionOptionsPanel(SOrbTeacherOptionDlgScreen& dialog);

  SString GetTitle() const override;
  void Layout() override;
  void Show() override;
  bool HandleCommand(uint16_t id, uint16_t code) override;

 protected:
  bool ShowOptions() override;

 private:
  void LayoutTable(const SRect& rect);
  Answer PressCell(STableCell cell, bool& onBorder) override;
  bool Differs(int activity, int mission) const;
  void ShowAllCells(ICtrlTable& table) const;
  void ShowCell(ICtrlTable& table, STableCell cell) const;
  void Print() const;

  SFocusableTable table_;
  SBoxScrollBar scrollBar_;
  SSobStdStaticText hint_;
  SBoxButton defaults_;
  SBoxButton print_;
};
