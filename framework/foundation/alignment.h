// Where something stands in a place that is larger than it needs. The numbers are those of stored
// layouts.
#pragma once

#include <cstdint>

enum class HAlign : int16_t { kLeft = 0, kRight = 1, kCenter = 2 };
enum class VAlign : int16_t { kTop = 0, kBottom = 1, kMiddle = 2 };

// How much of the free room lies to the left of it.
constexpr int32_t RoomBefore(HAlign align, int32_t free) {
  return align == HAlign::kRight ? free : align == HAlign::kCenter ? free / 2 : 0;
}

// How much of it lies above.
constexpr int32_t RoomBefore(VAlign align, int32_t free) {
  return align == VAlign::kBottom ? free : align == VAlign::kMiddle ? free / 2 : 0;
}
