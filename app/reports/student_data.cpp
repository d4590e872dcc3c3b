#include "app/reports/student_data.h"

#include <algorithm>
#include <iterator>
#include <map>

#include "app/shell/course.h"
#include "data/database/progress_reports.h"
#include "data/database/result_recorder.h"
#include "data/database/roster_rows.h"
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

SString GetField(const SCsvLine& line, size_t field) {
  return field < line.size() ? line[field] : SString();
}

// -1 for what is no such number.
int16_t GetNumber(const SCsvLine& line, size_t field) {
  int32_t number = -1;
  const bool isNumber = GetField(line, field).ToLong(&number);
  return isNumber && number >= 0 && number <= INT16_MAX ? static_cast<int16_t>(number) : -1;
}

// --- Export

class Exporter {
 public:
  explicit Exporter(SProgressDatabase& database) : database_(database) {
    lines_.emplace_back(kFieldCount)[0] = kTitle;
    lines_.emplace_back(std::begin(kFieldTitles), std::end(kFieldTitles));
  }

  void Add(const SClassMembers& members);
  std::vector<SCsvLine> Finish() { return std::move(lines_); }

 private:
  void AddStudent(const SLoginNameObj& classLogin, const SLoginNameObj& student);
  SCsvLine& AddLine(const SLoginNameObj& classLogin, const SLoginNameObj& student, int16_t mission,
                    const SString& date, const SString& activity);

  SProgressDatabase& database_;
  ProgressReports reports_{database_, SFileSpec()};
  std::vector<SCsvLine> lines_;
};

// A class that has no results yet isn't in the database: its reports are empty.
void Exporter::Add(const SClassMembers& members) {
  reports_.SetSelection({members.classLogin, {}});
  reports_.SelectClassInDatabase(true);
  reports_.SelectStudentsInDatabase(true);
  for (const SLoginNameObj& student : members.students) AddStudent(members.classLogin, student);
}

void Exporter::AddStudent(const SLoginNameObj& classLogin, const SLoginNameObj& student) {
  const SDatabaseTexts& texts = database_.GetHost().texts;
  SReportRows rows = reports_.QueryMaintenanceResults({.student = student}, true);
  std::stable_sort(rows.begin(), rows.end(),
                   [](const auto& a, const auto& b) { return a.mission < b.mission; });
  for (const SixStringRecord& row : rows) {
    if (row.activity < 0 || row.activity >= std::ssize(texts.activityNames)) continue;
    SCsvLine& line = AddLine(classLogin, student, row.mission, row.date,
                             SString::FromTable(texts.activityNames[row.activity]));
    for (size_t i = 0; i < std::size(kRowValues); ++i) {
      line[kFirstValue + i] = ToCsvField(row.*kRowValues[i]);
    }
  }
  STeacherOptionsDob options;
  AccessTeacherOptionsFile(database_.GetStore(), &classLogin, &student, options);
  AddLine(classLogin, student, options.gameOptions.currentMissionNumber, tables::Today(),
          kCurrentMission);
}

SCsvLine& Exporter::AddLine(const SLoginNameObj& classLogin, const SLoginNameObj& student,
                            int16_t mission, const SString& date, const SString& activity) {
  SCsvLine& line = lines_.emplace_back(kFieldCount);
  line[kClass] = classLogin.GetDisplayName();
  line[kFirstName] = student.firstName;
  line[kLastName] = student.lastName;
  line[kMission] = ToCsvField(mission);
  line[kDate] = FormatDbDate(date, database_.GetHost().texts);
  line[kActivity] = activity;
  return line;
}

// --- Import

struct Result {
  SActivityResult values;
  SString activityName;
  SString date;
};

struct StudentData {
  SString className;
  SString firstName;
  SString lastName;
  int16_t currentMission = 1;
  std::vector<Result> results;
};

bool IsName(const SString& text) {
  return std::all_of(text.view().begin(), text.view().end(),
                     [](char c) { return static_cast<uint8_t>(c) >= ' ' || c == '\t'; });
}
bool IsBlank(const SString& text) { return text.SpanIncluding(" \t") == text; }

