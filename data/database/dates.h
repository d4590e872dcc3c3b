// Dates as the tables keep them (YYYYMMDD) and as people write them, in the order of the string
// table.
#pragma once

#include "framework/foundation/string.h"

// "20010307" becomes "03/07/01".
SString FormatDbDate(const SString& date);
// "3/7/01", "3-7-2001" and a spreadsheet's "2001-03-07" become "20010307"; a year below 50 lies in
// the 2000s. An empty text stays empty. Nothing is checked: what is no date becomes no date.
SString ToDbDate(const SString& text);

enum class SDateRange { kAny = 0, kOnOrBefore = 1, kOnOrAfter = 2, kBetween = 3 };
