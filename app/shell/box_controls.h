// The controls of the program's boxes and of the teacher's dialog: white text on the ground of the
// boxes, pale fields, dark text in them. They are set up as the standard ones (std_controls.h).
//
// Fields, lists and scroll bars are those of box_fields.h. Static texts are SSobStdStaticText,
// which are white already.
#pragma once

#include "framework/controls/standard/std_controls.h"
#include "framework/controls/standard/std_popup_menu.h"
#include "framework/controls/standard/std_table.h"
#include "framework/controls/standard/table_draw_procs.h"
#include "maker/application/box_fields.h"

class SSobScreen;

// Colours for what screens draw themselves, besides those of the fields.
namespace box_look {
inline constexpr SColor kText = 0xFFFFFF;
inline constexpr SColor kPaleText = 0xEA98A8;  // disabled, or beside the point
}  // namespace box_look

// A key cap, like the buttons in the art. The one that Return presses is bright.
class SBoxButton : public SSobStdButton {
 public:
  // Puts it on a screen, which hears what is done to it.
  void AddTo(SSobScreen& screen, uint16_t id, STextId textId, const SRect& rect, uint16_t font);

  void Draw(const SRect& area, SScreenPort& port) override;
  void Update(CtrlUpdate code) override;
};

class STOGroupBox : public SSobStdGroupBox {
 public:
  void Draw(const SRect& area, SScreenPort& port) override;
};

class SBoxCheckBox : public SSobStdCheckBox {
 protected:
  void DrawMark(SScreenPort& port, const SRect& box, SColor mark, SColor face) override;
  SColor GetTextColor() const override { return box_look::kText; }
  void DrawDisabledText(SScreenPort& port, const SRect& rect) override;
  void DrawFocusRect(SScreenPort& port, const SRect& rect) override;
};

// Radio buttons stand in an ICtrlRadioGroup, which must be added to the dialog's window itself.
class SBoxRadioBtn : public SSobStdRadioBtn {
 protected:
  void DrawMark(SScreenPort& port, const SRect& box, SColor mark, SColor face) override;
  SColor GetTextColor() const override { return box_look::kText; }
  void DrawDisabledText(SScreenPort& port, const SRect& rect) override;
  void DrawFocusRect(SScreenPort& port, const SRect& rect) override;
};

// The title beside the box is white, the items are dark on a pale ground.
class STPWTOPopup : public SSobStdPopupMenu {
 protected:
  SPopupColors GetColors() const override;
};

// Any number of rows can be marked by a click or the space bar.
class SBoxCheckList : public SSobCtrlCheckList {
 public:
  void DrawFrame(const SRect& rect, SDrawObj& port) override {
    DrawBoxField(rect, port, IsFocused());
  }
  void DrawBackground(const SRect&, SDrawObj&) override {}
};

// Flat and pale. The title of a selected cell is darker than the others.
class SBoxTableLook : public ICtrlTableDrawProcs {
 public:
  void DrawBackground(ICtrlTable& table, const SRect& bounds, const SRect& content,
                      SDrawObj& port) override;
  void DrawFrame(ICtrlTable&, const SRect&, SDrawObj&) override {}  // the ground's edge will do
  void DrawHeaderCell(ICtrlTable& table, STableCell cell, const SRect& rect, SDrawObj& port,
                      bool selected) override;
  void DrawSelection(ICtrlTable& table, STableCell cell, const SRect& rect, bool filled,
                     SDrawObj& port) override;
};

class SBoxTable : public SSobStdTable {
 public:
  SBoxTable() { SetDrawProcs(&look_); }
  void DrawFocusFrame(SDrawObj& port, const SRect& bounds) override;

 private:
  SBoxTableLook look_;
};

// Stands a scroll bar at the right edge of a list or table, as high as that, and joins the two.
template <class Control>
void JoinScrollBar(Control& control, SBoxScrollBar& bar, int32_t width = 16) {
  const SRect& rect = control.GetBounds();
  bar.SetBounds({rect.right, rect.top, rect.right + width, rect.bottom});
  control.AttachScrollBar(kVertical, &bar);
}
