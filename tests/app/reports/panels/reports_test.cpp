// The teacher looks at reports, sorts them, and takes them away on paper and in files.
#include "app/printing/report_print_jobs.h"
#include "app/reports/exchange/csv_file.h"
#include "app/reports/panels/graph_list.h"
#include "app/reports/results_table.h"
#include "app/shell/box_controls.h"
#include "framework/foundation/dob_file.h"
#include "framework/foundation/file.h"
#include "framework/media/objects/text_sob.h"
#include "maker/people/options_files.h"
#include "tests/app/reports/report_fixture.h"

namespace {

using testing::ElementsAre;
using testing::StartsWith;

TEST(CsvFile, QuotesWhatReadersWouldMisunderstand) {
  EXPECT_EQ(FormatCsv({{"Ann", "Smith, Jr.", "O'Neil", "\"\"-", ""}, {" a b ", "3;4", "5\t6"}}),
            "Ann,\"Smith, Jr.\",\"O'Neil\",\"\"\"\"\"-\",\r\n a b ,\"3;4\",\"5\t6\"\r\n");
}

TEST(CsvFile, GivesSpreadsheetsNoFormulas) {
  const std::vector<SCsvLine> lines = {{"=1+1", "-Ann", "'@B", "''+c|d", "'-", "--/--/--", "1-2"}};
  const std::string content = FormatCsv(lines);
  EXPECT_EQ(content, "\"'=1+1\",\"'-Ann\",\"''@B\",\"'''+c|d\",\"'-\",--/--/--,1-2\r\n");
  EXPECT_EQ(ParseCsv(content), lines);
  EXPECT_EQ(FormatCsv({{"Lee\r\n", "\n=1+1"}}), "Lee,\"'=1+1\"\r\n") << "one by hand";
}

TEST(CsvFile, ReadsWhatOthersWrite) {
  const std::vector<SCsvLine> lines = {{"a", "b, c", ""}, {"say \"hi\"", "it's"}, {""}, {"last"}};
  EXPECT_EQ(ParseCsv(FormatCsv(lines)), lines);
  EXPECT_EQ(ParseCsv("a,'b, c', \rsay \"hi\",it's\n\n  last"), lines);
  EXPECT_EQ(ParseCsv("\"never closed, a\r\nb"),
            (std::vector<SCsvLine>{{"never closed, a"}, {"b"}}));
  EXPECT_EQ(ParseCsv("Jan,'t Hart,8"), (std::vector<SCsvLine>{{"Jan", "'t Hart", "8"}}));
  EXPECT_EQ(ParseCsv("Room 7,'Ana,'Akau'ola\n'26 Typing,Pat,O'Brien\n'It''s Jo's, too',8"),
            (std::vector<SCsvLine>{{"Room 7", "'Ana", "'Akau'ola"},
                                   {"'26 Typing", "Pat", "O'Brien"},
                                   {"It's Jo's, too", "8"}}));
  EXPECT_TRUE(ParseCsv("").empty());
}

class ReportsTest : public ReportProgram {
 protected:
  // From the login screen to a report, by its shortcut.
  std::vector<std::string> Open(const std::string& report) {
    return {kToLogin, FillClass(), kTeacherOptions, "key Alt+P\nwait 200\n",
            "key Alt+" + report + "\nwait 700\n"};
  }
  void RunWith(std::vector<std::string> script, const std::vector<std::string>& more) {
    script.insert(script.end(), more.begin(), more.end());
    Run(script);
  }
  static constexpr char kExport[] = "key Alt+X\nopen Save As\nkey Return\nwait 700\nkey Return\n";

