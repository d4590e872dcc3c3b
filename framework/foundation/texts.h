// The texts of files and folders.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kTextFileType{4000, "Text File|Text Files|txt|TEXT|1"};
inline constexpr STextId kPreferenceFileType{4001, "Preference File|Preference Files|ini|pref|1"};
inline constexpr STextId kResourceFileType{4002, "XResource File|XResource Files|xrs|Xxrs|1"};
inline constexpr STextId kPictFileType{4003, "PICT File|PICT Files|pic|PICT|0"};
inline constexpr STextId kBmpFileType{4004, "BMP File|BMP Files|bmp|BMP |1"};
inline constexpr STextId kExecutableFileType{4005, "Executable|Executables|exe|APPL|0"};

inline constexpr STextId kMakerFolder{4401, "Orbwell"};
inline constexpr STextId kInternetFolder{4402, "Internet"};

}  // namespace text
