// What all programs of the product have in common to look at: their typeface and their boxes.
#pragma once

#include <span>

#include "app/shell/product_font.h"
#include "maker/application/box_fields.h"

class SOrbApp;

// The files of the product's typeface.
std::span<const SFontRecord> GetProductFonts();

// For as long as it lives, the program writes in that typeface, and its boxes are white on the
// dark ground of their pool, with a raised frame. It has to go before the fonts do.
class SProductLook {
 public:
  explicit SProductLook(SOrbApp& app);
  ~SProductLook();

 private:
  const SProductFont interfaceFont_{16};
};

// The light ground for black text, and its edge, as the art has them.
inline constexpr SColor kPaperColor = box_look::kPaper;
inline constexpr SColor kPaperEdgeColor = 0xFFB096;
