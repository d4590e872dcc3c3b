#include "framework/platform/drawing/fade_palette.h"

#include <algorithm>

#include "host/base/clock.h"
#include "host/desktop/desktop.h"

namespace {

constexpr int kFull = 10000;
constexpr int kStepMs = 10;

SColor Scale(SColor color, int level) {
  return MakeColor(GetRed(color) * level / kFull, GetGreen(color) * level / kFull,
                   GetBlue(color) * level / kFull);
}

}  // namespace

void SFadePalette::FadeOut(int milliseconds) {
  if (faded_) return;
  Fade(milliseconds, true);
  faded_ = true;
}

void SFadePalette::FadeIn(int milliseconds) {
  if (!faded_) return;
  faded_ = false;
  Fade(milliseconds, false);
}

void SFadePalette::Realize() {
  SPalette::Realize();
  ShowAt(faded_ ? 0 : kFull);
}

void SFadePalette::Fade(int milliseconds, bool out) {
  const int64_t start = host::Now();
  for (int64_t passed = 0; passed < milliseconds; passed = host::Now() - start) {
    const int level = static_cast<int>(kFull * passed / milliseconds);
    ShowAt(out ? kFull - level : level);
    host::Desktop::Current().Present();
    host::Wait(std::min<int64_t>(kStepMs, milliseconds - passed));
  }
  ShowAt(out ? 0 : kFull);
  host::Desktop::Current().Present();
}

void SFadePalette::ShowAt(int level) const {
  host::Palette shown = GetColors();
  for (int i = kFirstOwn; i <= kLastOwn; ++i) shown[i] = Scale(shown[i], level);
  host::Desktop::Current().GetScreen().SetPalette(shown);
}
