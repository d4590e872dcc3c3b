#include "app/lessons/lesson_goals.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kStep = 2;
constexpr int kBestAccuracy = 99;  // as a goal
// How often a line was typed, on the average.
constexpr int kTooOften = 3;  // above
constexpr int kEasily = 1;

SGoals Adjust(SGoals goals, int tries, int accuracyTries, int speedTries) {
  const auto raiseAccuracy = [&] {
    if (goals.accuracy < kBestAccuracy) goals.accuracy += kStep;
  };
  if (goals.accuracy < 80) {
    if (goals.speed > 4) {
      if (tries > kTooOften) goals.speed -= kStep;
      if (tries <= kEasily) raiseAccuracy();
    } else if (tries <= kEasily) {
      goals.speed += kStep;
    }
  } else if (goals.speed >= 20) {
    if (accuracyTries > kTooOften) goals.accuracy -= kStep;
    if (speedTries > kTooOften) goals.speed -= kStep;
    if (accuracyTries <= kEasily && speedTries <= kEasily) {
      goals.speed += kStep;
      raiseAccuracy();
    }
  } else if (goals.speed > 4) {
    if (tries > kTooOften) goals.speed -= kStep;
    if (tries <= kEasily) goals.speed += kStep;
  }
  return goals;
}

}  // namespace

SGoals AdjustGoals(const SGoals& goals, const SGoals& minimum, const SLessonDob& lesson) {
  const int passed = lesson.numLinesPassed;
  if (passed <= 0) return goals;
  const auto triesPerLine = [&](int retypes) {
    return static_cast<int>(std::lround((passed + retypes) / static_cast<double>(passed)));
  };
  SGoals adjusted = Adjust(goals, triesPerLine(lesson.generalRetypes),
                           triesPerLine(lesson.accRetypes), triesPerLine(lesson.wpmRetypes));
  if (lesson.HasLoweredGoals()) {
    adjusted.accuracy = std::min(adjusted.accuracy, goals.accuracy);
    adjusted.speed = std::min(adjusted.speed, goals.speed);
  }
  adjusted.accuracy = std::max(std::min(adjusted.accuracy, kBestAccuracy), minimum.accuracy);
  adjusted.speed = std::max(adjusted.speed, minimum.speed);
  return adjusted;
}

SGoals LowerMissedGoals(const SGoals& goals, const SGoals& minimum, bool accuracyMet,
                        bool speedMet) {
  const auto lower = [](int goal, int least) {
    return goal > least ? std::max(goal - kStep, least) : goal;
  };
  return {accuracyMet ? goals.accuracy : lower(goals.accuracy, minimum.accuracy),
          speedMet ? goals.speed : lower(goals.speed, minimum.speed)};
}
