// The controls of the teacher's dialog: white text on the ground of the program's boxes, pale
// fields, dark text in them. They are set up as the standard ones (std_controls.h).
//
// Static texts are SSobStdStaticText, which are white already. Scroll bars are SSobStdScrollBar.
#pragma once

#include "framework/controls/std_controls.h"
#include "framework/controls/std_popup_menu.h"
#include "maker/application/box_fields.h"

// Colours for what panels draw themselves.
namespace to_look {
inline constexpr SColor kText = 0xFFFFFF;
inline constexpr SColor kPaleText = 0xEA98A8;  // disabled, or beside the point
inline constexpr SColor kFocus = 0xF844F8;
inline constexpr SColor kPaper = 0xFFEAE0;  // of fields and lists
inline constexpr SColor kPaperText = 0x1A060A;
}  // namespace to_look

// The one that Return presses is bright.
class STOButton : public SSobStdButton {
 public:
  void Draw(const SRect& area, SScreenPort& port) override;
  void Update(CtrlUpdate code) override;
};

class STOGroupBox : public SSobStdGroupBox {
 protected:
  SColor GetTextColor() const override { return to_look::kText; }
};

class STOCheckBox : public SSobStdCheckBox {
 protected:
  SColor GetTextColor() const override { return to_look::kText; }
  void DrawDisabledText(SScreenPort& port, const SRect& rect) override;
  void DrawFocusRect(SScreenPort& port, const SRect& rect) override;
};

// Radio buttons stand in an ICtrlRadioGroup, which must be added to the dialog's window itself.
class STORadioBtn : public SSobStdRadioBtn {
 protected:
  SColor GetTextColor() const override { return to_look::kText; }
  void DrawDisabledText(SScreenPort& port, const SRect& rect) override;
  void DrawFocusRect(SScreenPort& port, const SRect& rect) override;
};

// The title beside the box is white, the items are dark on a pale ground.
class STPWTOPopup : public SSobStdPopupMenu {
 protected:
  SPopupColors GetColors() const override;
};

using STOEditText = SBoxEditText;
using STOList = SBoxList;

// Any number of rows can be marked by a click or the space bar.
class STOCheckList : public SSobCtrlCheckList {
 public:
  void DrawFrame(const SRect& rect, SDrawObj& port) override {
    DrawBoxField(rect, port, IsFocused());
  }
  void DrawBackground(const SRect&, SDrawObj&) override {}
};
