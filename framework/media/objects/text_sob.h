// A text on a screen: a caption, a score, a line of a message.
//
// After `Setup` the object is as large as its text and stays anchored: a right-aligned text grows
// to the left, a bottom-aligned one upwards. After `SetupStyled`, `SetBounds` or `SetSize` the text
// lies in a fixed rectangle. It never takes the pointer.
#pragma once

#include <cstdint>

#include "framework/foundation/color.h"
#include "framework/foundation/string.h"
#include "framework/media/objects/sob.h"

class STextSob : public SSob {
 public:
  // A second colour around the text. Shadows are named after the side on which they fall.
  enum Effect : int16_t {
    kNoEffect = 0,
    kShadowUpLeft = 1,
    kShadowUpRight = 2,
    kShadowDownLeft = 3,
    kShadowDownRight = 4,
    kOutline = 5,
  };

  STextSob() = default;

  // One line, as large as it is. Whoever acquired the font keeps it for as long as the object
  // lives.
  void Setup(const SPoint& anchor, const SString& text, uint16_t fontId, SColor color,
             HAlign hAlign = HAlign::kLeft, VAlign vAlign = VAlign::kTop);
  // Lines that break within the rectangle.
  virtual void SetupStyled(const SRect& rect, const SString& text, uint16_t fontId, SColor color,
                           HAlign hAlign = HAlign::kLeft, VAlign vAlign = VAlign::kTop);

  void SetText(const SString& text);
  void SetFontId(uint16_t fontId);
  void SetColor(SColor color) { Change(color_, color); }
  void SetAlignment(HAlign hAlign);
  void SetVAlign(VAlign vAlign);
  void SetEffect(Effect effect, int32_t offset, SColor color);
  void SetSingleLine(bool on);
  void SetWordBreak(bool on);  // no effect on a single line

  void SetBounds(const SRect& rect);
  void SetSize(int32_t width, int32_t height);

  const SString& GetText() const { return text_; }
  uint16_t GetFontId() const { return fontId_; }
  SColor GetColor() const { return color_; }

  void Draw(const SRect& area, SScreenPort& port) override;
  // The anchor, which is the top left corner only of a text that is aligned so.
  SPoint GetTopLeft() const override;
  void MoveTo(const SPoint& anchor) override;
  bool Contains(const SPoint&) override { return false; }

 protected:
  // Takes the size of the text, after everything that can change it.
  virtual void Measure();

 private:
  uint16_t Format() const;
  template <typename Function>
  void ChangeAndMeasure(Function change);

  SString text_;
  uint16_t fontId_ = 0;
  SColor color_ = 0;
  HAlign hAlign_ = HAlign::kLeft;
  VAlign vAlign_ = VAlign::kTop;
  bool singleLine_ = true;
  bool wordBreak_ = false;
  bool fixed_ = false;   // the bounds are given
  int32_t offsetY_ = 0;  // of several lines within the bounds, for their vertical alignment
  Effect effect_ = kNoEffect;
  int32_t effectOffset_ = 1;
  SColor effectColor_ = 0;
};
