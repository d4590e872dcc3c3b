#include "data/database/roster_rows.h"

#include "maker/people/people_index.h"
#include "tests/data/database/database_fixture.h"

namespace {

// Two classes; Ann and Bob of the first have two lessons each.
class RosterRowsTest : public DatabaseTest {
 protected:
  void SetUp() override {
    for (const SLoginNameObj& student : {ann_, bob_}) {
      for (int i = 0; i < 2; ++i) ASSERT_TRUE(Record(class_, student, kLesson, 1, 20));
    }
  }
  // How many lessons the report of that student shows after the lists were mirrored.
  int Lessons(const SLoginNameObj& classLogin, const SLoginNameObj& student) {
    if (!reports_.SelectClassInDatabase(classLogin, true)) return -1;
    const SReportClass found = reports_.SelectStudentsInDatabase(classLogin, true);
    if (!found) return -1;
    return static_cast<int>(reports_.QueryLessonResults({found, student}).size());
  }

  const SLoginNameObj class_ = Class("3a");
  const SLoginNameObj other_ = Class("3b");
  const SLoginNameObj ann_ = Student(class_, "Ann", "Lee");
  const SLoginNameObj bob_ = Student(class_, "Bob", "");
};

TEST_F(RosterRowsTest, WhoLeavesTakesHisResultsAlong) {
  EXPECT_EQ(Lessons(class_, ann_), 2);
  SLoginNameObj bob = bob_;
  ASSERT_TRUE(store_.DeleteStudent(class_, bob, nullptr));
  EXPECT_EQ(Lessons(class_, ann_), 2);
  EXPECT_EQ(Count(database_.GetResults()), 2);
  EXPECT_EQ(Count(database_.GetErrors()), 2);
  EXPECT_EQ(Count(database_.GetStudents()), 1);

  ASSERT_TRUE(store_.DeleteClass(class_, nullptr));
  EXPECT_EQ(Count(database_.GetResults()), 0);
}

TEST_F(RosterRowsTest, ChangesOfTheRosterKeepTheResults) {
  SLoginNameObj ann = ann_;
  ASSERT_TRUE(store_.RenameStudent(class_, ann, nullptr, "Anna", "Lee"));
  ann.firstName = "Anna";
  EXPECT_EQ(Lessons(class_, ann), 2);
  SLoginNameObj renamed = class_;
  ASSERT_TRUE(store_.RenameClass(class_, nullptr, "3A"));  // only the case
  ASSERT_TRUE(store_.RenameClass(class_, nullptr, "4a"));
  renamed.firstName = "4a";
  EXPECT_EQ(Lessons(renamed, ann), 2);
  ASSERT_TRUE(store_.MoveStudentToClass(renamed, other_, ann, nullptr));
  EXPECT_EQ(Lessons(other_, ann), 2);
  EXPECT_EQ(Lessons(renamed, bob_), 2);
  EXPECT_EQ(Count(database_.GetStudents()), 2);
}

TEST_F(RosterRowsTest, NewcomersDoNotMeetOldRows) {
  const SLoginNameObj former = Student(other_, "Ann", "Lee");
  ASSERT_TRUE(Record(other_, former, kLesson, 1, 99));
  ASSERT_TRUE(store_.DeleteStudent(other_, former, nullptr));
  ASSERT_TRUE(store_.MoveStudentToClass(class_, other_, ann_, nullptr));
  EXPECT_EQ(Lessons(other_, ann_), 2);

  ASSERT_TRUE(store_.DeleteClass(other_, nullptr));
  ASSERT_TRUE(store_.RenameClass(class_, nullptr, "3b"));
  EXPECT_EQ(Lessons({"3b", "", class_.folderName}, bob_), 2);
  EXPECT_EQ(Count(database_.GetClasses()), 2);  // with "Default"
}

// A technician takes folders away, and puts them back or not. Nobody has asked to delete results.
TEST_F(RosterRowsTest, ResultsWaitForThoseWhoAreNotThere) {
  namespace fs = std::filesystem;
  const std::string classes = folder_ + "Classes.tpw/", away = folder_ + "away";
  const std::string ann = classes + "3a/Students/AnnLee";
  const auto countReported = [&](const SLoginNameObj& classLogin) {
    Lessons(classLogin, bob_);  // mirrors
    return reports_.QueryLessonResults({reports_.SelectClassInDatabase(classLogin, false)}).size();
  };
  EXPECT_EQ(countReported(class_), 4u);
  fs::rename(ann, away);
  EXPECT_EQ(countReported(class_), 2u);
  fs::rename(away, ann);
  EXPECT_EQ(countReported(class_), 4u);
  fs::rename(classes + "3a", away);
  EXPECT_EQ(countReported(other_), 0u);
  fs::rename(away, classes + "3a");
  EXPECT_EQ(countReported(class_), 4u);

  // Another one doesn't get her name after all, since the disk is full.
  fs::rename(ann, away);
  fs::create_directory(classes + ".room.orb.new");
  EXPECT_FALSE(store_.RenameStudent(class_, bob_, nullptr, "Ann", "Lee"));
  fs::remove(classes + ".room.orb.new");
  fs::rename(away, ann);
  EXPECT_EQ(countReported(class_), 4u);

  // Another one gets her name. She comes back under the one that the list then gives her.
  fs::rename(ann, away);
  ASSERT_TRUE(store_.RenameStudent(class_, bob_, nullptr, "Ann", "Lee"));
  ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 20));
  EXPECT_EQ(Lessons(class_, ann_), 3);
  fs::rename(away, ann);
  EXPECT_EQ(Lessons(class_, {"Ann", "Le0", "AnnLee"}), 2);
  EXPECT_EQ(countReported(class_), 5u);

  // Whoever is newly made in her place takes them up, and deleting is for good.
  fs::remove_all(ann);
  const SLoginNameObj again = Student(class_, "Ann", "Le0");
  EXPECT_EQ(Lessons(class_, again), 2);
  fs::remove_all(ann);
  ASSERT_TRUE(store_.DeleteStudent(class_, again, nullptr));
  EXPECT_EQ(Lessons(class_, Student(class_, "Ann", "Le0")), 0);
  EXPECT_EQ(Count(database_.GetResults()), 3);
}

