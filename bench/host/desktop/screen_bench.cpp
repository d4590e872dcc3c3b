// The way of a change to the display: put together, enlarged, handed over. The last needs a
// display, and is left out without one.
#include <benchmark/benchmark.h>

#include <cstring>

#include "host/desktop/desktop.h"
#include "host/desktop/font.h"
#include "host/desktop/scaler.h"

namespace {

using namespace host;

// Draws all of a part anew, so that each pixel of it looks different.
void Change(Layer& layer, const Rect& part) {
  const uint8_t next = layer.Pixels().Row(part.top)[part.left] ^ 1;
  for (int32_t y = part.top; y < part.bottom; ++y)
    std::memset(layer.Pixels().Row(y) + part.left, next, part.Width());
  layer.Changed(part);
}

constexpr Rect kContent{0, 38, kScreenWidth, kScreenHeight};
constexpr Rect kLetter{320, 240, 332, 256};

// As on a display of that size, without one.
void EnlargeChange(benchmark::State& state, const Rect& part) {
  const int32_t width = static_cast<int32_t>(state.range(0));
  const int32_t height = static_cast<int32_t>(state.range(1));
  Screen screen;
  Layer layer(screen, {0, 0, kScreenWidth, kScreenHeight});
  layer.Show(true);
  screen.Compose();
  Scaler scaler;
  scaler.SetDisplaySize(width, height);
  std::vector<uint32_t> display(size_t(width) * height);
  for (auto _ : state) {
    Change(layer, part);
    for (const Rect& changed : screen.Compose()) {
      scaler.Draw(screen.Picture(), changed, reinterpret_cast<std::byte*>(display.data()),
                  width * 4);
    }
    benchmark::DoNotOptimize(display.data());
  }
}
BENCHMARK_CAPTURE(EnlargeChange, content, kContent)->Args({1366, 768})->Args({1920, 1080});
BENCHMARK_CAPTURE(EnlargeChange, letter, kLetter)->Args({1366, 768})->Args({1920, 1080});

// What a font does for a letter that it has drawn before.
void MeasureALine(benchmark::State& state) {
  const auto font = Font::Open("Arial", 18, {});
  for (auto _ : state) {
    benchmark::DoNotOptimize(font->TextWidth("The quick brown fox jumps over the lazy dog."));
  }
}
BENCHMARK(MeasureALine);

void ShowChange(benchmark::State& state, const Rect& part) {
  const auto desktop = OpenDesktop();
  if (!desktop || !desktop->OpenWindow("Measurement")) return state.SkipWithError("no display");
  Layer layer(desktop->GetScreen(), {0, 0, kScreenWidth, kScreenHeight});
  layer.Show(true);
  desktop->Present();
  for (auto _ : state) {
    Change(layer, part);
    desktop->Present();
  }
}
BENCHMARK_CAPTURE(ShowChange, content, kContent);
BENCHMARK_CAPTURE(ShowChange, letter, kLetter);

}  // namespace
