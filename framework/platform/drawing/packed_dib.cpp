#include "framework/platform/drawing/packed_dib.h"

#include <algorithm>
#include <cstring>

#include "framework/foundation/file_spec.h"
#include "framework/platform/drawing/palette.h"
#include "host/base/files.h"

namespace {

constexpr int32_t kMaxSide = 32767;
constexpr uint64_t kMaxPixelBytes = 64 << 20;  // more is damage, not a picture
constexpr uint32_t kPlain = 0;
constexpr uint32_t kRle8 = 1;
constexpr size_t kFileHeaderBytes = 14;
constexpr size_t kOldHeaderBytes = 12;  // of the header that came before the one of 40 bytes

template <class T>
T Get(std::span<const uint8_t> bytes, size_t offset) {
  T value;
  std::memcpy(&value, bytes.data() + offset, sizeof value);
  return value;
}

bool IsSensible(const SDibHeader& header) {
  const int depths[] = {1, 4, 8, 16, 24, 32};
  if (std::find(std::begin(depths), std::end(depths), header.bitCount) == std::end(depths))
    return false;
  if (header.width < 1 || header.width > kMaxSide) return false;
  if (header.height == 0 || header.height < -kMaxSide || header.height > kMaxSide) return false;
  if (header.ColorCount() > (header.bitCount <= 8 ? 1u << header.bitCount : 256u)) return false;
  return uint64_t{header.RowBytes()} * header.Rows() <= kMaxPixelBytes;
}

// The headers of a file, made into one of 40 bytes; `colors` is where the colour table begins.
std::optional<SDibHeader> ReadFileHeader(std::span<const uint8_t> file, size_t& colors) {
  if (file.size() < kFileHeaderBytes + kOldHeaderBytes) return {};
  const auto rest = file.subspan(kFileHeaderBytes);
  const uint32_t size = Get<uint32_t>(rest, 0);
  SDibHeader header;
  if (size == kOldHeaderBytes) {
    header.width = Get<uint16_t>(rest, 4);
    header.height = Get<uint16_t>(rest, 6);
    header.planes = Get<uint16_t>(rest, 8);
    header.bitCount = Get<uint16_t>(rest, 10);
  } else {
    if (size < sizeof header || size > rest.size()) return {};
    header = Get<SDibHeader>(rest, 0);
    header.size = sizeof header;
  }
  if (!IsSensible(header)) return {};
  FixDibHeader(header);
  colors = kFileHeaderBytes + size;
  return header;
}

// Puts the colour table of a file behind the header of a block.
bool CopyColors(std::span<const uint8_t> file, size_t at, size_t entryBytes,
                const SDibHeader& header, SDibBlock& block) {
  const size_t count = header.ColorCount();
  if (at + count * entryBytes > file.size()) return false;
  for (size_t i = 0; i < count; ++i)
    std::memcpy(block.data() + header.size + i * 4, file.data() + at + i * entryBytes, 3);
  return true;
}

}  // namespace

uint32_t SDibHeader::ColorCount() const {
  return colorsUsed ? colorsUsed : bitCount <= 8 ? 1u << bitCount : 0;
}

uint32_t SDibHeader::RowBytes() const {
  return static_cast<uint32_t>((uint64_t{bitCount} * static_cast<uint32_t>(width) + 31) / 32 * 4);
}

void FixDibHeader(SDibHeader& header) {
  if (header.imageSize == 0) header.imageSize = header.RowBytes() * header.Rows();
  if (header.colorsUsed == 0) header.colorsUsed = header.ColorCount();
}

std::optional<SDibHeader> ReadDibHeader(std::span<const uint8_t> block, size_t offset) {
  if (offset > block.size() || block.size() - offset < sizeof(SDibHeader)) return {};
  SDibHeader header = Get<SDibHeader>(block, offset);
  if (header.size != sizeof header || !IsSensible(header)) return {};
  const size_t needed =
      header.PixelOffset() +
      (header.compression == kPlain ? size_t{header.RowBytes()} * header.Rows() : 0);
  if (block.size() - offset < needed) return {};
  FixDibHeader(header);
  return header;
}

SDibBlock MakeDib(int32_t width, int32_t height) {
  SDibHeader header;
  header.width = width;
  header.height = -height;
  if (!IsSensible(header)) return {};
  FixDibHeader(header);
  SDibBlock block(header.PixelOffset() + header.imageSize);
  std::memcpy(block.data(), &header, sizeof header);
  for (int i = 0; i < 256; ++i) {
    const SColor color = AppPalette().GetColor(i);
    uint8_t* entry = block.data() + sizeof header + i * 4;
    entry[0] = static_cast<uint8_t>(GetBlue(color));
    entry[1] = static_cast<uint8_t>(GetGreen(color));
    entry[2] = static_cast<uint8_t>(GetRed(color));
  }
  return block;
}

std::optional<SDibBlock> LoadDib(const SFileSpec& spec) {
  const auto content = host::LoadFile(spec.GetPath().view());
  if (!content || !content->starts_with("BM")) return {};
  const std::span<const uint8_t> file(reinterpret_cast<const uint8_t*>(content->data()),
                                      content->size());
  size_t colors = 0;
  auto header = ReadFileHeader(file, colors);
  if (!header || header->bitCount < 4) return {};
  const bool packed = header->compression == kRle8 && header->bitCount == 8;
  if (!packed && header->compression != kPlain) return {};
  const size_t pixels = Get<uint32_t>(file, 10);
  if (pixels > file.size()) return {};

  header->compression = kPlain;
  header->imageSize = header->RowBytes() * header->Rows();
  SDibBlock block(header->PixelOffset() + header->imageSize);
  std::memcpy(block.data(), &*header, sizeof *header);
  const bool isOld = colors == kFileHeaderBytes + kOldHeaderBytes;
  if (!CopyColors(file, colors, isOld ? 3 : 4, *header, block)) return {};

  const auto rows = std::span(block).subspan(header->PixelOffset());
  if (packed) {
    if (!DecodeRle8(file.subspan(pixels), rows, header->width)) return {};
  } else {
    if (file.size() - pixels < rows.size()) return {};
    std::memcpy(rows.data(), file.data() + pixels, rows.size());
  }
  return block;
}

bool DecodeRle8(std::span<const uint8_t> code, std::span<uint8_t> rows, int32_t width) {
  if (width < 1) return false;
  const size_t rowBytes = (static_cast<size_t>(width) + 3) / 4 * 4;
  size_t row = 0;  // where the present row begins
  size_t x = 0;
  std::fill(rows.begin(), rows.end(), uint8_t{0});

  // Writes pixels; a full row goes on in the next one, with or without a code for its end.
  const auto put = [&](const uint8_t* from, size_t count, bool repeated) {
    for (size_t i = 0; i < count; ++i) {
      if (x == static_cast<size_t>(width)) {
        x = 0;
        row += rowBytes;
      }
      if (row + rowBytes > rows.size()) return false;
      rows[row + x++] = from[repeated ? 0 : i];
    }
    return true;
  };

  for (size_t at = 0; at + 2 <= code.size();) {
    const uint8_t count = code[at];
    const uint8_t value = code[at + 1];
    at += 2;
    if (count > 0) {
      if (!put(&value, count, true)) return false;
    } else if (value == 0) {
      x = 0;
      row += rowBytes;
    } else if (value == 1) {
      return true;
    } else if (value == 2) {
      return false;  // a jump
    } else {
      if (code.size() - at < value || !put(&code[at], value, false)) return false;
      at += value + value % 2;
    }
  }
  return row + (x == static_cast<size_t>(width) ? rowBytes : 0) >= rows.size();
}
