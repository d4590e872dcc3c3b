#include "data/database/progress_reports.h"

#include "tests/data/database/database_fixture.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ProgressReportsTest : public DatabaseTest {
 protected:
  void Select(std::optional<SLoginNameObj> student) {
    ASSERT_TRUE(reports_.SelectClassInDatabase(class_, true));
    whom_ = {reports_.SelectStudentsInDatabase(class_, true), student};
    ASSERT_TRUE(whom_.reportClass);
  }
  static std::vector<int> Scores(const SReportRows& rows) {
    std::vector<int> scores;
    for (const SixStringRecord& row : rows) scores.push_back(row.score);
    return scores;
  }

  const SLoginNameObj class_ = Class("3a");
  const SLoginNameObj ann_ = Student(class_, "Ann", "Lee");
  const SLoginNameObj ace_ = Student(class_, "Al \"Ace\"", "x\" .OR. \"a\"=\"a");
  SReportSelection whom_;
};

TEST_F(ProgressReportsTest, ShowLessonsOfOneOrAll) {
  ASSERT_TRUE(Record(class_, ann_, kLesson, 7, 30, 90));
  ASSERT_TRUE(Record(class_, ace_, kLesson, 8, 40, 80));
  ASSERT_TRUE(Record(class_, ann_, kLesson, 9, 50, 70));
  ASSERT_TRUE(Record(class_, ann_, kZivAdavevi, 9, 999));
  Select({});
  const SReportRows all = reports_.QueryLessonResults(whom_);
  EXPECT_THAT(Scores(all), ElementsAre(30, 50, 40));  // by student
  EXPECT_EQ(all[1].number, 2u);
  EXPECT_STREQ(all[0].firstName, "Ann");
  EXPECT_STREQ(all[0].className, "3a");
  EXPECT_STREQ(all[0].date, SString(tables::Today()));
  EXPECT_DOUBLE_EQ(all[0].combinedScore, 60);
  EXPECT_TRUE(reports_.FindErrorStatistics(all[0].errorId));
  EXPECT_FALSE(reports_.FindErrorStatistics(99));
  Select(ace_);
  EXPECT_THAT(Scores(reports_.QueryLessonResults(whom_)), ElementsAre(40));
  // Nobody's results are shown under another name.
  Select(SLoginNameObj{"Nobody", "", ""});
  EXPECT_THAT(reports_.QueryLessonResults(whom_), IsEmpty());
  EXPECT_THAT(reports_.QueryActivityResults(whom_, {}, SActivityReport::kAll), IsEmpty());
  EXPECT_EQ(host_.busy, 0);
}

TEST_F(ProgressReportsTest, HaveNoScoreForAChallengeThatWasNotMeasured) {
  for (const auto& [speed, accuracy] : {std::pair{-1, 98}, {0, 98}, {0, 0}, {21, 97}}) {
    ASSERT_TRUE(recorder_.RecordActivityResult(
        class_, ann_,
        {.postWpm = static_cast<int16_t>(speed), .postAcc = static_cast<int16_t>(accuracy)}));
  }
  Select(ann_);
  std::vector<std::pair<int, int>> scores;
  for (const SixStringRecord& row : reports_.QueryLessonResults(whom_)) {
    scores.emplace_back(row.finalSpeed, row.finalAccuracy);
  }
  EXPECT_THAT(scores, ElementsAre(std::pair(-1, 98), std::pair(-1, 98), std::pair(-1, -1),
                                  std::pair(21, 97)));
}

TEST_F(ProgressReportsTest, SumUpActivities) {
  for (const int score : {20000, -1, 20001, 20004})
    ASSERT_TRUE(Record(class_, ann_, kZivAdavevi, 1, score));
  for (const int speed : {20, 31})
    ASSERT_TRUE(Record(class_, ann_, kDareZovez, 2, speed, 100 - speed));
  Select(ann_);
  SReportRows rows = reports_.QueryActivityResults(whom_, {}, SActivityReport::kAverages);
  EXPECT_THAT(Scores(rows), ElementsAre(20001, 25));
  EXPECT_STREQ(rows[0].date, "--/--/--");
  EXPECT_EQ(rows[0].accuracy, -1);
  EXPECT_EQ(rows[1].accuracy, 74);
  rows = reports_.QueryActivityResults(whom_, kZivAdavevi, SActivityReport::kBest);
  EXPECT_THAT(Scores(rows), ElementsAre(20004));
  EXPECT_EQ(reports_.QueryActivityResults(whom_, {}, SActivityReport::kAll).size(), 6u);
}

