// The teacher looks at the errors of a lesson, deletes results, and carries students to another
// computer.
#include <linux/capability.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "app/reports/exchange/csv_file.h"
#include "app/reports/exchange/student_data.h"
#include "app/reports/graphs/graph_sob.h"
#include "app/reports/results_table.h"
#include "app/reports/texts.h"
#include "tests/app/reports/report_fixture.h"

namespace {

using testing::ElementsAre;
using testing::SizeIs;

class RecordsTest : public ReportProgram {
 protected:
  // Steps through the dialog for a new file, or for one that is there.
  static std::string Save(const std::string& name) {
    return "open Save As\ntype " + name + "\nkey Return\nwait 700\n";
  }
  static std::string Open(const std::string& name) {
    return "open Open\ntype " + name + "\nkey Return\nwait 700\n";
  }

  std::vector<std::string> ReadLines(const char* name) const {
    std::vector<SCsvLine> lines;
    EXPECT_TRUE(ReadCsvFile(SFileSpec(folder_ + name), &lines)) << name;
    std::vector<std::string> texts;
    for (const SCsvLine& line : lines) {
      texts.push_back(FormatCsv({line}));
      texts.back().resize(texts.back().size() - 2);
    }
    return texts;
  }

  static SLoginList ReadStudents(const char* className) {
    SLoginList classes, students;
    EXPECT_TRUE(App().GetStore().ReadClassList(&classes));
    for (const SLoginNameObj& login : classes) {
      if (login.MatchesName(className, "")) {
        EXPECT_TRUE(App().GetStore().ReadStudentList(&students, login));
      }
    }
    return students;
  }

