// The results of a school year: 100,000 results of 1,000 students in 34 classes.
#include <benchmark/benchmark.h>
#include <stdlib.h>

#include <filesystem>
#include <string>

#include "data/database/progress_reports.h"
#include "data/database/result_recorder.h"
#include "data/database/roster_rows.h"

namespace {

constexpr int kResults = 100'000;
constexpr int kStudents = 1000;
constexpr int kStudentsOfClass = 30;

SLoginNameObj ClassOf(int student) {
  const std::string number = std::to_string(student / kStudentsOfClass);
  return {"Class " + number, "", "Class" + number};
}
SLoginNameObj StudentOf(int student) { return {"Student", std::to_string(student), ""}; }

// Made once and used by all measurements. Every second result is a lesson.
class School {
 public:
  static School& Get() {
    static School school;
    return school;
  }
  ~School() {
    database.CloseDatabase();
    std::filesystem::remove_all(folder_);
  }

 private:
  std::string folder_;
  SDatabaseHost host_;
  SUserStore store_;

 public:
  SProgressDatabase database{store_, host_};
  ResultRecorder recorder{database};
  ProgressReports reports{database, SFileSpec()};

  // The tables look as if somebody had changed them.
  void TouchTables() {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder_)) {
      if (entry.path().extension() == ".dbf") {
        std::filesystem::last_write_time(entry, std::filesystem::file_time_type::clock::now());
      }
    }
  }

  void Record(int number) {
    const int student = number * 7 % kStudents;
    SActivityResult result;
    result.activity = number % 2 ? kLesson : static_cast<SActivity>(number / 2 % 8);
    result.mission = static_cast<int16_t>(1 + number / (kResults / 25) % 25);
    result.scoreWpm = static_cast<int16_t>(20 + number % 30);
    result.accuracy = static_cast<int16_t>(70 + number % 30);
    const SDErrorDob errors;
    if (!recorder.RecordActivityResult(ClassOf(student), StudentOf(student), result,
                                       result.activity == kLesson ? &errors : nullptr)) {
      std::abort();
    }
  }

 private:
  School() {
    std::string pattern = "/tmp/tpw_bench_XXXXXX";
    folder_ = std::string(mkdtemp(pattern.data())) + "/";
    store_.SetDataFolder(folder_);
    for (int i = 0; i < kStudents; ++i) {
      const SLoginNameObj student = StudentOf(i);
      if (i % kStudentsOfClass == 0) store_.AddClass(ClassOf(i).firstName);
      store_.AddStudent(ClassOf(i), student.firstName, student.lastName);
    }
    for (int i = 0; i < kResults; ++i) Record(i);
  }
};

void Opening(benchmark::State& state) {
  School& school = School::Get();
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
  School& school = School::Get();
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
  School& school = School::Get();
  int number = kResults;
  for (auto _ : state) school.Record(number++);
}
BENCHMARK(RecordingOneResult)->Unit(benchmark::kMillisecond);

void ClassReport(benchmark::State& state) {
  School& school = School::Get();
  const SReportSelection whom{school.reports.SelectClassInDatabase(ClassOf(500), false)};
  for (auto _ : state) state.counters["rows"] = school.reports.QueryLessonResults(whom).size();
}
BENCHMARK(ClassReport)->Unit(benchmark::kMillisecond);

void MissionSummary(benchmark::State& state) {
  School& school = School::Get();
  const SReportSelection whom{school.reports.SelectClassInDatabase(ClassOf(500), false)};
  for (auto _ : state) {
    state.counters["rows"] = school.reports.QueryCurrentStudentResults(whom, false).size();
  }
}
BENCHMARK(MissionSummary)->Unit(benchmark::kMillisecond);

void Packing(benchmark::State& state) {
  School& school = School::Get();
  for (auto _ : state) {
    state.PauseTiming();
    {
      const SOpenQuery results(school.database.GetResults(), SOpenQuery::kLocked);
      const SOpenQuery errors(school.database.GetErrors(), SOpenQuery::kLocked);
      school.database.GetResults().Top();
      school.database.DeleteResult();
    }
    state.ResumeTiming();
    if (!school.database.PackAndReindexDatabase(true)) state.SkipWithError("not packed");
  }
}
BENCHMARK(Packing)->Unit(benchmark::kMillisecond);

}  // namespace