bool IsMission(int16_t number) { return number >= 1 && number <= kMissionCount; }

// Nothing when it is no line of a result.
std::optional<Result> ReadResult(const SCsvLine& line, const SDatabaseTexts& texts) {
  Result result{
      {.mission = GetNumber(line, kMission)}, GetField(line, kActivity), GetField(line, kDate)};
  SActivityResult& values = result.values;
  const auto name =
      std::find_if(std::begin(texts.activityNames), std::end(texts.activityNames),
                   [&](int text) { return SString::FromTable(text) == result.activityName; });
  if (name == std::end(texts.activityNames) || !IsMission(values.mission)) return std::nullopt;
  values.activity = static_cast<SActivity>(name - std::begin(texts.activityNames));

  // What an activity doesn't have isn't taken from the file either.
  const size_t valueCount = values.activity == kLesson             ? std::size(kResultValues)
                            : values.activity == kDareZovez        ? 2
                            : values.activity == kMissionCompleted ? 0
                                                                   : 1;
  for (size_t i = 0; i < valueCount; ++i) {
    values.*kResultValues[i] = GetNumber(line, kFirstValue + i);
  }
  return result;
}

// The students in the order in which they come in the file.
std::vector<StudentData> CollectStudents(const std::vector<SCsvLine>& lines,
                                         const SDatabaseTexts& texts) {
  std::vector<StudentData> students;
  std::map<std::string, size_t> places;
  for (size_t i = 2; i < lines.size(); ++i) {
    const SCsvLine& line = lines[i];
    const SString className = GetField(line, kClass);
    const SString firstName = GetField(line, kFirstName);
    const SString lastName = GetField(line, kLastName);
    const bool isUsable =
        IsName(className + firstName + lastName) && !IsBlank(className) && !IsBlank(firstName);
    const bool isCurrentMission = GetField(line, kActivity) == kCurrentMission;
    std::optional<Result> result = ReadResult(line, texts);
    if (!isUsable || !(isCurrentMission || result)) continue;

    const std::string key = host::ToUpper(className + "\n" + FormatPersonName(firstName, lastName));
    const auto [place, isNew] = places.try_emplace(key, students.size());
    if (isNew) students.push_back({className, firstName, lastName});
    StudentData& student = students[place->second];
    if (result) student.results.push_back(*std::move(result));
    if (const int16_t mission = GetNumber(line, kMission); isCurrentMission) {
      student.currentMission = IsMission(mission) ? mission : 1;
    }
  }
  return students;
}

class Importer {
 public:
  explicit Importer(SProgressDatabase& database);

  // False when somebody of that name is there, or he can't be added.
  bool Import(const StudentData& data);

 private:
  struct Class {
    SLoginNameObj login;
    SLoginList students;
    bool isRead = false;
    bool isClosed = false;  // nobody can be added
  };

  Class& GetClass(const SString& name);
  void ReadClass(Class& place);
  bool RecordResults(const Class& place, const StudentData& data);
  bool SaveProgress(const Class& place, const SLoginNameObj& student, const StudentData& data);

  SProgressDatabase& database_;
  SUserStore& store_;
  RosterRows roster_;
  uint32_t teacherId_ = 0;  // 0: nothing can be imported
  std::vector<Class> classes_;
};

// Rows of classes and students who have left go first. Otherwise newcomers of the same name would
// get their results.
Importer::Importer(SProgressDatabase& database)
    : database_(database), store_(database.GetStore()), roster_(database) {
  SLoginList classes;
  if (!database.OpenDatabase() || !store_.ReadClassList(&classes)) return;
  const uint32_t teacherId = roster_.FindOrAddTeacher(roster_.GetTeacherName());
  if (!roster_.SyncClassRows(teacherId)) return;
  teacherId_ = teacherId;
  for (const SLoginNameObj& login : classes) classes_.push_back({login, {}});
}

