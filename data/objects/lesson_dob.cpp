#include "data/objects/lesson_dob.h"

#include "data/objects/keyboard_keys.h"
#include "data/objects/record_fields.h"

static auto FieldsOf(const SLessonDob*) {
  using Dob = SLessonDob;
  return std::tuple{
      SField("LesnExStage", &Dob::lesnExStage, Dob::kNotBegun),
      SField("CurrentExString", &Dob::currentExString, -1),
      SField("MainString", &Dob::mainString, true),
      SField("BestTotalTime", &Dob::bestTotalTime, 0),
      SField("BestTotalKeystrokes", &Dob::bestTotalKeystrokes, 0),
      SField("BestCorrectKeystrokes", &Dob::bestCorrectKeystrokes, 0),
      SField("AveTotalTime", &Dob::aveTotalTime, 0),
      SField("AveTotalKeystrokes", &Dob::aveTotalKeystrokes, 0),
      SField("AveCorrectKeystrokes", &Dob::aveCorrectKeystrokes, 0),
      SField("Acc_Retypes", &Dob::accRetypes, 0),
      SField("WPM_Retypes", &Dob::wpmRetypes, 0),
      SField("General_Retypes", &Dob::generalRetypes, 0),
      SField("NumLinesPassed", &Dob::numLinesPassed, 0),
      SField("KeyErrorsDuringExercises", &Dob::keyErrorsDuringExercises, SRepeated{kKeyCount, 0}),
      SField("CurrentLessonNumber", &Dob::currentLessonNumber, 1),
      SField("LearnedNewKeys", &Dob::learnedNewKeys, false),
  };
}
template class SRecord<SLessonDob>;

int SLessonDob::GetExtra(Extra extra) const {
  const int index = kKeyCount + extra;
  return index < keyErrorsDuringExercises.GetCount() ? keyErrorsDuringExercises[index] : 0;
}

void SLessonDob::SetExtra(Extra extra, int value) {
  if (value == GetExtra(extra)) return;
  const int index = kKeyCount + extra;
  keyErrorsDuringExercises.EnsureSize(index + 1);
  keyErrorsDuringExercises[index] = value;
  SetDirty(true);
}

// Without a Final Challenge the result is stored before the report is read. That takes the totals
// away, and nobody comes as far as the report without having typed a line.
bool SLessonDob::IsRecorded() const {
  return lesnExStage == kFinished || (lesnExStage >= kReportShown && aveTotalKeystrokes == 0);
}

void SLessonDob::ResetForCurrentMission(int16_t mission) {
  const bool learned = HasTaughtKeysOf(mission);
  Reset();
  currentLessonNumber = mission;
  learnedNewKeys = learned;
}
