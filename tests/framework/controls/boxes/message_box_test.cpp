#include <gmock/gmock.h>

#include "framework/controls/boxes/choice_box.h"
#include "framework/controls/boxes/message_box_screens.h"
#include "framework/platform/windows/window_registry.h"
#include "tests/framework/controls/screen_fixture.h"
#include "tests/support/call_later.h"

namespace {

using testing::ElementsAre;

TEST(MsgBtnList, AnswersTheLeastHarmfulButton) {
  const struct {
    SMsgBtnList list;
    uint16_t cancelValue;
  } cases[] = {
      {{}, 0xFFFF},
      {MsgBtnAbort, 0xFFFF},
      {MsgBtnsOK, 1},
      {MsgBtnsYesNoCancelDefYes, 2},
      {MsgBtnsYesNo, 4},
      {MsgBtnExit + MsgBtnLeaveProgram, 5},
      {SMsgBtn("odd", 77) + SMsgBtn("odder", 78), 0xFFFF},
  };
  for (const auto& c : cases) EXPECT_EQ(c.list.GetCancelValue(), c.cancelValue);
}

TEST(MsgBtnList, IsPutTogetherInOrder) {
  const SMsgBtnList list = MsgBtnDontLeave + SMsgDefaultBtn(MsgBtnLeaveProgram) + MsgBtnsYesNo;
  std::vector<std::string> labels;
  for (const SMsgBtn& button : list) labels.push_back(button.label.c_str());
  EXPECT_THAT(labels, ElementsAre("Don't Leave", "&Leave Program", "&No", "&Yes"));
  EXPECT_TRUE(list[1].isDefault);
  EXPECT_FALSE(list.HasStdLook());
  EXPECT_TRUE((list + MsgBtnStdLook).HasStdLook());
  EXPECT_TRUE((MsgBtnStdLook + MsgBtnOK).HasStdLook());
}

class MessageBoxTest : public ControlScreenTest {
 protected:
  MessageBoxTest() {
    SDatFileManager::RegisterPool("SMSGBOX", "");
    gMsgBoxStyle = SMsgBoxStyle();
  }
  ~MessageBoxTest() override { gMsgBoxStyle = SMsgBoxStyle(); }

