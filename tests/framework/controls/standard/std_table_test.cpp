#include "framework/controls/standard/std_table.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "framework/media/objects/sob_container.h"
#include "framework/media/screens/sob_screen.h"

namespace {

using testing::ElementsAre;

// Notes the areas that it has redrawn.
class LoggedTable : public SSobStdTable {
 public:
  void InvalidateRect(const SRect& rect) override { redrawn.push_back(rect); }
  std::vector<SRect> redrawn;
};

TEST(StdTable, RedrawsOnlyTheCellsWhoseSelectionChanges) {
  constexpr SSize kSize{500, 300};
  SSobScreen screen(nullptr, "none", nullptr, false);
  SScreenPort port({}, {}, &kSize, false, SScreenPort::kMergeLast);
  SSobContainer container(screen, port);
  LoggedTable table;
  table.SetBounds({0, 0, 500, 300});
  table.SetSize(5, 5);
  table.SetDefaultRowHeight(20);
  table.SetDefaultColumnWidth(50);
  table.SetContainer(&container);
  const auto cell = [&](int column, int row) { return table.GetCellRect({column, row}); };
  const auto select = [&](STableCell anchor, STableCell extent) {
    table.redrawn.clear();
    table.SetSelection(anchor, extent);
    return table.redrawn;
  };
  select({1, 1}, {1, 1});

  // A larger block: what lies outside the old cell.
  const auto area = [](const SRect& rect) { return rect.GetWidth() * rect.GetHeight(); };
  int grown = 0;
  for (const SRect& rect : select({1, 1}, {3, 3})) {
    grown += area(rect);
    EXPECT_TRUE(SRect(rect).Intersect(cell(1, 1)).IsEmpty());
  }
  EXPECT_EQ(grown, area(table.GetCellRangeRect({{1, 1}, {3, 3}})) - area(cell(1, 1)));

  select({0, 0}, {0, 0});
  EXPECT_THAT(select({4, 4}, {4, 4}),
              testing::AllOf(testing::Contains(cell(0, 0)), testing::Contains(cell(4, 4)),
                             testing::Each(testing::AnyOf(cell(0, 0), cell(4, 4)))));
  EXPECT_THAT(select({4, 4}, {4, 4}), ElementsAre(cell(4, 4)));
}

}  // namespace