void Importer::ReadClass(Class& place) {
  place.isRead = true;
  const uint32_t id = roster_.FindOrAddClass(teacherId_, place.login.GetDisplayName());
  place.isClosed = id == 0 || !store_.ReadStudentList(&place.students, place.login) ||
                   !roster_.SyncStudentRows(place.login, id);
}

Importer::Class& Importer::GetClass(const SString& name) {
  const auto found = std::find_if(classes_.begin(), classes_.end(), [&](const Class& place) {
    return place.login.MatchesName(name, "");
  });
  if (found != classes_.end()) {
    if (!found->isRead) ReadClass(*found);
    return *found;
  }
  Class& added = classes_.emplace_back(Class{{name, "", ""}, {}});
  if (store_.AddClass(name, &added.login)) {
    ReadClass(added);
  } else {
    added.isRead = added.isClosed = true;
  }
  return added;
}

bool Importer::Import(const StudentData& data) {
  if (teacherId_ == 0) return false;
  Class& place = GetClass(data.className);
  const auto isHe = [&](const SLoginNameObj& student) {
    return student.MatchesName(data.firstName, data.lastName);
  };
  if (place.isClosed || std::any_of(place.students.begin(), place.students.end(), isHe)) {
    return false;
  }
  // The store says that a class is full, but need not say it for each student.
  const int limit = store_.GetSettings().maxStudents;
  place.isClosed = limit >= 0 && std::ssize(place.students) >= limit;

  // First the results, then the student: when the import breaks off between the two, the next one
  // removes these results and begins anew. The other way round it would find him there and leave
  // him without any.
  SLoginNameObj added;
  if (!(place.isClosed || RecordResults(place, data)) ||
      !store_.AddStudent(place.login, data.firstName, data.lastName, &added)) {
    return false;
  }
  place.students.push_back(added);
  return SaveProgress(place, added, data);
}

bool Importer::RecordResults(const Class& place, const StudentData& data) {
  ResultRecorder recorder(database_);
  return std::all_of(data.results.begin(), data.results.end(), [&](const Result& result) {
    return recorder.RecordImportedResult(place.login.GetDisplayName(),
                                         {data.firstName, data.lastName, ""}, result.activityName,
                                         result.date, result.values);
  });
}

// Stores what is done and where he goes on.
bool Importer::SaveProgress(const Class& place, const SLoginNameObj& student,
                            const StudentData& data) {
  STeacherOptionsDob options;
  if (!AccessTeacherOptionsFile(store_, &place.login, &student, options)) return false;
  STeacherOptionsGameDob& progress = options.gameOptions;
  for (const Result& result : data.results) {
    progress.SetActivityDone(result.values.activity, result.values.mission, true);
  }
  progress.Set(progress.currentMissionNumber, data.currentMission);
  // Or else the next result would complete the course once more.
  progress.Set(progress.allMissionsCompleted, data.currentMission == GetLastMission(options) &&
                                                  IsMissionComplete(options, data.currentMission));
  return SaveProgressOfNewcomer(store_, place.login, student, options);
}

}  // namespace

std::optional<std::vector<SCsvLine>> ExportStudentData(SProgressDatabase& database,
                                                       const std::vector<SClassMembers>& classes) {
  if (!database.OpenDatabase()) return std::nullopt;
  const SBusyCursor busy(database.GetHost());
  Exporter exporter(database);
  for (const SClassMembers& members : classes) exporter.Add(members);
  return exporter.Finish();
}

std::optional<SImportCount> ImportStudentData(SProgressDatabase& database,
                                              const std::vector<SCsvLine>& lines) {
  if (!lines.empty() && GetField(lines[0], kClass).CompareNoCase(kTitle) != 0) return std::nullopt;
  const SBusyCursor busy(database.GetHost());
  Importer importer(database);
  SImportCount count;
  for (const StudentData& student : CollectStudents(lines, database.GetHost().texts)) {
    ++count.total;
    if (importer.Import(student)) ++count.imported;
  }
  return count;
}
