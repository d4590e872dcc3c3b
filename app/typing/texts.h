// The texts of the pages on which a child types.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kEnterKey{20546, "Enter"};
inline constexpr STextId kSpacebar{20547, "Spacebar"};

inline constexpr STextId kMissingContent{
    21101, "Unable to find the %1 strings for Mission %2 in the file %3."};

inline constexpr STextId kMarkNames[] = {
    {22110, "period"},
    {22111, "comma"},
    {22112, "semicolon"},
    {22113, "colon"},
    {22114, "apostrophe"},
    {22115, "quotation mark"},
    {22116, "exclamation point"},
    {22117, "question mark"},
    {22118, "hyphen"},
    {22119, "left parenthesis"},
    {22120, "right parenthesis"},
    {22121, "underscore"},
    {22122, "at sign"},
    {22123, "left bracket"},
    {22124, "right bracket"},
    {22125, "slash"},
    {22126, "percent sign"},
    {22127, "dollar sign"},
};

}  // namespace text
