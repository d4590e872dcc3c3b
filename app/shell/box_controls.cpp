#include "app/shell/box_controls.h"

#include <algorithm>

#include "framework/media/sob_screen.h"
#include "framework/platform/plain_look.h"

namespace {

constexpr int32_t kCorner = 8;

void DrawPaleLabel(const SString& label, SScreenPort& port, const SRect& rect) {
  port.SetTextColor(box_look::kPaleText);
  port.DrawTextInRect(label, rect, kTextSingleLine | kTextVCenter);
}

void DrawFocusMark(SScreenPort& port, const SRect& rect) {
  port.SetPen(1, box_look::kRing);
  port.FrameRect(SRect(rect).Inset(-1, -1));
}

}  // namespace

void SBoxButton::AddTo(SSobScreen& screen, uint16_t id, int textId, const SRect& rect,
                       uint16_t font) {
  Create(SString::FromTable(textId), rect, font);
  SetId(id);
  SetReceiver(&screen);
  SetContainer(screen.GetContainer());
}

void SBoxButton::Draw(const SRect&, SScreenPort& port) {
  using namespace plain_look;
  SDrawState state(port);
  const SRect& bounds = GetBounds();
  const bool enabled = IsEnabled();
  const bool focused = enabled && IsFocused();
  const SColor face = !enabled            ? kCaption
                      : IsDown()          ? kLine
                      : IsDefaultButton() ? kMain
                      : IsPointerInside() ? kField
                                          : kFace;
  const int32_t edge = focused ? 2 : 1;
  port.FillRoundRect(bounds, kCorner, kCorner, focused ? box_look::kRing : kBar);
  port.FillRoundRect(SRect(bounds).Inset(edge, edge), kCorner - edge, kCorner - edge, face);

  port.SetFont(GetFontId());
  port.SetTextColor(enabled ? kText : box_look::kPaleText);
  SRect text = bounds;
  if (IsDown()) text.Offset(0, 1);
  port.DrawTextInRect(GetLabel(), text, kTextCenter | kTextSingleLine | kTextVCenter);
}

void SBoxButton::Update(CtrlUpdate code) {
  SSobStdButton::Update(code);
  if (code == CtrlUpdate::kDefault) Invalidate();
}

void SBoxCheckBox::DrawDisabledText(SScreenPort& port, const SRect& rect) {
  DrawPaleLabel(GetLabel(), port, rect);
}
void SBoxCheckBox::DrawFocusRect(SScreenPort& port, const SRect& rect) {
  DrawFocusMark(port, rect);
}

void SBoxRadioBtn::DrawDisabledText(SScreenPort& port, const SRect& rect) {
  DrawPaleLabel(GetLabel(), port, rect);
}
void SBoxRadioBtn::DrawFocusRect(SScreenPort& port, const SRect& rect) {
  DrawFocusMark(port, rect);
}

SPopupColors STPWTOPopup::GetColors() const {
  using namespace plain_look;
  return {.text = kText,
          .line = kEdge,
          .disabled = kPaleText,
          .face = box_look::kPaper,
          .ground = {{.title = IsEnabled() ? box_look::kText : box_look::kPaleText,
                      .focus = box_look::kRing}}};
}
