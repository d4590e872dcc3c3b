// Carries the changes of the user store over to the tables, so that people keep their results.
//
// Each step only says how things are to be in the end, and so can be made again. Who has no row yet
// needs none. Where both places have a row, both are his: the store has had the new place cleared
// before, and results may have been recorded while the change was unfinished. They are joined.
#pragma once

#include "data/database/roster_rows.h"

class RosterFollower : public SRosterEvents {
 public:
  explicit RosterFollower(SProgressDatabase& database) : database_(database), rows_(database) {}

  bool OnStudentDeleted(Place place) override;
  bool OnClassDeleted(Place place, const SLoginList& students) override;
  bool OnTeacherDeleted(Place place) override;

  bool OnStudentRenamed(Place old, Place renamed) override { return OnStudentMoved(old, renamed); }
  bool OnStudentMoved(Place from, Place to) override;
  bool OnClassRenamed(Place old, Place renamed) override { return OnClassMoved(old, renamed); }
  bool OnClassMoved(Place from, Place to) override;
  bool OnTeacherRenamed(Place old, Place renamed) override;

 private:
  struct Ids {
    uint32_t teacher;
    uint32_t classId;
  };
  bool DeleteStudents(uint32_t classId, const SLoginList& students);
  bool PutStudent(uint32_t id, const Ids& to, const SLoginNameObj& name);
  bool PutClass(uint32_t id, uint32_t teacherId, const SString& name);
  bool PutResults(uint32_t studentId, const Ids& to, uint32_t newStudentId);

  SProgressDatabase& database_;
  RosterRows rows_;
};
