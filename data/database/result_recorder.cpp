#include "data/database/result_recorder.h"

#include "data/database/dates.h"
#include "data/database/roster_rows.h"

bool ResultRecorder::RecordActivityResult(const SLoginNameObj& classLogin,
                                          const SLoginNameObj& student,
                                          const SActivityResult& result, const SDErrorDob* errors) {
  const auto record = [&] {
    if (!database_.OpenDatabase()) return false;
    // The result is stored also without a turn: it then goes along when the change is finished.
    SUserStore& store = database_.GetStore();
    const SRosterTurn turn(store, false);
    return AppendResult(store.GetPlace(&classLogin), student, tables::Today(), result, errors);
  };
  // Another computer that doesn't see our locks may have been faster. Opened anew, the tables show
  // its results, and this one is stored behind them.
  bool isStored = record();
  for (int again = 0; !isStored && again < 3 && database_.IsOpen() && !database_.IsInPlace();
       ++again)
    isStored = record();
  return isStored;
}

bool ResultRecorder::RecordImportedResult(const SRosterPlace& place, const SLoginNameObj& student,
                                          const SString& date, SActivityResult result) {
  if (!database_.OpenDatabase()) return false;
  // Speed is measured only from this mission on.
  constexpr int kFirstMissionWithSpeed = 7;
  if (result.activity == kLesson && result.mission < kFirstMissionWithSpeed) {
    result.scoreWpm = result.avgWpm = result.postWpm = -1;
  }
  // Old data write "1/1/4" for no date.
  const SString day = date.Compare("1/1/4") == 0 ? SString() : ToDbDate(date);
  const SDErrorDob noErrors;
  return AppendResult(place, student, tables::ToDay(day) != 0 ? day : tables::Today(), result,
                      result.activity == kLesson ? &noErrors : nullptr);
}

// The number of the new row; 0 when there is none.
uint32_t ResultRecorder::AppendErrors(const SDErrorDob& errors) {
  STPWDBErrorQuery& query = database_.GetErrors();
  const SOpenQuery open(query, SOpenQuery::kLocked);
  if (!open) return 0;
  query.added.errorDob.CopyFrom(errors);
  return query.Append() ? query.row.id : 0;
}

bool ResultRecorder::AppendResult(const SRosterPlace& place, const SLoginNameObj& student,
                                  const SString& date, const SActivityResult& result,
                                  const SDErrorDob* errors) {
  RosterRows roster(database_);
  STPWDBMasterResQuery& results = database_.GetResults();
  SDBMasterResDob& added = results.added;
  added.teacherId = roster.FindOrAddTeacher(place.teacher);
  added.classId = roster.FindOrAddClass(added.teacherId, place.className);
  added.studentId = roster.FindOrAddStudent(added.classId, student.lastName, student.firstName);
  if (added.studentId == 0) return false;

  // The errors come first, since the result names their row.
  added.errorId = errors ? AppendErrors(*errors) : 0;
  added.missionNo = result.mission;
  added.dateStamp = date;
  added.actId = result.activity;
  added.scoreWpm = result.scoreWpm;
  added.accuracy = result.accuracy;
  added.avgWpm = result.avgWpm;
  added.avgAcc = result.avgAcc;
  added.postWpm = result.postWpm;
  added.postAcc = result.postAcc;
  const SOpenQuery open(results, SOpenQuery::kLocked);
  return open && results.Append();
}
