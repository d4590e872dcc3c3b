#include "framework/media/objects/animation_player.h"

#include <algorithm>

#include "framework/media/objects/sob.h"
#include "framework/media/pools/orb_dib.h"
#include "framework/media/sound/sound.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"

namespace {

void UnloadPicture(const SAnimationFrame& frame) {
  if (frame.picture) frame.picture->Unload();
}

}  // namespace

void SAnimationPlayer::SetAnimation(SAnimation* animation, SSob* owner) {
  if (continuousPlaying_ && owner_) owner_->StopSound();
  animation_ = animation;
  owner_ = owner;
  frame_ = 0;
  elapsed_ = 0;
  continuousPlaying_ = false;
  endNotified_ = false;
}

void SAnimationPlayer::SetNotify(SOrbMsgReceiver* receiver, int32_t code) {
  notifyReceiver_ = receiver;
  notifyCode_ = code;
}

bool SAnimationPlayer::HasCurrentFrame() const {
  return animation_ && frame_ < animation_->FrameCount();
}

bool SAnimationPlayer::StartAt(int frame) {
  if (!animation_ || !owner_ || frame < 0 || frame >= animation_->FrameCount()) return false;
  // Pictures of frames that are jumped over would otherwise stay in memory.
  for (int skipped = frame_; skipped < frame - 1; ++skipped) {
    if (animation_->Frame(skipped).unloadAfter) UnloadPicture(animation_->Frame(skipped));
  }
  frame_ = frame;
  elapsed_ = 0;
  playing_ = true;
  endNotified_ = false;
  StopUnlessCarriedOn(animation_->Frame(frame));
  StartSound(animation_->Frame(frame));
  return true;
}

void SAnimationPlayer::Stop() {
  playing_ = false;
  if (owner_) owner_->StopSound();
  continuousPlaying_ = false;
}

uint16_t SAnimationPlayer::Advance(uint32_t ms) {
  if (!owner_ || !playing_ || !HasCurrentFrame()) return 0;
  const int start = frame_;
  uint16_t result = 0;
  bool entered = false;
  int idleFrames = 0;  // passed in a row without any time going by
  int64_t elapsed = int64_t{elapsed_} + ms;
  while (true) {
    const SAnimationFrame& left = animation_->Frame(frame_);
    const int duration = std::max(left.duration, 0);
    if (elapsed < duration) break;
    idleFrames = duration == 0 ? idleFrames + 1 : 0;
    if (idleFrames > animation_->FrameCount()) {
      elapsed = 0;  // a loop that takes no time at all
      break;
    }
    elapsed -= duration;
    entered = true;
    const int next = animation_->Successor(frame_);
    if (next < animation_->FrameCount()) {
      frame_ = next;
      if (left.next < 0 && left.unloadAfter) UnloadPicture(left);
    } else {
      result |= kEndReached;
      if (!PassTableEnd()) {
        entered = false;
        if (HasCurrentFrame()) {
          const int held = animation_->Frame(frame_).duration;
          elapsed = held > 0 ? elapsed % held : 0;
          StopUnlessCarriedOn(animation_->Frame(frame_));
        }
        break;
      }
    }
    StopUnlessCarriedOn(animation_->Frame(frame_));
  }
  elapsed_ = static_cast<int>(elapsed);
  // Frames that were passed within this step start no sound.
  if (entered) StartSound(animation_->Frame(frame_));
  if (frame_ != start) result |= kFrameChanged;
  return result;
}

// Does what the loop mode says. False when playing ends here.
bool SAnimationPlayer::PassTableEnd() {
  const int mode = animation_->GetLoopMode();
  if (mode != SAnimation::kHold && mode != SAnimation::kPlayOnce) {
    if (mode == SAnimation::kLoopNotify) Notify();
    frame_ = 0;
    return true;
  }
  playing_ = false;
  NotifyOnce();
  if (mode == SAnimation::kHold) {
    frame_ = animation_->FrameCount() - 1;
    return false;
  }
  if (continuousPlaying_) owner_->StopSound();
  continuousPlaying_ = false;
  if (animation_->Frame(frame_).unloadAfter) UnloadPicture(animation_->Frame(frame_));
  frame_ = animation_->FrameCount();
  return false;
}

