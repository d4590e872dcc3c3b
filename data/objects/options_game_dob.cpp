#include "data/objects/options_game_dob.h"

#include <iterator>

#include "data/objects/record_fields.h"

static auto FieldsOf(const STeacherOptionsGameDob*) {
  using Dob = STeacherOptionsGameDob;
  const SRepeated nothingDone{kMissionCount, 0};
  return std::tuple{
      SField("CurrentMissionNumber", &Dob::currentMissionNumber, SWithin{1, 1, kMissionCount}),
      SField("Accuracy", &Dob::accuracy, SWithin{80, 0, 100}),
      SField("Speed", &Dob::speed, 10),
      SField("LessonDone", &Dob::lessonDone, nothingDone),
      SField("NotebookDone", &Dob::notebookDone, nothingDone),
      SField("RodururuDone", &Dob::rodururuDone, nothingDone),
      SField("ZidoviduziDadevaDone", &Dob::zidoviduziDadevaDone, nothingDone),
      SField("DareZovezDone", &Dob::dareZovezDone, nothingDone),
      SField("RadeduvezOrididuDone", &Dob::radeduvezOrididuDone, nothingDone),
      SField("ZivAdaveviDone", &Dob::zivAdaveviDone, nothingDone),
      SField("AllMissionsCompleted", &Dob::allMissionsCompleted, false),
  };
}
template class SRecord<STeacherOptionsGameDob>;

STeacherOptionsGameDob::DoneList STeacherOptionsGameDob::FindList(int activity) {
  using Dob = STeacherOptionsGameDob;
  static constexpr DoneList kLists[] = {
      &Dob::radeduvezOrididuDone,
      &Dob::zivAdaveviDone,
      &Dob::lessonDone,
      nullptr,  // kMissionCompleted
      &Dob::notebookDone,
      &Dob::rodururuDone,
      &Dob::dareZovezDone,
      &Dob::zidoviduziDadevaDone,
  };
  static_assert(IsFilledForAllActivities(kLists));
  return activity >= 0 && activity < std::ssize(kLists) ? kLists[activity] : nullptr;
}

bool STeacherOptionsGameDob::GetActivityDone(int activity, int mission) const {
  const DoneList list = FindList(activity);
  if (!list || mission < 1) return false;
  const SArray<uint8_t>& done = this->*list;
  return mission <= done.GetCount() && done[mission - 1];
}

void STeacherOptionsGameDob::SetActivityDone(int activity, int mission, bool done) {
  const DoneList list = FindList(activity);
  if (!list || mission < 1) return;
  SArray<uint8_t> changed = this->*list;
  changed.SetAtGrow(mission - 1, done);
  Set(this->*list, changed);
}

void STeacherOptionsGameDob::ClearActivitiesDoneFrom(int mission) {
  for (; mission <= kMissionCount; ++mission) {
    SetActivityDone(kLesson, mission, false);
    for (const SActivity activity : kMissionActivities) SetActivityDone(activity, mission, false);
  }
}
