#include "host/desktop/screen.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace host {
namespace {

constexpr Rect kWholeScreen{0, 0, kScreenWidth, kScreenHeight};

// More parts than this cost more to hand over than the pixels between them.
constexpr size_t kMostParts = 24;

int64_t Area(const Rect& rect) { return int64_t{rect.Width()} * rect.Height(); }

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
  for (uint32_t i = 0; i < 216; ++i)
    palette_[i] = i / 36 * 51 << 16 | i / 6 % 6 * 51 << 8 | i % 6 * 51;
  for (uint32_t i = 216; i < 256; ++i) palette_[i] = (i - 216) * 255 / 39 * 0x010101;
  Invalidate(kWholeScreen);
}

Screen::~Screen() = default;

void Screen::SetPalette(const Palette& palette) {
  if (palette == palette_) return;
  palette_ = palette;
  Invalidate(kWholeScreen);
}

Layer* Screen::LayerAt(Point point) const {
  for (auto layer = layers_.rbegin(); layer != layers_.rend(); ++layer) {
    if ((*layer)->shown_ && (*layer)->place_.Contains(point)) return *layer;
  }
  return nullptr;
}

// Keeps the parts apart from each other, and joins those whose hull is no larger than they are.
void Screen::Invalidate(const Rect& part) {
  Rect added = Intersection(part, kWholeScreen);
  if (added.IsEmpty()) return;
  for (size_t i = 0; i < changed_.size();) {
    const Rect hull = Hull(changed_[i], added);
    const bool crowded = changed_.size() >= kMostParts && i + 1 == changed_.size();
    if (!crowded && Intersection(changed_[i], added).IsEmpty() &&
        Area(hull) > Area(changed_[i]) + Area(added)) {
      ++i;
      continue;
    }
    added = hull;
    changed_.erase(changed_.begin() + static_cast<ptrdiff_t>(i));
    i = 0;  // the larger one may touch those that were passed already
  }
  changed_.push_back(added);
}

std::vector<Rect> Screen::Compose() {
  for (const Rect& part : changed_) ComposePart(part);
  return std::exchange(changed_, {});
}

void Screen::ComposePart(const Rect& part) {
  std::array<uint32_t, 256> colours;
  for (size_t i = 0; i < colours.size(); ++i) {
    const Colour c = palette_[i];
    colours[i] = (c & 0xFF) << 16 | (c & 0xFF00) | (c >> 16 & 0xFF);
  }

  // What a layer covers wholly needs nothing from below it.
  size_t lowest = layers_.size();
  bool covered = false;
  while (!covered && lowest > 0) {
    const Layer& layer = *layers_[--lowest];
    covered = layer.shown_ && Intersection(layer.place_, part) == part;
  }
  for (int32_t y = part.top; !covered && y < part.bottom; ++y) {
    std::fill_n(&picture_[size_t(y) * kScreenWidth + part.left], part.Width(), 0);
  }

  for (; lowest < layers_.size(); ++lowest) {
    const Layer& layer = *layers_[lowest];
    const Rect seen = Intersection(layer.place_, part);
    if (!layer.shown_ || seen.IsEmpty()) continue;
    for (int32_t y = seen.top; y < seen.bottom; ++y) {
      const uint8_t* from = layer.pixels_.Row(y - layer.place_.top) + seen.left - layer.place_.left;
      uint32_t* to = &picture_[size_t(y) * kScreenWidth + seen.left];
      for (int32_t x = 0; x < seen.Width(); ++x) to[x] = colours[from[x]];
    }
  }
}

}  // namespace host