TEST_F(ProgressReportsTest, SumUpMissions) {
  ASSERT_TRUE(Record(class_, ann_, kDareZovez, 1, 38, 100));
  ASSERT_TRUE(Record(class_, ann_, kDareZovez, 1, 39, 100));
  ASSERT_TRUE(Record(class_, ann_, kDareZovez, 1, 194, 0));  // any keys, hammered
  ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 20, 80));
  ASSERT_TRUE(Record(class_, ann_, kLesson, 1, 30, 60));
  ASSERT_TRUE(Record(class_, ann_, kRodururu, 1, 70));
  ASSERT_TRUE(Record(class_, ann_, kMissionCompleted, 1, -1));
  ASSERT_TRUE(Record(class_, ann_, kMissionCompleted, 3, -1));
  ASSERT_TRUE(Record(class_, ace_, kMissionCompleted, 2, -1));
  Select({});
  const SReportRows rows = reports_.QueryCurrentStudentResults(whom_, false);
  ASSERT_EQ(rows.size(), 3u);
  EXPECT_EQ(rows[0].lessonSpeed, 20);
  EXPECT_EQ(rows[0].lessonAccuracy, 80);
  EXPECT_EQ(rows[0].dareZovezSpeed, 39);
  EXPECT_EQ(rows[0].dareZovezAccuracy, 100);
  EXPECT_EQ(rows[0].rodururu, 70);
  EXPECT_EQ(rows[0].zivAdavevi, -1);
  EXPECT_FALSE(rows[0].date.IsEmpty());
  EXPECT_THAT(reports_.QueryCurrentStudentResults(whom_, true), IsEmpty());

  const SReportRows missions = reports_.QueryMissionClassResults(whom_.reportClass);
  ASSERT_EQ(missions.size(), 2u);
  EXPECT_EQ(missions[0].mission, 3);
  EXPECT_EQ(missions[1].mission, 2);
}

TEST_F(ProgressReportsTest, DeleteWhatWasSelectedAndNothingElse) {
  const auto import = [this](const SLoginNameObj& who, int mission, const char* date) {
    SActivityResult result;
    result.mission = static_cast<int16_t>(mission);
    result.scoreWpm = 30;
    return recorder_.RecordImportedResult(store_.GetPlace(&class_), who, date, result);
  };
  for (const SLoginNameObj& who : {ann_, ace_}) {
    ASSERT_TRUE(import(who, 7, "12/31/1998"));
    ASSERT_TRUE(import(who, 8, "1-2-99"));
    ASSERT_TRUE(import(who, 9, "3/7/01"));
  }
  Select({});
  const auto list = [this](const SResultSelection& selection) {
    return reports_.QueryMaintenanceResults(whom_.reportClass, selection, true);
  };
  const auto count = [&](const SResultSelection& selection) { return list(selection).size(); };
  EXPECT_EQ(count({}), 6u);
  EXPECT_EQ(count({{}, 8, 9}), 4u);
  EXPECT_EQ(count({{}, -1, -1, SDateRange::kOnOrBefore, "1/2/1999"}), 4u);
  EXPECT_EQ(count({{}, -1, -1, SDateRange::kOnOrAfter, "1/3/1999"}), 2u);
  EXPECT_EQ(count({{}, -1, -1, SDateRange::kBetween, "1-2-99", "12/31/2003"}), 4u);
  EXPECT_EQ(count({{}, -1, -1, SDateRange::kOnOrBefore, "1/2/90\" .AND. \"a\"=\"a"}), 0u);
  for (const char* noDate : {"", "June", "13/1/98", "1/2"}) {
    EXPECT_EQ(count({{}, -1, -1, SDateRange::kOnOrBefore, noDate}), 0u) << noDate;
    EXPECT_EQ(count({{}, -1, -1, SDateRange::kOnOrAfter, noDate}), 0u) << noDate;
  }
  EXPECT_EQ(count({ace_, 7, 8}), 2u);
  {
    // Two computers that didn't see each other's locks have given one number twice.
    const SOpenQuery open(database_.GetResults(), SOpenQuery::kLocked);
    database_.GetResults().SetTag("IDTag");
    ASSERT_TRUE(database_.GetResults().Bottom());
    database_.GetResults().Skip(-1);
    database_.GetResults().row.id = 1;
    database_.GetResults().row.SetDirty(true);
  }
  ASSERT_TRUE(reports_.DeleteResults(whom_.reportClass, {ace_, 7, 8}));
  EXPECT_EQ(count({}), 4u);
  EXPECT_EQ(count({ann_}), 3u);
  EXPECT_EQ(Count(database_.GetErrors()), 4);
  EXPECT_EQ(count({SLoginNameObj{"Nobody", "", ""}}), 0u);
  EXPECT_TRUE(reports_.DeleteResults(whom_.reportClass, {SLoginNameObj{"Nobody", "", ""}}));
  EXPECT_EQ(count({}), 4u);
}

