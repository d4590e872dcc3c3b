#pragma once

#include <cstdint>
#include <vector>

#include "framework/foundation/weak_ref.h"
#include "framework/media/objects/animation_player.h"
#include "framework/media/objects/sob.h"
#include "framework/platform/events/msg_receiver.h"

// The screen objects that show pictures and animations of media pools. A point hits them only where
// the picture is opaque.

// One picture.
class SSprite : public SSob {
 public:
  ~SSprite() override;

  void SetDib(SOrbDib* picture);  // null: nothing
  SOrbDib* GetDib() const { return picture_; }
  // Shows one frame of an animation; its offset becomes the position on the screen.
  void ShowFrame(const SAnimation* animation, int frame);
  void UnloadDib();

  void Draw(const SRect& area, SScreenPort& port) override;
  bool Contains(const SPoint& point) override;

 private:
  SOrbDib* picture_ = nullptr;
};

// An animation. Its origin is the point from which the offsets of the frames count; the bounds are
// those of the present frame.
class SASprite : public SSob {
 public:
  SASprite();
  ~SASprite() override;

  // Starts the animation from its first frame; null empties the sprite.
  virtual void SetAnimation(SAnimation* animation);
  SAnimation* GetAnimation() const { return player_.GetAnimation(); }
  SAnimationPlayer& Player() { return player_; }

  bool GoToFrame(int frame);  // plays on from there
  bool StartAtLabel(const SString& label);

  void Draw(const SRect& area, SScreenPort& port) override;
  bool Contains(const SPoint& point) override;
  SPoint GetTopLeft() const override { return origin_; }
  void MoveTo(const SPoint& origin) override;
  uint32_t LimitTimeStep(uint32_t ms) override;
  void Tick(uint32_t ms) override;

 protected:
  void FitBounds();

  SAnimationPlayer player_;

 private:
  SPoint origin_;
};

// An animation that reports when it reaches certain frames. So the moments of a lesson follow the
// pictures: a line of text, the next movement, the end of a step.
//
// Only a frame that playback enters reports. The frame at which the animation is started doesn't.
class SESprite : public SASprite {
 public:
  // Gets `ReceiveOrbMsg` with the sprite (as an SSob*) and the value, through the message queue.
  void SetCueReceiver(SOrbMsgReceiver* receiver) { cueReceiver_ = receiver; }

  // Values of 0 report nothing. Another animation begins without values.
  void SetFrameValue(int frame, int32_t value);
  void SetLabelValue(const SString& label, int32_t value);  // the label's first frame
  void ClearValues();

  virtual void CueReached(int32_t /*value*/) {}

  void SetAnimation(SAnimation* animation) override;
  uint32_t LimitTimeStep(uint32_t ms) override;
  void Tick(uint32_t ms) override;

 private:
  SWeakRef<SOrbMsgReceiver> cueReceiver_;
  std::vector<int32_t> cues_;  // one for each frame
};
