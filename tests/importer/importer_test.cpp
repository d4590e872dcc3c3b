#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <set>

#include "data/database/roster_rows.h"
#include "data/objects/game_dob.h"
#include "framework/media/pools/dat_file_manager.h"
#include "host/base/folders.h"
#include "importer/import_engine.h"
#include "importer/importer_app.h"
#include "importer/old_data_reader.h"
#include "maker/people/options_files.h"
#include "tests/framework/foundation/scratch_folder.h"
#include "tests/framework/media/media_folder.h"
#include "tests/support/scripted_desktop.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

// The utility on a computer that has data of an earlier version in "old".
class ImporterTest : public ScratchFolder {
 protected:
  ImporterTest() {
    for (const char* name : {"data", "config", "old", "old/ini"}) {
      std::filesystem::create_directory(folder_ + name);
    }
    setenv("XDG_DATA_HOME", (folder_ + "data").c_str(), 1);
    setenv("XDG_CONFIG_HOME", (folder_ + "config").c_str(), 1);
    host::SetProgramFolder(folder_);
    std::filesystem::create_directory_symlink(media_.Path(), folder_ + "res");
    Put("resources/_PAL/Default", "");  // the framework's own colours
    media_.AddFile("DAT/IMPORT.DAT", "HEADER\nSIZE 640 442\nENDHEADER\n");
    media_.AddFile("DAT/SMSGBOX.DAT", "HEADER\nSIZE 640 442\nENDHEADER\n");
    Put("config/tapwise/tapw32.ini", "[PATHS]\nDataFiles=" + folder_ + "gone\n");
    Put("config/tapwise/tapw16.ini", "[PATHS]\nDataFiles=" + folder_ + "old\n");
  }

  // Starts the utility, takes `steps`, presses Import, and calls `look` when all is done.
  void Import(const std::function<void()>& look, const std::string& steps = "") {
    host::ScriptedDesktop desktop(
        "open MAIN\nwait 100\n" + steps +
        "key Alt+I\nopen SMSGBOX\nwait 100\npicture done.png\nkey Return\n"
        "open MAIN\ncheck look\n");
    desktop.OnCheck("look", look);
    ASSERT_TRUE(StartApplication(makeApp_(), ""));
    TheApp()->Run();
    DestroyApplication();
    SDatFileManager::FreeAll();
  }

  static SUserStore& Store() { return importer::STPWApp::Get().GetStore(); }
  static SLoginNameObj FindClass(const char* name) {
    SLoginList classes;
    Store().ReadClassList(&classes);
    for (const SLoginNameObj& login : classes) {
      if (login.GetDisplayName() == name) return login;
    }
    ADD_FAILURE() << "no class " << name;
    return {};
  }
  static std::vector<std::string> GetStudents(const char* className) {
    SLoginList students;
    Store().ReadStudentList(&students, FindClass(className));
    std::vector<std::string> names;
    for (const SLoginNameObj& student : students) {
      names.push_back((student.firstName + "|" + student.lastName).c_str());
    }
    return names;
  }

  // All results, as "date activity mission score accuracy".
  static std::vector<std::string> GetResults() {
    std::vector<std::string> results;
    STPWDBMasterResQuery& query = importer::STPWApp::Get().GetDatabase().GetResults();
    const SOpenQuery open(query, SOpenQuery::kRead);
    for (bool more = query.Top(); more && !query.Eof(); more = query.Skip(1)) {
      const SDBMasterResDob& row = query.row;
      results.push_back(SString()
                            .Format("%s %d %d %d %d", row.dateStamp.c_str(), row.actId,
                                    row.missionNo, row.scoreWpm, row.accuracy)
                            .c_str());
    }
    return results;
  }

  MediaFolder media_;
  std::function<std::unique_ptr<importer::STPWApp>()> makeApp_ = [] {
    return std::make_unique<importer::STPWApp>();
  };
};

