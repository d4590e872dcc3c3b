#include "framework/controls/skinned/dib_buttons.h"

#include <algorithm>

#include "framework/media/pools/orb_dib.h"
#include "framework/media/sound/sound.h"

// --- What both have in common

void SSobSkinnedButton::PlayStateSound(SSound& sound) { sound.Play(); }

SButtonLook SSobSkinnedButton::ChooseLook() const {
  const bool focused = IsFocused() || IsDefaultButton();
  if (!IsEnabled()) return SButtonLook::kDisabled;
  if (IsDown()) return focused ? SButtonLook::kFocusDown : SButtonLook::kDown;
  if (focused) return SButtonLook::kFocus;
  return IsPointerInside() ? SButtonLook::kCursorOver : SButtonLook::kUp;
}

SSound* SSobSkinnedButton::ChooseSound(CtrlUpdate code) const {
  if (code == CtrlUpdate::kFocus && IsFocused()) return GetSound(kFocusSound);
  if (code == CtrlUpdate::kPointer && IsPointerInside()) return GetSound(kTrackSound);
  if (code == CtrlUpdate::kPressed && IsPointerInside())
    return GetSound(IsPressed() ? kPressSound : kReleaseSound);
  switch (ChooseLook()) {
    case SButtonLook::kUp:
      return GetSound(kHiliteSound);
    case SButtonLook::kDown:
    case SButtonLook::kFocusDown:
      return GetSound(kPressSound);
    default:
      return nullptr;
  }
}

void SSobSkinnedButton::DrawFocus(SScreenPort& port) {
  if (IsFocused() && underline_) DrawFocusUnderline(port, frameRect_);
}

// --- SSobDibButton

void SSobDibButton::SetAnimation(SAnimation* animation) {
  animation_ = animation;
  picture_ = nullptr;
  if (animation) {
    const char* const labels[kButtonLooks] = {"UP",         "DOWN",  "DISABLED",
                                              "CURSOROVER", "FOCUS", "FOCUS_DOWN"};
    for (int i = 0; i < kButtonLooks; ++i) frames_[i] = animation->FindBeginLabel(labels[i]);
    auto& [up, down, disabled, cursorOver, focus, focusDown] = frames_;
    if (disabled < 0) disabled = up;
    if (cursorOver < 0) cursorOver = up;
    if (focus >= 0) underline_ = false;
    if (focus < 0) focus = cursorOver;
    if (focusDown < 0) focusDown = down;
    if (up >= 0 || down >= 0) frameRect_ = animation->GetFrameRect(up >= 0 ? up : down, origin_);
  }
  Update(CtrlUpdate::kContent);
}

void SSobDibButton::MoveTo(const SPoint& topLeft) {
  BeginChange();
  frameRect_.Offset(topLeft.x - origin_.x, topLeft.y - origin_.y);
  origin_ = topLeft;
  Update(CtrlUpdate::kContent);
  EndChange();
}

bool SSobDibButton::HitTest(const SPoint& point) const {
  const SPoint local = sob_ctrl::ToScreen(*this, point);
  if (!picture_ || rectangleHit_) return frameRect_.Contains(local);
  return picture_->IsOpaqueAt(picturePlace_, local);
}

void SSobDibButton::Update(CtrlUpdate code) {
  SSobCtrlButton::Update(code);
  // The bounds are the picture's, and say nothing new about it.
  if (!animation_ || code == CtrlUpdate::kBounds) return;
  const int frame = frames_[static_cast<int>(ChooseLook())];
  if (SSound* sound = frame >= 0 ? ChooseSound(code) : nullptr) PlayStateSound(*sound);
  ShowFrame(frame);
}

void SSobDibButton::ShowFrame(int frame) {
  SDib* picture = nullptr;
  SRect place(origin_, SSize{});
  if (frame >= 0 && frame < animation_->FrameCount()) {
    picture = animation_->Frame(frame).picture;
    place = animation_->GetFrameRect(frame, origin_);
  }
  if (picture == picture_ && place.GetTopLeft() == picturePlace_) return;
  BeginChange();
  picture_ = picture;
  picturePlace_ = place.GetTopLeft();
  SetBounds(place);
  EndChange();
}

