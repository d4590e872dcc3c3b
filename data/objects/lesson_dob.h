#pragma once

#include "data/objects/record.h"

// Where a student stands in the lesson of the current mission, and the running totals from which
// the scores are computed. Times are milliseconds.
class SLessonDob : public SRecord<SLessonDob> {
 public:
  // In the order in which a student passes them. The numbers are stored.
  enum Stage : int16_t {
    kNotBegun = 0,
    kKeyOnSign = 1,      // the three exercises: he sees only the next key, on the sign,
    kKeyBesideLine = 2,  // then beside his line,
    kWholeLines = 3,     // and at last he copies lines
    kReportShown = 4,
    kChallengeDue = 5,
    kFinished = 6,
  };

  SLessonDob() { Start(); }

  int16_t lesnExStage;      // a Stage
  int16_t currentExString;  // line within the stage; -1 before the first one
  bool mainString;          // it is a main line of the content

  // Summed over the last try of each line, with which he got past it.
  uint32_t bestTotalTime;
  int16_t bestTotalKeystrokes;
  int16_t bestCorrectKeystrokes;

  // Summed over all lines that were judged.
  uint32_t aveTotalTime;
  int16_t aveTotalKeystrokes;
  int16_t aveCorrectKeystrokes;

  // Lines that had to be typed again because of the accuracy goal, of the speed goal, and in all.
  int16_t accRetypes;
  int16_t wpmRetypes;
  int16_t generalRetypes;

  int16_t numLinesPassed;
  SArray<int32_t> keyErrorsDuringExercises;  // by the rows of kKeys; more stands behind them
  int16_t currentLessonNumber;               // the mission that all this belongs to
  bool learnedNewKeys;                       // the new keys have been taught

  // How many of his tries for the line where he stands are used up, also on the days before. Some
  // are from the start, when he was let go from the line before.
  int GetTriesUsed() const { return GetExtra(kTriesUsed); }
  void SetTriesUsed(int tries) { SetExtra(kTriesUsed, tries); }

  // Whether a goal had to come down to him in this lesson.
  bool HasLoweredGoals() const { return GetExtra(kLoweredGoals); }
  void SetLoweredGoals() { SetExtra(kLoweredGoals, true); }

  // Whether the result of this lesson has been stored: there is nothing left to go on with.
  bool IsRecorded() const;
  // Whether there is a place in the lesson to go on from.
  bool IsUnderWay() const { return lesnExStage > kNotBegun && !IsRecorded(); }
  // All that is here belongs to one mission. In another one nothing has been taught yet.
  bool HasTaughtKeysOf(int16_t mission) const {
    return learnedNewKeys && currentLessonNumber == mission;
  }

  // Starts the lesson of that mission anew. Its keys stay taught.
  void ResetForCurrentMission(int16_t mission = 1);

 private:
  // What the stored form has no field for stands behind the errors of the keys, in this order.
  // Their list is stored with the number of its entries.
  enum Extra { kTriesUsed, kLoweredGoals };
  int GetExtra(Extra extra) const;
  void SetExtra(Extra extra, int value);
};
extern template class SRecord<SLessonDob>;
