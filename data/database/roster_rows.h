// The people of the user store, repeated in the tables so that results can refer to them by number.
//
// A row belongs to whoever has its name: a teacher's and a class's by the name that is shown, a
// student's by class, last and first name. When two names are the same is for the store to say.
//
// Rows come to be when they are first needed. Results go only when a teacher deletes the student
// whose they are. The rows of people who aren't in the store, for whatever reason, are in no
// report, and count again as soon as somebody of that name and place is listed.
#pragma once

#include <optional>

#include "data/database/progress_database.h"

class RosterRows {
 public:
  // The database is open.
  explicit RosterRows(SProgressDatabase& database) : database_(database) {}

  // The number of a row; 0 when there is none, nothing when the table could not be read. In the
  // editions without teachers everybody is with teacher 1.
  using Found = std::optional<uint32_t>;
  Found FindTeacher(const SString& name);
  Found FindClass(uint32_t teacherId, const SString& name);
  Found FindStudent(uint32_t classId, const SString& lastName, const SString& firstName);
  Found FindClass(const SRosterPlace& place);
  Found FindStudent(const SRosterPlace& place);

  // Each answers the number of the row, made when it is missing; 0 when that failed.
  uint32_t FindOrAddTeacher(const SString& name);
  uint32_t FindOrAddClass(uint32_t teacherId, const SString& name);
  uint32_t FindOrAddStudent(uint32_t classId, const SString& lastName, const SString& firstName);

  // False when it is certain that no class has ever been there.
  bool HasClasses();

  // --- Mirroring, of the current teacher's lists: whoever is listed gets a row. False when a list
  // or a table couldn't be had.
  bool SyncTeacherRows();
  bool SyncClassRows();
  bool SyncStudentRows(const SLoginNameObj& classLogin);

  // --- Deleting. Students' results go with them. The row of a class or teacher stays for as long
  // as there are students or classes in it: they aren't listed, or they would have gone before.
  bool DeleteTeacherRow(uint32_t id);
  bool DeleteClassRow(uint32_t id);
  bool DeleteStudentRows(const std::vector<uint32_t>& ids);

  // --- Who hangs on a row. Nothing when the table could not be read.
  struct Member {
    uint32_t id;
    SLoginNameObj name;  // as the row has it, blanks included; without a folder
  };
  using Members = std::optional<std::vector<Member>>;
  Members ListClasses(uint32_t teacherId);
  Members ListStudents(uint32_t classId);

 private:
  uint32_t AddStudent(uint32_t classId, const SString& lastName, const SString& firstName);

  SProgressDatabase& database_;
};
