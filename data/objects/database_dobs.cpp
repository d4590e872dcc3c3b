#include "data/objects/database_dobs.h"

#include "data/objects/record_fields.h"

static auto FieldsOf(const SDBTeacherDob*) {
  return std::tuple{
      SField("ID", &SDBTeacherDob::id, 0),
      SField("Name", &SDBTeacherDob::name),
  };
}
template class SRecord<SDBTeacherDob>;

static auto FieldsOf(const SDBClassDob*) {
  return std::tuple{
      SField("ID", &SDBClassDob::id, 0),
      SField("TeacherID", &SDBClassDob::teacherId, 0),
      SField("Name", &SDBClassDob::name),
  };
}
template class SRecord<SDBClassDob>;

static auto FieldsOf(const SDBStudentDob*) {
  return std::tuple{
      SField("ID", &SDBStudentDob::id, 0),
      SField("ClassID", &SDBStudentDob::classId, 0),
      SField("LastName", &SDBStudentDob::lastName, ""),
      SField("FirstName", &SDBStudentDob::firstName, ""),
  };
}
template class SRecord<SDBStudentDob>;

static auto FieldsOf(const SDBMasterResDob*) {
  using Dob = SDBMasterResDob;
  return std::tuple{
      SField("ID", &Dob::id, 0),
      SField("TeacherID", &Dob::teacherId, 0),
      SField("ClassID", &Dob::classId, 0),
      SField("StudentID", &Dob::studentId, 0),
      SField("MissionNo", &Dob::missionNo, 1),
      SField("DateStamp", &Dob::dateStamp),
      SField("ActID", &Dob::actId, -1),
      SField("ScoreWPM", &Dob::scoreWpm, -1),
      SField("Accuracy", &Dob::accuracy, -1),
      SField("AvgWPM", &Dob::avgWpm, -1),
      SField("AvgAcc", &Dob::avgAcc, -1),
      SField("PostWPM", &Dob::postWpm, -1),
      SField("PostAcc", &Dob::postAcc, -1),
      SField("ErrorID", &Dob::errorId, 0),
  };
}
template class SRecord<SDBMasterResDob>;

static auto FieldsOf(const SDBErrorDob*) {
  return std::tuple{
      SField("ID", &SDBErrorDob::id, 0),
      SField("ErrorDob", &SDBErrorDob::errorDob),
  };
}
template class SRecord<SDBErrorDob>;

static auto FieldsOf(const SDBCompositeDob*) {
  using Dob = SDBCompositeDob;
  return std::tuple{
      SField("Class", &Dob::classRow),  SField("MasterRs", &Dob::masterRs),
      SField("Student", &Dob::student), SField("Teacher", &Dob::teacher),
      SField("Error", &Dob::error),
  };
}
template class SRecord<SDBCompositeDob>;
