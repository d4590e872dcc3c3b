#include "data/objects/typing_scores.h"

#include <algorithm>
#include <cmath>

uint16_t ComputeAccuracy(int16_t keystrokes, int16_t correct) {
  if (keystrokes <= 0) return 0;
  const double percent = static_cast<double>(correct) / keystrokes * 100.0;
  const double rounded = std::clamp(std::round(percent), 0.0, percent < 100 ? 99.0 : 100.0);
  return static_cast<uint16_t>(rounded);
}

uint16_t ComputeWPM(int16_t keystrokes, double seconds) {
  constexpr double kShortestMinutes = 0.00001;
  constexpr double kMost = INT16_MAX;
  const double minutes = seconds * (1.0 / 60);
  if (minutes <= kShortestMinutes) return 0;
  return static_cast<uint16_t>(std::clamp(std::round(keystrokes * 0.2 / minutes), 0.0, kMost));
}
