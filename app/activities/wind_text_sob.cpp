#include "app/activities/wind_text_sob.h"

#include <algorithm>

#include "framework/media/screens/screen_port.h"
#include "framework/platform/drawing/palette.h"

void SWindTextSob::SetBounds(const SRect& rect) { Change(bounds_, rect); }

void SWindTextSob::SetBlock(int index, const Block& block) { Change(blocks_[index], block); }

void SWindTextSob::Draw(const SRect&, SScreenPort& port) {
  constexpr int32_t kGap = 5;
  const SDrawState state(port);
  port.FillRect(bounds_, kBlack);
  // Draws the blocks from there on, or only finds out where they end.
  const auto drawFrom = [&](int32_t y, bool measure) {
    for (const Block& block : blocks_) {
      port.SetFont(block.fontId);
      port.SetTextColor(block.color);
      SRect extent{bounds_.left, y, bounds_.right, bounds_.bottom};
      port.DrawTextInRect(block.text.view(), extent, kTextCenter | kTextWordBreak | kTextMeasure);
      SRect place{bounds_.left, y, bounds_.right, extent.bottom};
      if (!measure) port.DrawTextInRect(block.text.view(), place, kTextCenter | kTextWordBreak);
      y = extent.bottom + kGap;
    }
    return y - kGap;
  };
  const int32_t height = drawFrom(bounds_.top, true) - bounds_.top;
  drawFrom(bounds_.top + std::max(kGap, (bounds_.GetHeight() - height) / 2), false);
}
