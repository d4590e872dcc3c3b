#include "framework/controls/behaviour/ctrl_scroll_bar.h"
#include "framework/controls/behaviour/ctrl_table.h"
#include "tests/framework/controls/test_window.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Table : public ICtrlTable {
 public:
  void InvalidateRect(const SRect&) override {}
};

// With a header row and column of 20 x 40 pixels, cells of 20 x 40, and room for 5 rows and 4
// columns.
class TableTest : public ControlTest {
 protected:
  TableTest() {
    Add(table_);
    table_.SetBounds({0, 0, 3 + 200, 3 + 120});
    table_.SetSize(30, 10);
    table_.SetDefaultRowHeight(20);
    table_.SetDefaultColumnWidth(40);
    table_.SetHeaderRowShown(true);
    table_.SetHeaderColumnShown(true);
    notes_.Take();
  }
  ~TableTest() override { window_.RemoveAllControls(); }

  static SPoint At(int column, int row) { return {1 + column * 40 + 20, 1 + row * 20 + 10}; }
  void Drag(SPoint from, SPoint to) {
    table_.MouseDown(from, false);
    table_.TrackMouse(to);
    table_.MouseUp();
  }
  STableRange Selection() const { return table_.GetSelection(); }
  static STableRange Range(int c1, int r1, int c2, int r2) {
    return STableRange({c1, r1}, {c2, r2});
  }

  Table table_;
};

TEST(TableModelTest, KeepsItsItemsInPlace) {
  SCtrlTableCellStore store(0, -3);
  EXPECT_EQ(store.GetRowCount() * store.GetColumnCount(), 1);
  store.SetSize(4, 4);
  const auto put = [&](int column, int row, const char* text) {
    auto item = std::make_unique<ICtrlTableStringItem>();
    EXPECT_TRUE(item->SetString(text));
    EXPECT_FALSE(item->SetString(text));
    store.SetCellItem({column, row}, std::move(item));
  };
  put(1, 1, "a");
  put(3, 3, "b");
  put(9, 9, "outside");
  store.InsertRows(1, 2);
  store.InsertColumns(0, 1);
  EXPECT_STREQ(store.GetCellText({2, 3}), "a");
  EXPECT_STREQ(store.GetCellText({4, 5}), "b");
  store.DeleteRows(0, 3);
  store.DeleteColumns(0, 2);
  EXPECT_STREQ(store.GetCellText({0, 0}), "a");
  store.SetSize(1, 1);
  EXPECT_TRUE(store.IsCellEmpty({2, 2}));
  store.SetRowHeight(1, 50);
  EXPECT_EQ(store.GetRowHeight(1), -1);
}

TEST_F(TableTest, SizesComeFromTheCellTheDefaultOrAnEvenDivision) {
  table_.SetRowHeight(0, 40);
  table_.SetRowHeight(3, 7);
  EXPECT_EQ(table_.GetRowHeight(0), 40);
  EXPECT_EQ(table_.GetRowHeight(3), 7);
  EXPECT_EQ(table_.GetRowHeight(4), 20);
  table_.SetRowHeight(0, 0);
  EXPECT_EQ(table_.GetRowHeight(0), 20);
  table_.ResetRowHeights(0, 9);
  EXPECT_EQ(table_.GetRowHeight(3), 20);
  table_.SetDefaultRowHeight(-1);
  table_.SetSize(7, 3);
  EXPECT_EQ(table_.GetRowHeight(2), 120 / 7);
  table_.SetRowHeight(5, 30);  // now all
  EXPECT_EQ(table_.GetRowHeight(0), 30);

  table_.SetRowAlignment(1, HAlign::kRight);
  table_.SetColumnAlignment(2, HAlign::kCenter);
  EXPECT_EQ(table_.GetCellAlignment(1, 2), HAlign::kRight);
  table_.SetRowAlignWins(false);
  EXPECT_EQ(table_.GetCellAlignment(1, 2), HAlign::kCenter);
  EXPECT_EQ(table_.GetCellAlignment(1, 0), HAlign::kRight);
  EXPECT_EQ(table_.GetCellAlignment(0, 0), HAlign::kLeft);
}

TEST_F(TableTest, ScrollsBetweenItsHeadersAndItsEnd) {
  EXPECT_EQ(table_.GetScrollMax(kVertical), 25);
  table_.SetScrollPos(kVertical, 0);
  EXPECT_EQ(table_.GetScrollPos(kVertical), 1);
  ICtrlScrollBar bar;
  table_.AttachScrollBar(kVertical, &bar);
  EXPECT_EQ(bar.GetMinValue(), 1);
  EXPECT_EQ(bar.GetMaxValue(), 25);
  EXPECT_EQ(bar.GetScrollPage(kVertical), 4);
  bar.SetValue(7);
  EXPECT_EQ(table_.GetScrollPos(kVertical), 7);
  EXPECT_EQ(table_.GetFullRange().lastRow, 11);
  EXPECT_EQ(table_.GetCellRect({1, 7}), SRect(41, 21, 80, 40));
  table_.SelectCells({1, 20}, {1, 20});
  table_.ScrollSelectionIntoView();
  EXPECT_EQ(table_.GetFullRange().lastRow, 20);
  table_.ScrollCellIntoView({1, 3});
  EXPECT_EQ(bar.GetValue(), 3);
  table_.AttachScrollBar(kVertical, nullptr);
}

