#include "app/reports/exchange/student_data.h"

#include "data/database/texts.h"
#include "data/objects/game_dob.h"
#include "host/base/files.h"
#include "maker/people/options_files.h"
#include "tests/data/database/database_fixture.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// Where the students come to. They come from the computer of the fixture.
struct OtherComputer {
  explicit OtherComputer(const SStoreSettings& settings = {})
      : folder(MakeTestFolder()), store(settings, &messages) {
    store.SetDataFolder(folder);
  }
  ~OtherComputer() { std::filesystem::remove_all(folder); }

  struct Messages : SStoreDialogs {
    void Announce(const SString& text) override { texts.push_back(std::string(text.view())); }
    std::vector<std::string> texts;
  } messages;
  const std::string folder;
  TestDatabaseHost host;
  SUserStore store;
  SProgressDatabase database{store, host};
};

class StudentDataTest : public DatabaseTest {
 protected:
  std::string Export() {
    SLoginList classes;
    EXPECT_TRUE(store_.ReadClassList(&classes));
    std::vector<SClassMembers> members;
    for (const SLoginNameObj& login : classes) {
      EXPECT_TRUE(
          store_.ReadStudentList(&members.emplace_back(SClassMembers{login, {}}).students, login));
    }
    return FormatCsv(ExportStudentData(database_, members).value());
  }

  static std::pair<int, int> Import(SProgressDatabase& database, const std::string& file) {
    const auto count = ImportStudentData(database, ParseCsv(file));
    return count ? std::pair(count->imported, count->total) : std::pair(-1, -1);
  }

  static void Append(const SReportRows& rows, std::string* text) {
    for (const SixStringRecord& r : rows) {
      *text += FormatCsv({{r.className, r.firstName, r.lastName, r.date}});
      for (const int value :
           {r.mission, r.activity, r.score, r.accuracy, r.averageAccuracy, r.averageSpeed,
            r.finalAccuracy, r.finalSpeed, r.lessonAccuracy, r.lessonSpeed, r.zivAdavevi,
            r.zidoviduziDadeva, r.rodururu, r.dareZovezAccuracy, r.dareZovezSpeed,
            r.radeduvezOrididu, r.journal}) {
        *text += std::to_string(value) + " ";
      }
      *text += "\r\n";
    }
  }

  // What all reports say, and where the students stand.
  static std::string Report(SProgressDatabase& database) {
    std::string text;
    ProgressReports reports(database, SFileSpec());
    SLoginList classes, students;
    EXPECT_TRUE(database.GetStore().ReadClassList(&classes));
    for (const SLoginNameObj& login : classes) {
      reports.SelectClassInDatabase(login, true);
      const SReportClass found = reports.SelectStudentsInDatabase(login, true);
      Append(reports.QueryMissionClassResults(found), &text);
      Append(reports.QueryLessonResults({found}), &text);
      Append(reports.QueryActivityResults({found}, {}, SActivityReport::kAll), &text);
      Append(reports.QueryCurrentStudentResults({found}, false), &text);
      EXPECT_TRUE(database.GetStore().ReadStudentList(&students, login));
      for (const SLoginNameObj& student : students) {
        const int16_t mission = Options(database, login, student).gameOptions.currentMissionNumber;
        text += FormatCsv({{student.GetDisplayName(), std::to_string(mission)}});
      }
    }
    return text;
  }

  static STeacherOptionsDob Options(SProgressDatabase& database, const SLoginNameObj& classLogin,
                                    const SLoginNameObj& student) {
    STeacherOptionsDob options;
    EXPECT_TRUE(AccessTeacherOptionsFile(database.GetStore(), &classLogin, &student, options));
    return options;
  }

  OtherComputer other_;
};

std::string File(const std::string& lines) {
  return "Tapwise 3 Student Data,,,,,,,,,,,\r\nthe titles don't matter\r\n" + lines;
}

