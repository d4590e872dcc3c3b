#include "app/teacher/selection_options.h"

#include <algorithm>
#include <functional>

#include "app/teacher/option_table.h"
#include "framework/foundation/dob_file.h"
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

// Changes one options file. What others have changed in it stays.
bool ChangeFile(SUserStore& store, const Level& level,
                const std::function<void(STeacherOptionsDob&)>& change) {
  const SFileSpec file = GetOptionsFilePath(store, level.classLogin, level.student);
  STeacherOptionsDob stored;
  if (file.Exists() && !LoadDobFromFile(stored, file)) {
    // A damaged file is replaced, but one that somebody else holds is not.
    SDobFileStatus status;
    CheckDobFileVersion(&status, file, stored.GetVersion());
    if (status == SDobFileStatus::kNotOpened) return false;
  }
  change(stored);
  return file.IsValid() && SaveDobMerged(stored, file);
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

bool SaveSelectionOptions(SUserStore& store, const STOSelection& selection,
                          const STeacherOptionsDob& options) {
  bool isStored = true;
  const int16_t mission = options.gameOptions.currentMissionNumber;
  const auto sendBack = [&](const Level& level) {
    if (!level.student || ReadInForce(store, level).gameOptions.currentMissionNumber <= mission) {
      return;
    }
    isStored &= ChangeFile(store, level, [&](STeacherOptionsDob& theirs) {
      theirs.gameOptions.ClearActivitiesDoneFrom(mission);
    });
  };
  if (options.gameOptions.currentMissionNumber.stamp == SDateTime::Max) {
    ForEachChosen(selection, sendBack);
    ForEachBelow(store, selection, sendBack);
  }

  ForEachChosen(selection, [&](const Level& level) {
    isStored &= ChangeFile(store, level, [&](STeacherOptionsDob& theirs) {
      // Whatever has no stamp here gives way to what is stored.
      STeacherOptionsDob merged;
      merged.CopyFrom(options);
      merged.Merge(theirs);
      theirs.CopyFrom(merged);
    });
  });
  return isStored;
}

// --- Another class

// Nothing is marked as changed when he has no options at all yet.
STeacherOptionsDob ReadOwnOptions(SUserStore& store, const SLoginNameObj& classLogin,
                                  const SLoginNameObj& student) {
  STeacherOptionsDob own = ReadInForce(store, {&classLogin, &student});
  own.SetDirty(false);
  if (!GetOptionsFilePath(store, &classLogin, &student).Exists()) return own;
  own.MarkDifferences(ReadInForce(store, {&classLogin}));
  ConfirmDifferences(own);
  own.gameOptions.MarkChanged(own.gameOptions.currentMissionNumber);
  return own;
}

bool TakeOwnOptionsAlong(SUserStore& store, const SLoginNameObj& newClass,
                         const SLoginNameObj& student, const STeacherOptionsDob& own) {
  if (!own.IsDirty()) return true;
  STeacherOptionsDob options;
  options.CopyFrom(own);
  options.Merge(ReadInForce(store, {&newClass}));
  // Of his progress only the goals can be those of the class.
  STeacherOptionsGameDob& progress = options.gameOptions;
  const auto accuracy = progress.accuracy, speed = progress.speed;
  progress.CopyFrom(own.gameOptions);
  progress.accuracy = accuracy;
  progress.speed = speed;

  // His folder may have another name now.
  SLoginList students;
  store.ReadStudentList(&students, newClass);
  const auto moved = std::ranges::find_if(students, [&](const SLoginNameObj& other) {
    return other.MatchesName(student.firstName, student.lastName);
  });
  return moved != students.end() &&
         SaveDobToFile(options, GetOptionsFilePath(store, &newClass, &*moved));
}
