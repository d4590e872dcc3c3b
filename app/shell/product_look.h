// What all programs of the product have in common to look at: their typeface and their boxes.
#pragma once

#include <span>

#include "framework/foundation/color.h"
#include "framework/platform/fonts.h"

// The files of the product's typeface.
std::span<const SFontRecord> GetProductFonts();

// White on blue, with a raised frame. Taken back before the program ends.
void UseProductBoxes();
void DropProductBoxes();

// The light ground for black text, and its edge, as the art has them.
inline constexpr SColor kPaperColor = 0xFFEAE0;
inline constexpr SColor kPaperEdgeColor = 0xFFB096;
