#include "app/activities/wind_text_sob.h"

#include "framework/media/screen_port.h"
#include "framework/platform/palette.h"

void SWindTextSob::SetBounds(const SRect& rect) { Change(bounds_, rect); }

void SWindTextSob::SetBlock(int index, const Block& block) { Change(blocks_[index], block); }

void SWindTextSob::Draw(const SRect&, SScreenPort& port) {
  constexpr int32_t kGap = 5;
  const SDrawState state(port);
  port.FillRect(bounds_, kBlack);
  int32_t y = bounds_.top + kGap;
  for (const Block& block : blocks_) {
    port.SetFont(block.fontId);
    port.SetTextColor(block.color);
    SRect extent{bounds_.left, y, bounds_.right, bounds_.bottom};
    port.DrawTextInRect(block.text.view(), extent, kTextCenter | kTextWordBreak | kTextMeasure);
    port.DrawTextInRect(block.text.view(), SRect{bounds_.left, y, bounds_.right, extent.bottom},
                        kTextCenter | kTextWordBreak);
    y = extent.bottom + kGap;
  }
}
