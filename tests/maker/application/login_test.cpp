#include <algorithm>
#include <sstream>
#include <vector>

#include "host/base/files.h"
#include "maker/people/password_store.h"
#include "maker/people/user_files.h"
#include "tests/maker/application/school_fixture.h"

namespace {

using testing::ElementsAre;
using testing::Pair;
using testing::SizeIs;

// Each child counts its turns in its game, and in its options reaches a mission of its own.
class LoginTest : public School {
 protected:
  LoginTest() {
    Check("work", [this] {
      ASSERT_TRUE(App().HasStudentName());
      const std::string name = App().GetLogin().studentLogin.GetDisplayName().c_str();
      const int turns = turns_[name]++;
      const int mission = 2 + static_cast<int>(std::distance(turns_.begin(), turns_.find(name)));
      if (turns == 0) missions_[name] = mission;
      SLessonDob& lesson = App().GetGame().lessonDob;
      auto& progress = App().GetOptions().gameOptions;
      EXPECT_EQ(lesson.numLinesPassed, turns) << name;
      EXPECT_EQ(progress.currentMissionNumber, turns ? missions_[name] : 1) << name;
      lesson.Set(lesson.numLinesPassed, turns + 1);
      progress.Set(progress.currentMissionNumber, missions_[name]);
    });
  }

