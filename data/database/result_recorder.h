#pragma once

#include "data/database/progress_database.h"
#include "data/objects/activities.h"

// What came out of an activity. Which of the scores it has depends on the activity; -1 is none.
// Games have only the first: points, a percentage, or 1 for a journal that was saved.
struct SActivityResult {
  SActivity activity = kLesson;
  int16_t mission = 1;
  int16_t scoreWpm = -1;  // of a lesson: of the lines that were passed
  int16_t accuracy = -1;
  int16_t avgWpm = -1;  // of all lines
  int16_t avgAcc = -1;
  int16_t postWpm = -1;  // of the final challenge
  int16_t postAcc = -1;
};

// Writes results into the database: once recorded, they are safe whatever happens to the program.
//
// A student who plays and practices records nothing, and every record may complete the course: both
// are the business of the caller.
class ResultRecorder {
 public:
  explicit ResultRecorder(SProgressDatabase& database) : database_(database) {}

  // Students and classes without a row get one. `errors` are those of a lesson, by key; others have
  // none. The date is today.
  bool RecordActivityResult(const SLoginNameObj& classLogin, const SLoginNameObj& student,
                            const SActivityResult& result, const SDErrorDob* errors = nullptr);

  // A result from an import, for a student of the class at `place`, with a date as people write it.
  // Without a date, or with one that doesn't exist, today counts.
  bool RecordImportedResult(const SRosterPlace& place, const SLoginNameObj& student,
                            const SString& date, SActivityResult result);

 private:
  uint32_t AppendErrors(const SDErrorDob& errors);
  bool AppendResult(const SRosterPlace& place, const SLoginNameObj& student, const SString& date,
                    const SActivityResult& result, const SDErrorDob* errors);

  SProgressDatabase& database_;
};
