// Every change of the roster and both imports, with the database attached, cut off at each of their
// writes in turn. It stands here because only this test program has all of them.
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <set>

#include "app/reports/exchange/student_data.h"
#include "data/database/progress_reports.h"
#include "data/database/roster_follower.h"
#include "host/base/clock.h"
#include "importer/import_engine.h"
#include "maker/people/option_changes.h"
#include "maker/people/options_files.h"
#include "maker/people/people_index.h"
#include "tests/importer/watched_calls.h"
#include "tests/support/test_folder.h"

namespace cut_off {
namespace {

namespace fs = std::filesystem;
using testing::Contains;
using testing::IsEmpty;
using testing::IsSubsetOf;
using testing::IsSupersetOf;

const SLoginNameObj kKim{"Kim", "", "Kim"}, kOak{"Oak", "", "Oak"};
const SLoginNameObj kRed{"Red", "", "Red"}, kBlue{"Blue", "", "Blue"}, kOwls{"Owls", "", "Owls"};
const SLoginNameObj kAnn{"Ann", "Lee", "AnnLee"}, kBob{"Bob", "", "Bob"}, kCy{"Cy", "", "Cy"};

// One run of the program, for Kim where there are teachers.
struct Program : SStoreDialogs {
  Program(int edition, const std::string& folder)
      : store(SStoreSettings::ForEdition(edition), this) {
    store.SetDataFolder(folder);
    if (store.GetSettings().HasTeachers()) store.SetCurrentTeacher(&kKim);
  }
  void Announce(const SString& text) override {
    ++messages;
    said = text;
  }
  bool Ask(SStoreQuestion, const SString&) override {
    ++messages;
    return triesAgain;
  }
  bool Record(const SLoginNameObj& classLogin, const SLoginNameObj& student, int16_t score) {
    const SDErrorDob errors;
    return ResultRecorder(database).RecordActivityResult(classLogin, student, {kLesson, 9, score},
                                                         &errors);
  }

  bool triesAgain = false;
  int messages = 0;
  SString said;
  SDatabaseHost host;
  SUserStore store;
  SProgressDatabase database{store, host};
};

// --- What a teacher finds

// A line for each class, "Kim/Red", and one for each student: "Kim/Red/Ann Lee: mission 3, 11 12".
using Census = std::set<std::string>;

int CountResults(SProgressDatabase& database) {
  const SOpenQuery open(database.GetResults(), SOpenQuery::kRead);
  int count = 0;
  EXPECT_TRUE(database.GetResults().ForEachRow([&](const auto&) { return ++count > 0; }));
  return count;
}

// Answers how many results the report of the class shows.
int ReportClass(Program& program, const SLoginNameObj& classLogin, Census* census) {
  const SRosterPlace place = program.store.GetPlace(&classLogin);
  const SString prefix = (place.teacher == "TDefault" ? "" : place.teacher) + "/" + place.className;
  census->insert(prefix.c_str());
  ProgressReports reports(program.database, SFileSpec());
  reports.SelectClassInDatabase(classLogin, true);
  const SReportClass found = reports.SelectStudentsInDatabase(classLogin, true);
  SLoginList students;
  EXPECT_TRUE(program.store.ReadStudentList(&students, classLogin));
  int count = 0;
  for (const SLoginNameObj& student : students) {
    STeacherOptionsDob options;
    EXPECT_TRUE(AccessTeacherOptionsFile(program.store, &classLogin, &student, options));
    std::string line = (prefix + "/" + student.GetDisplayName()).c_str();
    line += ": mission " + std::to_string(options.gameOptions.currentMissionNumber) + ",";
    for (const SixStringRecord& row :
         reports.QueryMaintenanceResults(found, {.student = student}, true)) {
      line += " " + std::to_string(row.score);
      ++count;
    }
    const SString folder = program.store.GetUserFolder(&classLogin, &student).GetPath();
    if (SFileSpec(folder + "autogame.tpw").Exists()) line += ", a game";
    SString first, last;
    EXPECT_TRUE(ReadLongNameFile(SFileSpec(folder), &first, &last));
    EXPECT_TRUE(student.MatchesName(first, last, true))
        << "a new index would call him " << first.c_str();
    census->insert(line);
  }
  return count;
}

Census ReportAll(Program& program) {
  Census census;
  EXPECT_TRUE(program.database.OpenDatabase());
  const int stored = CountResults(program.database);
  SLoginList teachers = {MakeDefaultTeacherLogin()};
  if (program.store.GetSettings().HasTeachers()) program.store.ReadTeacherList(&teachers);
  int reported = 0;
  for (const SLoginNameObj& teacher : teachers) {
    program.store.SetCurrentTeacher(&teacher);
    SLoginList classes;
    EXPECT_TRUE(program.store.ReadClassList(&classes));
    for (const SLoginNameObj& login : classes) reported += ReportClass(program, login, &census);
  }
  EXPECT_EQ(stored, reported) << "results of nobody, which a newcomer could inherit";
  return census;
}

Census StudentsOf(Census census) {
  std::erase_if(census, [](const std::string& line) { return line.find(':') == line.npos; });
  return census;
}

// --- The school

// As it lies on the disk now, with the times by which the tags know their tables.
void CopyFolder(const fs::path& from, const fs::path& to) {
  fs::remove_all(to);
  fs::copy(from, to, fs::copy_options::recursive);
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(from)) {
    if (entry.path().extension() != ".dbf") continue;
    fs::last_write_time(to / entry.path().lexically_relative(from), entry.last_write_time());
  }
}

// Ann and Bob are in class Red, Cy in Blue. Where there are teachers these are Kim's, and Oak has
// the empty class Owls.
class School : public testing::Test {
 protected:
  School() { host::SetClock(&clock_); }
  ~School() override {
    host::SetClock(nullptr);
    fs::remove_all(root_);
  }

