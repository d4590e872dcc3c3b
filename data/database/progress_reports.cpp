#include "data/database/progress_reports.h"

#include <algorithm>
#include <set>

#include "data/database/roster_rows.h"
#include "data/database/texts.h"
#include "engines/tables/column.h"
#include "framework/foundation/pref_file.h"

namespace {

SString Trimmed(SString text) {
  text.TrimRight();
  return text;
}

SString And(const char* column, const char* comparison, int64_t number) {
  return SString(" .AND. ") + column + comparison + std::to_string(number);
}

// Narrows a filter by a date that somebody typed. What is no date selects nothing: "on or after" it
// would be everything.
void AddDate(std::optional<SString>& filter, const char* comparison, const SString& typed) {
  const SString date = ToDbDate(typed);
  if (tables::ToDay(date) == 0) filter.reset();
  if (filter) *filter += SString(" .AND. DATESTAMP") + comparison + "STOD(\"" + date + "\")";
}

bool IsSameStudent(const SixStringRecord& a, const SixStringRecord& b) {
  return a.firstName.Compare(b.firstName) == 0 && a.lastName.Compare(b.lastName) == 0;
}
bool IsSameMission(const SixStringRecord& a, const SixStringRecord& b) {
  return IsSameStudent(a, b) && a.mission == b.mission;
}

// The mean of the values that there are; imported results may lack one.
class Mean {
 public:
  void Add(int16_t value) {
    if (value == -1) return;
    sum_ += value;
    ++count_;
  }
  int16_t Get() const { return static_cast<int16_t>(count_ == 0 ? -1 : sum_ / count_); }

 private:
  int64_t sum_ = 0, count_ = 0;
};

// Older results have 0 for a final challenge whose speed wasn't measured, or that was switched off.
int16_t GetMeasured(int16_t finalScore) { return finalScore == 0 ? int16_t{-1} : finalScore; }

// --- The mission summary has a column for each activity.

void FillSummary(SixStringRecord* row) {
  if (row->activity != kMissionCompleted) row->date = "";
  switch (row->activity) {
    case kRadeduvezOrididu:
      row->radeduvezOrididu = row->score;
      break;
    case kZivAdavevi:
      row->zivAdavevi = row->score;
      break;
    case kLesson:
      row->lessonAccuracy = row->accuracy;
      row->lessonSpeed = row->score;
      return;
    case kJournal:
      row->journal = row->score;
      break;
    case kRodururu:
      row->rodururu = row->score;
      break;
    case kDareZovez:
      row->dareZovezAccuracy = row->accuracy;
      row->dareZovezSpeed = row->score;
      row->dareZovezCombined = row->combinedScore;
      break;
    case kZidoviduziDadeva:
      row->zidoviduziDadeva = row->score;
      break;
  }
  row->combinedScore = -1;  // that of the lesson, here
}

// The better one of each game counts, the later one of the journal and of the completion.
void MergeSummary(const SixStringRecord& row, SixStringRecord* best) {
  best->radeduvezOrididu = std::max(best->radeduvezOrididu, row.radeduvezOrididu);
  best->zivAdavevi = std::max(best->zivAdavevi, row.zivAdavevi);
  best->rodururu = std::max(best->rodururu, row.rodururu);
  best->zidoviduziDadeva = std::max(best->zidoviduziDadeva, row.zidoviduziDadeva);
  if (row.activity == kJournal) best->journal = row.journal;
  if (row.activity == kMissionCompleted) best->date = row.date;
  if (row.activity == kLesson && row.combinedScore > best->combinedScore) {
    best->lessonAccuracy = row.lessonAccuracy;
    best->lessonSpeed = row.lessonSpeed;
    best->combinedScore = row.combinedScore;
  }
  if (row.activity == kDareZovez && row.dareZovezCombined > best->dareZovezCombined) {
    best->dareZovezAccuracy = row.dareZovezAccuracy;
    best->dareZovezSpeed = row.dareZovezSpeed;
    best->dareZovezCombined = row.dareZovezCombined;
  }
}

}  // namespace

