#include "framework/media/objects/sprites.h"

#include <algorithm>

#include "framework/media/pools/orb_dib.h"
#include "framework/media/screens/screen_port.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"

// --- SSprite

SSprite::~SSprite() {
  SetContainer(nullptr);
  UnloadDib();
}

void SSprite::SetDib(SOrbDib* picture) {
  BeginChange();
  picture_ = picture;
  bounds_ = {bounds_.GetTopLeft(), picture ? picture->GetRect().GetSize() : SSize()};
  EndChange();
}

void SSprite::ShowFrame(const SAnimation* animation, int frame) {
  BeginChange();
  if (animation && frame >= 0 && frame < animation->FrameCount()) {
    SetDib(animation->Frame(frame).picture);
    MoveTo(animation->GetFrameOffset(frame));
  } else {
    SetDib(nullptr);
  }
  EndChange();
}

void SSprite::UnloadDib() {
  if (picture_) picture_->Unload();
}

void SSprite::Draw(const SRect& area, SScreenPort& port) {
  if (picture_) picture_->DrawClipped(port, bounds_.GetTopLeft(), area);
}

bool SSprite::Contains(const SPoint& point) {
  return picture_ && picture_->IsOpaqueAt(bounds_.GetTopLeft(), point);
}

// --- SASprite

SASprite::SASprite() { SetFlags(kTimed); }

SASprite::~SASprite() {
  SetContainer(nullptr);
  player_.UnloadFrames();
}

void SASprite::FitBounds() {
  BeginChange();
  bounds_ = player_.GetCurrentFrameRect(origin_);
  EndChange();
}

void SASprite::SetAnimation(SAnimation* animation) {
  ForgetSound();  // what the animation before has started plays on
  player_.SetAnimation(animation, this);
  player_.StartAt(0);
  FitBounds();
}

bool SASprite::GoToFrame(int frame) {
  const bool started = player_.StartAt(frame);
  FitBounds();
  return started;
}

bool SASprite::StartAtLabel(const SString& label) {
  const SAnimation* animation = GetAnimation();
  return GoToFrame(animation ? animation->FindBeginLabel(label) : -1);
}

void SASprite::Draw(const SRect& area, SScreenPort& port) {
  SOrbDib* picture = player_.GetCurrentDib();
  if (!picture) return;
  const SPoint at = player_.GetFrameOrigin(origin_);
  const uint8_t level = GetAnimation()->Frame(player_.GetFrame()).drawLevel;
  if (level == 255) {
    picture->DrawClipped(port, at, area);
  } else if (level > 0) {
    picture->DrawBlended(port, at, area, level);
  }
}

bool SASprite::Contains(const SPoint& point) {
  SOrbDib* picture = player_.GetCurrentDib();
  return picture && picture->IsOpaqueAt(player_.GetFrameOrigin(origin_), point);
}

void SASprite::MoveTo(const SPoint& origin) {
  BeginChange();
  origin_ = origin;
  bounds_ = {player_.GetFrameOrigin(origin), bounds_.GetSize()};
  EndChange();
}

uint32_t SASprite::LimitTimeStep(uint32_t ms) { return player_.TimeToNextSound(ms); }

void SASprite::Tick(uint32_t ms) {
  if (player_.Advance(ms) & SAnimationPlayer::kFrameChanged) FitBounds();
}

// --- SESprite

void SESprite::SetAnimation(SAnimation* animation) {
  if (animation != GetAnimation()) cues_.assign(animation ? animation->FrameCount() : 0, 0);
  SASprite::SetAnimation(animation);
}

void SESprite::SetFrameValue(int frame, int32_t value) {
  if (frame >= 0 && frame < static_cast<int>(cues_.size())) cues_[frame] = value;
}

void SESprite::SetLabelValue(const SString& label, int32_t value) {
  if (GetAnimation()) SetFrameValue(GetAnimation()->FindBeginLabel(label), value);
}

void SESprite::ClearValues() { std::fill(cues_.begin(), cues_.end(), 0); }

uint32_t SESprite::LimitTimeStep(uint32_t ms) { return player_.TimeToNextEvent(ms, cues_); }

void SESprite::Tick(uint32_t ms) {
  if (!(player_.Advance(ms) & SAnimationPlayer::kFrameChanged)) return;
  FitBounds();
  const size_t frame = player_.GetFrame();
  // The step limit makes a frame with a cue begin exactly at the end of a step.
  if (ms == 0 || player_.Elapsed() != 0 || frame >= cues_.size() || cues_[frame] == 0) return;
  const int32_t cue = cues_[frame];
  CueReached(cue);
  if (cueReceiver_) {
    PostMsg(std::make_unique<SOrbCodeMsg>(cueReceiver_, static_cast<SSob*>(this), cue));
  }
}