  void Found(int edition) {
    edition_ = edition;
    fs::create_directory(start_);
    Program program(edition, start_);
    SUserStore& store = program.store;
    if (store.GetSettings().HasTeachers()) {
      ASSERT_TRUE(store.AddTeacher("Kim") && store.AddTeacher("Oak"));
      store.SetCurrentTeacher(&kOak);
      ASSERT_TRUE(store.AddClass("Owls"));
      store.SetCurrentTeacher(&kKim);
    }
    ASSERT_TRUE(store.AddClass("Red") && store.AddClass("Blue"));
    ASSERT_TRUE(store.AddStudent(kRed, "Ann", "Lee") && store.AddStudent(kRed, "Bob", "") &&
                store.AddStudent(kBlue, "Cy", ""));
    ASSERT_TRUE(program.Record(kRed, kAnn, 11) && program.Record(kRed, kBob, 21) &&
                program.Record(kRed, kAnn, 12) && program.Record(kBlue, kCy, 31));
    std::ofstream((store.GetUserFolder(&kRed, &kAnn).GetPath() + "autogame.tpw").c_str()) << "x";
    SetMission(store, kRed, &kAnn, 5);
    SetMission(store, kBlue, nullptr, 2);
    ReportAll(program);
  }
  void SetMission(SUserStore& store, const SLoginNameObj& classLogin, const SLoginNameObj* student,
                  int16_t mission) {
    STeacherOptionsDob changes;
    changes.gameOptions.Set(changes.gameOptions.currentMissionNumber, mission);
    ASSERT_TRUE(SaveOptionChanges(store, &classLogin, student, changes));
    clock_.Wait(2000);  // of two changes the later one wins
  }

  // On a fresh copy of the school.
  std::unique_ptr<Program> Start() {
    CopyFolder(start_, work_);
    if (!away_.empty()) fs::remove_all(work_ + away_);
    auto program = std::make_unique<Program>(edition_, work_);
    EXPECT_TRUE(program->database.OpenDatabase());
    return program;
  }
  Census ReportAfterNextStart(const std::string& folder) {
    if (!away_.empty() && !fs::exists(folder + away_)) {
      EXPECT_TRUE(Program(edition_, folder).database.OpenDatabase());
      fs::copy(start_ + away_, folder + away_, fs::copy_options::recursive);
    }
    Program program(edition_, folder);
    const Census census = ReportAll(program);
    EXPECT_EQ(program.messages, 0);
    EXPECT_FALSE(fs::exists(folder + "Classes.tpw/change.orb"));
    EXPECT_FALSE(fs::exists(folder + "Classes.tpw/room.orb"));
    return census;
  }

