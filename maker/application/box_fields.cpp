#include "maker/application/box_fields.h"

#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"

namespace {

constexpr SColor kEdge = 0x7F1F1E;
constexpr int32_t kRingWidth = 2;
constexpr SColor kDisabledPart = MakeColor(164, 188, 255);
constexpr SColor kPressedPart = MakeColor(51, 32, 119);
constexpr SColor kThumbColor = MakeColor(112, 84, 204);
constexpr int32_t kBarGap = 2;  // between a scroll bar and what it scrolls

}  // namespace

void DrawBoxField(const SRect& rect, SDrawObj& port, bool focused) {
  constexpr int32_t kCorner = 6;
  port.FillRoundRect(rect, kCorner, kCorner, focused ? box_look::kRing : kEdge);
  const int32_t line = focused ? kRingWidth : 1;
  port.FillRoundRect(SRect(rect).Inset(line, line), kCorner - line, kCorner - line,
                     box_look::kPaper);
}

void SBoxEditText::Update(CtrlUpdate code) {
  SSobStdEditText::Update(code);
  if (code == CtrlUpdate::kFocus) Invalidate();  // the ring too, not only the text
}

void SBoxEditText::DrawFrame(SRect& rect, SScreenPort* port) const {
  if (port) DrawBoxField(rect, *port, IsFocused());
  rect.Inset(kRingWidth, kRingWidth);
}

bool SelectFirstByArrow(ICtrlList& list, uint8_t code, int first) {
  const bool isArrow = code == kKeyUp || code == kKeyDown;
  if (!isArrow || list.GetValue() >= 0 || list.GetItemCount() == 0) return false;
  list.SetValue(first >= 0 ? first : list.GetScrollPos(kVertical));
  list.PostNotify(kNotifyValueChanged);
  return true;
}

int SBoxList::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  return SelectFirstByArrow(*this, code) ? kKeyHandled : SSobStdList::HandleKey(code, event, ch);
}

void SBoxList::DrawFrame(const SRect& rect, SDrawObj& port) {
  DrawBoxField(rect, port, IsFocused());
}

SColor SBoxScrollBar::GetColor(int part) const {
  if (!IsEnabled()) return kDisabledPart;
  if (IsPartDown(part)) return kPressedPart;
  return part == kThumb ? kThumbColor : box_look::kAccent;
}

void SBoxScrollBar::Draw(const SRect&, SScreenPort& port) {
  const SDrawState state(port);
  SRect bar = GetBounds();
  bar.left += kBarGap;
  const int32_t round = bar.GetWidth() - 2;
  port.FillRoundRect(bar, round, round, box_look::kRuling);
  DrawEnd(port, bar.top, kArrowBack);
  DrawEnd(port, bar.bottom - bar.GetWidth(), kArrowForward);
  if (!IsEnabled()) return;
  SRect thumb(bar.left, GetThumbStart(), bar.right, GetThumbStart() + GetThickness() + 1);
  port.FillRoundRect(thumb.Inset(2, 0), round - 2, round - 2, GetColor(kThumb));
}

void SBoxScrollBar::DrawEnd(SScreenPort& port, int32_t top, int part) const {
  const int32_t size = GetThickness() - kBarGap;
  const SRect cap(SPoint{GetBounds().left + kBarGap, top}, SSize{size, size});
  port.FillRoundRect(cap, size - 2, size - 2, GetColor(part));
  // The two strokes of the arrow, column by column from its tip.
  const int32_t middle = cap.left + size / 2;
  for (int32_t i = 0; i < 4; ++i) {
    const int32_t y = top + size / 2 + (part == kArrowBack ? i - 3 : -i);
    port.FillRect({middle - 1 - i, y, middle - i, y + 3}, kWhite);
    port.FillRect({middle + i, y, middle + i + 1, y + 3}, kWhite);
  }
}
