// What a teacher waits for in a big school.
#include <benchmark/benchmark.h>

#include "bench/data/database/school.h"

namespace {

// The one that nobody changes much.
School& GetSchool() {
  static School school;
  return school;
}

void Opening(benchmark::State& state) {
  School& school = GetSchool();
  for (auto _ : state) {
    state.PauseTiming();
    school.database.CloseDatabase();
    state.ResumeTiming();
    if (!school.database.OpenDatabase()) state.SkipWithError("not open");
  }
}
BENCHMARK(Opening)->Unit(benchmark::kMillisecond);

// All tags are built anew, as when the program was killed.
void OpeningAfterACrash(benchmark::State& state) {
  School& school = GetSchool();
  for (auto _ : state) {
    state.PauseTiming();
    school.database.CloseDatabase();
    school.TouchTables();
    state.ResumeTiming();
    if (!school.database.OpenDatabase()) state.SkipWithError("not open");
  }
}
BENCHMARK(OpeningAfterACrash)->Unit(benchmark::kMillisecond);

void RecordingOneResult(benchmark::State& state) {
  School& school = GetSchool();
  int number = 0;
  for (auto _ : state) {
    const int student = ++number * 7 % kStudents;
    if (!school.recorder.RecordActivityResult(ClassOf(student), StudentOf(student),
                                              ResultOf(student, number))) {
      state.SkipWithError("not recorded");
    }
  }
}
BENCHMARK(RecordingOneResult)->Unit(benchmark::kMillisecond);

void ClassReport(benchmark::State& state) {
  School& school = GetSchool();
  const SReportSelection whom{school.reports.SelectClassInDatabase(ClassOf(kStudents - 1), false)};
  for (auto _ : state) state.counters["rows"] = school.reports.QueryLessonResults(whom).size();
}
BENCHMARK(ClassReport)->Unit(benchmark::kMillisecond);

void MissionSummary(benchmark::State& state) {
  School& school = GetSchool();
  const SReportSelection whom{school.reports.SelectClassInDatabase(ClassOf(kStudents - 1), false)};
  for (auto _ : state) {
    state.counters["rows"] = school.reports.QueryCurrentStudentResults(whom, false).size();
  }
}
BENCHMARK(MissionSummary)->Unit(benchmark::kMillisecond);

// Half of what there is of a large class, or of one of the others.
void DeletingRecords(benchmark::State& state) {
  const SLoginNameObj classLogin = ClassOf(state.range(0) ? 0 : kStudents - 1);
  const SResultSelection half{.firstMission = 1, .lastMission = kMissionCount / 2};
  for (auto _ : state) {
    state.PauseTiming();
    {
      School school;
      const SReportClass found = school.reports.SelectClassInDatabase(classLogin, false);
      state.counters["rows"] = school.reports.CountMaintenanceResults(found, half).results;
      state.ResumeTiming();
      if (!school.reports.DeleteResults(found, half)) state.SkipWithError("not deleted");
      state.PauseTiming();
    }
    state.ResumeTiming();
  }
}
BENCHMARK(DeletingRecords)
    ->ArgName("large")
    ->Arg(0)
    ->Arg(1)
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

void DeletingAClass(benchmark::State& state) {
  const SLoginNameObj classLogin = ClassOf(state.range(0) ? 0 : kStudents - 1);
  for (auto _ : state) {
    state.PauseTiming();
    {
      School school;
      state.ResumeTiming();
      if (!school.store.DeleteClass(classLogin, nullptr)) state.SkipWithError("not deleted");
      state.PauseTiming();
    }
    state.ResumeTiming();
  }
}
BENCHMARK(DeletingAClass)
    ->ArgName("large")
    ->Arg(0)
    ->Arg(1)
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

void Packing(benchmark::State& state) {
  School& school = GetSchool();
  for (auto _ : state) {
    state.PauseTiming();
    school.database.DeleteResults({1});
    state.ResumeTiming();
    if (!school.database.PackAndReindexDatabase()) state.SkipWithError("not packed");
  }
}
BENCHMARK(Packing)->Unit(benchmark::kMillisecond);

}  // namespace
