#include "app/lessons/exercise_content.h"
#include "app/lessons/lesson_base_screen.h"
#include "app/lessons/lesson_goals.h"
#include "data/database/progress_reports.h"
#include "framework/foundation/random.h"
#include "framework/platform/events/key_codes.h"
#include "host/desktop/desktop.h"
#include "tests/app/lessons/lesson_fixture.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using Position = SExerciseContent::Position;

// --- The way through the exercises

std::vector<std::string> TypeAll(const SExerciseContent& content) {
  std::vector<std::string> texts;
  Position position{1, -1, true};
  for (SString text; !(text = content.GetText(position)).IsEmpty(); content.MoveOn(position)) {
    texts.push_back(text.c_str());
  }
  EXPECT_EQ(position, (Position{4, 0, true}));
  EXPECT_EQ(content.CountFrom({1, -1, true}), std::ssize(texts));
  return texts;
}

TEST(ExerciseContent, JoinsNotesOrGivesThemALineOfTheirOwn) {
  const std::vector<SString> strings = {"^lost", "A dog.", "^Ann", "one", "two ", "^too"};
  SExerciseContent content;
  content.SetStage(1, strings, /*joinNotes=*/true, /*spaces=*/2);
  content.SetStage(3, {"end"}, true, 2);
  EXPECT_THAT(TypeAll(content), ElementsAre("A dog.  Ann", "one", "two too", "end"));

  content.SetStage(1, strings, false, 2);
  EXPECT_THAT(TypeAll(content), ElementsAre("A dog.", "Ann", "one", "two", "too", "end"));
  // The student comes back to a note.
  Position note{1, 0, false};
  EXPECT_EQ(content.GetText(note), "Ann");
  content.MoveOn(note);
  EXPECT_EQ(content.GetText(note), "one");
  EXPECT_EQ(content.CountFrom({1, 2, false}), 2);
}

TEST(LessonGoals, FollowHowOftenLinesHadToBeTypedAgain) {
  const struct {
    const char* why;
    SGoals goals;
    int all, accuracy, speed;  // retypes for 10 lines that were passed
    SGoals adjusted;
  } cases[] = {
      {"easy, low accuracy", {70, 10}, 0, 0, 0, {72, 10}},
      {"hard, low accuracy", {70, 10}, 25, 25, 0, {70, 8}},
      {"neither", {70, 10}, 10, 5, 5, {70, 10}},
      {"slow beginner", {70, 4}, 4, 4, 0, {70, 6}},
      {"nothing to gain", {85, 4}, 0, 0, 0, {85, 4}},
      {"easy", {85, 15}, 4, 0, 4, {85, 17}},
      {"hard", {85, 15}, 25, 0, 25, {85, 13}},
      {"fast and easy", {85, 20}, 0, 0, 0, {87, 22}},
      {"too fast", {85, 30}, 25, 0, 25, {85, 28}},
      {"too careless", {85, 30}, 25, 25, 0, {83, 30}},
      {"both", {85, 30}, 50, 25, 25, {83, 28}},
      {"as good as can be", {99, 30}, 0, 0, 0, {99, 32}},
      {"the teacher's minimum", {60, 3}, 10, 10, 0, {65, 5}},
  };
  for (const auto& c : cases) {
    SLessonDob lesson;
    lesson.numLinesPassed = 10;
    lesson.generalRetypes = c.all;
    lesson.accRetypes = c.accuracy;
    lesson.wpmRetypes = c.speed;
    const SGoals adjusted = AdjustGoals(c.goals, {65, 5}, lesson);
    const SGoals expected{c.adjusted.accuracy, std::max(c.adjusted.speed, 5)};
    EXPECT_EQ(adjusted, expected) << c.why << ": " << adjusted.accuracy << " " << adjusted.speed;
  }
  EXPECT_EQ(AdjustGoals({70, 10}, {90, 20}, SLessonDob()), (SGoals{70, 10}));  // nothing passed
  SLessonDob lowered;
  lowered.numLinesPassed = 10;
  lowered.SetLoweredGoals();
  EXPECT_EQ(AdjustGoals({85, 20}, {65, 5}, lowered), (SGoals{85, 20}));
}

