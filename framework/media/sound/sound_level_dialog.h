#pragma once

#include <cstdint>

#include "framework/media/screens/screen_dialog.h"

// Lets the user set the sound level with a slider. Each change takes effect at once and is heard;
// whatever closes the dialog other than OK brings the former level back.
//
// After OK (1) the caller sends SScreen::kReplayScreenSound to the screen in front.
class SSoundLevelDialog : public SScreenDialog {
 public:
  SSoundLevelDialog();
  uint16_t DoModal() override;

 private:
  const uint16_t formerLevel_;
};
