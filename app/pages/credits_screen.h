#pragma once

#include "framework/controls/on_screen/styled_text_sob.h"
#include "framework/media/objects/sprites.h"
#include "framework/media/screens/sob_screen.h"

// Who made the program. A typed character or a click closes it.
class STPWCreditScreen : public SSobScreen {
 public:
  explicit STPWCreditScreen(SScreenContainer* dialog);

  void Started() override;
  int KeyDown(uint8_t code, const KeyEvent& event, char ch) override;
  void MouseDown(const SPoint& point) override;

 private:
  SSprite background_;
  SStyledTextSob text_;
};
