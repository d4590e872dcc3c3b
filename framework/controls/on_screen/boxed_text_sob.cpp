#include "framework/controls/on_screen/boxed_text_sob.h"

#include <algorithm>

#include "framework/media/screens/screen_port.h"
#include "host/desktop/screen.h"

void SBoxedTextSob::SetupStyled(const SRect& rect, const SString& text, uint16_t fontId,
                                SColor color, HAlign hAlign, VAlign vAlign) {
  SOffscreenPort measure(1, 1);
  const SDrawState state(measure);
  measure.SetFont(fontId);
  SString fitted = text;
  measure.FitTextWithEllipsis(fitted, rect.GetWidth(), kEllipsisEnd);

  boxed_ = false;
  STextSob::SetupStyled(rect, fitted, fontId, color, hAlign, vAlign);
  SetSingleLine(true);
}

SRect SBoxedTextSob::GetBoxRect() const {
  constexpr int32_t kMargin = 2;
  SRect box = GetBounds();
  box.right = box.left + GetTextWidth(GetFontId(), GetText()) + kMargin;
  box.left -= kMargin;
  return box.Offset(std::min(0, host::kScreenWidth - kMargin - box.right), 0);
}

void SBoxedTextSob::SetBoxed(bool on, SColor boxColor) {
  BeginChange();
  if (on && !boxed_) {
    const SRect box = GetBoxRect();
    unboxed_ = SRect(GetBounds()).Offset(-box.left, -box.top);
    SetBounds(box);
  } else if (!on && boxed_) {
    SetBounds(unboxed_.Offset(GetBounds().left, GetBounds().top));
  }
  boxed_ = on;
  boxColor_ = boxColor;
  EndChange();
}

void SBoxedTextSob::Draw(const SRect& area, SScreenPort& port) {
  if (!boxed_) return STextSob::Draw(area, port);
  const SDrawState state(port);
  port.SetFillColor(boxColor_);
  port.DrawRect(GetBounds());
  port.SetFont(GetFontId());
  port.SetTextColor(0x000000);
  port.DrawTextInRect(GetText().view(), GetBounds(), kTextCenter | kTextVCenter | kTextSingleLine);
}
