#pragma once

#include <vector>

#include "framework/controls/ctrl_popup_menu.h"
#include "framework/platform/native_ctrl.h"

// Shows one of several texts in a box, with a label before it. A press opens the list of all.
class SNativePopupMenu : public SNativeCtrl<ICtrlPopupMenu> {
 public:
  void AddItem(const SString& text) override;
  SString GetItemText(int32_t index) const override;
  int32_t GetItemCount() const override { return static_cast<int32_t>(items_.size()); }
  void RemoveItem(int32_t index) override;
  void RemoveAllItems() override;
  void FillWithFontFamilies();  // the names of all fonts, sorted byte by byte

  void Draw(SDrawObj& port, const SRect& rect) override;
  // Returns when the list is closed again.
  void MouseDown(const SPoint& point, bool doubleClick) override;

 private:
  SRect GetBoxRect() const;

  std::vector<SString> items_;
};
