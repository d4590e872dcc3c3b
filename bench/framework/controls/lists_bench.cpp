// Long lists and tables, as a school with many students has them.
#include <benchmark/benchmark.h>

#include <random>

#include "framework/controls/behaviour/ctrl_list.h"
#include "framework/controls/behaviour/ctrl_table.h"
#include "framework/platform/drawing/offscreen_port.h"

namespace {

const SRect kPlace(0, 0, 300, 400);

std::vector<SString> MakeNames(int count) {
  std::mt19937 random(1);
  std::vector<SString> names;
  for (int i = 0; i < count; ++i) {
    std::string name;
    for (int letter = 0; letter < 10; ++letter) name += static_cast<char>('a' + random() % 26);
    names.emplace_back(name);
  }
  return names;
}

void SortAndDrawList(benchmark::State& state) {
  const auto names = MakeNames(1000);
  SOffscreenPort port(300, 400);
  for (auto _ : state) {
    ICtrlList list;
    list.SetBounds(kPlace);
    for (const SString& name : names) list.AddItem(std::make_unique<ICtrlStrListItem>(name));
    list.SetSorted(true);
    list.DrawRows(port, kPlace);
  }
}
BENCHMARK(SortAndDrawList)->Unit(benchmark::kMillisecond);

class Table : public ICtrlTable {
 public:
  void InvalidateRect(const SRect&) override {}
};

void ScrollTable(benchmark::State& state) {
  Table table;
  table.SetBounds(kPlace);
  table.SetSize(10'000, 6);
  table.SetDefaultRowHeight(18);
  for (int row = 0; row < 10'000; ++row) {
    for (int column = 0; column < 6; ++column) {
      auto item = std::make_unique<ICtrlTableStringItem>();
      item->SetString("12.5 %");
      table.SetCellItem({column, row}, std::move(item), false);
    }
  }
  SOffscreenPort port(300, 400);
  for (auto _ : state) {
    const int next = (table.GetScrollPos(kVertical) + 1) % 9'000;
    table.SetScrollPos(kVertical, next);
    table.DrawTable(port, kPlace);
  }
}
BENCHMARK(ScrollTable)->Unit(benchmark::kMillisecond);

}  // namespace