TEST_F(ProgressReportsTest, ImportKeepsWhatItCan) {
  const auto import = [this](SActivity activity, int mission, const char* date) {
    const SActivityResult result{activity, static_cast<int16_t>(mission), 1, 2, 3, 4, 5, 6};
    EXPECT_TRUE(recorder_.RecordImportedResult(store_.GetPlace(&class_), ann_, date, result));
    const SOpenQuery open(database_.GetResults(), SOpenQuery::kRead);
    database_.GetResults().SetTag("IDTag");
    database_.GetResults().Bottom();
    return database_.GetResults().row;
  };
  const SDBMasterResDob early = import(kLesson, 5, "1/1/4");
  EXPECT_EQ(early.scoreWpm, -1);
  EXPECT_EQ(early.accuracy, 2);
  EXPECT_EQ(early.avgWpm, -1);
  EXPECT_EQ(early.postWpm, -1);
  EXPECT_NE(early.errorId, 0u);
  EXPECT_STREQ(early.dateStamp, SString(tables::Today()));
  const SDBMasterResDob game = import(kZivAdavevi, 5, "Jan 5 2001");
  EXPECT_EQ(game.actId, kZivAdavevi);
  EXPECT_EQ(game.scoreWpm, 1);
  EXPECT_EQ(game.errorId, 0u);
  EXPECT_STREQ(game.dateStamp, SString(tables::Today()));
  EXPECT_STREQ(import(kJournal, 7, "2/28/49").dateStamp, "20490228");
}

TEST_F(ProgressReportsTest, EndAtTheLimitAndSaySo) {
  ASSERT_TRUE(Record(class_, ann_, kZivAdavevi, 1, 1));
  STPWDBMasterResQuery& results = database_.GetResults();
  {
    const SOpenQuery open(results, SOpenQuery::kLocked);
    while (results.RecordCount() < static_cast<int32_t>(ProgressReports::kResultRowLimit) - 1) {
      ASSERT_TRUE(results.Append());
    }
  }
  Select(ann_);
  EXPECT_EQ(reports_.QueryActivityResults(whom_, {}, SActivityReport::kAll).size(), 9999u);
  EXPECT_THAT(host_.announced, IsEmpty());
  for (int i = 0; i < 2; ++i) {
    ASSERT_TRUE(Record(class_, ann_, kZivAdavevi, 1, 1));
    EXPECT_EQ(reports_.QueryActivityResults(whom_, {}, SActivityReport::kAll).size(), 10000u);
    EXPECT_EQ(host_.announced.size(), i + 1u);
  }
}

TEST(Dates, AreReadAsPeopleWriteThem) {
  const struct {
    const char* typed;
    const char* stored;
  } cases[] = {{"3/7/01", "20010307"},   {"12/25/1999", "19991225"},
               {"1-2-49", "20490102"},   {"2026-01-03", "20260103"},
               {"1/2/50", "19500102"},   {"", ""},
               {"13/40/03", "20031340"}, {"9/10", "0910"}};
  for (const auto& [typed, stored] : cases) EXPECT_STREQ(ToDbDate(typed), stored);
  EXPECT_STREQ(FormatDbDate("20010307"), "03/07/01");
  EXPECT_STREQ(FormatDbDate(""), "//");
}

}  // namespace