// While a class isn't there the teacher misses it, adds it anew, or gives its name to another one
// by a slip, and takes that back.
TEST_F(RosterRowsTest, ResultsOutliveSlipsWithTheName) {
  namespace fs = std::filesystem;
  const std::string folder = folder_ + "Classes.tpw/3a", away = folder_ + "away";
  EXPECT_EQ(Lessons(class_, ann_), 2);
  fs::rename(folder, away);
  const SLoginNameObj again = Class("3a");
  EXPECT_EQ(Lessons(again, ann_), 2) << "rows of hers, though she isn't listed";
  ASSERT_TRUE(store_.DeleteClass(again, nullptr));
  ASSERT_TRUE(store_.RenameClass(other_, nullptr, "3a"));
  ASSERT_TRUE(store_.RenameClass({"3a", "", other_.folderName}, nullptr, "3b"));
  fs::rename(away, folder);
  EXPECT_EQ(Lessons(class_, ann_), 2);

  fs::rename(folder + "/Students/AnnLee", away);
  ASSERT_TRUE(store_.RenameStudent(class_, bob_, nullptr, "Ann", "Lee"));
  ASSERT_TRUE(store_.RenameStudent(class_, {"Ann", "Lee", "Bob"}, nullptr, "Bob", ""));
  fs::rename(away, folder + "/Students/AnnLee");
  EXPECT_EQ(Lessons(class_, ann_), 2);
  EXPECT_EQ(Lessons(class_, bob_), 2);

  // It comes back beside the new one, and gets another name.
  fs::rename(folder, away);
  Class("3a");
  fs::rename(away, folder_ + "Classes.tpw/Back");
  EXPECT_EQ(Lessons({"30", "", "Back"}, ann_), 2);
}

// The list says "3c" where the folder, and the results, say "3a": the teacher sees it and corrects
// it.
TEST_F(RosterRowsTest, ADamagedNameCanBeCorrected) {
  const SFileSpec classes = store_.GetClassesFolder();
  ASSERT_TRUE(AddIndexEntry(classes, {"3c", "", class_.folderName}));
  const SLoginNameObj damaged{"3c", "", class_.folderName};
  roster_.SyncClassRows();
  EXPECT_EQ(Lessons(damaged, ann_), 0);
  ASSERT_TRUE(store_.RenameClass(damaged, nullptr, "3a"));
  EXPECT_EQ(Lessons(class_, ann_), 2);
}

TEST_F(RosterRowsTest, AListThatCannotBeReadDeletesNothing) {
  ASSERT_TRUE(reports_.SelectClassInDatabase(class_, true));
  SSharedFileLock lock(store_);
  host::File index;
  ASSERT_EQ(index.Open(folder_ + "Classes.tpw/index.orb", host::File::Mode::kWrite),
            host::FileError::kNone);
  reports_.SelectClassInDatabase(class_, true);
  index.Close();
  EXPECT_EQ(Count(database_.GetClasses()), 3);
  EXPECT_EQ(Count(database_.GetResults()), 4);
}

