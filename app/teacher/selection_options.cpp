#include "app/teacher/selection_options.h"

#include <functional>

#include "maker/people/option_changes.h"
#include "maker/people/options_files.h"

namespace {

// One options file: a student's, without a student that of the class, without a class the one for
// everybody.
struct Level {
  const SLoginNameObj* classLogin = nullptr;
  const SLoginNameObj* student = nullptr;
};
using Visit = std::function<void(const Level&)>;

// The files to which the selection is saved.
void ForEachChosen(const STOSelection& selection, const Visit& visit) {
  if (selection.IsEverybody()) visit({});
  for (const SLoginNameObj& classLogin : selection.classes) {
    if (!selection.IsStudents()) visit({&classLogin});
    for (const SLoginNameObj& student : selection.students) visit({&classLogin, &student});
  }
}

// Those who are chosen by their class, or with everybody.
void ForEachBelow(SUserStore& store, const STOSelection& selection, const Visit& visit) {
  if (selection.IsStudents()) return;
  SLoginList classes = selection.classes;
  if (selection.IsEverybody()) store.ReadClassList(&classes);
  for (const SLoginNameObj& classLogin : classes) {
    if (selection.IsEverybody()) visit({&classLogin});
    SLoginList students;
    store.ReadStudentList(&students, classLogin);
    for (const SLoginNameObj& student : students) visit({&classLogin, &student});
  }
}

// What a user who gave up on a file gets is what the other files say; see options_files.h.
STeacherOptionsDob ReadInForce(SUserStore& store, const Level& level) {
  STeacherOptionsDob options;
  AccessTeacherOptionsFile(store, level.classLogin, level.student, options);
  return options;
}

// Visits the students whom the changes send back, with the mission to which they go.
void ForEachSentBack(SUserStore& store, const STOSelection& selection,
                     const STeacherOptionsDob& changes,
                     const std::function<void(const Level&, int mission)>& visit) {
  const auto check = [&](const Level& level) {
    if (!level.student) return;
    const int mission = FindMissionSentBackTo(ReadInForce(store, level), changes);
    if (mission > 0) visit(level, mission);
  };
  const bool mayMove = changes.gameOptions.currentMissionNumber.stamp == SDateTime::Max ||
                       changes.vocabLevel.stamp == SDateTime::Max;
  if (!mayMove) return;  // spares reading every student's file
  ForEachChosen(selection, check);
  ForEachBelow(store, selection, check);
}

}  // namespace

void LoadSelectionOptions(SUserStore& store, const STOSelection& selection,
                          STeacherOptionsDob& options) {
  bool isFirst = true;
  const auto add = [&](const Level& level) {
    const STeacherOptionsDob theirs = ReadInForce(store, level);
    if (std::exchange(isFirst, false)) {
      options.CopyFrom(theirs);
    } else {
      options.MarkDifferences(theirs);
    }
  };
  ForEachChosen(selection, add);
  ForEachBelow(store, selection, add);
  options.SetDirty(false);
}

SSentBack CountSentBack(SUserStore& store, const STOSelection& selection,
                        const STeacherOptionsDob& options) {
  SSentBack sentBack;
  ForEachSentBack(store, selection, options, [&](const Level& level, int mission) {
    sentBack = {sentBack.count + 1, mission, *level.student};
  });
  return sentBack;
}

bool SaveSelectionOptions(SUserStore& store, const STOSelection& selection,
                          const STeacherOptionsDob& options) {
  bool isStored = true;
  ForEachSentBack(store, selection, options, [&](const Level& level, int mission) {
    isStored &= ForgetProgressFrom(store, *level.classLogin, *level.student, mission);
  });
  ForEachChosen(selection, [&](const Level& level) {
    isStored &= SaveOptionChanges(store, level.classLogin, level.student, options);
  });
  return isStored;
}
