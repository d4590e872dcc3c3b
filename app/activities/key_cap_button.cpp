#include "app/activities/key_cap_button.h"

#include "framework/platform/drawing/palette.h"

namespace {

constexpr int32_t kLip = 3;  // how far the cap stands out
constexpr int32_t kCorner = 14;
constexpr SColor kSide = 0x6A1B2C, kRing = 0xF0DE46;

struct Face {
  SColor cap, light, text;
};
constexpr Face kUp = {0xA63A53, 0xCC5470, kWhite};
constexpr Face kOver = {0xBD4964, 0xE48A9C, kWhite};
constexpr Face kDown = {0x8A273E, 0x772033, kWhite};
constexpr Face kDisabled = {0x6A1B2C, 0x701E30, 0xCC5470};

}  // namespace

void KeyCapButton::Draw(const SRect&, SScreenPort& port) {
  const Face& face = !IsEnabled() ? kDisabled : IsDown() ? kDown : IsPointerInside() ? kOver : kUp;
  const SDrawState state(port);
  SRect cap = GetBounds();
  port.FillRoundRect(cap, kCorner, kCorner, kSide);
  cap.bottom -= kLip;
  if (IsDown()) cap.Offset(0, kLip - 1);
  port.FillRoundRect(cap, kCorner, kCorner, IsFocused() ? kRing : face.light);
  const int32_t edge = IsFocused() ? 2 : 0;
  port.FillRoundRect(
      SRect(cap.left + edge, cap.top + 1 + edge / 2, cap.right - edge, cap.bottom - edge),
      kCorner - edge, kCorner - edge, face.cap);
  port.SetFont(GetFontId());
  port.SetTextColor(face.text);
  port.DrawTextInRect(GetLabel().view(), cap, kTextCenter | kTextVCenter | kTextSingleLine);
}
