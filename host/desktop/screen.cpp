#include "host/desktop/screen.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace host {
namespace {

constexpr Rect kWholeScreen{0, 0, kScreenWidth, kScreenHeight};

// Calls `found` with the first tile and the end of each run of marked ones.
template <typename Tiles, typename Found>
void ForEachRun(const Tiles& tiles, Found found) {
  for (size_t end = 0; end < tiles.size(); ++end) {
    const size_t first = end;
    while (end < tiles.size() && tiles[end]) ++end;
    if (end > first) found(static_cast<int32_t>(first), static_cast<int32_t>(end));
  }
}

}  // namespace

Layer::Layer(Screen& screen, const Rect& place)
    : screen_(screen), place_(place), pixels_(place.Width(), place.Height()) {
  screen_.layers_.push_back(this);
}

Layer::~Layer() {
  Show(false);
  std::erase(screen_.layers_, this);
}

void Layer::Changed(const Rect& part) {
  if (shown_) {
    screen_.Invalidate(Intersection(part, pixels_.Bounds()).MovedBy(place_.left, place_.top));
  }
}

void Layer::Place(const Rect& place) {
  if (place == place_) return;
  if (shown_) screen_.Invalidate(place_);
  if (place.Width() != place_.Width() || place.Height() != place_.Height()) {
    Surface larger(place.Width(), place.Height());
    const int32_t columns = std::min(larger.Width(), pixels_.Width());
    const int32_t rows = std::min(larger.Height(), pixels_.Height());
    for (int32_t y = 0; y < rows; ++y) std::memcpy(larger.Row(y), pixels_.Row(y), columns);
    pixels_ = std::move(larger);
  }
  place_ = place;
  if (shown_) screen_.Invalidate(place_);
}

void Layer::Show(bool shown) {
  if (shown == shown_) return;
  shown_ = shown;
  screen_.Invalidate(place_);
}

void Layer::Raise() {
  auto& layers = screen_.layers_;
  if (layers.back() == this) return;
  std::erase(layers, this);
  layers.push_back(this);
  if (shown_) screen_.Invalidate(place_);
}

void Layer::PutBelow(const Layer& neighbour) {
  if (&neighbour == this) return;
  auto& layers = screen_.layers_;
  std::erase(layers, this);
  layers.insert(std::find(layers.begin(), layers.end(), &neighbour), this);
  if (shown_) screen_.Invalidate(place_);
}

Screen::Screen() : picture_(size_t{kScreenWidth} * kScreenHeight) {
  // Six steps of each colour, then greys.
  Palette palette;
  for (uint32_t i = 0; i < 216; ++i)
    palette[i] = i / 36 * 51 << 16 | i / 6 % 6 * 51 << 8 | i % 6 * 51;
  for (uint32_t i = 216; i < 256; ++i) palette[i] = (i - 216) * 255 / 39 * 0x010101;
  SetPalette(palette);
}

Screen::~Screen() = default;

void Screen::SetPalette(const Palette& palette) {
  if (palette == palette_) return;
  palette_ = palette;
  std::ranges::transform(palette, colours_.begin(), [](Colour c) {
    return (c & 0xFF) << 16 | (c & 0xFF00) | (c >> 16 & 0xFF);
  });
  Invalidate(kWholeScreen);
}

Layer* Screen::LayerAt(Point point) const {
  for (auto layer = layers_.rbegin(); layer != layers_.rend(); ++layer) {
    if ((*layer)->shown_ && (*layer)->place_.Contains(point)) return *layer;
  }
  return nullptr;
}

void Screen::Invalidate(const Rect& part) {
  const Rect drawn = Intersection(part, kWholeScreen);
  if (drawn.IsEmpty()) return;
  for (int32_t row = drawn.top / kTile; row <= (drawn.bottom - 1) / kTile; ++row) {
    for (int32_t i = drawn.left / kTile; i <= (drawn.right - 1) / kTile; ++i) drawn_[row].set(i);
  }
}

std::vector<Rect> Screen::Compose() {
  std::vector<Rect> changed;
  for (int32_t row = 0; row < std::ssize(drawn_); ++row) {
    if (drawn_[row].none()) continue;
    ForEachRun(ComposeTiles(row, std::exchange(drawn_[row], {})), [&](int32_t first, int32_t end) {
      const Rect run{first * kTile, row * kTile, end * kTile, (row + 1) * kTile};
      const auto above = std::ranges::find_if(changed, [&](const Rect& rect) {
        return rect.bottom == run.top && rect.left == run.left && rect.right == run.right;
      });
      if (above == changed.end()) {
        changed.push_back(run);
      } else {
        above->bottom = run.bottom;
      }
    });
  }
  return changed;
}

// Most of what is drawn looks as it did before, and to hand that to the display costs far more than
// to compare it.
Screen::TileRow Screen::ComposeTiles(int32_t row, const TileRow& drawn) {
  TileRow changed;
  std::array<uint32_t, kScreenWidth> line;
  ForEachRun(drawn, [&](int32_t first, int32_t end) {
    for (int32_t y = row * kTile; y < (row + 1) * kTile; ++y) {
      ComposeLine({first * kTile, y, end * kTile, y + 1}, line.data());
      for (int32_t i = first; i < end; ++i) {
        const uint32_t* now = &line[i * kTile];
        uint32_t* shown = &picture_[size_t(y) * kScreenWidth + i * kTile];
        if (std::equal(now, now + kTile, shown)) continue;
        std::copy_n(now, kTile, shown);
        changed.set(i);
      }
    }
  });
  return changed;
}

// Writes a part of one row to its place in `line`, which is as wide as the screen.
void Screen::ComposeLine(const Rect& part, uint32_t* line) const {
  // What a layer covers wholly needs nothing from below it.
  size_t lowest = layers_.size();
  bool covered = false;
  while (!covered && lowest > 0) {
    const Layer& layer = *layers_[--lowest];
    covered = layer.shown_ && Intersection(layer.place_, part) == part;
  }
  if (!covered) std::fill(line + part.left, line + part.right, 0);

  for (; lowest < layers_.size(); ++lowest) {
    const Layer& layer = *layers_[lowest];
    const Rect seen = Intersection(layer.place_, part);
    if (!layer.shown_ || seen.IsEmpty()) continue;
    const uint8_t* from = layer.pixels_.Row(part.top - layer.place_.top);
    for (int32_t x = seen.left; x < seen.right; ++x)
      line[x] = colours_[from[x - layer.place_.left]];
  }
}

}  // namespace host
