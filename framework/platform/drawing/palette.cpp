#include "framework/platform/drawing/palette.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <memory>
#include <numeric>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/stream_src_memory.h"
#include "framework/platform/drawing/dib.h"
#include "framework/platform/drawing/text_blender.h"

namespace {

constexpr SColor kFixedColors[20] = {
    MakeColor(0, 0, 0),       MakeColor(128, 0, 0),     MakeColor(0, 128, 0),
    MakeColor(128, 128, 0),   MakeColor(0, 0, 128),     MakeColor(128, 0, 128),
    MakeColor(0, 128, 128),   MakeColor(192, 192, 192), MakeColor(192, 220, 192),
    MakeColor(166, 202, 240), MakeColor(255, 251, 240), MakeColor(160, 160, 164),
    MakeColor(128, 128, 128), MakeColor(255, 0, 0),     MakeColor(0, 255, 0),
    MakeColor(255, 255, 0),   MakeColor(0, 0, 255),     MakeColor(255, 0, 255),
    MakeColor(0, 255, 255),   MakeColor(255, 255, 255)};

constexpr int kMiddleLevel = 10;
constexpr int kBlackLevel = 20;
using IndexTable = std::array<uint8_t, 256>;

SPalette* appPalette = nullptr;
std::array<std::unique_ptr<IndexTable>, kBlackLevel + 1> shadeTables;
std::unique_ptr<IndexTable> ownColorTable;
std::unique_ptr<IndexTable> invertTable;

uint8_t ShadeChannel(int value, int level) {
  if (level < kMiddleLevel) return static_cast<uint8_t>(255 - (255 - value) * (level * 0.1));
  return static_cast<uint8_t>(value * ((100 - (level - 10) * 10) * 0.01));
}

}  // namespace

SPalette::SPalette() {
  std::copy_n(kFixedColors, kFirstOwn, colors_.begin());
  std::copy_n(kFixedColors + kFirstOwn, 10, colors_.begin() + kLastOwn + 1);
  // 6 x 6 x 6 colours and 20 greys.
  SColor* own = &colors_[kFirstOwn];
  for (int i = 0; i < 216; ++i) *own++ = MakeColor(i / 36 * 51, i / 6 % 6 * 51, i % 6 * 51);
  for (int i = 1; i <= 20; ++i) *own++ = MakeColor(i * 12, i * 12, i * 12);
}

SPalette& SPalette::operator=(const SPalette& other) {
  if (this == &other) return *this;
  std::copy_n(other.colors_.begin() + kFirstOwn, kLastOwn - kFirstOwn + 1,
              colors_.begin() + kFirstOwn);
  inverse_ = other.inverse_;
  valid_ = true;
  stamp_ = other.stamp_;
  Realize();
  return *this;
}

SPalette::~SPalette() {
  if (appPalette == this) SetAppPalette(nullptr);
}

bool SPalette::LoadPal(const char* name) {
  SDataStream stream(SOpenMode::kRead, std::make_unique<SStreamSrcResource>("_PAL", name));
  return Read(stream);
}

bool SPalette::Read(SDataStream& stream) {
  if (stream.HasError()) return false;
  for (int i = kFirstOwn; i <= kLastOwn; ++i) {
    uint8_t rgb[3] = {};
    if (stream.ReadBytes(rgb, 3)) colors_[i] = MakeColor(rgb[0], rgb[1], rgb[2]);
  }
  if (!inverse_.Load(stream)) inverse_.MakeDefault();
  Loaded();
  return true;
}

void SPalette::Write(SDataStream& stream) const {
  WriteColors(stream);
  if (inverse_.GetTotalBits() > 0) inverse_.Save(stream);
}

void SPalette::WriteColors(SDataStream& stream) const {
  for (int i = kFirstOwn; i <= kLastOwn; ++i) {
    const SColor color = colors_[i];
    const uint8_t rgb[3] = {static_cast<uint8_t>(GetRed(color)),
                            static_cast<uint8_t>(GetGreen(color)),
                            static_cast<uint8_t>(GetBlue(color))};
    stream.WriteBytes(rgb, 3);
  }
}

bool SPalette::ReadAllColors(SDataStream& stream) {
  SInverseColorTable::Colors colors;
  for (SColor& color : colors) {
    uint8_t rgb[3];
    if (!stream.ReadBytes(rgb, 3)) return false;
    color = MakeColor(rgb[0], rgb[1], rgb[2]);
  }
  colors_ = colors;
  Loaded();
  return true;
}

