// The disks that students carry with them.
//
// On such a disk a student's files lie as they would on the computer, for example in
// Classes.tpw/Default/Students/AnnLee, with his name in "longname.orb". But he may be renamed on
// one computer and not on the next, and in the next class sits another Ann. So the folder also has
// a random mark ("mark.orb"), and his folder on each computer keeps the marks of those in which he
// has worked ("disks.orb"). Only where no mark tells more is a folder his because of its name.
//
// No disk is kept in mind as the one to use: it may be at home, or in the pocket of the one who was
// here before. Whoever needs a file looks at those that are plugged in.
#pragma once

#include <vector>

#include "maker/people/user_store.h"

struct SStudentFolder {
  SString path;
  // It has his name, but somebody else on this computer works in it: another Ann, or he himself
  // when he was in another class. He can open what is there, and saves elsewhere.
  bool isNamesakes = false;
  bool hasHisMark = false;  // it is on a disk, and he has worked in it from this computer
};

// Each folder in which that student has files or can save some, the best first: the one on this
// computer, and those on the disks. `keepsOnDisks`: his disks come before this computer, and
// an empty one if he has none yet; all others behind it. Each has one to save in, even if it has
// yet to be made.
std::vector<SStudentFolder> FindStudentFolders(SUserStore& store, const SLoginNameObj& classLogin,
                                               const SLoginNameObj& student, bool keepsOnDisks);

// The one of these folders that is `place`; null: none.
const SStudentFolder* FindFolder(const std::vector<SStudentFolder>& folders,
                                 const SFileSpec& place);

// Whether the file lies in the folder of a namesake, so that he must not change it.
bool IsOfNamesake(SUserStore& store, const SLoginNameObj& classLogin, const SLoginNameObj& student,
                  const SFileSpec& file);

// Before something is saved in one of these folders: makes it where it is missing, with his name.
void ProvideStudentFolder(const SString& path, const SLoginNameObj& student);

// Notes that whose folder on this computer is `own` works in that one on a disk.
void RememberFolderOnDisk(const SFileSpec& own, const SFileSpec& onDisk);

// The disk on which a student's file lies, also when it was pulled out. Empty: on this computer.
SString GetDiskName(const SUserStore& store, const SString& file);

// A text that nothing else is marked with, on any computer.
constexpr int kMarkLength = 16;
SString MakeMark();
