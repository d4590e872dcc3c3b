#include "data/database/roster_follower.h"

#include <algorithm>

namespace {

using Found = RosterRows::Found;

template <class Row, class Change>
bool ChangeRow(STPWDBTableQuery<Row>& query, uint32_t id, Change change) {
  const SOpenQuery open(query, SOpenQuery::kLocked);
  query.example.id = id;
  if (!open || !query.FindBy("IDTag")) return false;
  change(query.row);
  return query.Flush();
}

// Gives the row a new name, and marks it as changed by hand: to the row, names that differ only in
// the case of a letter are equal.
template <class Row>
void SetName(Row& row, SString& column, const SString& name) {
  column = CutName(name);
  row.SetDirty(true);
}

// The row that is to be put in the new place. One that is there already may have got there in a
// step that was cut off before its results had followed.
Found Either(Found atOld, Found atNew) { return atOld == 0u ? atNew : atOld; }

}  // namespace

// --- Deleting

bool RosterFollower::DeleteStudents(uint32_t classId, const SLoginList& students) {
  std::vector<uint32_t> ids;
  for (const SLoginNameObj& student : students) {
    const Found id = rows_.FindStudent(classId, student.lastName, student.firstName);
    if (!id) return false;
    if (*id != 0) ids.push_back(*id);
  }
  return rows_.DeleteStudentRows(ids);
}

bool RosterFollower::OnStudentDeleted(Place place) {
  if (!database_.OpenDatabase()) return false;
  const Found classId = rows_.FindClass(place);
  return classId && DeleteStudents(*classId, {{place.firstName, place.lastName, ""}}) &&
         database_.FlushToDisk();
}

bool RosterFollower::OnClassDeleted(Place place, const SLoginList& students) {
  if (!database_.OpenDatabase()) return false;
  const SBusyCursor busy(database_.GetHost());
  const Found id = rows_.FindClass(place);
  return id && (*id == 0 || (DeleteStudents(*id, students) && rows_.DeleteClassRow(*id))) &&
         database_.FlushToDisk();
}

bool RosterFollower::OnTeacherDeleted(Place place) {
  if (!database_.OpenDatabase()) return false;
  const Found id = rows_.FindTeacher(place.teacher);
  return id && (*id == 0 || rows_.DeleteTeacherRow(*id)) && database_.FlushToDisk();
}

// --- Renaming and moving

bool RosterFollower::OnStudentMoved(Place from, Place to) {
  if (!database_.OpenDatabase()) return false;
  const Found id = Either(rows_.FindStudent(from), rows_.FindStudent(to));
  if (!id || *id == 0) return id.has_value();
  Ids ids{rows_.FindOrAddTeacher(to.teacher), 0};
  ids.classId = rows_.FindOrAddClass(ids.teacher, to.className);
  // A row that is new reaches the disk before others refer to it.
  return ids.classId != 0 && database_.FlushToDisk() &&
         PutStudent(*id, ids, {to.firstName, to.lastName, ""}) && database_.FlushToDisk();
}

bool RosterFollower::OnClassMoved(Place from, Place to) {
  if (!database_.OpenDatabase()) return false;
  const Found id = Either(rows_.FindClass(from), rows_.FindClass(to));
  if (!id || *id == 0) return id.has_value();
  const uint32_t teacherId = rows_.FindOrAddTeacher(to.teacher);
  return teacherId != 0 && database_.FlushToDisk() && PutClass(*id, teacherId, to.className) &&
         database_.FlushToDisk();
}

bool RosterFollower::OnTeacherRenamed(Place old, Place renamed) {
  if (!database_.OpenDatabase()) return false;
  const Found id = rows_.FindTeacher(old.teacher), other = rows_.FindTeacher(renamed.teacher);
  if (!id || !other) return false;
  if (*id == 0) return database_.FlushToDisk();
  if (*other == 0 || other == id) {
    const auto rename = [&](SDBTeacherDob& row) { SetName(row, row.name, renamed.teacher); };
    return ChangeRow(*database_.GetTeachers(), *id, rename) && database_.FlushToDisk();
  }
  const RosterRows::Members classes = rows_.ListClasses(*id);
  const auto join = [&](const RosterRows::Member& member) {
    return PutClass(member.id, *other, member.name.firstName);
  };
  return classes && std::ranges::all_of(*classes, join) && rows_.DeleteTeacherRow(*id) &&
         database_.FlushToDisk();
}

// --- Rows

bool RosterFollower::PutStudent(uint32_t id, const Ids& to, const SLoginNameObj& name) {
  const Found other = rows_.FindStudent(to.classId, name.lastName, name.firstName);
  if (!other) return false;
  if (*other != 0 && *other != id)
    return PutResults(id, to, *other) && rows_.DeleteStudentRows({id});
  return PutResults(id, to, id) && ChangeRow(database_.GetStudents(), id, [&](SDBStudentDob& row) {
           row.Set(row.classId, to.classId);
           SetName(row, row.lastName, name.lastName);
           SetName(row, row.firstName, name.firstName);
         });
}

bool RosterFollower::PutClass(uint32_t id, uint32_t teacherId, const SString& name) {
  const Found other = rows_.FindClass(teacherId, name);
  const RosterRows::Members students = rows_.ListStudents(id);
  if (!other || !students) return false;
  const bool joins = *other != 0 && *other != id;
  const auto takeAlong = [&](const RosterRows::Member& student) {
    return joins ? PutStudent(student.id, {teacherId, *other}, student.name)
                 : PutResults(student.id, {teacherId, id}, student.id);
  };
  if (!std::ranges::all_of(*students, takeAlong)) return false;
  if (joins) return rows_.DeleteClassRow(id);
  return ChangeRow(database_.GetClasses(), id, [&](SDBClassDob& row) {
    row.Set(row.teacherId, teacherId);
    SetName(row, row.name, name);
  });
}

// Only results that differ are written.
bool RosterFollower::PutResults(uint32_t studentId, const Ids& to, uint32_t newStudentId) {
  STPWDBMasterResQuery& results = database_.GetResults();
  const SReadWatch watch(database_);
  const SOpenQuery open(results, SOpenQuery::kLocked);
  const auto put = [&](SDBMasterResDob& row) {
    row.Set(row.teacherId, to.teacher);
    row.Set(row.classId, to.classId);
    row.Set(row.studentId, newStudentId);
    return results.Flush();
  };
  if (!open) return false;
  if (newStudentId == studentId) {
    return results.ForEachRowWith("StuIDTag", &SDBMasterResDob::studentId, studentId, put) &&
           watch.IsAllRead();
  }
  // Each leaves its place in the tag, so finding again finds the next one.
  results.example.studentId = studentId;
  while (results.FindBy("StuIDTag")) {
    if (!put(results.row)) return false;
  }
  return watch.IsAllRead();
}
