#pragma once

#include <array>

#include "framework/foundation/color.h"
#include "framework/foundation/string.h"
#include "framework/media/objects/sob.h"

// A black card with three texts in its middle, one below the other, each centred and in a font and
// colour of its own. Fonts stay with whoever acquired them.
class SWindTextSob : public SSob {
 public:
  struct Block {
    SString text;
    uint16_t fontId = 0;
    SColor color = 0xFFFFFF;
  };

  void SetBounds(const SRect& rect);
  void SetBlock(int index, const Block& block);  // 0 to 2
  void Draw(const SRect& area, SScreenPort& port) override;

 private:
  std::array<Block, 3> blocks_;
};
