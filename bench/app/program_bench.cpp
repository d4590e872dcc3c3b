// The whole program on a real display, with its real content and an empty database: how soon its
// first picture is there, and what a lesson costs. Without a display they are left out.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>

#include "app/lessons/lesson_base_screen.h"
#include "app/product/screen_table.h"
#include "app/shell/tpw_app.h"
#include "app/typing/type_sob2.h"
#include "framework/media/pools/dat_file_manager.h"
#include "framework/media/screens/screen_window.h"
#include "framework/media/screens/sob_screen.h"
#include "host/base/clock.h"
#include "host/base/folders.h"
#include "host/desktop/desktop.h"
#include "host/desktop/keys.h"

namespace {

// A program in new folders. It runs until `step`, called in that interval, answers false.
class Program : public SIdler {
 public:
  explicit Program(std::function<bool()> step) : step_(std::move(step)) {
    std::string pattern = "/tmp/tpw_XXXXXX";
    folder_ = mkdtemp(pattern.data());
    setenv("XDG_DATA_HOME", folder_.c_str(), 1);
    setenv("XDG_CONFIG_HOME", folder_.c_str(), 1);
    host::SetProgramFolder("");
    host::SetProgramFolder(host::ProgramFolder() + "../programs/tpw3/");
  }
  ~Program() override {
    std::filesystem::remove_all(folder_);
    host::SetProgramFolder("");
  }

  bool Run(int milliseconds) {
    const auto desktop = host::OpenDesktop();
    if (!desktop) return false;
    if (!StartApplication(std::make_unique<STPWApp>(GetScreenTable()), "")) return false;
    StartIdler(this, milliseconds);
    TheApp()->Run();
    StopIdler(this);
    DestroyApplication();
    SDatFileManager::FreeAll();
    return true;
  }
  void Idle() override {
    if (!step_()) TheApp()->Stop();
  }

 private:
  std::function<bool()> step_;
  std::string folder_;
};

// Megabytes that the process has in memory.
double GetResidentMemory() {
  int64_t all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return static_cast<double>(resident) * 4096 / 1e6;
}

void StartToFirstPicture(benchmark::State& state) {
  for (auto _ : state) {
    const int64_t start = host::Now();
    Program program([&] {
      host::Desktop::Current().Present();
      state.SetIterationTime(static_cast<double>(host::Now() - start) / 1000);
      return false;
    });
    if (!program.Run(0)) return state.SkipWithError("no display");
  }
}
BENCHMARK(StartToFirstPicture)->Unit(benchmark::kMillisecond)->UseManualTime();

char GetExpectedKey() {
  auto* page = dynamic_cast<SSobScreen*>(STPWApp::Get().GetMainScreen()->GetScreen());
  for (SSob* object : page->GetContainer()->Objects()) {
    if (const auto* line = dynamic_cast<STypeSob2*>(object)) return line->GetExpected();
  }
  return 0;
}

void Press(char ch) {
  host::Event event{.kind = host::Event::Kind::kKeyDown, .key = host::kKeySpace, .character = ' '};
  if (ch >= 'a' && ch <= 'z') {
    event.key = host::KeyOfCharacter(ch);
    event.character = ch;
  }
  host::Desktop::Current().Post(event);
  event.kind = host::Event::Kind::kKeyUp;
  host::Desktop::Current().Post(event);
}

// Five keys a second, which is 60 words a minute, with hands, voices and sounds. The CPU column is
// the cost of the ten seconds.
void TenSecondsOfALesson(benchmark::State& state) {
  constexpr int kKeyInterval = 200, kKeys = 50;
  double memory = 0;
  int typed = 0;
  Program program([&] {
    if (STPWApp::Get().GetMainScreen()->GetCurrentName() != "LESSON_EXERCISES") {
      STPWApp::Get().EnterPlayAndPractice();
      STPWApp::Get().GetMainScreen()->SwitchToScreen("LESSON_EXERCISES", false);
      return true;
    }
    const char expected = GetExpectedKey();
    Press(expected ? expected : ' ');  // a blank ends the introduction
    if (typed == 0 && expected) state.ResumeTiming();
    if (typed > 0 || expected) ++typed;
    if (typed <= kKeys) return true;
    state.PauseTiming();
    memory = GetResidentMemory();
    return false;
  });
  for (auto _ : state) {
    state.PauseTiming();
    const bool ran = program.Run(kKeyInterval);
    state.ResumeTiming();
    if (!ran) return state.SkipWithError("no display");
  }
  state.counters["MB"] = memory;
}
BENCHMARK(TenSecondsOfALesson)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