// --- Selecting

SReportClass ProgressReports::SelectClassInDatabase(const SLoginNameObj& classLogin, bool sync) {
  SReportClass found{classLogin};
  if (!database_.OpenDatabase()) return found;
  const SBusyCursor busy(database_.GetHost());
  const SRosterTurn turn(database_.GetStore());
  const SRosterPlace place = database_.GetStore().GetPlace(&classLogin);
  RosterRows roster(database_);
  if (roster.HasClasses()) {
    found.id = roster.FindClass(place).value_or(0);
  } else {
    found.id = roster.FindOrAddClass(roster.FindOrAddTeacher(place.teacher),
                                     MakeDefaultClassLogin().GetDisplayName());
  }
  if (found && sync) {
    if (database_.GetTeachers()) roster.SyncTeacherRows();
    roster.SyncClassRows();
  }
  return found;
}

SReportClass ProgressReports::SelectStudentsInDatabase(const SLoginNameObj& classLogin, bool sync) {
  const SReportClass found = SelectClassInDatabase(classLogin, false);
  if (!found) return found;
  const SBusyCursor busy(database_.GetHost());
  if (sync) RosterRows(database_).SyncStudentRows(classLogin);
  return found;
}

// Leaves out those who aren't in the class, though their rows are.
std::optional<SString> ProgressReports::GetClassFilter(const SReportClass& reportClass) {
  const std::optional<SRoll> roll = database_.GetStore().ReadStudentRoll(reportClass.login);
  const RosterRows::Members rows = RosterRows(database_).ListStudents(reportClass.id);
  if (!roll || !rows) return std::nullopt;
  std::set<std::string> listed;
  for (const SLoginNameObj& person : roll->people) listed.insert(person.GetNameKey());
  SString filter;
  for (const RosterRows::Member& row : *rows) {
    if (!listed.contains(row.name.GetNameKey())) filter += And(".NOT.STUDENTID", "=", row.id);
  }
  return filter;
}

// Nothing when somebody is meant who isn't in the database.
std::optional<SString> ProgressReports::GetStudentFilter(const SReportSelection& whom) {
  if (!whom.student) return GetClassFilter(whom.reportClass);
  const uint32_t id =
      RosterRows(database_)
          .FindStudent(whom.reportClass.id, whom.student->lastName, whom.student->firstName)
          .value_or(0);
  if (id == 0) return std::nullopt;
  return And("STUDENTID", "=", id);
}

// --- Loading

ProgressReports::Weights ProgressReports::ReadWeights() const {
  Weights weights;
  SPrefFile file(formulaFile_);
  const auto read = [&file](const char* key, double* weight) {
    SString text;
    int32_t number = 0;
    if (file.GetValue("Formula", key, &text) && text.ToLong(&number) && number >= -32768 &&
        number <= 32767) {
      *weight = number * 0.01;
    }
  };
  read("Accuracy", &weights.accuracy);
  read("WPM", &weights.speed);
  return weights;
}

// Hammering any keys is fast, too, so speed counts only where half of them were right.
double ProgressReports::Weights::Combine(const SixStringRecord& row) const {
  if (row.activity != kLesson && row.activity != kDareZovez) return row.score;
  constexpr int kLeastAccuracy = 50;
  return row.accuracy * accuracy + (row.accuracy >= kLeastAccuracy ? row.score * speed : 0);
}

