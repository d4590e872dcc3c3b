#include "data/database/progress_database.h"

#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <random>

#include "framework/foundation/pref_file.h"
#include "tests/data/database/database_fixture.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ProgressDatabaseTest : public DatabaseTest {
 protected:
  const SLoginNameObj class_ = Class("3a");
  const SLoginNameObj ann_ = Student(class_, "Ann", "Lee");
};

TEST_F(ProgressDatabaseTest, IsThereWhenItIsNeeded) {
  EXPECT_TRUE(database_.OpenDatabase());
  EXPECT_TRUE(host_.questions.empty());
  EXPECT_EQ(host_.busy, 0);
  EXPECT_FALSE(std::filesystem::exists(DatabaseFile("db.ini")));
  ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 20));

  // Recording opens it by itself.
  database_.CloseDatabase();
  ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 21));
  EXPECT_EQ(Count(database_.GetResults()), 2);

  // Lost tags come back.
  database_.CloseDatabase();
  for (const char* name : {"MASTERRS.cdx", "STUDENT.cdx"}) {
    ASSERT_TRUE(std::filesystem::remove(DatabaseFile(name)));
  }
  ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 22));
  EXPECT_EQ(Count(database_.GetResults()), 3);
  EXPECT_EQ(Count(database_.GetStudents()), 1);
}

TEST_F(ProgressDatabaseTest, AnotherProgramKeepsItsResults) {
  ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 20));
  TestDatabaseHost host;
  SProgressDatabase other(store_, host);
  EXPECT_FALSE(other.OpenDatabase());
  EXPECT_THAT(host.questions, ElementsAre(SDatabaseQuestion::kRetryStart));
  EXPECT_THAT(host.lastQuestion, testing::HasSubstr(DatabaseFile("\nAnother program")));

  // Trying again works as soon as the database is free.
  host.answers = {true};
  host.onQuestion = [this] { database_.CloseDatabase(); };
  EXPECT_TRUE(other.OpenDatabase());
  EXPECT_EQ(other.GetResults().Open() ? other.GetResults().RecordCount() : 0, 1);
}

TEST_F(ProgressDatabaseTest, AnInterruptedCreationIsFinished) {
  ASSERT_TRUE(database_.OpenDatabase());
  database_.CloseDatabase();
  for (const char* name : {"MASTERRS", "ERROR"}) {
    for (const char* extension : {".dbf", ".cdx", ".fpt"}) {
      std::filesystem::remove(DatabaseFile((std::string(name) + extension).c_str()));
    }
  }
  EXPECT_TRUE(Record(class_, ann_, kLesson, 1, 20));

  // The table of teachers never has rows here.
  database_.CloseDatabase();
  std::filesystem::remove(DatabaseFile("TEACHER.dbf"));
  EXPECT_EQ(Count(database_.GetResults()), 1);
}

// Nobody is kept from working, the teacher is told, and what is left can still be looked at.
TEST_F(ProgressDatabaseTest, ADamagedTableIsSetAside) {
  struct : SStoreDialogs {
    void Announce(const SString& text) override { texts.push_back(text.c_str()); }
    std::vector<std::string> texts;
  } dialogs;
  SUserStore store({}, &dialogs);
  store.SetDataFolder(folder_);
  const struct {
    const char* file;
    void (*damage)(const std::string& path);
    int results;  // that are left after one more
  } cases[] = {
      {"ERROR.dbf",
       [](const std::string& path) {
         std::filesystem::remove_all(std::filesystem::path(path).parent_path());
       },
       1},
      {"TEACHER.dbf", [](const std::string& path) { std::filesystem::remove(path); }, 2},
      {"ERROR.fpt", [](const std::string& path) { std::filesystem::resize_file(path, 0); }, 3},
      {"STUDENT.dbf", [](const std::string& path) { host::SaveFile(path, "x"); }, 4},
      {"MASTERRS.dbf", [](const std::string& path) { std::filesystem::resize_file(path, 99); }, 1},
      {"CLASS.dbf",
       [](const std::string& path) {
         std::filesystem::remove(path);
         std::filesystem::create_directories(path + "/in the way");
       },
       2},
  };
  ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 20));
  for (const auto& [file, damage, results] : cases) {
    SCOPED_TRACE(file);
    database_.CloseDatabase();
    damage(DatabaseFile(file));
    SProgressDatabase database(store, host_);
    ASSERT_TRUE(database.OpenDatabase());
    EXPECT_THAT(dialogs.texts, ElementsAre(testing::HasSubstr(std::string(file, 5))));
    dialogs.texts.clear();
    database.CloseDatabase();
    EXPECT_TRUE(Record(class_, ann_, kLesson, 1, 20));
    EXPECT_EQ(Count(database_.GetResults()), results);
  }
  EXPECT_TRUE(std::filesystem::exists(DatabaseFile("STUDENT.dbf.damaged")));
  EXPECT_TRUE(host_.questions.empty());
}

