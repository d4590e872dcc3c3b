#pragma once

#include <array>
#include <cstdint>

// Smoothed text: the palette index of a pixel that the text's colour covers partly.
//
// The palette has few colours between any two. One that is a little too light or dark isn't noticed
// at the edge of a letter, but one of another hue is: so the hue counts most, in a colour space
// where equal distances look equal.
class STextBlender {
 public:
  explicit STextBlender(uint8_t color) : color_(color) {}

  uint8_t operator()(uint8_t below, uint8_t coverage) {
    const int level = coverage / kStep;
    if (level == 0) return below;
    uint8_t& found = table_[level * 256 + below];
    if (found == 0) found = Find(below, level);
    return found;
  }

 private:
  static constexpr int kLevels = 16;
  static constexpr int kStep = 256 / kLevels;

  uint8_t Find(uint8_t below, int level) const;

  uint8_t color_;
  std::array<uint8_t, kLevels * 256> table_{};  // filled as needed; 0: not yet
};

// One for each colour, made when first asked for.
STextBlender& GetTextBlender(uint8_t color);

// The palette has changed.
void FreeTextBlenders();
