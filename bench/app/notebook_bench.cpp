// What a key costs in a long document of the Notebook, without the drawing: ten pages and more, as
// paragraphs (0) or in one piece (1).
#include <benchmark/benchmark.h>

#include "app/journal/text/rich_text_layout.h"

namespace {

void TypeInALongText(benchmark::State& state) {
  std::string chars;
  while (chars.size() < 45000) {
    chars += "The quick brown fox jumps over the lazy dog, and then it sleeps for a while.";
    chars += state.range(0) ? ' ' : '\n';
  }
  SRichText text(chars);
  SRichTextLayout layout(text, {504, 684});
  int32_t at = 300;
  for (auto _ : state) {
    text.Replace({at, at}, at % 7 ? "a" : " ", text.GetTypingStyle(at));
    benchmark::DoNotOptimize(layout.SetChanged({at, at + 1}, 0));
    if (++at < 1000) continue;
    text.Replace({300, at}, "", {});
    layout.SetChanged({300, 300}, at - 300);
    at = 300;
  }
}
BENCHMARK(TypeInALongText)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
