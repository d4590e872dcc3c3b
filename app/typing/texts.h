// The texts of the pages on which a child types.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kMissingContent{
    21101, "Unable to find the %1 strings for Mission %2 in the file %3."};

}  // namespace text
