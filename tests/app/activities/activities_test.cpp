// The real program with the content that it is delivered with. Who plays reads off the screen what
// there is to type.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <filesystem>

#include "app/activities/type_sob_rodururu.h"
#include "app/lessons/keyboard_keys.h"
#include "app/lessons/test_edit_sobs.h"
#include "app/lessons/typing_sob.h"
#include "app/shell/tpw_app.h"
#include "data/objects/typing_scores.h"
#include "framework/media/dat_file_manager.h"
#include "framework/media/screen_window.h"
#include "framework/media/sob_screen.h"
#include "framework/media/sound_interface.h"
#include "framework/platform/key_codes.h"
#include "host/base/folders.h"
#include "tests/framework/foundation/scratch_folder.h"
#include "tests/support/scripted_desktop.h"

namespace {

using testing::ElementsAre;

struct Activity {
  SActivity number;
  const char* screen;
  const char* box = "";  // before it
};
constexpr Activity kActivities[] = {
    {kZivAdavevi, "ZIVADAVEVI"},
    {kZidoviduziDadeva, "ZIDOVIDUZI"},
    {kRodururu, "RODURURU"},
    {kDareZovez, "DICTWARP", "DWDSDLG"},
    {kRadeduvezOrididu, "DICTWARP", "DSRULES"},
};
const Activity& Find(SActivity number) {
  return *std::ranges::find(kActivities, number, &Activity::number);
}

// All that was recorded, as "activity mission score accuracy".
std::vector<std::string> gResults;

// Looks at the results at the last moment.
class WatchedApp : public STPWApp {
 protected:
  void ReleaseAll() override {
    gResults = ReadResults();
    STPWApp::ReleaseAll();
  }

 private:
  std::vector<std::string> ReadResults() {
    std::vector<std::string> rows;
    STPWDBMasterResQuery& results = GetDatabase().GetResults();
    const SOpenQuery open(results, SOpenQuery::kRead);
    for (bool more = results.Top(); more && !results.Eof(); more = results.Skip(1)) {
      const SDBMasterResDob& row = results.row;
      SString text;
      text.Format("%d %d %d %d", row.actId, row.missionNo, row.scoreWpm, row.accuracy);
      rows.push_back(text.c_str());
    }
    return rows;
  }
};

class ActivitiesTest : public ScratchFolder {
 protected:
  ActivitiesTest() {
    for (const auto& [name, folder] :
         {std::pair{"XDG_DATA_HOME", "data"}, {"XDG_CONFIG_HOME", "config"}}) {
      std::filesystem::create_directory(folder_ + folder);
      setenv(name, (folder_ + folder).c_str(), 1);
    }
    host::SetProgramFolder(folder_);
    const std::filesystem::path tests = TEST_DATA;
    const auto content = (tests / "../../../../build/content").lexically_normal();
    std::filesystem::create_directory_symlink(content, folder_ + "res");
    std::filesystem::create_directory_symlink(content / "resources", folder_ + "resources");
    Check("play", [this] { player_(); });
    Check("done", [this] {
      EXPECT_EQ(GetPage(), Find(playing_).screen);
      afterwards_();
    });
  }

  static STPWApp& App() { return STPWApp::Get(); }
  static SString GetPage() { return App().GetMainScreen()->GetCurrentName(); }

  void Check(const std::string& name, std::function<void()> function) {
    desktop_.OnCheck(name, std::move(function));
  }
  void Then(const std::string& steps) { desktop_.Append(steps + "\n"); }

  // Logs a student on, does the steps, and ends.
  void Run(const std::string& steps) {
    Then(
        "open SPLASH\nkey Space\nopen TITLE\nkey Space\nopen LOGIN\nwait 200\ntype Ann\nkey Tab\n"
        "type Lee\nkey Return\nopen MAIN\nwait 200");
    Then(steps);
    ASSERT_TRUE(StartApplication(std::make_unique<WatchedApp>(), ""));
    TheApp()->Run();
    DestroyApplication();
    SDatFileManager::FreeAll();
  }

  // Opens an activity as the present page would, and plays it to its end; then does `afterwards`.
  void Start(SActivity number, int mission, std::function<void()> afterwards) {
    const Activity& activity = Find(number);
    App().GetProgress().Set(App().GetProgress().currentMissionNumber, mission);
    App().GetProgress().SetActivityDone(number, mission, false);
    App().SetDictation(number == kRadeduvezOrididu);
    playing_ = number;
    afterwards_ = std::move(afterwards);
    App().GetMainScreen()->GoToScreen(activity.screen);
    Then("wait 300\nopen " + std::string(*activity.box ? activity.box : activity.screen));
    if (!*activity.box) Then("key Return");  // leads nowhere
    if (*activity.box) Then("picture box.png\nkey Return\nopen " + std::string(activity.screen));
    Then("wait 200\ncheck play");
  }

  // Plays in another way from the next round on.
  void SetPlayer(std::function<void()> player) { player_ = std::move(player); }

