// The texts of message boxes and help.
#pragma once

#include "framework/foundation/text_id.h"

namespace text {

inline constexpr STextId kPreviousPage{16707, "&Previous"};
inline constexpr STextId kNextPage{16708, "&Next"};
inline constexpr STextId kHelpDone{16709, "&Done"};
inline constexpr STextId kPageOfPages{16710, "Page %1 of %2"};
inline constexpr STextId kHelpFileNotOpened{16711, "Help Dialog ERROR: cannot open help file %s"};

inline constexpr STextId kBoxCancel{16951, "Cancel"};
inline constexpr STextId kBoxYes{16952, "&Yes"};
inline constexpr STextId kBoxNo{16953, "&No"};
inline constexpr STextId kBoxAbort{16954, "&Abort"};
inline constexpr STextId kBoxExit{16955, "E&xit"};
inline constexpr STextId kBoxLeaveProgram{16956, "&Leave Program"};
inline constexpr STextId kBoxDontLeave{16957, "Don't Leave"};

}  // namespace text
