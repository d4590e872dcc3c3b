// How far somebody is in the course, by his own options.
#pragma once

#include "data/objects/teacher_options_dob.h"

// The lesson is done, and everything else that is required.
bool IsMissionComplete(const STeacherOptionsDob& options, int mission);
