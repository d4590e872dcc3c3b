#pragma once

#include "data/objects/activities.h"
#include "data/objects/record.h"

// The version of the stored form of options and games: 0.01.
constexpr uint32_t kDataVersion = 0x00010000;

// Progress and goals of a student: the part of the teacher options that a game takes along.
class STeacherOptionsGameDob : public SRecord<STeacherOptionsGameDob> {
 public:
  STeacherOptionsGameDob() { Start(); }

  SOption<int16_t> currentMissionNumber;
  SOption<int16_t> accuracy;  // goal, percent
  SOption<int16_t> speed;     // goal, words per minute

  // For each mission, from the first one on, whether the activity is done. Use GetActivityDone.
  SOption<SArray<uint8_t>> lessonDone;
  SOption<SArray<uint8_t>> notebookDone;
  SOption<SArray<uint8_t>> rodururuDone;
  SOption<SArray<uint8_t>> zidoviduziDadevaDone;
  SOption<SArray<uint8_t>> dareZovezDone;
  SOption<SArray<uint8_t>> radeduvezOrididuDone;
  SOption<SArray<uint8_t>> zivAdaveviDone;

  bool allMissionsCompleted;

  void SetAccuracyGoal(int16_t percent) { Set(accuracy, percent); }
  void SetSpeedGoal(int16_t wordsPerMinute) { Set(speed, wordsPerMinute); }

  // Whether that SActivity is done in that mission. What has no list is never done and can't be
  // set.
  bool GetActivityDone(int activity, int mission) const;
  void SetActivityDone(int activity, int mission, bool done);
  void ClearActivitiesDoneFrom(int mission);

  uint32_t GetVersion() const override { return kDataVersion; }

 private:
  using DoneList = SOption<SArray<uint8_t>> STeacherOptionsGameDob::*;
  static DoneList FindList(int activity);
};
extern template class SRecord<STeacherOptionsGameDob>;
