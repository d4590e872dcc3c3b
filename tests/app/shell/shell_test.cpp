#include <sys/syscall.h>
#include <unistd.h>

#include "app/product/screen_table.h"
#include "app/shell/sentence_spaces.h"
#include "framework/platform/menus/menu_bar.h"
#include "tests/app/shell/course_fixture.h"

// While it is set, it gets the name of every file that the program puts on the disk.
static std::vector<std::string>* flushedFiles = nullptr;

extern "C" int fsync(int handle) {
  if (flushedFiles) {
    const std::string link = "/proc/self/fd/" + std::to_string(handle);
    flushedFiles->push_back(std::filesystem::read_symlink(link).filename());
  }
  return static_cast<int>(syscall(SYS_fsync, handle));
}

namespace {

TEST(SentenceSpaces, AreWhatTheTeacherWants) {
  const struct {
    const char* text;
    const char* one;
    const char* two;
  } cases[] = {
      {"  One.  Two?   Three ", "One. Two? Three", "One.  Two?   Three"},
      {"One! Two", "One! Two", "One!  Two"},
      {"He said \"Go.\" (Then) Ann.", "He said \"Go.\" (Then) Ann.",
       "He said \"Go.\"  (Then) Ann."},
      {"Dr\\. Lee. Ann", "Dr. Lee. Ann", "Dr. Lee.  Ann"},
      {"\\. x", ". x", ". x"},
      {"a. b.  ", "a. b.", "a. b."},
      {"", "", ""},
  };
  for (const auto& c : cases) {
    SString one = c.text, two = c.text;
    SetSentenceSpaces(one, 1);
    SetSentenceSpaces(two, 2);
    EXPECT_EQ(one, c.one);
    EXPECT_EQ(two, c.two);
  }
}

TEST(ScreenCatalog, KnowsNamesByTheirExactLetters) {
  const SScreenCatalog screens = GetScreenTable();
  EXPECT_EQ(screens.NameToScreenId("SPLASH"), SScreenId::kSplash);
  EXPECT_EQ(screens.NameToScreenId("LESSON_EXERCISES"), SScreenId::kLessonExercises);
  EXPECT_EQ(screens.NameToScreenId("HAND2"), SScreenId::kHand2);
  EXPECT_EQ(screens.NameToScreenId("login"), SScreenId::kNone);
}

using ShellTest = CourseFixture;

TEST_F(ShellTest, TheCourseIsCompletedOnceWithItsLastActivity) {
  Check("course", [] {
    STPWApp& app = App();
    app.GetOptions().Set(app.GetOptions().vocabLevel, 1);
    app.GetProgress().Set(app.GetProgress().currentMissionNumber, 25);
    app.GetOptions().SetMissionActivity(kRodururu, 25, kActivityRequired);
    CompleteMission();
    app.GetProgress().SetActivityDone(kRodururu, 25, false);
    const SActivityResult result{.activity = kZivAdavevi, .mission = 25, .scoreWpm = 7};
    EXPECT_TRUE(app.RecordActivityResult(result));
    EXPECT_FALSE(app.GetProgress().allMissionsCompleted);
    CompleteMission();
    EXPECT_TRUE(app.RecordActivityResult(result));
    EXPECT_TRUE(app.RecordActivityResult(result));
    EXPECT_THAT(GetResults(), testing::UnorderedElementsAre(kZivAdavevi, kZivAdavevi,
                                                            kMissionCompleted, kZivAdavevi));
  });
  Run(LogOn("Ann", "Lee") + "check course\n");
}

// A course is complete without another result when the teacher asks for no more.
TEST_F(ShellTest, TheCourseIsCompletedWhenTheTeacherAsksForNoMore) {
  const auto ask = [](int16_t value) {
    return [=] {
      App().GetOptions().SetMissionActivity(kRodururu, 25, value);
      ShowBoardAgain();
    };
  };
  Check("begin", [&] {
    App().GetProgress().Set(App().GetProgress().currentMissionNumber, 25);
    CompleteMission();
    App().GetProgress().SetActivityDone(kRodururu, 25, false);
    ask(kActivityRequired)();
  });
  Check("open", [] { EXPECT_THAT(GetResults(), testing::ElementsAre()); });
  Check("optional", ask(kActivityOptional));
  Check("off", ask(kActivityOff));
  Check("completed", [] {
    EXPECT_TRUE(App().GetProgress().allMissionsCompleted);
    EXPECT_THAT(GetResults(), testing::ElementsAre(kMissionCompleted));
  });
  Run(LogOn("Ann", "Lee") + "check begin\nwait 700\ncheck open\ncheck optional\nwait 700\n" +
      "check completed\ncheck off\nwait 700\ncheck completed\n");
}

// The disk with the classes goes away while she is at work, and comes back while the program asks
// for it. Nothing of hers may be lost.
TEST_F(ShellTest, SheGoesOnWhenTheClassesAreBack) {
  bool isAway = false;
  Check("disk", [&] {
    const std::string data = App().GetStore().GetDataFolder().c_str();
    const std::string classes = data + "Classes.tpw", away = data + "Away";
    if (isAway) return std::filesystem::rename(away, classes);  // the box is open
    isAway = true;
    std::filesystem::rename(classes, away);
    EXPECT_TRUE(App().RecordActivityResult({.activity = kZivAdavevi, .mission = 1, .scoreWpm = 7}));
    EXPECT_THAT(GetResults(), testing::ElementsAre(kZivAdavevi));
  });
  Run(LogOn("Ann", "Lee") + "check disk\nwait 700\nkey Return\nwait 100\nwait 100\n");
}

TEST_F(ShellTest, WhoIsRaisedCompletesTheCourseAgain) {
  const auto finish = [](int16_t mission) {
    App().GetProgress().Set(App().GetProgress().currentMissionNumber, mission);
    CompleteMission();
    EXPECT_TRUE(App().RecordActivityResult({.activity = kZivAdavevi, .mission = mission}));
    EXPECT_TRUE(App().GetProgress().allMissionsCompleted);
  };
  Check("primary", [&] {
    App().GetOptions().Set(App().GetOptions().vocabLevel, 0);
    finish(21);
    App().GetOptions().Set(App().GetOptions().vocabLevel, 1);
    ShowBoardAgain();
  });
  Check("raised", [&] {
    EXPECT_EQ(App().GetMission(), 22);
    EXPECT_FALSE(App().GetProgress().allMissionsCompleted);
    finish(25);
    EXPECT_THAT(GetResults(), testing::Contains(kMissionCompleted).Times(2));
  });
  Run(LogOn("Ann", "Lee") + "check primary\nwait 900\nkey Alt+M\nwait 100\ncheck raised\n");
}

TEST_F(ShellTest, AResultIsOnTheDiskBeforeItCountsAsDone) {
  std::vector<std::string> names;
  Check("record", [&] {
    flushedFiles = &names;
    EXPECT_TRUE(App().RecordActivityResult({.activity = kLesson}));
    flushedFiles = nullptr;
  });
  Run(LogOn("Ann", "Lee") + "check record\n");
  names.erase(std::ranges::find(names, ".autogame.tpw.new"), names.end());
  EXPECT_THAT(names, testing::IsSupersetOf(
                         {"CLASS.dbf", "STUDENT.dbf", "MASTERRS.dbf", "ERROR.dbf", "ERROR.fpt"}));
}

TEST_F(ShellTest, CapsLockIsNoticedAtOnceAndCannotBeIgnored) {
  Run(LogOn("Ann", "Lee") +
      "key CapsLock\nopen SMSGBOX\nkey Escape\nkey Return\nwait 200\nopen SMSGBOX\nkey CapsLock\n"
      "open MAIN\n");
}

TEST_F(ShellTest, HelpFollowsTheScreen) {
  const auto helpItem = [] {
    App().UpdateCommandItem(kCmdScreenHelp);
    return App().GetMenuBar()->FindItem(kCmdScreenHelp)->GetText();
  };
  Check("login", [=] { EXPECT_EQ(helpItem(), "On Login"); });
  Check("main", [=] { EXPECT_EQ(helpItem(), "On Main"); });
  Run("open SPLASH\nkey Space\nopen TITLE\nkey Space\nopen LOGIN\ncheck login\nwait 200\n"
      "type Ann\nkey Tab\ntype Lee\nkey Return\nopen SMSGBOX\nkey Alt+N\n"
      "open MAIN\nwait 200\ncheck main\n");
}

}  // namespace