  static std::vector<std::string> GetColumn(int column, int rows) {
    std::vector<std::string> texts;
    for (int row = 1; row <= rows; ++row) {
      texts.push_back(FindShown<SProgressResultsTable>()->GetCellText({column, row}).c_str());
    }
    return texts;
  }
};

TEST_F(ReportsTest, LessonsAreSortedByTheirTitles) {
  const std::string clickBestSpeed = "click 440 170\nwait 100\n";
  RunWith(Open("L"),
          {// An order that another test has reversed holds on until another title is clicked.
           "click 250 170\nwait 100\nclick 110 170\nwait 100\npicture report_lesson.png\n", Do([] {
             EXPECT_THAT(GetColumn(0, 4),
                         ElementsAre("Amy Adams", "Ben O'Neil", "Ben O'Neil", "Carla Smith, Jr."));
             EXPECT_THAT(GetColumn(1, 3), ElementsAre("1: FJ", "1: FJ", "2: RU"));
           }),
           clickBestSpeed, Do([] {
             EXPECT_THAT(GetColumn(6, 6), ElementsAre("34", "33", "28", "27", "26", "26"));
             EXPECT_THAT(GetColumn(0, 6), ElementsAre("Quinn Nolan", "Ida Fox", "Ida Fox",
                                                      "Paul Mason", "Henry Evans", "Rosa Ortega"));
           }),
           clickBestSpeed, Do([] {
             EXPECT_THAT(GetColumn(6, 2), ElementsAre("N/A", "N/A"));
             EXPECT_THAT(GetColumn(0, 1), ElementsAre("yves underwood"));
           }),
           // Another column begins in its own order.
           "click 250 170\nwait 100\n",
           Do([] { EXPECT_THAT(GetColumn(2, 1), ElementsAre("08/03/00")); })});
}

TEST_F(ReportsTest, ComeBackFromTheErrorsToTheSameStudent) {
  const std::string chooseFinn = "key Shift+Tab\nrepeat Down 6\nkey Tab\n";
  const auto isWithFinn = [] {
    EXPECT_EQ(FindShown<STPWTOPopup>(1)->GetText(), "Finn Carter");
    EXPECT_THAT(GetColumn(0, 7), ElementsAre("Finn Carter", "Finn Carter", "Finn Carter",
                                             "Finn Carter", "Finn Carter", "Finn Carter", ""));
  };
  RunWith(Open("L"), {// Without a lesson there is nothing to look at.
                      "key Alt+M\nwait 200\npicture report_none.png\nkey Return\nwait 100\n",
                      chooseFinn, "wait 200\n", Do(isWithFinn), "repeat Down 6\nwait 100\n",
                      "key Alt+M\nwait 700\npicture report_errors.png\n", Do([] {
                        ASSERT_TRUE(FindShown<SSobGraphList>());
                        EXPECT_GT(FindShown<SSobGraphList>()->GetItemCount(), 10);
                      }),
                      "key Alt+P\nopen Print\nkey Return\nanswer Ok\nwait 200\n",
                      Do([] { EXPECT_THAT(CountPages(), ElementsAre(1)); }),
                      "key Escape\nwait 700\n", Do(isWithFinn)});
}

// In the order of their speeds she looks at the first one. Coming back she finds another order.
TEST_F(ReportsTest, OpenTheResultThatIsMarked) {
  const auto getMarked = [] {
    return GetColumn(0, kStudents * 5)
        .at(FindShown<SProgressResultsTable>()->GetSelectedRecordIndex());
  };
  RunWith(Open("L"), {"repeat Down 6\nclick 440 170\nwait 100\n", Do([] {
                        EXPECT_EQ(FindShown<SProgressResultsTable>()->GetSelectedRecordIndex(), -1);
                      }),
                      "key Down\nwait 100\n", Do([=] { EXPECT_EQ(getMarked(), "Quinn Nolan"); }),
                      "key Alt+M\nwait 700\nkey Escape\nwait 700\npicture report_back.png\n",
                      Do([=] { EXPECT_EQ(getMarked(), "Quinn Nolan"); })});
}

TEST_F(ReportsTest, ShortenedNamesCanBeToldApart) {
  const auto rename = [] {
    SUserStore& store = App().GetStore();
    SLoginList classes, names;
    ASSERT_TRUE(store.ReadClassList(&classes) && store.ReadStudentList(&names, classes[0]));
    const SLoginNameObj* paul = FindByName(names, "Paul", "Mason");
    ASSERT_TRUE(paul && store.RenameStudent(classes[0], *paul, nullptr, "Maximilian Alexander",
                                            "Forthingham"));
  };
  const auto findRow = [](const char* name) {
    const std::vector<std::string> names = GetColumn(0, kStudents * 5);
    return static_cast<int>(std::ranges::find(names, name) - names.begin()) + 1;
  };
  const auto draw = [this](int row) {
    const SRect cell = FindShown<SProgressResultsTable>()->GetCellRect({0, row});
    std::vector<host::Colour> pixels;
    for (int32_t y = cell.top + 5; y < cell.bottom - 5; ++y) {
      for (int32_t x = cell.left + 5; x < cell.right - 5; ++x) {
        pixels.push_back(Desktop().PixelAt({x, y + 38}));  // below the menu bar
      }
    }
    return pixels;
  };
  std::vector<std::string> script = Open("U");
  script.insert(script.end() - 1, Do(rename));
  int row = 0;
  RunWith(script, {Do([&] {
                     row = findRow("Maximilian Alexander Forthingham");
                     FindShown<SProgressResultsTable>()->SetScrollPos(kVertical, row - 2);
                   }),
                   "wait 100\npicture report_alike.png\n", Do([&] {
                     EXPECT_EQ(draw(row - 2), draw(row - 1));
                     EXPECT_NE(draw(row - 1), draw(row));
                   })});
}

TEST_F(ReportsTest, AreExportedAsTheyAreShown) {
  const std::string chooseCarla = "key Shift+Tab\nrepeat Down 3\nkey Tab\n";
  RunWith(Open("L"), {chooseCarla, "wait 200\nclick 110 170\nwait 100\n", kExport,
                      "wait 100\nkey Escape\nwait 200\nkey Alt+Y\nwait 700\n", chooseCarla,
                      "wait 200\n", kExport});
  EXPECT_EQ(Get("tpwlessn.csv"),
            "\"Lesson Report  Class:Room 12  Student:Carla Smith, Jr.\"\r\n"
            "\"Student's First Name\",\"Student's Last Name\",Mission #,Mission Letters,Date,"
            "Avg Acc.,Best Acc.,Avg. WPM,Best WPM,Final Ch. Acc.,Final Ch. WPM\r\n"
            "Carla,\"Smith, Jr.\",3,GH,09/09/01,85,89,N/A,N/A,79,N/A\r\n"
            "Carla,\"Smith, Jr.\",2,RU,08/06/00,78,84,N/A,N/A,99,N/A\r\n"
            "Carla,\"Smith, Jr.\",1,FJ,08/03/00,91,99,N/A,N/A,94,N/A\r\n");
  EXPECT_EQ(Get("tpwactiv.csv"),
            "\"Activity Report  Class:Room 12  Student:Carla Smith, Jr.  Activity: All  Score: "
            "All\"\r\n"
            "\"Student's First Name\",\"Student's Last Name\",Mission #,Mission Letters,Date,"
            "Activity,Score\r\n"
            "Carla,\"Smith, Jr.\",1,FJ,08/03/00,Ziv Adavevi,219\r\n"
            "Carla,\"Smith, Jr.\",2,RU,08/06/00,Ziv Adavevi,224\r\n"
            "Carla,\"Smith, Jr.\",2,RU,08/06/00,Rodururu,84%\r\n"
            "Carla,\"Smith, Jr.\",3,GH,09/09/00,Ziv Adavevi,229\r\n"
            "Carla,\"Smith, Jr.\",3,GH,09/09/00,Dare Zovez,\"85% Acc, 14 wpm\"\r\n");
}

// As while a spreadsheet has it open.
TEST_F(ReportsTest, TellWhenAFileCannotBeWritten) {
  SFile holder;
  ASSERT_TRUE(holder.Open(SOpenMode::kRead, Put("tpwlessn.csv", "older")));
  RunWith(Open("L"), {"key Alt+X\nopen Save As\nkey Return\nanswer Yes\nwait 700\n", Do([] {
                        EXPECT_STREQ(
                            FindShown<STextSob>()->GetText().c_str(),
                            "Unable to access the file tpwlessn.csv. No data was exported.");
                      }),
                      "key Return\nwait 100\n"});
  EXPECT_EQ(Get("tpwlessn.csv"), "older");
}

TEST_F(ReportsTest, ArePrintedForAllOrForEachStudent) {
  const std::string print = "open Print\nkey Return\nanswer Ok\nwait 200\n";
  const std::string printTwice =
      "open Print\nkey Tab\nkey Tab\ntype 2\nkey Return\nanswer Ok\nwait 200\n";
  RunWith(Open("L"), {"key Alt+P\n", print, "key Alt+R\n", printTwice,
                      "key Escape\nwait 200\nkey Alt+O\nwait 700\nkey Alt+P\n", print,
                      Do([] { EXPECT_THAT(CountPages(), ElementsAre(4, 50, 1)); })});
}

TEST(ReportColumns, FitOnEveryPaper) {
  for (const ReportKind kind : {ReportKind::kMissionSummary, ReportKind::kLesson,
                                ReportKind::kActivity, ReportKind::kCharts}) {
    int32_t width = 0;
    for (const SReportColumn& column : GetReportTable(kind).columns) width += column.printWidth;
    EXPECT_LE(width, kWidestPrintedTable) << static_cast<int>(kind);
  }
}

TEST_F(ReportsTest, HaveRoomForEveryMissionAndForTheFastest) {
  Run({kToLogin, Do([] {
         const SProductFont font(14);
         const auto expectRoom = [&](ReportKind kind, int column, const SString& text) {
           constexpr int32_t kMargins = 5;
           EXPECT_LE(GetTextWidth(font, text.view()) + kMargins,
                     GetReportTable(kind).columns[column].width)
               << text.view();
         };
         for (int mission = 1; mission <= kMissionCount; ++mission) {
           expectRoom(ReportKind::kMissionSummary, 1, GetMissionLabel(mission));
         }
         for (const int column : {3, 7}) {
           expectRoom(ReportKind::kMissionSummary, column, "120  wpm");
         }
       })});
}

TEST_F(ReportsTest, AveragesHaveNoDate) {
  RunWith(Open("Y"), {Do([] { EXPECT_FALSE(FindShown<SBoxButton>(4)->IsEnabled()); }),
                      "key Tab\nrepeat Down 4\nwait 100\nkey Tab\nkey Down\nwait 200\n",
                      "picture report_activity.png\n", Do([] {
                        EXPECT_THAT(GetColumn(2, 2), ElementsAre("--/--/--", "--/--/--"));
                        EXPECT_THAT(GetColumn(3, 2), ElementsAre("Dare Zovez", "Dare Zovez"));
                        EXPECT_TRUE(FindShown<SBoxButton>(4)->IsEnabled());
                      })});
}

TEST_F(ReportsTest, TheClassIsShownByItsMissions) {
  RunWith(Open("O"),
          {"key Tab\nkey Down\nkey Down\nwait 200\npicture report_class.png\n", kExport});
  EXPECT_THAT(
      Get("tpwmsncl.csv"),
      StartsWith("Mission Class Report  Class:Room 12\r\n"
                 "\"Student's First Name\",\"Student's Last Name\",Last Mission Completed\r\n"
                 "Ida,Fox,9\r\nRosa,Ortega,9\r\nHenry,Evans,8\r\nQuinn,Nolan,8\r\n"));
}

// Each has his own level, and his own list of what is required.
TEST_F(ReportsTest, CertificatesAreForThoseWhoHaveDoneAll) {
  struct Graduate {
    const char* name;
    int16_t level;
    int lastMission;
    int16_t journal;
    bool journalDone;
  };
  const Graduate students[] = {
      {"Maximilian Alexander Featherstonehaugh", 0, 21, kActivityRequired, true},
      {"Dan", 0, 21, kActivityRequired, false},
      {"Eva Bergstr\xF6m", 1, 21, kActivityRequired, true},
      {"Finn Carter", 1, 25, kActivityOptional, false},
      {"yves underwood", 2, 25, kActivityRequired, true},
  };
  const auto graduate = [&] {
    SUserStore& store = App().GetStore();
    SLoginList classes, names;
    ASSERT_TRUE(store.ReadClassList(&classes) && store.ReadStudentList(&names, classes[0]));
    for (const Graduate& student : students) {
      const SLoginNameObj& name = *std::ranges::find_if(names, [&](const SLoginNameObj& login) {
        return login.GetDisplayName() == student.name;
      });
      STeacherOptionsDob options;
      ASSERT_TRUE(AccessTeacherOptionsFile(store, &classes[0], &name, options));
      options.Set(options.vocabLevel, student.level);
      options.SetMissionActivity(kJournal, student.lastMission, student.journal);
      options.MarkChangedMissionActivity(kJournal, student.lastMission);
      for (int activity = 0; activity <= kZidoviduziDadeva; ++activity) {
        options.gameOptions.SetActivityDone(activity, student.lastMission,
                                            activity != kJournal || student.journalDone);
      }
      ASSERT_TRUE(SaveDobMerged(options, GetOptionsFilePath(store, &classes[0], &name)));
    }
  };
  std::vector<std::string> script = Open("O");
  script.insert(script.end() - 1, Do(graduate));
  RunWith(script, {"click 330 451\nwait 700\n", "key Return\nwait 700\nkey Return\nwait 200\n",
                   "key Alt+A\nwait 100\npicture report_certificates.png\n", Do([] {
                     const auto* list = FindShown<SBoxCheckList>();
                     ASSERT_TRUE(list);
                     std::vector<std::string> names;
                     for (const int row : list->GetSelectedRows()) {
                       names.push_back(list->GetItemText(row).c_str());
                     }
                     EXPECT_THAT(
                         names, ElementsAre("Finn Carter", "Maximilian Alexander Featherstonehaugh",
                                            "yves underwood"));
                   }),
                   // The dialog stays open for more.
                   "key Return\nopen Print\nkey Return\nanswer Ok\nwait 200\n", Do([] {
                     EXPECT_THAT(CountPages(), ElementsAre(3));
                     EXPECT_TRUE(FindShown<SBoxCheckList>());
                   })});
}

}  // namespace
