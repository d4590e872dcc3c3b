#pragma once

#include "framework/platform/drawing/palette.h"

// The application's palette: what it holds is what the display shows. Screens can change through
// black by fading it.
class SFadePalette : public SPalette {
 public:
  // Takes the given time. While faded everything is black, also what is drawn or loaded meanwhile.
  void FadeOut(int milliseconds);
  void FadeIn(int milliseconds);

 protected:
  void Realize() override;

 private:
  void Fade(int milliseconds, bool out);
  void ShowAt(int level) const;  // 0 black to 10000 full colours

  bool faded_ = false;
};
