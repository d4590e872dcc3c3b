#include "framework/controls/behaviour/ctrl_list.h"
#include "framework/controls/behaviour/ctrl_scroll_bar.h"
#include "framework/platform/events/idler.h"
#include "host/base/clock.h"
#include "tests/framework/controls/test_window.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ListTest : public ControlTest {
 protected:
  ListTest() {
    list_.SetFixedRowHeight(16);
    Add(list_);
    list_.SetBounds({0, 0, 100, 100});  // six rows
    notes_.Take();
  }
  ~ListTest() override { window_.RemoveAllControls(); }

  void Fill(const std::vector<const char*>& texts) {
    for (const char* text : texts) list_.AddItem(std::make_unique<ICtrlStrListItem>(text));
  }
  std::vector<std::string> Texts() const {
    std::vector<std::string> texts;
    for (int i = 0; i < list_.GetItemCount(); ++i) texts.emplace_back(list_.GetItemText(i).c_str());
    return texts;
  }
  void Type(const char* text) {
    for (; *text; ++text) list_.HandleKey(kKeyA, KeyEvent(), *text);
  }
  static void Pause() {
    host::Wait(800);
    RunIdlers();
  }
  void Arrow(char ch, uint16_t modifiers = 0) {
    list_.HandleKey(ch == kCharUp ? kKeyUp : kKeyDown, KeyEvent{modifiers}, ch);
  }
  void ClickRow(int row) {
    list_.MouseDown({10, 4 + 16 * row}, false);
    list_.MouseUp();
  }

  ICtrlList list_;
};

TEST_F(ListTest, SortedItemsStandInOrder) {
  list_.SetSorted(true);
  Fill({"beta", "Alpha", "alpha"});
  EXPECT_THAT(Texts(), ElementsAre("alpha", "Alpha", "beta"));
  list_.SetText("BETA");
  EXPECT_EQ(list_.GetValue(), 2);
}

TEST_F(ListTest, TheSelectionStaysWithItsItems) {
  list_.SetMultiSelect(true);
  Fill({"d", "b", "c", "a"});
  list_.SetValue(0);
  list_.ExtendTo(1);  // d and b
  list_.SetSorted(true);
  EXPECT_THAT(Texts(), ElementsAre("a", "b", "c", "d"));
  EXPECT_THAT(list_.GetSelectedRows(), ElementsAre(1, 3));
  EXPECT_STREQ(list_.GetText(), "d");
  list_.DeleteItem(0);
  Fill({"aa"});
  EXPECT_THAT(list_.GetSelectedRows(), ElementsAre(1, 3));
  EXPECT_STREQ(list_.GetText(), "d");
  list_.DeleteItem(3);
  EXPECT_THAT(list_.GetSelectedRows(), ElementsAre(1));
  EXPECT_STREQ(list_.GetText(), "b");
}

TEST_F(ListTest, ASingleSelectionFollowsItsItem) {
  Fill({"a", "b", "c"});
  list_.SetValue(2);
  notes_.Take();
  list_.DeleteItem(0);
  EXPECT_STREQ(list_.GetText(), "c");
  EXPECT_THAT(notes_.Take(), ElementsAre("1:2"));
  list_.SetValue(99);
  EXPECT_EQ(list_.GetValue(), 1);
  list_.SetValue(-5);
  EXPECT_EQ(list_.GetValue(), -1);
}

TEST_F(ListTest, ScrollsWithItsBar) {
  ICtrlScrollBar bar;
  for (int i = 0; i < 25; ++i) Fill({"row"});
  list_.AttachScrollBar(kVertical, &bar);
  EXPECT_EQ(bar.GetMaxValue(), 19);
  EXPECT_EQ(bar.GetScrollPage(kVertical), 5);
  list_.SetValue(10);
  EXPECT_EQ(bar.GetValue(), 5);
  bar.SetValue(19);
  EXPECT_EQ(list_.GetTopRow(), 19);
  list_.HandleKey(kKeyPageUp, KeyEvent(), kCharPageUp);
  EXPECT_EQ(bar.GetValue(), 14);
  EXPECT_EQ(list_.GetValue(), 10);
  list_.DeleteAllItems();
  EXPECT_EQ(bar.GetValue(), 0);
  list_.AttachScrollBar(kVertical, nullptr);
}

TEST_F(ListTest, LettersFindARow) {
  Fill({"Bob", "Ann", "Ben"});
  list_.SetValue(0);
  Type("be");
  EXPECT_STREQ(list_.GetText(), "Ben");
  Pause();
  Type("b");
  EXPECT_STREQ(list_.GetText(), "Bob");

  list_.DeleteAllItems();
  Pause();
  list_.SetSorted(true);
  Fill({"Ann", "Bob", "Carl"});
  Type("c");
  EXPECT_STREQ(list_.GetText(), "Carl");
  Pause();
  Type("bz");
  EXPECT_STREQ(list_.GetText(), "Bob");
}

