// The options of everybody, of some classes or of some students, edited together.
#pragma once

#include "app/teacher/teacher_option_dlg_screen.h"
#include "data/objects/teacher_options_dob.h"
#include "maker/people/user_store.h"

// Reads what holds for them. An option about which they, or the students of those classes,
// disagree is marked as differing; nothing is marked as changed.
void LoadSelectionOptions(SUserStore& store, const STOSelection& selection,
                          STeacherOptionsDob& options);

// The students whom saving would send back to an earlier mission.
struct SSentBack {
  int count = 0;
  int mission = 0;
  SLoginNameObj student;  // one of them
};
SSentBack CountSentBack(SUserStore& store, const STOSelection& selection,
                        const STeacherOptionsDob& options);

// Stores what was changed since, and nothing else, for each of them. From then on it holds whatever
// was set before for the students in those classes. Students who are sent back to an earlier
// mission have not done anything from there on. False when not all of it could be stored.
bool SaveSelectionOptions(SUserStore& store, const STOSelection& selection,
                          const STeacherOptionsDob& options);
