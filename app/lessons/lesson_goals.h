#pragma once

#include "data/objects/lesson_dob.h"

struct SGoals {
  int accuracy = 0;  // percent
  int speed = 0;     // words per minute
  bool operator==(const SGoals&) const = default;
};

// How the goals go on after a lesson: down when many lines had to be typed again, up when hardly
// any had to, never below the minimum. What has come down within the lesson doesn't rise at its
// end, or the next one would begin with a goal that is out of reach.
SGoals AdjustGoals(const SGoals& goals, const SGoals& minimum, const SLessonDob& lesson);

// Brings the goals that were missed one step down, but not below the minimum.
SGoals LowerMissedGoals(const SGoals& goals, const SGoals& minimum, bool accuracyMet,
                        bool speedMet);