  std::map<std::string, int> turns_;
  std::map<std::string, int> missions_;
};

TEST_F(LoginTest, EveryChildOfAClassComesBackToItsOwnWork) {
  // Folder names are short, so these begin alike.
  const char* const names[][2] = {{"Ann", "Lee"},       {"Anna", "Leeson"},   {"An", "Lee"},
                                  {"Annabel", "Leeds"}, {"Annabel", "Leigh"}, {"Bo", "Li"}};
  std::string script;
  for (int round = 0; round < 3; ++round) {
    for (const auto& [first, last] : names) script += Turn(first, last);
  }
  Run(script);
  EXPECT_THAT(turns_, SizeIs(6));
  SLoginList students;
  ASSERT_TRUE(store_.ReadStudentList(&students, class_));
  EXPECT_THAT(students, SizeIs(6));
}

TEST_F(LoginTest, AChildFindsItsNameInTheListOrTypesIt) {
  AddStudent("Bo", "Li");
  AddStudent("Ann", "Lee");
  Run("open LOGIN\nwait 200\nclick 200 153\nkey Alt+C\nopen MAIN\ncheck work\ncheck leave\n"
      "open LOGIN\nwait 200\ndoubleclick 200 169\nopen MAIN\ncheck work\ncheck leave\n" +
      Turn("  ANN ", "lee"));
  EXPECT_THAT(turns_, ElementsAre(Pair("Ann Lee", 2), Pair("Bo Li", 1)));
}

TEST_F(LoginTest, AChildFindsItsNameByArrowsAtOnce) {
  AddStudent("Ann", "Lee");
  AddStudent("Bo", "Li");
  const std::string play = "\nkey Return\nopen MAIN\ncheck work\ncheck leave\n";
  Run("open LOGIN\nwait 200\nkey Down" + play + "open LOGIN\nwait 200\nkey Down\nkey Down" + play);
  EXPECT_THAT(turns_, ElementsAre(Pair("Ann Lee", 1), Pair("Bo Li", 1)));
}

TEST_F(LoginTest, TheSameKeysMeanTheSameChildEveryDay) {
  const char* const children[] = {
      "type Ann\nkey Tab\ntype Lee",      "type Ann\nkey Tab\ntype Ray",
      "type An\nkey Tab\ntype Lee",       "type Mary Jo\nkey Tab\ntype Li",
      "type DeShawn\nkey Tab\ntype Hill", "type Ann\nkey Backspace\ntype dy\nkey Tab\ntype Fox",
  };
  std::string day;
  for (const char* keys : children) {
    day += std::string("open LOGIN\nwait 200\n") + keys + "\nkey Return\n" + host::kYesIfNew +
           "open MAIN\ncheck work\ncheck leave\n";
  }
  Run(day + day);
  EXPECT_THAT(turns_,
              ElementsAre(Pair("An Lee", 2), Pair("Andy Fox", 2), Pair("Ann Lee", 2),
                          Pair("Ann Ray", 2), Pair("DeShawn Hill", 2), Pair("Mary Jo Li", 2)));
}

TEST_F(LoginTest, WhereThereAreClassesTheOwnOneIsChosenFirst) {
  SLoginNameObj red, blue, student;
  ASSERT_TRUE(store_.AddClass("Red", &red));
  ASSERT_TRUE(store_.AddClass("Blue", &blue));
  ASSERT_TRUE(store_.AddStudent(red, "Ann", "Lee", &student));
  ASSERT_TRUE(store_.AddStudent(blue, "Ann", "Lee", &student));
  Check("class", [] {
    EXPECT_EQ(App().GetLogin().classLogin.firstName, "Red");
    EXPECT_EQ(App().GetGame().lessonDob.numLinesPassed, 0);
  });
  // Without a class there is only a message. The classes are Blue, Default and Red.
  Run("open LOGIN\nwait 200\nkey Alt+C\nopen SMSGBOX\nwait 700\nkey Return\n"
      "open LOGIN\nwait 50\nkey Down\nkey Down\nkey Down\nwait 50\nclick 400 153\nkey Alt+C\n"
      "open MAIN\ncheck class\n");
}

// The teacher has changed her mind about last names.
TEST_F(LoginTest, WhoHasTwoNamesIsFoundByOneField) {
  AddStudent("Ann", "Lee");
  AddStudent("Ann", "Moor");
  AddStudent("Poe, Zoe", "");  // as her list has it
  ChangeOptions([](auto& options) { options.Set(options.separateLastName, false); }, nullptr);
  Run("open LOGIN\nwait 200\nkey Down\nkey Down\nkey Return\nopen MAIN\ncheck work\ncheck leave\n"
      "open LOGIN\nwait 200\nkey Down\nkey Tab\nkey Return\nopen MAIN\ncheck work\ncheck leave\n"
      "open LOGIN\nwait 200\ntype Zoe Poe\nkey Return\nopen MAIN\ncheck work\ncheck leave\n"
      "open LOGIN\nwait 200\ntype Poe, Zoe\nkey Return\nopen MAIN\ncheck work\ncheck leave\n");
  EXPECT_THAT(turns_, ElementsAre(Pair("Ann Lee", 1), Pair("Ann Moor", 1), Pair("Poe, Zoe", 2)));
}

TEST_F(LoginTest, TheFirstChildOfAClassTypesItsNameAtOnce) {
  ASSERT_TRUE(store_.AddClass("Red"));
  Run("open LOGIN\nwait 200\nclick 200 169\nwait 50\nkey Tab\ntype Ann\nkey Tab\ntype Lee\n"
      "key Return\nopen SMSGBOX\nkey Alt+N\nopen MAIN\ncheck work\ncheck leave\n");
  EXPECT_THAT(turns_, ElementsAre(Pair("Ann Lee", 1)));
}

// --- Whoever is logged on was named by the child, however slowly that goes.

const std::string kClass4 = "click 200 169\n";
const std::string kClass5 = "click 200 185\n";
const std::string kFirstName = "click 250 378\n";
const std::string kLastName = "click 250 421\n";
const std::string kAnnLee = "type Ann\nkey Tab\ntype Lee\n";
const std::string kDiFox = "type Di\nkey Tab\ntype Fox\n";

// What the child answers when it is asked who it is. The last button has the focus at first.
const std::string kAsked = "key Return\nopen SMSGBOX\nwait 900\n";
const std::string kClosest = kAsked + "key Down\nkey Return\n";
const std::string kNext = kAsked + "key Down\nkey Down\nkey Return\n";
const std::string kAgain = kAsked + "key Return\nopen LOGIN\nwait 100\n";
const std::string kNew = "key Return\n" + std::string(host::kYesIfNew);

enum Fields { kTwoFields, kOneField, kNoFields };

struct NamingCase {
  Fields fields;
  std::string listed;  // who is there already, in Room 4 where there are classes
  std::string keys;    // before the last Return
  std::string who;     // with the class where there are some
};

const std::vector<NamingCase> kNamingCases = {
    // Two names, between them Tab, a click or a blank, and in either field.
    {kTwoFields, "Ann Lee", kAnnLee, "Ann Lee"},
    {kTwoFields, "Ann Lee", "type ann\n" + kLastName + "type lee\n", "Ann Lee"},
    {kTwoFields, "Ann Lee", "type Ann Lee\n", "Ann Lee"},
    {kTwoFields, "Ann Lee", "type Lee, Ann\n", "Ann Lee"},
    {kTwoFields, "Ann Lee", kLastName + "type Ann Lee\n", "Ann Lee"},
    // A whole name is what the page has fields for.
    {kTwoFields, "Ann Lee", "type Eve\n" + kAgain + "type Ray\n" + kNew, "Eve Ray"},
    {kTwoFields, "Ann Lee", kLastName + "type Ray\n" + kAgain + "type Eve\n" + kNew, "Eve Ray"},
    {kTwoFields, "Ann Lee", "type Ann\n" + kNew + "key Return\nwait 100\ntype Ray\n" + kNew,
     "Ann Ray"},
    {kTwoFields, "Ann Lee", "type Eve\n" + kAgain + "key Tab\ntype Ray\n" + kNew, "Eve Ray"},
    {kTwoFields, "Ann A,Ann B,Ann C,Ann D,Ann E", "type Ann\n" + kAgain + "type C\n", "Ann C"},
    // Some have one name only. Others of that name need both.
    {kTwoFields, "Ann Lee", "type Eve\n" + kAgain + kNew, "Eve"},
    {kTwoFields, "Eve", "type Eve\n" + kClosest, "Eve"},
    {kTwoFields, "Eve", "type Eve\n" + kNew + "key Return\nwait 100\ntype Ray\n" + kNew, "Eve Ray"},
    // Whoever is asked for one part types everything again.
    {kTwoFields, "Ann Lee", "type Eve\n" + kAgain + "type Eve Ray\n" + kNew, "Eve Ray"},
    {kTwoFields, "Ann Lee", "type Eve Ray\n" + kAgain + "type Ray\n" + kNew, "Eve Ray"},
    {kTwoFields, "Ann A,Ann B,Ann C,Ann D,Ann E", "type Ann\n" + kAgain + "type Ann C\n", "Ann C"},
    // Or nothing, for the whole name stands there.
    {kTwoFields, "Ann Lee", "type Eve Ray\n" + kAgain + kNew, "Eve Ray"},
    {kTwoFields, "Ann Lee",
     "type Eve\n" + kAgain + kFirstName + "type Eve\n" + kLastName + "type Ray\n" + kNew,
     "Eve Ray"},
    // A name that isn't whole, or has slips in it.
    {kTwoFields, "Ann Lee,Ann Moor", "type Ann\n" + kClosest, "Ann Lee"},
    {kTwoFields, "Ann,Ann Moor", "type Ann\n" + kNext, "Ann Moor"},
    {kTwoFields, "Ann,Bo", kAnnLee + kClosest, "Ann"},
    {kTwoFields, "Emma Stone", "type Emma Stoen\n" + kClosest, "Emma Stone"},
    {kTwoFields, "Emma Stone", "type Emma\nkey Tab\ntype Stoen\n" + kNew, "Emma Stoen"},
    {kOneField, "Samantha Ray", "type Sam\n" + kNew, "Sam"},
    // Typed again, from the beginning and in the first field.
    {kTwoFields, "Ann Lee", "type Ann\nkey Tab\ntype Leex\n" + kAgain + kAnnLee, "Ann Lee"},
    {kOneField, "Ann Lee", "type Amn Lee\n" + kAgain + "type Ann Lee\n", "Ann Lee"},
    // A single letter put right.
    {kOneField, "Ann Lee", "type Amn Lee\nkey Home\nkey Right\nkey Delete\ntype n\n", "Ann Lee"},
    {kTwoFields, "Ann Lee",
     "type Anx\nkey Tab\ntype Lee\n" + kFirstName + "key Backspace\ntype n\n", "Ann Lee"},
    {kTwoFields, "Ann Lee", "type Ann\nkey Tab\nkey Backspace\nkey Backspace\ntype Lee\n",
     "Ann Lee"},
    // Either a row is chosen or a name is typed.
    {kTwoFields, "Ann Lee,Bo Li", "type Eve\nclick 200 153\n", "Ann Lee"},
    {kTwoFields, "Ann Lee,Bo Li", "key Down\nkey Tab\n", "Ann Lee"},
    {kTwoFields, "Ann Lee,Bo Li", "key Down\ntype Bo Li\n", "Bo Li"},
    {kTwoFields, "Ann Lee,Bo Li", "type Eve\nclick 200 153\ntype Bo Li\n", "Bo Li"},
    {kTwoFields, "Ann Lee", "click 250 250\n" + kAsked, ""},  // below the names
    // The name of the chosen row stands in the fields. A letter begins it anew, and so does whoever
    // deletes its first name. In the last name a single letter can be put right.
    {kTwoFields, "Ann Lee,Bo Li", "key Down\n" + kFirstName + "type Bo\nkey Tab\ntype Li\n",
     "Bo Li"},
    {kTwoFields, "Ann Lee,Ann Moor",
     "key Down\nkey Backspace\nkey Backspace\nkey Backspace\ntype Ann\n" + kNext, "Ann Moor"},
    {kTwoFields, "Ann Lee,Ann Lees", "key Down\nkey Down\n" + kLastName + "key Backspace\n",
     "Ann Lee"},
    {kTwoFields, "Ann Lee",
     kClass4 + "key Tab\nkey Down\n" + kClass5 + "type Di\nkey Tab\ntype Fox\n" + kNew,
     "Di Fox in Room 5"},
    // A class, chosen before the name, in the middle, after it, wrongly and not at all.
    {kTwoFields, "Ann Lee", kClass4 + "type Eve\nkey Tab\ntype Adams\n" + kNew,
     "Eve Adams in Room 4"},
    {kTwoFields, "Ann Lee", "type Ann\nkey Tab\n" + kClass4 + "type Lee\n", "Ann Lee in Room 4"},
    {kTwoFields, "Ann Lee", "type An\n" + kClass4 + "type n Lee\n", "Ann Lee in Room 4"},
    {kTwoFields, "Ann Lee", kDiFox + kClass5 + kClass4 + kNew, "Di Fox in Room 4"},
    {kTwoFields, "Ann Lee", kClass5 + kAnnLee + kClosest, "Ann Lee in Room 4"},
    {kTwoFields, "Ann Lee", kClass5 + kAnnLee + kNew, "Ann Lee in Room 5"},
    {kTwoFields, "Ann Lee",
     "wait 10\n" + kAsked + "key Return\nwait 100\n" + kClass4 + "key Tab\nkey Down\n",
     "Ann Lee in Room 4"},
    {kOneField, "Ann Lee",
     kAnnLee + "wait 10\nkey Return\nopen MAIN\ncheck leave\nopen LOGIN\n" + kClass4 +
         "type Ann Lee\n",
     "Ann Lee in Room 4"},
    // A class that the page had to ask for. Some then type their name again.
    {kTwoFields, "Ann Lee", kDiFox + kAgain + kClass5 + kClass4 + kNew, "Di Fox in Room 4"},
    {kTwoFields, "Ann Lee", kDiFox + "type y\n" + kAgain + "key Backspace\n" + kClass4 + kNew,
     "Di Fox in Room 4"},
    {kTwoFields, "Ann Lee", kDiFox + kAgain + "key Down\nkey Down\n" + kNew, "Di Fox in Room 4"},
    {kTwoFields, "Ann Lee", kDiFox + kAgain + "key Down\nkey Down\n" + kDiFox + kNew,
     "Di Fox in Room 4"},
    {kTwoFields, "Ann Lee", kDiFox + kAgain + kClass4 + kFirstName + kDiFox + kNew,
     "Di Fox in Room 4"},
    // A first name alone may be that of somebody else.
    {kOneField, "Eve", kClass5 + "type Eve\n" + kClosest + "wait 700\nkey Alt+Y\n",
     "Eve in Room 4"},
    {kOneField, "Eve",
     kClass5 + "type Eve\n" + kClosest + "wait 1000\nkey Tab\nkey Return\nwait 700\nkey Alt+Y\n",
     "Eve in Room 5"},
    {kOneField, "Ann A,Ann B,Ann C,Ann D,Ann E,Eve",
     "type Ann\n" + kAgain + kClass4 + kAgain + "type Eve\n", "Eve in Room 4"},
    // A key that stays down too long, and keyboards that lack what the list has.
    {kOneField, "Ann", "type An\nhold n\nwait 500\nrepeat n 4\nrelease n\n", "Ann"},
    {kOneField, "Jos\xE9,Joe", "type Jose\n", "Jos\xE9"},
    {kTwoFields, "Jos\xE9,Jose", "type Jose\n" + kClosest, "Jos\xE9"},
    {kOneField, "',Bo", "type Zoe\n" + kNew, "Zoe"},
    {kOneField, "Maximiliano-Alexander Hohenzollern-Sigmaringen",
     "type Maximiliano-Alexander Hohenzollern-Sigmaringen\n",
     "Maximiliano-Alexander Hohenzollern-Sigmaringen"},
    // Only names of the list.
    {kNoFields, "Liam,Samantha Ray", "type Samantha Ray\n", "Samantha Ray"},
    {kNoFields, "Liam,Samantha Ray", "type samantha\n" + kClosest, "Samantha Ray"},
    {kNoFields, "Liam,Samantha Ray", "type sam\n" + kAgain + "type samantha ray\n", "Samantha Ray"},
    {kNoFields, "Ann Lee,Ann Moor", "type Ann\nkey Tab\ntype Moor\n", "Ann Moor"},
    {kNoFields, "Ann Lee,Ann Moor", "type Moor, Ann\n", "Ann Moor"},
    {kNoFields, "Ava,Ray", "type ra\nkey Down\n", "Ray"},
    {kNoFields, "Sam,Rob", "type Samx\nkey Backspace\n", "Sam"},
    {kNoFields, "Dee,Rob", kClass4 + "type Dee\n", "Dee in Room 4"},
    {kNoFields, "Dee,Rob", "type Dee\n" + kClass4 + "type Dee\n", "Dee in Room 4"},
    {kNoFields, "Dee Fox,Rob", kClass5 + "type Dee Fox\n" + kClosest, "Dee Fox in Room 4"},
    // A box came up, and nobody looks.
    {kNoFields, "Rayan,Samantha Ray",
     "key Return\nwait 100\ntype Samantha Ray\nkey Return\nwait 700\nkey Return\n"
     "open LOGIN\nwait 100\n",
     ""},
};

class NamingTest : public School, public testing::WithParamInterface<NamingCase> {};

TEST_P(NamingTest, LogsOnWhoWasNamed) {
  const auto& [fields, listed, keys, who] = GetParam();
  ChangeOptions([&, fields = fields](auto& options) {
    options.Set(options.studAddOwnName, fields != kNoFields);
    options.Set(options.separateLastName, fields == kTwoFields);
  });
  const bool hasClasses = who.find(" in ") != std::string::npos;
  SLoginNameObj classLogin = class_;
  if (hasClasses) {
    ASSERT_TRUE(store_.AddClass("Room 5", &classLogin));
    ASSERT_TRUE(store_.AddClass("Room 4", &classLogin));
  }
  std::istringstream names(listed);
  for (std::string name; std::getline(names, name, ',');) {
    std::string first, last;
    std::istringstream(name) >> first >> last;
    ASSERT_TRUE(store_.AddStudent(classLogin, first.c_str(), last.c_str()));
  }
  std::string found;
  Check("who", [&] {
    const SLoginBlock& login = App().GetLogin();
    found = login.studentLogin.GetDisplayName().c_str();
    if (fields == kTwoFields) {
      EXPECT_EQ(login.studentLogin.lastName.IsEmpty(), found.find(' ') == found.npos);
    }
    if (hasClasses) found += std::string(" in ") + login.classLogin.GetDisplayName().c_str();
  });
  const std::string start = "open LOGIN\nwait 200\npace 1000\n" + keys;
  Run(who.empty() ? start : start + "if LOGIN key Return\nopen MAIN\ncheck who\n");
  EXPECT_EQ(found, who);
}

INSTANTIATE_TEST_SUITE_P(, NamingTest, testing::ValuesIn(kNamingCases));

// Of what comes in one pass, only the part before Return counts.
TEST_F(LoginTest, OnceALogOnHasBegunNothingChangesIt) {
  SLoginNameObj room;
  ASSERT_TRUE(store_.AddClass("Room 4", &room));
  ASSERT_TRUE(store_.AddClass("Room 5"));
  ASSERT_TRUE(store_.AddStudent(room, "Bo", "Li"));
  Check("who", [] {
    EXPECT_EQ(App().GetLogin().classLogin.GetDisplayName(), "Room 4");
    EXPECT_EQ(App().GetLogin().studentLogin.GetDisplayName(), "Ann Lee");
  });
  for (const std::string late : {"key Down", "type x", "click 200 185", "click 400 169"}) {
    for (const std::string& choice :
         {"type Ann\nkey Tab\ntype Lee\n" + kClass4 + "and key Return\n",
          kClass4 + "wait 100\ndoubleclick 400 153\n"}) {
      Run("open LOGIN\nwait 200\n" + choice + "and " + late + "\n" + host::kYesIfNew +
          "open MAIN\ncheck who\ncheck leave\nopen LOGIN\n");
    }
  }
}

TEST_F(LoginTest, ThePasswordRuleIsThatOfTheChosenChild) {
  const SLoginNameObj ann = AddStudent("Ann", "Lee");
  AddStudent("Bo", "Li");
  ChangeOptions([](auto& options) { options.Set(options.studentsHavePassword, true); }, &ann);
  const std::string askAnn = LogOn("Ann", "Lee") + "open SMSGBOX\nwait 200\n";
  const std::string play = "open MAIN\ncheck work\ncheck leave\n";
  // Ann is asked for a new password first, then for that one; Bo never is.
  Run(askAnn + "click 200 197\ntype s3cret\nclick 200 267\ntype s3cret\nkey Alt+O\n" + play +
      Turn("Bo", "Li") + askAnn +
      "click 200 203\ntype wrong\nkey Alt+O\n"
      "wait 700\nkey Return\nwait 200\nkey Escape\nopen LOGIN\nwait 200\n" +
      "type Bo\nkey Tab\ntype Li\nkey Return\n" + play + askAnn +
      "click 200 203\ntype s3cret\nkey Alt+O\n" + play);
  EXPECT_THAT(turns_, ElementsAre(Pair("Ann Lee", 2), Pair("Bo Li", 2)));
}

TEST_F(LoginTest, AChildThatCancelsItsFirstPasswordIsInTheList) {
  ChangeOptions([](auto& options) { options.Set(options.studentsHavePassword, true); });
  const std::string asked = "open SMSGBOX\nwait 200\n";
  Run(LogOn("Zoe", "Fox") + asked +
      "key Escape\nopen LOGIN\nwait 200\nclick 200 153\nkey Return\n" + asked +
      "type cat\nkey Tab\ntype cat\nkey Return\nopen MAIN\ncheck work\n");
  EXPECT_THAT(turns_, ElementsAre(Pair("Zoe Fox", 1)));
}

TEST_F(LoginTest, TheNextChildBeginsANameOfItsOwn) {
  const SLoginNameObj ann = AddStudent("Ann", "Lee");
  AddStudent("Bo", "Li");
  ChangeOptions([](auto& options) { options.Set(options.studentsHavePassword, true); }, &ann);
  ChangeOptions([](auto& options) { options.Set(options.studAddOwnName, false); });
  Run("open LOGIN\nwait 200\ntype Ann Lee\nkey Return\nopen SMSGBOX\nwait 200\nkey Escape\n"
      "open LOGIN\nwait 200\ntype Bo Li\nkey Return\nopen MAIN\ncheck work\n");
  EXPECT_THAT(turns_, ElementsAre(Pair("Bo Li", 1)));
}

TEST_F(LoginTest, NothingIsToldOnceTheProgramEndsWithoutItsData) {
  AddStudent("Ann", "Lee");
  host::ScriptedDesktop desktop(
      "open LOGIN\nwait 200\nclick 200 153\ncheck away\nkey Alt+C\n"
      "open SMSGBOX\nwait 200\nkey Left\nkey Return\nopen message box\n");
  desktop.OnCheck("away", [&] {
    ASSERT_TRUE(host::Move(store_.GetClassesFolder().GetPath(), folder_ + "away"));
  });
  ASSERT_TRUE(StartApplication(std::make_unique<SchoolApp>(), ""));
  TheApp()->Run();
  DestroyApplication();
  EXPECT_FALSE(desktop.IsDone()) << "a box came up";
}

// Many press Return twice after their name. Anybody could then choose the password.
TEST_F(LoginTest, ReturnAloneIsNoFirstPassword) {
  const SLoginNameObj zoe = AddStudent("Zoe", "Fox");
  ChangeOptions([](auto& options) { options.Set(options.studentsHavePassword, true); });
  Run(LogOn("Zoe", "Fox") +
      "open SMSGBOX\nwait 200\nkey Return\nwait 700\nkey Return\nwait 200\n"
      "type cat\nkey Tab\ntype cat\nkey Return\nopen MAIN\n");
  SString password;
  EXPECT_TRUE(SPasswordStore::ForStudent(store_, class_, zoe).Load(&password));
  EXPECT_EQ(password, "cat");
}

TEST_F(LoginTest, ADamagedGameIsMovedAsideAndTheChildStartsAnew) {
  const SLoginNameObj ann = AddStudent("Ann", "Lee");
  ChangeOptions([](auto&) {}, &ann);
  for (const char* content :
       {"", "gam", "game\x00\x01\x00\x00gone", "something else", "a folder"}) {
    SFileSpec game = StudentFile(ann, "autogame.tpw");
    if (std::string_view(content) == "a folder") {
      ASSERT_TRUE(game.Delete() && game.CreateFolder());
    } else {
      ASSERT_TRUE(game.SaveContent(content));
    }
    turns_.clear();
    Run(LogOn("Ann", "Lee") + "open SMSGBOX\nkey Return\nopen MAIN\ncheck leave\nopen LOGIN\n");
    EXPECT_TRUE(SOrbGameDob::IsValidGameFile(StudentFile(ann, "autogame.tpw")));
  }
  EXPECT_TRUE(StudentFile(ann, "autogame.tpw.damaged5").IsFolder());
}

// Somebody else may hold the file for the moment. Nothing happens to it, and the child tries again.
TEST_F(LoginTest, AGameThatCannotBeOpenedNowStaysWhereItIs) {
  const SLoginNameObj ann = AddStudent("Ann", "Lee");
  Run(Turn("Ann", "Lee") + "open LOGIN\n");
  host::File held;
  Check("hold", [&] {
    EXPECT_EQ(held.Open(StudentFile(ann, "autogame.tpw").GetPath(), host::File::Mode::kWrite),
              host::FileError::kNone);
  });
  Check("release", [&] {
    EXPECT_FALSE(App().HasStudentName());
    held.Close();
  });
  Run("open LOGIN\ncheck hold\n" + LogOn("Ann", "Lee") +
      "open SMSGBOX\nkey Return\nopen LOGIN\nwait 100\ncheck release\n" + Turn("Ann", "Lee"));
  EXPECT_EQ(turns_["Ann Lee"], 2);
}

// --- Saving

TEST_F(LoginTest, WhatWasSavedAfterAResultSurvivesThePowerSwitch) {
  const SLoginNameObj ann = AddStudent("Ann", "Lee");
  Check("save", [&] {
    ASSERT_TRUE(App().SaveProgress());
    // What another program would find now.
    SGameDob game;
    ASSERT_EQ(game.ReadFromFile(StudentFile(ann, "autogame.tpw")), SGameFileState::kGood);
    EXPECT_EQ(game.lessonDob.numLinesPassed, 1);
    EXPECT_EQ(GetFileLongName(StudentFile(ann, "autogame.tpw"), "tpw"), "autogame");
    STeacherOptionsDob options;
    ASSERT_TRUE(AccessTeacherOptionsFile(store_, &class_, &ann, options));
    EXPECT_EQ(options.gameOptions.currentMissionNumber, missions_["Ann Lee"]);
  });
  Run(LogOn("Ann", "Lee") + "open MAIN\ncheck work\ncheck save\n");
}

TEST_F(LoginTest, APowerCutDuringASaveLeavesAWholeGame) {
  const SLoginNameObj ann = AddStudent("Ann", "Lee");
  Check("cut", [&] {
    for (int round = 0; round < 40; ++round) {
      ASSERT_TRUE(KillInMidSave(round, [] {
        SLessonDob& lesson = App().GetGame().lessonDob;
        lesson.Set(lesson.numLinesPassed, lesson.numLinesPassed + 1);
        return App().SaveProgress();
      }));
      SGameDob game;
      ASSERT_EQ(game.ReadFromFile(StudentFile(ann, "autogame.tpw")), SGameFileState::kGood);
      SDobFileStatus status;
      ASSERT_TRUE(CheckDobFileVersion(&status, StudentFile(ann, "options.orb"), kDataVersion));
    }
  });
  Run(LogOn("Ann", "Lee") + "open MAIN\ncheck cut\n");
}

TEST_F(LoginTest, AChildWhoseWorkCannotBeSavedIsToldAndMayTryAgain) {
  const SLoginNameObj ann = AddStudent("Ann", "Lee");
  for (const char* file : {"autogame.tpw", "options.orb"}) {
    SFileSpec block = StudentFile(ann, file);
    block.Delete();
    turns_.clear();
    missions_.clear();
    Check("block", [&] { ASSERT_TRUE(block.CreateFolder()); });
    Check("unblock", [&] {
      EXPECT_TRUE(App().HasStudentName());
      ASSERT_TRUE(block.Delete());
    });
    const std::string notSaved = "open SMSGBOX\nkey Return\nwait 100\nopen SMSGBOX\nwait 100\n";
    Run(LogOn("Ann", "Lee") + "open MAIN\ncheck work\ncheck block\ncheck leave\n" + notSaved +
        "key Escape\nopen MAIN\ncheck leave\n" + notSaved +
        "check unblock\nkey Alt+Y\nopen LOGIN\n" + Turn("Ann", "Lee"));
    EXPECT_EQ(turns_["Ann Lee"], 2);
    StudentFile(ann, "autogame.tpw").Delete();
  }
}

TEST_F(LoginTest, QuittingSavesToo) {
  Run(LogOn("Ann", "Lee") + "open MAIN\ncheck work\nkey Alt+F4\n");
  Run(Turn("Ann", "Lee"));
  EXPECT_EQ(turns_["Ann Lee"], 2);
}

}  // namespace
