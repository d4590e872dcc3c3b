#include "app/typing/caret_sob.h"

#include "framework/controls/on_screen/sob_ctrl.h"

namespace {
constexpr uint32_t kHalfPeriod = 400;  // ms
}

void SCaretSob::SetActive(bool on) {
  if (on == active_) return;
  active_ = on;
  SetFlags(on ? kTimed : 0);
  Restart();
}

void SCaretSob::Restart() {
  phase_ = 0;
  shown_ = true;
  Invalidate();
}

void SCaretSob::SetBounds(const SRect& rect) {
  BeginChange();
  Restart();
  bounds_ = rect;
  EndChange();
}

void SCaretSob::MoveTo(const SPoint& topLeft) { SetBounds({topLeft, bounds_.GetSize()}); }

void SCaretSob::Tick(uint32_t ms) {
  const bool wasShown = shown_;
  for (phase_ += ms; phase_ >= kHalfPeriod; phase_ -= kHalfPeriod) shown_ = !shown_;
  if (shown_ != wasShown) Invalidate();
}

void SCaretSob::Draw(const SRect&, SScreenPort& port) {
  if (!active_ || !shown_) return;
  SDrawState state(port);
  port.FillRect(bounds_, color_);
}
