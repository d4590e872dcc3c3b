// Pictures as one block of memory: header, colour table, rows.
//
// Files, the clipboard and saved documents hold pictures in this form, so it is kept as it is: 40
// bytes of header (little-endian), 4 bytes a colour (blue, green, red, 0), rows padded to 4 bytes.
// The bottom row comes first unless the height is negative.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "framework/platform/drawing/pixel_rows.h"

class SFileSpec;

struct SDibHeader {
  uint32_t size = 40;
  int32_t width = 0;
  int32_t height = 0;  // negative: the top row comes first
  uint16_t planes = 1;
  uint16_t bitCount = 8;
  uint32_t compression = 0;  // 0 none, 1 run-length code of 8-bit pixels
  uint32_t imageSize = 0;
  int32_t xPixelsPerMeter = 0;
  int32_t yPixelsPerMeter = 0;
  uint32_t colorsUsed = 0;
  uint32_t colorsImportant = 0;

  int32_t Rows() const { return height < 0 ? -height : height; }
  uint32_t ColorCount() const;  // colorsUsed, else all that the depth allows; 0 above 8 bits
  uint32_t RowBytes() const;
  size_t PixelOffset() const { return size + size_t{4} * ColorCount(); }
};
static_assert(sizeof(SDibHeader) == 40);

using SDibBlock = std::vector<uint8_t>;

// The header at `offset` of a block, completed by what it leaves out; nothing unless the sizes in
// it are sensible and everything that it announces lies within the block.
std::optional<SDibHeader> ReadDibHeader(std::span<const uint8_t> block, size_t offset = 0);

// Fills in the image size and the number of colours where they are 0.
void FixDibHeader(SDibHeader& header);

// An empty 8-bit picture, top row first, with the application palette's colours.
SDibBlock MakeDib(int32_t width, int32_t height);

// Reads a ".BMP" or ".RLE" file of 4, 8, 16, 24 or 32 bits a pixel; run-length code is expanded.
// Nothing when the file is missing, damaged or of another kind.
std::optional<SDibBlock> LoadDib(const SFileSpec& file);

// Expands run-length code of 8-bit pixels into rows padded to 4 bytes, in the code's order. False
// for code that jumps, or that doesn't fit the picture.
bool DecodeRle8(std::span<const uint8_t> code, std::span<uint8_t> rows, int32_t width);