TEST(LessonGoals, ComeDownToWhoMissesThem) {
  const SGoals lowest{65, 5};
  EXPECT_EQ(LowerMissedGoals({80, 10}, lowest, false, true), (SGoals{78, 10}));
  EXPECT_EQ(LowerMissedGoals({80, 10}, lowest, true, false), (SGoals{80, 8}));
  EXPECT_EQ(LowerMissedGoals({66, 6}, lowest, false, false), lowest);
  EXPECT_EQ(LowerMissedGoals({60, 4}, lowest, false, false), (SGoals{60, 4}));
}

// --- On the screen

// Accuracy and speed of the latest Final Challenge.
std::vector<int> GetStoredChallenge() {
  STPWDBMasterResQuery& results = STPWApp::Get().GetDatabase().GetResults();
  const SOpenQuery open(results, SOpenQuery::kRead);
  results.Bottom();
  return {results.row.postAcc, results.row.postWpm};
}

// In the middle of the exercises the student goes home. The next day he goes on with the same line,
// and at the end there is one result.
TEST_F(LessonTest, IsLeftResumedAndRecordedOnce) {
  std::vector<Position> positions;
  SReportRows results;
  Check("line", [&] { positions.push_back(SExerciseContent::GetPosition(Lesson())); });
  Check("results", [&] {
    EXPECT_TRUE(App().GetProgress().GetActivityDone(kLesson, 1));
    ProgressReports reports(App().GetDatabase(), SFileSpec());
    const SLoginBlock& login = App().GetLogin();
    ASSERT_TRUE(reports.SelectClassInDatabase(login.classLogin, true));
    const SReportClass found = reports.SelectStudentsInDatabase(login.classLogin, true);
    ASSERT_TRUE(found);
    results = reports.QueryLessonResults({found, login.studentLogin});
    EXPECT_THAT(GetStoredChallenge(), ElementsAre(75, -1));  // there is no speed before mission 7
  });
  const std::string begin =
      "check lesson\nopen HOME_REMINDER\nwait 50\nkey Space\n" + Type("WARMUP", "fj");
  Run(LogOn("Ann", "Lee") + begin + Type("LEARN_NEW_KEYS", "fj") + Type("LESSON_EXERCISES", "fj") +
      kNextLine + "check line\ntype j\ncheck leave\nopen LOGIN\n" +
      "wait 200\nclick 400 75\nkey Return\nopen MAIN\nwait 200\n" + begin +
      "open LESSON_EXERCISES\nwait 50\nkey Space\ncheck line\n" +
      // One mistake in the line counts against it, and it has to be typed again.
      "type jxf\n" + kNextLine + "check line\ntype jf\n" + kNextLine + "type ff\n" + kNextLine +
      "type jj\n" + kNextLine + "wait 600\nkey Space\n" + Type("FINAL_CHALLENGE", "fxjf") +
      // What he types on by accident doesn't take the score away.
      "wait 700\ntype ff\nwait 700\nopen FINAL_CHALLENGE\ncheck results\n");
  EXPECT_THAT(positions, ElementsAre(Position{1, 1}, Position{1, 1}, Position{1, 1}));
  ASSERT_EQ(results.size(), 1u);
  EXPECT_EQ(results[0].mission, 1);
  EXPECT_EQ(results[0].accuracy, 100);        // of the lines that were passed
  EXPECT_EQ(results[0].averageAccuracy, 91);  // 10 of 11
  EXPECT_EQ(results[0].finalAccuracy, 75);
}

