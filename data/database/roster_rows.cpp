#include "data/database/roster_rows.h"

#include <algorithm>
#include <set>

namespace {

using Found = RosterRows::Found;
using Members = RosterRows::Members;

SLoginNameObj GetName(const SDBClassDob& row) { return {row.name, "", ""}; }
SLoginNameObj GetName(const SDBStudentDob& row) { return {row.firstName, row.lastName, ""}; }

// The rows that have `id` in the column by which the tag goes.
template <class Row>
Members List(SProgressDatabase& database, STPWDBTableQuery<Row>& query, const char* tag,
             uint32_t Row::*column, uint32_t id) {
  const SReadWatch watch(database);
  const SOpenQuery open(query, SOpenQuery::kRead);
  std::vector<RosterRows::Member> members;
  const bool isListed = open && query.ForEachRowWith(tag, column, id, [&](const Row& row) {
    members.push_back({row.id, GetName(row)});
    return true;
  });
  return isListed && watch.IsAllRead() ? Members(std::move(members)) : std::nullopt;
}

// Finds the row of the example that was set: the one with the name as it is written, or else one
// with the same name. "Mary Ann" "Lee" is "Mary" "Ann Lee".
template <class Row>
Found Find(SProgressDatabase& database, STPWDBTableQuery<Row>& query, const char* tag) {
  const SReadWatch watch(database);
  const SOpenQuery open(query, SOpenQuery::kRead);
  if (!open) return std::nullopt;
  if (query.FindBy(tag) || query.FindBy("PersonTag")) return query.row.id;
  return watch.IsAllRead() ? Found(0) : std::nullopt;
}

// The places of the rows that have one of the numbers in the column by which the tag goes.
std::vector<uint32_t> FindRows(STableQuery& query, const char* tag,
                               const std::vector<uint32_t>& numbers) {
  std::vector<uint32_t> rows;
  for (const uint32_t number : numbers) {
    std::ranges::copy(query.FindRows(tag, number), std::back_inserter(rows));
  }
  return rows;
}

// What hung on the rows has to be gone for good before they go themselves.
bool DeleteRows(SProgressDatabase& database, STableQuery& query, const std::vector<uint32_t>& ids) {
  const SReadWatch watch(database);
  const SOpenQuery open(query, SOpenQuery::kLocked);
  const std::vector<uint32_t> rows = FindRows(query, "IDTag", ids);
  return open && watch.IsAllRead() && database.FlushToDisk() && query.DeleteRows(rows);
}

}  // namespace

// --- Listing

Members RosterRows::ListClasses(uint32_t teacherId) {
  return List(database_, database_.GetClasses(), "TchrIDTag", &SDBClassDob::teacherId, teacherId);
}

Members RosterRows::ListStudents(uint32_t classId) {
  return List(database_, database_.GetStudents(), "ClIDTag", &SDBStudentDob::classId, classId);
}

bool RosterRows::HasClasses() {
  const SOpenQuery open(database_.GetClasses(), SOpenQuery::kRead);
  return !open || database_.GetClasses().RecordCount() > 0;
}

// --- Finding

Found RosterRows::FindTeacher(const SString& name) {
  if (!database_.GetTeachers()) return 1;
  STPWDBTeacherQuery& teachers = *database_.GetTeachers();
  teachers.example.name = CutName(name);
  return Find(database_, teachers, "NameTag");
}

Found RosterRows::FindClass(uint32_t teacherId, const SString& name) {
  STPWDBClassQuery& classes = database_.GetClasses();
  classes.example.teacherId = teacherId;
  classes.example.name = CutName(name);
  return Find(database_, classes, "TchrClTag");
}

Found RosterRows::FindStudent(uint32_t classId, const SString& lastName, const SString& firstName) {
  STPWDBStudentQuery& students = database_.GetStudents();
  students.example.classId = classId;
  students.example.lastName = CutName(lastName);
  students.example.firstName = CutName(firstName);
  return Find(database_, students, "ClStuTag");
}

Found RosterRows::FindClass(const SRosterPlace& place) {
  const Found teacher = FindTeacher(place.teacher);
  return teacher > 0u ? FindClass(*teacher, place.className) : teacher;
}

Found RosterRows::FindStudent(const SRosterPlace& place) {
  const Found classId = FindClass(place);
  return classId > 0u ? FindStudent(*classId, place.lastName, place.firstName) : classId;
}

// --- Adding

