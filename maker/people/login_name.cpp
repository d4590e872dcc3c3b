#include "maker/people/login_name.h"

namespace {

constexpr char kDefaultClass[] = "Default";
constexpr char kDefaultTeacher[] = "TDefault";

bool IsNamedInAllBy(const SLoginNameObj& login, const char* name) {
  return login.firstName.CompareNoCase(name) == 0 && login.lastName.IsEmpty() &&
         login.folderName.CompareNoCase(name) == 0;
}

}  // namespace

SString FormatPersonName(const SString& first, const SString& last, bool firstNameFirst) {
  if (last.IsEmpty()) return first;
  return firstNameFirst ? first + " " + last : last + ", " + first;
}

bool SLoginNameObj::IsSameAs(const SLoginNameObj& other) const {
  return MatchesName(other.firstName, other.lastName) &&
         folderName.CompareNoCase(other.folderName) == 0;
}

bool SLoginNameObj::MatchesName(const SString& first, const SString& last,
                                bool caseSensitive) const {
  const SString name = FormatPersonName(first, last);
  return caseSensitive ? GetDisplayName() == name : GetDisplayName().CompareNoCase(name) == 0;
}

SLoginNameObj MakeDefaultClassLogin() { return {kDefaultClass, "", kDefaultClass}; }
SLoginNameObj MakeDefaultTeacherLogin() { return {kDefaultTeacher, "", kDefaultTeacher}; }

bool IsDefaultClassLogin(const SLoginNameObj& login) {
  return IsNamedInAllBy(login, kDefaultClass);
}
bool IsDefaultTeacherLogin(const SLoginNameObj& login) {
  return IsNamedInAllBy(login, kDefaultTeacher);
}
