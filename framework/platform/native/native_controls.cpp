#include "framework/platform/native/native_controls.h"

#include <algorithm>

#include "framework/foundation/polygon.h"
#include "framework/platform/drawing/plain_look.h"
#include "framework/platform/windows/window.h"

// --- Button

void SNativeButton::Draw(SDrawObj& port, const SRect&) {
  const SDrawState state(port);
  const bool down = IsPressed() && IsPointerInside();
  const bool isMain = IsDefaultButton() && IsEnabled();
  // A key cap: its face stands above a lip, and sinks onto it.
  constexpr int32_t kLip = 2;
  SRect cap = GetBounds();
  port.FillRoundRect(cap, 8, 8, isMain ? plain_look::kMainEdge : plain_look::kEdge);
  if (down) {
    cap.top += kLip;
  } else {
    cap.bottom -= kLip;
  }
  const SRect face = SRect(cap).Inset(1, 1);
  port.FillRoundRect(face, 6, 6, isMain ? plain_look::kMain : plain_look::kFace);
  if (IsFocused() && !IsWindowInactive()) {
    port.SetPen(2, plain_look::kAccent);
    port.FrameRoundRect(cap, 8, 8);
  }
  port.SetFont(kSmallSystemFont);
  DrawCtrlText(port, GetLabelText(false), SRect(face).Inset(2, 1), HAlign::kCenter, VAlign::kMiddle,
               IsEnabled(), 0);
}

// --- Texts and lines

void SNativeStaticText::SetTextColour(bool own, SColor color) {
  if (hasOwnColor_ == own && color_ == color) return;
  hasOwnColor_ = own;
  color_ = color;
  Update(CtrlUpdate::kContent);
}

void SNativeStaticText::Draw(SDrawObj& port, const SRect&) {
  const SDrawState state(port);
  port.SetFont(kSmallSystemFont);
  const uint16_t format = IsWordWrap() ? kTextWordBreak : kTextLeft;
  if (hasOwnColor_ && IsEnabled()) {
    port.SetTextColor(color_);
    return port.DrawLabelInRect(GetLabelText(false), GetBounds(), format);
  }
  DrawCtrlText(port, GetLabelText(false), GetBounds(), GetAlignH(), GetAlignV(), IsEnabled(),
               format);
}

void SNativeDivider::Draw(SDrawObj& port, const SRect&) {
  const SDrawState state(port);
  DrawLine(port, GetBounds());
}

void SNativeDefaultRing::PlaceAround(const SRect& buttonBounds) {
  SetBounds(SRect(buttonBounds).Inset(-1, -1));
}

uint32_t SNativePanel::GetFaceColor() const { return plain_look::kPaper; }
uint32_t SNativePanel::GetLightColor() const { return plain_look::kField; }
uint32_t SNativePanel::GetShadowColor() const { return plain_look::kEdge; }

void SNativePanel::Draw(SDrawObj& port, const SRect&) {
  const SDrawState state(port);
  DrawFace(port, GetBounds());
  DrawBevel(port, GetBounds());
}

// --- Progress bar

namespace {
constexpr int32_t kStripeStepMs = 80;
}

void SNativeProgressBar::Update(CtrlUpdate code) {
  SNativeCtrl::Update(code);
  if (code != CtrlUpdate::kContent) return;
  const bool hasRange = GetMaxValue() > GetMinValue();
  if (hasRange) {
    StopIdler(this);
  } else if (!indeterminate_) {
    phase_ = 0;
    StartIdler(this, kStripeStepMs);
  }
  indeterminate_ = !hasRange;
  ShowNow();
}

// The work that it tells of may not let the event loop paint.
void SNativeProgressBar::ShowNow() {
  if (IsVisible() && GetWindow()) GetWindow()->PaintInvalid();
}

void SNativeProgressBar::Idle() {
  const int32_t height = GetBounds().GetHeight();
  phase_ -= 2;
  if (phase_ < -height) phase_ += height + height / 2;
  SNativeCtrl::Update(CtrlUpdate::kContent);
  ShowNow();
}

void SNativeProgressBar::Draw(SDrawObj& port, const SRect&) {
  const SDrawState state(port);
  port.SetPen(1, plain_look::kEdge);
  port.FrameRect(GetBounds());
  SRect inner = SRect(GetBounds()).Inset(1, 1);
  if (indeterminate_) return DrawStripes(port, inner);

  const int64_t range = int64_t{GetMaxValue()} - GetMinValue();
  const int64_t done = int64_t{GetValue()} - GetMinValue();
  const int32_t edge =
      inner.left + (range > 0 ? static_cast<int32_t>(inner.GetWidth() * done / range) : 0);
  port.FillRect({inner.left, inner.top, edge, inner.bottom}, plain_look::kMain);
  port.FillRect({edge, inner.top, inner.right, inner.bottom}, plain_look::kFace);
}

