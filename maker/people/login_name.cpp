#include "maker/people/login_name.h"

#include "host/base/text.h"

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

SString TidyName(SString name) {
  while (name.Replace("  ", " ") > 0) continue;
  name.Trim();
  return name;
}

SString CutName(const SString& name) {
  SString cut = name;
  cut.TrimLeft();
  cut = cut.Left(kNameWidth);
  cut.TrimRight();
  return cut;
}

std::string MakeNameKey(const SString& first, const SString& last) {
  return host::ToUpper(FormatPersonName(CutName(first), CutName(last)).view());
}

SString TurnName(const SString& name) {
  const int comma = name.Find(',');
  return TidyName(comma < 0 ? name : name.Mid(comma + 1) + " " + name.Left(comma));
}

std::string MakeTypedKey(const SString& first, const SString& last) {
  std::string key =
      host::ToUpper(TidyName(FormatPersonName(TurnName(first), TurnName(last))).view());
  for (char& c : key) c = c == '-' ? ' ' : host::ToPlain(c);
  std::erase_if(key, [](char c) { return c == '\'' || c == '`'; });
  return key;
}

bool SLoginNameObj::IsSameAs(const SLoginNameObj& other) const {
  return MatchesName(other.firstName, other.lastName) &&
         folderName.CompareNoCase(other.folderName) == 0;
}

bool SLoginNameObj::MatchesName(const SString& first, const SString& last,
                                bool caseSensitive) const {
  if (caseSensitive) return GetDisplayName() == FormatPersonName(first, last);
  return GetNameKey() == MakeNameKey(first, last);
}

const SLoginNameObj* FindByName(const SLoginList& list, const SString& first, const SString& last) {
  const std::string key = MakeNameKey(first, last);
  for (const SLoginNameObj& person : list) {
    if (person.GetNameKey() == key) return &person;
  }
  return nullptr;
}

const SLoginNameObj* FindByFolder(const SLoginList& list, const SString& folderName) {
  for (const SLoginNameObj& person : list) {
    if (person.folderName.CompareNoCase(folderName) == 0) return &person;
  }
  return nullptr;
}

SLoginNameObj MakeDefaultClassLogin() { return {kDefaultClass, "", kDefaultClass}; }
SLoginNameObj MakeDefaultTeacherLogin() { return {kDefaultTeacher, "", kDefaultTeacher}; }

bool IsDefaultClassLogin(const SLoginNameObj& login) {
  return IsNamedInAllBy(login, kDefaultClass);
}
bool IsDefaultTeacherLogin(const SLoginNameObj& login) {
  return IsNamedInAllBy(login, kDefaultTeacher);
}
