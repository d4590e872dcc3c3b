#include "framework/controls/on_screen/sob_scroll_bar.h"

#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"

namespace {

constexpr int32_t kFirstRepeatMs = 240;
constexpr int32_t kRepeatMs = 80;
constexpr int32_t kDragMargin = 10;  // beside the bar

}  // namespace

void SSobCtrlScrollBar::SetValues(int32_t min, int32_t max, int32_t page, int32_t value) {
  BeginChange();
  SetMinValue(min);
  SetMaxValue(max);
  SetScrollPage(kVertical, page);
  SetValue(value);
  EndChange();
}

void SSobCtrlScrollBar::SetBounds(const SRect& rect) {
  hitRect_ = rect;
  vertical_ = rect.GetWidth() < rect.GetHeight();
  thickness_ = vertical_ ? rect.GetWidth() : rect.GetHeight();
  SSobCtrl::SetBounds(rect);
}

bool SSobCtrlScrollBar::HitTest(const SPoint& point) const {
  return hitRect_.Contains(sob_ctrl::ToScreen(*this, point));
}

void SSobCtrlScrollBar::MouseDown(const SPoint& point, bool doubleClick) {
  if (GetMaxValue() <= GetMinValue()) return;
  BeginChange();
  SetFlags(GetFlags() | kTimed);
  SSobCtrl::MouseDown(point, doubleClick);
  untilStep_ = kFirstRepeatMs;
  if (GetPressedPart() == kThumb)
    hitRect_.Inset(vertical_ ? -kDragMargin : 0, vertical_ ? 0 : -kDragMargin);
  EndChange();
}

void SSobCtrlScrollBar::MouseUp() {
  BeginChange();
  hitRect_ = GetBounds();
  SSobCtrl::MouseUp();
  SetFlags(GetFlags() & ~kTimed);
  EndChange();
}

void SSobCtrlScrollBar::Tick(uint32_t ms) {
  if (!IsPressed() || !IsPointerInside()) return;
  untilStep_ -= static_cast<int32_t>(ms);
  if (untilStep_ >= 1) return;
  untilStep_ += kRepeatMs;
  StepPart(GetHilitedPart());
}

int SSobCtrlScrollBar::HandleKey(uint8_t, const KeyEvent&, char ch) {
  const char back = vertical_ ? kCharUp : kCharLeft, forward = vertical_ ? kCharDown : kCharRight;
  if (ch != back && ch != forward) return kKeyIgnored;
  const int32_t before = GetValue();
  SetValue(before + (ch == forward ? 1 : -1));
  if (GetValue() != before) PostValueChanged();
  return kKeyHandled;
}

bool SSobCtrlScrollBar::HandleKeyRepeat(uint8_t code, const KeyEvent& event, char ch, int) {
  return HandleKey(code, event, ch) != kKeyIgnored;
}

void SSobCtrlScrollBar::Update(CtrlUpdate code) {
  SSobCtrl::Update(code);
  switch (code) {
    case CtrlUpdate::kPressed:
    case CtrlUpdate::kPointer:
      sob_ctrl::ShowButtonCursor(*this);
      [[fallthrough]];
    case CtrlUpdate::kBounds:
    case CtrlUpdate::kContent:
      LayoutParts();
      [[fallthrough]];
    case CtrlUpdate::kFocus:
      Invalidate();
      break;
    default:
      break;
  }
}