// The disk may be too full for the new one.
TEST_F(ProgressDatabaseTest, ADamagedTableStaysUntilTheNewOneIsWhole) {
  for (int i = 0; i < 5; ++i) ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 20));
  database_.CloseDatabase();
  const std::string path = DatabaseFile("MASTERRS.dbf"), draft = DatabaseFile("MASTERRS_new.dbf");
  const std::string bytes = host::LoadFile(path).value();
  const auto readNumber = [&](size_t at) {
    return static_cast<uint8_t>(bytes[at]) + 256 * static_cast<uint8_t>(bytes[at + 1]);
  };
  const int head = readNumber(8), row = readNumber(10);
  std::filesystem::resize_file(path, head + 2 * row);
  std::filesystem::create_directories(draft + "/in the way");
  EXPECT_FALSE(database_.OpenDatabase());
  EXPECT_TRUE(std::filesystem::exists(path));
  std::filesystem::remove_all(draft);
  EXPECT_EQ(Count(database_.GetResults()), 2);
}

// One digit has changed on a bad disk, so that Cid has Bob's number. Nobody can tell any more whose
// results those are, and they must not go with Cid.
TEST_F(ProgressDatabaseTest, ANumberStandsForOneStudentOnly) {
  const SLoginNameObj bob = Student(class_, "Bob", ""), cid = Student(class_, "Cid", "");
  for (const SLoginNameObj& student : {ann_, bob, cid}) {
    ASSERT_TRUE(Record(class_, student, kLesson, 1, 20));
  }
  database_.CloseDatabase();
  const std::string path = DatabaseFile("STUDENT.dbf");
  const auto time = std::filesystem::last_write_time(path);
  std::string rows = *host::LoadFile(path);
  rows[rows.rfind(" 3", rows.find("Cid")) + 1] = '2';
  host::SaveFile(path, rows);
  std::filesystem::last_write_time(path, time);

  ASSERT_TRUE(store_.DeleteStudent(class_, cid, nullptr));
  EXPECT_EQ(Count(database_.GetResults()), 3);
  EXPECT_TRUE(std::filesystem::exists(path + ".damaged"));
  ASSERT_TRUE(Record(class_, bob, kLesson, 2, 30));
  const SReportClass found = reports_.SelectStudentsInDatabase(class_, true);
  for (const SLoginNameObj& student : {ann_, bob}) {
    EXPECT_EQ(reports_.QueryLessonResults({found, student}).size(), 1u);
  }
}

// One letter has changed on a bad disk, so that a second class, or child, has the same name.
TEST_F(ProgressDatabaseTest, ANameStandsForOneOnly) {
  const struct {
    const char* file;
    const char* name;
    char letter;
    size_t resultsOfAnn;
  } cases[] = {{"STUDENT.dbf", "Ben ", 'B', 1}, {"CLASS.dbf", "3b ", 'a', 0}};
  const SLoginNameObj other = Class("3b"), ben = Student(class_, "Ben", "Lee"),
                      len = Student(class_, "Len", "Lee"), herAnn = Student(other, "Ann", "Lee");
  for (const auto& [file, name, letter, resultsOfAnn] : cases) {
    SCOPED_TRACE(file);
    std::filesystem::remove_all(DatabaseFile(""));
    ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 20) && Record(class_, ben, kLesson, 1, 30) &&
                Record(class_, len, kLesson, 1, 40) && Record(other, herAnn, kLesson, 1, 50));
    database_.CloseDatabase();
    std::string rows = *host::LoadFile(DatabaseFile(file));
    const size_t place = rows.find(name);
    ASSERT_NE(place, rows.npos);
    letter == 'B' ? rows[rows.find("Len ")] = 'B' : rows[place + 1] = letter;
    host::SaveFile(DatabaseFile(file), rows);

    ASSERT_TRUE(database_.OpenDatabase());
    EXPECT_TRUE(std::filesystem::exists(DatabaseFile(file) + ".damaged"));
    const SReportClass found = reports_.SelectStudentsInDatabase(class_, true);
    EXPECT_EQ(reports_.QueryLessonResults({found, ann_}).size(), resultsOfAnn);
    EXPECT_EQ(reports_.QueryLessonResults({found, ben}).size(), 0u);
    EXPECT_EQ(Count(database_.GetResults()), 4);
  }
}