// The teacher switches the Final Challenge off while the report shows, and on again later.
TEST_F(LessonTest, IsRecordedOnceWithoutTheFinalChallengeToo) {
  const auto allowChallenge = [](bool on) {
    App().GetOptions().Set(App().GetOptions().allowPostTest, on);
  };
  const auto isDone = [] { return App().GetProgress().GetActivityDone(kLesson, 1); };
  Check("last line", [] { SExerciseContent::SetPosition(Lesson(), {3, 0, true}); });
  Check("off", [=] {
    EXPECT_THAT(GetTexts(), Contains("Accuracy: 100%"));
    EXPECT_FALSE(isDone());
    allowChallenge(false);
  });
  Check("on", [=] {
    EXPECT_TRUE(isDone());
    EXPECT_THAT(GetStoredChallenge(), ElementsAre(-1, -1));
    EXPECT_EQ(Lesson().lesnExStage, SLessonDob::kReportShown);
    allowChallenge(true);
  });
  Check("new", [] {
    EXPECT_EQ(Lesson().lesnExStage, SLessonDob::kNotBegun);
    EXPECT_EQ(App().GetGame().errorDob.SumTotalByFinger(kRightIndex), 0);
  });
  const std::string again = "check lesson\nopen HOME_REMINDER\nwait 50\nkey Space\n";
  Run(LogOn("Ann", "Lee") + "check last line\ncheck exercises\n" + Type("LESSON_EXERCISES", "jj") +
      kNextLine + "wait 600\ncheck off\n" + again + Type("WARMUP", "fj") +
      "open LESSON_EXERCISES\nwait 50\nkey Space\nwait 50\ncheck on\n" + again +
      Type("WARMUP", "fj") + "open LEARN_NEW_KEYS\ncheck new\n");
}

// On a slow server storing takes a while, and somebody may type on meanwhile.
TEST_F(LessonTest, ALineIsStoredWhenItsScoreHasBeenSeen) {
  const auto isScoreShown = [] { return testing::Value(GetTexts(), Contains("100%")); };
  Check("seen", [=] {
    EXPECT_TRUE(isScoreShown());
    EXPECT_TRUE(App().GetGame().IsDirty());
  });
  Check("stored", [] { EXPECT_FALSE(App().GetGame().IsDirty()); });
  Check("still there", [=] { EXPECT_TRUE(isScoreShown()); });
  Run(LogOn("Ann", "Lee") + "check exercises\n" + Type("LESSON_EXERCISES", "f") +
      "slow 100\ntype j\ncheck seen\nand type x\ntype x\nslow 0\nwait 50\ncheck stored\n"
      "check still there\n" +
      kNextLine + "type jf\nand leave\nwait 50\ncheck stored\nreturn\n" + kNextLine +
      "type ff\nand key Alt+M\nopen MAIN\ncheck stored\n");
}

TEST_F(LessonTest, TheTimeOfALineStandsStillWhileHelpOrAMenuIsOpen) {
  Check("help", [] { PostMsg(std::make_unique<SCommandMsg>(kCmdScreenHelp)); });
  Check("result", [] {
    EXPECT_LT(Lesson().aveTotalTime, 2000u);
    EXPECT_EQ(Lesson().aveTotalKeystrokes, 2);  // the second Escape found nothing to close
  });
  Run(LogOn("Ann", "Lee") + "check exercises\n" + Type("LESSON_EXERCISES", "f") +
      "check help\nopen HELPDLG\nwait 60000\nkey Escape\nopen LESSON_EXERCISES\n" +
      "key F10\nwait 60000\nkey Escape\nkey Escape\ntype j\nwait 50\ncheck result\n");
}

TEST_F(LessonTest, ShiftIsFoundThenHeldThenPractised) {
  std::vector<std::string> texts;
  Check("mission 4", [] {
    App().GetProgress().Set(App().GetProgress().currentMissionNumber, 4);
    GoTo("LEARN_NEW_KEYS");
  });
  Check("text", [&] { texts.push_back(GetTexts().at(0)); });
  Run(LogOn("Ann", "Lee") + "check mission 4\n" + Type("LEARN_NEW_KEYS", "f") +
      "check text\ntype f\nkey Shift\ncheck text\nkey Shift\ntype f\ntype F\ncheck text\n" +
      "type G\ncheck text\ntype g\nopen LESSON_EXERCISES\n");
  EXPECT_THAT(texts,
              ElementsAre("Find the Right Shift.", "Find the Right Shift.\nHold it.  Press F.",
                          "Practice the Right Shift.", ""));
}