void SPalette::SetFromDib(SDib& bitmap) {
  const auto colors = bitmap.GetColorTable();
  std::copy_n(colors.begin(), std::min(colors.size(), colors_.size()), colors_.begin());
  Loaded();
}

void SPalette::SetOwnColors(std::span<const SColor> colors) {
  const size_t count = std::min<size_t>(colors.size(), kLastOwn - kFirstOwn + 1);
  std::copy_n(colors.begin(), count, colors_.begin() + kFirstOwn);
  BuildLookup();
  Loaded();
}

void SPalette::Loaded() {
  static uint16_t lastStamp = 0;
  valid_ = true;
  stamp_ = ++lastStamp;
  Realize();
}

void SPalette::Realize() { FreeShadeTables(); }

SColor SPalette::GetColor(int index) const {
  return index >= 0 && index < 256 ? colors_[index] : kBlack;
}

uint8_t SPalette::FindNearestIndex(SColor color, int excluded) const {
  int best = std::numeric_limits<int>::max();
  uint8_t answer = kFirstOwn;
  for (int i = kFirstOwn; i <= kLastOwn; ++i) {
    if (i == excluded) continue;
    const int red = std::abs(GetRed(colors_[i]) - GetRed(color));
    const int redGreen = red + std::abs(GetGreen(colors_[i]) - GetGreen(color));
    const int all = redGreen + std::abs(GetBlue(colors_[i]) - GetBlue(color));
    const int distance = red * red + redGreen * redGreen + all * all;
    if (distance < best) {
      best = distance;
      answer = static_cast<uint8_t>(i);
    }
  }
  return answer;
}

uint8_t SPalette::GetIndex(SColor color) const {
  return inverse_.GetTotalBits() > 0 ? static_cast<uint8_t>(inverse_.Lookup(color))
                                     : FindNearestIndex(color);
}

void SPalette::ResetLookup() { inverse_.MakeDefault(); }

void SPalette::BuildLookup() { inverse_.Build(colors_); }

void SPalette::EnsureLookup() {
  if (inverse_.GetTotalBits() <= 0) BuildLookup();
}

SPalette& AppPalette() {
  if (appPalette) return *appPalette;
  static SPalette standard;
  standard.EnsureLookup();
  return standard;
}

void SetAppPalette(SPalette* palette) {
  appPalette = palette;
  FreeShadeTables();
  if (palette) palette->Realize();
}

const uint8_t* GetShadeTable(int level) {
  if (level < 0 || level > kBlackLevel || level == kMiddleLevel) return nullptr;
  auto& table = shadeTables[level];
  if (!table) {
    const SPalette& palette = AppPalette();
    table = std::make_unique<IndexTable>();
    for (int i = 0; i < 256; ++i) {
      const SColor color = palette.GetColor(i);
      (*table)[i] = palette.GetIndex(MakeColor(ShadeChannel(GetRed(color), level),
                                               ShadeChannel(GetGreen(color), level),
                                               ShadeChannel(GetBlue(color), level)));
    }
  }
  return table->data();
}

const uint8_t* GetOwnColorTable() {
  if (!ownColorTable) {
    const SPalette& palette = AppPalette();
    ownColorTable = std::make_unique<IndexTable>();
    for (int i = 0; i < 256; ++i) {
      const bool own = i >= SPalette::kFirstOwn && i <= SPalette::kLastOwn;
      (*ownColorTable)[i] = own ? static_cast<uint8_t>(i) : palette.GetIndex(palette.GetColor(i));
    }
  }
  return ownColorTable->data();
}

const uint8_t* GetInvertTable() {
  if (invertTable) return invertTable->data();
  invertTable = std::make_unique<IndexTable>();
  for (int i = 0; i < 256; ++i) (*invertTable)[i] = static_cast<uint8_t>(255 - i);

  // Sorted by brightness, colours that are half the palette apart differ well.
  std::array<uint8_t, SPalette::kLastOwn - SPalette::kFirstOwn + 1> order;
  std::iota(order.begin(), order.end(), uint8_t{SPalette::kFirstOwn});
  const auto brightness = [](int index) {
    const SColor color = AppPalette().GetColor(index);
    return 3 * GetRed(color) + 6 * GetGreen(color) + GetBlue(color);
  };
  std::stable_sort(order.begin(), order.end(),
                   [&](int a, int b) { return brightness(a) < brightness(b); });
  for (size_t i = 0; i < order.size(); ++i)
    (*invertTable)[order[i]] = order[(i + order.size() / 2) % order.size()];
  return invertTable->data();
}

void FreeShadeTables() {
  invertTable.reset();
  ownColorTable.reset();
  for (auto& table : shadeTables) table.reset();
  FreeTextBlenders();
}
