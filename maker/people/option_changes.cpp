#include "maker/people/option_changes.h"

#include <algorithm>
#include <optional>

#include "framework/foundation/dob_file.h"
#include "maker/people/options_files.h"
#include "maker/people/texts.h"

namespace {

// What a user who gave up on a file gets is what the other files say.
STeacherOptionsDob ReadInForce(SUserStore& store, const SLoginNameObj* classLogin,
                               const SLoginNameObj* student = nullptr) {
  STeacherOptionsDob options;
  AccessTeacherOptionsFile(store, classLogin, student, options);
  return options;
}

// Whatever isn't marked as changed gives way to what is there.
void Apply(const STeacherOptionsDob& changes, STeacherOptionsDob& options) {
  STeacherOptionsDob merged;
  merged.CopyFrom(changes);
  merged.ClearStamps();
  merged.Merge(options);
  options.CopyFrom(merged);
}

int GetMissionInCourse(const STeacherOptionsDob& options) {
  return std::min(options.gameOptions.currentMissionNumber.value, GetLastMission(options));
}

}  // namespace

bool SaveOptionChanges(SUserStore& store, const SLoginNameObj* classLogin,
                       const SLoginNameObj* student, const STeacherOptionsDob& changes) {
  const SFileSpec file = GetOptionsFilePath(store, classLogin, student);
  STeacherOptionsDob stored;
  if (!file.IsValid() || (file.Exists() && !LoadDobFromFile(stored, file))) return false;
  Apply(changes, stored);
  return SaveDobMerged(stored, file);
}

// --- Another mission

SMissionMove FindMissionMove(const STeacherOptionsDob& inForce, const STeacherOptionsDob& changes) {
  STeacherOptionsDob changed;
  changed.CopyFrom(inForce);
  Apply(changes, changed);
  return {GetMissionInCourse(inForce), GetMissionInCourse(changed)};
}

bool ForgetProgressFrom(SUserStore& store, const SLoginNameObj& classLogin,
                        const SLoginNameObj& student, int mission) {
  STeacherOptionsDob options = ReadInForce(store, &classLogin, &student);
  options.gameOptions.ClearActivitiesDoneFrom(mission);
  return !options.IsDirty() || SaveOptionChanges(store, &classLogin, &student, options);
}

// --- Another class

namespace {

// No value when they can't be read. When he has none at all yet, nothing is marked as changed.
std::optional<STeacherOptionsDob> ReadOwnOptions(SUserStore& store, const SLoginNameObj& classLogin,
                                                 const SLoginNameObj& student) {
  STeacherOptionsDob own;
  if (!AccessTeacherOptionsFile(store, &classLogin, &student, own)) return std::nullopt;
  own.SetDirty(false);
  if (!GetOptionsFilePath(store, &classLogin, &student).Exists()) return own;
  own.MarkDifferences(ReadInForce(store, &classLogin));
  own.ConfirmDifferences();
  own.gameOptions.MarkChanged(own.gameOptions.currentMissionNumber);
  return own;
}

// What holds for him in that class.
STeacherOptionsDob MergeWithClass(SUserStore& store, const SLoginNameObj& newClass,
                                  const STeacherOptionsDob& own) {
  STeacherOptionsDob options;
  options.CopyFrom(own);
  options.Merge(ReadInForce(store, &newClass));
  options.gameOptions.allMissionsCompleted = own.gameOptions.allMissionsCompleted;
  return options;
}

bool TakeOwnOptionsAlong(SUserStore& store, const SLoginNameObj& newClass,
                         const SLoginNameObj& student, const STeacherOptionsDob& own) {
  if (!own.IsDirty()) return true;
  STeacherOptionsDob options = MergeWithClass(store, newClass, own);
  const SMissionMove move{GetMissionInCourse(own), GetMissionInCourse(options)};
  if (move.IsBack()) options.gameOptions.ClearActivitiesDoneFrom(move.to);

  // His folder may have another name now.
  SLoginList students;
  store.ReadStudentList(&students, newClass);
  const SLoginNameObj* moved = FindByName(students, student.firstName, student.lastName);
  return moved && SaveDobToFile(options, GetOptionsFilePath(store, &newClass, moved));
}

}  // namespace

SMissionMove FindMissionMove(SUserStore& store, const SLoginNameObj& from, const SLoginNameObj& to,
                             const SLoginNameObj& student) {
  const std::optional<STeacherOptionsDob> own = ReadOwnOptions(store, from, student);
  if (!own || !own->IsDirty()) return {};  // unreadable, or he has not begun
  return {GetMissionInCourse(*own), GetMissionInCourse(MergeWithClass(store, to, *own))};
}

bool MoveStudentWithOptions(SUserStore& store, const SLoginNameObj& from, const SLoginNameObj& to,
                            const SLoginNameObj& student, bool* hasOptions) {
  // What is his own is first stored anew where he is. Otherwise later changes of the new class
  // would win over it, if the program were cut off right after the move.
  const std::optional<STeacherOptionsDob> own = ReadOwnOptions(store, from, student);
  if (!own || !TakeOwnOptionsAlong(store, from, student, *own)) {
    SString text;
    text.FormatArgs(text::kNotMoved, text::kWordStudent, student.GetDisplayName());
    store.GetDialogs().Announce(text + "\n\n" + store.GetAdvice());
    return false;
  }
  if (!store.MoveStudentToClass(from, to, student, nullptr)) return false;
  if (!TakeOwnOptionsAlong(store, to, student, *own)) *hasOptions = false;
  return true;
}
