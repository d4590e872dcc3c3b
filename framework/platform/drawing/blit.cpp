#include "framework/platform/drawing/blit.h"

#include <algorithm>
#include <cstring>
#include <vector>

namespace {

// Cuts one axis of a copy to what both pictures have.
void ClipAxis(int32_t& from, int32_t fromSize, int32_t& to, int32_t toSize, int32_t& length) {
  const int32_t skipped = std::max({0, -from, -to});
  from += skipped;
  to += skipped;
  length = std::min({length - skipped, fromSize - from, toSize - to});
}

// Calls row(to, from, width) for each row that is copied. Within one picture the order of the rows
// keeps those from being overwritten that are still to be read.
template <class RowOperation>
void CopyRows(const SPixelRows& to, int32_t dx, int32_t dy, const SPixelRows& from, int32_t sx,
              int32_t sy, int32_t width, int32_t height, RowOperation row) {
  if (!to || !from) return;
  ClipAxis(sx, from.width, dx, to.width, width);
  ClipAxis(sy, from.height, dy, to.height, height);
  if (width < 1) return;
  const bool fromBelow = to.top == from.top && dy > sy;
  for (int32_t i = 0; i < height; ++i) {
    const int32_t y = fromBelow ? height - 1 - i : i;
    row(to.Row(dy + y) + dx, from.Row(sy + y) + sx, width);
  }
}

void CopyRowKeyed(uint8_t* to, const uint8_t* from, int32_t width, uint8_t key) {
  for (int32_t x = 0; x < width; ++x) to[x] = from[x] == key ? to[x] : from[x];
}

// Reads packed code from its end, a row at a time.
class PackedRows {
 public:
  explicit PackedRows(const SPackedPicture& picture) : code_(picture.code), row_(picture.width) {}

  // The next row up; null when the code ends or is damaged.
  const uint8_t* Next() {
    size_t left = row_.size();
    while (left > 0) {
      if (code_.size() < 2) return nullptr;
      const uint8_t count = TakeLast();
      const uint8_t value = TakeLast();
      if (count > 0) {
        if (count > left) return nullptr;
        left -= count;
        std::memset(row_.data() + left, value, count);
      } else if (value >= 2) {
        if (value > left || value > code_.size()) return nullptr;
        left -= value;
        std::memcpy(row_.data() + left, code_.data() + code_.size() - value, value);
        code_ = code_.first(code_.size() - value);
      } else {
        return nullptr;
      }
    }
    if (code_.size() >= 2) code_ = code_.first(code_.size() - 2);  // the end of the row
    return row_.data();
  }

 private:
  uint8_t TakeLast() {
    const uint8_t last = code_.back();
    code_ = code_.first(code_.size() - 1);
    return last;
  }

  std::span<const uint8_t> code_;
  std::vector<uint8_t> row_;
};

template <class RowOperation>
void DrawPackedRows(const SPixelRows& to, int32_t dx, int32_t dy, const SPackedPicture& picture,
                    const SRect& from, RowOperation row) {
  if (!to || picture.width < 1) return;
  int32_t sx = from.left, sy = from.top;
  int32_t width = from.GetWidth(), height = from.GetHeight();
  ClipAxis(sx, picture.width, dx, to.width, width);
  ClipAxis(sy, picture.height, dy, to.height, height);
  if (width < 1) return;

  PackedRows rows(picture);
  for (int32_t y = picture.height - 1; y >= sy; --y) {
    const uint8_t* pixels = rows.Next();
    if (!pixels) return;
    if (y < sy + height) row(to.Row(dy + y - sy) + dx, pixels + sx, width);
  }
}

}  // namespace

void CopyDibRect8(const SPixelRows& to, int32_t dx, int32_t dy, const SPixelRows& from, int32_t sx,
                  int32_t sy, int32_t width, int32_t height) {
  CopyRows(to, dx, dy, from, sx, sy, width, height,
           [](uint8_t* t, const uint8_t* f, int32_t count) { std::memmove(t, f, count); });
}

void CopyDibRect8Transparent(const SPixelRows& to, int32_t dx, int32_t dy, const SPixelRows& from,
                             int32_t sx, int32_t sy, int32_t width, int32_t height, uint8_t key) {
  CopyRows(to, dx, dy, from, sx, sy, width, height,
           [key](uint8_t* t, const uint8_t* f, int32_t count) { CopyRowKeyed(t, f, count, key); });
}

void DrawPackedDib(const SPixelRows& to, int32_t dx, int32_t dy, const SPackedPicture& picture,
                   const SRect& from) {
  DrawPackedRows(to, dx, dy, picture, from,
                 [](uint8_t* t, const uint8_t* f, int32_t count) { std::memcpy(t, f, count); });
}

void DrawPackedDibTransparent(const SPixelRows& to, int32_t dx, int32_t dy,
                              const SPackedPicture& picture, const SRect& from, uint8_t key) {
  DrawPackedRows(to, dx, dy, picture, from, [key](uint8_t* t, const uint8_t* f, int32_t count) {
    CopyRowKeyed(t, f, count, key);
  });
}

void DrawPackedDibShade(const SPixelRows& to, int32_t dx, int32_t dy, const SPackedPicture& picture,
                        const SRect& from, uint8_t floor) {
  DrawPackedRows(to, dx, dy, picture, from, [floor](uint8_t* t, const uint8_t* f, int32_t count) {
    for (int32_t x = 0; x < count; ++x) t[x] = ShadePixel(t[x], f[x], floor);
  });
}

uint8_t ShadePixel(uint8_t index, uint8_t mask, int floor) {
  if (mask == 255) return index;
  const int shaded = index + mask - 255;
  return static_cast<uint8_t>(shaded < std::max(floor, 0) ? 0 : shaded);
}

uint8_t GetDibPixel8(const SPixelRows& picture, int32_t x, int32_t y) {
  const bool inside = picture && x >= 0 && y >= 0 && x < picture.width && y < picture.height;
  return inside ? picture.Row(y)[x] : 0;
}

int32_t CountOpaquePixels(const SPixelRows& picture, const SRect& part, uint8_t key) {
  if (!picture) return 0;
  SRect inside = part;
  inside.Intersect({0, 0, picture.width, picture.height});
  if (inside.IsEmpty()) return 0;
  int32_t count = 0;
  for (int32_t y = inside.top; y < inside.bottom; ++y) {
    const uint8_t* row = picture.Row(y);
    count += inside.GetWidth() -
             static_cast<int32_t>(std::count(row + inside.left, row + inside.right, key));
  }
  return count;
}

bool IsDibRectTransparent(const SPixelRows& picture, const SRect& part, uint8_t key) {
  return CountOpaquePixels(picture, part, key) == 0;
}
