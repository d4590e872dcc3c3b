// Where the course ends for somebody, and which missions he has done, by his own options.
#pragma once

#include "data/objects/teacher_options_dob.h"

int16_t GetLastMission(const STeacherOptionsDob& options);

// The lesson is done, and everything else that is required.
bool IsMissionComplete(const STeacherOptionsDob& options, int mission);
