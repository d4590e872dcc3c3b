// One line of text on a screen, shortened with "..." to the width of its rectangle.
#pragma once

#include "framework/media/objects/text_sob.h"

class SBoxedTextSob : public STextSob {
 public:
  void SetupStyled(const SRect& rect, const SString& text, uint16_t fontId, SColor color,
                   HAlign hAlign = HAlign::kLeft, VAlign vAlign = VAlign::kTop) override;

  // In a box just as wide as the text, which keeps within the screen. The box is then the object's
  // bounds.
  void SetBoxed(bool on, SColor boxColor = 0xFFFFFF);

  bool Contains(const SPoint& point) override { return GetBounds().Contains(point); }
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  SRect GetBoxRect() const;

  SRect unboxed_;  // the bounds without the box, from the box's corner
  SColor boxColor_ = 0xFFFFFF;
  bool boxed_ = false;
};
