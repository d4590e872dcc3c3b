#include "data/database/roster_rows.h"

#include <algorithm>

namespace {

// A name as the tables keep it.
SString ToColumn(const SString& name) {
  SString cut = name.Left(kNameWidth);
  cut.TrimRight();
  return cut;
}

SString GetRowName(const SDBTeacherDob& row) { return ToColumn(row.name); }
SString GetRowName(const SDBClassDob& row) { return ToColumn(row.name); }
SString GetRowName(const SDBStudentDob& row) {
  return FormatPersonName(ToColumn(row.firstName), ToColumn(row.lastName));
}

SString GetGroupName(const SLoginNameObj& login) { return ToColumn(login.GetDisplayName()); }
SString GetStudentName(const SLoginNameObj& login) {
  return FormatPersonName(ToColumn(login.firstName), ToColumn(login.lastName));
}

using NameGetter = SString (*)(const SLoginNameObj&);

SLoginList::const_iterator FindByName(const SLoginList& list, const SString& name,
                                      NameGetter getName) {
  return std::find_if(list.begin(), list.end(), [&](const SLoginNameObj& login) {
    return getName(login).CompareNoCase(name) == 0;
  });
}

int64_t CountByName(const SLoginList& list, const SString& name, NameGetter getName) {
  return std::count_if(list.begin(), list.end(), [&](const SLoginNameObj& login) {
    return getName(login).CompareNoCase(name) == 0;
  });
}

// Takes the first one of that name out of the list.
bool TakeByName(SLoginList* list, const SString& name, NameGetter getName) {
  const auto found = FindByName(*list, name, getName);
  if (found == list->end()) return false;
  list->erase(found);
  return true;
}

}  // namespace

// --- Finding and adding

SString RosterRows::GetTeacherName() const {
  const SLoginNameObj* const teacher = database_.GetStore().GetCurrentTeacher();
  return teacher ? teacher->GetDisplayName() : MakeDefaultTeacherLogin().GetDisplayName();
}

bool RosterRows::HasClasses() {
  const SOpenQuery open(database_.GetClasses(), SOpenQuery::kRead);
  return open && database_.GetClasses().RecordCount() > 0;
}

bool RosterRows::SelectTeacher(const SString& name) {
  STPWDBTeacherQuery& teachers = *database_.GetTeachers();
  teachers.example.name = ToColumn(name);
  return teachers.FindBy("NameTag");
}

bool RosterRows::SelectClass(uint32_t teacherId, const SString& name) {
  STPWDBClassQuery& classes = database_.GetClasses();
  classes.example.teacherId = teacherId;
  classes.example.name = ToColumn(name);
  return classes.FindBy("TchrClTag");
}

bool RosterRows::SelectStudent(uint32_t classId, const SString& lastName,
                               const SString& firstName) {
  STPWDBStudentQuery& students = database_.GetStudents();
  students.example.classId = classId;
  students.example.lastName = ToColumn(lastName);
  students.example.firstName = ToColumn(firstName);
  return students.FindBy("ClStuTag");
}

uint32_t RosterRows::FindTeacher(const SString& name) {
  if (!database_.GetTeachers()) return 1;
  const SOpenQuery open(*database_.GetTeachers(), SOpenQuery::kRead);
  return open && SelectTeacher(name) ? database_.GetTeachers()->row.id : 0;
}

uint32_t RosterRows::FindClass(uint32_t teacherId, const SString& name) {
  const SOpenQuery open(database_.GetClasses(), SOpenQuery::kRead);
  return open && SelectClass(teacherId, name) ? database_.GetClasses().row.id : 0;
}

uint32_t RosterRows::FindStudent(uint32_t classId, const SString& lastName,
                                 const SString& firstName) {
  const SOpenQuery open(database_.GetStudents(), SOpenQuery::kRead);
  return open && SelectStudent(classId, lastName, firstName) ? database_.GetStudents().row.id : 0;
}

uint32_t RosterRows::FindOrAddTeacher(const SString& name) {
  if (!database_.GetTeachers()) return 1;
  STPWDBTeacherQuery& teachers = *database_.GetTeachers();
  const SOpenQuery open(teachers, SOpenQuery::kLocked);
  if (!open) return 0;
  teachers.added.name = ToColumn(name);
  return SelectTeacher(name) || teachers.Append() ? teachers.row.id : 0;
}

uint32_t RosterRows::FindOrAddClass(uint32_t teacherId, const SString& name) {
  STPWDBClassQuery& classes = database_.GetClasses();
  const SOpenQuery open(classes, SOpenQuery::kLocked);
  if (!open || teacherId == 0) return 0;
  classes.added.teacherId = teacherId;
  classes.added.name = ToColumn(name);
  return SelectClass(teacherId, name) || classes.Append() ? classes.row.id : 0;
}

