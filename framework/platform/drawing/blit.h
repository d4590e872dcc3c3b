// Copies between 8-bit pictures, and pictures drawn straight from their packed code. Everything
// here works on palette indexes and keeps to the rows that there are.
#pragma once

#include <cstddef>
#include <cstdint>
#include <span>

#include "framework/foundation/rect.h"
#include "framework/platform/drawing/pixel_rows.h"

void CopyDibRect8(const SPixelRows& to, int32_t dx, int32_t dy, const SPixelRows& from, int32_t sx,
                  int32_t sy, int32_t width, int32_t height);

// Leaves out the pixels that equal `key`.
void CopyDibRect8Transparent(const SPixelRows& to, int32_t dx, int32_t dy, const SPixelRows& from,
                             int32_t sx, int32_t sy, int32_t width, int32_t height, uint8_t key);

// A picture in the run-length code of resource files, which is read from its end: the bottom row
// first, each row from right to left.
struct SPackedPicture {
  std::span<const uint8_t> code;
  int32_t width = 0;
  int32_t height = 0;
};

// Draws the part `from` of a packed picture with its corner at (dx, dy). A damaged code ends the
// drawing where it is damaged.
void DrawPackedDib(const SPixelRows& to, int32_t dx, int32_t dy, const SPackedPicture& picture,
                   const SRect& from);
void DrawPackedDibTransparent(const SPixelRows& to, int32_t dx, int32_t dy,
                              const SPackedPicture& picture, const SRect& from, uint8_t key);

// The picture is a mask: each index below is changed by ShadePixel.
void DrawPackedDibShade(const SPixelRows& to, int32_t dx, int32_t dy, const SPackedPicture& picture,
                        const SRect& from, uint8_t floor);

// Lowers an index by 255 - mask; 0 when that falls below the floor. A mask of 255 changes nothing.
uint8_t ShadePixel(uint8_t index, uint8_t mask, int floor);

// 0 outside the picture.
uint8_t GetDibPixel8(const SPixelRows& picture, int32_t x, int32_t y);

int32_t CountOpaquePixels(const SPixelRows& picture, const SRect& part, uint8_t key);
bool IsDibRectTransparent(const SPixelRows& picture, const SRect& part, uint8_t key);
