// Whatever a bad disk, or somebody who may write there, has done to a data folder: the program
// neither crashes nor hangs nor takes all memory, deletes nothing, and gives nobody the results of
// another.
//
// By hand, through the environment: DAMAGED_FOLDERS=N is how many are damaged, DAMAGE_SEED=N is
// added to their seeds.
#include <sys/resource.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cstdlib>
#include <random>

#include "tests/data/database/database_fixture.h"

namespace {

namespace fs = std::filesystem;

// Whose result it is shows in its score: 100 and up are Ann's, 200 and up Bob's, and so on.
constexpr const char* kNames[] = {"", "Ann", "Bob", "Cid", "Dan"};
constexpr int kResults = 25;  // of each

class DamageTest : public DatabaseTest {
 protected:
  void SetUp() override {
    const SLoginNameObj room5 = Class("Room 5"), room6 = Class("Room 6");
    for (int who = 1; who <= 4; ++who) {
      const SLoginNameObj& classLogin = who == 4 ? room6 : room5;
      const SLoginNameObj student = Student(classLogin, kNames[who], "Lee");
      for (int i = 0; i < kResults; ++i) {
        ASSERT_TRUE(Record(classLogin, student, kLesson, 1 + i, 100 * who + i, 90));
      }
    }
    database_.CloseDatabase();
    fs::rename(folder_ + "Classes.tpw", good_);
  }

  static int GetSetting(const char* name, int otherwise) {
    const char* const value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
  }

