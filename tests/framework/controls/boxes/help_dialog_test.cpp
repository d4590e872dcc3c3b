#include "framework/controls/boxes/help_dialog.h"

#include <gmock/gmock.h>

#include "framework/platform/events/action.h"
#include "framework/platform/events/msg.h"
#include "framework/platform/events/msg_queue.h"
#include "framework/platform/windows/window_registry.h"
#include "tests/framework/controls/screen_fixture.h"

namespace {

class HelpDialogTest : public ControlScreenTest {
 protected:
  HelpDialogTest() {
    gHelpSkinnedButtons = false;
    for (const char* pool : {"SMSGBOX", "HELPDLG"}) SDatFileManager::RegisterPool(pool, "");
  }
  ~HelpDialogTest() override { gHelpSkinnedButtons = true; }

  template <class Screen>
  struct ShowHelp : SAction {
    explicit ShowHelp(uint16_t* result) : result_(result) {}
    void Perform() override {
      SScreenDialog dialog("HELPDLG");
      dialog.StartScreen(std::make_unique<Screen>(&dialog));
      *result_ = dialog.DoModal();
    }
    std::unique_ptr<SAction> Clone() const override { return std::make_unique<ShowHelp>(result_); }
    uint16_t* const result_;
  };
  template <class Screen>
  uint16_t RunHelp(const std::string& script) {
    uint16_t result = 0;
    Run(script, [&](SSobContainer&) {
      PostMsg(std::make_unique<SActionMsg>(std::make_unique<ShowHelp<Screen>>(&result)));
    });
    return result;
  }
  // Pixels of the help screen that differ from the ground, in a rectangle.
  static int CountInk(const SRect& rect) {
    const auto& window = static_cast<SScreenContainer&>(*GetFrontWindow());
    const SScreenPort& port = *static_cast<SSobScreen&>(*window.GetScreen()).GetPort();
    const int ground = port.GetPixel(rect.left, rect.top);
    int ink = 0;
    for (int y = rect.top; y < rect.bottom; ++y) {
      for (int x = rect.left; x < rect.right; ++x) ink += port.GetPixel(x, y) != ground;
    }
    return ink;
  }
};

const SRect kText{41, 41, 390, 330};

TEST_F(HelpDialogTest, TurnsPages) {
  folder_.AddFile("DAT/HELP7.HLP", "<B>First</B><P>A page of <I>styled</I> text.</P>~<P>Two</P>~");
  SHelpHTMLDlgScreen::SetPageNumber(7);
  std::vector<int> ink;
  Check("look", [&] { ink.push_back(CountInk(kText)); });
  const uint16_t result = RunHelp<SHelpHTMLDlgScreen>(
      "open HELPDLG\nwait 150\ncheck look\npicture help.png\nkey Left\nkey Right\nwait 20\n"
      "check look\nkey Right\nwait 20\ncheck look\nkey Right\nkey Left\nwait 20\ncheck look\n"
      "key Return\nopen SCREEN\n");
  EXPECT_EQ(result, 1);
  ASSERT_EQ(ink.size(), 4u);
  EXPECT_GT(ink[0], ink[1]);
  EXPECT_GT(ink[1], 0);
  EXPECT_EQ(ink[2], 0) << "what follows the last mark is a page, here an empty one";
  EXPECT_EQ(ink[3], ink[1]);
}

TEST_F(HelpDialogTest, ShowsPlainText) {
  folder_.AddFile("DAT/HELP0.TXT", "Only one page");
  SHelpDlgScreen::SetTopicNumber(150);
  int ink = 0;
  Check("look", [&] { ink = CountInk(kText); });
  EXPECT_EQ(RunHelp<SHelpDlgScreen>("open HELPDLG\nwait 150\ncheck look\nkey Escape\n"), 0xFFFF);
  EXPECT_GT(ink, 0);
}

}  // namespace
