#include <benchmark/benchmark.h>

#include "framework/platform/drawing/offscreen_port.h"
#include "framework/platform/drawing/palette.h"

namespace {

constexpr int kWidth = 640;
constexpr int kHeight = 442;

// The content area with 50 things on its background: pictures with transparent pixels, lines of
// text, shaded panels.
void RedrawContentWith50Objects(benchmark::State& state) {
  SOffscreenPort background(kWidth, kHeight), picture(80, 80), screen(kWidth, kHeight);
  constexpr uint8_t kKey = 99;
  picture.Clear(kKey);
  {
    SDrawState drawing(picture);
    picture.FillEllipse(picture.GetRect(), kWhite);
  }
  for (auto _ : state) {
    SDrawState drawing(screen);
    background.CopyTo(screen, 0, 0, kWidth, kHeight, 0, 0);
    for (int i = 0; i < 25; ++i) picture.CopyTo(screen, i * 22, i * 14, 80, 80, 0, 0, kKey);
    for (int i = 0; i < 15; ++i)
      screen.DrawTextAt("The quick brown fox jumps over the lazy dog", 20, 10 + i * 28);
    for (int i = 0; i < 10; ++i) screen.ShadeRect({i * 60, 200, i * 60 + 50, 300}, 5);
  }
}
BENCHMARK(RedrawContentWith50Objects)->Unit(benchmark::kMicrosecond);

void BlendContentArea(benchmark::State& state) {
  SOffscreenPort above(kWidth, kHeight), screen(kWidth, kHeight);
  above.Clear(50);
  for (auto _ : state) screen.DrawPortBlended(above, -1, 0, 0, above.GetRect(), 128);
}
BENCHMARK(BlendContentArea)->Unit(benchmark::kMicrosecond);

void BreakALongTextIntoLines(benchmark::State& state) {
  SOffscreenPort screen(kWidth, kHeight);
  SDrawState drawing(screen);
  std::string text;
  while (text.size() < 30000) text += "The quick brown fox jumps over the lazy dog. ";
  for (auto _ : state) {
    SRect rect = screen.GetRect();
    screen.DrawTextInRect(text, rect, kTextWordBreak | kTextMeasure);
    benchmark::DoNotOptimize(rect);
  }
}
BENCHMARK(BreakALongTextIntoLines)->Unit(benchmark::kMicrosecond);

}  // namespace
