#include "host/desktop/scaler.h"

#include <algorithm>
#include <cstring>

#include "host/desktop/screen.h"

namespace host {
namespace {

// Each byte becomes the mean of two, `shareOf` 256 of it from the second. Nothing overlaps, and the
// sums fit in 16 bits, so that the compiler can work on many bytes at once.
template <typename Share>
void Mix(const uint32_t* first, const uint32_t* second, int32_t pixels, Share shareOf,
         uint32_t* result) {
  const auto* a = reinterpret_cast<const uint8_t*>(first);
  const auto* b = reinterpret_cast<const uint8_t*>(second);
  auto* __restrict to = reinterpret_cast<uint8_t*>(result);
  for (int32_t i = 0; i < pixels * 4; ++i) {
    const uint16_t share = shareOf(i);
    to[i] =
        static_cast<uint8_t>(static_cast<uint16_t>(a[i] * (256 - share) + b[i] * share + 128) >> 8);
  }
}

int32_t FloorDivide(int64_t a, int64_t b) {
  return static_cast<int32_t>(a >= 0 ? a / b : -((-a + b - 1) / b));
}

}  // namespace

void Scaler::SetDisplaySize(int32_t width, int32_t height) {
  const bool wide = int64_t{width} * kScreenHeight > int64_t{height} * kScreenWidth;
  const int32_t w = std::max(1, wide ? height * kScreenWidth / kScreenHeight : width);
  const int32_t h = std::max(1, wide ? height : width * kScreenHeight / kScreenWidth);
  place_ = Rect{0, 0, w, h}.MovedBy((width - w) / 2, (height - h) / 2);
  columns_ = CoverAxis(w, kScreenWidth);
  rows_ = CoverAxis(h, kScreenHeight);
  for (auto& row : widened_) row.resize(w);
  near_.resize(w);
  next_.resize(w);
  shares_.clear();
  for (const Cover& column : columns_) shares_.insert(shares_.end(), 4, column.share);
}

// On a display smaller than the picture a pixel covers more than two; the first two stand for all.
std::vector<Scaler::Cover> Scaler::CoverAxis(int32_t displayPixels, int32_t picturePixels) {
  std::vector<Cover> covers;
  for (int64_t i = 0; i < displayPixels; ++i) {
    // In units of 1/displayPixels of a picture pixel, the display pixel is picturePixels long.
    const int64_t start = i * picturePixels;
    const int64_t first = start / displayPixels;
    const int64_t second = std::min<int64_t>(first + 1, picturePixels - 1);
    const int64_t beyond =
        std::max<int64_t>(start + picturePixels - (first + 1) * displayPixels, 0);
    covers.push_back({static_cast<int32_t>(first), static_cast<int32_t>(second),
                      static_cast<uint16_t>(std::min<int64_t>(beyond * 256 / picturePixels, 256))});
  }
  return covers;
}

const uint32_t* Scaler::Widen(const uint32_t* picture, int32_t row, int32_t left, int32_t right) {
  if (widenedRow_[0] == row) return widened_[0].data();
  if (widenedRow_[1] == row) return widened_[1].data();
  // Rows come in order, so the smaller number is the one that is no longer needed.
  const int older = widenedRow_[0] < widenedRow_[1] ? 0 : 1;
  widenedRow_[older] = row;
  const uint32_t* from = picture + size_t(row) * kScreenWidth;
  uint32_t* to = widened_[older].data();
  if (columns_.size() == kScreenWidth) {
    std::copy(from + left, from + right, to + left);
    return to;
  }
  for (int32_t x = left; x < right; ++x) {
    near_[x] = from[columns_[x].first];
    next_[x] = from[columns_[x].second];
  }
  const uint16_t* shares = &shares_[size_t(left) * 4];
  Mix(
      &near_[left], &next_[left], right - left, [=](int32_t i) { return shares[i]; }, to + left);
  return to;
}

Rect Scaler::Draw(const uint32_t* picture, const Rect& part, std::byte* display, int32_t pitch) {
  // Every display pixel that covers any of the part.
  const auto covering = [](int32_t from, int32_t to, size_t display, int32_t picture) {
    const int64_t n = static_cast<int64_t>(display);
    return std::pair(static_cast<int32_t>(from * n / picture),
                     static_cast<int32_t>((to * n + picture - 1) / picture));
  };
  const auto [left, right] = covering(part.left, part.right, columns_.size(), kScreenWidth);
  const auto [top, bottom] = covering(part.top, part.bottom, rows_.size(), kScreenHeight);

  widenedRow_[0] = widenedRow_[1] = -1;
  for (int32_t y = top; y < bottom; ++y) {
    auto* to = reinterpret_cast<uint32_t*>(display + size_t(y + place_.top) * pitch) + place_.left;
    const Cover cover = rows_[y];
    const uint32_t* first = Widen(picture, cover.first, left, right);
    if (cover.share == 0) {
      std::memcpy(to + left, first + left, size_t(right - left) * sizeof *to);
      continue;
    }
    const uint32_t* second = Widen(picture, cover.second, left, right);
    const uint16_t share = cover.share;
    Mix(
        first + left, second + left, right - left, [=](int32_t) { return share; }, to + left);
  }
  return Rect{left, top, right, bottom}.MovedBy(place_.left, place_.top);
}

Point Scaler::ToPicture(Point display) const {
  if (place_.IsEmpty()) return {};
  return {FloorDivide(int64_t{display.x - place_.left} * kScreenWidth, place_.Width()),
          FloorDivide(int64_t{display.y - place_.top} * kScreenHeight, place_.Height())};
}

}  // namespace host
