#include "maker/people/typed_name.h"

#include <gtest/gtest.h>

namespace {

const std::vector<SClassList> kSchool = {
    {{"Room 4", "", "Room4"},
     {{"Ann", "", "Ann"},
      {"Ann", "Moor", "AnnMoor"},
      {"Christopher", "Lee", "Chr"},
      {"Emma", "Park", "EmmaPark"},
      {"Emma", "Stone", "EmmaSton"},
      {"Emma", "Stern", "EmmaSter"},
      {"Emma", "Sternberg", "EmmaSte1"},
      {"J.T.", "Walker", "JTWalker"},
      {"Jos\xE9",
       "N\xFA\xF1"
       "ez",
       "Jose"},
      {"Kim", "S.", "KimS"},
      {"Lina", "", "Lina"},
      {"Mary Ann", "Jones", "MaryAnnJ"},
      {"Anil", "Patel", "AnilPtel"},
      {"Bina", "Patel", "BinaPtel"},
      {"Chetan", "Patel", "ChtnPtel"},
      {"Vikram", "Patel", "VkrmPtel"},
      {"Zoe", "", "Zoe"}}},
    {{"Room 5", "", "Room5"},
     {{"Ben", "Ott", "BenOtt"},
      {"Christopher", "Lee", "Chr"},
      {"Emma", "Young", "EmmaYoun"},
      {"Pat",
       "O\x92"
       "Brien-Fox",
       "Pat"},
      {"Emma", "Fox", "EmmaFox"},
      {"Kayla", "", "Kayla"},
      {"Meera", "Patel", "MeraPtel"},
      {"Zoe", "", "Zoe"}}},
};

// "= Emma Stone" is the whole name of that one; otherwise those who come close.
std::string Find(const char* typed, const SLoginNameObj* ownClass) {
  const STypedName found = FindByTypedName(typed, kSchool, ownClass);
  SString names = found.isWhole ? "=" : "";
  for (const auto& [classLogin, student] : found.students) {
    names += " " + student.GetDisplayName();
    if (ownClass && !classLogin.IsSameAs(*ownClass)) names += " in " + classLogin.firstName;
  }
  return names.c_str();
}

TEST(TypedName, MeansWhoeverHasItOrComesClosest) {
  const struct {
    const char* typed;
    const char* inRoom4;
    const char* inSchool;  // no class is chosen
  } cases[] = {
      // Only letters count.
      {"emma  STONE", "= Emma Stone", "= Emma Stone"},
      {"jt walker", "= J.T. Walker", "= J.T. Walker"},
      {"maryann jones", "= Mary Ann Jones", "= Mary Ann Jones"},
      {"Jose Nunez",
       "= Jos\xE9 N\xFA\xF1"
       "ez",
       "= Jos\xE9 N\xFA\xF1"
       "ez"},
      {"Nunez, Jose",
       "= Jos\xE9 N\xFA\xF1"
       "ez",
       "= Jos\xE9 N\xFA\xF1"
       "ez"},
      // Less than the whole name, or more.
      {"emma p", " Emma Park", " Emma Park"},
      {"emma ster", " Emma Stern Emma Sternberg", " Emma Stern Emma Sternberg"},
      {"emma stern", "= Emma Stern", "= Emma Stern"},
      {"emma", " Emma Park Emma Stone Emma Stern Emma Sternberg", ""},  // six in the whole school
      {"ben", "", " Ben Ott"},                                          // of another class
      {"kayla", " Kayla in Room 5", " Kayla"},
      {"kaylaa", "", " Kayla"},
      {"mary", " Mary Ann Jones", " Mary Ann Jones"},
      {"ann", " Ann Ann Moor", " Ann Ann Moor"},
      {"lina", "= Lina", " Lina"},  // perhaps a new one of another class
      {"ann moor", "= Ann Moor", "= Ann Moor"},
      {"ann ray", " Ann", " Ann"},
      {"kim smith", " Kim S.", " Kim S."},
      // Slips. A short name has none.
      {"emma stoen", " Emma Stone", " Emma Stone"},
      {"christpher le", " Christopher Lee", " Christopher Lee Christopher Lee"},
      {"chritsopher", " Christopher Lee", " Christopher Lee Christopher Lee"},
      {"zow", "", ""},
      {"zoee", " Zoe", " Zoe Zoe"},
      {"emma brown", "", ""},
      // The last name alone, since registers have longer first names than children.
      {"chris lee", " Christopher Lee", " Christopher Lee Christopher Lee"},
      {"stone emma", " Emma Stone", " Emma Stone"},
      // Another class comes after the own one, but for the very same name.
      {"ben ott", " Ben Ott in Room 5", "= Ben Ott"},
      {"ben otto", " Ben Ott in Room 5", " Ben Ott"},
      {"meera patel", " Meera Patel in Room 5", "= Meera Patel"},  // not four others of that name
      {"pat obrien fox",
       " Pat O\x92"
       "Brien-Fox in Room 5",
       "= Pat O\x92"
       "Brien-Fox"},
      {"christopher lee", "= Christopher Lee", " Christopher Lee Christopher Lee"},
      {"", "", ""},
      {"'", "", ""},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(Find(c.typed, &kSchool.front().classLogin), c.inRoom4) << c.typed;
    EXPECT_EQ(Find(c.typed, nullptr), c.inSchool) << c.typed;
  }
}

}  // namespace
