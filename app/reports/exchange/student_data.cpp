#include "app/reports/exchange/student_data.h"

#include <algorithm>
#include <iterator>
#include <map>
#include <numeric>
#include <ranges>
#include <set>

#include "app/reports/texts.h"
#include "app/shell/course.h"
#include "data/database/progress_reports.h"
#include "data/database/texts.h"
#include "host/base/text.h"
#include "maker/people/options_files.h"

namespace {

// The words of the file are the same on every computer.
constexpr char kTitle[] = "Tapwise 3 Student Data";
constexpr char kCurrentMission[] = "Current Mission";

enum Field { kClass, kFirstName, kLastName, kMission, kDate, kActivity, kFirstValue };
constexpr const char* kFieldTitles[] = {
    "Class",        "First Name", "Last Name", "Mission No.",   "Date",          "Activity",
    "Score or WPM", "Accuracy",   "Avg. WPM",  "Avg. Accuracy", "Final Ch. WPM", "Final Ch. Acc"};
constexpr size_t kFieldCount = std::size(kFieldTitles);

// The values of a result, from kFirstValue on.
constexpr int16_t SixStringRecord::*kRowValues[] = {
    &SixStringRecord::score,        &SixStringRecord::accuracy,
    &SixStringRecord::averageSpeed, &SixStringRecord::averageAccuracy,
    &SixStringRecord::finalSpeed,   &SixStringRecord::finalAccuracy};
constexpr int16_t SActivityResult::*kResultValues[] = {
    &SActivityResult::scoreWpm, &SActivityResult::accuracy, &SActivityResult::avgWpm,
    &SActivityResult::avgAcc,   &SActivityResult::postWpm,  &SActivityResult::postAcc};

// The digits up to the first other character, as in "95%" and "31.5". Nothing when there are none,
// or when they make more than `most`.
std::optional<int16_t> ReadNumber(const SString& text, int16_t most) {
  int32_t number = 0;
  const bool isNumber = text.SpanIncluding("+0123456789").ToLong(&number);
  if (!isNumber || number > most) return std::nullopt;
  return static_cast<int16_t>(number);
}

// --- Export

class Exporter {
 public:
  Exporter(SProgressDatabase& database, size_t studentCount)
      : database_(database), studentCount_(studentCount) {
    lines_.emplace_back(kFieldCount)[0] = kTitle;
    lines_.emplace_back(std::begin(kFieldTitles), std::end(kFieldTitles));
  }

  // False when something could not be read.
  bool Add(const SClassMembers& members);
  std::vector<SCsvLine> Finish() { return std::move(lines_); }

 private:
  bool AddStudent(const SReportClass& reportClass, const SLoginNameObj& student,
                  SOptionsReader* reader);
  SCsvLine& AddLine(const SLoginNameObj& classLogin, const SLoginNameObj& student, int16_t mission,
                    const SString& date, const SString& activity);

