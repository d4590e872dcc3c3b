// The two kinds of control on the page of Play and Practice, which stand on a dark ground.
#pragma once

#include "framework/controls/on_screen/sob_edit_text.h"
#include "framework/controls/standard/std_popup_menu.h"

// A number. The caret and what is selected are marked in the colour of the popups' lines.
class SPlayPracticeEditText : public SSobCtrlEditText {
 protected:
  void DrawLine(int32_t line, const SPoint& place, bool active, SScreenPort& port) override;
};

class SPlayPracticePopup : public SSobStdPopupMenu {
 protected:
  SPopupColors GetColors() const override;
};
