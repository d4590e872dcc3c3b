// What the reports show of the results.
//
//   const SReportClass found = reports.SelectClassInDatabase(classLogin, true);
//   for (const SixStringRecord& row : reports.QueryLessonResults({found, student})) ...
//
// Nothing is remembered from one call to the next.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/database/dates.h"
#include "data/database/progress_database.h"
#include "data/objects/activities.h"

// One row of a report. -1 stands for no value.
struct SixStringRecord {
  bool operator==(const SixStringRecord&) const = default;

  uint32_t number = 0;  // counts the rows of reports that show every result
  SString firstName;
  SString lastName;
  SString className;
  SString date;  // YYYYMMDD; may be empty, or the text for no date
  int16_t mission = 0;
  int16_t activity = -1;
  int16_t score = -1;  // or speed
  int16_t accuracy = -1;
  int16_t averageAccuracy = -1;
  int16_t averageSpeed = -1;
  int16_t finalAccuracy = -1;
  int16_t finalSpeed = -1;
  double combinedScore = -1;  // accuracy and speed, weighted

  // The best of a mission, for the mission summary.
  int16_t lessonAccuracy = -1;
  int16_t lessonSpeed = -1;
  int16_t zivAdavevi = -1;
  int16_t zidoviduziDadeva = -1;
  int16_t rodururu = -1;
  int16_t dareZovezAccuracy = -1;
  int16_t dareZovezSpeed = -1;
  double dareZovezCombined = -1;
  int16_t radeduvezOrididu = -1;
  int16_t journal = -1;

  uint32_t studentId = 0;
  uint32_t errorId = 0;
};
using SReportRows = std::vector<SixStringRecord>;

// A class as it was found in the database. False when it isn't there; its reports are then empty.
struct SReportClass {
  SLoginNameObj login;
  uint32_t id = 0;

  explicit operator bool() const { return id != 0; }
};

// Whom a report is about.
struct SReportSelection {
  SReportClass reportClass;
  std::optional<SLoginNameObj> student;  // none: the whole class
};

enum class SActivityReport { kAll = 0, kAverages = 1, kBest = 2 };

// Which results are to be deleted.
struct SResultSelection {
  std::optional<SLoginNameObj> student;  // none: all
  int firstMission = -1;                 // -1: all
  int lastMission = -1;
  SDateRange dates = SDateRange::kAny;
  SString firstDate;  // as people write it; what is no date selects nothing
  SString lastDate;   // of a range between two
};

struct SResultCount {
  int results = 0;
  int students = 0;
};

class ProgressReports {
 public:
  static constexpr size_t kResultRowLimit = 10000;

  // The preference file holds the weights of accuracy and speed, in percent, under [Formula].
  ProgressReports(SProgressDatabase& database, const SFileSpec& formulaFile)
      : database_(database), formulaFile_(formulaFile) {}

  // Finds the class in the database, for a report on classes or on its students; false when it has
  // no results yet. With `sync` the rows of the classes, or of the students of this class, are
  // first brought in line with the user store.
  SReportClass SelectClassInDatabase(const SLoginNameObj& classLogin, bool sync);
  SReportClass SelectStudentsInDatabase(const SLoginNameObj& classLogin, bool sync);

  // --- The reports. Each has at most kResultRowLimit rows, and tells the user when that is
  // reached. Somebody who is selected but has no results gets an empty report, not that of his
  // class.

  // For each student the highest mission that he completed.
  SReportRows QueryMissionClassResults(const SReportClass& reportClass);
  SReportRows QueryLessonResults(const SReportSelection& whom);
  // The results of the activities that have scores of their own; of all of them, or of one.
  SReportRows QueryActivityResults(const SReportSelection& whom, std::optional<SActivity> activity,
                                   SActivityReport kind);
  // For each student and mission the best of everything.
  SReportRows QueryCurrentStudentResults(const SReportSelection& whom, bool onlyWithStudent);
  // The errors by key that belong to a lesson.
  std::optional<SDErrorDob> FindErrorStatistics(uint32_t errorId);

  // --- Deleting. More may match the selection than is ever listed.
  SReportRows QueryMaintenanceResults(const SReportClass& reportClass,
                                      const SResultSelection& selection, bool quiet);
  // Counts all results that match.
  SResultCount CountMaintenanceResults(const SReportClass& reportClass,
                                       const SResultSelection& selection);
  // Deletes all results that match. False when some of them are left; trying again goes on. The
  // rows stay in the files, where no report finds them, until the database is packed.
  bool DeleteResults(const SReportClass& reportClass, const SResultSelection& selection);

 private:
  struct Weights {
    double accuracy = 0.5;
    double speed = 0.5;

    double Combine(const SixStringRecord& row) const;
  };

  // Gets each row, and the last one of the report so far or null. Answers whether the row is to be
  // added; otherwise it has taken from it what it wanted.
  using Merge = std::function<bool(SixStringRecord* row, SixStringRecord* last)>;

  std::optional<SString> GetClassFilter(const SReportClass& reportClass);
  std::optional<SString> GetStudentFilter(const SReportSelection& whom);
  std::optional<SString> GetFilter(const SReportClass& reportClass,
                                   const SResultSelection& selection);
  SReportRows Load(const SReportClass& reportClass, const char* tag,
                   const std::optional<SString>& filter, STextId limitText, const Merge& merge);
  SixStringRecord MakeRow(const SReportClass& reportClass, const Weights& weights) const;
  Weights ReadWeights() const;

  SProgressDatabase& database_;
  SFileSpec formulaFile_;
};
