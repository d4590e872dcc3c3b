#include "framework/controls/skinned/dib_scroll_bar.h"

#include <algorithm>

#include "framework/media/pools/animation.h"
#include "framework/media/pools/orb_dib.h"

void SSobDibScrollBar::SetAnimation(SAnimation* animation) {
  static constexpr const char* kLabels[kFrameCount] = {"BACKGROUND", "UPBTN_UP", "UPBTN_DN",
                                                       "UPBTN_DIS",  "DNBTN_UP", "DNBTN_DN",
                                                       "DNBTN_DIS",  "THUMB_UP", "THUMB_DN"};
  animation_ = animation;
  if (!animation) return;
  SRect bounds;
  for (int i = 0; i < kFrameCount; ++i) {
    frames_[i] = animation->FindBeginLabel(kLabels[i]);
    if (frames_[i] >= animation->FrameCount()) frames_[i] = -1;
    if (frames_[i] >= 0) bounds.Union(animation->GetFrameRect(frames_[i], origin_));
  }
  SetBounds(bounds);
  Update(CtrlUpdate::kContent);
}

void SSobDibScrollBar::MoveTo(const SPoint& topLeft) {
  const SRect moved = SRect(GetBounds()).Offset(topLeft.x - origin_.x, topLeft.y - origin_.y);
  origin_ = topLeft;
  SetBounds(moved);
}

int SSobDibScrollBar::GetThumbFrame() const {
  return IsPressed() && frames_[kThumbDown] >= 0 ? frames_[kThumbDown] : frames_[kThumbUp];
}

// Where the arrow stands: all its pictures are in the same place.
SRect SSobDibScrollBar::GetArrowRect(PartFrame first) const {
  for (int part = first; part < first + 3; ++part)
    if (frames_[part] >= 0) return animation_->GetFrameRect(frames_[part], origin_);
  return {};
}

int SSobDibScrollBar::PartAt(const SPoint& point) const {
  const SPoint local = sob_ctrl::ToScreen(*this, point);
  if (!animation_ || !GetBounds().Contains(local)) return kNoPart;
  if (GetArrowRect(kBackUp).Contains(local)) return kArrowBack;
  if (GetArrowRect(kForwardUp).Contains(local)) return kArrowForward;
  if (Along(local) < thumbPosition_) return kPageBack;
  return Along(local) <= thumbPosition_ + thumbLength_ ? kThumb : kPageForward;
}

void SSobDibScrollBar::LayoutParts() {
  const int frame = animation_ ? GetThumbFrame() : -1;
  if (frame < 0) return;
  const int32_t start = Along(animation_->GetFrameRect(frame, origin_).GetTopLeft());
  const int32_t path = Along(animation_->GetFrameRect(frame + 1, origin_).GetTopLeft()) - start;
  const int32_t range = GetMaxValue() - GetMinValue();
  const double part = range > 0 ? static_cast<double>(GetValue() - GetMinValue()) / range : 0;
  const SSize size = animation_->GetFrameRect(frame).GetSize();
  thumbLength_ = IsVertical() ? size.cy : size.cx;
  thumbPosition_ = static_cast<int32_t>(path * part) + start - (IsVertical() ? 0 : 1);
}

int32_t SSobDibScrollBar::ValueAtPoint(const SPoint& point) const {
  const int frame = animation_ ? GetThumbFrame() : -1;
  if (frame < 0) return 0;
  const int32_t start = Along(animation_->GetFrameRect(frame, origin_).GetTopLeft());
  const int32_t path = Along(animation_->GetFrameRect(frame + 1, origin_).GetTopLeft()) - start;
  if (path == 0) return GetMinValue();
  const int32_t wanted = Along(sob_ctrl::ToScreen(*this, point)) - thumbLength_ / 2 - start;
  const double value =
      GetMinValue() + static_cast<double>(GetMaxValue() - GetMinValue()) * wanted / path;
  return static_cast<int32_t>(std::clamp<double>(value, GetMinValue(), GetMaxValue()));
}

void SSobDibScrollBar::DrawPart(int part, const SRect& area, SScreenPort& port) const {
  const int frame = frames_[part];
  SOrbDib* picture = frame >= 0 ? animation_->Frame(frame).picture : nullptr;
  if (!picture) return;
  SPoint place = animation_->GetFrameRect(frame, origin_).GetTopLeft();
  if (part == kThumbUp || part == kThumbDown) {
    place = IsVertical() ? SPoint{place.x, thumbPosition_} : SPoint{thumbPosition_, place.y};
  }
  picture->DrawClipped(port, place, area);
}

void SSobDibScrollBar::Draw(const SRect& area, SScreenPort& port) {
  if (!animation_) return;
  DrawPart(kBackground, area, port);
  if (!IsEnabled()) {
    DrawPart(kBackDisabled, area, port);
    DrawPart(kForwardDisabled, area, port);
    return;
  }
  DrawPart(IsPartDown(kArrowBack) ? kBackDown : kBackUp, area, port);
  DrawPart(IsPartDown(kArrowForward) ? kForwardDown : kForwardUp, area, port);
  DrawPart(IsPartDown(kThumb) ? kThumbDown : kThumbUp, area, port);
}

void SSobDibDefaultRing::SetAnimation(SAnimation* animation) {
  const bool hasFrame = animation && animation->FrameCount() > 0;
  picture_ = hasFrame ? animation->Frame(0).picture : nullptr;
  offset_ = hasFrame ? animation->GetFrameOffset(0) : SPoint();
  if (GetButton()) PlaceAround(GetButton()->GetBounds());
  Update(CtrlUpdate::kContent);
}

void SSobDibDefaultRing::PlaceAround(const SRect& buttonBounds) {
  const SPoint corner{buttonBounds.left + offset_.x, buttonBounds.top + offset_.y};
  SetBounds(SRect(corner, picture_ ? SSize{picture_->GetWidth(), picture_->GetHeight()} : SSize{}));
}

void SSobDibDefaultRing::Draw(const SRect& area, SScreenPort& port) {
  if (picture_) picture_->DrawClipped(port, GetBounds().GetTopLeft(), area);
}
