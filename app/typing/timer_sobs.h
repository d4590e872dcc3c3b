// Clocks that live on a screen and stand still with it.
#pragma once

#include "framework/foundation/color.h"
#include "framework/media/objects/sprites.h"
#include "framework/platform/events/msg_receiver.h"

// An invisible countdown. When it runs out it posts its code, once for each start.
class STimerSob2 : public SSob {
 public:
  STimerSob2() { SetFlags(kTimed); }

  // Without a receiver or code the ones from before are kept.
  void Start(int32_t ms, SMsgReceiver* receiver = nullptr, uint32_t code = 0);
  void SetNotify(SMsgReceiver* receiver, uint32_t code = 0);
  void Cancel() { remaining_ = 0; }
  void SetPaused(bool paused) { paused_ = paused; }  // until the next start

  bool IsRunning() const { return remaining_ > 0; }
  int32_t GetRemaining() const { return remaining_; }  // ms
  int32_t GetDuration() const { return duration_; }    // of the last start

  void Tick(uint32_t ms) override;
  void Draw(const SRect&, SScreenPort&) override {}

 private:
  int32_t remaining_ = 0;
  int32_t duration_ = 0;
  bool paused_ = false;
  uint32_t code_ = 0;
  SWeakRef<SMsgReceiver> receiver_;
};

// A clock that shows minutes and seconds: those that are left up to its limit, or without a limit
// those that have passed. Its picture, if it has one, lies behind the digits.
class STimerSob : public SSprite {
 public:
  STimerSob() { SetFlags(kTimed); }

  void SetBounds(const SRect& rect);
  void SetFont(uint16_t fontId);
  void SetColor(SColor color) { color_ = color; }
  void SetShowsPicture(bool on) { showsPicture_ = on; }
  void SetInterval(int32_t ms) { interval_ = ms; }  // the length of a second; 1000 at first

  void SetLimit(int16_t seconds);  // and begins anew
  // Whether it stops at the limit and posts the code. It does at first.
  void SetStopsAtLimit(bool on) { stopsAtLimit_ = on; }
  void SetNotify(SMsgReceiver* receiver, uint32_t code);

  void SetStopped(bool stopped) { stopped_ = stopped; }  // it is at first
  void SetSeconds(int16_t seconds);
  int16_t GetSeconds() const { return count_; }  // that have passed
  bool IsOver() const { return stopsAtLimit_ && count_ >= limit_; }
  SString GetText() const;  // "1:05"

  void Tick(uint32_t ms) override;
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  int32_t accumulated_ = 0;  // ms that aren't counted yet
  int32_t interval_ = 1000;
  int16_t count_ = 0;
  int16_t limit_ = 0;
  bool stopped_ = true;
  bool stopsAtLimit_ = true;
  bool showsPicture_ = true;
  uint16_t fontId_ = 0;
  SColor color_ = 0;
  SWeakRef<SMsgReceiver> receiver_;
  uint32_t code_ = 0;
};
