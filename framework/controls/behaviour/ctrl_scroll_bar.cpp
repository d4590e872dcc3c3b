#include "framework/controls/behaviour/ctrl_scroll_bar.h"

#include <algorithm>

#include "framework/controls/behaviour/ctrl_button.h"
#include "framework/foundation/data_stream.h"

bool ICtrlScrollBar::IsEnabled() const { return max_ > min_ && IControl::IsEnabled(); }
bool ICtrlScrollBar::AcceptsFocus() const { return takesFocus_ && ButtonsTakeFocus(*this); }

void ICtrlScrollBar::SetValue(int32_t value) {
  // The maximum wins when the range is turned round.
  const int32_t next = value < min_ ? min_ : std::min(value, max_);
  if (next == value_) return;
  LinkEvent event = LinkEvent::kNone;
  if (value_ == 0) event = LinkEvent::kValuePositive;
  if (next == 0) event = LinkEvent::kValueZero;
  value_ = next;
  FireLinks(event);
  FireLinks(LinkEvent::kValueChanged);
  Update(CtrlUpdate::kContent);
}

void ICtrlScrollBar::SetMinValue(int32_t min) {
  if (min_ == min) return;
  min_ = min;
  if (value_ < min) SetValue(min);
  FireLinks(LinkEvent::kRangeChanged);
  Update(CtrlUpdate::kContent);
}

void ICtrlScrollBar::SetMaxValue(int32_t max) {
  if (max_ == max) return;
  max_ = max;
  if (value_ > max) SetValue(std::max(max, min_));
  FireLinks(LinkEvent::kRangeChanged);
  Update(CtrlUpdate::kContent);
}

void ICtrlScrollBar::SetValueRange(int32_t min, int32_t max) {
  if (min_ == min && max_ == max) return;
  min_ = min;
  max_ = max;
  if (value_ < min || value_ > max) SetValue(value_ < min ? min : max);
  FireLinks(LinkEvent::kRangeChanged);
  Update(CtrlUpdate::kContent);
}

void ICtrlScrollBar::SetScrollPage(int, int32_t page) {
  if (page_ == page) return;
  page_ = page;
  FireLinks(LinkEvent::kScrollPageV);
  FireLinks(LinkEvent::kScrollPageH);
  Update(CtrlUpdate::kContent);
}

SString ICtrlScrollBar::GetText() const {
  SString text;
  text.SetLong(value_);
  return text;
}

void ICtrlScrollBar::MouseDown(const SPoint& point, bool) {
  hilitedPart_ = pressedPart_ = PartAt(point);
  valueAtPress_ = value_;
  pressPoint_ = point;
  SetPressed(true, LinkEvent::kMouseDown);
  StepPart(pressedPart_);
}

void ICtrlScrollBar::StepPart(int part) {
  switch (part) {
    case kArrowBack:
      return SetValue(value_ - 1);
    case kArrowForward:
      return SetValue(value_ + 1);
    case kPageBack:
      SetValue(value_ - page_);
      break;
    case kPageForward:
      SetValue(value_ + page_);
      break;
    default:
      return;
  }
  // The thumb may have reached the pointer: paging ends there.
  hilitedPart_ = PartAt(pressPoint_) == pressedPart_ ? pressedPart_ : int{kNoPart};
}

void ICtrlScrollBar::TrackMouse(const SPoint& point) {
  if (IsPressed()) {
    pressPoint_ = point;
    if (hilitedPart_ == kThumb) {
      SetValue(HitTest(point) ? ValueAtPoint(point) : valueAtPress_);
    } else if (PartAt(point) != hilitedPart_ || hilitedPart_ != pressedPart_) {
      hilitedPart_ = PartAt(point) == pressedPart_ ? pressedPart_ : int{kNoPart};
      Update(CtrlUpdate::kPressed);
    }
  }
  SetPointerInside(HitTest(point));
}

void ICtrlScrollBar::MouseUp() {
  IControl::MouseUp();
  if (value_ != valueAtPress_) PostValueChanged();
}

bool ICtrlScrollBar::WriteLayout(SDataStream& stream) const {
  IControl::WriteLayout(stream);
  for (int32_t value : {min_, max_, page_, value_}) stream.WriteValue(value);
  return !stream.HasError();
}

bool ICtrlScrollBar::ReadLayout(SDataStream& stream) {
  IControl::ReadLayout(stream);
  for (int32_t* value : {&min_, &max_, &page_, &value_}) stream.ReadValue(value);
  return !stream.HasError();
}

void UnlinkScrollBar(IControl& control, IControl& bar) {
  control.RemoveLinksTo(&bar);
  bar.RemoveLinksTo(&control);
}

void LinkScrollBar(IControl& control, IControl& bar, int orientation) {
  const bool v = orientation == kVertical;
  control.AddLink(v ? LinkEvent::kScrollRangeV : LinkEvent::kScrollRangeH, &bar,
                  v ? LinkAction::kCopyScrollRangeV : LinkAction::kCopyScrollRangeH);
  control.AddLink(v ? LinkEvent::kScrollPosV : LinkEvent::kScrollPosH, &bar,
                  v ? LinkAction::kCopyScrollPosV : LinkAction::kCopyScrollPosH);
  control.AddLink(v ? LinkEvent::kScrollPageV : LinkEvent::kScrollPageH, &bar,
                  v ? LinkAction::kCopyScrollPageV : LinkAction::kCopyScrollPageH);
  control.AddLink(LinkEvent::kEnabled, &bar, LinkAction::kEnable);
  control.AddLink(LinkEvent::kDisabled, &bar, LinkAction::kDisable);
  bar.AddLink(LinkEvent::kValueChanged, &control,
              v ? LinkAction::kCopyScrollPosV : LinkAction::kCopyScrollPosH);
  bar.AddLink(LinkEvent::kMouseDown, &control, LinkAction::kFocus);

  bar.SetScrollRange(orientation, control.GetScrollMin(orientation),
                     control.GetScrollMax(orientation));
  bar.SetScrollPos(orientation, control.GetScrollPos(orientation));
  bar.SetScrollPage(orientation, control.GetScrollPage(orientation));
  bar.SetEnabled(control.IsEnabled());
}
