#pragma once

#include <vector>

#include "framework/foundation/string.h"

// The name to show: "Ann Lee" or "Lee, Ann"; the first name alone when there is no last name.
SString FormatPersonName(const SString& first, const SString& last, bool firstNameFirst = true);

// A person or group that can log on: a student, a class, in the network editions a teacher. A class
// has its name as first name.
struct SLoginNameObj {
  SString firstName;
  SString lastName;
  SString folderName;  // where the files of this person lie

  SString GetDisplayName(bool firstNameFirst = true) const {
    return FormatPersonName(firstName, lastName, firstNameFirst);
  }
  // The same person: equal in name and folder, whatever the case. Two students of one name have
  // different folders.
  bool IsSameAs(const SLoginNameObj& other) const;
  // Whether that name would be shown like this one.
  bool MatchesName(const SString& first, const SString& last, bool caseSensitive = false) const;
};

using SLoginList = std::vector<SLoginNameObj>;

// They are there whenever no other class or teacher is.
SLoginNameObj MakeDefaultClassLogin();
SLoginNameObj MakeDefaultTeacherLogin();
bool IsDefaultClassLogin(const SLoginNameObj& login);
bool IsDefaultTeacherLogin(const SLoginNameObj& login);

// Who works with the program now.
struct SLoginBlock {
  SLoginNameObj classLogin = MakeDefaultClassLogin();
  SLoginNameObj studentLogin;
  bool isLoggedIn = false;

  void Reset() { *this = SLoginBlock(); }
  // Null while nobody is logged in.
  const SLoginNameObj* GetClass() const { return isLoggedIn ? &classLogin : nullptr; }
  const SLoginNameObj* GetStudent() const { return isLoggedIn ? &studentLogin : nullptr; }
};
