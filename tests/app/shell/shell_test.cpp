#include <sys/syscall.h>
#include <unistd.h>

#include "app/product/screen_table.h"
#include "app/shell/sentence_spaces.h"
#include "framework/controls/behaviour/control.h"
#include "framework/platform/menus/menu_bar.h"
#include "tests/app/shell/product_fixture.h"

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

using testing::ElementsAre;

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

TEST(ScreenTable, KnowsNamesByTheirExactLetters) {
  const SScreenCatalog screens = GetScreenTable();
  EXPECT_EQ(screens.NameToScreenId("SPLASH"), SScreenId::kSplash);
  EXPECT_EQ(screens.NameToScreenId("LESSON_EXERCISES"), SScreenId::kLessonExercises);
  EXPECT_EQ(screens.NameToScreenId("HAND2"), SScreenId::kHand2);
  EXPECT_EQ(screens.NameToScreenId("login"), SScreenId::kNone);
}

class ShellTest : public ProductTest {
 protected:
  static IControl& Control(uint16_t id) { return *App().GetMainScreen()->GetControl(id); }

  static void CompleteMission() {
    for (int activity : {kRadeduvezOrididu, kZivAdavevi, kLesson, kJournal, kRodururu, kDareZovez,
                         kZidoviduziDadeva}) {
      App().GetProgress().SetActivityDone(activity, App().GetMission(), true);
    }
  }
  static void ShowBoardAgain() { App().GetMainScreen()->GoToScreen("MAIN"); }

  // The activities of all results, in the order in which they were recorded.
  static std::vector<int> GetResults() {
    std::vector<int> activities;
    STPWDBMasterResQuery& query = App().GetDatabase().GetResults();
    const SOpenQuery open(query, SOpenQuery::kRead);
    for (query.Top(); open && !query.Eof(); query.Skip(1)) activities.push_back(query.row.actId);
    return activities;
  }
};

constexpr uint16_t kNextMission = 2102, kZivAdaveviButton = 1009, kChartsButton = 1002;

TEST_F(ShellTest, ANewStudentLogsOnByKeyboardAndGoesOnAnotherDay) {
  Check("new", [] {
    EXPECT_EQ(App().GetLogin().studentLogin.GetDisplayName(), "Ann Lee");
    EXPECT_EQ(App().GetMission(), 1);
    EXPECT_FALSE(Control(kNextMission).IsEnabled());
    EXPECT_FALSE(Control(kZivAdaveviButton).IsEnabled());  // her keys are still to be taught
    CompleteMission();
    ShowBoardAgain();
  });
  Check("next", [] {
    EXPECT_EQ(App().GetMission(), 2);
    EXPECT_FALSE(Control(kNextMission).IsEnabled());
    EXPECT_THAT(GetResults(), ElementsAre(kMissionCompleted));
  });
  Run(LogOn("Ann", "Lee") + "check new\nwait 300\nkey Alt+M\nwait 100\ncheck next\n");

  // The session has ended without a log-off. She finds her name in the list.
  Check("later", [] {
    EXPECT_EQ(App().GetLogin().studentLogin.GetDisplayName(), "Ann Lee");
    EXPECT_EQ(App().GetMission(), 2);
  });
  Check("off", [] { EXPECT_FALSE(App().HasStudentName()); });
  Run("open SPLASH\nkey Space\nopen TITLE\nkey Space\nopen LOGIN\nwait 200\n"
      "click 30 19\nkey Escape\n"  // a menu that was closed takes no click away
      "click 400 75\n"
      "key Return\nopen MAIN\nwait 200\ncheck later\nkey Escape\nopen LOGIN\ncheck off\n");
}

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
  Run(LogOn("Ann", "Lee") + "check primary\nwait 300\nkey Alt+M\nwait 100\ncheck raised\n");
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

TEST_F(ShellTest, WhoIsAskedAboutHisGameMayStayOnTheBoard) {
  Check("ask", [] {
    App().GetOptions().Set(App().GetOptions().autoGameSaving, false);
    App().GetGame().file.Clear();
    App().GetGame().SetDirty(true);
  });
  Check("on", [] { EXPECT_TRUE(App().HasStudentName() && App().GetGame().IsDirty()); });
  const std::string leave = "key Escape\nopen SMSGBOX\nwait 200\n";
  const std::string stays = "wait 300\nopen MAIN\ncheck on\n";
  Run(LogOn("Ann", "Lee") + "check ask\n" + leave + "key Escape\n" + stays +  //
      leave + "key Alt+Y\nwait 200\nkey Escape\n" + stays +                   // under no name
      leave + "key Alt+N\nopen LOGIN\n");
}

