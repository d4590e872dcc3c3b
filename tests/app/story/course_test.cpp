#include "tests/app/story/played_program.h"

namespace {

constexpr int kLastMission[] = {21, 25, 25};  // by level

class CourseTest : public PlayedProgram, public testing::WithParamInterface<int> {};

// Whatever comes up in a mission, a child always gets on to the next one, and at last to the end.
TEST_P(CourseTest, LeadsToItsEnd) {
  const int level = GetParam();
  const auto isCompleted = [] { return App().GetProgress().allMissionsCompleted == true; };
  const std::vector<std::string> script = {
      kToLogin,
      kLogOnAnn,
      Do([&] { App().GetOptions().Set(App().GetOptions().vocabLevel, level); }),
      PlayUntil(isCompleted),
      Do([&] { EXPECT_EQ(App().GetMission(), kLastMission[level]); }),
  };
  Run(script);
}

INSTANTIATE_TEST_SUITE_P(OfLevel, CourseTest, testing::Values(0, 1, 2));

}  // namespace
