#pragma once

#include <cstdint>

// A colour is 0x00BBGGRR.
using SColor = uint32_t;

constexpr SColor MakeColor(int red, int green, int blue) {
  return static_cast<SColor>(red | green << 8 | blue << 16);
}
constexpr int GetRed(SColor color) { return color & 0xFF; }
constexpr int GetGreen(SColor color) { return color >> 8 & 0xFF; }
constexpr int GetBlue(SColor color) { return color >> 16 & 0xFF; }