TEST_F(ShellTest, PlayAndPracticeRecordsNothingAndKeepsTheTeacherOut) {
  Check("begin", [] {
    EXPECT_TRUE(App().IsPlayAndPractice());
    EXPECT_EQ(App().GetMission(), 2);
    EXPECT_EQ(App().GetProgress().accuracy, 100);
    EXPECT_TRUE(Control(kNextMission).IsEnabled());
    EXPECT_TRUE(Control(kZivAdaveviButton).IsEnabled());
    EXPECT_FALSE(Control(kChartsButton).IsEnabled());
    EXPECT_TRUE(App().RecordActivityResult({.activity = kZivAdavevi, .mission = 2}));
    EXPECT_THAT(GetResults(), ElementsAre());
  });
  Check("end", [] {
    EXPECT_FALSE(App().IsPlayAndPractice());
    EXPECT_EQ(App().GetMission(), 1);
  });
  // The field refuses 808; its box is closed with Return.
  Run("open SPLASH\nkey Space\nopen TITLE\nkey Space\nopen LOGIN\nwait 200\nkey Alt+L\n"
      "open PLAYPRACTICE\nwait 200\nkey Down\nclick 280 210\ntype 8\nopen SMSGBOX\nkey Return\n"
      "open PLAYPRACTICE\nkey Alt+D\nopen MAIN\nwait 200\ncheck begin\nkey Ctrl+Alt+T\n"
      "open SMSGBOX\nkey Return\nopen MAIN\nkey Escape\nopen LOGIN\ncheck end\n");
}

TEST_F(ShellTest, CapsLockIsNoticedAtOnceAndCannotBeIgnored) {
  Run(LogOn("Ann", "Lee") +
      "key CapsLock\nopen SMSGBOX\nkey Escape\nkey Return\nwait 200\nopen SMSGBOX\nkey CapsLock\n"
      "open MAIN\n");
}

// The edition for several computers, where each teacher has classes of his own.
class SharedEditionTest : public ShellTest {
 protected:
  class SharedApp : public STPWApp {
   public:
    SharedApp() : STPWApp(GetScreenTable()) {}
    void InitSettings() override {
      STPWApp::InitSettings();
      settings_.store = SStoreSettings::ForEdition(4);
    }
  };
  std::unique_ptr<STPWApp> MakeApp() override { return std::make_unique<SharedApp>(); }
};

TEST_F(SharedEditionTest, AStudentFindsHisNameByTeacherAndClass) {
  AddPool("LOGIN",
          {"SPR_{FLOATTHING_{0-12},CAR,BEARDEDGUY}", "NETWORK_BKGND", "BTN_PLAY_AND_PRACTICE",
           "{DONE,QUIT}_BTN_{UP,DOWN,FOCUS}_NETWORK", "{STUD_NETWORK,CLASS,TEACHER}_SCROLL",
           "{STUDLIST,CLASSLIST,EDIT,EDIT_LASTNAME}_HIGHLIGHT_NETWORK",
           "TCHRLIST_{BKGND,HIGHLIGHT}_NETWORK"},
          {"Login{1-4}"});
  SUserStore store(SStoreSettings::ForEdition(4));
  store.SetDataFolder(host::DataFolder());
  for (const char* name : {"Ms Reed", "Mr Stone"}) {
    SLoginNameObj teacher, classLogin;
    ASSERT_TRUE(store.AddTeacher(name, &teacher));
    store.SetCurrentTeacher(&teacher);
    ASSERT_TRUE(store.AddClass(SString("Class of ") + name, &classLogin));
    ASSERT_TRUE(store.AddStudent(classLogin, "Ann", name));
  }
  Check("student", [] {
    EXPECT_EQ(App().GetLogin().studentLogin.GetDisplayName(), "Ann Ms Reed");
    EXPECT_EQ(App().GetLogin().classLogin.GetDisplayName(), "Class of Ms Reed");
  });
  Run("open SPLASH\nkey Space\nopen TITLE\nkey Space\nopen LOGIN\nwait 200\n"
      "click 40 95\nwait 100\nclick 200 75\nwait 100\nclick 400 75\nkey Return\nopen MAIN\n"
      "check student\n");
}

TEST_F(ShellTest, HelpFollowsTheScreen) {
  const auto helpItem = [] {
    App().UpdateCommandItem(kCmdScreenHelp);
    return App().GetMenuBar()->FindItem(kCmdScreenHelp)->GetText();
  };
  Check("login", [=] { EXPECT_EQ(helpItem(), "On Login"); });
  Check("main", [=] { EXPECT_EQ(helpItem(), "On Main"); });
  Run("open SPLASH\nkey Space\nopen TITLE\nkey Space\nopen LOGIN\ncheck login\nwait 200\n"
      "type Ann\nkey Return\nopen MAIN\nwait 200\ncheck main\n");
}

}  // namespace