  // How many results of the class match.
  static size_t Count(const SResultSelection& selection = {}) {
    SLoginList classes;
    EXPECT_TRUE(App().GetStore().ReadClassList(&classes));
    ProgressReports reports(App().GetDatabase(), SFileSpec());
    const SReportClass found = reports.SelectClassInDatabase(classes.front(), false);
    EXPECT_TRUE(found);
    return reports.QueryMaintenanceResults(found, selection, true).size();
  }
  static int CountErrors() {
    STPWDBErrorQuery& errors = App().GetDatabase().GetErrors();
    const SOpenQuery open(errors, SOpenQuery::kRead);
    int count = 0;
    errors.ForEachRow([&](const SDBErrorDob&) { return ++count > 0; });
    return count;
  }
};

// Who reads every folder, whatever its rights say.
void DropRightsOfRoot() {
  __user_cap_header_struct header{_LINUX_CAPABILITY_VERSION_3, 0};
  __user_cap_data_struct rights[_LINUX_CAPABILITY_U32S_3];
  ASSERT_EQ(syscall(SYS_capget, &header, rights), 0);
  rights[0].effective &= ~(1u << CAP_DAC_OVERRIDE | 1u << CAP_DAC_READ_SEARCH);
  ASSERT_EQ(syscall(SYS_capset, &header, rights), 0);
}

constexpr char kReports[] = "key Alt+P\nwait 700\n";

TEST_F(RecordsTest, ErrorsByKeyAndHand) {
  Run({kToLogin, FillClass(), kTeacherOptions, kReports,
       "key Alt+L\nwait 700\nkey Down\nkey Alt+M\n", "wait 700\npicture errors.png\nkey Alt+X\n",
       Save("keys.csv"), "key Return\nwait 700\n",
       "key Shift+Tab\nkey Down\nkey Down\nwait 700\npicture hands.png\nkey Alt+X\n",
       Save("hands.csv"), "key Return\nwait 700\nkey Alt+P\nwait 700\npicture print.png\n"});
  const std::vector<std::string> keys = ReadLines("keys.csv");
  ASSERT_THAT(keys, SizeIs(2 + 11));
  EXPECT_EQ(keys[0], "Error Report  Class: Room 12  Student: Amy Adams  Mission #: 1");
  EXPECT_EQ(keys[1], "Key,Accuracy,Number of Errors,Total Times Typed");
  EXPECT_EQ(keys[2], "A,100,0,20");
  EXPECT_EQ(keys[3], "H,100,0,27");
  EXPECT_EQ(keys[12], "G,76,6,26");
  EXPECT_THAT(ReadLines("hands.csv"),
              ElementsAre(keys[0], "Hand,Accuracy,Number of Errors,Total Times Typed",
                          "Right Hand,94,6,114", "Left Hand,86,21,161"));
}

TEST_F(RecordsTest, GraphsAreThoseOfOneStudent) {
  Run({kToLogin, FillClass(), kTeacherOptions, kReports,
       "key Alt+U\nwait 700\nkey Alt+G\nwait 700\n",
       "picture all.png\nkey Return\nwait 700\nkey Shift+Tab\nkey Down\nkey Down\nwait 700\n",
       "picture summary.png\nkey Alt+G\nopen GRAPHS\nwait 700\npicture graph.png\n", Do([] {
         const SSobGraph* graph = FindShown<SSobGraph>();
         ASSERT_TRUE(graph);
         EXPECT_THAT(graph->GetGraphData()->GetSettings().title.c_str(),
                     testing::HasSubstr("Ben O'Neil"));
       }),
       "key Escape\n"});
}

TEST_F(RecordsTest, EscapeClosesAnOpenListAndThenGoesBack) {
  const auto expectTable = [this](bool shown) {
    return Do([shown] { EXPECT_EQ(FindShown<SProgressResultsTable>() != nullptr, shown); });
  };
  Run({kToLogin, FillClass(), kTeacherOptions, kReports,
       "key Alt+U\nwait 700\nclick 500 127\nwait 700\nkey Escape\nwait 700\n", expectTable(true),
       "key Escape\nwait 700\n", expectTable(false)});
}

TEST_F(RecordsTest, WhatWasSelectedIsDeletedAndNothingElse) {
  const SResultSelection selection{{}, 2, 3, SDateRange::kOnOrBefore, "12/31/00"};
  size_t all = 0, selected = 0;
  int errors = 0;
  Run({kToLogin, FillClass(), kTeacherOptions, kReports, "key Alt+M\nwait 700\n", Do([&] {
         all = Count();
         selected = Count(selection);
         errors = CountErrors();
       }),
       // From the button back to the date, then to the missions.
       "key Shift+Tab\nkey Down\nkey Tab\ntype 12/31/00\nkey Shift+Tab\n"
       "key Shift+Tab\nkey Down\nkey Tab\ntype 2\nkey Tab\ntype 3\n"
       "picture maintenance.png\nkey Alt+W\nwait 700\npicture deletion.png\n",
       // Return answers No.
       "key Alt+D\nwait 700\npicture confirm.png\nkey Return\nwait 700\n",
       Do([&] { EXPECT_EQ(Count(), all); }),
       "key Alt+W\nwait 700\nkey Alt+D\nwait 700\nkey Alt+Y\nwait 700\npicture deleted.png\n",
       Do([&] {
         EXPECT_GT(selected, 50u);
         EXPECT_EQ(Count(selection), 0u);
         EXPECT_EQ(Count(), all - selected);
         EXPECT_LT(CountErrors(), errors);
       }),
       "key Alt+O\nwait 700\nkey Alt+Y\nwait 700\npicture optimized.png\n",
       Do([&] { EXPECT_EQ(Count(), all - selected); })});
}

// She leaves out the year, and then finds nothing, goes back, and corrects the date: the student is
// still the one she chose.
TEST_F(RecordsTest, WhoGoesBackFindsEachChoiceAsItWas) {
  size_t all = 0, selected = 0;
  Run({kToLogin, FillClass(), kTeacherOptions, kReports, "key Alt+M\nwait 700\n", Do([&] {
         all = Count();
         selected = Count({.student = ReadStudents(kClassName)[1]});
       }),
       "click 300 211\nkey Down\nkey Down\nkey Return\nwait 700\n"  // the second student
       "click 240 311\nkey Down\nkey Return\nwait 700\nclick 370 316\ntype 1/1\n"
       "key Alt+W\nwait 700\npicture no_year.png\nkey Return\nwait 200\ntype 1/1/99\n"
       "key Alt+W\nwait 700\nkey Escape\nwait 700\n"
       "key Shift+Tab\nkey Home\nkey Shift+End\ntype 1/1/09\nkey Alt+W\nwait 700\nkey Alt+D\n"
       "wait 700\npicture confirm_one.png\n",
       Do([&] {
         const auto* question = FindShown<STextSob>();
         ASSERT_TRUE(question);
         const SString start = SString().Format("%d records of ", static_cast<int>(selected));
         EXPECT_TRUE(question->GetText().StartsWith(start)) << question->GetText().c_str();
       }),
       "key Alt+Y\nwait 700\n", Do([&] { EXPECT_EQ(Count(), all - selected); })});
}

TEST_F(RecordsTest, AnAmpersandInTheNameOfAClassIsShown) {
  Run({kToLogin, FillClass(), Do([] {
         SLoginList classes;
         ASSERT_TRUE(App().GetStore().ReadClassList(&classes));
         ASSERT_TRUE(App().GetStore().RenameClass(classes[0], nullptr, "R&D"));
       }),
       kTeacherOptions, kReports, "key Alt+M\nwait 700\nkey Alt+W\nwait 700\n", Do([] {
         const auto* title = FindShown<STextSob>();
         ASSERT_TRUE(title);
         EXPECT_EQ(title->GetText(), "Progress Records to be Deleted for R&D");
       })});
}

// Only the first 10000 are listed.
TEST_F(RecordsTest, MoreThanIsListedIsDeletedToo) {
  constexpr int kMore = 10'010;
  Run({kToLogin, FillClass(), Do([] {
         STPWDBMasterResQuery& results = App().GetDatabase().GetResults();
         const SOpenQuery open(results, SOpenQuery::kLocked);
         for (int i = 0; i < kMore; ++i) ASSERT_TRUE(results.Append());
       }),
       kTeacherOptions, kReports, "key Alt+M\nwait 700\nkey Alt+W\nwait 700\npicture limit.png\n",
       "key Return\nwait 700\npicture many.png\nkey Alt+D\nwait 700\nkey Alt+Y\nwait 700\n", Do([] {
         EXPECT_EQ(Count(), 0u);
         EXPECT_EQ(CountErrors(), 0);
       })});
}

TEST_F(RecordsTest, AClassIsExportedAndImported) {
  Run({kToLogin, FillClass(), kTeacherOptions, "key Alt+I\nwait 700\nkey Down\nwait 700\n",
       "picture students.png\nkey Alt+X\nwait 700\npicture export.png\nkey Return\n",
       Save("class.csv"), "picture exported.png\nkey Return\nwait 700\n", Do([] {
         SLoginList classes;
         ASSERT_TRUE(App().GetStore().ReadClassList(&classes));
         ASSERT_TRUE(App().GetStore().RenameClass(classes[0], nullptr, "Room 13"));
       }),
       "key Alt+I\n", Open("class.csv"),
       "picture imported.png\nkey Return\nwait 700\npicture both.png\n", Do([] {
         EXPECT_THAT(ReadStudents("Room 12"), SizeIs(kStudents));
         EXPECT_THAT(ReadStudents("Room 13"), SizeIs(kStudents));
       })});
}

TEST_F(RecordsTest, AnExportSaysThatAClassCannotBeRead) {
  const std::filesystem::path students = folder_ + "data/tapwise/Classes.tpw/Default/Students";
  Run({kToLogin, FillClass(), kTeacherOptions,
       "key Alt+I\nwait 700\nkey Down\nkey Alt+X\nwait 700\n", Do([&] {
         DropRightsOfRoot();
         std::filesystem::permissions(students, std::filesystem::perms::none);
       }),
       "key Return\nwait 700\n", Do([&] {
         std::filesystem::permissions(students, std::filesystem::perms::owner_all);
         const auto* message = FindShown<STextSob>();
         ASSERT_TRUE(message);
         EXPECT_EQ(message->GetText(), SString(text::kResultsNotRead));
       }),
       "key Return\n"});
}

}  // namespace
