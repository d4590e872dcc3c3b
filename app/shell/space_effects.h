// What flies through space behind the title and Ziv Adavevi: streaks and balls that come from one
// point and get faster and larger until they are gone, and begin anew.
//
//   SSobStreakingLines line;
//   line.Launch(origin, target);
//   line.SetContainer(GetContainer());
#pragma once

#include "framework/foundation/color.h"
#include "framework/foundation/polygon.h"
#include "framework/media/objects/sob.h"

// The flight that both have in common.
class SFlyingSob : public SSob {
 public:
  // The flight begins somewhere on its way.
  void Launch(const SPoint& origin, const SPoint& target);
  void Tick(uint32_t ms) override;

 protected:
  SFlyingSob() { SetFlags(kTimed); }

  virtual void Respawn();    // a new flight, to about the same target
  virtual void Place() = 0;  // sets the bounds, within a change

  // How far `distance` has been covered after that many milliseconds, when it goes ever faster.
  int32_t Accelerated(int32_t distance, int32_t ms) const {
    return distance * ms / life_ * ms / life_;
  }

  SPoint origin_;
  SPoint travel_;        // from there to the end of the flight
  int32_t life_ = 1;     // ms
  int32_t elapsed_ = 0;  // ms; may begin below 0

 private:
  SPoint target_;
  int32_t sinceMove_ = 0;  // ms
};

class SSobStreakingLines : public SFlyingSob {
 public:
  void Draw(const SRect& area, SScreenPort& port) override;

 protected:
  void Respawn() override;
  void Place() override;

 private:
  int32_t lead_ = 0;  // ms by which the front is ahead of the back
  SPolygon shape_;
};

class SSobStreakingBalls : public SFlyingSob {
 public:
  void SetColor(SColor color) { color_ = color; }  // before the launch
  void Draw(const SRect& area, SScreenPort& port) override;

 protected:
  void Respawn() override;
  void Place() override;

 private:
  int32_t radius_ = 0;  // at the start
  SColor color_ = 0;
};

// A whole sky of them, as it lies behind the title: 14 streaks and 14 balls.
class SSpaceFlight {
 public:
  // The first `count` of each, above what is there already on that layer.
  void Start(SSobContainer& container, int layer, int count = kCount);
  static constexpr int kCount = 14;

 private:
  SSobStreakingLines lines_[kCount];
  SSobStreakingBalls balls_[kCount];
};

// A plain disc.
class SSolidRectPlanetSob : public SSob {
 public:
  void SetBounds(const SRect& rect);
  void SetColor(SColor color);
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  SColor color_ = 0;
};
