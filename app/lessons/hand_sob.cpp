#include "app/lessons/hand_sob.h"

#include "framework/media/pools/orb_dib.h"
#include "framework/media/screens/screen_port.h"
#include "framework/platform/drawing/palette.h"

namespace {

constexpr int kOpaque = 255;  // of 256
constexpr int kFingerAlpha[] = {100, 140, 160};

// Between these rows of the screen the hand gets solid.
constexpr int32_t kRampTop = 338;
constexpr int32_t kRampBottom = 410;

int GetAlpha(int tone, int32_t y) {
  const int fingers = kFingerAlpha[tone];
  if (y < kRampTop) return fingers;
  if (y >= kRampBottom) return kOpaque;
  return fingers + (y - kRampTop) * (kOpaque - fingers) / (kRampBottom - kRampTop);
}

SColor Mix(SColor above, SColor below, uint32_t alpha) {
  const uint32_t rest = 256 - alpha;
  const uint32_t redBlue = (above & 0xFF00FF) * alpha + (below & 0xFF00FF) * rest;
  const uint32_t green = (above & 0x00FF00) * alpha + (below & 0x00FF00) * rest;
  return (redBlue >> 8 & 0xFF00FF) | (green >> 8 & 0x00FF00);
}

}  // namespace

void SHandSob::SetTranslucent(bool translucent) {
  translucent_ = translucent;
  Invalidate();
}

void SHandSob::SetTone(int tone) { tone_ = std::clamp(tone, 0, 2); }

// At half speed a step counts half, rounded up. It still has to end exactly where a cue is.
uint32_t SHandSob::LimitTimeStep(uint32_t ms) {
  if (fast_) return SESprite::LimitTimeStep(ms);
  const uint32_t half = (ms + 1) / 2;
  const uint32_t limited = SESprite::LimitTimeStep(half);
  return limited < half ? 2 * limited : ms;
}

void SHandSob::Tick(uint32_t ms) { SESprite::Tick(fast_ ? ms : (ms + 1) / 2); }

void SHandSob::Draw(const SRect& area, SScreenPort& port) {
  if (!translucent_) return SESprite::Draw(area, port);
  SOrbDib* picture = player_.GetCurrentDib();
  if (!picture) return;
  const SPixelRows source = picture->GetRows(), target = port.GetRows();
  if (!source || !target) return;

  const SPoint at = player_.GetFrameOrigin(GetTopLeft());
  const SRect visible = SRect(at, SSize{source.width, source.height})
                            .Intersect(area)
                            .Intersect({0, 0, target.width, target.height});
  const int transparent = picture->GetTransparentIndex();
  const SPalette& palette = AppPalette();
  const SInverseColorTable::Colors& colors = palette.GetColors();
  const bool dithers = tone_ == 0 && !palette.GetLookup().IsEmpty();
  for (int32_t y = visible.top; y < visible.bottom; ++y) {
    const int alpha = GetAlpha(tone_, y);
    const uint8_t* from = source.Row(y - at.y) - at.x;
    uint8_t* to = target.Row(y);
    for (int32_t x = visible.left; x < visible.right; ++x) {
      if (from[x] == transparent) continue;
      if (alpha == kOpaque) {
        to[x] = from[x];
        continue;
      }
      const SColor mixed = Mix(colors[from[x]], colors[to[x]], alpha);
      // Light skin over light keys has few colours to fade in; a pattern of two makes up for it.
      to[x] = dithers ? static_cast<uint8_t>(palette.GetLookup().DitherIndex(mixed, x, y))
                      : palette.GetIndex(mixed);
    }
  }
}