uint32_t RosterRows::FindOrAddStudent(uint32_t classId, const SString& lastName,
                                      const SString& firstName) {
  STPWDBStudentQuery& students = database_.GetStudents();
  const SOpenQuery open(students, SOpenQuery::kLocked);
  if (!open || classId == 0) return 0;
  students.added.classId = classId;
  students.added.lastName = ToColumn(lastName);
  students.added.firstName = ToColumn(firstName);
  return SelectStudent(classId, lastName, firstName) || students.Append() ? students.row.id : 0;
}

// --- Mirroring. Each row takes the entry of its name out of the list, and goes when there is none;
// what is left in the list gets new rows.
//
// The table is locked before the list is read: somebody whom another computer adds in between would
// have a row, but no entry.

bool RosterRows::SyncTeacherRows() {
  if (!database_.GetTeachers()) return false;
  const SOpenQuery open(*database_.GetTeachers(), SOpenQuery::kLocked);
  SLoginList list;
  if (!open || !database_.GetStore().ReadTeacherList(&list) || list.empty()) return false;
  const bool isDone = database_.GetTeachers()->ForEachRow([&](const SDBTeacherDob& row) {
    return TakeByName(&list, GetRowName(row), GetGroupName) || DeleteTeacherRows();
  });
  return isDone && std::all_of(list.begin(), list.end(), [this](const SLoginNameObj& login) {
           return FindOrAddTeacher(login.GetDisplayName()) != 0;
         });
}

bool RosterRows::SyncClassRows(uint32_t teacherId) {
  const SOpenQuery open(database_.GetClasses(), SOpenQuery::kLocked);
  // There is always a class, so an empty list is one that couldn't be read.
  SLoginList list;
  if (!open || !database_.GetStore().ReadClassList(&list) || list.empty()) return false;
  const bool isDone = database_.GetClasses().ForEachRow([&](const SDBClassDob& row) {
    if (database_.GetTeachers() && row.teacherId != teacherId) return true;
    return TakeByName(&list, GetRowName(row), GetGroupName) || DeleteClassRows();
  });
  return isDone && std::all_of(list.begin(), list.end(), [&](const SLoginNameObj& login) {
           return FindOrAddClass(teacherId, login.GetDisplayName()) != 0;
         });
}

bool RosterRows::SyncStudentRows(const SLoginNameObj& classLogin, uint32_t classId) {
  const SOpenQuery open(database_.GetStudents(), SOpenQuery::kLocked);
  SLoginList list;
  if (!open || classLogin.folderName.IsEmpty() ||
      !database_.GetStore().ReadStudentList(&list, classLogin)) {
    return false;
  }
  const bool isDone = database_.GetStudents().ForEachRow([&](const SDBStudentDob& row) {
    if (row.classId != classId) return true;
    return TakeByName(&list, GetRowName(row), GetStudentName) || DeleteStudentRows();
  });
  // Reports list students in the order of their numbers, so who is new gets his by the alphabet.
  std::stable_sort(list.begin(), list.end(), [](const SLoginNameObj& a, const SLoginNameObj& b) {
    return a.GetDisplayName().CompareNoCase(b.GetDisplayName()) < 0;
  });
  return isDone && std::all_of(list.begin(), list.end(), [&](const SLoginNameObj& login) {
           return FindOrAddStudent(classId, login.lastName, login.firstName) != 0;
         });
}

// --- Deleting. Deleted rows leave the tags, so finding again finds the next one.

bool RosterRows::DeleteTeacherRows() {
  STPWDBClassQuery& classes = database_.GetClasses();
  const SOpenQuery open(classes, SOpenQuery::kLocked);
  if (!open) return false;
  classes.example.teacherId = database_.GetTeachers()->row.id;
  while (classes.FindBy("TchrIDTag")) {
    if (!DeleteClassRows()) return false;
  }
  return database_.GetTeachers()->SetDeleted(true);
}

bool RosterRows::DeleteClassRows() {
  STPWDBStudentQuery& students = database_.GetStudents();
  const SOpenQuery open(students, SOpenQuery::kLocked);
  if (!open) return false;
  students.example.classId = database_.GetClasses().row.id;
  while (students.FindBy("ClIDTag")) {
    if (!DeleteStudentRows()) return false;
  }
  return database_.GetClasses().SetDeleted(true);
}

bool RosterRows::DeleteStudentRows() {
  return DeleteResults(database_.GetStudents().row.id) && database_.GetStudents().SetDeleted(true);
}

bool RosterRows::DeleteResults(uint32_t studentId) {
  STPWDBMasterResQuery& results = database_.GetResults();
  const SOpenQuery openResults(results, SOpenQuery::kLocked);
  const SOpenQuery openErrors(database_.GetErrors(), SOpenQuery::kLocked);
  if (!openResults || !openErrors) return false;
  results.example.studentId = studentId;
  while (results.FindBy("StuIDTag")) {
    if (!database_.DeleteResult()) return false;
  }
  return true;
}