// A bad disk gives zeros for a block of the results. The work goes on without them, but whoever
// opens the database next sets the table aside.
TEST_F(ProgressDatabaseTest, RowsThatAreLostInTheMiddleAreNoticed) {
  for (int i = 0; i < 40; ++i) ASSERT_TRUE(Record(class_, ann_, kLesson, 1, i));
  database_.CloseDatabase();
  const std::string path = DatabaseFile("MASTERRS.dbf");
  const auto time = std::filesystem::last_write_time(path);
  std::string rows = *host::LoadFile(path);
  rows.replace(1024, 512, 512, '\0');
  host::SaveFile(path, rows);
  std::filesystem::last_write_time(path, time);

  const SReportClass found = reports_.SelectStudentsInDatabase(class_, true);
  const size_t left = reports_.QueryLessonResults({found, ann_}).size();
  EXPECT_GT(left, 33u);
  EXPECT_LT(left, 37u);
  EXPECT_FALSE(std::filesystem::exists(path + ".damaged"));
  ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 50));
  EXPECT_TRUE(std::filesystem::exists(path + ".damaged"));
  EXPECT_EQ(Count(database_.GetResults()), static_cast<int>(left) + 1);
}

// On some mounts computers don't see each other's locks.
TEST_F(ProgressDatabaseTest, NoResultIsWrittenOverThatOfAnotherComputer) {
  ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 20));
  for (int i = 1; i <= 3; ++i) {
    std::fstream table(DatabaseFile("MASTERRS.dbf"));
    std::string row(123, 0);
    table.seekg(-std::ssize(row) - 1, std::ios::end);
    table.read(row.data(), std::ssize(row));
    table.seekp(-1, std::ios::end);
    table << row << '\x1A' << std::flush;
    ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 20 + i));
    EXPECT_EQ(Count(database_.GetResults()), 1 + 2 * i);
  }
  database_.CloseDatabase();
  EXPECT_EQ(Count(database_.GetResults()), 7);
}

// Whoever comes next must not inherit what refers to a row that was lost.
TEST_F(ProgressDatabaseTest, NoNumberIsGivenOutThatARowMentions) {
  const SLoginNameObj bob = Student(class_, "Bob", "");
  ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 20) && Record(class_, bob, kLesson, 1, 30));
  for (STableQuery* lost : std::initializer_list<STableQuery*>{
           &database_.GetStudents(), &database_.GetErrors(), &database_.GetClasses()}) {
    const SOpenQuery open(*lost, SOpenQuery::kLocked);
    ASSERT_TRUE(lost->SetTag("IDTag") && lost->Bottom() && lost->SetDeleted(true));
  }
  ASSERT_TRUE(Record(class_, Student(class_, "Zoe", ""), kLesson, 1, 40));
  const SDBMasterResDob& added = database_.GetResults().row;
  EXPECT_EQ(added.classId, 2u);
  EXPECT_EQ(added.studentId, 3u);
  EXPECT_EQ(added.errorId, 3u);
}

TEST_F(ProgressDatabaseTest, TellsWhyItCannotBeOpened) {
  ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 20));
  database_.CloseDatabase();
  const auto expectReason = [&](const char* reason) {
    EXPECT_FALSE(database_.OpenDatabase());
    EXPECT_THAT(host_.lastQuestion, testing::HasSubstr(reason));
  };
  host::SetReadOnly(DatabaseFile("CLASS.dbf"), true);
  expectReason("may not change the file CLASS.dbf");
}

TEST_F(ProgressDatabaseTest, OptimisingKeepsWhatCounts) {
  for (int i = 0; i < 20; ++i) ASSERT_TRUE(Record(class_, ann_, kLesson, 1, i));
  std::vector<uint32_t> rows(15);
  std::iota(rows.begin(), rows.end(), 1);
  ASSERT_TRUE(database_.DeleteResults(rows));
  host_.answers = {true};
  database_.OptimizeDatabase();
  EXPECT_THAT(host_.announced, IsEmpty());
  EXPECT_EQ(Count(database_.GetResults()), 5);
  EXPECT_EQ(Count(database_.GetErrors()), 5);
  const SOpenQuery results(database_.GetResults(), SOpenQuery::kRead);
  EXPECT_EQ(database_.GetResults().RecordCount(), 5);
  ASSERT_TRUE(database_.GetResults().Top());
  EXPECT_EQ(database_.GetResults().row.scoreWpm, 15);
  EXPECT_EQ(database_.GetResults().row.errorId, 16u);
}

// The network edition: several computers at the same tables, and teachers with classes of their
// own.
class SharedDatabaseTest : public DatabaseTest {
 protected:
  SharedDatabaseTest() : DatabaseTest(4) {}
};