TEST_F(StudentDataTest, ReportsAreTheSameOnTheOtherComputer) {
  const std::pair<const char*, const char*> names[] = {
      {"Ann", "Smith, Jr."}, {"Conan", "O'Neil"},  {"Al \"Ace\"", "'Tis"}, {"J\xF6rg", "M\xFC\xDF"},
      {"=SUM(A1,A2)", ""},   {"-2+3", "@cmd|'/C"}, {"New", "Boy"}};
  for (const char* className : {"Room 7, \"east\"", "\xC4pfel"}) {
    const SLoginNameObj room = Class(className);
    for (const auto& [first, last] : names) {
      const SLoginNameObj student = Student(room, first, last);
      if (student.firstName == "New") continue;
      ASSERT_TRUE(Record(room, student, kLesson, 3, -1, 91));
      ASSERT_TRUE(Record(room, student, kZivAdavevi, 3, 1234));
      ASSERT_TRUE(Record(room, student, kMissionCompleted, 3, -1));
      ASSERT_TRUE(Record(room, student, kDareZovez, 1, 31, 88));
      clock_.Wait(86'400'000);
      ASSERT_TRUE(Record(room, student, kDareZovez, 1, 35, 82));
      ASSERT_TRUE(Record(room, student, kJournal, 1, 1));
      const SActivityResult withoutChallenge{kLesson, 8, 25, 95, 24, 93, -1, -1};
      ASSERT_TRUE(recorder_.RecordActivityResult(room, student, withoutChallenge));
    }
  }
  const std::string file = Export();
  EXPECT_EQ(Import(other_.database, file), std::pair(14, 14));
  const std::string report = Report(other_.database);
  EXPECT_EQ(report, Report(database_));
  EXPECT_THAT(report, testing::HasSubstr("J\xF6rg"));

  // A second time nothing changes.
  EXPECT_EQ(Import(other_.database, file), std::pair(0, 14));
  EXPECT_EQ(Report(other_.database), report);
}

TEST_F(StudentDataTest, FileHasALineForEachResult) {
  const SLoginNameObj room = Class("Room 7");
  const SLoginNameObj ann = Student(room, "Ann", "Lee");
  ASSERT_TRUE(Record(room, ann, kZivAdavevi, 3, 900));
  ASSERT_TRUE(Record(room, ann, kLesson, 1, -1, 94));
  ASSERT_TRUE(Record(room, ann, kMissionCompleted, 1, -1));
  EXPECT_EQ(FormatCsv(ExportStudentData(database_, {{room, {ann}}}).value()),
            "Tapwise 3 Student Data,,,,,,,,,,,\r\n"
            "Class,First Name,Last Name,Mission No.,Date,Activity,Score or WPM,Accuracy,Avg. WPM,"
            "Avg. Accuracy,Final Ch. WPM,Final Ch. Acc\r\n"
            "Room 7,Ann,Lee,1,09/09/01,Lesson,,94,,,,\r\n"
            "Room 7,Ann,Lee,1,09/09/01,Mission Completed,,,,,,\r\n"
            "Room 7,Ann,Lee,3,09/09/01,Ziv Adavevi,900,,,,,\r\n"
            "Room 7,Ann,Lee,1,09/09/01,Current Mission,,,,,,\r\n");
}

TEST_F(StudentDataTest, OneWhoseFolderHasGoneHoldsNobodyUp) {
  const SLoginNameObj room = Class("3a"), bo = Student(room, "Bo", "Li");
  ASSERT_TRUE(store_.GetUserFolder(&room, &bo).Delete(true));
  EXPECT_TRUE(ExportStudentData(database_, {{room, {bo}}}));
}

TEST_F(StudentDataTest, StudentsGoOnWhereTheyWere) {
  std::string lines =
      "3a,Ann,Lee,4,3/7/01,Lesson,,90,,,,\r\n"
      "3a,Ann,Lee,5,3/9/01,Current Mission,,,,,,\r\n"
      "3a,Ben,Lee,30,3/9/01,Current Mission,,,,,,\r\n"
      "3a,Cy,Lee,25,3/9/01,Current Mission,,,,,,\r\n";
  for (const STextId activity : text::kActivityNames) {
    lines += "3a,Cy,Lee,25,3/7/01," + std::string(SString(activity).view()) + ",1\r\n";
  }
  EXPECT_EQ(Import(other_.database, File(lines)), std::pair(3, 3));
  SLoginList classes, students;
  ASSERT_TRUE(other_.store.ReadClassList(&classes));
  const auto room = std::find_if(classes.begin(), classes.end(),
                                 [](const auto& login) { return login.firstName == "3a"; });
  ASSERT_NE(room, classes.end());
  ASSERT_TRUE(other_.store.ReadStudentList(&students, *room));
  ASSERT_THAT(students, SizeIs(3));
  const STeacherOptionsDob options = Options(other_.database, *room, students[0]);
  EXPECT_EQ(options.gameOptions.currentMissionNumber, 5);
  EXPECT_TRUE(options.gameOptions.GetActivityDone(kLesson, 4));
  EXPECT_FALSE(options.gameOptions.GetActivityDone(kLesson, 5));
  SFileSpec file = other_.store.GetUserFolder(&*room, &students[0]);
  file.SetChild(other_.store.GetAutoSaveFileName());
  SGameDob game;
  ASSERT_EQ(game.ReadFromFile(file), SGameFileState::kGood);
  EXPECT_STREQ(game.GetOwnerName(), "Ann Lee");
  EXPECT_EQ(game.gameOptions.currentMissionNumber, 5);
  EXPECT_FALSE(game.gameOptions.allMissionsCompleted);
  EXPECT_EQ(Options(other_.database, *room, students[1]).gameOptions.currentMissionNumber, 1);
  EXPECT_TRUE(Options(other_.database, *room, students[2]).gameOptions.allMissionsCompleted);
}