  const std::string good_ = folder_ + "good";
  const std::string data_ = folder_ + "Classes.tpw";
};

// Damages one file in one of many ways. Answers what it has done.
std::string Damage(const std::vector<fs::path>& files, std::mt19937& random) {
  const fs::path &path = files[random() % files.size()], &other = files[random() % files.size()];
  const auto time = fs::last_write_time(path);
  std::string bytes = host::LoadFile(path.string()).value_or("");  // nothing of a hollow file
  const auto place = [&](size_t size) { return size ? random() % size : 0; };
  const std::string name = path.filename().string();
  std::string done;
  int64_t size = -1;
  switch (random() % 8) {
    case 0:
    case 1:
      done = "bits of ";
      for (size_t i = 0; i < 1 + random() % 3 && !bytes.empty(); ++i) {
        bytes[place(bytes.size())] ^= static_cast<char>(1 << random() % 8);
      }
      break;
    case 2:
      done = "digits of ";
      for (char& c : bytes) {
        if (c >= '0' && c <= '9' && random() % 200 == 0) c = static_cast<char>('0' + random() % 10);
      }
      break;
    case 3:
      done = "cut ";
      bytes.resize(place(bytes.size()));
      break;
    case 4:
      done = "longer ";
      bytes += std::string(random() % 100'000, static_cast<char>(random() % 3 * 16));
      break;
    case 5:
      done = "hollow ";
      size = int64_t{1} << (20 + random() % 24);
      break;
    case 6:
      done = "content of " + other.filename().string() + " in ";
      bytes = host::LoadFile(other.string()).value_or("");
      break;
    default:
      done = "blocks of ";
      for (size_t i = 0; i < 1 + random() % 3; ++i) {
        bytes.replace(place(bytes.size()), 512, bytes.substr(place(bytes.size()), 512));
      }
  }
  host::SaveFile(path.string(), bytes);
  if (size > std::ssize(bytes)) fs::resize_file(path, size);
  if (random() % 2) fs::last_write_time(path, time);
  return done + name + "; ";
}

// How many results of Ann and Bob aren't marked deleted, in the table or in what was set aside.
int CountResults(const std::string& folder) {
  constexpr size_t kHead = 481, kRow = 123, kScore = 53, kMostBytes = 100'000;
  int most = 0;
  for (const fs::directory_entry& file : fs::directory_iterator(folder + "/Database")) {
    if (!file.path().filename().string().starts_with("MASTERRS.dbf")) continue;
    host::File table;
    table.Open(file.path().string(), host::File::Mode::kRead);
    std::string bytes(kMostBytes, 0);
    bytes.resize(table.ReadAt(0, bytes.data(), kMostBytes));
    int count = 0;
    for (size_t row = kHead; row + kRow <= bytes.size(); row += kRow) {
      const int score = std::atoi(bytes.substr(row + kScore, 10).c_str());
      count += bytes[row] != '*' && score >= 100 && score < 300;
    }
    most = std::max(most, count);
  }
  return most;
}

// What goes wrong in a day's work with the folder; nothing when all is well. `isTrue` says that the
// results themselves are as they were.
std::string Work(const std::string& folder, bool isTrue) {
  TestDatabaseHost host;
  SUserStore store;
  store.SetDataFolder(folder);
  SProgressDatabase database(store, host);
  ResultRecorder recorder(database);
  ProgressReports reports(database, SFileSpec());
  std::string wrong;

  SLoginList classes;
  store.ReadClassList(&classes);
  const auto checkReports = [&] {
    for (const SLoginNameObj& classLogin : classes) {
      SLoginList students;
      store.ReadStudentList(&students, classLogin);
      const SReportClass found = reports.SelectStudentsInDatabase(classLogin, true);
      for (const SLoginNameObj& student : students) {
        for (const SixStringRecord& row : reports.QueryLessonResults({found, student})) {
          const int who = row.score / 100;
          if (isTrue && row.score != 99 &&
              (who < 1 || who > 4 || student.firstName.CompareNoCase(kNames[who]) != 0)) {
            wrong +=
                std::string(student.firstName.view()) + " has " + std::to_string(row.score) + "; ";
          }
        }
      }
    }
  };
  checkReports();
  for (const SLoginNameObj& classLogin : SLoginList(classes)) {
    SLoginList students;
    store.ReadStudentList(&students, classLogin);
    for (const SLoginNameObj& student : students) {
      SActivityResult result;
      result.activity = kLesson;
      result.mission = 25;
      result.scoreWpm = 99;
      const SDErrorDob errors;
      if (student.firstName == "Ann") {
        const bool isOpen = database.OpenDatabase();
        if (isOpen && !recorder.RecordActivityResult(classLogin, student, result, &errors)) {
          wrong += "Ann's result was not stored; ";
        }
      } else if (student.firstName == "Bob") {
        store.MoveStudentToClass(classLogin, classes[0], student, nullptr);
      } else if (student.firstName == "Cid") {
        store.DeleteStudent(classLogin, student, nullptr);
      }
    }
  }
  checkReports();
  return wrong;
}

TEST_F(DamageTest, NothingGetsWorse) {
  const int first = GetSetting("DAMAGE_SEED", 1), count = GetSetting("DAMAGED_FOLDERS", 30);
  for (int seed = first; seed < first + count; ++seed) {
    std::mt19937 random(seed);
    fs::remove_all(data_);
    fs::copy(good_, data_, fs::copy_options::recursive);
    std::vector<fs::path> files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(good_)) {
      const fs::path copy = data_ / fs::relative(entry.path(), good_);
      if (!entry.is_regular_file()) continue;
      fs::last_write_time(copy, entry.last_write_time());
      // Most of it is in the tables.
      files.insert(files.end(), copy.string().find("/Database/") != std::string::npos ? 5 : 1,
                   copy);
    }
    std::ranges::sort(files);
    std::string done;
    for (size_t i = 0; i < 1 + random() % 2; ++i) done += Damage(files, random);
    SCOPED_TRACE("DAMAGE_SEED=" + std::to_string(seed) + ": " + done);
    const int before = CountResults(data_);
    // A result whose own digits have changed may well name another child.
    const bool isTrue = std::ranges::none_of(
        std::array{"bits of ", "digits of ", "blocks of "}, [&](const std::string& what) {
          return done.find(what + "MASTERRS.dbf") != std::string::npos;
        });

    const pid_t child = fork();
    if (child == 0) {
      const itimerval limit{.it_interval = {}, .it_value = {.tv_sec = 30, .tv_usec = 0}};
      setitimer(ITIMER_PROF, &limit, nullptr);
      const std::string wrong = Work(folder_, isTrue);
      if (!wrong.empty()) fprintf(stderr, "%s\n", wrong.c_str());
      _exit(!wrong.empty());
    }
    int status = 0;
    rusage usage{};
    ASSERT_EQ(wait4(child, &status, 0, &usage), child);
    EXPECT_EQ(status, 0);
    EXPECT_LT(usage.ru_maxrss, 1'000'000) << "kilobytes";
    if (isTrue) {
      EXPECT_GE(CountResults(data_), before);
    }
  }
}

}  // namespace
