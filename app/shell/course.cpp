#include "app/shell/course.h"

#include <algorithm>

#include "data/objects/activities.h"

bool IsMissionComplete(const STeacherOptionsDob& options, int mission) {
  const auto isDone = [&](int activity) {
    return options.gameOptions.GetActivityDone(activity, mission);
  };
  return isDone(kLesson) && std::ranges::all_of(kMissionActivities, [&](int activity) {
           return isDone(activity) ||
                  options.GetMissionActivity(activity, mission) != kActivityRequired;
         });
}
