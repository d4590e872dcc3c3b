#include <benchmark/benchmark.h>

#include <cmath>
#include <memory>
#include <vector>

#include "framework/media/objects/rect_sobs.h"
#include "framework/media/objects/sob_container.h"
#include "framework/media/objects/sprites.h"
#include "framework/media/pools/orb_dib.h"
#include "framework/media/screens/screen_port.h"
#include "framework/media/screens/sob_screen.h"

namespace {

constexpr SSize kScreen{640, 442};

// A disc on a transparent ground.
std::unique_ptr<SOrbDib> MakePicture(int32_t size) {
  auto picture = std::make_unique<SOrbDib>();
  picture->Create(size, size);
  picture->SetTransparentIndex(0);
  const SPixelRows rows = picture->GetRows();
  for (int32_t y = 0; y < size; ++y) {
    for (int32_t x = 0; x < size; ++x) {
      if (std::hypot(x - size / 2, y - size / 2) < size / 2) rows.Row(y)[x] = 100;
    }
  }
  return picture;
}

// One step in which all objects move: redrawn, and copied to the window.
void RedrawMovingObjects(benchmark::State& state) {
  SSobScreen screen(nullptr, "BENCH", nullptr, false);
  SScreenPort port({}, {}, &kScreen, false, SScreenPort::kMergeLast);
  SSobContainer container(screen, port);
  SRectSob ground;
  ground.SetRect({{0, 0}, kScreen});
  ground.SetContainer(&container);
  const auto picture = MakePicture(static_cast<int32_t>(state.range(1)));
  std::vector<std::unique_ptr<SSprite>> sprites;
  for (int i = 0; i < state.range(0); ++i) {
    sprites.push_back(std::make_unique<SSprite>());
    sprites.back()->SetDib(picture.get());
    sprites.back()->SetContainer(&container);
  }
  SOffscreenPort window(kScreen.cx, kScreen.cy);
  int step = 0;
  for (auto _ : state) {
    container.BeginChange();
    for (size_t i = 0; i < sprites.size(); ++i) {
      const int angle = static_cast<int>(step * 3 + i * 97);
      sprites[i]->MoveTo({angle * 7 % 600, angle * 5 % 400});
    }
    container.EndChange();
    port.CopyDirtyToWindow(window, {0, 0});
    ++step;
  }
}
BENCHMARK(RedrawMovingObjects)
    ->ArgNames({"objects", "pixels"})
    ->Args({50, 40})
    ->Args({50, 80})
    ->Args({50, 160})
    ->Unit(benchmark::kMicrosecond);

}  // namespace