TEST_F(StudentDataTest, WhatIsThereStaysAsItIs) {
  const SLoginNameObj room = Class("Room 7");
  const SLoginNameObj ann = Student(room, "Ann", "Lee");
  ASSERT_TRUE(Record(room, ann, kZivAdavevi, 3, 900));
  const std::string before = Report(database_);
  EXPECT_EQ(Import(database_, File("ROOM 7,ann,LEE,1,,Ziv Adavevi,5,,,,,\r\n"
                                   "ROOM 7,ann,LEE,9,,Current Mission,,,,,,\r\n")),
            std::pair(0, 1));
  EXPECT_EQ(Report(database_), before);

  // Nor do the blanks of a spreadsheet, or what lies beyond the width of a name, make a twin.
  EXPECT_EQ(Import(database_, File("Room 7 ,Ann ,Lee,1,,Ziv Adavevi,5\r\n")), std::pair(0, 1));
  EXPECT_EQ(Report(database_), before);
  const std::string forty(40, 'x');
  EXPECT_EQ(
      Import(other_.database, File("3a,Ann,Lee,1,,Rodururu,5\n3a ,Ben,,1,,Rodururu,5\n" + forty +
                                   "1,Cy,,1,,Rodururu,5\n" + forty + "2,Dee,,1,,Rodururu,5")),
      std::pair(4, 4));
  Report(other_.database);
  EXPECT_EQ(Count(other_.database.GetResults()), 4);
  EXPECT_EQ(Count(other_.database.GetClasses()), 3);  // with "Default"

  // The results of somebody who has left aren't those of a newcomer.
  ASSERT_TRUE(store_.DeleteStudent(room, ann, nullptr));
  EXPECT_EQ(Import(database_, File("Room 7,Ann,Lee,2,3/7/01,Ziv Adavevi,5,,,,,\r\n")),
            std::pair(1, 1));
  EXPECT_EQ(Count(database_.GetResults()), 1);
}

TEST_F(StudentDataTest, AFullClassTakesNobodyAndSaysSoOnce) {
  SStoreSettings settings;
  settings.maxStudents = 2;
  OtherComputer small(settings);
  std::string lines;
  for (const char* name : {"Ann", "Ben", "Cy", "Dee"}) {
    lines += std::string("3a,") + name + ",,1,3/7/01,Ziv Adavevi,5,,,,,\r\n";
  }
  lines += "3b,Cy,,1,3/7/01,Ziv Adavevi,5,,,,,\r\n";
  EXPECT_EQ(Import(small.database, File(lines)), std::pair(3, 5));
  EXPECT_THAT(small.messages.texts, SizeIs(1));
  EXPECT_EQ(Count(small.database.GetResults()), 3);
}

TEST_F(StudentDataTest, OtherFilesAreRefused) {
  EXPECT_EQ(Import(other_.database, "Lesson Report  Class:3a\r\n\r\n3a,Ann,Lee"),
            std::pair(-1, -1));
  EXPECT_EQ(Import(other_.database, "Tapwise 3 Student Data x\n\n3a,Ann"), std::pair(-1, -1));
  EXPECT_EQ(Import(other_.database, ""), std::pair(0, 0));
  EXPECT_EQ(Import(other_.database, "TAPWISE 3 STUDENT DATA"), std::pair(0, 0));
}

