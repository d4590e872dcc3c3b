// The options of everybody, of some classes or of some students, edited together.
//
// Each function holds the locks of the options files while it works. When the user gives up waiting
// for one of them, or for a list of people, it fails as a whole and asks him no more.
#pragma once

#include <functional>
#include <optional>

#include "app/teacher/teacher_option_dlg_screen.h"
#include "data/objects/teacher_options_dob.h"
#include "maker/people/user_store.h"

// Told of each student before his files are read or stored, and how much of the work is done.
using SShowStudent = std::function<void(const SLoginNameObj& student, size_t done, size_t all)>;

// Reads what holds for them. An option about which they, or the students of those classes,
// disagree is marked as differing; nothing is marked as changed.
bool LoadSelectionOptions(SUserStore& store, const STOSelection& selection,
                          STeacherOptionsDob& options, const SShowStudent& show = {});

// Students who would go to another mission.
struct SMovedStudents {
  int count = 0;
  int mission = 0;
  SLoginNameObj student;  // one of them

  void Add(const SLoginNameObj& moved, int to) { *this = {count + 1, to, moved}; }
};
struct SMissionMoves {
  SMovedStudents back, ahead;
};
// Whom saving would move.
std::optional<SMissionMoves> CountMoved(SUserStore& store, const STOSelection& selection,
                                        const STeacherOptionsDob& options,
                                        const SShowStudent& show = {});

// Stores what was changed since, and nothing else, for each of them. From then on it holds whatever
// was set before for the students in those classes. Students who are sent back to an earlier
// mission have not done anything from there on. False when not all of it could be stored.
bool SaveSelectionOptions(SUserStore& store, const STOSelection& selection,
                          const STeacherOptionsDob& options, const SShowStudent& show = {});