// Somebody moves the classes folder while the program runs, and then puts a backup in its place.
TEST_F(RosterRowsTest, TablesThatWereMovedAwayKeepTheirResults) {
  namespace fs = std::filesystem;
  const std::string here = folder_ + "Classes.tpw", away = folder_ + "Away";
  ASSERT_TRUE(database_.FlushToDisk());
  fs::copy(here, folder_ + "Backup", fs::copy_options::recursive);
  const SReportClass reported = reports_.SelectStudentsInDatabase(class_, true);
  ASSERT_EQ(reports_.QueryMaintenanceResults(reported, {}, true).size(), 4u);

  fs::rename(here, away);
  EXPECT_FALSE(reports_.DeleteResults(reported, {}));
  EXPECT_TRUE(reports_.SelectClassInDatabase(MakeDefaultClassLogin(), true));
  EXPECT_EQ(Count(database_.GetResults()), 0);

  fs::remove_all(here);
  fs::rename(folder_ + "Backup", here);
  EXPECT_TRUE(Record(class_, ann_, kLesson, 1, 20));
  EXPECT_EQ(Lessons(class_, ann_), 3);

  fs::remove_all(here);
  fs::rename(away, here);
  EXPECT_EQ(Lessons(class_, ann_), 2);
  EXPECT_EQ(Lessons(class_, bob_), 2);
  EXPECT_TRUE(host_.questions.empty());
}

TEST_F(RosterRowsTest, ReportsListANewClassByName) {
  const SLoginNameObj zoe = Student(other_, "Zoe", "Ash");
  const SLoginNameObj ann = Student(other_, "ann", "Zorn");
  EXPECT_EQ(Lessons(class_, ann_), 2);  // makes rows for all classes
  EXPECT_EQ(Lessons(other_, zoe), 0);
  for (const SLoginNameObj& student : {zoe, ann}) {
    ASSERT_TRUE(Record(other_, student, kLesson, 1, 20));
  }
  const SReportClass found = reports_.SelectClassInDatabase(other_, false);
  const SReportRows rows = reports_.QueryLessonResults({found});
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_STREQ(rows[0].firstName, "ann");
}

TEST_F(RosterRowsTest, OneNameHasOneRowHoweverItIsDivided) {
  RosterRows rows(database_);
  const uint32_t classId = rows.FindClass(store_.GetPlace(&class_)).value();
  const uint32_t mary = rows.FindOrAddStudent(classId, "Lee", "Mary Ann");
  EXPECT_NE(mary, 0u);
  EXPECT_EQ(rows.FindStudent(classId, "ANN LEE", " Mary"), mary);
  EXPECT_EQ(rows.FindStudent(classId, "", "Mary Ann Lee "), mary);
  EXPECT_EQ(rows.FindStudent(classId, "Lee", "Mary"), 0u);
}

TEST_F(RosterRowsTest, LongNamesStayApartFromOthers) {
  const std::string first(50, 'x');
  const SLoginNameObj one = Student(class_, first.c_str(), "One");
  const SLoginNameObj two = Student(class_, first.c_str(), "Two");
  ASSERT_TRUE(Record(class_, one, kLesson, 1, 20));
  ASSERT_TRUE(Record(class_, two, kLesson, 1, 20));
  EXPECT_EQ(Lessons(class_, one), 1);
  EXPECT_EQ(Lessons(class_, two), 1);
}

// She comes back while he has her name, as far as names count, and is listed before him.
TEST_F(RosterRowsTest, WhoComesBackDoesNotGetTheResultsOfHerNamesake) {
  namespace fs = std::filesystem;
  const std::string ann = folder_ + "Classes.tpw/3a/Students/AnnLee", away = folder_ + "away";
  const SString name('x', kNameWidth);
  ASSERT_TRUE(Record(class_, bob_, kLesson, 1, 20));
  ASSERT_TRUE(store_.RenameStudent(class_, ann_, nullptr, name + "a", ""));
  fs::rename(ann, away);
  ASSERT_TRUE(store_.RenameStudent(class_, bob_, nullptr, name + "b", ""));
  fs::rename(away, ann);
  SLoginList students;
  ASSERT_TRUE(store_.ReadStudentList(&students, class_));
  EXPECT_EQ(Lessons(class_, *FindByFolder(students, "AnnLee")), 2);
  EXPECT_EQ(Lessons(class_, *FindByFolder(students, "Bob")), 3);
}

}  // namespace
