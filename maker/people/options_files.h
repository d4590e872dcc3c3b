// The teacher's options lie in up to three files "options.orb": for all classes, for a class, and
// for a student. What holds for somebody is the first of them with the others merged over it, value
// by value, the later change winning.
#pragma once

#include "data/objects/teacher_options_dob.h"
#include "maker/people/login_name.h"
#include "maker/people/shared_file_lock.h"

class SUserStore;

SFileSpec GetOptionsFilePath(SUserStore& store, const SLoginNameObj* classLogin,
                             const SLoginNameObj* student);

// Held by somebody who is going to change the options, one for each file.
struct SOptionsLocks {
  explicit SOptionsLocks(SUserStore& store) : allClasses(store), ofClass(store), ofStudent(store) {}
  SSharedFileLock allClasses;
  SSharedFileLock ofClass;
  SSharedFileLock ofStudent;
};

// Builds the options that hold for all classes, for a class, or for a student. Missing files leave
// the options as the others made them; the file for all classes is made when it is missing. A file
// that is damaged or of another version is moved aside, and the user is told; a program that only
// looks passes over it. False when the user gave up on a file that could not be read, or on a lock.
bool AccessTeacherOptionsFile(SUserStore& store, const SLoginNameObj* classLogin,
                              const SLoginNameObj* student, SDob& options,
                              SOptionsLocks* locks = nullptr);

// What the options say about names and games: how a person is shown, and whether students keep
// their games on disks of their own.
SString FormatLoginDisplayName(const SLoginNameObj& login, const SOrbTeacherOptionsDob& options);
bool UsePersonalGameFolders(const SOrbTeacherOptionsDob& options);
