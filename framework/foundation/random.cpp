#include "framework/foundation/random.h"

#include "host/base/clock.h"

namespace {

constexpr int kDrawsPerSeed = 1000;
constexpr int kLargestDraw = 0x7FFF;

uint32_t state = 1;
int drawsLeft = 0;

int Draw() {
  if (drawsLeft == 0) SeedRandom(static_cast<uint32_t>(host::Now()));
  --drawsLeft;
  state = state * 214013 + 2531011;
  return static_cast<int>(state >> 16 & kLargestDraw);
}

}  // namespace

void SeedRandom(uint32_t seed) {
  state = seed;
  drawsLeft = kDrawsPerSeed;
}

int32_t RandomInRange(int32_t low, int32_t high) {
  const int64_t values = int64_t{high} - low + 1;
  return static_cast<int32_t>(low + Draw() % values);
}

double RandomUnit() { return static_cast<double>(Draw()) / kLargestDraw; }
