#pragma once

#include "data/objects/error_dob.h"
#include "data/objects/record.h"

// One row of each table of the results database. The transfer keys are the names of the columns.

class SDBTeacherDob : public SRecord<SDBTeacherDob> {
 public:
  SDBTeacherDob() { Start(); }

  uint32_t id;
  SString name;  // Reset keeps it
};
extern template class SRecord<SDBTeacherDob>;

class SDBClassDob : public SRecord<SDBClassDob> {
 public:
  SDBClassDob() { Start(); }

  uint32_t id;
  uint32_t teacherId;
  SString name;  // Reset keeps it
};
extern template class SRecord<SDBClassDob>;

class SDBStudentDob : public SRecord<SDBStudentDob> {
 public:
  SDBStudentDob() { Start(); }

  uint32_t id;
  uint32_t classId;
  SString lastName;
  SString firstName;
};
extern template class SRecord<SDBStudentDob>;

// The result of one activity. Which of the six scores it has depends on the activity; -1 is none.
class SDBMasterResDob : public SRecord<SDBMasterResDob> {
 public:
  SDBMasterResDob() { Start(); }

  uint32_t id;
  uint32_t teacherId;
  uint32_t classId;
  uint32_t studentId;
  int16_t missionNo;
  SString dateStamp;  // YYYYMMDD; Reset keeps it
  int16_t actId;      // an SActivity, or -1
  int16_t scoreWpm;
  int16_t accuracy;
  int16_t avgWpm;
  int16_t avgAcc;
  int16_t postWpm;
  int16_t postAcc;
  uint32_t errorId;  // the row with its errors by key
};
extern template class SRecord<SDBMasterResDob>;

class SDBErrorDob : public SRecord<SDBErrorDob> {
 public:
  SDBErrorDob() { Start(); }

  uint32_t id;
  SDErrorDob errorDob;  // one binary column
};
extern template class SRecord<SDBErrorDob>;

// A result with the rows that it belongs to. Each table is a group.
class SDBCompositeDob : public SRecord<SDBCompositeDob> {
 public:
  SDBCompositeDob() { Start(); }

  SDBClassDob classRow;
  SDBMasterResDob masterRs;
  SDBStudentDob student;
  SDBTeacherDob teacher;
  SDBErrorDob error;
};
extern template class SRecord<SDBCompositeDob>;
