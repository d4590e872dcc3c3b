#include "framework/foundation/inverse_color_table.h"

#include <algorithm>
#include <cstdlib>

#include "framework/foundation/data_stream.h"

namespace {

// Each channel keeps its top five bits. With fewer for one of them, blends of two colours would
// come out in another hue.
constexpr int kChannelBits = 5;
constexpr int kTableBits = 3 * kChannelBits;

int SquaredDistance(SColor a, SColor b) {
  const int red = GetRed(a) - GetRed(b);
  const int green = GetGreen(a) - GetGreen(b);
  const int blue = GetBlue(a) - GetBlue(b);
  return red * red + green * green + blue * blue;
}

int Distance(SColor a, SColor b) {
  return std::abs(GetRed(a) - GetRed(b)) + std::abs(GetGreen(a) - GetGreen(b)) +
         std::abs(GetBlue(a) - GetBlue(b));
}

// As far beyond `center` as `color` lies before it.
SColor Reflect(SColor color, SColor center) {
  const auto reflect = [](int c, int at) { return std::clamp(2 * c - at, 0, 255); };
  return MakeColor(reflect(GetRed(color), GetRed(center)),
                   reflect(GetGreen(color), GetGreen(center)),
                   reflect(GetBlue(color), GetBlue(center)));
}

}  // namespace

void SInverseColorTable::MakeDefault() {
  if (!IsEmpty() && totalBits_ == 0) return;
  Free();
  table_ = {kFirst};
  colors_.fill(MakeColor(255, 255, 255));
}

void SInverseColorTable::Build(const Colors& palette) {
  colors_ = palette;
  totalBits_ = kTableBits;
  for (uint32_t i = 0; i < channels_.size(); ++i) {
    channels_[i] = {0xF8u << 8 * i, (8 - kChannelBits) * (i + 1)};
  }

  // Each cell gets the entry nearest to its centre; red runs fastest.
  table_.clear();
  table_.reserve(size_t{1} << kTableBits);
  constexpr int kSteps = 1 << kChannelBits;
  const auto centre = [](int i) { return i << (8 - kChannelBits) | 128 >> kChannelBits; };
  for (int b = 0; b < kSteps; ++b) {
    for (int g = 0; g < kSteps; ++g) {
      for (int r = 0; r < kSteps; ++r) {
        const SColor color = MakeColor(centre(r), centre(g), centre(b));
        table_.push_back(static_cast<uint8_t>(NearestIndex(color)));
      }
    }
  }
  // The palette's own colours lead to themselves.
  for (int i = kFirst; i <= kLast; ++i) table_[GetKey(colors_[i])] = static_cast<uint8_t>(i);
}

bool SInverseColorTable::Load(SDataStream& stream) {
  Free();
  const SStreamSource& source = stream.GetSource();
  if (source.GetSize() - source.GetPosition() < 32) return false;

  uint32_t bits = 0, count = 0;
  SInverseColorTable loaded;
  stream.ReadValue(&bits);
  for (Channel& channel : loaded.channels_) stream.ReadValue(&channel.shift);
  for (Channel& channel : loaded.channels_) stream.ReadValue(&channel.mask);
  stream.ReadValue(&count);
  if (stream.HasError() || bits < 1 || bits > kTableBits || count != loaded.colors_.size()) {
    return false;
  }
  // No colour may lead out of the table.
  uint32_t largestKey = 0;
  for (const Channel& channel : loaded.channels_) {
    if (channel.shift > 31) return false;
    largestKey |= channel.mask >> channel.shift;
  }
  if (largestKey >> bits != 0) return false;

  for (SColor& color : loaded.colors_) stream.ReadValue(&color);
  loaded.table_.resize(size_t{1} << bits);
  stream.ReadBytes(loaded.table_.data(), static_cast<int32_t>(loaded.table_.size()));
  if (stream.HasError()) return false;
  loaded.totalBits_ = static_cast<int>(bits);
  *this = std::move(loaded);
  return true;
}

void SInverseColorTable::Save(SDataStream& stream) const {
  stream.WriteLong(static_cast<uint32_t>(totalBits_));
  for (const Channel& channel : channels_) stream.WriteLong(channel.shift);
  for (const Channel& channel : channels_) stream.WriteLong(channel.mask);
  stream.WriteLong(static_cast<uint32_t>(colors_.size()));
  for (SColor color : colors_) stream.WriteLong(color);
  stream.WriteBytes(table_.data(), static_cast<int32_t>(table_.size()));
}

uint32_t SInverseColorTable::GetKey(SColor color) const {
  uint32_t key = 0;
  for (const Channel& channel : channels_) key |= (color & channel.mask) >> channel.shift;
  return key;
}

int SInverseColorTable::NearestIndexExcept(SColor color, int excluded) const {
  int best = -1;
  int bestDistance = 0;
  for (int i = kFirst; i <= kLast; ++i) {
    if (i == excluded) continue;
    const int distance = SquaredDistance(colors_[i], color);
    if (best < 0 || distance < bestDistance) {
      best = i;
      bestDistance = distance;
    }
  }
  return best;
}

int SInverseColorTable::DitherIndex(SColor color, int x, int y) const {
  static constexpr int kThresholds[16] = {0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5};
  const int first = Lookup(color);
  const int firstError = Distance(color, colors_[first]);
  if (firstError < 8) return first;
  const int second = Lookup(Reflect(color, colors_[first]));
  const int secondError = Distance(color, colors_[second]);
  const int ratio = 16 * firstError / (firstError + secondError);
  return kThresholds[(x & 3) + 4 * (y & 3)] < ratio ? second : first;
}