void SAnimationPlayer::NotifyOnce() {
  if (!endNotified_) Notify();
  endNotified_ = true;
}

void SAnimationPlayer::Notify() const {
  if (notifyReceiver_) {
    PostMsg(std::make_unique<SOrbCodeMsg>(notifyReceiver_, owner_, notifyCode_));
  }
}

// A continuous sound goes on only through frames that have it too. Other sounds play to their end
// whatever the frames do.
void SAnimationPlayer::StopUnlessCarriedOn(const SAnimationFrame& frame) {
  if (!continuousPlaying_) return;
  if (frame.continuousSound && frame.sound == currentSound_) return;
  owner_->StopSound();
  continuousPlaying_ = false;
}

void SAnimationPlayer::StartSound(const SAnimationFrame& frame) {
  if (!frame.sound || continuousPlaying_) return;
  continuousPlaying_ = frame.continuousSound;
  currentSound_ = frame.sound;
  owner_->PlaySound(frame.sound, continuousPlaying_);
}

uint32_t SAnimationPlayer::TimeToNextEvent(uint32_t ms, std::span<const int32_t> cues) const {
  if (!owner_ || !playing_ || !HasCurrentFrame()) return ms;
  bool soundCarriesOn = continuousPlaying_;
  int idleFrames = 0;
  int frame = frame_;
  // How far the step would reach beyond the end of `frame`.
  int64_t beyond = int64_t{elapsed_} + ms - std::max(animation_->Frame(frame).duration, 0);
  while (beyond >= 0 && idleFrames <= animation_->FrameCount()) {
    frame = animation_->Successor(frame);
    if (frame == animation_->FrameCount()) {
      const int mode = animation_->GetLoopMode();
      if (mode == SAnimation::kHold || mode == SAnimation::kPlayOnce) return ms;
      frame = 0;
    }
    const SAnimationFrame& next = animation_->Frame(frame);
    soundCarriesOn = soundCarriesOn && next.continuousSound && next.sound == currentSound_;
    const bool startsSound = next.sound && !soundCarriesOn;
    const bool hasCue =
        frame != frame_ && static_cast<size_t>(frame) < cues.size() && cues[frame] != 0;
    if (startsSound || hasCue) return static_cast<uint32_t>(ms - std::min<int64_t>(beyond, ms));
    idleFrames = next.duration <= 0 ? idleFrames + 1 : 0;
    beyond -= std::max(next.duration, 0);
  }
  return ms;
}

SOrbDib* SAnimationPlayer::GetCurrentDib() const {
  return HasCurrentFrame() ? animation_->Frame(frame_).picture : nullptr;
}

SPoint SAnimationPlayer::GetFrameOrigin(const SPoint& position) const {
  if (!GetCurrentDib()) return position;
  const SPoint offset = animation_->GetFrameOffset(frame_);
  return {position.x + offset.x, position.y + offset.y};
}

SRect SAnimationPlayer::GetCurrentFrameRect(const SPoint& position) const {
  SOrbDib* picture = GetCurrentDib();
  return {GetFrameOrigin(position), picture ? picture->GetRect().GetSize() : SSize()};
}

void SAnimationPlayer::UnloadFrames() {
  if (animation_) animation_->UnloadFrames();
}

void SAnimationPlayer::UnloadLabelRange(const SString& label) {
  const int begin = animation_ && !label.IsEmpty() ? animation_->FindBeginLabel(label) : -1;
  if (begin < 0) return;
  const int end = std::min(animation_->FindEndLabel(label), animation_->FrameCount());
  for (int frame = begin; frame < end; ++frame) UnloadPicture(animation_->Frame(frame));
}