  // One step of a round: types what is asked for now.
  void Play() {
    if (App().GetProgress().GetActivityDone(playing_, App().GetMission())) {
      Then("key Return\nkey Space\nwait 50\ncheck done");
      return;
    }
    const auto& page = dynamic_cast<SSobScreen&>(*App().GetMainScreen()->GetScreen());
    for (SSob* object : page.GetContainer()->Objects()) {
      if (const auto* line = dynamic_cast<STypingSob*>(object)) {
        if (slips_ > 0 && slips_--) Then("type 8");
        if (line->GetExpected()) Type(SString(line->GetExpected(), 1));
      } else if (dynamic_cast<STestTypingEditSob*>(object)) {
        const SSessionDob& session = App().GetSession();
        Type(session.stringsToType[session.typedStrings.GetCount()]);
        Then("key Return");
      }
    }
    Then("wait 30\ncheck play");
  }

  void Type(const SString& text) {
    for (char ch : text.view()) {
      const int taughtIn = LessonOfKey(static_cast<char>(std::tolower(ch)));
      EXPECT_LE(taughtIn, App().GetMission()) << text << " in " << GetPage();
    }
    Then(text == " " ? "key Space" : "type " + std::string(text.view()));
  }

  host::ScriptedDesktop desktop_;
  int slips_ = 0;  // wrong keys that are still to be typed