TEST_F(ImporterTest, BringsPeopleProgressAndResults) {
  Put("old/ini/tapwbase.ini", "[Classes]\nNumClasses=3\nClass1=7\nClass3=2\n");
  Put("old/ini/tapw2.ini", "[2]\nName=Default\nNumStudents=0\n");
  Put("old/ini/tapw7.ini",
      "[7]\nName= Owls \nNumStudents=3\nStudent1=11\nStudent2=12\nStudent3=13\n"
      "[11]\nName=Smith, John Paul\nLessonNum=25\nAccuracyGoal=91\nWPMGoal=17\nSoundOn=0\n"
      "AutoGoalOn=1\nDate1=3/14/98\nAccuracy1=95\nWPM1=12\nStarsScore1=8\nDate8=3/15/98\n"
      "Accuracy8=40000\nWPM8=21\nBlastOffScore8=3\nNotepad8=1\nAccuracy9=80\n"
      "[12]\nName=Mary Ann Lee\n"
      "[13]\nNumStudents=1\n");
  Import([this] {
    EXPECT_THAT(GetStudents("Owls"), UnorderedElementsAre("John Paul|Smith", "Mary|Ann Lee"));
    EXPECT_THAT(GetResults(), UnorderedElementsAre("19980314 2 1 -1 95", "19980314 1 1 8 -1",
                                                   "19980314 3 1 -1 -1", "19980315 2 8 21 -1",
                                                   "19980315 7 8 66 -1", "19980315 4 8 1 -1"));
    SLoginList students;
    const SLoginNameObj owls = FindClass("Owls");
    Store().ReadStudentList(&students, owls);
    const SLoginNameObj& john = students[0].firstName == "Mary" ? students[1] : students[0];
    STeacherOptionsDob options;
    AccessTeacherOptionsFile(Store(), &owls, &john, options);
    EXPECT_EQ(options.vocabLevel, 1);
    EXPECT_EQ(options.gameOptions.currentMissionNumber, 4);
    EXPECT_EQ(options.gameOptions.accuracy, 91);
    EXPECT_EQ(options.gameOptions.speed, 17);
    EXPECT_FALSE(options.soundEffects);
    EXPECT_TRUE(options.allowAutoGoalAdj);
    EXPECT_TRUE(options.gameOptions.GetActivityDone(kLesson, 8));
    EXPECT_FALSE(options.gameOptions.GetActivityDone(kLesson, 9));  // it has no date

    SGameDob game;
    SFileSpec file = Store().GetUserFolder(&owls, &john);
    file.SetChild("autogame.tpw");
    EXPECT_EQ(game.ReadFromFile(file), SGameFileState::kGood);
    EXPECT_EQ(game.gameOptions.currentMissionNumber, 4);
  });
}

// Of the classes the file of one is gone, another has students but no name, and the last one is
// only a number that was left in the list, as that of student 12 is.
TEST_F(ImporterTest, CountsWhomTheListsNameAndTellsWhoIsMissing) {
  Put("old/ini/tapwbase.ini", "[Classes]\nNumClasses=4\nClass1=7\nClass2=8\nClass3=9\nClass4=6\n");
  Put("old/ini/tapw6.ini", "[6]\nNumStudents=1\nStudent1=15\n");
  Put("old/ini/tapw7.ini",
      "[7]\nName=Owls\nNumStudents=2\nStudent1=11\nStudent2=12\n[11]\nName=Ann Lee\n");
  Put("old/ini/tapw9.ini", "[9]\nNumStudents=1\nStudent1=14\n[14]\nName=Bo Ray\n");
  Import([this] {
    EXPECT_THAT(GetStudents("Owls"), ElementsAre("Ann|Lee"));
    importer::SOldDataReader reader(false);
    reader.SetBasePath((folder_ + "old").c_str());
    importer::SImportEngine again(importer::STPWApp::Get().GetDatabase(), reader);
    again.Run(nullptr);
    EXPECT_EQ(again.GetClasses().found, 3);
    EXPECT_EQ(again.GetStudents().found, 2);
    EXPECT_EQ(again.GetLeftOut().Describe(),
              "\n\nAlready in their class: Ann Lee"
              "\n\nFirst name or class missing or unreadable: class 9, Bo Ray, class 8");
  });
}

TEST_F(ImporterTest, GoesWhereTheMainProgramLooksAlsoWithoutSettingsOfItsOwn) {
  std::filesystem::create_directory(folder_ + "school");
  Put("config/tapwise/TPW3.ini", "[paths]\r\nDataPath=" + folder_ + "school/\r\n");
  std::filesystem::create_directories(folder_ + "config/tapwise/.TPW3Util.ini.new/x");
  Put("old/ini/tapwbase.ini", "[Classes]\nNumClasses=1\nClass1=3\n");
  Put("old/ini/tapw3.ini", "[3]\nName=Owls\nNumStudents=1\nStudent1=5\n[5]\nName=Bo\n");
  Import([] { EXPECT_THAT(GetStudents("Owls"), ElementsAre("Bo|")); });
  EXPECT_TRUE(Spec("school/Classes.tpw/Owls/Students/Bo").Exists());
}

TEST_F(ImporterTest, AddsOnlyWhoIsMissing) {
  Put("old/ini/tapwbase.ini", "[Classes]\nNumClasses=1\nClass1=1\n");
  const std::string head = "[1]\nName=Owls\nNumStudents=2\nStudent1=1001\nStudent2=1002\n";
  const std::string lee = "[1001]\nName=Lee, Ann\nDate1=1/2/99\nAccuracy1=90\n";
  Put("old/ini/tapw1.ini", head + lee);
  Import([&] { EXPECT_THAT(GetStudents("Owls"), ElementsAre("Ann|Lee")); });
  Put("old/ini/tapw1.ini", head + lee + "[1002]\nName=Bo\n");
  Import([&] {
    EXPECT_THAT(GetStudents("Owls"), UnorderedElementsAre("Ann|Lee", "Bo|"));
    EXPECT_EQ(GetResults().size(), 1u);
  });
}

