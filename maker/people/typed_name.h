#pragma once

#include <vector>

#include "maker/people/login_name.h"

struct SClassList {
  SLoginNameObj classLogin;
  SLoginList students;
};

// A student, and the class in which he is listed.
struct SListedStudent {
  SLoginNameObj classLogin;
  SLoginNameObj student;
};

// Whom a typed name may mean.
struct STypedName {
  bool isWhole = false;                  // it is the name of the only one
  std::vector<SListedStudent> students;  // otherwise those who come closest, four at most
};

// Finds out whom a child means by the name that it has typed.
//
// Only letters and digits count, and accents don't. A whole name is that of one child of the own
// class; without a class, of one in the whole school. A first name alone isn't whole without a
// class, nor where others have it, too.
//
// Otherwise those of the own class come close who are meant but for a few slips, also by less than
// their whole name: "emma s" is close to Emma Stone, and "emma stone" to Emma S. Only the closest
// are named, since a child finds itself sooner among fewer. Where nobody comes close, those are who
// have that last name, and then those of other classes, but for a first name alone. The very same
// name in one of these is named, too; it gives way only to those of the own class who begin so.
STypedName FindByTypedName(const SString& typed, const std::vector<SClassList>& classes,
                           const SLoginNameObj* ownClass);
