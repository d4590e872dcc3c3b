#include "app/shell/mission_info.h"
#include "app/shell/sound_channels.h"
#include "framework/media/sound/sound_interface.h"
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
      "type f\nkey Space\ntype fj\nwait 100\npicture final_challenge.png\ntype 8",
      PlayUntil([] { return IsOn("MAIN"); }),
      "wait 1000\npicture board.png",
      "key Alt+N\nopen JOURNAL\nwait 200\nclick 263 400\ntype I can type F and J without looking!\n"
      "key Return\ntype Tomorrow I learn R and U.\nwait 100\npicture notebook.png",
      "key Alt+M\nopen SMSGBOX\nwait 400\nkey Alt+N\nopen MAIN\nwait 200",
      "key Alt+Shift+H\nopen CHARTS\nwait 200\nkey Alt+M\nopen MAIN\nwait 200",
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
      "wait 700\npicture journey.png",
      PlayUntil([] { return App().GetMission() == 3; }),
      Do([] {
        EXPECT_THAT(GetResults(),
                    ElementsAre("20010909 2 1 -1 100 94 98", "20010909 4 1 1 -1 -1 -1",
                                "20010909 1 1 10 -1 -1 -1", "20010909 3 1 -1 -1 -1 -1",
                                "20010910 2 2 -1 100 100 100", "20010910 7 2 100 -1 -1 -1",
                                "20010910 3 2 -1 -1 -1 -1"));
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

// Lesson 6 has all pages that a lesson can have, and drills Enter.
TEST_F(StoryTest, SlipsBesideTheLettersCostNothing) {
  const std::vector<std::string> script = {
      kToLogin,
      kLogOnAnn,
      Do([this] {
        App().GetProgress().Set(App().GetProgress().currentMissionNumber, 6);
        App().GetOptions().Set(App().GetOptions().checkpoint, 0);  // a mistake leads back
        App().GetMainScreen()->GoToScreen("MAIN");
        fidgeting_ = kSlips;
      }),
      "wait 200",
      PlayUntil([] { return HasLine("CHECKPOINT"); }),
      "key Return\nwait 200\nopen CHECKPOINT 0",
      PlayUntil([] { return HasLine("FINAL_CHALLENGE"); }),
      PlayUntil([] { return App().GetProgress().GetActivityDone(kLesson, 6); }),
      Do([] { EXPECT_THAT(GetResults(), ElementsAre("20010909 2 6 -1 100 100 100")); }),
      "wait 1500\npicture final_score.png\nclick 320 300\nopen MAIN",
  };
  Run(script);
}

TEST_F(StoryTest, SheLooksAtThePanelTheHintsAndTheCredits) {
  const auto expectPanel = [this](bool out) {
    return Do([out] { EXPECT_EQ(Find<SMissionSprite>() != nullptr, out); });
  };
  const std::vector<std::string> script = {
      kToLogin,
      kLogOnAnn,
      Do([] {
        App().GetProgress().Set(App().GetProgress().currentMissionNumber, 12);
        App().GetProgress().SetActivityDone(kLesson, 12, true);
        App().GetMainScreen()->GoToScreen("ZIDOVIDUZI");
      }),
      "open ZIDOVIDUZI\nwait 200",
      expectPanel(false),
      "click 12 416\nwait 1000\npicture panel.png",
      expectPanel(true),
      "key Alt+I\nwait 1000",
      expectPanel(false),
      "key Alt+I\nwait 1000\ntype a\nwait 1000",  // it makes way for what she types
      expectPanel(false),
      LookAtHints("hints.png", 10),
      "key Alt+H\nkey Up\nkey Return\nopen CREDITS\nwait 8000\npicture credits.png",
      "key Shift\nwait 100\nopen CREDITS 0\nkey X\nopen ZIDOVIDUZI",
  };
  Run(script);
}

// The first keys of mission 1 are "fff". She also presses a wrong one while the narrator speaks.
TEST_F(StoryTest, OneVoiceSaysTheNameOfEachKeyOnce) {
  int names = 0;
  bool wasHeard = false;
  const std::string listen = "wait 50\n" + Do([&] {
                               const SSound& name = *SDatFileManager::GetPoolSound("TypeF", true);
                               const bool isHeard = SoundIsAtHeadOfChannel(kKeyNameChannel, name);
                               EXPECT_FALSE(isHeard && SoundIsChannelPlaying(kNarrationChannel));
                               if (isHeard && !wasHeard) ++names;
                               wasHeard = isHeard;
                             });
  std::string listenLong;
  for (int i = 0; i < 100; ++i) listenLong += listen;
  const std::string toNewKeys = Do([] { App().GetMainScreen()->GoToScreen("LEARN_NEW_KEYS"); });
  const auto expectNames = [&](int count) {
    return Do([&names, count] { EXPECT_EQ(names, count); });
  };
  Run({kToLogin, kLogOnAnn, toNewKeys, "open LEARN_NEW_KEYS\nwait 100\nkey Space\ntype 8\n",
       listenLong, expectNames(0), "type f\n", listenLong, expectNames(1), "type f\n", listenLong,
       expectNames(2)});
}

}  // namespace
