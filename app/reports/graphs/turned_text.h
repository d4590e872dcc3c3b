// Text that runs upwards, for what stands beside an axis.
#pragma once

#include <cstdint>

#include "framework/platform/drawing/draw_obj.h"

// Draws one line of text turned by 90 degrees, to be read from the bottom to the top. Works on the
// screen, where the text lies smoothly on what is there, and on paper, where it has a white ground.
// Within a drawing state. Across its rectangle the text is always centred.
void DrawTurnedText(SDrawObj& port, const SString& text, const SRect& rect, uint16_t fontId,
                    SColor color, VAlign align);
