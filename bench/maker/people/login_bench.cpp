// Logging on in a class of a thousand students.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "maker/people/options_files.h"
#include "maker/people/password_store.h"
#include "maker/people/user_store.h"

namespace {

constexpr int kStudents = 1000;

class LargeClass : public benchmark::Fixture {
 public:
  void SetUp(const benchmark::State&) override {
    std::string pattern = "/tmp/tpw_XXXXXX";
    folder_ = mkdtemp(pattern.data());
    store_.SetDataFolder(folder_);
    const std::string students = store_.GetStudentsFolder(class_).GetPath().c_str();
    for (int i = 0; i < kStudents; ++i) {
      const std::string own = students + "Studnt" + std::to_string(i);
      std::filesystem::create_directory(own);
      std::ofstream(own + "/longname.orb") << "Student" << '\0' << i << '\0';
    }
    store_.ReadStudentList(&list_, class_);
  }
  void TearDown(const benchmark::State&) override { std::filesystem::remove_all(folder_); }

 protected:
  std::string folder_;
  SUserStore store_;
  const SLoginNameObj class_ = MakeDefaultClassLogin();
  SLoginList list_;
};

BENCHMARK_F(LargeClass, ReadLoginList)(benchmark::State& state) {
  for (auto _ : state) store_.ReadStudentList(&list_, class_);
}

// Whether a password is asked for, and what the teacher set for the student.
BENCHMARK_F(LargeClass, LogOn)(benchmark::State& state) {
  STeacherOptionsDob options;
  size_t next = 0;
  for (auto _ : state) {
    const SLoginNameObj& student = list_[next++ % list_.size()];
    benchmark::DoNotOptimize(SPasswordStore::ForStudent(store_, class_, student).GetState());
    AccessTeacherOptionsFile(store_, &class_, &student, options);
  }
}

BENCHMARK_F(LargeClass, AddStudent)(benchmark::State& state) {
  SLoginNameObj added;
  for (auto _ : state) {
    store_.AddStudent(class_, "New", "Student", &added);
    state.PauseTiming();
    store_.DeleteStudent(class_, added, nullptr);
    state.ResumeTiming();
  }
}

}  // namespace
