// The colours of what the framework draws itself: the menu bar, the frames of windows, and the
// controls of its own dialogs. All are colours of the product's palette.
#pragma once

#include "framework/foundation/color.h"

namespace plain_look {

// Bars with light text on them, from the darkest.
inline constexpr SColor kBar = MakeColor(44, 27, 106);
inline constexpr SColor kCaption = MakeColor(66, 42, 144);
inline constexpr SColor kAccent = MakeColor(88, 63, 174);  // what is open, marked or has the keys
inline constexpr SColor kBarText = MakeColor(239, 239, 244);
inline constexpr SColor kBarName = MakeColor(168, 152, 234);

// Paper with dark text on it.
inline constexpr SColor kPaper = MakeColor(240, 245, 255);
inline constexpr SColor kField = MakeColor(255, 255, 255);
inline constexpr SColor kFace = MakeColor(224, 222, 233);  // of buttons
inline constexpr SColor kLine = MakeColor(194, 190, 211);
inline constexpr SColor kEdge = MakeColor(150, 144, 178);  // around fields and buttons
inline constexpr SColor kText = MakeColor(10, 6, 26);
inline constexpr SColor kPaleText = MakeColor(123, 117, 153);  // disabled, or beside the point

// The button that Return presses, and progress.
inline constexpr SColor kMain = MakeColor(70, 222, 240);
inline constexpr SColor kMainEdge = MakeColor(15, 109, 151);

}  // namespace plain_look
