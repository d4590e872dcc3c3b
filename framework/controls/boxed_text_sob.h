// One line of text on a screen, shortened with "..." to the width of its rectangle.
#pragma once

#include "framework/media/text_sob.h"

class SBoxedTextSob : public STextSob {
 public:
  void SetupStyled(const SRect& rect, const SString& text, uint16_t fontId, SColor color,
                   int hAlign = kLeft, int vAlign = kTop) override;

  // In a box just as wide as the text, which keeps within the screen.
  void SetBoxed(bool on, SColor boxColor = 0xFFFFFF);

  bool Contains(const SPoint& point) override { return GetBounds().Contains(point); }
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  SRect box_;
  SColor boxColor_ = 0xFFFFFF;
  bool boxed_ = false;
};