 private:
  SActivity playing_ = kLesson;
  std::function<void()> afterwards_;
  std::function<void()> player_ = [this] { Play(); };
};

TEST_F(ActivitiesTest, EveryRoundOfEveryMissionEndsAndIsRecorded) {
  std::vector<std::string> expected;
  int rounds = 0;
  const std::function<void()> playNext = [&] {
    const int mission = rounds / static_cast<int>(std::size(kActivities)) + 1;
    if (mission > kMissionCount) return;
    const SActivity number = kActivities[rounds++ % std::size(kActivities)].number;
    expected.push_back(std::to_string(number) + " " + std::to_string(mission) + " " +
                       (number == kZivAdavevi  ? "10 -1"
                        : number == kDareZovez ? ""
                                               : "100 -1"));
    Start(number, mission, playNext);
  };
  Check("all", [&] {
    App().GetOptions().Set(App().GetOptions().backgroundAnimationOn, false);  // takes long here
    playNext();
  });
  Run("check all");
  ASSERT_EQ(gResults.size(), expected.size());
  for (size_t i = 0; i < expected.size(); ++i) {
    EXPECT_THAT(gResults[i], testing::StartsWith(expected[i]));
  }
}

// Whatever the teacher chose for mistakes: the word is lost, the others count.
TEST_F(ActivitiesTest, OneSlipOnTheJourneyCostsOneWord) {
  const auto play = [this](int mistakes, const std::function<void()>& afterwards) {
    STeacherOptionsDob& options = App().GetOptions();
    options.Set(options.leftRightGame, mistakes);
    Start(kZidoviduziDadeva, 2, afterwards);
    slips_ = 1;
  };
  Check("both", [&] { play(0, [&] { play(1, [] {}); }); });
  Run("check both");
  EXPECT_THAT(gResults, ElementsAre("7 2 88 -1", "7 2 88 -1"));
}

TEST_F(ActivitiesTest, TheGameBreakLeadsBackToTheLesson) {
  const auto takeBreak = [this](std::function<void()> afterwards) {
    App().SetGameBreak(true);
    Start(kZivAdavevi, 2, std::move(afterwards));
  };
  const auto expectNoBreak = [] { EXPECT_FALSE(App().IsGameBreak()); };
  Check("over", expectNoBreak);
  Check("play on", [&] {
    takeBreak([this] {
      Then("key f\nwait 1600\npicture break.png\nkey f\nopen LESSON_EXERCISES\ncheck over");
    });
  });
  Check("leave", [&] {
    App().SetGameBreak(true);
    App().GetMainScreen()->GoToScreen("ZIVADAVEVI");
  });
  Run("check leave\nwait 300\nopen ZIVADAVEVI\nkey Alt+M\nopen MAIN\ncheck over\ncheck play on");
  EXPECT_THAT(gResults, ElementsAre("1 2 10 -1"));
}

// The clock runs from the first key to the limit, pauses aside. The limit comes while the second
// line is awaited.
TEST_F(ActivitiesTest, SpeedIsMeasuredOverTheTimeLimit) {
  Check("start", [this] {
    STeacherOptionsDob& options = App().GetOptions();
    options.Set(options.allowTimeLimit, true);
    options.Set(options.timeLimitWarp, 1);
    Start(kDareZovez, 12, [] {});
  });
  std::string expected;
  SetPlayer([&] {
    const SString& line = App().GetSession().stringsToType[0];
    expected = "6 12 " + std::to_string(ComputeWPM(line.GetLength(), 60)) + " 100";
    Then("type " + std::string(line.view()) +
         "\nkey Return\nkey Alt+U\nwait 100000\nkey Alt+G\nwait 61000");
  });
  Run("check start");
  EXPECT_THAT(gResults, ElementsAre(expected));
}

TEST_F(ActivitiesTest, ErrorsInAWholeTextCanBeCorrectedAfterwards) {
  Check("start", [this] {
    App().GetOptions().Set(App().GetOptions().dareZovezView, 2);
    Start(kDareZovez, 8, [] {});
  });
  SetPlayer([this] {
    const SString& text = App().GetSession().stringsToType[0];
    const int last = text.GetLength() - 1;
    Then("type " + std::string(text.Left(last).view()) + "x\nkey Return\nwait 200\n" +
         "picture marked.png\ncheck marked\nkey Backspace\ntype " + text[last] +
         "\nwait 200\ncheck corrected");
  });
  Check("marked", [] {
    EXPECT_EQ(App().GetSession().errors, 1);
    EXPECT_EQ(App().GetSession().errorsRemaining, 1);
  });
  Check("corrected", [] {
    EXPECT_EQ(App().GetSession().errors, 1);
    EXPECT_EQ(App().GetSession().errorsRemaining, 0);
    EXPECT_EQ(App().GetSession().typedStrings[0], App().GetSession().stringsToType[0]);
  });
  Run("check start");
}

TEST_F(ActivitiesTest, ADictationCanBeReadWhereItCannotBeHeard) {
  const auto isLineShown = [] {
    const auto& page = dynamic_cast<SSobScreen&>(*App().GetMainScreen()->GetScreen());
    return std::ranges::any_of(page.GetContainer()->Objects(), [](const SSob* object) {
      const auto* line = dynamic_cast<const STestCopyEditSob*>(object);
      return line && line->IsVisible() && line->GetText() == App().GetSession().stringsToType[0];
    });
  };
  Check("start", [this] { Start(kRadeduvezOrididu, 5, [] {}); });
  Check("hidden", [&] { EXPECT_FALSE(isLineShown()); });
  Check("shown", [&] { EXPECT_TRUE(isLineShown()); });
  Check("without sound", [&] {
    SoundSetOn(false);
    SetPlayer([&] {
      EXPECT_TRUE(isLineShown() || App().GetSession().typedStrings.GetCount() > 0);
      Play();
    });
    Start(kRadeduvezOrididu, 5, [] {});
  });
  SetPlayer([this] {
    Then(
        "check hidden\nkey Alt+R\nwait 100\ncheck hidden\nkey Alt+R\nwait 100\ncheck shown\n"
        "picture dictation.png\ncheck without sound");
  });
  Run("check start");
  EXPECT_THAT(gResults, ElementsAre("0 5 100 -1"));
}

TEST_F(ActivitiesTest, OnlyAFinishedActivityIsPrinted) {
  Check("start", [this] {
    Start(kZidoviduziDadeva, 2, [this] { Then("key Alt+P\nopen Print\nkey Return\nanswer Ok"); });
  });
  SetPlayer([this] {
    Then("key Alt+P\nwait 300\nopen SMSGBOX\nkey Return\nopen ZIDOVIDUZI\ncheck play");
    SetPlayer([this] { Play(); });
  });
  Run("check start");
  EXPECT_EQ(desktop_.Printed().size(), 1u);
}

TEST_F(ActivitiesTest, PlayAndPracticeRecordsNothing) {
  Check("practice", [this] {
    App().EnterPlayAndPractice();
    Start(kZivAdavevi, 1, [] {});
  });
  Run("check practice");
  EXPECT_THAT(gResults, ElementsAre());
}

TEST_F(ActivitiesTest, GapsAreTheFirstLettersOfWords) {
  Check("line", [] {
    STypeSobRodururu line;
    const auto type = [&](char ch) { return line.KeyDown(kKeyA, {}, ch); };

    line.SetAllowedLetters("ft");
    line.SetText("the *i*fat*i* cat", true, false);
    EXPECT_EQ(line.GetText(), "the fat cat");
    EXPECT_EQ(line.GetStopCount(), 1);

    // The first letter became a capital, which nobody can know.
    line.SetText("the fox", false, false);
    EXPECT_EQ(line.GetText(), "The fox");
    EXPECT_TRUE(line.IsBlank(0) && line.IsBlank(4));
    type('T');
    EXPECT_EQ(line.GetExpected(), 'f');
    type('x');
    type('x');
    EXPECT_EQ(line.GetErrors(), 1);
    type('f');
    EXPECT_EQ(line.GetExpected(), 0);
    EXPECT_FALSE(type('f'));

    // Nothing to leave out: all is typed, but not the marks.
    line.SetAllowedLetters("z");
    line.SetText("*u*a b*u*", false, false);
    EXPECT_EQ(line.GetStopCount(), 3);
    EXPECT_FALSE(line.IsBlank(0));

    line.SetText("", false, false);
    EXPECT_EQ(line.GetExpected(), 0);
  });
  Run("check line");
}

}  // namespace
