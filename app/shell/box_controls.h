// The controls of the program's boxes and of the teacher's dialog: white text on the ground of the
// boxes, pale fields, dark text in them. They are set up as the standard ones (std_controls.h).
//
// Fields and lists are those of box_fields.h. Static texts are SSobStdStaticText, which are white
// already. Scroll bars are SSobStdScrollBar.
#pragma once

#include "framework/controls/std_controls.h"
#include "framework/controls/std_popup_menu.h"
#include "framework/controls/std_scroll_bar.h"
#include "maker/application/box_fields.h"

class SSobScreen;

// Colours for what screens draw themselves, besides those of the fields.
namespace box_look {
inline constexpr SColor kText = 0xFFFFFF;
inline constexpr SColor kPaleText = 0xEA98A8;  // disabled, or beside the point
}  // namespace box_look

// The one that Return presses is bright.
class SBoxButton : public SSobStdButton {
 public:
  // Puts it on a screen, which hears what is done to it.
  void AddTo(SSobScreen& screen, uint16_t id, int textId, const SRect& rect, uint16_t font);

  void Draw(const SRect& area, SScreenPort& port) override;
  void Update(CtrlUpdate code) override;
};

class STOGroupBox : public SSobStdGroupBox {
 protected:
  SColor GetTextColor() const override { return box_look::kText; }
};

class SBoxCheckBox : public SSobStdCheckBox {
 protected:
  SColor GetTextColor() const override { return box_look::kText; }
  void DrawDisabledText(SScreenPort& port, const SRect& rect) override;
  void DrawFocusRect(SScreenPort& port, const SRect& rect) override;
};

// Radio buttons stand in an ICtrlRadioGroup, which must be added to the dialog's window itself.
class SBoxRadioBtn : public SSobStdRadioBtn {
 protected:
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

// Stands a scroll bar at the right edge of a list or table, as high as that, and joins the two.
template <class Control>
void JoinScrollBar(Control& control, SSobStdScrollBar& bar, int32_t width = 16) {
  const SRect& rect = control.GetBounds();
  bar.SetBounds({rect.right, rect.top, rect.right + width, rect.bottom});
  control.AttachScrollBar(kVertical, &bar);
}
