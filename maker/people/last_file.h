#pragma once

#include <vector>

#include "framework/foundation/file_spec.h"
#include "maker/people/login_name.h"

class SUserStore;

// Where a file of a student lies, as a text that still leads to it when his folder was moved, or
// when his disk is called something else.
SString DescribeFile(const SUserStore& store, const SFileSpec& file);
// False when it isn't there, or not now.
bool FindDescribedFile(SUserStore& store, const SLoginNameObj& classLogin,
                       const SLoginNameObj& student, const SString& description, SFileSpec* file);

// The file of one kind that a student used last.
//
// He works at several computers, with a disk that he may forget. So his folder on each of them
// notes what he used last ("last.orb"), and so does the one on the disk. Each use has a random
// mark, and keeps those of all uses that were known before: it is later than these, whatever the
// clocks say. Two that don't know each other are in no order.
class SLastFile {
 public:
  SLastFile(SUserStore& store, const SLoginNameObj& classLogin, const SLoginNameObj& student,
            const SString& extension);

  // To be called once for each file that he goes on with.
  bool Note(const SFileSpec& file) const;

  // Finds it on this computer or on a disk that is plugged in; see student_disks.h. Not valid when
  // there is none, none any more, or none that is surely the last. A disk on which he hasn't worked
  // here yet, and a folder that he chose freely, count only if he `confirms` the file before it
  // opens: it may be that of another Ann.
  SFileSpec Find(bool confirms = false) const;

  // The name of the disk on which it was used, when that isn't plugged in.
  SString GetMissingDisk() const;

 private:
  struct Known;
  std::vector<Known> ReadKnown() const;

  SUserStore& store_;
  const SLoginNameObj classLogin_, student_;
  const SString extension_;
};