TEST_F(ImporterTest, ThePathCanBeCutAndPasted) {
  Put("old/ini/tapwbase.ini", "[Classes]\nNumClasses=1\nClass1=3\n");
  Put("old/ini/tapw3.ini", "[3]\nName=Owls\nNumStudents=1\nStudent1=5\n[5]\nName=Bo\n");
  Import([] { EXPECT_THAT(GetStudents("Owls"), ElementsAre("Bo|")); },
         "key Ctrl+A\nkey Ctrl+X\ntype nowhere\nkey Ctrl+A\nkey Ctrl+V\n");
}

TEST_F(ImporterTest, ChangesNothingWithoutOldData) {
  Import([] {
    SLoginList classes;
    Store().ReadClassList(&classes);
    EXPECT_EQ(classes.size(), 1u);
  });
}

// The network editions have a folder for each teacher and a file for each student.
TEST_F(ImporterTest, ReadsTheDataOfNetworkEditions) {
  Put("old/tpwteach.ini", "[Teachers]\nNumTeachers=2\n1=Ms Kim\n2=" + std::string(60, 'x') + "\n");
  Put("old/tpw1/tapwbase.ini", "[Classes]\nNumClasses=1\nClass1=3\n");
  Put("old/tpw1/tapw3.ini", "[3]\nName=Owls\nNumStudents=1\nStudent1=5\n");
  Put("old/tpw1/tapw5.ini", "[5]\nName=Ann Lee\nLessonsDone=1\nNotepad5=2\nWarpAcc5=-3\n");
  importer::SOldDataReader reader(true);
  reader.SetBasePath((folder_ + "old").c_str());
  EXPECT_TRUE(reader.HasData());
  const auto teachers = reader.GetTeachers();
  ASSERT_EQ(teachers.size(), 2u);
  EXPECT_EQ(teachers[0].name.GetLength(), 49);
  EXPECT_EQ(teachers[1].name, "Ms Kim");
  const auto classes = reader.GetClasses(1);
  ASSERT_EQ(classes.size(), 1u);
  const auto students = reader.GetStudents(1, classes[0].number);
  ASSERT_EQ(students.size(), 1u);
  EXPECT_EQ(students[0].lessonNumber, 23);
  EXPECT_TRUE(students[0].soundOn);
  EXPECT_FALSE(students[0].lessons[5].notepadDone);
  EXPECT_EQ(students[0].lessons[5].dareZovezAccuracy, -3);
  EXPECT_TRUE(reader.GetClasses(2).empty());
}

// Both teachers have an Ann Lee in a class Owls.
TEST_F(ImporterTest, BringsEachTeacherHisOwnInANetworkEdition) {
  class NetworkImporter : public importer::STPWApp {
    void InitSettings() override {
      importer::STPWApp::InitSettings();
      settings_.store = SStoreSettings::ForEdition(4);
    }
  };
  makeApp_ = [] { return std::make_unique<NetworkImporter>(); };
  Put("config/tapwise/tapwn32.ini", "[PATHS]\nDataFiles=" + folder_ + "old\n");
  Put("old/tpwteach.ini", "[Teachers]\nNumTeachers=2\n1=Ms Kim\n2=Mr Oak\n");
  for (const std::string teacher : {"1", "2"}) {
    const std::string folder = "old/tpw" + teacher;
    Put(folder + "/tapwbase.ini", "[Classes]\nNumClasses=1\nClass1=3\n");
    Put(folder + "/tapw3.ini", "[3]\nName=Owls\nNumStudents=1\nStudent1=5\n");
    Put(folder + "/tapw5.ini", "[5]\nName=Ann Lee\nDate1=1/2/99\nAccuracy1=9" + teacher + "\n");
  }
  Import([] {
    SLoginList teachers, classes;
    ASSERT_TRUE(Store().ReadTeacherList(&teachers));
    RosterRows rows(importer::STPWApp::Get().GetDatabase());
    std::set<uint32_t> anns;
    for (const char* name : {"Ms Kim", "Mr Oak"}) {
      const SLoginNameObj* teacher = FindByName(teachers, name, "");
      ASSERT_TRUE(teacher) << name;
      Store().SetCurrentTeacher(teacher);
      ASSERT_TRUE(Store().ReadClassList(&classes));
      EXPECT_EQ(classes.size(), 1u);
      EXPECT_THAT(GetStudents("Owls"), ElementsAre("Ann|Lee"));
      anns.insert(rows.FindStudent({name, "Owls", "Ann", "Lee"}).value());
    }
    EXPECT_THAT(anns, ElementsAre(testing::Gt(0u), testing::Gt(0u)));
    EXPECT_THAT(GetResults(), UnorderedElementsAre("19990102 2 1 -1 91", "19990102 2 1 -1 92"));
  });
}

}  // namespace
