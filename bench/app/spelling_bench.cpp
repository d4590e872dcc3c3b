// The spelling check with the delivered lexicon: to begin one, to look a page of words up, and to
// find what a child may have meant.
#include <benchmark/benchmark.h>

#include "app/journal/spelling/main_lexicon.h"
#include "app/journal/spelling/spelling_guesses.h"
#include "framework/media/pools/media_host.h"
#include "host/base/folders.h"

namespace {

// False, and the measurement is left out, when the content isn't built.
bool OpenLexicon(SMainLexicon& lexicon, benchmark::State& state) {
  SetMediaRoot(host::ProgramFolder() + "../programs/tpw3/res/");
  if (!lexicon.Open()) return true;  // no complaint
  state.SkipWithError("no lexicon");
  return false;
}

void OpenTheLexicon(benchmark::State& state) {
  for (auto _ : state) {
    SMainLexicon lexicon;
    if (!OpenLexicon(lexicon, state)) return;
  }
}
BENCHMARK(OpenTheLexicon)->Unit(benchmark::kMillisecond);

void Check300Words(benchmark::State& state) {
  SMainLexicon lexicon;
  if (!OpenLexicon(lexicon, state)) return;
  for (auto _ : state) {
    for (int i = 0; i < 100; ++i) {
      for (const char* word : {"about", "school", "wurd"}) {
        benchmark::DoNotOptimize(lexicon.Contains(word));
      }
    }
  }
}
BENCHMARK(Check300Words)->Unit(benchmark::kMillisecond);

void SuggestWords(benchmark::State& state, const char* written) {
  SMainLexicon lexicon;
  if (!OpenLexicon(lexicon, state)) return;
  for (auto _ : state) {
    SSpellingGuesses guesses(written, lexicon.GetSoundRules());
    lexicon.Suggest(written, guesses);
    benchmark::DoNotOptimize(guesses.GetBest());
  }
}
BENCHMARK_CAPTURE(SuggestWords, Short, "teh")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SuggestWords, Usual, "becuz")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SuggestWords, Long, "hipopotamuses")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(SuggestWords, Nonsense, "asdfjklqwerzxcv")->Unit(benchmark::kMillisecond);

}  // namespace
