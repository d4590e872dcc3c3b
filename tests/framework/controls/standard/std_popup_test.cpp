#include <gmock/gmock.h>

#include "framework/controls/standard/std_popup_menu.h"
#include "framework/controls/standard/std_scroll_bar.h"
#include "tests/framework/controls/screen_fixture.h"

namespace {

using testing::ElementsAre;

class PopupTest : public ControlScreenTest {
 protected:
  // A popup of 100 pixels with items "0" to "9", whose box begins at `top`.
  void RunPopup(int top, int value, const std::string& script) {
    Run(script, [this, top, value](SSobContainer& container) {
      popup_.Create("", {100, top, 200, top + 24}, 0);
      for (char item = '0'; item <= '9'; ++item) popup_.AddItem(SString(item, 1));
      popup_.SetValue(value);
      popup_.SetContainer(&container);
      height_ = GetFontEntry(0)->metrics.height;
    });
  }
  void CheckOpen(const std::string& name, std::function<void(const SRect&)> look) {
    Check(name, [this, look] { look(static_cast<SSob&>(popup_).GetBounds()); });
  }

  SSobStdPopupMenu popup_;
  int height_ = 0;
};

TEST_F(PopupTest, KeepsTheChosenItemWhenOthersGo) {
  EXPECT_EQ(popup_.GetValue(), -1);
  for (const char* item : {"a", "b", "c", "d", "e"}) popup_.AddItem(item);
  EXPECT_EQ(popup_.GetValue(), 0);
  popup_.SetValue(3);
  popup_.RemoveItem(2);
  EXPECT_EQ(popup_.GetText(), "d");
  popup_.RemoveItem(0);
  popup_.RemoveItem(2);
  EXPECT_EQ(popup_.GetText(), "d");
  popup_.RemoveItem(1);
  EXPECT_EQ(popup_.GetValue(), -1);
  popup_.RemoveAllItems();
  EXPECT_EQ(popup_.GetItemCount(), 0);
}

TEST_F(PopupTest, OpensWithTheChosenItemOverTheBox) {
  CheckOpen("open", [this](const SRect& list) {
    EXPECT_EQ(list.top, 200 + (24 - height_ - 4) / 2 - 5 * height_);
    EXPECT_EQ(list.GetHeight(), 10 * height_ + 4);
  });
  // Released two items further down.
  RunPopup(200, 5,
           "wait 150\n" + At("press", 150, 212) + "wait 20\npicture popup.png\ncheck open\n" +
               At("move", 150, 212 + 2 * 16) + At("drop", 150, 212 + 2 * 16));
  EXPECT_EQ(popup_.GetValue(), 7);
}

TEST_F(PopupTest, ScrollsWhereTheScreenIsTooLow) {
  // Near the upper edge the first items are hidden behind an arrow.
  CheckOpen("cut", [this](const SRect& list) {
    EXPECT_GE(list.top, 0);
    EXPECT_LT(list.top, height_);
    EXPECT_LT(list.GetHeight(), 10 * height_ + 4);
  });
  RunPopup(40, 8,
           "wait 150\n" + At("press", 150, 52) + "check cut\npicture popup_cut.png\n" +
               At("move", 150, 18) + "wait 2000\n" + At("drop", 150, 18));
  EXPECT_EQ(popup_.GetValue(), 0) << "the arrow has brought the first item";
}

TEST_F(PopupTest, ShowsAllItemsAtTheLowerEdge) {
  CheckOpen("whole", [this](const SRect& list) {
    EXPECT_LE(list.bottom, 442);
    EXPECT_EQ(list.GetHeight(), 10 * height_ + 4);
  });
  RunPopup(410, 0, "wait 150\n" + At("press", 150, 422) + "check whole\n" + At("drop", 300, 100));
  EXPECT_EQ(popup_.GetValue(), 0) << "released elsewhere";
}

TEST_F(PopupTest, StaysOpenAfterAPlainClick) {
  std::vector<int> values;
  Check("value", [&] { values.push_back(popup_.GetValue()); });
  const std::string open = "wait 150\n" + At("click", 150, 212) + "wait 600\n";
  RunPopup(200, 5,
           open + At("move", 152, 212 + 2 * 16) + At("click", 152, 212 + 2 * 16) + "check value\n" +
               open + At("click", 400, 20) + "check value\n" + open + "key Return\ncheck value\n");
  EXPECT_THAT(values, ElementsAre(7, 7, 7));
}

// At the lower edge the list opens shifted, and another item lies under the pointer.
TEST_F(PopupTest, ChoosesNothingForAPointerThatHasNotMoved) {
  std::vector<bool> open;
  Check("open", [&] { open.push_back(popup_.HasOpenList()); });
  RunPopup(410, 0,
           At("doubleclick", 150, 422) + "check open\n" + At("click", 151, 421) + "check open\n" +
               At("move", 150, 380) + "key Space\n" + At("move", 151, 381) +
               "key Return\ncheck open\nhold Space\nrepeat Space 3\ncheck open\n");
  EXPECT_THAT(open, ElementsAre(true, false, false, true));
  EXPECT_EQ(popup_.GetValue(), 0);
}

TEST_F(PopupTest, KeepsAClickOnAnItemFromWhatLiesBelow) {
  struct Button : SSobStdButton {
    void MouseDown(const SPoint&, bool) override { ++presses; }
    int presses = 0;
  } button;
  struct Sprite : SSobButton {
    Sprite() { bounds_ = {100, 230, 200, 300}; }
    void Draw(const SRect&, SScreenPort&) override {}
    void Click(const SPoint&) override { ++clicks; }
    int clicks = 0;
  } sprite;
  Check("add", [&] {
    button.Create("Print", {100, 230, 200, 300}, 0);
    button.SetContainer(Screen().GetContainer());
    sprite.SetContainer(Screen().GetContainer());
  });
  Check("chosen", [&] {
    EXPECT_EQ(popup_.GetValue(), 7);
    EXPECT_EQ(button.presses + sprite.clicks, 0);
    popup_.SetValue(5);
  });
  std::string script = "check add\n";
  for (const std::string& open : {std::string("key Space\n"), At("click", 150, 212)}) {
    for (const char* choose : {"click", "doubleclick"}) {
      script += open + At(choose, 150, 212 + 2 * 16) + "check chosen\n";
    }
  }
  RunPopup(200, 5, script + At("click", 150, 250));
  EXPECT_EQ(button.presses, 1);
  EXPECT_EQ(sprite.clicks, 1);
}

TEST_F(PopupTest, ClosesWhenItsItemsGo) {
  Check("one", [this] { popup_.RemoveItem(9); });
  Check("all", [this] { popup_.RemoveAllItems(); });
  CheckOpen("closed", [this](const SRect& seen) { EXPECT_EQ(seen, popup_.GetBounds()); });
  RunPopup(200, 5,
           "key Space\ncheck one\nwait 50\ncheck closed\nkey Space\ncheck all\nwait 50\n"
           "check closed\n");
}

TEST_F(PopupTest, ObeysKeys) {
  std::vector<int> values;
  Check("value", [&] { values.push_back(popup_.GetValue()); });
  RunPopup(200, 5,
           "wait 50\nkey Down\ncheck value\nkey Space\nkey Up\nkey Up\ncheck value\nkey Return\n"
           "check value\nkey Space\nkey Up\nkey Escape\ncheck value\n");
  EXPECT_THAT(values, ElementsAre(6, 6, 4, 4));
}

TEST(StdScrollBar, PutsTheThumbWhereTheValueIs) {
  SSobStdScrollBar bar;
  bar.SetBounds({0, 0, 16, 200});
  bar.SetValues(0, 100, 10, 0);
  const auto thumbStart = [&] {
    for (int y = 16; y < 200; ++y) {
      if (bar.PartAt({5, y}) == ICtrlScrollBar::kThumb) return y;
    }
    return -1;
  };
  EXPECT_EQ(thumbStart(), 16);
  EXPECT_EQ(bar.PartAt({5, 15}), ICtrlScrollBar::kArrowBack);
  EXPECT_EQ(bar.PartAt({5, 185}), ICtrlScrollBar::kArrowForward);
  EXPECT_EQ(bar.PartAt({5, 100}), ICtrlScrollBar::kPageForward);
  EXPECT_EQ(bar.PartAt({16, 100}), ICtrlScrollBar::kNoPart);
  bar.SetValue(100);
  EXPECT_EQ(thumbStart(), 168);
  EXPECT_EQ(bar.PartAt({5, 100}), ICtrlScrollBar::kPageBack);

  EXPECT_EQ(bar.ValueAtPoint({5, -50}), 0);
  EXPECT_EQ(bar.ValueAtPoint({5, 100}), 50);
  EXPECT_EQ(bar.ValueAtPoint({5, 500}), 100);
  bar.SetBounds({0, 0, 48, 16});  // no room to move
  EXPECT_EQ(bar.ValueAtPoint({40, 5}), 0);
}

}  // namespace