// The drill is written for the right hand.
TEST_F(LessonTest, TheSixIsReachedWithTheHandThatTheTeacherChose) {
  const struct {
    int hand;
    std::string home;
  } cases[] = {{0, "f"}, {1, "j"}};
  for (const auto& [hand, home] : cases) {
    Check("mission 18", [=] {
      App().GetProgress().Set(App().GetProgress().currentMissionNumber, 18);
      App().GetOptions().Set(App().GetOptions().teach6Key, hand);
      GoTo("LEARN_NEW_KEYS");
    });
    Check("6", [=] {
      EXPECT_EQ(Page<SLessonBaseScreen>().GetCurrentKey(), '6');
      EXPECT_EQ(GetTexts().at(0), "Practice the 6 reach.\nAlways come back to " + home + ".");
    });
    Check("back", [=] { EXPECT_EQ(Page<SLessonBaseScreen>().GetCurrentKey(), home[0]); });
    Run(LogOn("Ann", "Lee") + "check mission 18\n" + Type("LEARN_NEW_KEYS", home) +
        "check 6\ntype 6\ncheck back\n");
  }
}

TEST_F(LessonTest, ALetterThatKeepsGoingWrongIsPractised) {
  Check("prepare", [] {
    App().GetProgress().Set(App().GetProgress().currentMissionNumber, 5);
    App().GetProgress().SetAccuracyGoal(60);
    App().GetOptions().Set(App().GetOptions().numberErrorsPowerBooster, 2);
    Lesson().Set(Lesson().numLinesPassed, 4);
  });
  Check("counted", [] { EXPECT_EQ(Lesson().keyErrorsDuringExercises[5], 1); });
  Check("back", [] {
    EXPECT_EQ(Lesson().keyErrorsDuringExercises[5], 0);
    EXPECT_EQ(SExerciseContent::GetPosition(Lesson()), (Position{1, 1}));
  });
  // Several wrong keys in a row are one error. With the second one the line is good enough.
  Run(LogOn("Ann", "Lee") + "check prepare\ncheck exercises\n" + Type("LESSON_EXERCISES", "xxxfj") +
      "check counted\n" + kNextLine + "type xfj\n" + kNextLine +
      "open SMSGBOX\nwait 50\nkey Return\n" + Type("POWER_BOOSTER", "fj") +
      "type jj\nwait 1500\ntype ff\nwait 1500\nopen LESSON_EXERCISES\nwait 50\nkey Space\n" +
      "check back\n");
}

TEST_F(LessonTest, AGameIsOfferedAndTheLineThatIsDueWaits) {
  Check("soon", [] { App().GetOptions().Set(App().GetOptions().gamebreakInterval, 0); });
  const struct {
    const char* who;
    const char* typed;
    Position due;
  } cases[] = {{"Ann", "fj", {1, 1}}, {"Bob", "xfj", {1, 0}}};
  for (const auto& [who, typed, due] : cases) {
    Check("break", [due = due] {
      EXPECT_TRUE(App().IsGameBreak());
      EXPECT_EQ(SExerciseContent::GetPosition(Lesson()), due);
    });
    Run(LogOn(who, "Lee") + "check soon\ncheck exercises\n" + Type("LESSON_EXERCISES", typed) +
        kNextLine + "open SMSGBOX\nwait 50\nkey Alt+Y\nwait 1\n" + "check break\n");
  }
}

