#include "framework/media/objects/text_sob.h"
#include "framework/platform/drawing/offscreen_port.h"
#include "tests/app/story/played_program.h"

namespace {

constexpr int kLastMission[] = {21, 25, 25};  // by level

class CourseTest : public PlayedProgram, public testing::WithParamInterface<int> {
 protected:
  // A text that is longer than its place would be cut off or lie over what is below.
  static void ExpectTextsToFit() {
    static SOffscreenPort port(1, 1);
    const auto& page = dynamic_cast<SSobScreen&>(*App().GetMainScreen()->GetScreen());
    for (SSob* object : page.GetContainer()->Objects()) {
      const auto* text = dynamic_cast<const STextSob*>(object);
      if (!text) continue;
      const SDrawState state(port);
      port.SetFont(text->GetFontId());
      SRect needed = text->GetBounds();
      port.DrawTextInRect(text->GetText().view(), needed, kTextWordBreak | kTextMeasure);
      const SSize place = text->GetBounds().GetSize();
      EXPECT_TRUE(needed.GetWidth() <= place.cx && needed.GetHeight() <= place.cy)
          << GetPage() << " in mission " << App().GetMission() << ": " << text->GetText().c_str();
    }
  }
};

// Whatever comes up in a mission, a child always gets on to the next one, and at last to the end.
TEST_P(CourseTest, LeadsToItsEnd) {
  const int level = GetParam();
  const auto isCompleted = [] {
    ExpectTextsToFit();
    return App().GetProgress().allMissionsCompleted == true;
  };
  const std::vector<std::string> script = {
      kToLogin,
      kLogOnAnn,
      Do([&] {
        App().GetOptions().Set(App().GetOptions().vocabLevel, level);
        App().GetOptions().Set(App().GetOptions().textSize, level);  // small, large, large at first
      }),
      PlayUntil(isCompleted),
      Do([&] { EXPECT_EQ(App().GetMission(), kLastMission[level]); }),
  };
  Run(script);
}

INSTANTIATE_TEST_SUITE_P(OfLevel, CourseTest, testing::Values(0, 1, 2));

}  // namespace
