// The texts of damaged media and of the sound level.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kSoundCard{16849, "a sound card"};
inline constexpr STextId kSetSoundLevel{16850, "Set current sound level:"};
inline constexpr STextId kLeastSound{16851, "0 %"};
inline constexpr STextId kMostSound{16852, "100 %"};

inline constexpr STextId kPoolNotLoaded{16902, "LoadPoolFile(%1) failed!\nContinue with program?"};
inline constexpr STextId kPictureNumberNotReloaded{
    16903, "Reloading SDib(id=%1) failed. (It loaded the first time)"};
inline constexpr STextId kPictureNameNotReloaded{
    16904, "Reloading SDib(%s) failed. (It loaded the first time)"};
inline constexpr STextId kPictureNumberNotInPool{16905,
                                                 "SOrbDib::Load(resID = %1) failed. datname=%2"};
inline constexpr STextId kPictureNumberWithoutPool{
    16906, "SOrbDib::Load(resID = %1) failed. datFileObj=NULL"};
inline constexpr STextId kPictureWithoutName{16907, "ERROR: SOrbDib has no name!"};
inline constexpr STextId kPictureNameNotInPool{16908, "SOrbDib::Load(%1) failed. datname=%2"};
inline constexpr STextId kPictureNameWithoutPool{16909,
                                                 "SOrbDib::Load(%1) failed. datFileObj=NULL"};
inline constexpr STextId kPoolFileNotOpened{16920,
                                            "Failed to open file '%1'!!\rContinue with program?"};
inline constexpr STextId kInvalidReference{16921, "Invalid reference '%1' in animation '%2'."};
inline constexpr STextId kTooManyForwardReferences{16922,
                                                   "Too many forward references in animation %1."};
inline constexpr STextId kContainerNotLoaded{16923, "Fatal Error: Failed to load file '%1.'"};

}  // namespace text