  host::TestClock clock_;
  int edition_ = 3;
  std::string away_;  // a folder that somebody takes away, and puts back after the next start
  const std::string root_ = MakeTestFolder();
  const std::string start_ = root_ + "start/", work_ = root_ + "work/", copy_ = root_ + "copy/";
};

// --- The changes

// An import that stops says so itself, in its summary.
bool ImportFile(Program& program) {
  const auto count = ImportStudentData(program.database, ParseCsv(R"(Tapwise 3 Student Data

Red,Dee,Fox,9,,Lesson,41,90
Red,Dee,Fox,4,,Current Mission
Red,Ann,Lee,9,,Lesson,99,90
Green,Eve,,2,,Rodururu,51)"));
  EXPECT_EQ(program.messages, 0);
  EXPECT_EQ(count->total, 3);
  if (count->isStopped) ++program.messages;
  return !count->isStopped;
}

bool ImportOldData(Program& program) {
  const bool hasTeachers = program.store.GetSettings().HasTeachers();
  const std::string old = program.store.GetDataFolder().c_str() + std::string("../old/");
  if (!fs::exists(old)) {
    const std::string folder = old + (hasTeachers ? "tpw1/" : "ini/");
    const std::string dee = "[5]\nName=Dee Fox\nLessonNum=4\nStarsScore1=41\nMapScore2=42\n";
    fs::create_directories(folder);
    std::ofstream(old + "tpwteach.ini") << "[Teachers]\nNumTeachers=1\n1=Fir\n";
    std::ofstream(folder + "tapwbase.ini") << "[Classes]\nNumClasses=1\nClass1=3\n";
    std::ofstream(folder + "tapw3.ini") << "[3]\nName=Green\nNumStudents=1\nStudent1=5\n" << dee;
    std::ofstream(folder + "tapw5.ini") << dee;
  }
  importer::SOldDataReader reader(hasTeachers);
  reader.SetBasePath(old);
  importer::SImportEngine engine(program.database, reader);
  engine.Run(nullptr);
  EXPECT_EQ(engine.GetStudents().found, 1);
  // With a new teacher the store also adds and deletes a class, and speaks for itself.
  EXPECT_TRUE(hasTeachers || program.messages == 0);
  if (engine.IsStopped()) ++program.messages;
  return !engine.IsStopped();
}

struct Change {
  const char* name;
  int edition;
  bool (*make)(Program&);
  const char* gained;  // a line of the census afterwards; empty when it only loses some
  enum { kOneStep, kByStudent, kAcrossDisks } way = kOneStep;
  const char* away = "";  // the folder of one whose name is given to another meanwhile
};
void PrintTo(const Change& change, std::ostream* out) { *out << change.name; }

bool RenameAnn(Program& p) { return p.store.RenameStudent(kRed, kAnn, nullptr, "Anna", "Li"); }
bool RenameRed(Program& p) { return p.store.RenameClass(kRed, nullptr, "Pink"); }
bool MoveAnn(Program& p) {
  bool hasOptions = true;
  return MoveStudentWithOptions(p.store, kRed, kBlue, kAnn, &hasOptions);
}

const Change kChanges[] = {
    {"AddClass", 3, [](Program& p) { return p.store.AddClass("Green"); }, "/Green"},
    {"AddStudent", 3, [](Program& p) { return p.store.AddStudent(kRed, "Dee", ""); },
     "/Red/Dee: mission 1,"},
    {"RenameStudent", 3, RenameAnn, "/Red/Anna Li: mission 5, 11 12, a game"},
    {"RenameClass", 3, RenameRed, "/Pink/Bob: mission 1, 21"},
    {"RenameStudentToOneAway", 3,
     [](Program& p) { return p.store.RenameStudent(kRed, kAnn, nullptr, "Bob", ""); },
     "/Red/Bo0: mission 1, 21", Change::kOneStep, "Classes.tpw/Red/Students/Bob"},
    {"RenameClassToOneAway", 3,
     [](Program& p) { return p.store.RenameClass(kRed, nullptr, "Blue"); },
     "/Blu0/Cy: mission 2, 31", Change::kOneStep, "Classes.tpw/Blue"},
    {"MoveStudent", 3, MoveAnn, "/Blue/Ann Lee: mission 5, 11 12, a game"},
    {"MoveStudentToOtherDisk", 3, MoveAnn, "/Blue/Ann Lee: mission 5, 11 12, a game",
     Change::kAcrossDisks},
    {"DeleteStudent", 3, [](Program& p) { return p.store.DeleteStudent(kRed, kAnn, nullptr); }, ""},
    {"DeleteClass", 3, [](Program& p) { return p.store.DeleteClass(kRed, nullptr); }, ""},
    {"ImportFile", 3, ImportFile, "/Red/Dee Fox: mission 4, 41, a game", Change::kByStudent},
    {"ImportOldData", 3, ImportOldData, "/Green/Dee Fox: mission 4, 41 42, a game",
     Change::kByStudent},

    {"AddTeacher", 4, [](Program& p) { return p.store.AddTeacher("Fir"); }, "Fir/Default"},
    {"RenameTeacher", 4, [](Program& p) { return p.store.RenameTeacher(kKim, nullptr, "Kay"); },
     "Kay/Red/Bob: mission 1, 21"},
    {"RenameStudentOfTeacher", 1, RenameAnn, "Kim/Red/Anna Li: mission 5, 11 12, a game"},
    {"RenameClassOfTeacher", 1, RenameRed, "Kim/Pink/Bob: mission 1, 21"},
    {"MoveStudentOfTeacher", 4, MoveAnn, "Kim/Blue/Ann Lee: mission 5, 11 12, a game"},
    {"MoveStudentToOtherTeacher", 1,
     [](Program& p) {
       return p.store.MoveStudentToTeacherClass(kKim, kOak, kRed, kOwls, kBob, nullptr);
     },
     "Oak/Owls/Bob: mission 1, 21"},
    {"MoveClass", 4,
     [](Program& p) { return p.store.MoveClassToTeacher(kKim, kOak, kRed, nullptr); },
     "Oak/Red/Bob: mission 1, 21"},
    {"DeleteTeacher", 1, [](Program& p) { return p.store.DeleteTeacher(kOak, nullptr); }, "",
     Change::kByStudent},
    {"ImportOldNetworkData", 4, ImportOldData, "Fir/Green/Dee Fox: mission 4, 41 42, a game",
     Change::kByStudent},
};

class CutOff : public School, public testing::WithParamInterface<Change> {
 protected:
  void SetUp() override {
    ASSERT_NO_FATAL_FAILURE(Found(GetParam().edition));
    before_ = ReportAfterNextStart(start_);
    away_ = GetParam().away;
    ASSERT_TRUE(Make(*Start(), [&](int write, const SystemCall&) {
      writes_ = write + 1;
      return 0;
    }));
    after_ = ReportAfterNextStart(work_);
    ASSERT_GT(writes_, 0);
    ASSERT_NE(after_, before_);
    if (*GetParam().gained) {
      ASSERT_THAT(after_, Contains(GetParam().gained));
    }
  }

  // The watcher gets each write with its number.
  bool Make(Program& program, const std::function<int(int, const SystemCall&)>& watcher) {
    int count = 0;
    bool isOtherDisk = GetParam().way == Change::kAcrossDisks;
    const WatchedCalls watched([&](const SystemCall& call) {
      if (!call.IsWrite() || call.path.find("/old") != call.path.npos) return 0;
      if (call.path.ends_with("Blue/Students/AnnLee") && std::exchange(isOtherDisk, false)) {
        return EXDEV;
      }
      return watcher(count++, call);
    });
    return GetParam().make(program);
  }

  void ExpectNobodyHarmed(const Census& census) {
    if (GetParam().way != Change::kByStudent) {
      EXPECT_THAT(census, testing::AnyOf(before_, after_));
      return;
    }
    Census either = before_, both;
    either.insert(after_.begin(), after_.end());
    std::ranges::set_intersection(before_, after_, std::inserter(both, both.end()));
    EXPECT_THAT(StudentsOf(census), IsSubsetOf(either));
    EXPECT_THAT(census, IsSupersetOf(both));
  }

  // The answer is true to what has happened, and the teacher is told of a failure.
  void ExpectToBear(const std::function<int(int, const SystemCall&)>& watcher) {
    std::unique_ptr<Program> program = Start();
    const bool isDone = Make(*program, watcher);
    const int messages = program->messages;
    program.reset();
    const Census census = ReportAfterNextStart(work_);
    ExpectNobodyHarmed(census);
    if (isDone) {
      EXPECT_EQ(StudentsOf(census), StudentsOf(after_));
    } else {
      EXPECT_GT(messages, 0);
    }
  }

  Census before_, after_;
  int writes_ = 0;
};

// A program that is killed leaves the folder as it is at that moment.
TEST_P(CutOff, ByAKill) {
  std::set<std::string> unflushed;
  Make(*Start(), [&](int write, const SystemCall& call) {
    SCOPED_TRACE("before write " + std::to_string(write) + ", to " + call.path);
    if (HasFailure()) return 0;
    if (call.kind != SystemCall::kFlush) {  // that changes nothing that the next start could see
      CopyFolder(work_, copy_);
      ExpectNobodyHarmed(ReportAfterNextStart(copy_));
    }

    if (call.path.ends_with(".dbf") && call.kind == SystemCall::kGrow) unflushed.insert(call.path);
    if (call.kind == SystemCall::kFlush) unflushed.erase(call.path);
    if (call.path.ends_with("/change.orb") || call.path.ends_with("/room.orb")) {
      EXPECT_THAT(unflushed, IsEmpty()) << "a power cut would take these away";
    }
    return 0;
  });
}

TEST_P(CutOff, ByOneFailingWrite) {
  for (int failing = 0; failing < writes_ && !HasFailure(); ++failing) {
    SCOPED_TRACE("write " + std::to_string(failing));
    ExpectToBear([&](int write, const SystemCall&) { return write == failing ? EIO : 0; });
  }
}

TEST_P(CutOff, ByAFullDisk) {
  std::vector<int> growing;
  Make(*Start(), [&](int write, const SystemCall& call) {
    if (call.kind == SystemCall::kGrow) growing.push_back(write);
    return 0;
  });
  for (const int first : growing) {
    SCOPED_TRACE("from write " + std::to_string(first) + " on");
    ExpectToBear([&](int write, const SystemCall& call) {
      return write >= first && call.kind == SystemCall::kGrow ? ENOSPC : 0;
    });
    if (HasFailure()) break;
  }
}

INSTANTIATE_TEST_SUITE_P(Roster, CutOff, testing::ValuesIn(kChanges),
                         testing::PrintToStringParamName());

// --- When the program goes on

TEST_F(School, AClassStaysWholeWhileOneOfItIsAtWork) {
  Found(4);
  const std::unique_ptr<Program> program = Start();
  const Census before = ReportAll(*program);
  program->store.SetCurrentTeacher(&kKim);
  SSharedFileLock bob(program->store, program->store.GetUserFolder(&kRed, &kBob), "index.orb");
  ASSERT_TRUE(bob.Acquire());
  EXPECT_FALSE(program->store.DeleteClass(kRed, nullptr));
  bob.Release();
  EXPECT_EQ(ReportAll(*program), before);
  program->store.SetCurrentTeacher(&kKim);
  EXPECT_TRUE(program->store.DeleteClass(kRed, nullptr));
}

TEST_F(School, WorkGoesOnWhileAChangeIsUnfinished) {
  Found(3);
  const std::unique_ptr<Program> program = Start();
  {
    // The row gets its new name, but neither does the store nor can the row go back.
    int rowWrites = 0;
    const WatchedCalls watched([&](const SystemCall& call) {
      if (call.kind != SystemCall::kGrow) return 0;
      if (call.path.ends_with("CLASS.dbf")) return ++rowWrites == 1 ? 0 : EIO;
      return rowWrites > 0 && call.path.ends_with("index.orb.new") ? EIO : 0;
    });
    EXPECT_FALSE(RenameRed(*program));
    EXPECT_FALSE(program->store.AddClass("Pink"));
    EXPECT_EQ(program->messages, 2);
  }
  {
    // Ann works on, under a second row of her class.
    const WatchedCalls watched([](const SystemCall& call) {
      return call.kind == SystemCall::kLook && call.path.ends_with("change.orb") ? EIO : 0;
    });
    EXPECT_TRUE(program->Record(kRed, kAnn, 13));
  }
  const Census census = ReportAll(*program);
  EXPECT_THAT(census, Contains("/Red/Ann Lee: mission 5, 11 12 13, a game"));
  EXPECT_THAT(census, Contains("/Red/Bob: mission 1, 21"));
}

TEST_F(School, ADamagedNoteIsToldOnceAndCostsNoResult) {
  Found(3);
  {
    // Cut off when the row has the new name and the store the old one.
    const std::unique_ptr<Program> program = Start();
    const WatchedCalls watched([&](const SystemCall& call) {
      if (call.path.ends_with("index.orb.new") && !fs::exists(copy_)) CopyFolder(work_, copy_);
      return 0;
    });
    ASSERT_TRUE(RenameRed(*program));
  }
  fs::resize_file(copy_ + "Classes.tpw/change.orb", 10);
  {
    Program program(3, copy_);
    ASSERT_TRUE(program.database.OpenDatabase());
    EXPECT_EQ(program.messages, 1);
  }
  {
    Program program(3, copy_);
    EXPECT_TRUE(ExportStudentData(program.database, {{kBlue, {kCy}}}));  // which mirrors
    EXPECT_TRUE(program.Record(kRed, kAnn, 13));
    EXPECT_EQ(ImportStudentData(program.database, ParseCsv("Tapwise 3 Student Data\n\n"
                                                           "Blue,Dee,,4,,Current Mission"))
                  ->imported,
              1);
    EXPECT_TRUE(RenameRed(program));  // as the message advises
    EXPECT_EQ(program.messages, 0);
  }
  EXPECT_THAT(
      ReportAfterNextStart(copy_),
      IsSupersetOf({"/Pink/Ann Lee: mission 5, 11 12 13, a game", "/Pink/Bob: mission 1, 21"}));
}

// Ann was being deleted. Whatever bit of the note is wrong, nobody else may lose anything.
TEST_F(School, NoBitOfANoteCanHarm) {
  Found(3);
  const std::string note = copy_ + "Classes.tpw/change.orb";
  {
    const std::unique_ptr<Program> program = Start();
    const WatchedCalls watched([&](const SystemCall& call) {
      const bool hasHappened = !fs::exists(work_ + "Classes.tpw/Red/Students/AnnLee");
      if (call.IsWrite() && hasHappened && !fs::exists(copy_)) CopyFolder(work_, copy_);
      return 0;
    });
    ASSERT_TRUE(program->store.DeleteStudent(kRed, kAnn, nullptr));
  }
  const std::string good = *host::LoadFile(note);
  fs::rename(copy_, root_ + "cut");
  for (size_t place = 0; place < good.size() && !HasFailure(); ++place) {
    SCOPED_TRACE(place);
    CopyFolder(root_ + "cut", copy_);
    std::string bytes = good;
    bytes[place] = static_cast<char>(bytes[place] ^ 1 << place % 8);
    host::SaveFile(note, bytes);
    Program program(3, copy_);
    ASSERT_TRUE(program.database.OpenDatabase());
    EXPECT_EQ(program.messages, 1);
    Census census;
    EXPECT_EQ(ReportClass(program, kRed, &census) + ReportClass(program, kBlue, &census), 2);
    EXPECT_THAT(census, IsSupersetOf({"/Red/Bob: mission 1, 21", "/Blue/Cy: mission 2, 31"}));
  }
}

TEST_F(School, AnImportLeavesTheResultsOfALostChange) {
  Found(3);
  const std::unique_ptr<Program> program = Start();
  ASSERT_TRUE(
      RosterFollower(program->database)
          .OnStudentRenamed({"TDefault", "Red", "Bob", ""}, {"TDefault", "Red", "Rob", ""}));
  std::ofstream(work_ + "Classes.tpw/change.orb.damaged") << "x";
  ImportStudentData(program->database, ParseCsv("Tapwise 3 Student Data\n\n"
                                                "Red,Rob,,9,,Lesson,22,90"));
  EXPECT_THAT(ReportAll(*program), Contains(testing::ContainsRegex("/Red/Rob: .* 21 22")));
}

// A store without a password file would keep the teacher's functions closed for ever.
TEST_F(School, WhoeverCannotBeFoundAnyMoreIsDeleted) {
  ASSERT_NO_FATAL_FAILURE(Found(3));
  const auto keep = [](const std::string& path) {
    return [=](const SystemCall& call) {
      return call.kind == SystemCall::kChange && call.path.find(path) != call.path.npos ? EACCES
                                                                                        : 0;
    };
  };
  {
    const std::unique_ptr<Program> program = Start();
    const WatchedCalls watched(keep("/.AnnLee/"));
    EXPECT_TRUE(program->store.DeleteStudent(kRed, kAnn, nullptr)) << "a file of hers is left";
    EXPECT_EQ(program->messages, 0);
  }
  const std::string folder = root_ + "Sch\xC3\xBCler/";
  CopyFolder(start_, folder);
  Program program(3, folder);
  const WatchedCalls watched(keep("/.AnnLee"));
  EXPECT_FALSE(program.store.DeleteStudent(kRed, kAnn, nullptr));
  EXPECT_THAT(program.said.c_str(), testing::HasSubstr("Sch\xFCler/")) << "the path isn't readable";
}

TEST_F(School, ANewStoreThatGetsNoPasswordFileIsGoneAgain) {
  Program program(3, root_);
  {
    const WatchedCalls watched([](const SystemCall& call) {
      return call.kind == SystemCall::kGrow && call.path.ends_with(".prefs.ini.new") ? ENOSPC : 0;
    });
    EXPECT_FALSE(program.store.GetClassesFolder().Exists());
  }
  EXPECT_FALSE(fs::exists(root_ + "Classes.tpw"));
  EXPECT_TRUE(program.store.GetClassesFolder().Exists());
  EXPECT_TRUE(fs::exists(root_ + "Classes.tpw/prefs.ini"));
}

// Somebody has put an old copy of Red in its place, without Ann, and kept the folder beside it.
TEST_F(School, TwinsArePartedWithTheirResultsWhereverThatIsCutOff) {
  ASSERT_NO_FATAL_FAILURE(Found(3));
  const std::string classes = start_ + "Classes.tpw/";
  fs::copy(classes + "Red", classes + "Kept", fs::copy_options::recursive);
  fs::remove_all(classes + "Red/Students/AnnLee");
  int writes = 0;
  for (int failing = -1; failing < writes && !HasFailure(); ++failing) {
    SCOPED_TRACE("from write " + std::to_string(failing) + " on");
    CopyFolder(start_, work_);
    {
      Program program(3, work_);
      int write = 0;
      const WatchedCalls watched([&](const SystemCall& call) {
        if (!call.IsWrite()) return 0;
        writes = std::max(writes, ++write);
        return failing >= 0 && write > failing ? EIO : 0;
      });
      program.database.OpenDatabase();
    }
    EXPECT_EQ(StudentsOf(ReportAfterNextStart(work_)),
              (Census{"/Re0/Ann Lee: mission 5, 11 12, a game", "/Re0/Bob: mission 1,",
                      "/Red/Bob: mission 1, 21", "/Blue/Cy: mission 2, 31"}));
  }
}

// --- Two programs

TEST_F(School, NobodyFinishesAChangeThatIsUnderWay) {
  Found(4);
  const std::unique_ptr<Program> first = Start();
  Program second(4, work_);
  ASSERT_TRUE(second.database.OpenDatabase());
  int tries = 0;
  {
    const WatchedCalls watched([&](const SystemCall& call) {
      if (!call.IsWrite() || !fs::exists(work_ + "Classes.tpw/change.orb")) return 0;
      ++tries;
      EXPECT_FALSE(SRosterTurn::FinishNotedChange(second.store));
      return 0;
    });
    ASSERT_TRUE(RenameRed(*first));
  }
  EXPECT_GT(tries, 0);

  // The second one still knows class and teacher by their old names, which others have taken.
  ASSERT_TRUE(first->store.RenameTeacher(kKim, nullptr, "Kay"));
  ASSERT_TRUE(first->store.RenameTeacher(kOak, nullptr, "Kim"));
  ASSERT_TRUE(first->store.RenameClass(kBlue, nullptr, "Red"));
  EXPECT_TRUE(second.Record(kRed, kBob, 22));
  EXPECT_TRUE(RosterRows(second.database).SyncClassRows());
  EXPECT_TRUE(RosterRows(second.database).SyncStudentRows(kRed));
  const Census census = ReportAll(*first);
  EXPECT_THAT(census, Contains("Kay/Pink/Bob: mission 1, 21 22"));
  EXPECT_THAT(census, Contains("Kay/Red/Cy: mission 2, 31"));
}

// The first one repairs the results, and at one of its writes the second one starts.
TEST_F(School, NobodyTakesAwayWhatAnotherOneRepairs) {
  Found(3);
  const std::string results = start_ + "Classes.tpw/Database/MASTERRS";
  {
    constexpr int kHead = 481, kRow = 123;
    std::fstream table(results + ".dbf", std::ios::in | std::ios::out | std::ios::binary);
    table.seekp(kHead);
    table << std::string(kRow, '\0');  // never reached the disk
  }
  fs::remove(results + ".cdx");
  int writes = 0;
  for (int start = 0; start <= writes && !HasFailure(); ++start) {
    SCOPED_TRACE("at write " + std::to_string(start));
    CopyFolder(start_, work_);
    {
      Program first(3, work_), second(3, work_);
      writes = 0;
      const WatchedCalls watched([&](const SystemCall& call) {
        if (call.IsWrite() && writes++ == start) second.database.OpenDatabase();
        return 0;
      });
      first.database.OpenDatabase();
    }
    Program(3, work_).database.OpenDatabase();
    EXPECT_THAT(
        StudentsOf(ReportAfterNextStart(work_)),
        testing::ElementsAre("/Blue/Cy: mission 2, 31", "/Red/Ann Lee: mission 5, 12, a game",
                             "/Red/Bob: mission 1, 21"));
  }
}

// --- What can't be read is not gone

TEST_F(School, OptionsAreGivenUpOnlyWhereTheyStayUnreadable) {
  Found(3);
  const struct {
    int seconds;
    bool triesAgain;
    int mission;  // 0: she doesn't get in
  } cases[] = {{1, false, 5}, {20, true, 5}, {20, false, 0}, {1'000'000, true, 1}};
  for (const auto& [seconds, triesAgain, mission] : cases) {
    SCOPED_TRACE(seconds);
    const std::unique_ptr<Program> program = Start();
    program->triesAgain = triesAgain;
    const int64_t start = clock_.Now(), back = start + int64_t{1000} * seconds;
    STeacherOptionsDob options;
    const auto access = [&] {
      return AccessTeacherOptionsFile(program->store, &kRed, &kAnn, options);
    };
    {
      const WatchedCalls watched([&](const SystemCall& call) {
        const bool isHers = call.path.ends_with("AnnLee/options.orb");
        return call.kind == SystemCall::kRead && isHers && clock_.Now() < back ? EIO : 0;
      });
      EXPECT_EQ(access(), mission > 0);
    }
    EXPECT_LT(clock_.Now() - start, 60'000);
    EXPECT_TRUE(access());
    EXPECT_EQ(options.gameOptions.currentMissionNumber, mission > 0 ? mission : 5);
  }
}

TEST_F(School, AReadThatFailsDeletesNothingAndExportsNothingWrong) {
  Found(3);
  const Census before = ReportAfterNextStart(start_);
  fs::remove(start_ + "Classes.tpw/Red/Students/index.orb");  // so the folders have to tell
  int reads = 0;
  const auto exportRed = [&](int failing) {
    const std::unique_ptr<Program> program = Start();
    reads = 0;
    const WatchedCalls watched(
        [&](const SystemCall& call) { return !call.IsWrite() && reads++ == failing ? EIO : 0; });
    const auto lines = ExportStudentData(program->database, {{kRed, {kAnn, kBob}}});
    return lines ? FormatCsv(*lines) : "";
  };
  const std::string whole = exportRed(-1);
  ASSERT_THAT(whole, testing::HasSubstr("Lesson,21"));
  for (int failing = 0, count = reads; failing < count && !HasFailure(); ++failing) {
    SCOPED_TRACE("read " + std::to_string(failing));
    EXPECT_THAT(exportRed(failing), testing::AnyOf(whole, ""));
    EXPECT_EQ(ReportAfterNextStart(work_), before);
  }
}

// For ten seconds nothing can be read while a teacher presses "Optimize Database".
TEST_F(School, OptimizingKeepsEveryResultWhateverCannotBeReadMeanwhile) {
  Found(3);
  const Census before = ReportAfterNextStart(start_);
  struct Yes : SDatabaseHost {
    bool Ask(SDatabaseQuestion question, const SString&) override {
      return question == SDatabaseQuestion::kOptimize ||
             question == SDatabaseQuestion::kRetryReopen;
    }
  } host;
  int reads = 0;
  for (int first = 0; first <= reads && !HasFailure(); ++first) {
    SCOPED_TRACE("from read " + std::to_string(first) + " on");
    CopyFolder(start_, work_);
    {
      Program program(3, work_);
      SProgressDatabase database(program.store, host);
      ASSERT_TRUE(database.OpenDatabase());
      reads = 0;
      int64_t back = INT64_MAX;
      const WatchedCalls watched([&](const SystemCall& call) {
        if (call.kind != SystemCall::kRead || call.path.find(".dbf") == call.path.npos) return 0;
        if (reads++ == first) back = clock_.Now() + 10'000;
        return reads > first && clock_.Now() < back ? EIO : 0;
      });
      database.OptimizeDatabase();
    }
    EXPECT_EQ(StudentsOf(ReportAfterNextStart(work_)), StudentsOf(before));
  }
}

TEST_F(School, AFolderThatCannotBeEnteredIsNotEmpty) {
  Found(3);
  const Census before = ReportAfterNextStart(start_);
  {
    const std::unique_ptr<Program> program = Start();
    const WatchedCalls watched([](const SystemCall& call) {
      const bool isInside = call.path.find("Red/Students/") != call.path.npos;
      return isInside && !call.path.ends_with("Students/") ? EACCES : 0;
    });
    EXPECT_FALSE(RosterRows(program->database).SyncStudentRows(kRed));
    EXPECT_FALSE(SFileSpec(work_ + "Classes.tpw/Red").CopyTo(SFileSpec(root_)));
    EXPECT_FALSE(program->store.DeleteClass(kRed, nullptr));
    EXPECT_EQ(program->messages, 1);
  }
  {
    // Nor is a file whose bytes can't be read.
    const WatchedCalls watched([](const SystemCall& call) {
      return call.kind == SystemCall::kRead && call.path.ends_with("autogame.tpw") ? EIO : 0;
    });
    EXPECT_FALSE(SFileSpec(work_ + "Classes.tpw/Red").CopyTo(SFileSpec(root_)));
  }
  EXPECT_EQ(ReportAfterNextStart(work_), before);
}

}  // namespace
}  // namespace cut_off