// Bars as long as the control is high, with gaps of half that.
void SNativeProgressBar::DrawStripes(SDrawObj& port, const SRect& inner) const {
  const int32_t height = GetBounds().GetHeight();
  int32_t border = height / 4;
  if (border > 2) border &= ~1;
  port.FillRect(inner, plain_look::kFace);
  const SRect track = SRect(inner).Inset(border, border);
  const int32_t period = std::max(height + height / 2, 1);
  for (int32_t x = track.left + phase_; x < track.right; x += period) {
    const SRect bar(std::max(x, track.left), track.top, std::min(x + height, track.right),
                    track.bottom);
    if (!bar.IsEmpty()) port.FillRect(bar, plain_look::kMain);
  }
}

// --- Scroll bar

namespace {
constexpr int32_t kFirstRepeatMs = 240;
constexpr int32_t kRepeatMs = 80;
constexpr int32_t kShortestThumb = 8;
}  // namespace

SNativeScrollBar::Lengths SNativeScrollBar::Measure() const {
  const int32_t bar = IsVertical() ? GetBounds().GetHeight() : GetBounds().GetWidth();
  const int32_t thick = IsVertical() ? GetBounds().GetWidth() : GetBounds().GetHeight();
  const int32_t arrow = std::min(thick, bar / 2);
  const int32_t track = bar - 2 * arrow;
  const int64_t range = int64_t{GetMaxValue()} - GetMinValue();
  if (range <= 0 || track <= kShortestThumb) return {bar, arrow, arrow, 0};
  const int64_t page = std::max(GetScrollPage(kVertical), 1);
  const int32_t thumb =
      std::clamp(static_cast<int32_t>(track * page / (range + page)), kShortestThumb, track);
  const int64_t value = int64_t{GetValue()} - GetMinValue();
  return {bar, arrow, arrow + static_cast<int32_t>((track - thumb) * value / range), thumb};
}

SRect SNativeScrollBar::PartRect(int32_t start, int32_t length) const {
  const SRect& all = GetBounds();
  return IsVertical() ? SRect(all.left, all.top + start, all.right, all.top + start + length)
                      : SRect(all.left + start, all.top, all.left + start + length, all.bottom);
}

int SNativeScrollBar::PartAt(const SPoint& point) const {
  if (!GetBounds().Contains(point)) return kNoPart;
  const Lengths at = Measure();
  const int32_t place = IsVertical() ? point.y - GetBounds().top : point.x - GetBounds().left;
  if (place < at.arrow) return kArrowBack;
  if (place >= at.bar - at.arrow) return kArrowForward;
  if (at.thumb == 0) return kNoPart;
  if (place < at.thumbStart) return kPageBack;
  return place < at.thumbStart + at.thumb ? kThumb : kPageForward;
}

int32_t SNativeScrollBar::ValueAtPoint(const SPoint& point) const {
  const Lengths at = Measure();
  const int32_t way = at.bar - 2 * at.arrow;
  if (way <= 0) return GetMinValue();
  const int32_t place = IsVertical() ? point.y - GetBounds().top : point.x - GetBounds().left;
  const int64_t gone = std::clamp(place - at.arrow, 0, way);
  const int64_t range = int64_t{GetMaxValue()} - GetMinValue();
  return static_cast<int32_t>((int64_t{GetMinValue()} * way + gone * range) / way);
}

void SNativeScrollBar::MouseDown(const SPoint& point, bool doubleClick) {
  if (!IsEnabled()) return;
  SNativeCtrl::MouseDown(point, doubleClick);
  StartIdler(this, kFirstRepeatMs);
}

void SNativeScrollBar::MouseUp() {
  StopIdler(this);
  SNativeCtrl::MouseUp();
}

void SNativeScrollBar::Idle() {
  StartIdler(this, kRepeatMs);
  if (IsPressed() && IsPointerInside()) StepPart(GetHilitedPart());
}

void SNativeScrollBar::Draw(SDrawObj& port, const SRect&) {
  const SDrawState state(port);
  const Lengths at = Measure();
  port.FillRect(GetBounds(), plain_look::kFace);
  if (at.thumb > 0) {
    const bool held = IsPressed() && GetHilitedPart() == kThumb;
    port.FillRoundRect(PartRect(at.thumbStart, at.thumb).Inset(2, 1), 8, 8,
                       held ? plain_look::kAccent : plain_look::kEdge);
  }
  const bool canMove = IsEnabled() && at.thumb > 0;
  for (const int part : {kArrowBack, kArrowForward}) {
    const bool back = part == kArrowBack;
    const SRect rect = PartRect(back ? 0 : at.bar - at.arrow, at.arrow);
    const bool held = IsPressed() && GetHilitedPart() == part;
    if (held) port.FillRect(rect, plain_look::kLine);
    const SArrow direction = IsVertical() ? (back ? SArrow::kUp : SArrow::kDown)
                                          : (back ? SArrow::kLeft : SArrow::kRight);
    DrawCtrlArrow(port, rect, direction, canMove ? plain_look::kText : plain_look::kEdge);
  }
}