SixStringRecord ProgressReports::MakeRow(const SReportClass& reportClass,
                                         const Weights& weights) const {
  const SDBCompositeDob& joined = database_.GetJoinedResults().row;
  const SDBMasterResDob& result = joined.masterRs;
  SixStringRecord row;
  row.firstName = Trimmed(joined.student.firstName);
  row.lastName = Trimmed(joined.student.lastName);
  row.className = reportClass.login.GetDisplayName();
  row.date = Trimmed(result.dateStamp);
  row.mission = result.missionNo;
  row.activity = result.actId;
  row.score = result.scoreWpm;
  row.accuracy = result.accuracy;
  row.averageAccuracy = result.avgAcc;
  row.averageSpeed = result.avgWpm;
  row.finalAccuracy = GetMeasured(result.postAcc);
  row.finalSpeed = GetMeasured(result.postWpm);
  row.combinedScore = weights.Combine(row);
  row.studentId = joined.student.id;
  row.errorId = result.errorId;
  return row;
}

SReportRows ProgressReports::Load(const SReportClass& reportClass, const char* tag,
                                  const std::optional<SString>& filter, STextId limitText,
                                  const Merge& merge) {
  SReportRows rows;
  if (!filter || !reportClass) return rows;
  const Weights weights = ReadWeights();
  STPWDBRelationQuery& query = database_.GetJoinedResults();
  query.SetTag(tag);
  query.SetQuery(SString("CLASSID=") + std::to_string(reportClass.id) + *filter +
                 " .AND. .NOT.DELETED()");
  const SOpenQuery open(query, SOpenQuery::kRead);
  for (bool isOnRow = bool(open); isOnRow && !query.Eof(); isOnRow = query.Skip(1)) {
    SixStringRecord row = MakeRow(reportClass, weights);
    if (!merge(&row, rows.empty() ? nullptr : &rows.back())) continue;
    if (rows.size() == kResultRowLimit) break;
    rows.push_back(std::move(row));
  }
  if (rows.size() == kResultRowLimit && limitText) {
    SString text;
    text.FormatArgs(limitText, std::to_string(kResultRowLimit));
    database_.GetHost().Announce(text);
  }
  return rows;
}

// --- Reports

SReportRows ProgressReports::QueryMissionClassResults(const SReportClass& reportClass) {
  std::optional<SString> filter = GetStudentFilter({reportClass});
  if (filter) *filter += And("ACTID", "=", kMissionCompleted);
  return Load(reportClass, "StuIDTag", filter, text::kOnlyFirstRecords,
              [](SixStringRecord* row, SixStringRecord* last) {
                if (!last || !IsSameStudent(*row, *last)) return true;
                last->mission = std::max(last->mission, row->mission);
                return false;
              });
}

SReportRows ProgressReports::QueryLessonResults(const SReportSelection& whom) {
  std::optional<SString> filter = GetStudentFilter(whom);
  if (filter) *filter += And("ACTID", "=", kLesson);
  return Load(whom.reportClass, "StuIDTag", filter, text::kOnlyFirstRecords,
              [](SixStringRecord* row, SixStringRecord* last) {
                row->number = last ? last->number + 1 : 1;
                return true;
              });
}

SReportRows ProgressReports::QueryCurrentStudentResults(const SReportSelection& whom,
                                                        bool onlyWithStudent) {
  if (onlyWithStudent && !whom.student) return {};
  return Load(whom.reportClass, "StuMsIDTag", GetStudentFilter(whom), text::kOnlyFirstRecords,
              [](SixStringRecord* row, SixStringRecord* last) {
                FillSummary(row);
                if (!last || !IsSameMission(*row, *last)) return true;
                MergeSummary(*row, last);
                return false;
              });
}

