// The people of the user store, repeated in the tables so that results can refer to them by number.
//
// A row belongs to whoever has its name: a teacher and a class by the name that is shown, a student
// by class, last and first name. Letter case and what goes beyond the width of a column don't
// count.
//
// Rows come to be when they are first needed. Mirroring a list also removes the rows of names that
// are gone, with everything that hangs on them: classes, students, results, errors. It does so only
// with a list that could be read.
#pragma once

#include "data/database/progress_database.h"

class RosterRows {
 public:
  explicit RosterRows(SProgressDatabase& database) : database_(database) {}

  // Each answers the number of the row, made when it is missing; 0 when that failed. In the
  // editions without teachers everybody is with teacher 1.
  uint32_t FindOrAddTeacher(const SString& name);
  uint32_t FindOrAddClass(uint32_t teacherId, const SString& name);
  uint32_t FindOrAddStudent(uint32_t classId, const SString& lastName, const SString& firstName);

  // 0 when there is no such row.
  uint32_t FindTeacher(const SString& name);
  uint32_t FindClass(uint32_t teacherId, const SString& name);
  uint32_t FindStudent(uint32_t classId, const SString& lastName, const SString& firstName);

  // Whether any class has ever been there.
  bool HasClasses();

  // The current teacher of the user store.
  SString GetTeacherName() const;

  // --- Mirroring. False when a list couldn't be read, or a table couldn't be had.
  bool SyncTeacherRows();
  bool SyncClassRows(uint32_t teacherId);
  bool SyncStudentRows(const SLoginNameObj& classLogin, uint32_t classId);

  // --- To be called after the user store has made the same change, so that people keep their
  // results; see SRosterEvents. Who has no row yet needs none.
  bool ChangeStudentRow(const SRosterPlace& from, const SRosterPlace& to);
  bool ChangeClassRow(const SRosterPlace& from, const SRosterPlace& to);
  bool RenameTeacherRow(const SRosterPlace& old, const SRosterPlace& renamed);

 private:
  bool SelectTeacher(const SString& name);
  bool SelectClass(uint32_t teacherId, const SString& name);
  bool SelectStudent(uint32_t classId, const SString& lastName, const SString& firstName);

  // Each deletes the row on which its query stands, and what hangs on it.
  bool DeleteTeacherRows();
  bool DeleteClassRows();
  bool DeleteStudentRows();
  bool DeleteResults(uint32_t studentId);
  bool ChangeResults(const char* tag, uint32_t SDBMasterResDob::*key, uint32_t id,
                     uint32_t SDBMasterResDob::*changed, uint32_t newId);
  bool HasOneClass(const SString& name);
  bool HasOneStudent(const SRosterPlace& place);

  SProgressDatabase& database_;
};
