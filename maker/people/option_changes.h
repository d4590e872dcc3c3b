// What becomes of stored options, and of the progress in them, when a teacher changes something or
// moves somebody. The files are named as in options_files.h.
#pragma once

#include "data/objects/teacher_options_dob.h"
#include "maker/people/user_store.h"

// Stores what is marked as changed in `changes`, and nothing else, in one options file. False when
// it can't be stored.
bool SaveOptionChanges(SUserStore& store, const SLoginNameObj* classLogin,
                       const SLoginNameObj* student, const STeacherOptionsDob& changes);

// --- Another mission

// Where a student stands in the course before and after a change. A level whose course is shorter
// sends him back, too.
struct SMissionMove {
  int from = 0;
  int to = 0;

  bool IsBack() const { return to < from; }
  bool IsAhead() const { return to > from; }
};
SMissionMove FindMissionMove(const STeacherOptionsDob& inForce, const STeacherOptionsDob& changes);
// Whoever goes back has not done anything from there on. False when that can't be stored.
bool ForgetProgressFrom(SUserStore& store, const SLoginNameObj& classLogin,
                        const SLoginNameObj& student, int mission);

// --- Another class

// A student who moves to another class takes along what he has reached and what was set for him
// alone; for the rest the options of his new class hold. Since that can send him back, ask before.
SMissionMove FindMissionMove(SUserStore& store, const SLoginNameObj& from, const SLoginNameObj& to,
                             const SLoginNameObj& student);
// False when he has not moved; the user was told why, unless the classes are the same. `hasOptions`
// is cleared when he has moved, but still has some of his old class.
bool MoveStudentWithOptions(SUserStore& store, const SLoginNameObj& from, const SLoginNameObj& to,
                            const SLoginNameObj& student, bool* hasOptions);
