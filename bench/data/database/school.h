// A big school: 5,000 students, 970 of them in one class, with a million results of a school year.
//
// Making it takes a minute. So it is made once, in the folder "school" beside the measurements, and
// each measurement works on a copy. It is a data folder like any other: the program opens it, too.
#pragma once

#include <string>

#include "data/database/progress_reports.h"
#include "data/database/result_recorder.h"

constexpr int kStudents = 5000;
constexpr int kLargeClass = 970;  // the first students
constexpr int kResultsOfStudent = 200;

SLoginNameObj ClassOf(int student);
SLoginNameObj StudentOf(int student);
// The result that a student gets as his first, second and so on: every activity of each mission.
SActivityResult ResultOf(int student, int number);

// A copy of the school, which is gone with this object.
class School {
 public:
  School();
  ~School();

 private:
  const std::string folder_;
  SDatabaseHost host_;

 public:
  SUserStore store;
  SProgressDatabase database{store, host_};
  ResultRecorder recorder{database};
  ProgressReports reports{database, SFileSpec()};

  // The tables look as if somebody had changed them.
  void TouchTables();
};
