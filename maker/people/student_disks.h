// The disks that students carry with them.
//
// On such a disk a student's files lie as they would on the computer, for example in
// Classes.tpw/Default/Students/AnnLee, with his name in "longname.orb". Only that name says whose
// they are: Maria and Mario share a disk, and on another computer, or in another class, his folder
// may be called differently.
//
// Nobody keeps in mind which disk is whose: it may be at home, or in the pocket of the one who was
// here before. Whoever needs a file looks at those that are plugged in.
#pragma once

#include <vector>

#include "maker/people/user_store.h"

// Each folder in which that student may have files: the one on this computer, and those on the
// disks, also from classes in which he was before. `keepsOnDisks`: the disks come first, and each
// has one for his present class, even if it still has to be made.
std::vector<SString> FindStudentFolders(SUserStore& store, const SLoginNameObj& classLogin,
                                        const SLoginNameObj& student, bool keepsOnDisks);

// Before something is saved in one of these folders: makes it where it is missing, with his name.
void ProvideStudentFolder(const SString& path, const SLoginNameObj& student);

// The disk on which a student's file lies, also when it was pulled out. Empty: on this computer.
SString GetDiskName(const SUserStore& store, const SString& file);
