#pragma once

#include <cstdint>
#include <span>

#include "framework/foundation/weak_ref.h"
#include "framework/media/pools/animation.h"

class SOrbMsgReceiver;
class SSob;

// The state of one object that plays an animation.
//
// It lives by the milliseconds that its object hands on, so timing doesn't depend on how often the
// screen is drawn. Sounds start exactly with their frame: `TimeToNextSound` tells how far the clock
// may go in one step.
class SAnimationPlayer {
 public:
  enum AdvanceResult : uint16_t {
    kFrameChanged = 0x0001,
    kEndReached = 0x0002,
  };

  // `owner` is the object whose sound operations play the frames' sounds. The playing state stays
  // as it is: call `StartAt` to begin.
  void SetAnimation(SAnimation* animation, SSob* owner);
  SAnimation* GetAnimation() const { return animation_; }

  // Has `ReceiveOrbMsg` of the receiver called with the owner (as an SSob*) and `code` whenever the
  // animation ends or, in loop mode 1, starts over. The call comes later, through the message
  // queue.
  void SetNotify(SOrbMsgReceiver* receiver, int32_t code);

  bool StartAt(int frame);  // false, and nothing changes, when there is no such frame
  void Stop();              // its sound as well
  void Resume() { playing_ = true; }
  bool IsPlaying() const { return playing_; }

  uint16_t Advance(uint32_t ms);  // AdvanceResult bits
  // The part of `ms` after which a frame begins that starts a sound; all of it when there is none.
  uint32_t TimeToNextSound(uint32_t ms) const { return TimeToNextEvent(ms, {}); }
  // The part of `ms` after which a frame begins that starts a sound, or whose value in `cues` isn't
  // 0; all of it when there is none.
  uint32_t TimeToNextEvent(uint32_t ms, std::span<const int32_t> cues) const;

  int GetFrame() const { return frame_; }   // the number of frames: nothing is shown any more
  int Elapsed() const { return elapsed_; }  // within the frame

  SOrbDib* GetCurrentDib() const;                           // null: nothing to show
  SPoint GetFrameOrigin(const SPoint& position) const;      // where the picture's corner lies
  SRect GetCurrentFrameRect(const SPoint& position) const;  // the picture's; loads it

  void UnloadFrames();
  // Frees the pictures of one section. Nothing happens without the label.
  void UnloadLabelRange(const SString& label);

 private:
  bool HasCurrentFrame() const;
  bool PassTableEnd();
  void StopUnlessCarriedOn(const SAnimationFrame& frame);
  void StartSound(const SAnimationFrame& frame);
  void NotifyOnce();
  void Notify() const;

  SAnimation* animation_ = nullptr;
  SSob* owner_ = nullptr;
  SWeakRef<SOrbMsgReceiver> notifyReceiver_;
  SWeakRef<SSound> currentSound_;  // started last
  int32_t notifyCode_ = 0;
  int frame_ = 0;
  int elapsed_ = 0;
  bool playing_ = false;
  bool endNotified_ = false;
  bool continuousPlaying_ = false;
};
