// What a running program costs on a real display: a typed letter, a picture drawn anew, and
// waiting. Without a display they are left out.
#include <benchmark/benchmark.h>

#include <functional>

#include "framework/platform/application.h"
#include "framework/platform/drawing/draw_obj.h"
#include "host/desktop/desktop.h"

namespace {

constexpr SPoint kPaper{40, 60};

// Adds what is typed to a line of text, as a lesson does.
class TypingWindow : public SWindow {
 public:
  int KeyDown(uint8_t, const KeyEvent&, char ch) override {
    typed_ = typed_.GetLength() < 40 ? typed_ + ch : SString();
    InvalidateRect({kPaper.x, kPaper.y, 600, kPaper.y + 20});
    return kKeyHandled;
  }
  void Draw(SDrawObj& port, const SRect&) override {
    port.DrawTextAt(typed_.view(), kPaper.x, kPaper.y);
  }

 private:
  SString typed_;
};

using Work = std::function<void(SApplication&, SWindow&)>;

// An application that does its work as soon as it runs, and ends.
class Application : public SApplication {
 public:
  explicit Application(Work work) : work_(std::move(work)) {}
  void InitSettings() override { SetWindowMode(true, kMenuBar); }
  void OnRun() override {
    TypingWindow window;
    window.Open("Measurement", kFrameFill, 0, 0, kCentred);
    RunOnce();
    work_(*this, window);
    window.Hide(false);
    Stop();
  }

 private:
  const Work work_;
};

void RunApplication(benchmark::State& state, Work work) {
  const auto desktop = host::OpenDesktop();
  if (!desktop) return state.SkipWithError("no display");
  if (StartApplication(std::make_unique<Application>(std::move(work)), SString())) TheApp()->Run();
  DestroyApplication();
}

void KeyPressToPicture(benchmark::State& state) {
  RunApplication(state, [&](SApplication& application, SWindow&) {
    for (auto _ : state) {
      host::Desktop::Current().Post(
          {.kind = host::Event::Kind::kKeyDown, .key = host::kKeyA, .character = 'a'});
      application.RunOnce();
    }
  });
}
BENCHMARK(KeyPressToPicture)->Unit(benchmark::kMicrosecond);

void RedrawWholeWindow(benchmark::State& state) {
  RunApplication(state, [&](SApplication& application, SWindow& window) {
    for (auto _ : state) {
      window.InvalidateAll();
      application.RunOnce();
    }
  });
}
BENCHMARK(RedrawWholeWindow)->Unit(benchmark::kMicrosecond);

// The CPU column is the cost of five seconds in which nothing happens.
void WaitFiveSeconds(benchmark::State& state) {
  struct Alarm : SIdler {
    explicit Alarm(bool& flag) : waits(flag) {}
    void Idle() override { waits = false; }
    bool& waits;
  };
  RunApplication(state, [&](SApplication&, SWindow&) {
    for (auto _ : state) {
      bool waits = true;
      Alarm alarm(waits);
      StartIdler(&alarm, 5000);
      SEventLoop().Run(waits);
    }
  });
}
BENCHMARK(WaitFiveSeconds)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
