// Twins are two people in one index who have the same name. The store lets none come about, but a
// folder that somebody copies in or renames by hand may bring one.
//
// One of the two gets another name, and takes along the results that wait for him, and those of his
// classes and students whom the other doesn't have. Results of namesakes that lie together can't be
// told apart, and stay.
//
// Parting them needs no note of the change (see roster_change.h). The listener goes first, and as
// long as the index has both twins, the next turn comes to the same name and does it all again.
#pragma once

#include "maker/people/login_name.h"
#include "maker/people/roster_change.h"

bool HasTwins(const SLoginList& people);

// To be used during a turn.
class STwinParting {
 public:
  STwinParting(const SUserStore& store, SRosterEvents& events) : store_(store), events_(events) {}

  // In all lists; `root` is the outermost folder of the store. False when twins may be left.
  bool PartAll(const SFileSpec& root);

 private:
  // A list of people.
  struct Group {
    SRosterLevel level;
    SRosterPlace place;
    SString folder;  // ends in a separator
  };
  Group GetMembers(const Group& group, const SLoginNameObj& person) const;

  bool PartWithin(const Group& group, SLoginList people);
  bool PartList(const Group& group, SLoginList* people);
  bool Part(const Group& group, const SLoginNameObj& keeper, const SLoginNameObj& twin,
            const SLoginNameObj& renamed);
  bool TakeAlong(const Group& kept, const Group& leaving);

  const SUserStore& store_;
  SRosterEvents& events_;
};
