// Shows one of several texts in a box, with a label before it. A press on the box opens the list of
// all, which lies above the window and may reach beyond it.
#pragma once

#include <memory>

#include "framework/controls/behaviour/ctrl_popup_menu.h"
#include "framework/platform/native/native_ctrl.h"

class SNativePopupMenu : public SNativeCtrl<ICtrlPopupMenu> {
 public:
  enum class Mode {
    kList,        // a field, with the list below it
    kMenuButton,  // a button, with a menu at the pointer: "-" is a line, the chosen item is checked
  };

  explicit SNativePopupMenu(Mode mode = Mode::kList);
  ~SNativePopupMenu() override;

  void FillWithFontFamilies();                   // the names of all fonts, sorted byte by byte
  void EnableItem(int32_t index, bool enabled);  // of a menu button

  // --- As a control. Tab and the loss of the focus choose the marked item.
  bool HitTest(const SPoint& point) const override;
  int HandleKey(uint8_t code, const KeyEvent& event, char ch) override;
  void Update(CtrlUpdate code) override;
  void Draw(SDrawObj& port, const SRect& rect) override;

  // --- The open list scrolls by items
  int32_t GetScrollPos(int) const override { return first_; }
  int32_t GetScrollMax(int) const override;
  void SetScrollPos(int, int32_t first) override;

 protected:
  bool ShowList(const std::optional<SPoint>& press) override;
  void HideList() override;
  void MarkAt(const SPoint& point) override;
  void MoveMark(int step) override;
  bool IsSeparator(int32_t item) const override;
  SRect GetRestArea(const SPoint& pointer) const override;

 private:
  struct List;

  bool IsMenu() const { return mode_ == Mode::kMenuButton; }
  SRect GetBoxRect() const;
  SRect PlaceList() const;
  SRect PlaceMenu(SPoint corner) const;
  int32_t GetRowCount() const;
  void Mark(int32_t item);
  void DrawList();
  void DrawItem(SDrawObj& port, const SRect& row, int32_t item) const;

  const Mode mode_;
  std::unique_ptr<List> list_;  // while it is open
  int32_t first_ = 0;           // the item of its first row
};
