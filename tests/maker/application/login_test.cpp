#include <algorithm>

#include "host/base/files.h"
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
  const char* const names[][2] = {{"Ann", "Lee"},       {"Anna", "Leeson"},   {"An", "Nlee"},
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

TEST_F(LoginTest, AChildFindsItsNameByArrowsOrLettersAtOnce) {
  AddStudent("Ann", "Lee");
  AddStudent("Bo", "Li");
  const std::string play = "\nkey Return\nopen MAIN\ncheck work\ncheck leave\n";
  Run("open LOGIN\nwait 200\nkey Down" + play + "open LOGIN\nwait 200\ntype b" + play +
      "open LOGIN\nwait 200\nkey Down\nkey Down" + play);
  EXPECT_THAT(turns_, ElementsAre(Pair("Ann Lee", 1), Pair("Bo Li", 2)));
}

TEST_F(LoginTest, ANewNameIsNotTakenForOneThatIsThere) {
  AddStudent("Ann", "Lee");
  // However slowly it is typed.
  Run("open LOGIN\nwait 200\npace 1000\ntype Andy\nkey Tab\ntype Ray\nkey Return\nopen MAIN\n"
      "check work\ncheck leave\nopen LOGIN\nwait 200\ntype Ben\nkey Tab\ntype Ray\nkey Return\n"
      "open MAIN\ncheck work\ncheck leave\n");
  EXPECT_THAT(turns_, ElementsAre(Pair("Andy Ray", 1), Pair("Ben Ray", 1)));
}

TEST_F(LoginTest, TheSameKeysMeanTheSameChildEveryDay) {
  const char* const children[] = {
      "type Ann\nkey Tab\ntype Lee",      "type Ann\nkey Tab\ntype Ray",
      "type An\nkey Tab\ntype Lee",       "type Mary Jo\nkey Tab\ntype Li",
      "type DeShawn\nkey Tab\ntype Hill", "type Ann\nkey Backspace\ntype dy\nkey Tab\ntype Fox",
  };
  std::string day;
  for (const char* keys : children) {
    day += std::string("open LOGIN\nwait 200\n") + keys +
           "\nkey Return\nopen MAIN\ncheck work\ncheck leave\n";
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
  Run("open LOGIN\nwait 200\nkey Alt+C\nopen SMSGBOX\nwait 100\nkey Return\n"
      "open LOGIN\nwait 50\ntype r\nwait 50\nclick 400 153\nkey Alt+C\n"
      "open MAIN\ncheck class\n");
}

// The teacher has changed her mind about last names.
TEST_F(LoginTest, WhoHasTwoNamesIsFoundByOneField) {
  AddStudent("Ann", "Lee");
  AddStudent("Ann", "Moor");
  ChangeOptions([](auto& options) { options.Set(options.separateLastName, false); }, nullptr);
  Run("open LOGIN\nwait 200\nkey Down\nkey Down\nkey Return\nopen MAIN\ncheck work\ncheck leave\n"
      "open LOGIN\nwait 200\nkey Down\nkey Tab\nkey Return\nopen MAIN\ncheck work\ncheck leave\n");
  EXPECT_THAT(turns_, ElementsAre(Pair("Ann Lee", 1), Pair("Ann Moor", 1)));
}

TEST_F(LoginTest, TheFirstChildOfAClassTypesItsNameAtOnce) {
  ASSERT_TRUE(store_.AddClass("Red"));
  Run("open LOGIN\nwait 200\ntype r\nwait 50\nkey Tab\ntype Ann\nkey Tab\ntype Lee\nkey Return\n"
      "open MAIN\ncheck work\ncheck leave\n");
  EXPECT_THAT(turns_, ElementsAre(Pair("Ann Lee", 1)));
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
      "wait 200\nkey Return\nwait 200\nkey Escape\n" +
      Turn("Bo", "Li") + askAnn + "click 200 203\ntype s3cret\nkey Alt+O\n" + play);
  EXPECT_THAT(turns_, ElementsAre(Pair("Ann Lee", 2), Pair("Bo Li", 2)));
}

TEST_F(LoginTest, ADamagedGameIsMovedAsideAndTheChildStartsAnew) {
  const SLoginNameObj ann = AddStudent("Ann", "Lee");
  for (const char* content : {"", "gam", "game\x00\x01\x00\x00gone", "something else"}) {
    SFileSpec game = StudentFile(ann, "autogame.tpw");
    ASSERT_TRUE(game.SaveContent(content));
    turns_.clear();
    Run(LogOn("Ann", "Lee") + "open SMSGBOX\nkey Return\nopen MAIN\ncheck leave\nopen LOGIN\n");
    EXPECT_TRUE(SOrbGameDob::IsValidGameFile(StudentFile(ann, "autogame.tpw")));
  }
  EXPECT_TRUE(StudentFile(ann, "autogame.tpw.damaged4").Exists());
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
