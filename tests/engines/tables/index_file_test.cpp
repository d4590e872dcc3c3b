#include "engines/tables/index_file.h"

#include <algorithm>
#include <random>

#include "tests/engines/tables/table_fixture.h"

namespace tables {
namespace {

// Entries come in at the end, at the beginning and everywhere, until each tree has four levels. The
// keys are so wide that a page holds eight.
TEST_F(TableTest, IndexesGrowInAnyOrder) {
  constexpr int kEntries = 4000;
  constexpr size_t kWidth = 500;
  const auto makeEntry = [](int number) {
    std::string digits = std::to_string(number);
    return std::string(kWidth - digits.size(), ' ') + digits;
  };
  std::vector<int> rising(kEntries);
  for (int i = 0; i < kEntries; ++i) rising[i] = i;
  std::vector<int> falling(rising.rbegin(), rising.rend()), random = rising;
  std::shuffle(random.begin(), random.end(), std::mt19937(3));

  IndexFile index;
  ASSERT_TRUE(index.Create(path_ + ".cdx",
                           {{"RISING", "ID", ""}, {"FALLING", "ID", ""}, {"ANY", "ID", ""}},
                           host::File::Mode::kWrite));
  for (int tag = 0; tag < 3; ++tag) index.SetWidth(tag, kWidth);
  ASSERT_TRUE(index.Rebuild([](int, std::string*, bool*) { return true; }));
  for (int i = 0; i < kEntries; ++i) {
    ASSERT_TRUE(index.Begin(true));
    ASSERT_TRUE(index.Insert(0, makeEntry(rising[i])));
    ASSERT_TRUE(index.Insert(1, makeEntry(falling[i])));
    ASSERT_TRUE(index.Insert(2, makeEntry(random[i])));
    index.End(true);
  }
  for (int tag = 0; tag < 3; ++tag) {
    SCOPED_TRACE(index.GetSpec(tag).name);
    int next = 0;
    index.ForEach(tag, "",
                  [&](std::string_view entry) { return entry == makeEntry(next) && ++next; });
    EXPECT_EQ(next, kEntries);
    EXPECT_EQ(index.FindPrevious(tag, makeEntry(kEntries / 2)), makeEntry(kEntries / 2 - 1));
  }
  EXPECT_FALSE(index.IsDamaged());
}

}  // namespace
}  // namespace tables
