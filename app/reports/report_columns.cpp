#include "app/reports/report_columns.h"

#include <algorithm>

#include "app/reports/exchange/csv_file.h"
#include "app/reports/texts.h"
#include "app/shell/texts.h"
#include "app/shell/tpw_app.h"
#include "data/database/texts.h"

namespace {

using Row = SixStringRecord;
using Value = int16_t Row::*;

// --- Texts of single rows

SString FirstName(const Row& row) { return row.firstName; }
SString LastName(const Row& row) { return row.lastName; }
SString Mission(const Row& row) { return GetMissionLabel(row.mission); }
SString MissionNumber(const Row& row) { return ToCsvField(row.mission); }
SString MissionLetters(const Row& row) { return GetMissionKeys(row.mission); }
SString Activity(const Row& row) { return GetActivityName(row.activity); }

// What says that there is no date stays as it is.
SString Date(const Row& row) {
  if (row.date.IsEmpty() || row.date == SString(text::kNoDate)) return row.date;
  return FormatDbDate(row.date);
}

SString NotAvailable() { return text::kNotAvailable; }

// "88% Acc, 31 wpm" or what else the activity has. Imported results may lack it.
SString Score(const Row& row) {
  const bool hasSpeed = row.activity == kLesson || row.activity == kDareZovez;
  const bool hasScore = row.activity != kJournal && row.activity != kMissionCompleted;
  if (hasScore && (hasSpeed ? row.accuracy : row.score) == -1) return NotAvailable();
  switch (row.activity) {
    case kRadeduvezOrididu:
      return SString().Format(text::kAccuracyCell, row.score);
    case kZivAdavevi:
      return std::to_string(row.score);
    case kRodururu:
    case kZidoviduziDadeva:
      return std::to_string(row.score) + "%";
    case kLesson:
    case kDareZovez:
      if (row.score == -1) return SString().Format(text::kAccuracyCell, row.accuracy);
      return SString().Format(text::kAccuracyAndSpeedCell, row.accuracy, row.score);
    case kJournal:
      return text::kDoneMark;
    default:
      return SString();
  }
}

// A lesson has all its values, or says that one is missing.
template <Value value>
SString Number(const Row& row) {
  return row.*value == -1 ? NotAvailable() : SString(std::to_string(row.*value));
}
template <Value value>
SString Percent(const Row& row) {
  return row.*value == -1 ? NotAvailable() : Number<value>(row) + "%";
}

// In a summary a value is only missed once the mission is completed.
SString Missing(const Row& row) { return row.date.IsEmpty() ? SString() : NotAvailable(); }
template <Value value>
SString BestNumber(const Row& row) {
  return row.*value == -1 ? Missing(row) : Number<value>(row);
}
template <Value value>
SString BestPercent(const Row& row) {
  return row.*value == -1 ? Missing(row) : Percent<value>(row);
}
template <Value accuracy, Value speed>
SString BestOfBoth(const Row& row) {
  if (row.*accuracy == -1 || row.*speed == -1) return BestPercent<accuracy>(row);
  return SString().Format(text::kAccuracyAboveSpeedCell, row.*accuracy, row.*speed);
}
SString Notebook(const Row& row) {
  return row.journal == -1 ? Missing(row) : SString(text::kDoneMark);
}

// --- Orders

int ByName(const Row& a, const Row& b) { return GetReportName(a).CompareNoCase(GetReportName(b)); }
int ByMission(const Row& a, const Row& b) {
  return static_cast<uint16_t>(a.mission) - static_cast<uint16_t>(b.mission);
}
int ByDate(const Row& a, const Row& b) { return a.date.CompareNoCase(b.date); }
int ByLatestDate(const Row& a, const Row& b) { return ByDate(b, a); }
int ByActivity(const Row& a, const Row& b) { return a.activity - b.activity; }
template <Value value>
int ByHighest(const Row& a, const Row& b) {
  return b.*value - a.*value;
}
// Fractions don't count.
template <double Row::*score>
int ByBothFigures(const Row& a, const Row& b) {
  return static_cast<int>(b.*score) - static_cast<int>(a.*score);
}
constexpr SRowCompare ByCombinedScore = ByBothFigures<&Row::combinedScore>;
constexpr SRowCompare ByDareZovezScore = ByBothFigures<&Row::dareZovezCombined>;

// --- The reports

SReportTable MakeMissionSummary() {
  return {
      // clang-format off
      .columns = {
          {text::kStudent, 102, 111, GetReportName, {}},
          {text::kMissionNumberPrefix, 53, 50, Mission, {ByMission}},
          {text::kDate, 61, 56, Date, {ByDate}},
          {text::kLesson, 69, 55, BestOfBoth<&Row::lessonAccuracy, &Row::lessonSpeed>,
           {ByCombinedScore, ByLatestDate}, true},
          {text::kZivAdavevi, 53, 45, BestNumber<&Row::zivAdavevi>,
           {ByHighest<&Row::zivAdavevi>, ByLatestDate}},
          {text::kZidoviduziDadevaColumn, 49, 44, BestPercent<&Row::zidoviduziDadeva>,
           {ByHighest<&Row::zidoviduziDadeva>, ByLatestDate}},
          {text::kRodururuColumn, 42, 37, BestPercent<&Row::rodururu>, {ByHighest<&Row::rodururu>}},
          {text::kDareZovez, 69, 55, BestOfBoth<&Row::dareZovezAccuracy, &Row::dareZovezSpeed>,
           {ByDareZovezScore, ByLatestDate}, true},
          {text::kRadeduvezOrididuColumn, 49, 44, BestPercent<&Row::radeduvezOrididu>,
           {ByHighest<&Row::radeduvezOrididu>, ByLatestDate}},
          {text::kNotebookColumn, 42, 37, Notebook, {ByHighest<&Row::journal>, ByLatestDate}},
      },
      // clang-format on
      .order = {ByName, ByMission, ByDate, ByCombinedScore, ByHighest<&Row::zivAdavevi>,
                ByHighest<&Row::zidoviduziDadeva>, ByHighest<&Row::rodururu>, ByDareZovezScore,
                ByHighest<&Row::radeduvezOrididu>, ByHighest<&Row::journal>},
      .fields = {{text::kFirstNameField, FirstName},
                 {text::kLastNameField, LastName},
                 {text::kMissionNumberPrefix, MissionNumber},
                 {text::kMissionLettersField, MissionLetters},
                 {text::kDate, Date},
                 {text::kLessonAccuracyField, BestNumber<&Row::lessonAccuracy>},
                 {text::kLessonSpeedField, BestNumber<&Row::lessonSpeed>},
                 {text::kZivAdavevi, BestNumber<&Row::zivAdavevi>},
                 {text::kZidoviduziDadeva, BestNumber<&Row::zidoviduziDadeva>},
                 {text::kRodururu, BestNumber<&Row::rodururu>},
                 {text::kDareZovezAccuracyField, BestNumber<&Row::dareZovezAccuracy>},
                 {text::kDareZovezSpeedField, BestNumber<&Row::dareZovezSpeed>},
                 {text::kRadeduvezOrididu, BestNumber<&Row::radeduvezOrididu>},
                 {text::kNotebook, Notebook}},
      .shownRows = 6,
      .rowHeight = 36,
      .selectedRow = 1,
  };
}

SReportTable MakeLesson() {
  return {
      // clang-format off
      .columns = {
          {text::kStudent, 138, 133, GetReportName, {}},
          {text::kMissionNumberPrefix, 65, 60, Mission, {ByMission}},
          {text::kDate, 65, 60, Date, {ByDate}},
          {text::kAverageAccuracyColumn, 45, 40, Percent<&Row::averageAccuracy>,
           {ByHighest<&Row::averageAccuracy>}},
          {text::kBestAccuracyColumn, 45, 40, Percent<&Row::accuracy>, {ByHighest<&Row::accuracy>}},
          {text::kAverageSpeedColumn, 45, 40, Number<&Row::averageSpeed>, {ByHighest<&Row::averageSpeed>}},
          {text::kBestSpeedColumn, 45, 40, Number<&Row::score>, {ByHighest<&Row::score>}},
          {text::kChallengeAccuracyColumn, 66, 60, Percent<&Row::finalAccuracy>,
           {ByHighest<&Row::finalAccuracy>}},
          {text::kChallengeSpeedColumn, 66, 60, Number<&Row::finalSpeed>, {ByHighest<&Row::finalSpeed>}},
      },
      // clang-format on
      .order = {ByName, ByMission, ByDate, ByHighest<&Row::averageAccuracy>,
                ByHighest<&Row::accuracy>, ByHighest<&Row::averageSpeed>, ByHighest<&Row::score>,
                ByHighest<&Row::finalAccuracy>, ByHighest<&Row::finalSpeed>},
      .fields = {{text::kFirstNameField, FirstName},
                 {text::kLastNameField, LastName},
                 {text::kMissionNumberPrefix, MissionNumber},
                 {text::kMissionLettersField, MissionLetters},
                 {text::kDate, Date},
                 {text::kAverageAccuracyColumn, Number<&Row::averageAccuracy>},
                 {text::kBestAccuracyColumn, Number<&Row::accuracy>},
                 {text::kAverageSpeedColumn, Number<&Row::averageSpeed>},
                 {text::kBestSpeedColumn, Number<&Row::score>},
                 {text::kChallengeAccuracyColumn, Number<&Row::finalAccuracy>},
                 {text::kChallengeSpeedColumn, Number<&Row::finalSpeed>}},
      .shownRows = 12,
  };
}

SReportTable MakeActivity(int shownRows) {
  return {
      .columns = {{text::kStudent, 158, 143, GetReportName, {}},
                  {text::kMissionNumberPrefix, 65, 60, Mission, {ByMission}},
                  {text::kDate, 65, 60, Date, {ByDate}},
                  {text::kActivity, 142, 127, Activity, {ByActivity}},
                  {text::kScore, 150, 145, Score, {ByActivity, ByCombinedScore}}},
      .order = {ByName, ByMission, ByDate, ByActivity, ByCombinedScore},
      .fields = {{text::kFirstNameField, FirstName},
                 {text::kLastNameField, LastName},
                 {text::kMissionNumberPrefix, MissionNumber},
                 {text::kMissionLettersField, MissionLetters},
                 {text::kDate, Date},
                 {text::kActivity, Activity},
                 {text::kScore, Score}},
      .shownRows = shownRows,
  };
}

// The table of Charts: of one student, and only ever on paper.
SReportTable MakeCharts() {
  return {
      .columns =
          {{text::kMissionNumberPrefix, 50, 46, Mission, {}},
           {text::kDate, 52, 48, Date, {}},
           {text::kLessonAccuracyTitle, 46, 42, BestPercent<&Row::lessonAccuracy>, {}},
           {text::kLessonSpeedField, 46, 43, BestNumber<&Row::lessonSpeed>, {}},
           {text::kNotebookDoneTitle, 54, 54, Notebook, {}},
           {text::kRodururuScoreTitle, 48, 48, BestPercent<&Row::rodururu>, {}},
           {text::kZidoviduziDadevaScoreTitle, 64, 64, BestPercent<&Row::zidoviduziDadeva>, {}},
           {text::kDareZovezAccuracyTitle, 44, 44, BestPercent<&Row::dareZovezAccuracy>, {}},
           {text::kDareZovezSpeedField, 44, 44, BestNumber<&Row::dareZovezSpeed>, {}},
           {text::kRadeduvezOrididuAccuracyTitle, 52, 52, BestPercent<&Row::radeduvezOrididu>, {}},
           {text::kZivAdaveviScoreTitle, 50, 50, BestNumber<&Row::zivAdavevi>, {}}},
      .order = {ByMission},
      .fields = {},
      .shownRows = 12,
  };
}

}  // namespace

const SReportTable& GetReportTable(ReportKind kind) {
  static const SReportTable tables[] = {MakeMissionSummary(), MakeLesson(), MakeActivity(12),
                                        MakeActivity(14), MakeCharts()};
  return tables[static_cast<int>(kind)];
}

void SortReportRows(SReportRows& rows, ReportKind kind, int column, bool reversed) {
  const SReportTable& table = GetReportTable(kind);
  std::vector<SRowCompare> order = table.columns[column].order;
  order.insert(order.end(), table.order.begin(), table.order.end());
  std::stable_sort(rows.begin(), rows.end(), [&](const Row& a, const Row& b) {
    for (const SRowCompare compare : order) {
      if (const int result = compare(a, b)) return (result < 0) != reversed;
    }
    return false;
  });
}

SString WithLabel(STextId label, const SString& value, const char* separator) {
  return SString(label) + separator + value;
}

SString GetReportName(const SixStringRecord& row) {
  return STPWApp::Get().FormatDisplayName({row.firstName, row.lastName, SString()});
}

SString GetActivityName(int16_t activity) { return TextAt(text::kActivityNames, activity); }