void SSobDibButton::Draw(const SRect& area, SScreenPort& port) {
  if (picture_) picture_->DrawClipped(port, picturePlace_, area);
}

// --- SSobAnimButton

void SSobAnimButton::Set(SButtonLook look, SAnimation* animation) {
  animations_[static_cast<int>(look)] = animation;
  Update(CtrlUpdate::kContent);
}

void SSobAnimButton::SetUpAnimation(SAnimation* animation) {
  animations_[static_cast<int>(SButtonLook::kUp)] = animation;
  ResetFrameRect();
  Update(CtrlUpdate::kContent);
}

void SSobAnimButton::SetDownAnimation(SAnimation* animation) {
  animations_[static_cast<int>(SButtonLook::kDown)] = animation;
  ResetFrameRect();
  Update(CtrlUpdate::kContent);
}

SAnimation* SSobAnimButton::Find(SButtonLook look) const {
  if (Get(look)) return Get(look);
  switch (look) {
    case SButtonLook::kFocusDown:
      return Get(SButtonLook::kDown);
    case SButtonLook::kFocus:
      return Find(SButtonLook::kCursorOver);
    default:
      return Get(SButtonLook::kUp);
  }
}

void SSobAnimButton::ResetFrameRect() {
  const SAnimation* raised =
      Get(SButtonLook::kUp) ? Get(SButtonLook::kUp) : Get(SButtonLook::kDown);
  if (raised) frameRect_ = raised->GetFrameRect(0, origin_);
}

int32_t SSobAnimButton::GetWidth() {
  int32_t width = 0;
  for (const SButtonLook look : {SButtonLook::kUp, SButtonLook::kDown, SButtonLook::kCursorOver,
                                 SButtonLook::kDisabled, SButtonLook::kFocus}) {
    for (int i = 0; Get(look) && i < Get(look)->FrameCount(); ++i)
      width = std::max(width, Get(look)->GetFrameRect(i).GetWidth());
  }
  return width;
}

void SSobAnimButton::MoveTo(const SPoint& topLeft) {
  BeginChange();
  origin_ = topLeft;
  ResetFrameRect();
  SizeToFrame();
  EndChange();
}

bool SSobAnimButton::HitTest(const SPoint& point) const {
  return frameRect_.Contains(sob_ctrl::ToScreen(*this, point));
}

void SSobAnimButton::Update(CtrlUpdate code) {
  SSobCtrlButton::Update(code);
  if (code == CtrlUpdate::kBounds) return;  // they are the picture's
  // Gone from the keyboard's focus but still the default button, it says so once more.
  const bool staysMarked = code == CtrlUpdate::kFocus && ChooseLook() == SButtonLook::kFocus;
  if (SSound* sound = staysMarked ? GetSound(kFocusSound) : ChooseSound(code))
    PlayStateSound(*sound);
  Play(Find(ChooseLook()));
}

void SSobAnimButton::Play(SAnimation* animation) {
  if (animation == current_) return;
  BeginChange();
  const bool wasReleased =
      current_ && current_ == Get(SButtonLook::kDown) && animation == Get(SButtonLook::kCursorOver);
  current_ = animation;
  player_.SetAnimation(animation, this);
  // Right after a click the button stands still, though the pointer is over it.
  if (wasReleased) {
    player_.Stop();
  } else {
    player_.StartAt(0);
  }
  SizeToFrame();
  EndChange();
}

void SSobAnimButton::SizeToFrame() {
  SetBounds(current_ ? player_.GetCurrentFrameRect(origin_) : SRect(origin_, SSize{}));
}

void SSobAnimButton::Draw(const SRect& area, SScreenPort& port) {
  SOrbDib* picture = current_ ? player_.GetCurrentDib() : nullptr;
  if (!picture) return;
  picture->DrawBlended(port, player_.GetFrameOrigin(origin_), area,
                       current_->Frame(player_.GetFrame()).drawLevel);
}

uint32_t SSobAnimButton::LimitTimeStep(uint32_t ms) {
  return current_ ? player_.TimeToNextSound(ms) : ms;
}

void SSobAnimButton::Tick(uint32_t ms) {
  if (!current_ || !(player_.Advance(ms) & SAnimationPlayer::kFrameChanged)) return;
  BeginChange();
  SizeToFrame();
  EndChange();
}