  void RunBox(const std::string& script, std::function<void()> show) {
    Run(script, [&](SSobContainer&) { CallLater(show); });
  }
};

TEST_F(MessageBoxTest, AnswersTheButton) {
  const struct {
    const char* key;
    const SMsgBtnList& buttons;
    uint16_t result;
  } cases[] = {
      {"Return", MsgBtnsYesNoDefYes, kMsgYes},
      {"Return", MsgBtnsYesNoDefNo, kMsgNo},
      {"Alt+Y", MsgBtnsYesNo, kMsgYes},
      {"Escape", MsgBtnsYesNoCancel, kMsgCancel},
      {"Escape", MsgBtnsYesNo, kMsgNo},
      {"Space", MsgBtnsOK, kMsgOk},
      {"Left\nkey Return", MsgBtnsYesNoDefYes, kMsgNo},
      {"Right\nkey Return", MsgBtnsYesNoDefNo, kMsgYes},
      {"Tab\nkey Return", MsgBtnsYesNoDefNo, kMsgYes},
      {"x\nkey Return\nkey Escape", MsgBtnsYesNoDefYes, kMsgNo},           // types on
      {"x\nkey Return\nwait 2000\nkey x\nkey Return", MsgBtnsOK, kMsgOk},  // has read it by then
      {"x\nwait 2000\nkey n\nkey Tab\nkey Return", MsgBtnsYesNoDefYes, kMsgNo},  // N does nothing
      {"x\nkey Alt+Y", MsgBtnsYesNo, kMsgYes},
  };
  for (const auto& c : cases) {
    uint16_t result = 0;
    RunBox("open SMSGBOX\nwait 150\nkey " + std::string(c.key) + "\nopen SCREEN\n",
           [&] { result = MessageBoxText("Question?", c.buttons, kQuestionIcon); });
    EXPECT_EQ(result, c.result) << c.key;
    SDatFileManager::RegisterPool("SMSGBOX", "");
  }
}

TEST_F(MessageBoxTest, LaysOutTextAndButtons) {
  SSize size;
  SRect yes, no;
  int32_t widest = 0;
  Check("look", [&] {
    auto& dialog = static_cast<SMsgBoxDialog&>(*GetFrontWindow());
    auto& screen = static_cast<OrbMessageBoxScreen&>(*dialog.GetScreen());
    size = screen.GetSize();
    yes = screen.FindButton(kMsgYes)->GetBounds();
    no = screen.FindButtonByLabel("no")->GetBounds();
    widest = screen.GetMaxTextWidth();
    EXPECT_EQ(dialog.GetClientSize(), size);
    EXPECT_TRUE(screen.IsDragPoint({3, 50}));
    EXPECT_FALSE(screen.IsDragPoint({10, 50}));
  });
  RunBox("open SMSGBOX\nwait 100\npicture message_box.png\ncheck look\nkey Escape\n", [&] {
    MessageBoxText(
        "Do you want to save the changes that you have made to your game before you "
        "leave the program? They are lost otherwise.",
        MsgBtnsYesNoDefYes, kQuestionIcon);
  });
  EXPECT_EQ(widest, 480 - 32);
  EXPECT_EQ(yes.right, size.cx - 16);
  EXPECT_EQ(yes.bottom, size.cy - 16);
  EXPECT_EQ(no.right, yes.left - 12);
  EXPECT_EQ(no.top, yes.top);
  EXPECT_GT(size.cx, 400);
  EXPECT_LE(size.cx, 480);
}

TEST_F(MessageBoxTest, KeepsItsButtonsOnTheScreenWhateverTheText) {
  for (const int length : {250, 20000}) {
    Check("look", [&] {
      auto& dialog = static_cast<SMsgBoxDialog&>(*GetFrontWindow());
      const SSize size = dialog.GetScreen()->GetSize();
      EXPECT_LE(size.cx, 480) << length;
      EXPECT_LE(size.cy, 480) << length;
    });
    RunBox("open SMSGBOX\nwait 100\npicture long_word.png\ncheck look\nkey Escape\n", [&] {
      MessageBoxText("'" + SString('w', length) + "' already exists.\r\n\r\nOverwrite it?",
                     MsgBtnsYesNo, kQuestionIcon);
    });
    SDatFileManager::RegisterPool("SMSGBOX", "");
  }
}

// Whoever answers without reading answers the last button.
TEST_F(MessageBoxTest, LetsChooseAmongNames) {
  const SMsgBtnList answers = SMsgBtn("Tom && Jo", 11) + SMsgBtn(SString('w', 200), 12) +
                              SMsgBtn("&New", 10) + SMsgDefaultBtn(SMsgBtn("&Again", kMsgCancel));
  Check("look", [&] {
    auto& dialog = static_cast<SScreenDialog&>(*GetFrontWindow());
    auto& screen = static_cast<OrbMessageBoxScreen&>(*dialog.GetScreen());
    const SSobCtrlButton &first = *screen.FindButton(11), &cut = *screen.FindButton(12);
    EXPECT_EQ(first.GetLabel(), "Tom & Jo");
    EXPECT_EQ(first.GetShortcutKey(), 0);
    EXPECT_GT(cut.GetLabel().Find("w...w"), 0);
    EXPECT_EQ(cut.GetBounds().left, first.GetBounds().left);
    EXPECT_EQ(cut.GetBounds().right, first.GetBounds().right);
    EXPECT_GT(cut.GetBounds().top, first.GetBounds().bottom);
    EXPECT_LE(screen.GetSize().cx, 480);
  });
  const std::pair<const char*, uint16_t> cases[] = {
      {"Return", kMsgCancel},
      {"Escape", kMsgCancel},
      {"x\nkey Return\nkey Escape", kMsgCancel},
      {"Alt+N", 10},
      {"Up\nkey Space", 10},
      {"Down\nkey Return", 11},
      {"Tab\nkey Return", kMsgCancel},  // goes on filling in a form
  };
  for (const auto& [key, answer] : cases) {
    uint16_t result = 0;
    RunBox("open SMSGBOX\nwait 900\ncheck look\npicture choice.png\nkey " + std::string(key) +
               "\nopen SCREEN\n",
           [&] { result = ShowChoiceBox("Who are you?", answers); });
    EXPECT_EQ(result, answer) << key;
    SDatFileManager::RegisterPool("SMSGBOX", "");
  }
}

// The child clicked there before the box came up, or clicks before it can have read the names.
TEST_F(MessageBoxTest, LetsNobodyChooseByClicksThatWentOn) {
  const SMsgBtnList answers = SMsgBtn("Ann", 11) + SMsgBtn("Bo", 12) + SMsgBtn("&New", 10) +
                              SMsgDefaultBtn(SMsgBtn("&Again", kMsgCancel));
  const std::string click = "click 320 217\n";  // on the first
  const std::pair<std::string, uint16_t> cases[] = {
      {"wait 700\n" + click + "wait 700\n" + click + "wait 700\n" + click + "wait 700\n" + click +
           "key Escape\n",
       kMsgCancel},
      {"wait 700\n" + click + "wait 1600\n" + click, 11},
  };
  for (const auto& [steps, answer] : cases) {
    uint16_t result = 0;
    RunBox("open SMSGBOX\n" + steps + "open SCREEN\n", [&] {
      host::Event press;
      press.kind = host::Event::Kind::kButtonDown;
      press.position = {320, 217};
      host::Desktop::Current().IsLeftOver(press);
      result = ShowChoiceBox("Who are you?", answers);
    });
    EXPECT_EQ(result, answer) << steps;
    SDatFileManager::RegisterPool("SMSGBOX", "");
  }
}

TEST_F(MessageBoxTest, DrawsNoRingAroundButtonsThatShowTheirFocus) {
  std::string pool = "HEADER\nSIZE 640 442\nENDHEADER\nDIB CAP CAP 0 0\n";
  for (const std::string button : {"YES", "NO"}) {
    for (const char* state : {"_UP", "_DN", "_FOCUS"}) {
      pool += "ANIMATION MB_" + button + state + " 0\nFRAME CAP 100 0 0 - - 0\n";
    }
  }
  folder_.AddPicture("CAP", 60, 20, 100);
  folder_.AddFile("DAT/SMSGBOX.DAT", pool);
  SDatFileManager::FreeAll();
  SDatFileManager::RegisterPool("SMSGBOX", "SMSGBOX");
  Check("look", [&] {
    auto& dialog = static_cast<SMsgBoxDialog&>(*GetFrontWindow());
    auto& screen = static_cast<OrbMessageBoxScreen&>(*dialog.GetScreen());
    const SRect no = screen.FindButton(kMsgNo)->GetBounds();
    const SScreenPort& port = *screen.GetPort();
    EXPECT_EQ(port.GetPixel(no.left + 5, no.top + 5), 100);
    EXPECT_EQ(port.GetPixel(no.right, no.top + 5), port.GetPixel(no.right + 6, no.top + 5));
  });
  RunBox("open SMSGBOX\nwait 100\ncheck look\nkey Escape\n",
         [&] { MessageBoxText("Question?", MsgBtnsYesNo, kQuestionIcon); });
}

// Whoever wants to ask may stand on a page that has the same pictures, and goes on drawing it.
TEST_F(MessageBoxTest, AsksNobodyAfterTheEndAndLeavesThePagesPictures) {
  folder_.AddFile("DAT/SMSGBOX.DAT", "HEADER\nSIZE 640 442\nENDHEADER\nDIB CAP CAP 0 0\n");
  SDatFileManager::FreeAll();
  SDatFileManager::RegisterPool("SMSGBOX", "SMSGBOX");
  Check("end", [] {
    const SOrbDib* const picture = SDatFileManager::GetPoolDib("CAP", false);
    ASSERT_TRUE(picture);
    TheApp()->Stop();
    EXPECT_EQ(MessageBoxText("Again?", MsgBtnsYesNo), kMsgNo);
    { SMsgBoxDialog().DoModal(); }
    EXPECT_EQ(SDatFileManager::GetPoolDib("CAP", false), picture);
  });
  RunBox("open SMSGBOX\nwait 100\ncheck end\n",
         [] { MessageBoxText("Question?", MsgBtnsYesNo, kQuestionIcon); });
}

TEST_F(MessageBoxTest, AnnouncesWithoutSoundInABox) {
  Announced shown{}, nothing{};
  RunBox("open SMSGBOX\nwait 150\nkey Return\nopen SCREEN\n", [&] {
    nothing = AnnounceMessage("");
    shown = AnnounceMessage("Well done!");
  });
  EXPECT_EQ(nothing, Announced::kNothing);
  EXPECT_EQ(shown, Announced::kShown);
}

}  // namespace