TEST_F(LessonTest, NobodyIsPraisedForARefusedLine) {
  std::vector<std::string> offers;
  Check("prepare", [] {
    App().GetOptions().Set(App().GetOptions().gamebreakInterval, 0);
    App().GetOptions().Set(App().GetOptions().allowAutoGoalAdj, false);
    SeedRandom(1);
  });
  Check("offer", [&] { offers.push_back(GetTexts().at(0)); });
  std::string lines;
  for (int i = 0; i < 12; ++i) {
    lines += std::string("type xfj\n") + kNextLine +
             "open SMSGBOX\nwait 50\ncheck offer\nkey Alt+N\nwait 50\n";
  }
  Run(LogOn("Ann", "Lee") + "check prepare\ncheck exercises\nopen LESSON_EXERCISES\nwait 50\n" +
      "key Space\n" + lines);
  EXPECT_THAT(offers, testing::Contains(testing::HasSubstr("break")).Times(12));
  EXPECT_THAT(offers, testing::Not(Contains(testing::HasSubstr("Great job"))));
}

// Two of three keys are right each time. The goal comes down, but never below the teacher's lowest,
// and at last the line is left behind.
TEST_F(LessonTest, NobodyIsHeldUpByAGoalThatIsOutOfReach) {
  const auto adjust = [](bool on) {
    STeacherOptionsDob& options = App().GetOptions();
    options.Set(options.minAccuracyGoal, 77);
    options.Set(options.allowAutoGoalAdj, on);
  };
  std::vector<std::pair<int, Position>> steps;
  Check("step", [&] {
    steps.emplace_back(App().GetProgress().accuracy, SExerciseContent::GetPosition(Lesson()));
  });
  Check("passed", [] {
    EXPECT_EQ(Lesson().numLinesPassed, 0);
    EXPECT_EQ(Lesson().bestTotalKeystrokes, 3);  // of the last try
  });
  Check("adjusted", [&] { adjust(true); });
  Check("fixed", [&] { adjust(false); });
  const auto refuse = [&](int times) {
    std::string script;
    while (times-- > 0) script += std::string("type xfj\n") + kNextLine;
    return script + "check step\n";
  };
  const std::string begin = "check exercises\nopen LESSON_EXERCISES\nwait 50\nkey Space\n";
  Run(LogOn("Ann", "Lee") + "check fixed\n" + begin + refuse(8) + "check adjusted\n" + begin);
  EXPECT_THAT(steps, ElementsAre(std::pair(80, Position{1, 0})));
  steps.clear();
  Run(LogOn("Bob", "Ray") + "check adjusted\n" + begin + refuse(3) + refuse(1));
  // The next day.
  Run(LogOn("Bob", "Ray") + "check adjusted\n" + begin + refuse(1) + refuse(1) + refuse(1) +
      "check passed\n");
  EXPECT_THAT(steps, ElementsAre(std::pair(80, Position{1, 0}), std::pair(78, Position{1, 0}),
                                 std::pair(77, Position{1, 0}), std::pair(77, Position{1, 0}),
                                 std::pair(77, Position{1, 1})));
  steps.clear();
  Check("practice", [&] {
    App().EnterPlayAndPractice();
    adjust(false);
  });
  Run(LogOn("Cy", "Fox") + "check practice\n" + begin + refuse(4) + refuse(3));
  EXPECT_THAT(steps, ElementsAre(std::pair(78, Position{1, 0}), std::pair(77, Position{1, 1})));
  steps.clear();
  // Each line behind it is let go sooner, until one reaches the goal.
  Check("passed", [] { EXPECT_EQ(Lesson().GetTriesUsed(), 0); });
  Run(LogOn("Eve", "Ash") + "check adjusted\n" + begin + refuse(7) + "type xjf\n" + kNextLine +
      "type xjf\n" + kNextLine + "check step\ntype ff\n" + kNextLine + "check passed\n");
  EXPECT_THAT(steps, ElementsAre(std::pair(77, Position{1, 1}), std::pair(77, Position{2, 0})));
  steps.clear();
  // But not for who only hammers on the keys.
  std::string hammering;
  for (int i = 0; i < 7; ++i) hammering += std::string("type xxxxfj\n") + kNextLine;
  Run(LogOn("Gus", "Orr") + "check adjusted\n" + begin + hammering + "check step\ntype xjf\n" +
      kNextLine + "type xjf\n" + kNextLine + "check step\n");
  EXPECT_THAT(steps, ElementsAre(std::pair(77, Position{1, 1}), std::pair(77, Position{1, 1})));
  steps.clear();
  Check("far", [&] {
    adjust(true);
    App().GetProgress().Set(App().GetProgress().accuracy, 99);
  });
  Check("told",
        [] { EXPECT_THAT(GetTexts(), Contains("Take your time!  Your goal is now 91%.")); });
  Run(LogOn("Dee", "Li") + "check far\n" + begin + refuse(6) + "type xfj\nwait 50\ncheck told\n" +
      kNextLine + "check step\n");
  EXPECT_THAT(steps, ElementsAre(std::pair(93, Position{1, 0}), std::pair(91, Position{1, 1})));
}

