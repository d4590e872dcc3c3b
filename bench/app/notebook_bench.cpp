// What a key costs in a long document of the Notebook after a long afternoon, without the drawing:
// ten pages and more with 7000 steps to undo, as paragraphs (0) or in one piece (1). With each key
// the draft is written, too (1), which happens every ten seconds, or not (0).
#include <benchmark/benchmark.h>

#include <filesystem>

#include "app/journal/text/journal_history.h"
#include "app/journal/text/rich_text_layout.h"
#include "framework/foundation/stream_src_memory.h"
#include "host/base/drafts.h"

namespace {

void TypeInALongText(benchmark::State& state) {
  std::string chars;
  while (chars.size() < 49000) {
    chars += "The quick brown fox jumps over the lazy dog, and then it sleeps for a while.";
    chars += state.range(0) ? ' ' : '\n';
  }
  SJournalContent content{SRichText(chars), {}};
  SRichText& text = content.text;
  SJournalHistory history(content);
  SRichTextLayout layout(text, {504, 684});
  int32_t at = 300;
  const auto type = [&] {
    const bool startsWord = at % 7 == 0;
    history.Begin(SJournalHistory::kTyping, {at, at}, !startsWord);
    text.Replace({at, at}, startsWord ? " " : "a", text.GetTypingStyle(at));
    if (++at < 1000) return;
    history.Begin(SJournalHistory::kDelete, {300, at});
    text.Replace({300, at}, "", {});
    at = 300;
  };
  const std::string draft = std::filesystem::current_path() / "notebook_bench.draft";
  const auto keep = [&] {
    const std::string bytes = WriteToBytes([&](SDataStream& stream) { history.Serialize(stream); });
    if (host::SaveDraft(draft, bytes) != host::FileError::kNone)
      state.SkipWithError("the draft can't be written");
  };
  for (int key = 0; key < 50000; ++key) type();
  for (auto _ : state) {
    type();
    layout.Set();
    if (state.range(1)) keep();
  }
  std::filesystem::remove(draft);
}
BENCHMARK(TypeInALongText)->ArgsProduct({{0, 1}, {0, 1}})->Unit(benchmark::kMicrosecond);

}  // namespace
