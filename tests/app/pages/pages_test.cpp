#include "app/teacher/selection_options.h"
#include "tests/app/shell/course_fixture.h"
#include "tests/support/call_later.h"

namespace {

using testing::ElementsAre;
using PagesTest = CourseFixture;

constexpr uint16_t kNextMission = 2102, kLessonButton = 2104;
constexpr uint16_t kZivAdaveviButton = 1009, kChartsButton = 1002;

TEST_F(PagesTest, ANewStudentLogsOnByKeyboardAndGoesOnAnotherDay) {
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
    EXPECT_TRUE(Control(kLessonButton).IsFocused());
    EXPECT_THAT(GetResults(), ElementsAre(kMissionCompleted));
  });
  Run(LogOn("Ann", "Lee") + "check new\nwait 900\nkey Return\nwait 100\ncheck next\n");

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

// She is in mission 1 at this computer, and has only looked around.
TEST_F(PagesTest, OpeningAGameChangesNothing) {
  Check("open", [this] {
    SGameDob game;
    game.firstName = "Ann";
    game.lastName = "Lee";
    game.lessonDob.currentLessonNumber = 2;
    game.lessonDob.numLinesPassed = 12;
    const SFileSpec file(SString(folder_ + "ann.tpw"));
    ASSERT_TRUE(game.WriteToFile(file));
    App().GetOptions().Set(App().GetOptions().autoGameSaving, false);
    CallLater([=] { EXPECT_TRUE(App().GetGameFiles().OpenFromFile(file)); });
  });
  Check("same", [] {
    EXPECT_FALSE(App().GetGame().IsDirty());
    EXPECT_EQ(App().GetGame().lessonDob.numLinesPassed, 12);
  });
  Run(LogOn("Ann", "Lee") +
      "check open\nwait 700\nopen MAIN\ncheck same\nkey Escape\nopen LOGIN\n");
}

// What a child has done is taken away by the teacher alone.
TEST_F(PagesTest, AnotherGameOrAShorterCourseKeepsWhatIsDone) {
  const auto isDone = [](int mission) {
    return App().GetProgress().GetActivityDone(kLesson, mission);
  };
  const std::string file = folder_ + "bo.tpw";
  Check("classmate", [=] {
    App().GetProgress().Set(App().GetProgress().currentMissionNumber, 3);
    CompleteMission();
    SGameDob game;
    game.firstName = "Bo";
    game.lessonDob.currentLessonNumber = 9;
    game.lessonDob.numLinesPassed = 12;
    ASSERT_TRUE(game.WriteToFile(SFileSpec(file)));
    CallLater([=] { EXPECT_TRUE(App().GetGameFiles().OpenFromFile(SFileSpec(file))); });
  });
  Check("own", [=] {
    EXPECT_EQ(App().GetGame().lessonDob.numLinesPassed, 12) << "no other lesson was begun";
    EXPECT_TRUE(isDone(3));
    for (int16_t mission = 21; mission <= 24; ++mission) {
      App().GetProgress().Set(App().GetProgress().currentMissionNumber, mission);
      CompleteMission();
    }
    ShowBoardAgain();
  });
  Check("primary", [] {
    App().GetOptions().Set(App().GetOptions().vocabLevel, 0);
    ShowBoardAgain();
  });
  Check("end", [=] {
    EXPECT_EQ(App().GetMission(), 21);
    for (int mission = 21; mission <= 24; ++mission) EXPECT_TRUE(isDone(mission)) << mission;
  });
  Run(LogOn("Ann", "Lee") + "check classmate\nopen SMSGBOX\nkey Alt+Y\nwait 500\nopen MAIN\n" +
      "check own\nwait 700\ncheck primary\nwait 700\ncheck end\n");
}

