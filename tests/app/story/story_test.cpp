#include "tests/app/story/played_program.h"

namespace {

using testing::ElementsAre;

class StoryTest : public PlayedProgram {
 protected:
  static constexpr char kPace[] = "pace 150\n";
  // She finds her name in the list.
  static constexpr char kLogOnAgain[] = "click 400 75\nkey Return\nopen MAIN\n";

  static SLessonDob& Lesson() { return App().GetGame().lessonDob; }

  static bool IsOn(const char* page) { return GetPage() == page; }
  static bool HasLine(const char* page) { return IsOn(page) && !GetLine().empty(); }

  // All results, as "date activity mission score accuracy averageAccuracy finalAccuracy".
  static std::vector<std::string> GetResults() {
    std::vector<std::string> results;
    STPWDBMasterResQuery& query = App().GetDatabase().GetResults();
    const SOpenQuery open(query, SOpenQuery::kRead);
    for (bool more = query.Top(); more && !query.Eof(); more = query.Skip(1)) {
      const SDBMasterResDob& row = query.row;
      results.push_back(SString()
                            .Format("%s %d %d %d %d %d %d", row.dateStamp.c_str(), row.actId,
                                    row.missionNo, row.scoreWpm, row.accuracy, row.avgAcc,
                                    row.postAcc)
                            .c_str());
    }
    return results;
  }
};

// The first line has so many mistakes that it has to be typed again. With TEST_PICTURES set this
// also takes the pictures for the README.
TEST_F(StoryTest, FromTheTitleToTheStoredResults) {
  std::string line;
  const std::vector<std::string> firstDay = {
      kPace,
      kToLogin,
      "picture login.png",
      kLogOnAnn,
      PlayUntil([] { return IsOn("LEARN_NEW_KEYS"); }),
      "key Space\nwait 1500\npicture new_keys.png",
      PlayUntil([] { return HasLine("LESSON_EXERCISES"); }),
      Do([&] { line = GetLine(); }),
      "type 88888888888888888888",
      PlayUntil([] { return GetLine().empty(); }),
      PlayUntil([] { return HasLine("LESSON_EXERCISES"); }),
      Do([&] {
        EXPECT_EQ(GetLine(), line);
        EXPECT_EQ(Lesson().accRetypes, 1);
        EXPECT_EQ(Lesson().numLinesPassed, 0);
      }),
      PlayUntil([] { return HasLine("FINAL_CHALLENGE"); }),
      "type 8\nwait 100\npicture final_challenge.png",
      PlayUntil([] { return IsOn("MAIN"); }),
      "wait 1000\npicture board.png",
      PlayUntil(
          [] { return IsOn("ZIVADAVEVI") && App().GetProgress().GetActivityDone(kZivAdavevi, 1); }),
      "picture stars.png",
      PlayUntil([] { return App().GetMission() == 2; }),
      "key Escape\nopen LOGIN",
  };
  Run(firstDay);

  const std::vector<std::string> nextDay = {
      kPace,
      kToLogin,
      kLogOnAgain,
      Do([] { EXPECT_EQ(App().GetMission(), 2); }),
      PlayUntil([] { return HasLine("CHECKPOINT"); }),
      "picture checkpoint.png",
      PlayUntil([] { return IsOn("ZIDOVIDUZI"); }),
      "wait 300\npicture journey.png",
      PlayUntil([] { return App().GetMission() == 3; }),
      Do([] {
        EXPECT_THAT(GetResults(),
                    ElementsAre("20010909 2 1 -1 100 94 98", "20010909 1 1 10 -1 -1 -1",
                                "20010909 3 1 -1 -1 -1 -1", "20010910 2 2 -1 100 100 100",
                                "20010910 7 2 100 -1 -1 -1", "20010910 3 2 -1 -1 -1 -1"));
      }),
  };
  Run(nextDay, 1);
}

TEST_F(StoryTest, ALetterThatKeepsGoingWrongIsPractised) {
  int slips = 0;
  const auto isPractised = [&] {
    constexpr int kKeyD = 3;
    const SArray<int32_t>& errors = Lesson().keyErrorsDuringExercises;
    if (errors.GetCount() > kKeyD) slips = std::max(slips, errors[kKeyD]);
    return IsOn("POWER_BOOSTER");
  };
  const std::vector<std::string> script = {
      kPace,
      kToLogin,
      kLogOnAnn,
      Do([] {
        App().GetProgress().Set(App().GetProgress().currentMissionNumber, 5);
        App().GetMainScreen()->GoToScreen("MAIN");
      }),
      "wait 200",
      PlayUntil([] { return Lesson().numLinesPassed == 4; }),
      Do([this] { weakness_ = 'd'; }),
      PlayUntil(isPractised),
      Do([&] {
        EXPECT_GE(slips, 12);
        weakness_ = 0;
      }),
      PlayUntil([] { return HasLine("LESSON_EXERCISES"); }),
  };
  Run(script);
}

}  // namespace