TEST_F(LessonTest, TheReportTellsWhatBecameOfTheGoals) {
  const struct {
    const char* why;
    bool cameDown;  // during the exercises
    int16_t retypes, correct;
    const char* told;
  } cases[] = {
      {"lower already", true, 15, 100, "Your new challenge:  Accuracy, 80%.  Speed, 10 words"},
      {"lower from now on", false, 40, 100, "Your new challenge:  Accuracy, 80%.  Speed, 8 words"},
      {"met", false, 15, 100, "met your goals, which remain 80% accuracy and speed of 10 words"},
      {"higher", false, 0, 100, "Your next challenge will be 80% accuracy and a speed of 12 words"},
      {"missed", false, 15, 50, "with 51% accuracy and a speed of 20 words"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.why);
    Check("last line", [c] {
      STeacherOptionsGameDob& progress = App().GetProgress();
      progress.Set(progress.currentMissionNumber, 7);
      progress.SetAccuracyGoal(80);
      progress.SetSpeedGoal(10);
      SLessonDob& lesson = Lesson();
      lesson.ResetForCurrentMission(7);
      SExerciseContent::SetPosition(lesson, {3, 0, true});
      lesson.Set(lesson.numLinesPassed, 9);
      lesson.Set(lesson.generalRetypes, c.retypes);
      lesson.Set(lesson.bestTotalTime, 60000);
      lesson.Set(lesson.bestTotalKeystrokes, 100);
      lesson.Set(lesson.bestCorrectKeystrokes, c.correct);
      if (c.cameDown) lesson.SetLoweredGoals();
    });
    Check("report", [c] {
      EXPECT_THAT(GetTexts(), Contains(testing::EndsWith(std::string(c.told) + " per minute.")));
    });
    Run(LogOn("Ann", "Lee") + "check last line\ncheck exercises\n" +
        Type("LESSON_EXERCISES", "jj") + kNextLine + "wait 600\ncheck report\n");
  }
}

// On a layout with dead keys the first key gives nothing, and the second one an accented letter.
TEST_F(LessonTest, KeysOfAGivenTextCountAlsoWithoutTheirCharacter) {
  Check("keys", [] {
    for (const auto& [letter, character] : {std::pair('f', '\0'), std::pair('j', '\xE9')}) {
      host::Desktop::Current().Post({.kind = host::Event::Kind::kKeyDown,
                                     .key = static_cast<host::Key>(CharToKeyCode(letter)),
                                     .character = character});
    }
  });
  Check("passed", [] { EXPECT_EQ(Lesson().numLinesPassed, 1); });
  Run(LogOn("Ann", "Lee") + "check exercises\nopen LESSON_EXERCISES\nwait 50\nkey Space\n" +
      "wait 50\ncheck keys\nwait 50\ncheck passed\n");
}

TEST_F(LessonTest, TheTimeOfTheFinalChallengeBeginsWithTheFirstKey) {
  Check("challenge", [] {
    App().GetProgress().Set(App().GetProgress().currentMissionNumber, 7);
    GoTo("FINAL_CHALLENGE");
  });
  Check("speed", [] { EXPECT_GT(GetStoredChallenge()[1], 60); });
  Run(LogOn("Ann", "Lee") + "check challenge\nopen FINAL_CHALLENGE\nwait 50\nkey Space\n" +
      "wait 20000\ntype fjf\nwait 700\ncheck speed\n");
}

}  // namespace
