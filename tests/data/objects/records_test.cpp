#include <gtest/gtest.h>

#include "data/objects/content_dob.h"
#include "data/objects/database_dobs.h"
#include "data/objects/game_dob.h"
#include "data/objects/session_dob.h"
#include "data/objects/teacher_options_dob.h"
#include "data/objects/typing_scores.h"
#include "framework/foundation/dob_file.h"
#include "framework/foundation/dob_pref_archive.h"
#include "tests/framework/foundation/scratch_folder.h"

namespace {

template <class Dob>
class Record : public ScratchFolder {};

void Change(SGameDob& dob) { dob.lessonDob.keyErrorsDuringExercises[3] = -4; }
void Change(SSessionDob& dob) { dob.typedStrings.SetAtGrow(1, "a line"); }
void Change(SContentDob& dob) { dob.contentStrings.SetAtGrow(0, "one"); }
void Change(STeacherOptionsDob& dob) { dob.SetMissionActivity(kJournal, 7, kActivityOff); }
void Change(SDBTeacherDob& dob) { dob.name = "Ms. Gray"; }
void Change(SDBClassDob& dob) { dob.teacherId = 4'000'000'000u; }
void Change(SDBStudentDob& dob) { dob.lastName = "O'Neill"; }
void Change(SDBMasterResDob& dob) { dob.postAcc = 99; }
void Change(SDBCompositeDob& dob) { dob.error.errorDob.keyTypedWrong[CharToKeyIndex(' ')] = 2; }

using Records =
    testing::Types<SGameDob, SSessionDob, SContentDob, STeacherOptionsDob, SDBTeacherDob,
                   SDBClassDob, SDBStudentDob, SDBMasterResDob, SDBCompositeDob>;
TYPED_TEST_SUITE(Record, Records);

TYPED_TEST(Record, ComesBackThroughBothArchives) {
  TypeParam object;
  EXPECT_FALSE(object.IsDirty());
  EXPECT_TRUE(object == *object.Clone());
  Change(object);
  EXPECT_FALSE(object == *object.Clone());

  TypeParam fromFile, fromPreferences, copy;
  EXPECT_TRUE(SaveDobToFile(object, this->Spec("a.orb")));
  EXPECT_TRUE(LoadDobFromFile(fromFile, this->Spec("a.orb")));
  EXPECT_TRUE(fromFile == object);
  EXPECT_TRUE(SaveDobToPrefFile(object, this->Spec("a.ini"), "S"));
  EXPECT_TRUE(LoadDobFromPrefFile(fromPreferences, this->Spec("a.ini"), "S"));
  EXPECT_TRUE(fromPreferences == object);

  object.SetDirty(true);
  copy.CopyFrom(object);
  EXPECT_TRUE(copy == object && copy.IsDirty());
  TypeParam untouched;
  untouched.CopyFrom(SDob());
  EXPECT_TRUE(untouched == *untouched.Clone());
}

TEST(DatabaseDobs, StartWithoutValues) {
  SDBMasterResDob result;
  result.dateStamp = "20261226";
  result.actId = kLesson;
  result.Reset();
  EXPECT_EQ(result.missionNo, 1);
  EXPECT_EQ(result.actId, -1);
  EXPECT_EQ(result.avgAcc, -1);
  EXPECT_EQ(result.dateStamp, "20261226");

  SDBStudentDob student;
  student.firstName = "Ann";
  student.Reset();
  EXPECT_EQ(student.firstName, "");

  SDBCompositeDob row;
  row.error.errorDob.SetDirty(true);
  EXPECT_TRUE(row.IsDirty());
  row.SetDirty(false);
  EXPECT_FALSE(row.IsDirty());
}

TEST(SessionDob, ScoresMarkOnlyRealChanges) {
  SSessionDob session;
  session.studentName = "Ann";
  session.SetAccuracy(0, 0);
  session.SetWPM(100);  // in no time
  EXPECT_FALSE(session.IsDirty());
  session.timeToTakeInSec = 60;
  session.SetWPM(53);
  session.SetAccuracy(200, 199);
  EXPECT_TRUE(session.IsDirty());
  EXPECT_EQ(session.wpm, 11);
  EXPECT_EQ(session.accuracy, 99);
  session.ClearScores();
  EXPECT_EQ(session.wpm + session.accuracy, 0);
  session.Reset();
  EXPECT_EQ(session.studentName, "Ann");
}

TEST(TypingScores, RoundInFavourOfNobody) {
  const struct {
    int16_t keystrokes, correct;
    int percent;
  } accuracies[] = {{0, 0, 0},  {-5, 1, 0}, {200, 200, 100}, {200, 199, 99}, {2000, 1999, 99},
                    {3, 1, 33}, {3, 2, 67}, {10, 0, 0},      {10, 11, 100},  {10, -1, 0}};
  for (const auto& c : accuracies) {
    EXPECT_EQ(ComputeAccuracy(c.keystrokes, c.correct), c.percent) << c.correct;
  }
  const struct {
    int16_t keystrokes;
    double seconds;
    int speed;
  } speeds[] = {{50, 60, 10}, {52, 60, 10}, {53, 60, 11}, {32767, 0.0005, 0},
                {0, 60, 0},   {-50, 60, 0}, {50, -60, 0}};
  for (const auto& c : speeds) {
    EXPECT_EQ(ComputeWPM(c.keystrokes, c.seconds), c.speed) << c.keystrokes;
  }
}

}  // namespace
