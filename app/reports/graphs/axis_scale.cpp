#include "app/reports/graphs/axis_scale.h"

#include <algorithm>
#include <cmath>

namespace {

// Where nothing but zeros is to be shown, or nothing at all.
constexpr double kEmptyRange = 10;

int RoundUpTo(int value, int step) { return (value + step - 1) / step * step; }

}  // namespace

double SAxisScale::GetTick(int index) const {
  const double value = start + index * step;
  return std::abs(value) < step / 2 ? 0 : value;
}

int32_t SAxisScale::ToPixels(double value) const {
  constexpr double kFar = 1e6;
  const double pixels = (value - start) / step * intervalWidth;
  return std::isnan(pixels) ? 0 : static_cast<int32_t>(std::clamp(pixels, -kFar, kFar));
}

SAxisScale ComputeAxisScale(double low, double high, int32_t length, int32_t spacing) {
  low = std::min(low, 0.0);
  high = std::max(high, 0.0);
  double largest = std::max(-low, high);
  if (largest == 0 || !std::isfinite(low + high)) {
    low = 0;
    high = largest = kEmptyRange;
  }

  // In units of a power of ten, the ends are whole numbers up to 10. What a value has beyond a
  // thousandth of the unit may come from computing.
  int power = 0;
  while (largest / std::pow(10, power) > 10) ++power;
  while (largest / std::pow(10, power) < 1) --power;
  const auto roundUp = [power](double value) {
    return static_cast<int>(std::ceil(std::floor(value / std::pow(10, power) * 1000) / 1000));
  };
  int top = roundUp(high), bottom = roundUp(-low);
  if (top + bottom == 1) {
    top *= 10;
    bottom *= 10;
    --power;
  }

  int first = bottom, last = top, step = 1;
  const auto isTooNarrow = [&] { return length / ((first + last) / step) < spacing; };
  for (const int wider : {2, 5, 10}) {
    if (!isTooNarrow()) break;
    step = wider;
    first = RoundUpTo(first, step);
    last = RoundUpTo(last, step);
  }
  if (isTooNarrow()) {
    first = bottom;
    last = top;
    step = first + last;
  }

  SAxisScale scale;
  const double unit = std::pow(10, power);
  scale.start = -first * unit;
  scale.step = step * unit;
  scale.intervals = (first + last) / step;
  scale.intervalWidth = std::max(length / scale.intervals, 0);
  scale.decimals = std::max(-power, 0);
  for (int rest = step; scale.decimals > 0 && rest % 10 == 0; rest /= 10) --scale.decimals;
  return scale;
}
