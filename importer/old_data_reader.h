// The students' data of the versions before this one: plain texts with sections and keys, which are
// only read.
//
//   ini/tapwbase.ini   the numbers of the classes
//   ini/tapw7.ini      class 7 and its students, each in a section of its own
//
// The network editions have a list of teachers (tpwteach.ini) and a folder for each (tpw1, tpw2
// ...) with these files, and there every student has a file of his own.
//
// A value that is missing or isn't a number counts as not given, which is -1 unless said otherwise.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "framework/foundation/pref_file.h"

namespace importer {

constexpr int kOldLessonCount = 24;  // numbered from 1

// What a student reached in one lesson.
struct SOldLessonEntry {
  SString date;
  int16_t accuracy = -1;
  int16_t wpm = -1;
  int16_t dareZovezAccuracy = -1;
  int16_t dareZovezWpm = -1;
  int16_t starsScore = -1;
  int16_t howManyScore = -1;
  int16_t mapScore = -1;
  int16_t blastOffScore = -1;  // the rounds that failed
  bool notepadDone = false;
};

struct SOldStudentRecord {
  SString name;
  int16_t lessonNumber = -1;
  bool secondSeries = false;  // the lessons after the 21st are those of the next level
  int16_t accuracyGoal = -1;
  int16_t wpmGoal = -1;
  int16_t breakInterval = -1;
  int16_t textSize = -1;
  bool soundOn = true;
  bool autoReviewOn = false;
  bool autoGoalOn = false;
  std::array<SOldLessonEntry, kOldLessonCount + 1> lessons;  // by number; there is none 0
};

struct SOldListItem {
  int32_t number = 0;
  SString name;
};

class SOldDataReader {
 public:
  explicit SOldDataReader(bool network) : network_(network) {}

  void SetBasePath(const SString& folder);
  // Whether that folder holds such data at all.
  bool HasData() const;

  // All who are listed by a name, the last one first: the lists keep numbers that mean nobody. A
  // class also counts without a name when it has students, or when its file can't be read.
  std::vector<SOldListItem> GetTeachers();
  // Teacher 0 is none.
  std::vector<SOldListItem> GetClasses(int32_t teacher);
  std::vector<SOldStudentRecord> GetStudents(int32_t teacher, int32_t classNumber);

 private:
  SString GetFolder(int32_t teacher) const;
  SString GetFile(int32_t teacher, int32_t number) const;
  SPrefFile& Open(const SString& path);
  SOldStudentRecord ReadStudent(SPrefFile& file, int32_t number);

  const bool network_;
  SString basePath_;
  std::unique_ptr<SPrefFile> file_;  // the last one that was read
};

// The folder of the earlier version on this computer, as its settings name it; empty when there is
// none.
SString FindOldDataPath(bool network);

}  // namespace importer
