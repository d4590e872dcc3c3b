#pragma once

#include "framework/media/screens/screen_container.h"

// The window of the program's pages. There is one, inside the application's main window. It centres
// the screen and keeps the margins black.
class SScreenWindow : public SScreenContainer {
 public:
  void Open();
  void CenterScreen();

  bool DoCommand(uint16_t command) override;  // closing it ends the program
  void Draw(SDrawObj& port, const SRect& rect) override;
  void Resized() override;

 protected:
  bool LoadScreen() override;

 private:
  void MakeRoom();
};