  SProgressDatabase& database_;
  const size_t studentCount_;
  size_t exported_ = 0;
  ProgressReports reports_{database_, SFileSpec()};
  std::vector<SCsvLine> lines_;
};

// A class that has no results yet isn't in the database: its reports are empty.
bool Exporter::Add(const SClassMembers& members) {
  const SRosterTurn turn(database_.GetStore());
  if (!turn) return false;
  const SReadWatch watch(database_);
  reports_.SelectClassInDatabase(members.classLogin, true);
  const SReportClass found = reports_.SelectStudentsInDatabase(members.classLogin, true);
  SOptionsReader reader(database_.GetStore());
  const auto add = [&](const SLoginNameObj& one) { return AddStudent(found, one, &reader); };
  return std::ranges::all_of(members.students, add) && watch.IsAllRead() &&
         !database_.GetStore().HasGivenUp();
}

bool Exporter::AddStudent(const SReportClass& reportClass, const SLoginNameObj& student,
                          SOptionsReader* reader) {
  const SLoginNameObj& classLogin = reportClass.login;
  database_.GetHost().ShowProgress(SString().FormatArgs(text::kExporting, student.GetDisplayName()),
                                   exported_++, studentCount_);
  SReportRows rows = reports_.QueryMaintenanceResults(reportClass, {.student = student}, true);
  std::stable_sort(rows.begin(), rows.end(),
                   [](const auto& a, const auto& b) { return a.mission < b.mission; });
  for (const SixStringRecord& row : rows) {
    if (row.activity < 0 || row.activity >= std::ssize(text::kActivityNames)) continue;
    SCsvLine& line =
        AddLine(classLogin, student, row.mission, row.date, text::kActivityNames[row.activity]);
    for (size_t i = 0; i < std::size(kRowValues); ++i) {
      line[kFirstValue + i] = ToCsvField(row.*kRowValues[i]);
    }
  }
  STeacherOptionsDob options;
  if (!reader->Read(&classLogin, &student, &options)) return false;
  AddLine(classLogin, student, options.gameOptions.currentMissionNumber, tables::Today(),
          kCurrentMission);
  return true;
}

SCsvLine& Exporter::AddLine(const SLoginNameObj& classLogin, const SLoginNameObj& student,
                            int16_t mission, const SString& date, const SString& activity) {
  SCsvLine& line = lines_.emplace_back(kFieldCount);
  line[kClass] = classLogin.GetDisplayName();
  line[kFirstName] = student.firstName;
  line[kLastName] = student.lastName;
  line[kMission] = ToCsvField(mission);
  line[kDate] = FormatDbDate(date);
  line[kActivity] = activity;
  return line;
}

// --- Import

using Result = SNewcomer::Result;

struct StudentData {
  SString className;
  SString firstName;
  SString lastName;
  std::optional<int16_t> currentMission;  // otherwise that of his class
  std::vector<Result> results;
  int resultsLeftOut = 0;
};

// No control characters, and so no kUnknownCharacter: different children could become one by it.
bool HasUsableNames(const StudentData& data) {
  const SString all = data.className + data.firstName + data.lastName;
  const auto isUsable = [](char c) { return static_cast<uint8_t>(c) >= ' ' || c == '\t'; };
  return !data.className.IsEmpty() && !data.firstName.IsEmpty() &&
         std::ranges::all_of(all.view(), isUsable);
}

std::optional<int16_t> ReadMission(const SCsvLine& line) {
  const auto mission = ReadNumber(line[kMission], kMissionCount);
  return mission == 0 ? std::nullopt : mission;
}

// The file has nothing but the separators where there is no date.
bool IsDateOrNone(const SString& text) {
  return text.SpanIncluding("/-. ") == text || tables::ToDay(ToDbDate(text)) != 0;
}

// Nothing when it is no line of a result, or something in it can't be understood.
std::optional<Result> ReadResult(const SCsvLine& line) {
  const std::optional<int16_t> mission = ReadMission(line);
  const SString& activity = line[kActivity];
  const auto name = std::ranges::find_if(text::kActivityNames, [&](STextId text) {
    return SString(text).CompareNoCase(activity) == 0;
  });
  const SString& date = line[kDate];
  if (!mission || name == std::end(text::kActivityNames) || !IsDateOrNone(date)) {
    return std::nullopt;
  }
  Result result{{.mission = *mission}, date};
  SActivityResult& values = result.values;
  values.activity = static_cast<SActivity>(name - std::begin(text::kActivityNames));

  // What an activity doesn't have isn't taken from the file either. Only a lesson may lack values.
  const size_t valueCount = values.activity == kLesson             ? std::size(kResultValues)
                            : values.activity == kDareZovez        ? 2
                            : values.activity == kMissionCompleted ? 0
                                                                   : 1;
  for (size_t i = 0; i < valueCount; ++i) {
    const bool isAccuracy = i % 2 == 1;  // speeds and accuracies take turns
    const SString& text = line[kFirstValue + i];
    const auto value = text.IsEmpty() ? std::optional<int16_t>(values.activity == kLesson ? -1 : 0)
                                      : ReadNumber(text, isAccuracy ? 100 : INT16_MAX);
    if (!value) return std::nullopt;
    values.*kResultValues[i] = *value;
  }
  return result;
}

// Some write "FirstName" or "first_name".
bool IsSameTitle(SString text, SString title) {
  for (SString* one : {&text, &title}) {
    one->Replace(" ", "");
    one->Replace("_", "");
  }
  return text.CompareNoCase(title) == 0;
}

// The offices of schools have words of their own for names.
bool IsTitleOf(const SString& text, size_t field) {
  constexpr std::pair<Field, const char*> kOtherTitles[] = {
      {kFirstName, "First"}, {kFirstName, "Forename"}, {kFirstName, "Given Name"},
      {kLastName, "Last"},   {kLastName, "Surname"},   {kLastName, "Family Name"}};
  return IsSameTitle(text, kFieldTitles[field]) ||
         std::ranges::any_of(kOtherTitles, [&](const auto& other) {
           return other.first == field && IsSameTitle(text, other.second);
         });
}

bool HasTitleOf(const SCsvLine& titles, size_t field) {
  return std::ranges::any_of(titles, [&](const SString& text) { return IsTitleOf(text, field); });
}

bool HasAllNameTitles(const SCsvLine& line) {
  return HasTitleOf(line, kClass) && HasTitleOf(line, kFirstName) && HasTitleOf(line, kLastName);
}

// Whether the line names the columns. A class list that somebody has typed may begin with a
// student, who has a first name at least, and may be called Last.
bool HasColumnTitles(const SCsvLine& line) {
  return line.size() <= kFirstName || line[kFirstName].IsEmpty() || HasTitleOf(line, kClass) ||
         HasTitleOf(line, kFirstName) || std::ranges::any_of(line, [](const SString& text) {
           return IsSameTitle(text, kFieldTitles[kLastName]);
         });
}

// Whether the names have two titles that nobody knows: then the last ones may come first.
bool AreNamesUnclear(const SCsvLine& titles) {
  return HasTitleOf(titles, kClass) && !HasTitleOf(titles, kFirstName) &&
         !HasTitleOf(titles, kLastName) &&
         std::ranges::count_if(titles, [](const SString& text) { return !text.IsEmpty(); }) > 2;
}

// In which column each field stands, since a list may begin with the last names. A field whose
// title isn't there keeps its column; if another one stands in that, they change places.
std::vector<size_t> FindColumns(const SCsvLine& titles) {
  std::vector<size_t> columns(std::max(kFieldCount, titles.size()));
  std::iota(columns.begin(), columns.end(), size_t{0});
  for (size_t field = 0; field < kFieldCount; ++field) {
    const auto title =
        std::ranges::find_if(titles, [&](const SString& text) { return IsTitleOf(text, field); });
    if (title == titles.end()) continue;
    const auto column = static_cast<size_t>(title - titles.begin());
    std::swap(columns[field], *std::ranges::find(columns, column));
  }
  columns.resize(kFieldCount);
  return columns;
}

// The lines of the students, each with all fields in our order. Blanks that spreadsheets leave are
// gone, those of web pages are plain ones. Nothing when it isn't clear which names are the first.
std::optional<std::vector<SCsvLine>> ArrangeStudentLines(std::vector<SCsvLine> lines) {
  for (SCsvLine& line : lines) {
    for (SString& text : line) {
      text.Replace(SString(host::kNoBreakSpace, 1).c_str(), " ");
      text.Trim();
    }
  }
  std::erase_if(lines,
                [](const SCsvLine& line) { return std::ranges::all_of(line, &SString::IsEmpty); });
  // A list with titles of its own may stand below those of an export, or below a heading.
  const bool hasOwnTitles = lines.size() > 2 && HasAllNameTitles(lines[2]);
  if (hasOwnTitles) lines.erase(lines.begin() + 1);
  const bool hasColumnTitles = lines.size() > 1 && HasColumnTitles(lines[1]);
  if (hasColumnTitles && AreNamesUnclear(lines[1])) return std::nullopt;
  const std::vector<size_t> columns = FindColumns(hasColumnTitles ? lines[1] : SCsvLine());

  std::vector<SCsvLine> arranged;
  for (const SCsvLine& line : lines | std::views::drop(hasColumnTitles ? 2 : 1)) {
    SCsvLine& fields = arranged.emplace_back(kFieldCount);
    for (size_t i = 0; i < kFieldCount; ++i) {
      if (columns[i] < line.size()) fields[i] = line[columns[i]];
    }
  }
  // What is left of the export below that list may have its names in another order.
  const bool isInOrder = columns[kClass] == kClass && columns[kFirstName] == kFirstName &&
                         columns[kLastName] == kLastName;
  const auto isExported = [](const SCsvLine& line) {
    return line[kActivity].CompareNoCase(kCurrentMission) == 0;
  };
  if (hasOwnTitles && !isInOrder && std::ranges::any_of(arranged, isExported)) return std::nullopt;
  return arranged;
}

// The students in the order in which they come in the file. A line may also hold nothing but names,
// or have other things behind them, as the lists of offices do.
std::vector<StudentData> CollectStudents(const std::vector<SCsvLine>& lines) {
  std::vector<StudentData> students;
  std::map<std::pair<std::string, std::string>, size_t> places;
  bool hasProgress = false;
  for (const SCsvLine& line : lines) {
    const auto [place, isNew] = places.try_emplace(
        {MakeNameKey(line[kClass]), MakeNameKey(line[kFirstName], line[kLastName])},
        students.size());
    if (isNew) students.push_back({line[kClass], line[kFirstName], line[kLastName]});
    StudentData& student = students[place->second];
    const auto values = line | std::views::drop(kActivity);
    if (line[kActivity].CompareNoCase(kCurrentMission) == 0) {
      student.currentMission = ReadMission(line).value_or(1);
      hasProgress = true;
    } else if (std::optional<Result> result = ReadResult(line)) {
      student.results.push_back(*std::move(result));
      hasProgress = true;
    } else if (!std::ranges::all_of(values, &SString::IsEmpty)) {
      ++student.resultsLeftOut;
    }
  }
  if (!hasProgress) {
    for (StudentData& student : students) student.resultsLeftOut = 0;
  }
  return students;
}

// What is done, and where he goes on.
void SetProgress(const StudentData& data, STeacherOptionsDob* options) {
  STeacherOptionsGameDob& progress = options->gameOptions;
  for (const Result& result : data.results) {
    progress.SetActivityDone(result.values.activity, result.values.mission, true);
  }
  if (data.currentMission) progress.Set(progress.currentMissionNumber, *data.currentMission);
  // A course that is complete has to be known as such, or the next result would complete it once
  // more.
  const int16_t mission = progress.currentMissionNumber;
  progress.Set(progress.allMissionsCompleted,
               mission == GetLastMission(*options) && IsMissionComplete(*options, mission));
}

SAdmission Import(SProgressDatabase& database, const StudentData& data) {
  SUserStore& store = database.GetStore();
  SLoginNameObj classLogin;
  const SAdmission ofClass = store.AdmitClass(data.className, &classLogin);
  if (ofClass == SAdmission::kNoRoom || ofClass == SAdmission::kFailed) return ofClass;
  SNewcomer newcomer{data.firstName, data.lastName, data.results, {}};
  if (!AccessTeacherOptionsFile(store, &classLogin, nullptr, newcomer.options)) {
    return SAdmission::kFailed;
  }
  SetProgress(data, &newcomer.options);
  return BringStudentIn(database, classLogin, newcomer);
}

}  // namespace

