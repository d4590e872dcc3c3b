#include <gmock/gmock.h>

#include "framework/controls/on_screen/boxed_text_sob.h"
#include "framework/controls/on_screen/splash_screen.h"
#include "framework/controls/on_screen/styled_text_sob.h"
#include "framework/controls/standard/std_scroll_bar.h"
#include "framework/platform/events/action.h"
#include "framework/platform/events/msg.h"
#include "tests/framework/controls/screen_fixture.h"

namespace {

SString LongPage() {
  SString page;
  for (int i = 0; i < 60; ++i) page += "line<br>";
  return page;
}

class StyledTextSobTest : public ControlScreenTest {
 protected:
  void Show(SSobContainer& container) {
    text_.SetText(LongPage());
    text_.SetBounds({20, 20, 300, 220});
    text_.SetContainer(&container);
  }
  SStyledTextSob text_;
};

TEST_F(StyledTextSobTest, ArrowsScrollWithTheBar) {
  SSobStdScrollBar bar;
  int afterArrows = 0, afterPage = 0, atEnd = 0;
  Check("arrows", [&] { afterArrows = bar.GetValue(); });
  Check("page", [&] { afterPage = text_.GetScrollPos(kVertical); });
  Check("end", [&] { atEnd = text_.GetScrollPos(kVertical); });
  Run("key Down\nkey Down\nkey Down\nkey Up\ncheck arrows\nkey PageDown\ncheck page\n"
      "key PageDown\nkey PageDown\nkey PageDown\nkey PageDown\nkey PageDown\nkey PageDown\ncheck "
      "end",
      [&](SSobContainer& container) {
        text_.SetScrollBar(&bar);
        Show(container);
        text_.TakeFocus();
      });
  EXPECT_EQ(afterArrows, 2);
  EXPECT_EQ(afterPage, 2 + text_.GetScrollPage(kVertical));
  EXPECT_EQ(atEnd, text_.GetScrollMax(kVertical));
  text_.SetScrollBar(nullptr);
}

TEST_F(StyledTextSobTest, AnotherPageBeginsAtItsTop) {
  SSobStdScrollBar bar;
  Check("another", [&] {
    EXPECT_GT(text_.GetScrollPos(kVertical), 0);
    text_.SetText(LongPage() + "end");
    EXPECT_EQ(text_.GetScrollPos(kVertical), 0);
    EXPECT_EQ(bar.GetValue(), 0);
  });
  Run("key PageDown\ncheck another\n", [&](SSobContainer& container) {
    text_.SetScrollBar(&bar);
    Show(container);
    text_.TakeFocus();
  });
  text_.SetScrollBar(nullptr);
}

TEST_F(StyledTextSobTest, ACrawlingPageComesInFromBelow) {
  const auto isBlank = [] {
    for (int x = 20; x < 100; ++x) {
      if (PixelAt(x, 190) != kGround) return false;
    }
    return true;
  };
  bool blankAtFirst = false, blankLater = true;
  Check("first", [&] { blankAtFirst = isBlank(); });
  Check("later", [&] { blankLater = isBlank(); });
  Run("wait 50\ncheck first\nwait 1300\ncheck later", [&](SSobContainer& container) {
    text_.SetActive(true, true);
    Show(container);
  });
  EXPECT_TRUE(blankAtFirst);
  EXPECT_FALSE(blankLater);
}

TEST(BoxedTextSobTest, IsCutToItsWidth) {
  SBoxedTextSob text;
  text.SetupStyled({10, 10, 300, 30}, "Short", 0, 0);
  EXPECT_STREQ(text.GetText(), "Short");
  text.SetupStyled({10, 10, 80, 30}, "A name that is much too long", 0, 0);
  EXPECT_TRUE(text.GetText().EndsWith("..."));
  EXPECT_TRUE(text.Contains({79, 29}));
  EXPECT_FALSE(text.Contains({80, 29}));
}

using BoxedTextOnScreenTest = ControlScreenTest;

TEST_F(BoxedTextOnScreenTest, ShowsItsWholeBoxWithinTheScreen) {
  SBoxedTextSob text;
  const SRect rect(600, 100, 800, 120);
  const int32_t left = 640 - 2 - (GetTextWidth(0, "At the very edge") + 4);
  const auto seen = [this](int x, int y) { return desktop_.PixelAt({x, y + kBarHeight}); };
  Check("box", [&] { text.SetBoxed(true); });
  Check("boxed", [&] {
    EXPECT_EQ(seen(left, 110), 0x000000u);
    EXPECT_EQ(seen(left + 1, 101), 0xFFFFFFu);
    EXPECT_EQ(seen(637, 110), 0x000000u);
    text.MoveTo({left, 200});
  });
  Check("moved", [&] {
    EXPECT_EQ(seen(left, 110), seen(5, 5));
    EXPECT_EQ(seen(left, 210), 0x000000u);
    text.SetBoxed(false);
  });
  Check("plain", [&] {
    EXPECT_EQ(seen(left, 210), seen(5, 5));
    EXPECT_EQ(text.GetBounds(), SRect(rect).Offset(0, 100));
  });
  Run("check box\nwait 100\ncheck boxed\nwait 100\ncheck moved\nwait 100\ncheck plain\n",
      [&](SSobContainer& container) {
        text.SetupStyled(rect, "At the very edge", 0, 0);
        text.SetContainer(&container);
      });
}

class SplashTest : public ControlScreenTest {
 protected:
  // Shows the screen and counts how often its action was performed by the end of the script.
  int RunSplash(const std::string& script, const SSplashScreen::Ends& ends = {}) {
    struct Count : SAction {
      explicit Count(int& c) : count(c) {}
      void Perform() override { ++count; }
      std::unique_ptr<SAction> Clone() const override { return std::make_unique<Count>(count); }
      int& count;
    };
    int count = 0;
    AddPool(
        "DIB pix THING -1 0\nANIMATION long 0\nFRAME pix 500 0 0 - - 0\nFRAME pix 500 9 0 - - 0\n"
        "ANIMATION short 0\nFRAME pix 100 0 50 - - 0\n");
    folder_.AddPicture("THING", 8, 8, 120);
    Run(script, [&](SSobContainer&) {
      SScreenWindow& window = *TheApp()->GetMainScreen();
      auto splash = std::make_unique<SSplashScreen>(&window, "SCREEN");
      splash->SetAction(std::make_unique<Count>(count));
      splash->SetEnds(ends);
      splash->SetBackground(kWhite);
      window.StartScreen(std::move(splash));
      window.GetScreen()->Activate(true);
    });
    return count;
  }
};

TEST_F(SplashTest, EndsWithItsLongestAnimation) {
  Check("picture", [] {
    EXPECT_EQ(PixelAt(12, 5), 120);
    EXPECT_EQ(AppPalette().GetColor(PixelAt(600, 400)), kWhite) << "the background";
  });
  EXPECT_EQ(RunSplash("wait 700\ncheck picture\n"), 0);
  EXPECT_EQ(RunSplash("wait 1500"), 1);
}

TEST_F(SplashTest, EndsByTheKeysThatMay) {
  SSplashScreen::Ends onlySpace{false, false, true, false, false};
  EXPECT_EQ(RunSplash("key A\nkey Return\n" + At("click", 100, 100), onlySpace), 0);
  EXPECT_EQ(RunSplash("key Space", onlySpace), 1);
}

}  // namespace
