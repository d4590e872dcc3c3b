#include "app/shell/space_effects.h"

#include <utility>

#include "framework/foundation/random.h"
#include "framework/media/objects/sob_container.h"
#include "framework/media/screens/screen_port.h"

namespace {

constexpr int32_t kStart = 250;  // ms into the flight at which something is first seen
constexpr int32_t kStep = 33;    // ms: as smooth as it need be, for a third of the drawing
constexpr SPoint kCentre{320, 180};

struct Targets {
  SPoint line;
  SPoint ball;
};
constexpr Targets kTargets[SSpaceFlight::kCount] = {
    {{680, 180}, {680, 180}}, {{-90, 180}, {-70, 180}}, {{320, 480}, {320, 480}},
    {{320, -80}, {320, -75}}, {{640, 440}, {640, 450}}, {{640, -50}, {640, -50}},
    {{-40, 450}, {-40, 450}}, {{-40, -60}, {-40, -60}}, {{640, 320}, {640, 320}},
    {{-40, 320}, {-40, 320}}, {{150, 450}, {150, 450}}, {{490, 450}, {490, 450}},
    {{150, -60}, {150, -60}}, {{490, -60}, {490, -60}},
};

SPoint operator+(const SPoint& a, const SPoint& b) { return {a.x + b.x, a.y + b.y}; }
SPoint operator-(const SPoint& a, const SPoint& b) { return {a.x - b.x, a.y - b.y}; }

}  // namespace

// --- The flight

void SFlyingSob::Launch(const SPoint& origin, const SPoint& target) {
  BeginChange();
  origin_ = origin;
  target_ = target;
  Respawn();
  elapsed_ = RandomInRange(0, life_);
  Place();
  EndChange();
}

void SFlyingSob::Respawn() {
  life_ = RandomInRange(1500, 3000);
  const SPoint astray{RandomInRange(-40, 40), RandomInRange(-40, 40)};
  travel_ = target_ + astray - origin_;
  elapsed_ = kStart;
}

void SFlyingSob::Tick(uint32_t ms) {
  sinceMove_ += static_cast<int32_t>(ms);
  if (sinceMove_ < kStep) return;
  BeginChange();
  elapsed_ += std::exchange(sinceMove_, 0);
  if (elapsed_ >= life_) Respawn();
  Place();
  EndChange();
}

// --- Streaks

void SSobStreakingLines::Respawn() {
  SFlyingSob::Respawn();
  const int32_t speed = RandomInRange(15, 25);
  const int32_t length = RandomInRange(80, 150);
  lead_ = (length - speed) * (RandomInRange(0, 1) ? 6 : 20);
  elapsed_ = kStart - lead_;
}

void SSobStreakingLines::Place() {
  const auto pointAt = [this](int32_t ms) {
    return origin_ + SPoint{Accelerated(travel_.x, ms), Accelerated(travel_.y, ms)};
  };
  // Across the flight, and wider with the distance.
  const auto halfWidth = [this](const SPoint& p) {
    return SPoint{(origin_.y - p.y) / 20, (p.x - origin_.x) / 20};
  };
  const SPoint back = pointAt(std::max(elapsed_, kStart));
  const SPoint front = pointAt(elapsed_ + lead_);
  shape_.Clear();
  for (const SPoint& corner : {back + halfWidth(back), back - halfWidth(back),
                               front - halfWidth(front), front + halfWidth(front)}) {
    shape_.AddPoint(corner);
  }
  bounds_ = shape_.GetBounds();
  ++bounds_.right;
  ++bounds_.bottom;
}

void SSobStreakingLines::Draw(const SRect&, SScreenPort& port) {
  SDrawState state(port);
  port.FillPolygon(shape_, 0x481808);
}

// --- Balls

void SSobStreakingBalls::Respawn() {
  SFlyingSob::Respawn();
  radius_ = RandomInRange(3, 7);
}

void SSobStreakingBalls::Place() {
  const auto reached = [this](int32_t distance) {
    return Accelerated(distance, elapsed_) + distance / 5 * elapsed_ / life_;
  };
  const SPoint centre = origin_ + SPoint{reached(travel_.x), reached(travel_.y)};
  const int32_t radius = Accelerated(16, elapsed_) + radius_;
  bounds_ = SRect(centre, SSize{}).Inset(-radius, -radius);
}

void SSobStreakingBalls::Draw(const SRect&, SScreenPort& port) {
  SDrawState state(port);
  port.FillEllipse(bounds_, color_);
}

// --- All of them

void SSpaceFlight::Start(SSobContainer& container, int layer, int count) {
  const auto launch = [&](SFlyingSob& object, const SPoint& target) {
    object.Launch(kCentre, target);
    object.SetLayer(layer);
    object.SetContainer(&container);
  };
  for (int i = 0; i < count; ++i) launch(lines_[i], kTargets[i].line);
  for (int i = 0; i < count; ++i) {
    balls_[i].SetColor(RandomInRange(0, 1) ? 0x681808 : 0x50092F);
    launch(balls_[i], kTargets[i].ball);
  }
}

// --- The disc

void SSolidRectPlanetSob::SetBounds(const SRect& rect) {
  BeginChange();
  bounds_ = rect;
  EndChange();
}

void SSolidRectPlanetSob::SetColor(SColor color) {
  color_ = color;
  Invalidate();
}

void SSolidRectPlanetSob::Draw(const SRect&, SScreenPort& port) {
  SDrawState state(port);
  port.FillEllipse(bounds_, color_);
}