// Her mission is that of the teacher, who sent her back while she was typing at another computer.
TEST_F(PagesTest, WhoWasSentBackDoesItAgain) {
  const auto completeUpTo = [](int16_t last) {
    for (int16_t mission = 1; mission <= last; ++mission) {
      App().GetProgress().Set(App().GetProgress().currentMissionNumber, mission);
      CompleteMission();
    }
  };
  Check("work", [=] {
    completeUpTo(3);
    EXPECT_TRUE(App().SaveProgress());
  });
  Check("send back", [=] {
    const SLoginBlock& login = App().GetLogin();
    const STOSelection ann{{login.classLogin}, {login.studentLogin}};
    STeacherOptionsDob options;
    ASSERT_TRUE(LoadSelectionOptions(App().GetStore(), ann, options));
    options.gameOptions.Set(options.gameOptions.currentMissionNumber, 2);
    ASSERT_TRUE(SaveSelectionOptions(App().GetStore(), ann, options));
    completeUpTo(4);
  });
  Check("again", [] {
    EXPECT_EQ(App().GetMission(), 2);
    for (int mission = 1; mission <= 4; ++mission) {
      EXPECT_EQ(App().GetProgress().GetActivityDone(kLesson, mission), mission == 1) << mission;
    }
  });
  Run(LogOn("Ann", "Lee") + "check work\nwait 700\ncheck send back\nkey Escape\nopen LOGIN\n" +
      "wait 200\nclick 400 75\nkey Return\nopen MAIN\nwait 200\ncheck again\n");
}

TEST_F(PagesTest, ASlipTurnsNoLetterOfANameIntoACommand) {
  Check("name", [] { EXPECT_EQ(App().GetLogin().studentLogin.GetDisplayName(), "Ann Lee"); });
  Run("open SPLASH\nkey Space\nopen TITLE\nkey Space\nopen LOGIN\nwait 200\n"
      "key Alt\ntype A\nkey F10\ntype nn\nkey Tab\ntype L\nkey Alt+F\ntype ee\nkey Return\n"
      "open SMSGBOX\nkey Alt+N\nopen MAIN\ncheck name\n");
}

TEST_F(PagesTest, ReturnPressedTwiceInAMenuDoesNotAnswerWhatTheMenuAsks) {
  Run(LogOn("Ann", "Lee") + "wait 200\nkey Alt+F\nwait 700\nkey Up\nwait 700\nkey Return\n" +
      "wait 190\nkey Return\nwait 700\nopen SMSGBOX\nkey Escape\nopen MAIN\n");
}

TEST_F(PagesTest, WhoIsAskedAboutHisGameMayStayOnTheBoard) {
  Check("ask", [] {
    App().GetOptions().Set(App().GetOptions().autoGameSaving, false);
    App().GetGame().file.Clear();
    App().GetGame().SetDirty(true);
  });
  Check("on", [] { EXPECT_TRUE(App().HasStudentName() && App().GetGame().IsDirty()); });
  const std::string leave = "key Escape\nopen SMSGBOX\nwait 200\n";
  const std::string stays = "wait 700\nopen MAIN\ncheck on\n";
  Run(LogOn("Ann", "Lee") + "check ask\n" + leave + "key Escape\n" + stays +  //
      leave + "key Alt+Y\nwait 200\nkey Escape\n" + stays +                   // under no name
      leave + "key Alt+N\nopen LOGIN\n");
}

TEST_F(PagesTest, PlayAndPracticeRecordsNothingAndKeepsTheTeacherOut) {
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

// The edition for several computers, where each teacher has classes of his own.
class SharedEditionTest : public PagesTest {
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
  // They are there before the database, which is told.
  Run("open SPLASH\nkey Space\nopen TITLE\nkey Space\n"
      "open SMSGBOX\nkey Return\nopen LOGIN\nwait 200\nclick 40 95\nwait 100\nclick "
      "200 75\nwait 100\nclick 400 75\nkey "
      "Return\nopen MAIN\n"
      "check student\n");
}

}  // namespace
