// Text that runs upwards, for what stands beside an axis.
#pragma once

#include <cstdint>

#include "framework/platform/drawing/draw_obj.h"

// Where the text stands along the height of its rectangle. Across it is always centred.
enum class STurnedAlign { kTop, kCenter, kBottom };

// Draws one line of text turned by 90 degrees, to be read from the bottom to the top. Works on the
// screen, where the text lies smoothly on what is there, and on paper, where it has a white ground.
// Within a drawing state.
void DrawTurnedText(SDrawObj& port, const SString& text, const SRect& rect, uint16_t fontId,
                    SColor color, STurnedAlign align);
