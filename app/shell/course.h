// How far somebody is in the course, by his own options.
#pragma once

#include "data/objects/teacher_options_dob.h"
#include "maker/people/user_store.h"

// The lesson is done, and everything else that is required.
bool IsMissionComplete(const STeacherOptionsDob& options, int mission);

// Stores what a student brings along who has just been added: his options, and a game that he can
// open, with the progress in them. False when not all of it could be stored.
bool SaveProgressOfNewcomer(SUserStore& store, const SLoginNameObj& classLogin,
                            const SLoginNameObj& student, STeacherOptionsDob& options);
