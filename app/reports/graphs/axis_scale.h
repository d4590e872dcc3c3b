#pragma once

#include <cstdint>

// An axis of numbers: it begins and ends with a tick, and its ticks stand at round numbers.
struct SAxisScale {
  double start = 0;
  double step = 1;
  int intervals = 1;
  int decimals = 0;           // that the numbers at the ticks need
  int32_t intervalWidth = 0;  // pixels

  double GetTick(int index) const;
  double GetEnd() const { return GetTick(intervals); }
  // From the start; negative below it.
  int32_t ToPixels(double value) const;
};

// For values from `low` to `high`. The axis always reaches to 0, and its ticks stand at least
// `spacing` pixels apart as long as there is more than one interval.
SAxisScale ComputeAxisScale(double low, double high, int32_t length, int32_t spacing);
