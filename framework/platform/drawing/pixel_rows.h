#pragma once

#include <cstddef>
#include <cstdint>

// 8-bit pixels seen from the top row down, whatever their order in memory. Owns nothing.
struct SPixelRows {
  uint8_t* top = nullptr;  // the first pixel of the uppermost row; null: no pixels
  int32_t width = 0;
  int32_t height = 0;
  ptrdiff_t step = 0;  // from a row to the one below it; negative when the bottom row comes first

  uint8_t* Row(int32_t y) const { return top + y * step; }
  explicit operator bool() const { return top != nullptr; }
};
