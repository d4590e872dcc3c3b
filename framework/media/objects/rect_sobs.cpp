#include "framework/media/objects/rect_sobs.h"

#include "framework/media/screens/screen_port.h"

// --- SRectSob ---

void SRectSob::SetTimes(int32_t showTime, int32_t hideTime) {
  SetFlags(GetFlags() | kTimed);
  showTime_ = showTime;
  hideTime_ = hideTime;
  elapsed_ = 0;
  ShowOrHideAt(-1, 0);
}

// Does what is due after `from`, up to `to`.
void SRectSob::ShowOrHideAt(int64_t from, int64_t to) {
  const auto isDue = [=](int32_t time) { return time != kNever && from < time && time <= to; };
  bool visible = IsVisible();
  if (isDue(showTime_)) visible = true;
  if (isDue(hideTime_)) visible = false;
  if (visible != IsVisible()) Show(visible);
}

void SRectSob::Tick(uint32_t ms) {
  if (!timed_) return;
  const int64_t before = elapsed_;
  elapsed_ += ms;
  ShowOrHideAt(before, elapsed_);
}

void SRectSob::Draw(const SRect& area, SScreenPort& port) {
  const SDrawState state(port);
  port.FillRect(SRect(bounds_).Intersect(area), color_);
}

// --- SFillSob ---

void SFillSob::SetBlend(SColor color, int percent) {
  BeginChange();
  shadeLevel_ = -1;
  color_ = color;
  percent_ = percent;
  EndChange();
}

void SFillSob::Draw(const SRect& area, SScreenPort& port) {
  const SDrawState state(port);
  // Only where everything below has just been drawn anew: a second time would change it more.
  const SRect visible = SRect(bounds_).Intersect(area);
  if (shadeLevel_ >= 0) {
    port.ShadeRect(visible, shadeLevel_);
  } else {
    port.SetFillColor(color_);
    port.BlendRect(visible, percent_, 0);
  }
}

// --- SShadeFaderSob ---

void SShadeFaderSob::Start(int level, int step) {
  SetActive(true);
  level_ = level;
  step_ = step;
  count_ = 0;
}

void SShadeFaderSob::SetActive(bool on) {
  SetFlags(on ? GetFlags() | kTimed : 0);
  Invalidate();
}

void SShadeFaderSob::Tick(uint32_t ms) {
  if (ms == 0) return;
  if (++count_ < duration_) {
    level_ += step_;
    Invalidate();
  } else {
    SetActive(false);
  }
}

void SShadeFaderSob::Draw(const SRect& area, SScreenPort& port) {
  const SDrawState state(port);
  port.ShadeRect(SRect(bounds_).Intersect(area), level_);
}

// --- SShadeLevelSob ---

void SShadeLevelSob::Tick(uint32_t) {
  constexpr int kBlack = 20;
  if (level_ + step_ > kBlack) {
    step_ = -1;
  } else if (level_ + step_ < 0) {
    step_ = 1;
  } else {
    level_ += step_;
  }
  Invalidate();
}

void SShadeLevelSob::Draw(const SRect& area, SScreenPort& port) {
  constexpr int32_t kLineHeight = 16;
  const SDrawState state(port);
  SRect shaded = bounds_, line = bounds_;
  shaded.bottom -= kLineHeight;
  line.top = line.bottom - kLineHeight + 1;
  port.ShadeRect(shaded.Intersect(area), level_);
  SString text;
  text.SetLong(level_);
  port.DrawTextInRect(text.view(), line, kTextSingleLine | kTextCenter | kTextBottom);
}