TEST_F(ListTest, ArrowsMoveAndShiftExtends) {
  Fill({"a", "b", "c", "d", "e", "f", "g", "h"});
  Arrow(kCharDown);
  EXPECT_EQ(list_.GetValue(), -1);
  list_.SetValue(0);
  Arrow(kCharUp);
  EXPECT_EQ(list_.GetValue(), 0);
  list_.SetMultiSelect(true);
  list_.SetValue(3);
  notes_.Take();
  Arrow(kCharDown, kModShift);
  Arrow(kCharDown, kModShift);
  EXPECT_THAT(list_.GetSelectedRows(), ElementsAre(3, 4, 5));
  EXPECT_EQ(list_.GetCaretRow(), 5);
  EXPECT_THAT(notes_.Take(), testing::Contains("1:2"));
  EXPECT_TRUE(list_.DoCommand(kCmdSelectAll));
  EXPECT_EQ(list_.GetSelectedCount(), 8);
}

TEST_F(ListTest, ClicksSelect) {
  Fill({"a", "b", "c"});
  ClickRow(1);
  EXPECT_EQ(list_.GetValue(), 1);
  EXPECT_THAT(notes_.Take(), ElementsAre("1:2"));
  ClickRow(5);  // below the rows
  EXPECT_EQ(list_.GetValue(), 1);
  EXPECT_THAT(notes_.Take(), IsEmpty());

  list_.SetToggleMode(true);
  list_.SetMultiSelect(true);
  list_.SetValue(-1);
  ClickRow(1);
  list_.MouseDown({10, 20}, true);  // a double click is one click
  list_.MouseUp();
  EXPECT_THAT(list_.GetSelectedRows(), ElementsAre(1));
  ClickRow(1);
  EXPECT_THAT(list_.GetSelectedRows(), IsEmpty());
  // Dragging does the same to every row on the way.
  list_.MouseDown({10, 4}, false);
  list_.TrackMouse({10, 4 + 32});
  list_.MouseUp();
  EXPECT_THAT(list_.GetSelectedRows(), ElementsAre(0, 1, 2));
}

TEST_F(ListTest, PressesMeanWhatIsSeen) {
  for (const char* name : {"a", "b", "c", "d", "e", "f", "g", "h"}) Fill({name});
  const auto doubleClick = [this](int32_t first, int32_t second, int32_t end) {
    list_.MouseDown({10, first}, false);
    list_.MouseUp();
    list_.MouseDown({10, second}, true);
    list_.TrackMouse({10, end});
    list_.MouseUp();
    return list_.GetText().c_str() + std::string(" ") + std::to_string(list_.GetTopRow());
  };
  // The pointer may slip to the next row, or below the last one for which there is room.
  EXPECT_EQ(doubleClick(4, 4, 4), "a 0");
  EXPECT_THAT(notes_.Take(), ElementsAre("1:2", "1:3"));
  EXPECT_EQ(doubleClick(33, 35, 51), "b 0");
  EXPECT_THAT(notes_.Take(), ElementsAre("1:2", "1:3"));
  EXPECT_EQ(doubleClick(97, 99, 99), "f 0");
  EXPECT_THAT(notes_.Take(), ElementsAre("1:2", "1:3"));
  EXPECT_EQ(doubleClick(98, 97, 97), "f 0");  // nobody stands there
  EXPECT_THAT(notes_.Take(), IsEmpty());
  list_.MouseDown({10, 97}, false);
  list_.TrackMouse({10, 99});
  list_.MouseUp();
  EXPECT_EQ(list_.GetTopRow(), 0);
  // No key moves the rows before the button is let go.
  list_.MouseDown({10, 4}, false);
  list_.HandleKey(kKeyA, {}, 'h');
  list_.HandleKeyRepeat(kKeyEnd, {}, 0, 1);
  list_.MouseUp();
  EXPECT_EQ(list_.GetText().c_str() + std::to_string(list_.GetTopRow()), "a0");
}

TEST_F(ListTest, AStoreCanTakeClicksAndKeys) {
  class Store : public SCtrlListItemStore {
    bool HandleClick(const SPoint&, bool, int row, const SRect&) override { return row == 1; }
    bool HandleKey(uint8_t code, const KeyEvent&, char, int) override { return code == kKeyDown; }
  };
  Fill({"a"});
  list_.SetItemStore(std::make_unique<Store>());
  EXPECT_EQ(list_.GetItemCount(), 0);
  Fill({"a", "b", "c"});
  ClickRow(0);
  ClickRow(1);
  Arrow(kCharDown);
  EXPECT_EQ(list_.GetValue(), 0);
  list_.SetItemStore(nullptr);
  EXPECT_EQ(list_.GetValue(), -1);
}

TEST_F(ListTest, OnlySeveralRowsFollowAPointerThatIsHeldBelow) {
  for (int i = 0; i < 25; ++i) Fill({"row"});
  list_.MouseDown({50, 60}, false);
  list_.TrackMouse({50, 40});
  list_.TrackMouse({50, 200});
  list_.MouseUp();
  EXPECT_EQ(list_.GetValue(), 3);
  list_.SetToggleMode(true);
  list_.SetMultiSelect(true);
  Play("press 50 60\nmove 50 200\nwait 410\ndrop 50 200");
  EXPECT_EQ(list_.GetCaretRow(), 6 + 5);
}

}  // namespace