SReportRows ProgressReports::QueryActivityResults(const SReportSelection& whom,
                                                  std::optional<SActivity> activity,
                                                  SActivityReport kind) {
  std::optional<SString> filter = GetStudentFilter(whom);
  if (filter && activity) *filter += And("ACTID", "=", *activity);
  const SString noDate = text::kNoDate;
  const Weights weights = ReadWeights();
  Mean scores, accuracies;

  return Load(whom.reportClass, "StuMsAcTag", filter, text::kOnlyFirstRecords,
              [&](SixStringRecord* row, SixStringRecord* last) {
                if (row->activity == kLesson || row->activity == kMissionCompleted ||
                    row->activity == kJournal) {
                  return false;
                }
                const bool isNew =
                    !last || !IsSameMission(*row, *last) || row->activity != last->activity;
                if (kind == SActivityReport::kAll) return true;
                if (kind == SActivityReport::kBest) {
                  if (!isNew && row->combinedScore > last->combinedScore) *last = *row;
                  return isNew;
                }
                if (isNew) {
                  row->date = noDate;
                  scores = accuracies = {};
                }
                scores.Add(row->score);
                accuracies.Add(row->accuracy);
                if (isNew) return true;
                last->score = scores.Get();
                if (row->activity == kDareZovez) last->accuracy = accuracies.Get();
                last->combinedScore = weights.Combine(*last);
                return false;
              });
}

std::optional<SDErrorDob> ProgressReports::FindErrorStatistics(uint32_t errorId) {
  STPWDBErrorQuery& errors = database_.GetErrors();
  const SOpenQuery open(errors, SOpenQuery::kRead);
  // What a damaged row lacks keeps the value that it had: that must not be another lesson's.
  errors.row.errorDob.Reset();
  errors.row.SetDirty(false);
  errors.example.id = errorId;
  if (!open || !errors.FindBy("IDTag")) return std::nullopt;
  SDErrorDob statistics = errors.row.errorDob;
  statistics.Repair();
  return statistics;
}

// --- Deleting

std::optional<SString> ProgressReports::GetFilter(const SReportClass& reportClass,
                                                  const SResultSelection& selection) {
  std::optional<SString> filter = GetStudentFilter({reportClass, selection.student});
  if (filter && selection.firstMission >= 0) {
    *filter += And("MISSIONNO", ">=", selection.firstMission);
    *filter += And("MISSIONNO", "<=", selection.lastMission);
  }
  if (selection.dates == SDateRange::kOnOrBefore) {
    AddDate(filter, "<=", selection.firstDate);
  } else if (selection.dates != SDateRange::kAny) {
    AddDate(filter, ">=", selection.firstDate);
    if (selection.dates == SDateRange::kBetween) AddDate(filter, "<=", selection.lastDate);
  }
  return filter;
}

SReportRows ProgressReports::QueryMaintenanceResults(const SReportClass& reportClass,
                                                     const SResultSelection& selection,
                                                     bool quiet) {
  return Load(reportClass, "StuIDTag", GetFilter(reportClass, selection),
              quiet ? STextId() : text::kOnlyFirstOfSelection,
              [](SixStringRecord* row, SixStringRecord* last) {
                row->number = last ? last->number + 1 : 1;
                return true;
              });
}

SResultCount ProgressReports::CountMaintenanceResults(const SReportClass& reportClass,
                                                      const SResultSelection& selection) {
  SResultCount count;
  std::set<uint32_t> students;
  Load(reportClass, "StuIDTag", GetFilter(reportClass, selection), STextId(),
       [&](SixStringRecord* row, SixStringRecord*) {
         ++count.results;
         students.insert(row->studentId);
         return false;
       });
  count.students = static_cast<int>(students.size());
  return count;
}

bool ProgressReports::DeleteResults(const SReportClass& reportClass,
                                    const SResultSelection& selection) {
  if (!database_.IsInPlace()) return false;  // a backup has other results under these numbers
  const SBusyCursor busy(database_.GetHost());
  const SReadWatch watch(database_);
  STPWDBMasterResQuery& results = database_.GetResults();
  const SOpenQuery open(results, SOpenQuery::kLocked);
  std::vector<uint32_t> rows;
  Load(reportClass, "StuIDTag", GetFilter(reportClass, selection), STextId(),
       [&](SixStringRecord*, SixStringRecord*) {
         rows.push_back(results.GetPlace());
         return false;
       });
  return open && watch.IsAllRead() && database_.DeleteResults(rows) && database_.FlushToDisk();
}
