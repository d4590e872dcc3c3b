#include "bench/data/database/school.h"

#include <stdlib.h>

#include <filesystem>

#include "data/database/roster_rows.h"

namespace {

namespace fs = std::filesystem;

constexpr int kStudentsOfClass = 27;
constexpr size_t kErrorSize = 2000;  // what the errors by key of a lesson take

void Check(bool isDone) {
  if (!isDone) std::abort();
}

struct Place {
  uint32_t classId, studentId;
};

std::vector<Place> AddPeople(SProgressDatabase& database) {
  SUserStore& store = database.GetStore();
  RosterRows rows(database);
  std::vector<Place> places;
  for (int i = 0; i < kStudents; ++i) {
    const SLoginNameObj classLogin = ClassOf(i), student = StudentOf(i);
    if (i == 0 || !ClassOf(i - 1).IsSameAs(classLogin)) Check(store.AddClass(classLogin.firstName));
    Check(store.AddStudent(classLogin, student.firstName, student.lastName));
    if (i + 1 < kStudents && ClassOf(i + 1).IsSameAs(classLogin)) continue;
    Check(rows.SyncStudentRows(classLogin));
    const uint32_t id = rows.FindClass(store.GetPlace(&classLogin)).value();
    const RosterRows::Members members = rows.ListStudents(id);
    for (const RosterRows::Member& row : members.value()) places.push_back({id, row.id});
  }
  return places;
}

void AddResult(tables::Table& results, tables::Table& errors, const Place& place, int student,
               int number) {
  const SActivityResult result = ResultOf(student, number);
  const double id = results.GetRowCount() + 1;
  uint32_t errorId = 0;
  if (result.activity == kLesson) {
    errorId = errors.GetRowCount() + 1;
    Check(errors.StartAppend() && errors.FindField("ID")->SetNumber(errorId));
    errors.FindField("ERRORDOB")->ChangeMemo()->assign(kErrorSize, '\0');
    Check(errors.Append());
  }
  Check(results.StartAppend());
  const std::pair<const char*, double> values[] = {{"ID", id},
                                                   {"TEACHERID", 1},
                                                   {"CLASSID", place.classId},
                                                   {"STUDENTID", place.studentId},
                                                   {"MISSIONNO", result.mission},
                                                   {"ACTID", result.activity},
                                                   {"SCOREWPM", result.scoreWpm},
                                                   {"ACCURACY", result.accuracy},
                                                   {"ERRORID", errorId}};
  for (const auto& [name, value] : values) Check(results.FindField(name)->SetNumber(value));
  for (const char* name : {"AVGWPM", "AVGACC", "POSTWPM", "POSTACC"}) {
    Check(results.FindField(name)->SetNumber(-1));
  }
  const int month = 1 + number * 10 / kResultsOfStudent, day = 1 + number % 28;
  Check(results.FindField("DATESTAMP")
            ->SetText(SString().Format("2002%02d%02d", month, day).view()) &&
        results.Append());
}

// The rows come in without tags, which are built when the tables are opened next: that takes
// seconds instead of minutes.
void Make(const std::string& folder) {
  SDatabaseHost host;
  SUserStore store;
  store.SetDataFolder(folder);
  SProgressDatabase database(store, host);
  Check(database.OpenDatabase());
  const std::vector<Place> places = AddPeople(database);
  database.CloseDatabase();
  {
    STPWDBConnection connection(host);
    connection.SetFolder(folder + "Classes.tpw/Database");
    connection.OpenAll(false);
    Check(connection.Open());
    tables::Table& results = *connection.FindTable("MasterRs")->GetTable();
    tables::Table& errors = *connection.FindTable("Error")->GetTable();
    for (int number = 0; number < kResultsOfStudent; ++number) {
      for (int i = 0; i < kStudents; ++i) AddResult(results, errors, places[i], i, number);
    }
  }
  Check(database.OpenDatabase());
}

const std::string& GetSchoolFolder() {
  static const std::string folder = fs::read_symlink("/proc/self/exe").parent_path() / "school/";
  if (!fs::exists(folder)) {
    const std::string draft = folder.substr(0, folder.size() - 1) + ".draft/";
    fs::remove_all(draft);
    fs::create_directory(draft);
    Make(draft);
    fs::rename(draft, folder);
  }
  return folder;
}

std::string CopySchool() {
  std::string pattern = GetSchoolFolder() + "../copy_XXXXXX";
  const std::string copy = std::string(mkdtemp(pattern.data())) + "/";
  fs::copy(GetSchoolFolder(), copy, fs::copy_options::recursive);
  for (const auto& entry : fs::recursive_directory_iterator(GetSchoolFolder())) {
    if (entry.path().extension() != ".dbf") continue;
    // The tags know their table by its time.
    fs::last_write_time(copy + fs::relative(entry, GetSchoolFolder()).string(),
                        entry.last_write_time());
  }
  return copy;
}

}  // namespace

SLoginNameObj ClassOf(int student) {
  const int number = student < kLargeClass ? 0 : 1 + (student - kLargeClass) / kStudentsOfClass;
  const std::string text = std::to_string(number);
  return {"Class " + text, "", "Class" + text};
}

SLoginNameObj StudentOf(int student) { return {"Student", std::to_string(student), ""}; }

SActivityResult ResultOf(int student, int number) {
  constexpr int kActivities = kZidoviduziDadeva + 1;
  return {.activity = static_cast<SActivity>(number % kActivities),
          .mission = static_cast<int16_t>(1 + number / kActivities % kMissionCount),
          .scoreWpm = static_cast<int16_t>(20 + student % 30),
          .accuracy = static_cast<int16_t>(70 + (student + number) % 30)};
}

School::School() : folder_(CopySchool()) {
  store.SetDataFolder(folder_);
  Check(database.OpenDatabase());
}

School::~School() {
  database.CloseDatabase();
  fs::remove_all(folder_);
}

void School::TouchTables() {
  for (const auto& entry : fs::recursive_directory_iterator(folder_)) {
    if (entry.path().extension() == ".dbf") {
      fs::last_write_time(entry, fs::file_time_type::clock::now());
    }
  }
}