TEST_F(StudentDataTest, SemicolonsAndTabsAreNoticed) {
  for (const char* file : {"Tapwise 3 Student Data;;\r\nClass;First Name;Last Name\r\n3a;Ann;Lee",
                           "Tapwise 3 Student Data\nClass\tFirst Name\tLast Name\n3a\tAnn\tLee",
                           "\"Tapwise 3 Student Data\";\"\"\n"}) {
    EXPECT_TRUE(HasOtherSeparators(ParseCsv(file))) << file;
  }
  EXPECT_FALSE(HasOtherSeparators(ParseCsv(File("3a,Ann;Lee\r\n3b;\r\n"))));
  EXPECT_FALSE(HasOtherSeparators({}));
}

TEST_F(StudentDataTest, AClassListBringsStudentsWithoutResults) {
  EXPECT_EQ(Import(other_.database, File("3a,Ann\r\n3a,Ben,Lee,,,,,,,,,\r\n\r\n,,,,,,,,,,,\r\n"
                                         "3a,Ann,\r\n"
                                         ",Cy,Lee\r\n3a,,Lee\r\n3a,D\x01,Lee\r\n")),
            std::pair(2, 5));
  EXPECT_EQ(Count(other_.database.GetResults()), 0);
}

TEST_F(StudentDataTest, NamesWhoWasLeftOutAndWhy) {
  SStoreSettings settings;
  settings.maxStudents = 2;
  OtherComputer small(settings);
  EXPECT_EQ(Import(small.database, File("3a,Ann,Lee\n")), std::pair(1, 1));
  std::string lines = "3a,Ann,Lee\n3a,Ben\n,Cy,Lee\n3a,,Ray\n3b,,\n";
  for (int i = 1; i <= 200; ++i) lines += "3a,Kid," + std::to_string(i) + "\n";
  const auto count = ImportStudentData(small.database, ParseCsv(File(lines)));
  EXPECT_EQ(count->imported, 1);
  EXPECT_EQ(count->leftOut.Describe(),
            "\n\nAlready in their class: Ann Lee"
            "\n\nNo room for them: Kid 1, Kid 2, Kid 3 and 197 more"
            "\n\nFirst name or class missing or unreadable: "
            "Cy Lee, Ray, 3b");
}

TEST_F(StudentDataTest, ResultsThatCannotBeUnderstoodAreLeftOutAndCounted) {
  const std::string kGood[] = {"7,//,lesson,31,100", "7,1/1/4,ZIV ADAVEVI,900", "7,,Rodururu",
                               "7,2026-11-25,Dare Zovez,31,95,x", "7,3/7/01,Mission Completed"};
  const std::string kBad[] = {"26,,Lesson,,90",         "-1,,Lesson,,90",
                              "7,,Chess,,90",           "7,,,5",
                              "7,25/11/2026,Lesson,31", "7,tomorrow,Lesson,31",
                              "7,,Lesson,31,950",       "7,,Lesson,31,90,25,101",
                              "7,,Lesson,31,-5",        "7,,Ziv Adavevi,99999",
                              "7,,Rodururu,x"};
  std::string lines;
  for (const std::string& line : kGood) lines += "3a,Ann,Lee," + line + "\r\n";
  for (const std::string& line : kBad) lines += "3a,Ann,Lee," + line + "\r\n";
  const auto count = ImportStudentData(other_.database, ParseCsv(File(lines)));
  EXPECT_EQ(count->imported, 1);
  EXPECT_EQ(count->resultsLeftOut, std::ssize(kBad));
  EXPECT_EQ(Count(other_.database.GetResults()), std::ssize(kGood));
}

TEST_F(StudentDataTest, WhatSpreadsheetsWriteArrivesAsMeant) {
  const std::string lines =
      "3a,Zo\xC3\xAB,M\xC3\xBCller,8 ,3/7/01,Lesson ,31.5,95%,,,,\r\n"
      "3a,Zo\xC3\xAB,M\xC3\xBCller,8,3/7/01,Rodururu,,,,,,\r\n"
      "3a,\xE6\x9D\x8E,,8,3/7/01,Rodururu,5\r\n";  // a letter that we don't have
  EXPECT_EQ(Import(database_, "\xEF\xBB\xBF" + File(lines)), std::pair(1, 2));
  EXPECT_EQ(Import(database_, File(lines)), std::pair(0, 2));
  EXPECT_THAT(Export(), testing::HasSubstr("3a,Zo\xEB,M\xFCller,8,03/07/01,Lesson,31,95,,,,\r\n"
                                           "3a,Zo\xEB,M\xFCller,8,03/07/01,Rodururu,0,,,,,\r\n"));
}

