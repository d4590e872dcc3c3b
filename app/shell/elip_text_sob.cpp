#include "app/shell/elip_text_sob.h"

#include "framework/media/screens/screen_port.h"
#include "framework/platform/drawing/palette.h"

void SElipTextSob::Create(const SRect& bounds, uint16_t fontId) {
  BeginChange();
  bounds_ = bounds;
  fontId_ = fontId;
  EndChange();
}

void SElipTextSob::Draw(const SRect&, SScreenPort& port) {
  const SDrawState state(port);
  port.SetFont(fontId_);
  port.SetTextColor(kWhite);
  SString text = text_;
  port.FitTextWithEllipsis(text, GetBounds().GetWidth(), kEllipsisEnd);
  port.DrawTextInRect(text, GetBounds(), kTextLeft);
}
