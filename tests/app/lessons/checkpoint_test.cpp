#include "tests/app/lessons/lesson_fixture.h"

namespace {

class CheckpointTest : public LessonTest {
 protected:
  CheckpointTest() {
    std::string words = "[CHECKPOINT_1]\n", clock = Animation("CLOCK_HANDS") + Part("START", true);
    std::string segments;
    for (int i = 0; i < 9; ++i) {
      const std::string number = std::to_string(i + 1);
      words += std::to_string(i) + "=fj\n";
      clock += Part("WORD" + number) + Part("SIT_WORD" + number, true);
      segments += Animation("CLOCK" + number) + Part("RISING") + Part("ALL_VISIBLE", true) +
                  Part("FINAL_ANIM");
    }
    media_.AddFile("DAT/CheckPt.ini", words);
    media_.AddFile("DAT/CHECKPT.DAT",
                   "HEADER\nSIZE 640 442\nENDHEADER\nDIB DOT DOT 0 0\nSOUND CheckPoint NONE F 0\n"
                   "SOUND ClockTck NONE F 0\nSOUND ClockWnd NONE F 0\nSOUND TypeF NONE F 0\nSOUND "
                   "TypeJ NONE F 0\n" +
                       Animation("BACKGROUND") + Part("AFTER_INTRO", true) +
                       Animation("SCREEN_FLASH_ON") + Part("INTRO") + Part("AFTER_INTRO", true) +
                       clock + Part("FINAL_ANIM") + segments);
    Check("checkpoint", [] { GoTo("CHECKPOINT"); });
    Check("still there",
          [] { EXPECT_EQ(App().GetMainScreen()->GetCurrentName(), SString("CHECKPOINT")); });
    Check("strict", [] { App().GetOptions().Set(App().GetOptions().checkpoint, 0); });
    Check("patient", [] { App().GetOptions().Set(App().GetOptions().checkpoint, 1); });
  }

  static std::string Words(int count) {
    std::string script;
    while (count-- > 0) script += "type fj\nwait 200\n";
    return script;
  }
  static constexpr char kBegin[] = "check checkpoint\nopen CHECKPOINT\n";

 private:
  static std::string Animation(const std::string& name) { return "ANIMATION " + name + " 0\n"; }
  static std::string Part(const std::string& name, bool repeats = false) {
    return "BEGIN " + name + "\nFRAME DOT 40 0 0 " + (repeats ? name : "-") + " - 0 100\nEND " +
           name + "\n";
  }
};

TEST_F(CheckpointTest, ThreeMistakesLeadBackAndTheNextOnesOnlyWait) {
  std::vector<std::string> tasks;
  Check("task", [&] { tasks.push_back(GetTexts().at(0)); });
  Run(LogOn("Ann", "Lee") + "check strict\n" + kBegin + Words(4) + "key Space\n" + Words(8) +
      "check still there\nkey Backspace\n" + Words(5) + "type fx\ncheck task\n" + Words(4) +
      "type fxxx\ncheck task\ntype j\nwait 200\n" + Words(3) + "check still there\n" + Words(1) +
      "open LEARN_NEW_KEYS\n");
  EXPECT_THAT(tasks, testing::ElementsAre("A mistake takes you back to the first word!",
                                          testing::HasSubstr("until you find the right key")));
}

TEST_F(CheckpointTest, OrTheWordWaitsForTheRightKey) {
  Run(LogOn("Ann", "Lee") + "check patient\n" + kBegin + Words(4) + "type x\nkey Backspace\n" +
      Words(4) + "check still there\n" + Words(1) + "open LEARN_NEW_KEYS\n");
}

}  // namespace
