#include <gmock/gmock.h>

#include "framework/controls/on_screen/sob_default_ring.h"
#include "framework/controls/on_screen/sob_list.h"
#include "framework/controls/on_screen/styled_text_sob.h"
#include "framework/controls/skinned/dib_buttons.h"
#include "framework/controls/skinned/dib_scroll_bar.h"
#include "framework/controls/skinned/dib_toggles.h"
#include "framework/controls/standard/std_controls.h"
#include "framework/platform/menus/commands.h"
#include "tests/framework/controls/screen_fixture.h"

namespace {

// Writes down "id:code".
class Notes : public SMsgReceiver {
 public:
  bool ReceiveCtrlNotify(uint16_t id, uint16_t code) override {
    notes_.push_back(std::to_string(id) + ":" + std::to_string(code));
    return true;
  }
  std::vector<std::string> Take() { return std::exchange(notes_, {}); }

 private:
  std::vector<std::string> notes_;
};

std::vector<std::string> TextsOf(const STextLines& lines) {
  std::vector<std::string> texts;
  for (int i = 0; i < lines.Count(); ++i) texts.emplace_back(lines.TextOf(i));
  return texts;
}

TEST(TextLines, BreakAtBlanksAndLineEnds) {
  STextLines lines;
  const int wide = GetTextWidth(0, "one two") + 1;
  const auto broken = [&](const SString& text, int width) {
    lines.Set(text, {0, width, HAlign::kLeft, false});
    return TextsOf(lines);
  };
  using testing::ElementsAre;
  EXPECT_THAT(broken("", wide), ElementsAre(""));
  EXPECT_THAT(broken("one two", wide), ElementsAre("one two"));
  EXPECT_THAT(broken("one two", wide - 1), ElementsAre("one ", "two"));
  EXPECT_EQ(lines.At(0).width, GetTextWidth(0, "one"));
  EXPECT_THAT(broken("a\r\nb\r", wide), ElementsAre("a", "", "b", ""));
  EXPECT_THAT(broken("mmm", GetTextWidth(0, "mm") + 1), ElementsAre("mm", "m"));
  EXPECT_THAT(broken("mm", 1), ElementsAre("m", "m"));
  EXPECT_EQ(broken(SString('i', 300), 10000)[0].size(), 255U);
}

TEST(TextLines, PositionsAndPlacesMatch) {
  STextLines lines;
  const SString text = "one two three\rfour";
  for (const HAlign alignment : {HAlign::kLeft, HAlign::kRight, HAlign::kCenter}) {
    lines.Set(text, {0, GetTextWidth(0, "one two") + 1, alignment, false});
    ASSERT_THAT(TextsOf(lines), testing::ElementsAre("one two ", "three", "four"));
    for (int position = 0; position <= lines.GetLength(); ++position) {
      const int line = lines.LineOf(position);
      EXPECT_EQ(lines.PositionAt(line, lines.XOf(line, position)), position) << position;
    }
  }
  EXPECT_EQ(lines.LineOf(8), 1);
  EXPECT_EQ(lines.LineOf(8, true), 0);
  EXPECT_EQ(lines.PositionAt(0, 10000), 7);  // before the blank: behind it the next line begins
  EXPECT_EQ(lines.LineOf(13), 1);
  EXPECT_EQ(lines.LineOf(14, true), 2);
}

TEST_F(ControlScreenTest, TypingInOneLine) {
  Notes notes;
  SSobStdEditText field;
  const auto expect = [&](const char* name, const char* text, int anchor, int caret) {
    Check(name, [&field, name, text, anchor, caret] {
      EXPECT_STREQ(field.GetText(), text) << name;
      EXPECT_EQ(std::pair(field.GetSelectionAnchor(), field.GetSelectionCaret()),
                std::pair(anchor, caret))
          << name;
    });
    return std::string("check ") + name + "\n";
  };
  std::string script = At("click", 60, 30);
  script += "type hello\n" + expect("typed", "hello", 5, 5);
  Check("notes", [&] { EXPECT_EQ(notes.Take().size(), 6U); });  // the focus, and five changes
  script +=
      "check notes\nkey Left\nkey Shift+Left\nkey Shift+Left\n" + expect("selected", "hello", 4, 2);
  script += "key Left\n" + expect("collapsed", "hello", 2, 2);
  script += "key Delete\nkey Backspace\n" + expect("deleted", "hlo", 1, 1);
  script += "key End\ntype w world\n" + expect("end", "hlow world", 10, 10);
  script += At("doubleclick", 50, 30) + expect("word", "hlow world", 5, 10);
  Check("copy", [&] { field.DoCommand(kCmdCopy); });
  Check("paste", [&] { field.DoCommand(kCmdPaste); });
  Check("select all", [&] { field.DoCommand(kCmdSelectAll); });
  script += "check copy\nkey Home\ncheck paste\n" + expect("pasted", "worldhlow world", 5, 5);
  script += "check select all\ntype x\n" + expect("replaced", "x", 1, 1);
  Run(script, [&](SSobContainer& container) {
    field.SetId(7);
    field.SetReceiver(&notes);
    field.Create("", HAlign::kLeft, {10, 20, 200, 44}, 0);
    field.SetContainer(&container);
  });
}

TEST_F(ControlScreenTest, LongLineScrollsSideways) {
  SSobStdEditText field;
  Check("end", [&] {
    EXPECT_GT(field.GetLines().At(0).first, 0);
    const int last = field.GetTextLength() - 1;
    EXPECT_LT(field.GetCharRect(last).right, 110);
    EXPECT_GT(field.GetCharRect(last).right, 80);
  });
  Check("start", [&] { EXPECT_EQ(field.GetLines().At(0).first, 0); });
  Check("limited", [&] {
    field.SetText("");
    field.SetLimitToFieldWidth(true);
  });
  Check("full", [&] {
    EXPECT_LT(GetTextWidth(0, field.GetText()), field.GetFieldWidth());
    EXPECT_GE(GetTextWidth(0, field.GetText() + "m"), field.GetFieldWidth());
  });
  Run(At("click", 60, 30) + "type abcdefghijklmnopqrstuvwxyz\ncheck end\nkey Home\ncheck start\n" +
          "check limited\ntype mmmmmmmmmmmmmmmmmmmm\ncheck full\n",
      [&](SSobContainer& container) {
        field.Create("", HAlign::kLeft, {10, 20, 110, 44}, 0);
        field.SetContainer(&container);
      });
}

TEST_F(ControlScreenTest, SeveralLinesScrollWhileThePointerIsHeldBelow) {
  SSobStdEditText field;
  int top = 0, caretPixels = 0;
  const auto countBlack = [&] {
    int black = 0;
    for (int x = 12; x < 20; ++x) black += PixelAt(x, 24) == AppPalette().GetIndex(kBlack);
    return black;
  };
  Check("held", [&] { top = field.GetScrollPos(kVertical); });
  Check("later", [&] {
    EXPECT_EQ(field.GetScrollPos(kVertical), top + 3);
    EXPECT_GT(field.GetSelectionCaret(), field.GetSelectionAnchor());
  });
  Check("caret", [&] { caretPixels = countBlack(); });
  Check("no caret", [&] { EXPECT_NE(countBlack(), caretPixels); });
  Run(At("press", 14, 30) + At("move", 14, 200) + "wait 100\ncheck held\nwait 240\ncheck later\n" +
          At("drop", 14, 200) + "key Ctrl+Home\nwait 10\ncheck caret\nwait 400\ncheck no caret\n" +
          "wait 400\ncheck caret\n",
      [&](SSobContainer& container) {
        field.SetSingleLine(false);
        field.Create("", HAlign::kLeft, {10, 20, 200, 80}, 0);
        SString text;
        for (int i = 0; i < 20; ++i) text += "\rline";
        field.SetText(text);
        field.SetContainer(&container);
        EXPECT_EQ(field.GetScrollMax(kVertical), 21 - 1 - field.GetScrollPage(kVertical));
        field.SetScrollPos(kVertical, 100);
        EXPECT_EQ(field.GetScrollPos(kVertical), field.GetScrollMax(kVertical));
        field.SetScrollPos(kVertical, -1);
        EXPECT_EQ(field.GetScrollPos(kVertical), 0);
      });
}

TEST_F(ControlScreenTest, NoCaretStaysWhereALineIsFull) {
  SSobStdEditText field;
  std::vector<int> typed;
  const auto getPixels = [] {
    std::vector<int> pixels;
    for (int y = 20; y < 100; ++y) {
      for (int x = 10; x < 70; ++x) pixels.push_back(PixelAt(x, y));
    }
    return pixels;
  };
  Check("typed", [&] {
    EXPECT_EQ(field.GetLines().Count(), 2);
    typed = getPixels();
    field.Invalidate();
  });
  Check("drawn anew", [&] { EXPECT_TRUE(typed == getPixels()); });
  std::string type;
  for (int i = 0; i < 6; ++i) type += "key Space\ntype m\n";
  Run(At("click", 60, 30) + type + "wait 20\ncheck typed\nwait 20\ncheck drawn anew\n",
      [&](SSobContainer& container) {
        field.SetSingleLine(false);
        field.Create("", HAlign::kLeft, {10, 20, 70, 100}, 0);
        field.SetContainer(&container);
      });
}

TEST_F(ControlScreenTest, ButtonsClickAndShowTheirShortcut) {
  Notes notes;
  SSobStdButton button;
  SSobStdCheckBox box;
  Check("clicked", [&] {
    EXPECT_THAT(notes.Take(), testing::Contains("1:1"));
    EXPECT_EQ(box.GetState(), 1);
    // Moved as a screen object or as a control, it is in one place.
    button.MoveTo({300, 20});
    EXPECT_EQ(button.SSob::GetBounds(), button.GetBounds());
    button.SetBounds({560, 425, 640, 441});
    EXPECT_EQ(button.SSob::GetBounds(), (SRect{560, 425, 640, 441}));
  });
  Check("hints", [&] {
    SSobContainer& container = *button.GetContainer();
    const size_t count = container.Objects().size();
    button.ShowShortcutHint(true);
    box.ShowShortcutHint(true);  // has no shortcut
    ASSERT_EQ(container.Objects().size(), count + 1);
    const auto* hint = dynamic_cast<SSobShortcutHint*>(container.Objects().back());
    ASSERT_NE(hint, nullptr);
    EXPECT_STREQ(hint->GetText(), "Alt+Y");
    EXPECT_EQ(hint->GetBounds().right, 640);
    EXPECT_LE(hint->GetBounds().bottom, 442);
    button.SetVisible(false);
    button.ShowShortcutHint(true);
    EXPECT_EQ(container.Objects().size(), count);
  });
  Run(At("click", 50, 30) + At("click", 15, 60) + "check clicked\ncheck hints\n",
      [&](SSobContainer& container) {
        button.SetId(1);
        button.SetReceiver(&notes);
        button.Create("&Yes", {10, 20, 100, 44}, 0);
        EXPECT_STREQ(button.GetLabel(), "Yes");
        button.SetContainer(&container);
        box.Create("Check", {10, 50, 100, 70}, false, 0);
        box.SetContainer(&container);
      });
}

TEST_F(ControlScreenTest, RingStandsBelowItsButton) {
  SSobStdButton button;
  SSobStdDefaultRing ring;
  Run("", [&](SSobContainer& container) {
    button.Create("OK", {10, 10, 110, 40}, 0);
    button.SetContainer(&container);
    ring.SetButton(&button);
    ring.SetContainer(&container);
    EXPECT_EQ(ring.GetBounds(), (SRect{9, 9, 111, 41}));
    EXPECT_EQ(container.Objects().back(), &button);
    EXPECT_FALSE(ring.HitTest({9, 9}));
    button.SetBounds({50, 50, 100, 80});
    EXPECT_EQ(ring.GetBounds(), (SRect{49, 49, 101, 81}));
    ring.SetContainer(nullptr);
    ring.SetButton(nullptr);
  });
}

TEST_F(ControlScreenTest, ControlsForgetPartnersThatAreDeleted) {
  SSobStdDefaultRing ring;
  SSobStdEditText field;
  SStyledTextSob text;
  {
    SSobStdButton button;
    SSobDibScrollBar bar;
    ring.SetButton(&button);
    field.AttachScrollBar(&bar);
    text.SetScrollBar(&bar);
  }
  EXPECT_EQ(ring.GetButton(), nullptr);
  EXPECT_EQ(field.GetScrollBar(), nullptr);
  EXPECT_EQ(text.GetScrollBar(), nullptr);
}

// --- Controls made of pictures

class SkinTest : public ControlScreenTest {
 protected:
  SkinTest() {
    for (int i = 0; i < 6; ++i) folder_.AddPicture("P" + std::to_string(i), 20, 20, 20 + i);
    folder_.AddPicture("BAR", 20, 200, 30);
    AddPool(
        "DIB p0 P0 0 0\nDIB p1 P1 0 0\nDIB p2 P2 0 0\nDIB p3 P3 0 0\nDIB p4 P4 0 0\n"
        "DIB p5 P5 0 0\nDIB bar BAR 0 0\n"
        "ANIMATION button 0\n"
        "BEGIN UP\nFRAME p0 100 5 5 - - 0\nBEGIN DOWN\nFRAME p1 100 6 6 - - 0\n"
        "BEGIN CURSOROVER\nFRAME p2 100 5 5 - - 0\n"
        "ANIMATION scroll 0\n"
        "BEGIN BACKGROUND\nFRAME bar 100 0 0 - - 0\n"
        "BEGIN UPBTN_UP\nFRAME p0 100 0 0 - - 0\nBEGIN UPBTN_DN\nFRAME p1 100 0 0 - - 0\n"
        "BEGIN DNBTN_UP\nFRAME p2 100 0 180 - - 0\nBEGIN DNBTN_DN\nFRAME p3 100 0 180 - - 0\n"
        "BEGIN THUMB_UP\nFRAME p4 100 0 20 - - 0\nFRAME p4 100 0 160 - - 0\n");
  }
  static SAnimation* Animation(const char* name) {
    return SDatFileManager::GetPoolAnimation(name, false);
  }
};

TEST_F(SkinTest, ButtonShowsItsState) {
  Notes notes;
  SSobDibButton button;
  const auto look = [&](const char* name, int index) {
    Check(name, [=, this] { EXPECT_EQ(PixelAt(110, 110), index) << name; });
    return std::string("wait 20\ncheck ") + name + "\n";
  };
  Check("missed", [&] { EXPECT_THAT(notes.Take(), testing::Not(testing::Contains("3:1"))); });
  Check("clicked", [&] { EXPECT_THAT(notes.Take(), testing::Contains("3:1")); });
  // The lower left pixel is transparent, so it isn't the button's.
  Run(look("up", 20) + At("move", 110, 110) + look("over", 22) + At("press", 110, 110) +
          look("down", 21) + At("move", 300, 110) + look("left", 20) + At("drop", 300, 110) +
          At("click", 105, 124) + "wait 20\ncheck missed\n" + At("click", 110, 110) +
          "wait 20\ncheck clicked\n",
      [&](SSobContainer& container) {
        TheApp()->GetMainScreen()->SetButtonsTakeFocus(false);
        button.SetId(3);
        button.SetReceiver(&notes);
        button.SetAnimation(Animation("button"));
        button.MoveTo({100, 100});
        button.SetContainer(&container);
      });
}

TEST_F(SkinTest, CheckBoxShowsWhatLettingGoWillDo) {
  SSobDibCheckBox box;
  const auto look = [&](const char* name, int index) {
    Check(name, [=, this] { EXPECT_EQ(PixelAt(110, 110), index) << name; });
    return std::string("wait 20\ncheck ") + name + "\n";
  };
  Run(look("off", 20) + At("press", 110, 110) + look("pressed", 21) + At("move", 300, 110) +
          look("left", 20) + At("move", 110, 110) + At("drop", 110, 110) + look("on", 21),
      [&](SSobContainer& container) {
        TheApp()->GetMainScreen()->SetButtonsTakeFocus(false);
        box.SetAnimation(Animation("button"));
        box.MoveTo({100, 100});
        box.SetContainer(&container);
        EXPECT_EQ(box.GetBounds(), (SRect{105, 105, 125, 125}));
      });
}

TEST_F(ControlScreenTest, BevelsShadeFromTheOutsideIn) {
  // Rows of one column through the upper and the lower edge.
  const auto column = [](const SDrawFrameBevel& bevel, int state) {
    SOffscreenPort port(20, 20);
    port.Clear(kGround);
    bevel.Draw(port.GetRect(), state, port);
    std::vector<int> levels;
    for (const int y : {0, 1, 2, 18, 19}) {
      const SColor color = AppPalette().GetColor(port.GetPixel(10, y));
      levels.push_back((GetRed(color) > 192) - (GetRed(color) < 192));
    }
    return levels;
  };
  using testing::ElementsAre;
  EXPECT_THAT(column({2, true}, IDrawFrame::kNormal), ElementsAre(1, 1, 0, -1, -1));
  EXPECT_THAT(column({2, true}, IDrawFrame::kPressed), ElementsAre(-1, -1, 0, 1, 1));
  EXPECT_THAT(column({2, false}, IDrawFrame::kNormal), ElementsAre(-1, -1, 0, 1, 1));
  EXPECT_THAT(column({0, true}, IDrawFrame::kNormal), ElementsAre(0, 0, 0, 0, 0));
}

TEST_F(SkinTest, ScrollBarStepsWhileItIsHeld) {
  SSobDibScrollBar bar;
  const auto expect = [&](int value) {
    const std::string name = "value " + std::to_string(value);
    Check(name, [=, &bar] { EXPECT_EQ(bar.GetValue(), value); });
    return "check " + name + "\n";
  };
  Run(At("press", 10, 190) + "wait 200\n" + expect(1) + "wait 60\n" + expect(2) + "wait 160\n" +
          expect(4) + At("drop", 10, 190) + "wait 500\n" + expect(4) +
          // The thumb, dragged beside the bar and then too far from it.
          At("press", 10, 90) + At("move", 25, 100) + expect(5) + At("move", 60, 170) + expect(4) +
          At("move", 10, 400) + expect(4) + At("move", 10, 179) + expect(10) + At("drop", 10, 179) +
          At("click", 10, 30) + expect(7),
      [&](SSobContainer& container) {
        bar.SetAnimation(Animation("scroll"));
        EXPECT_EQ(bar.GetBounds(), (SRect{0, 0, 20, 200}));
        EXPECT_TRUE(bar.IsVertical());
        bar.SetValues(0, 10, 3, 0);
        bar.SetContainer(&container);
      });
}

TEST_F(ControlScreenTest, CheckListMarksByKey) {
  Notes notes;
  SSobCtrlCheckList list;
  Check("marked", [&] {
    EXPECT_THAT(list.GetSelectedRows(), testing::ElementsAre(1, 4));
    EXPECT_THAT(notes.Take(), testing::Contains("4:2"));
  });
  Run("key Down\nkey Space\ntype cy\nkey Space\ncheck marked\n", [&](SSobContainer& container) {
    list.SetId(4);
    list.SetReceiver(&notes);
    list.SetBoundsAndFont({10, 10, 150, 100}, 0);
    for (const char* name : {"Everybody", "Ann", "Ben", "Carl", "Cyd", "Dan"})
      list.AddItem(std::make_unique<ICtrlStrListItem>(name));
    list.SetContainer(&container);
    list.SetCaretRow(0);
    list.TakeFocus();
  });
}

}  // namespace