TEST_F(SharedDatabaseTest, IsUsedBySeveral) {
  const SLoginNameObj classLogin = Class("3a");
  const SLoginNameObj ann = Student(classLogin, "Ann", "Lee");
  ASSERT_TRUE(Record(classLogin, ann, kLesson, 1, 20));
  TestDatabaseHost host;
  SProgressDatabase other(store_, host);
  ASSERT_TRUE(other.OpenDatabase());
  SActivityResult result;
  ASSERT_TRUE(ResultRecorder(other).RecordActivityResult(classLogin, ann, result));
  EXPECT_EQ(Count(database_.GetResults()), 2);
  EXPECT_EQ(Count(database_.GetStudents()), 1);
  EXPECT_EQ(Count(*database_.GetTeachers()), 1);

  // Packing needs the tables alone.
  host_.answers = {true};
  database_.OptimizeDatabase();
  EXPECT_EQ(host_.announced.size(), 1u);
  EXPECT_EQ(Count(database_.GetResults()), 2);
  other.CloseDatabase();
  host_.answers = {true};
  database_.OptimizeDatabase();
  EXPECT_EQ(host_.announced.size(), 1u);
  SString packDate;
  EXPECT_TRUE(SPrefFile(SFileSpec(SString(DatabaseFile("db.ini"))))
                  .GetValue("GENERAL", "PackDate", &packDate));
  EXPECT_FALSE(packDate.IsEmpty());
}

// Another computer adds a child, and his first result, while this one waits for the table.
TEST_F(SharedDatabaseTest, MirroringKeepsWhoCameInBetween) {
  const SLoginNameObj classLogin = Class("3a");
  ASSERT_TRUE(Record(classLogin, Student(classLogin, "Ann", "Lee"), kLesson, 1, 20));
  TestDatabaseHost host;
  SProgressDatabase other(store_, host);
  ASSERT_TRUE(other.OpenDatabase());
  auto theirs = std::make_unique<SOpenQuery>(other.GetStudents(), SOpenQuery::kLocked);
  host_.onIdle = [&] {
    if (!theirs) return;
    const SLoginNameObj bob = Student(classLogin, "Bob", "");
    EXPECT_TRUE(ResultRecorder(other).RecordActivityResult(classLogin, bob, {}));
    theirs.reset();
  };
  ASSERT_TRUE(reports_.SelectStudentsInDatabase(classLogin, true));
  EXPECT_FALSE(theirs);
  EXPECT_EQ(Count(database_.GetStudents()), 2);
  EXPECT_EQ(Count(database_.GetResults()), 2);
}

// A program records lessons and reports each one that is safe; it is killed at some moment.
TEST_F(ProgressDatabaseTest, WhatWasRecordedSurvivesTheProgram) {
  host::SetClock(nullptr);
  std::mt19937 random(3);
  int expected = 0;
  for (int round = 0; round < 150; ++round) {
    SCOPED_TRACE(round);
    if (round % 10 == 0) {  // starting afresh keeps the looking through short
      std::filesystem::remove_all(DatabaseFile(""));
      expected = 0;
    }
    int reports[2];
    ASSERT_EQ(pipe(reports), 0);
    const pid_t child = fork();
    if (child == 0) {
      while (Record(class_, ann_, kLesson, 1, 20)) {
        if (write(reports[1], "x", 1) != 1) break;
      }
      _exit(1);
    }
    close(reports[1]);
    char buffer[4096];
    int reported = static_cast<int>(read(reports[0], buffer, 1));
    usleep(random() % 2000);
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    while (true) {
      const ssize_t more = read(reports[0], buffer, sizeof buffer);
      if (more <= 0) break;
      reported += static_cast<int>(more);
    }
    close(reports[0]);
    ASSERT_GT(reported, 0);

    ASSERT_TRUE(database_.OpenDatabase());
    const int results = Count(database_.GetResults());
    ASSERT_GE(results, expected + reported);
    ASSERT_LE(results, expected + reported + 1);
    ASSERT_EQ(Count(database_.GetStudents()), 1);
    expected = results;
    // Every result has its errors.
    if (round % 10 == 9) {
      const SOpenQuery open(database_.GetResults(), SOpenQuery::kRead);
      ASSERT_TRUE(database_.GetResults().ForEachRow([this](const SDBMasterResDob& row) {
        return reports_.FindErrorStatistics(row.errorId).has_value();
      }));
    }
    database_.CloseDatabase();
  }
  EXPECT_TRUE(host_.questions.empty());
}

}  // namespace
