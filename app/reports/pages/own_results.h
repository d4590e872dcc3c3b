// What the student who is logged on sees of his own results.
#pragma once

#include "data/database/progress_reports.h"

// The best of each mission, in their order. Nothing while nobody is logged on.
SReportRows QueryOwnResults();
SString GetOwnName();
