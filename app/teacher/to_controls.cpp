#include "app/teacher/to_controls.h"

#include <algorithm>

#include "framework/platform/plain_look.h"

namespace {

constexpr int32_t kCorner = 8;

void DrawPaleLabel(const SString& label, SScreenPort& port, const SRect& rect) {
  port.SetTextColor(to_look::kPaleText);
  port.DrawTextInRect(label, rect, kTextSingleLine | kTextVCenter);
}

void DrawFocusMark(SScreenPort& port, const SRect& rect) {
  port.SetPen(1, to_look::kFocus);
  port.FrameRect(SRect(rect).Inset(-1, -1));
}

}  // namespace

void STOButton::Draw(const SRect&, SScreenPort& port) {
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
  port.FillRoundRect(bounds, kCorner, kCorner, focused ? to_look::kFocus : kBar);
  port.FillRoundRect(SRect(bounds).Inset(edge, edge), kCorner - edge, kCorner - edge, face);

  port.SetFont(GetFontId());
  port.SetTextColor(enabled ? kText : to_look::kPaleText);
  SRect text = bounds;
  if (IsDown()) text.Offset(0, 1);
  port.DrawTextInRect(GetLabel(), text, kTextCenter | kTextSingleLine | kTextVCenter);
}

void STOButton::Update(CtrlUpdate code) {
  SSobStdButton::Update(code);
  if (code == CtrlUpdate::kDefault) Invalidate();
}

void STOCheckBox::DrawDisabledText(SScreenPort& port, const SRect& rect) {
  DrawPaleLabel(GetLabel(), port, rect);
}
void STOCheckBox::DrawFocusRect(SScreenPort& port, const SRect& rect) { DrawFocusMark(port, rect); }

void STORadioBtn::DrawDisabledText(SScreenPort& port, const SRect& rect) {
  DrawPaleLabel(GetLabel(), port, rect);
}
void STORadioBtn::DrawFocusRect(SScreenPort& port, const SRect& rect) { DrawFocusMark(port, rect); }

SPopupColors STPWTOPopup::GetColors() const {
  using namespace plain_look;
  return {.text = to_look::kPaperText,
          .line = kEdge,
          .disabled = kPaleText,
          .face = to_look::kPaper,
          .ground = {{.title = IsEnabled() ? to_look::kText : to_look::kPaleText,
                      .focus = to_look::kFocus}}};
}
