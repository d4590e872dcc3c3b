// The teacher's options lie in up to three files "options.orb": for all classes, for a class, and
// for a student. What holds for somebody is the first of them with the others merged over it, value
// by value, the later change winning.
#pragma once

#include <memory>
#include <optional>

#include "data/objects/teacher_options_dob.h"
#include "maker/people/login_name.h"
#include "maker/people/shared_file_lock.h"

class SUserStore;

SFileSpec GetOptionsFilePath(SUserStore& store, const SLoginNameObj* classLogin,
                             const SLoginNameObj* student);

// Held by a teacher's program while it reads options in order to change them, and while it stores
// them. Only the network editions have such locks; in the others they are had at once.
class SOptionsLocks {
 public:
  explicit SOptionsLocks(SUserStore& store)
      : store_(store), allClasses_(store), ofClass_(store), ofStudent_(store) {}

  // Locks the files that make up the options of that level. False when the user gave up waiting.
  // It may be called for one level after the other: the lock for all classes is kept throughout,
  // and since everybody takes that one first, nobody gets in between.
  bool Acquire(const SLoginNameObj* classLogin, const SLoginNameObj* student);

 private:
  SUserStore& store_;
  SSharedFileLock allClasses_;
  SSharedFileLock ofClass_;
  SSharedFileLock ofStudent_;
};

// Builds the options that hold for all classes, for a class, or for a student. Missing files leave
// the options as the others made them; the file for all classes is made when it is missing. A file
// that is damaged or of another version is moved aside, and the user is told, as he is when the
// file of a student who has played is missing; a program that only looks passes over it. False when
// the user gave up on a file that could not be read.
bool AccessTeacherOptionsFile(SUserStore& store, const SLoginNameObj* classLogin,
                              const SLoginNameObj* student, SDob& options);

// The same for one after the other. What they share is read once, so a reader lives no longer than
// one walk through the students. When it ends the user is told of all damaged files at once. If he
// gives up on one file he isn't asked about the others: for whoever has one that can't be read the
// options of his class hold.
class SOptionsReader {
 public:
  explicit SOptionsReader(SUserStore& store);
  ~SOptionsReader();

  // False when not all files could be read that make up the options.
  bool Read(const SLoginNameObj* classLogin, const SLoginNameObj* student,
            STeacherOptionsDob* options);

 private:
  void EnterClass(const SLoginNameObj& classLogin);

  SUserStore& store_;
  const std::unique_ptr<class SOptionsFiles> files_;
  STeacherOptionsDob ofAll_;
  std::optional<bool> isAllRead_;  // nothing: not before somebody is asked for

  // Of the class that was asked for last.
  SString classFolder_;
  SFileSpec students_;
  STeacherOptionsDob ofClass_;
  bool isClassRead_ = false;
};

// How the options want a person shown.
SString FormatLoginDisplayName(const SLoginNameObj& login, const SOrbTeacherOptionsDob& options);
// Whether students keep their files on disks of their own.
bool KeepsFilesOnDisks(const SOrbTeacherOptionsDob& options);
