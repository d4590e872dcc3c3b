#pragma once

#include "app/shell/box_controls.h"
#include "app/shell/product_font.h"
#include "framework/controls/boxes/message_box_screens.h"

// A box with the controls of box_controls.h.
class SBoxScreen : public OrbMessageBoxBaseScreen {
 public:
  SBoxScreen(SScreenContainer* dialog, const SSize& size);

  std::unique_ptr<ICtrlDefaultRing> CreateDefaultRing() override;  // the buttons show it

 protected:
  // Puts it on the screen; it reports to this one. `shortcut` is a key word.
  void AddButton(SBoxButton& button, uint16_t id, STextId textId, const SRect& rect,
                 uint16_t shortcut = 0);
  // Shortens one line of text by "..." until it has that width.
  void FitText(SString& text, uint16_t font, int32_t width);

  const SProductFont font_{14};
};
