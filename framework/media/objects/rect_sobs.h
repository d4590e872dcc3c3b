// Screen objects that are plain rectangles: filled, shaded or tinted.
#pragma once

#include "framework/foundation/color.h"
#include "framework/media/objects/sob.h"

// A filled rectangle that can come and go at set times.
class SRectSob : public SSob {
 public:
  static constexpr int32_t kNever = -1;

  void SetRect(const SRect& rect) { Change(bounds_, rect); }
  void SetColor(SColor color) { Change(color_, color); }

  // Milliseconds from now. When both are reached in the same moment the object is hidden.
  void SetTimes(int32_t showTime, int32_t hideTime);
  void SetTimed(bool on) { timed_ = on; }  // off: the times stand still

  void Draw(const SRect& area, SScreenPort& port) override;
  void Tick(uint32_t ms) override;

 private:
  void ShowOrHideAt(int64_t from, int64_t to);

  SColor color_ = 0;
  int64_t elapsed_ = 0;
  int32_t showTime_ = kNever;
  int32_t hideTime_ = kNever;
  bool timed_ = true;
};

// Changes what lies below it: by a shade level (0 white, 10 unchanged, 20 black), or by a colour.
class SFillSob : public SSob {
 public:
  void SetRect(const SRect& rect) { Change(bounds_, rect); }
  void SetBrush(int shadeLevel) { Change(shadeLevel_, shadeLevel); }
  // 100 percent leaves everything as it is.
  void SetBlend(SColor color, int percent);

  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  int shadeLevel_ = -1;  // none: blends
  SColor color_ = 0;
  int percent_ = 100;
};

// Darkens its area step by step, or brings it back; one step in every tick.
class SShadeFaderSob : public SSob {
 public:
  void SetRect(const SRect& rect) { Change(bounds_, rect); }
  void SetDuration(int ticks) { duration_ = ticks; }
  void StartDarken() { Start(10, 1); }
  void StartLighten() { Start(10 + duration_, -1); }
  void SetActive(bool on);
  int GetLevel() const { return level_; }

  void Draw(const SRect& area, SScreenPort& port) override;
  void Tick(uint32_t ms) override;

 private:
  void Start(int level, int step);

  int level_ = 10;
  int duration_ = 0;
  int count_ = 0;
  int step_ = 0;
};

// Goes through all shade levels and back, and prints the present one.
class SShadeLevelSob : public SSob {
 public:
  SShadeLevelSob() { SetFlags(kTimed); }
  void SetRect(const SRect& rect) { Change(bounds_, rect); }
  int GetLevel() const { return level_; }

  void Draw(const SRect& area, SScreenPort& port) override;
  void Tick(uint32_t ms) override;

 private:
  int level_ = 10;
  int step_ = 1;
};
