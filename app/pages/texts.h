// The texts of the pages around the lessons.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kSelectNameFromList{20360, "Please select your name from the list."};
inline constexpr STextId kHintTypeBothNames{20361,
                                            "If your name is not in the list, type it in the First "
                                            "Name and Last Name boxes.  Then click the %1 button."};
inline constexpr STextId kHintTypeName{20363,
                                       "If your name is not in the list, type it in the First Name "
                                       "box.  Then click the %1 button."};
inline constexpr STextId kKeysOfMission{20364, "keys:"};
inline constexpr STextId kAccuracyGoalTooHigh{
    22700,
    "The accuracy goal cannot be set that high.  The value has been changed to the highest "
    "allowable value."};

}  // namespace text
