#pragma once

#include "framework/controls/styled_text_sob.h"
#include "framework/media/sob_screen.h"
#include "framework/media/sprites.h"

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
