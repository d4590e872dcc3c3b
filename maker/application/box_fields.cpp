#include "maker/application/box_fields.h"

#include "framework/platform/key_codes.h"
#include "framework/platform/key_view.h"

namespace {

constexpr SColor kEdge = 0x7F1F1E;
constexpr int32_t kRingWidth = 2;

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

bool SelectFirstByArrow(ICtrlList& list, uint8_t code) {
  const bool isArrow = code == kKeyUp || code == kKeyDown;
  if (!isArrow || list.GetValue() >= 0 || list.GetItemCount() == 0) return false;
  list.SetValue(0);
  list.PostNotify(kNotifyValueChanged);
  return true;
}

int SBoxList::HandleKey(uint8_t code, const KeyEvent& event, char ch) {
  return SelectFirstByArrow(*this, code) ? kKeyHandled : SSobStdList::HandleKey(code, event, ch);
}

void SBoxList::DrawFrame(const SRect& rect, SDrawObj& port) {
  DrawBoxField(rect, port, IsFocused());
}