std::optional<std::vector<SCsvLine>> ExportStudentData(SProgressDatabase& database,
                                                       const std::vector<SClassMembers>& classes) {
  if (!database.OpenDatabase()) return std::nullopt;
  const SBusyCursor busy(database.GetHost());
  const auto addUp = [](size_t sum, const auto& members) { return sum + members.students.size(); };
  Exporter exporter(database, std::accumulate(classes.begin(), classes.end(), size_t{0}, addUp));
  for (const SClassMembers& members : classes) {
    if (!exporter.Add(members)) return std::nullopt;
  }
  return exporter.Finish();
}

bool HasOtherSeparators(const std::vector<SCsvLine>& lines) {
  const auto isUndivided = [](const SCsvLine& line) {
    return line.size() == 1 && line[0].FindOneOf(";\t") >= 0;
  };
  return std::ranges::any_of(lines | std::views::take(2), isUndivided);
}

std::optional<SImportCount> ImportStudentData(SProgressDatabase& database,
                                              const std::vector<SCsvLine>& lines) {
  if (!lines.empty() && lines[0][kClass].CompareNoCase(kTitle) != 0) return std::nullopt;
  SDatabaseHost& host = database.GetHost();
  const SBusyCursor busy(host);
  const std::optional<std::vector<SCsvLine>> arranged = ArrangeStudentLines(lines);
  SImportCount count{.areNamesUnclear = !arranged};
  if (!arranged) return count;
  std::set<std::string> fullClasses;  // the store need not say it for each student
  const std::vector<StudentData> students = CollectStudents(*arranged);
  for (const StudentData& student : students) {
    SString name = FormatPersonName(student.firstName, student.lastName);
    name.Trim();
    host.ShowProgress(SString().FormatArgs(text::kImporting, name), count.total, students.size());
    ++count.total;
    if (count.isStopped) continue;
    if (!HasUsableNames(student)) {
      count.leftOut.hadNoUsableName.push_back(name.IsEmpty() ? student.className : name);
      continue;
    }
    const std::string classKey = MakeNameKey(student.className);
    const SAdmission admission =
        fullClasses.contains(classKey) ? SAdmission::kNoRoom : Import(database, student);
    count.leftOut.Note(admission, name);
    if (admission == SAdmission::kAdded) {
      ++count.imported;
      count.resultsLeftOut += student.resultsLeftOut;
    }
    if (admission == SAdmission::kNoRoom) fullClasses.insert(classKey);
    count.isStopped = admission == SAdmission::kFailed;
  }
  return count;
}