// --- Following the user store

// Somebody of that name who has left may still have a row in the new place, since rows go only when
// the list is mirrored. The next mirroring would keep that one and remove the newcomer with all his
// results, so it goes now.
bool RosterRows::ChangeStudentRow(const SRosterPlace& from, const SRosterPlace& to) {
  if (!database_.OpenDatabase()) return false;
  const uint32_t classId = FindClass(FindTeacher(from.teacher), from.className);
  const uint32_t studentId = FindStudent(classId, from.lastName, from.firstName);
  if (studentId == 0) return true;

  const uint32_t newClassId = FindOrAddClass(FindOrAddTeacher(to.teacher), to.className);
  STPWDBStudentQuery& students = database_.GetStudents();
  const SOpenQuery open(students, SOpenQuery::kLocked);
  if (!open || newClassId == 0) return false;
  if (SelectStudent(newClassId, to.lastName, to.firstName) && students.row.id != studentId &&
      HasOneStudent(to) && !DeleteStudentRows()) {
    return false;
  }
  if (!SelectStudent(classId, from.lastName, from.firstName)) return false;
  students.row.Set(students.row.classId, newClassId);
  students.row.Set(students.row.lastName, ToColumn(to.lastName));
  students.row.Set(students.row.firstName, ToColumn(to.firstName));
  return students.Flush() && ChangeResults("StuIDTag", &SDBMasterResDob::studentId, studentId,
                                           &SDBMasterResDob::classId, newClassId);
}

bool RosterRows::ChangeClassRow(const SRosterPlace& from, const SRosterPlace& to) {
  if (!database_.OpenDatabase()) return false;
  const uint32_t teacherId = FindTeacher(from.teacher);
  const uint32_t classId = FindClass(teacherId, from.className);
  if (classId == 0) return true;

  const uint32_t newTeacherId = FindOrAddTeacher(to.teacher);
  STPWDBClassQuery& classes = database_.GetClasses();
  const SOpenQuery open(classes, SOpenQuery::kLocked);
  if (!open || newTeacherId == 0) return false;
  if (SelectClass(newTeacherId, to.className) && classes.row.id != classId &&
      HasOneClass(to.className) && !DeleteClassRows()) {
    return false;
  }
  if (!SelectClass(teacherId, from.className)) return false;
  classes.row.Set(classes.row.teacherId, newTeacherId);
  classes.row.Set(classes.row.name, ToColumn(to.className));
  return classes.Flush() && ChangeResults("ClassIDTag", &SDBMasterResDob::classId, classId,
                                          &SDBMasterResDob::teacherId, newTeacherId);
}

bool RosterRows::RenameTeacherRow(const SRosterPlace& old, const SRosterPlace& renamed) {
  if (!database_.GetTeachers()) return true;
  if (!database_.OpenDatabase()) return false;
  STPWDBTeacherQuery& teachers = *database_.GetTeachers();
  const SOpenQuery open(teachers, SOpenQuery::kLocked);
  if (!open) return false;
  if (!SelectTeacher(old.teacher)) return true;
  teachers.row.Set(teachers.row.name, ToColumn(renamed.teacher));
  return teachers.Flush();
}

// Writes the new number of their class or teacher into the results that have `id` in `key`.
bool RosterRows::ChangeResults(const char* tag, uint32_t SDBMasterResDob::*key, uint32_t id,
                               uint32_t SDBMasterResDob::*changed, uint32_t newId) {
  STPWDBMasterResQuery& results = database_.GetResults();
  const SOpenQuery open(results, SOpenQuery::kLocked);
  if (!open) return false;
  results.example.*key = id;
  for (bool isOnRow = results.FindBy(tag); isOnRow && results.row.*key == id;
       isOnRow = results.Skip(1)) {
    results.row.Set(results.row.*changed, newId);
    if (!results.Flush()) return false;
  }
  return true;
}

// Whether the user store has one class, or one student in the class, that the tables know by this
// name: then a second row of that name belongs to nobody.
bool RosterRows::HasOneClass(const SString& name) {
  SLoginList classes;
  return database_.GetStore().ReadClassList(&classes, false) &&
         CountByName(classes, ToColumn(name), GetGroupName) == 1;
}

bool RosterRows::HasOneStudent(const SRosterPlace& place) {
  SLoginList classes, students;
  if (!database_.GetStore().ReadClassList(&classes, false)) return false;
  const auto found = FindByName(classes, ToColumn(place.className), GetGroupName);
  return found != classes.end() &&
         database_.GetStore().ReadStudentList(&students, *found, false, false) &&
         CountByName(students, GetStudentName({place.firstName, place.lastName, ""}),
                     GetStudentName) == 1;
}