uint32_t RosterRows::FindOrAddTeacher(const SString& name) {
  if (!database_.GetTeachers()) return 1;
  STPWDBTeacherQuery& teachers = *database_.GetTeachers();
  const SOpenQuery open(teachers, SOpenQuery::kLocked);
  if (!open) return 0;
  if (const Found found = FindTeacher(name); found != 0u) return found.value_or(0);
  teachers.added.name = CutName(name);
  return teachers.Append() ? teachers.row.id : 0;
}

uint32_t RosterRows::FindOrAddClass(uint32_t teacherId, const SString& name) {
  STPWDBClassQuery& classes = database_.GetClasses();
  const SOpenQuery open(classes, SOpenQuery::kLocked);
  if (!open || teacherId == 0) return 0;
  if (const Found found = FindClass(teacherId, name); found != 0u) return found.value_or(0);
  classes.added.teacherId = teacherId;
  classes.added.name = CutName(name);
  return classes.Append() ? classes.row.id : 0;
}

uint32_t RosterRows::FindOrAddStudent(uint32_t classId, const SString& lastName,
                                      const SString& firstName) {
  const SOpenQuery open(database_.GetStudents(), SOpenQuery::kLocked);
  if (!open || classId == 0) return 0;
  const Found found = FindStudent(classId, lastName, firstName);
  return found == 0u ? AddStudent(classId, lastName, firstName) : found.value_or(0);
}

// The query is open and locked.
uint32_t RosterRows::AddStudent(uint32_t classId, const SString& lastName,
                                const SString& firstName) {
  STPWDBStudentQuery& students = database_.GetStudents();
  students.added.classId = classId;
  students.added.lastName = CutName(lastName);
  students.added.firstName = CutName(firstName);
  return students.Append() ? students.row.id : 0;
}

// --- Mirroring

bool RosterRows::SyncTeacherRows() {
  const std::optional<SRoll> roll = database_.GetStore().ReadTeacherRoll();
  return roll && std::ranges::all_of(roll->people, [this](const SLoginNameObj& login) {
           return FindOrAddTeacher(login.GetDisplayName()) != 0;
         });
}

bool RosterRows::SyncClassRows() {
  const std::optional<SRoll> roll = database_.GetStore().ReadClassRoll();
  const uint32_t teacherId = roll ? FindOrAddTeacher(roll->place.teacher) : 0;
  return teacherId != 0 && std::ranges::all_of(roll->people, [&](const SLoginNameObj& login) {
           return FindOrAddClass(teacherId, login.GetDisplayName()) != 0;
         });
}

bool RosterRows::SyncStudentRows(const SLoginNameObj& classLogin) {
  std::optional<SRoll> roll = database_.GetStore().ReadStudentRoll(classLogin);
  if (!roll) return false;
  const uint32_t classId =
      FindOrAddClass(FindOrAddTeacher(roll->place.teacher), roll->place.className);
  const SOpenQuery open(database_.GetStudents(), SOpenQuery::kLocked);
  const Members rows = open && classId != 0 ? ListStudents(classId) : std::nullopt;
  if (!rows) return false;
  std::set<std::string> withRow;
  for (const Member& row : *rows) withRow.insert(row.name.GetNameKey());
  std::erase_if(roll->people,
                [&](const SLoginNameObj& person) { return withRow.contains(person.GetNameKey()); });
  // Reports list students in the order of their numbers, so who is new gets his by the alphabet.
  std::ranges::stable_sort(roll->people, [](const SLoginNameObj& a, const SLoginNameObj& b) {
    return a.GetDisplayName().CompareNoCase(b.GetDisplayName()) < 0;
  });
  return std::ranges::all_of(roll->people, [&](const SLoginNameObj& login) {
    return AddStudent(classId, login.lastName, login.firstName) != 0;
  });
}

// --- Deleting

bool RosterRows::DeleteTeacherRow(uint32_t id) {
  const Members classes = ListClasses(id);
  return classes && (!classes->empty() || DeleteRows(database_, *database_.GetTeachers(), {id}));
}

bool RosterRows::DeleteClassRow(uint32_t id) {
  const Members students = ListStudents(id);
  return students && (!students->empty() || DeleteRows(database_, database_.GetClasses(), {id}));
}

bool RosterRows::DeleteStudentRows(const std::vector<uint32_t>& ids) {
  const SReadWatch watch(database_);
  const SOpenQuery open(database_.GetResults(), SOpenQuery::kLocked);
  const std::vector<uint32_t> results = FindRows(database_.GetResults(), "StuIDTag", ids);
  return open && watch.IsAllRead() && database_.DeleteResults(results) &&
         DeleteRows(database_, database_.GetStudents(), ids);
}
