#pragma once

#include <string>
#include <vector>

#include "framework/foundation/string.h"

// The name to show: "Ann Lee" or "Lee, Ann"; the first name alone when there is no last name.
SString FormatPersonName(const SString& first, const SString& last, bool firstNameFirst = true);

// A name as it is shown: without blanks around it, and with one between its words.
SString TidyName(SString name);

// Only so many characters of a first or last name count: the results know people by no more.
constexpr int kNameWidth = 40;

// What counts of a first or last name: its beginning, without blanks around it.
SString CutName(const SString& name);

// The one rule for "the same name": two names are the same when their keys are equal. They are when
// what counts of them would be shown alike, whatever the case of the letters.
std::string MakeNameKey(const SString& first, const SString& last = {});

// "Lee, Ann" is "Ann Lee".
SString TurnName(const SString& name);

// The key of a name as it can be typed: without accents and apostrophes, and with a blank for a
// hyphen. It helps to find somebody in a list, and never makes two names the same. Nothing is cut
// off, since both names may have been typed as one.
std::string MakeTypedKey(const SString& first, const SString& last = {});

// A person or group that can log on: a student, a class, in the network editions a teacher. A class
// has its name as first name.
struct SLoginNameObj {
  SString firstName;
  SString lastName;
  SString folderName;  // where the files of this person lie

  SString GetDisplayName(bool firstNameFirst = true) const {
    return FormatPersonName(firstName, lastName, firstNameFirst);
  }
  std::string GetNameKey() const { return MakeNameKey(firstName, lastName); }
  std::string GetTypedKey() const { return MakeTypedKey(firstName, lastName); }
  // Whether it is the same person: the same name in the same folder.
  bool IsSameAs(const SLoginNameObj& other) const;
  // Whether it is the same name; case-sensitive, whether it is shown exactly alike.
  bool MatchesName(const SString& first, const SString& last, bool caseSensitive = false) const;
};

using SLoginList = std::vector<SLoginNameObj>;

// Null when nobody in the list has that name, or that folder.
const SLoginNameObj* FindByName(const SLoginList& list, const SString& first,
                                const SString& last = {});
const SLoginNameObj* FindByFolder(const SLoginList& list, const SString& folderName);

// The class and the teacher that are there whenever no other is.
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