TEST_F(TableTest, SelectsAsItsModeAllows) {
  table_.SetValue(7 << 16 | 3);
  EXPECT_EQ(Selection(), Range(3, 7, 3, 7));
  EXPECT_THAT(notes_.Take(), ElementsAre("1:2"));
  table_.SetValue(7 << 16 | 3);
  EXPECT_THAT(notes_.Take(), IsEmpty());
  table_.SelectCells({0, 0}, {99, 99});
  EXPECT_EQ(Selection(), Range(1, 1, 9, 29));
  table_.SetSelectionMode(ICtrlTable::kSelectRows);
  table_.SetValue(7 << 16 | 3);
  EXPECT_EQ(Selection(), Range(1, 7, 9, 7));
  table_.SetSelectionMode(ICtrlTable::kSelectColumns);
  table_.SetValue(7 << 16 | 3);
  EXPECT_EQ(Selection(), Range(3, 1, 3, 29));
}

TEST_F(TableTest, HeadersSelectWhatTheyHead) {
  table_.MouseDown(At(2, 0), false);
  table_.MouseUp();
  EXPECT_TRUE(Selection().IsEmpty());
  table_.SetHeaderRowSelectsColumns(true);
  table_.SetHeaderColumnSelectsRows(true);
  table_.MouseDown(At(2, 0), false);
  table_.MouseUp();
  EXPECT_EQ(Selection(), Range(2, 0, 2, 29));
  // That press is over: a cell is a cell again.
  table_.SetValue(7 << 16 | 3);
  EXPECT_EQ(Selection(), Range(3, 7, 3, 7));
  table_.MouseDown(At(0, 0), false);
  table_.MouseUp();
  EXPECT_EQ(Selection(), Range(0, 0, 9, 29));
  EXPECT_EQ(table_.GetSelectionBodyRange(), Range(1, 1, 9, 29));
}

TEST_F(TableTest, DraggingExtendsWhenItMay) {
  Drag(At(1, 1), At(3, 4));
  EXPECT_EQ(Selection(), Range(3, 4, 3, 4));
  table_.SetExtendedSelection(true);
  Drag(At(1, 1), At(3, 4));
  EXPECT_EQ(Selection(), Range(1, 1, 3, 4));
  table_.SetExtendedSelection(false);
  EXPECT_EQ(Selection(), Range(1, 1, 1, 1));
}

TEST_F(TableTest, BordersOfTheHeadersSizeRowsAndColumns) {
  struct Callback : STableCallback {
    void RowResized(int row, int32_t from, int32_t to) override { sized = {row, from, to}; }
    void ColumnResized(int column, int32_t from, int32_t to) override {
      sized = {column, from, to};
    }
    std::vector<int> sized;
  } callback;
  table_.SetCallback(&callback);
  table_.SetResizable(true);
  const int bottomOfRow3 = 1 + 4 * 20;
  Drag({10, bottomOfRow3 - 2}, {10, bottomOfRow3 - 60});
  EXPECT_EQ(table_.GetRowHeight(3), 4);
  EXPECT_THAT(callback.sized, ElementsAre(3, 20, 4));
  const int rightOfColumn2 = 1 + 3 * 40;
  Drag({rightOfColumn2 - 5, 10}, {rightOfColumn2 + 15, 10});
  EXPECT_EQ(table_.GetColumnWidth(2), 55);
  EXPECT_THAT(callback.sized, ElementsAre(2, 40, 55));
  Drag({10, 1 + 20 - 1}, {10, 60});  // the header row keeps its height
  EXPECT_EQ(table_.GetRowHeight(0), 20);
  EXPECT_TRUE(Selection().IsEmpty());
}

TEST_F(TableTest, ScrollsWhileThePointerIsHeldBelow) {
  table_.SetExtendedSelection(true);
  const int top = 38;  // of the window on the screen
  Play("press 60 " + std::to_string(top + 50) + "\nmove 60 300\nwait 250\ndrop 60 300");
  EXPECT_EQ(table_.GetScrollPos(kVertical), 1 + 3);
  EXPECT_EQ(Selection().firstRow, 2);
  EXPECT_GE(Selection().lastRow, 8);
}

}  // namespace
