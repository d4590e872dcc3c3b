#include "app/pages/play_practice_controls.h"

#include <algorithm>

#include "framework/platform/drawing/palette.h"

namespace {

// The colour of lines on the dark fields, and below white text.
constexpr SColor kMarkColor = 0xD65676;

}  // namespace

void SPlayPracticeEditText::DrawLine(int32_t line, const SPoint& place, bool active,
                                     SScreenPort& port) {
  constexpr int32_t kCaretWidth = 2;
  const std::string_view text = GetLines().TextOf(line);
  const auto [low, high] = std::minmax({GetSelectionAnchor(), GetSelectionCaret()});
  const int32_t left = place.x + port.GetTextWidth(text.substr(0, low));
  const int32_t right = place.x + port.GetTextWidth(text.substr(0, high));
  const int32_t bottom = place.y + port.GetCurrentFontMetrics().height;
  if (active && HasSelection()) {
    port.FillRect({left, place.y, right, bottom}, kMarkColor);
  } else if (active && IsCaretShown()) {
    port.FillRect({left, place.y, left + kCaretWidth, bottom}, kMarkColor);
  }
  port.DrawTextAt(text, place.x, place.y);
}

SPopupColors SPlayPracticePopup::GetColors() const {
  return {.text = kWhite, .line = kMarkColor, .face = 0x002200, .flat = true};
}