TEST_F(StudentDataTest, AClassListNeedsNoHeadings) {
  const std::string title = "Tapwise 3 Student Data\n";
  EXPECT_EQ(Import(other_.database, title + "3a,Ann,Lee\n3a,Ben,Lee"), std::pair(2, 2));
  EXPECT_EQ(Import(other_.database, title + "Room,First name,Surname\n3a,Cy,Lee"), std::pair(1, 1));
}

TEST_F(StudentDataTest, ColumnsAreFoundByTheirTitles) {
  const std::string title = "Tapwise 3 Student Data\n";
  for (const char* list :
       {"Class,Last Name,First Name\n3a,Lee,Ann", "Last Name ,First Name,Class\nLee,Ann,3a",
        "Class,Surname,First Name\n3a,Lee,Ann", "\n,,\nClass,First Name,Last Name\n\n3a,Ann,Lee",
        "Class,No.,First Name,Last Name\n3a,7,Ann,Lee", "Forename,Surname,Class\nAnn,Lee,3a",
        "last,FIRST,class\nLee,Ann,3a", "Family Name,Given Name,Class\nLee,Ann,3a",
        "Class,Name\n3a,Ann Lee", "Class,Name,\n3a,Ann,Lee", "Class,Name,Surname\n3a,Ann,Lee",
        "Class,First Name,Last Name,Sex,Born,Email,Phone\n3a,Ann,Lee,f,1/2/15,a@b,555",
        "Class,LastName,FirstName\n3a,Lee,Ann", "class,last_name,first_name\n3a,Lee,Ann",
        // Below the titles of an export, or a heading.
        "Class,First Name,Last Name,Mission No.,Date\nClass,Surname,Forename\n3a,Lee,Ann",
        "Year 3\nSurname,Forename,Class\nLee,Ann,3a"}) {
    OtherComputer computer;
    const auto count = ImportStudentData(computer.database, ParseCsv(title + list));
    EXPECT_EQ(count->imported, 1) << list;
    EXPECT_EQ(count->resultsLeftOut, 0) << list;
    EXPECT_THAT(Report(computer.database), testing::HasSubstr("Ann Lee,1")) << list;
  }
}

// Rather nobody comes in than a class whose names are swapped.
TEST_F(StudentDataTest, AListThatMayBeginWithLastNamesIsRefused) {
  for (const char* list : {"Class,Nachname,Vorname\n3a,Lee,Ann",
                           // Ben is left of the export on which the list was pasted.
                           "Class,First Name,Last Name,Mission No.,Date,Activity\n"
                           "Class,Surname,Forename\n3a,Lee,Ann\n3a,Ben,Ott,4,,Current Mission"}) {
    const std::string file = std::string("Tapwise 3 Student Data\n") + list;
    const auto count = ImportStudentData(other_.database, ParseCsv(file));
    EXPECT_TRUE(count->areNamesUnclear) << list;
    EXPECT_EQ(count->total, 0) << list;
  }
}

TEST_F(StudentDataTest, BlanksOfWebPagesAreBlanks) {
  EXPECT_EQ(Import(other_.database, File("Room 7,Ann,Lee\nRoom\xA0"
                                         "7\xA0,Ann\xA0,\xA0Lee\n"
                                         "Room 7,Ben\xA0,Ray")),
            std::pair(2, 2));
  EXPECT_THAT(Report(other_.database), testing::HasSubstr("\r\nBen Ray,1\r\n"));
}

// Names come from outside, and folders are made for them.
TEST_F(StudentDataTest, NamesDontLeadOutOfTheDataFolder) {
  std::string lines;
  int count = 0;
  for (const char* name : {"..", "../../evil", "..\\..\\evil", "/tmp/evil", ".", "C:evil", "*"}) {
    lines += std::string(name) + ",Ann,Lee,1,,Current Mission\n3a," + name + "," + name +
             ",1,,Current Mission\n";
    count += 2;
  }
  const auto isOutside = [&] {
    for (const char* path : {"evil", "../evil", "../../evil"}) {
      if (std::filesystem::exists(other_.folder + path)) return true;
    }
    return std::filesystem::exists("/tmp/evil");
  };
  ASSERT_FALSE(isOutside());
  EXPECT_EQ(Import(other_.database, File(lines)), std::pair(count, count));
  EXPECT_FALSE(isOutside());
  EXPECT_THAT(host::ListFolder(other_.folder), SizeIs(1));
}

}  // namespace
