// A thousand students in one class, as they see it: the log-on page with its list, the game, and
// back.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "tests/maker/application/school_app.h"
#include "tests/support/scripted_desktop.h"

namespace {

constexpr int kStudents = 1000;

// Names of real length, in no order.
std::pair<std::string, std::string> GetName(int i) {
  const char* const first[] = {"Ann", "Bo", "Charlotte", "Dan", "Eve", "Fred", "Gwendolyn", "Hal"};
  return {first[i % 8], "Student" + std::to_string(i * 367 % kStudents)};
}

class LargeClass : public benchmark::Fixture {
 public:
  void SetUp(const benchmark::State&) override {
    std::string pattern = "/tmp/tpw_XXXXXX";
    folder_ = std::string(mkdtemp(pattern.data())) + "/";
    SchoolApp::UseFolder(folder_);
    SUserStore store;
    store.SetDataFolder(host::DataFolder());
    const std::string students = store.GetStudentsFolder(MakeDefaultClassLogin()).GetPath().c_str();
    for (int i = 0; i < kStudents; ++i) {
      const std::string own = students + "Studnt" + std::to_string(i);
      const auto [first, last] = GetName(i);
      std::filesystem::create_directory(own);
      std::ofstream(own + "/longname.orb") << first << '\0' << last << '\0';
    }
  }
  void TearDown(const benchmark::State&) override { std::filesystem::remove_all(folder_); }

 protected:
  // The start of the program isn't part of it.
  void Run(benchmark::State& state, const std::string& script) {
    for (auto _ : state) {
      state.PauseTiming();
      host::ScriptedDesktop desktop("open LOGIN\nwait 200\ncheck start\n" + script + "check end\n");
      desktop.OnCheck("start", [&] { state.ResumeTiming(); });
      desktop.OnCheck("end", [&] { state.PauseTiming(); });
      desktop.OnCheck("leave", [] { SOrbApp::Get().RouteCommand(kCmdOtherStudent); });
      StartApplication(std::make_unique<SchoolApp>(), "");
      TheApp()->Run();
      DestroyApplication();
      state.ResumeTiming();
    }
  }

  std::string folder_;
};

BENCHMARK_DEFINE_F(LargeClass, LogOn)(benchmark::State& state) {
  std::string script;
  for (int i = 0; i < kStudents; ++i) {
    const auto [first, last] = GetName(i);
    script += "wait 200\nclick 250 378\ntype " + first + "\nclick 250 421\ntype " + last +
              "\nkey Alt+C\nopen SMSGBOX\nkey Alt+Y\nopen MAIN\ncheck leave\nopen LOGIN\n";
  }
  Run(state, script);
  state.SetItemsProcessed(kStudents);
}
BENCHMARK_REGISTER_F(LargeClass, LogOn)->Iterations(1)->Unit(benchmark::kSecond);

// The page alone, built anew with all names.
BENCHMARK_DEFINE_F(LargeClass, ShowList)(benchmark::State& state) {
  constexpr int kTimes = 100;
  std::string script;
  for (int i = 0; i < kTimes; ++i) script += "check again\nwait 1\n";
  for (auto _ : state) {
    state.PauseTiming();
    host::ScriptedDesktop desktop("open LOGIN\nwait 200\ncheck start\n" + script + "check end\n");
    desktop.OnCheck("start", [&] { state.ResumeTiming(); });
    desktop.OnCheck("end", [&] { state.PauseTiming(); });
    desktop.OnCheck("again", [] { TheApp()->GetMainScreen()->SwitchToScreen("LOGIN", false); });
    StartApplication(std::make_unique<SchoolApp>(), "");
    TheApp()->Run();
    DestroyApplication();
    state.ResumeTiming();
  }
  state.SetItemsProcessed(kTimes);
}
BENCHMARK_REGISTER_F(LargeClass, ShowList)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
