#include "framework/platform/drawing/text_blender.h"

#include <cmath>
#include <limits>
#include <memory>

#include "framework/platform/drawing/palette.h"

namespace {

constexpr float kHueWeight = 4;

// A colour in the Oklab space: lightness, and two axes of hue.
struct Lab {
  float l = 0, a = 0, b = 0;
};

float ToLinear(int channel) {
  const float value = static_cast<float>(channel) / 255;
  return value <= 0.04045F ? value / 12.92F : std::pow((value + 0.055F) / 1.055F, 2.4F);
}

Lab ToLab(SColor color) {
  const float r = ToLinear(GetRed(color)), g = ToLinear(GetGreen(color)),
              b = ToLinear(GetBlue(color));
  const float l = std::cbrt(0.41222147F * r + 0.53633254F * g + 0.05144599F * b);
  const float m = std::cbrt(0.21190350F * r + 0.68069955F * g + 0.10739696F * b);
  const float s = std::cbrt(0.08830246F * r + 0.28171884F * g + 0.62997870F * b);
  return {0.21045426F * l + 0.79361779F * m - 0.00407205F * s,
          1.97799850F * l - 2.42859221F * m + 0.45059371F * s,
          0.02590404F * l + 0.78277177F * m - 0.80867577F * s};
}

using Labs = std::array<Lab, 256>;
std::unique_ptr<Labs> paletteLabs;  // of the application palette
std::array<std::unique_ptr<STextBlender>, 256> blenders;

const Labs& PaletteLabs() {
  if (!paletteLabs) {
    paletteLabs = std::make_unique<Labs>();
    for (int i = 0; i < 256; ++i) (*paletteLabs)[i] = ToLab(AppPalette().GetColor(i));
  }
  return *paletteLabs;
}

}  // namespace

uint8_t STextBlender::Find(uint8_t below, int level) const {
  if (level == kLevels - 1) return color_;
  const Labs& colors = PaletteLabs();
  const Lab from = colors[below], to = colors[color_];
  const float part = static_cast<float>(level) / (kLevels - 1);
  const Lab wanted{std::lerp(from.l, to.l, part), std::lerp(from.a, to.a, part),
                   std::lerp(from.b, to.b, part)};
  float best = std::numeric_limits<float>::max();
  uint8_t answer = color_;
  for (int i = SPalette::kFirstOwn; i <= SPalette::kLastOwn; ++i) {
    const float l = colors[i].l - wanted.l, a = colors[i].a - wanted.a, b = colors[i].b - wanted.b;
    const float distance = l * l + kHueWeight * (a * a + b * b);
    if (distance >= best) continue;
    best = distance;
    answer = static_cast<uint8_t>(i);
  }
  return answer;
}

STextBlender& GetTextBlender(uint8_t color) {
  auto& blender = blenders[color];
  if (!blender) blender = std::make_unique<STextBlender>(color);
  return *blender;
}

void FreeTextBlenders() {
  paletteLabs.reset();
  for (auto& blender : blenders) blender.reset();
}
