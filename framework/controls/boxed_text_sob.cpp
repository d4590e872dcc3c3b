#include "framework/controls/boxed_text_sob.h"

#include <algorithm>

#include "framework/media/screen_port.h"
#include "host/desktop/screen.h"

void SBoxedTextSob::SetupStyled(const SRect& rect, const SString& text, uint16_t fontId,
                                SColor color, int hAlign, int vAlign) {
  SOffscreenPort measure(1, 1);
  const SDrawState state(measure);
  measure.SetFont(fontId);
  SString fitted = text;
  measure.FitTextWithEllipsis(fitted, rect.GetWidth(), kEllipsisEnd);

  box_ = rect;
  box_.left -= 2;
  box_.right = rect.left + measure.GetTextWidth(fitted.view()) + 2;
  box_.Offset(std::min(0, host::kScreenWidth - 2 - box_.right), 0);
  boxed_ = false;
  STextSob::SetupStyled(rect, fitted, fontId, color, hAlign, vAlign);
  SetSingleLine(true);
}

void SBoxedTextSob::SetBoxed(bool on, SColor boxColor) {
  BeginChange();
  boxed_ = on;
  boxColor_ = boxColor;
  EndChange();
}

void SBoxedTextSob::Draw(const SRect& area, SScreenPort& port) {
  if (!boxed_) return STextSob::Draw(area, port);
  const SDrawState state(port);
  port.SetFillColor(boxColor_);
  port.DrawRect(box_);
  port.SetFont(GetFontId());
  port.SetTextColor(0x000000);
  const SRect box = box_;
  port.DrawTextInRect(GetText().view(), box, kTextCenter | kTextVCenter | kTextSingleLine);
}
