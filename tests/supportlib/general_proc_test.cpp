#include "supportlib/general_proc.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "data/objects/game_dob.h"
#include "framework/foundation/dob_file.h"
#include "maker/people/options_files.h"
#include "maker/people/user_store.h"
#include "tests/support/test_folder.h"

namespace {

// A data folder that the main program made, and a caller's block.
class GeneralProcTest : public testing::Test {
 protected:
  GeneralProcTest() : folder_(MakeTestFolder()) { ask_.dataPath = folder_.c_str(); }
  ~GeneralProcTest() override { std::filesystem::remove_all(folder_); }

  // The library only looks, which holds for the whole process.
  void Fill(int edition, const std::function<void(SUserStore&)>& fill) {
    SFileSpec::SetLookOnly(false);
    SUserStore store(SStoreSettings::ForEdition(edition));
    store.SetDataFolder(folder_.c_str());
    fill(store);
  }
  bool Ask(int32_t op) {
    ask_.op = op;
    GeneralProc(&ask_);
    return ask_.result;
  }

  std::string folder_;
  GeneralProcParams ask_ = {
      .topNameSize = 52, .classTitleSize = 52, .studentTitleSize = 52, .productCodeSize = 10};
};

TEST_F(GeneralProcTest, NamesClassesAndStudents) {
  Fill(3, [](SUserStore& store) {
    SLoginNameObj third;
    ASSERT_TRUE(store.AddClass("Third Grade", &third));
    ASSERT_TRUE(store.AddStudent(third, "Ann", "Lee"));
    ASSERT_TRUE(store.AddStudent(third, "Bo", ""));
    ASSERT_TRUE(store.AddStudent(third, SString('x', 60), ""));
  });
  EXPECT_TRUE(Ask(GP_HAS_DATA));
  EXPECT_TRUE(Ask(GP_TOP_COUNT));
  EXPECT_EQ(ask_.topCount, 2);
  EXPECT_TRUE(Ask(GP_COUNT_CLASSES));
  EXPECT_EQ(ask_.classTotal, 2);

  ask_.topNo = ask_.classNo = 2;
  EXPECT_TRUE(Ask(GP_TOP_NAME));
  EXPECT_STREQ(ask_.topName, "Third Grade");
  EXPECT_TRUE(Ask(GP_GET_CLASS_NAME));
  EXPECT_STREQ(ask_.classTitle, "Third Grade");
  EXPECT_EQ(ask_.classIdx, 1);
  EXPECT_TRUE(Ask(GP_COUNT_STUDENTS));
  EXPECT_EQ(ask_.studentTotal, 3);

  const std::string names[] = {"Ann Lee", "Bo", std::string(51, 'x')};
  for (ask_.studentNo = 1; ask_.studentNo <= 3; ++ask_.studentNo) {
    EXPECT_TRUE(Ask(GP_GET_STUDENT_INFO));
    EXPECT_EQ(ask_.studentTitle, names[ask_.studentNo - 1]);
    EXPECT_EQ(ask_.studentIdx, ask_.studentNo - 1);
  }
  EXPECT_FALSE(Ask(GP_GET_STUDENT_INFO));  // there is no fourth
  ask_.classNo = 0;
  EXPECT_FALSE(Ask(GP_GET_CLASS_NAME));
  ask_.classIdx = 2;
  EXPECT_FALSE(Ask(GP_COUNT_STUDENTS));
}

TEST_F(GeneralProcTest, KeepsListsFromCallToCall) {
  Fill(3, [](SUserStore& store) {
    SLoginList classes;
    ASSERT_TRUE(store.ReadClassList(&classes));
    ASSERT_TRUE(store.AddStudent(classes[0], "Ann", "Lee"));
  });
  ask_.teacherNo = 2;
  EXPECT_TRUE(Ask(GP_LOAD_CLASSES));
  EXPECT_EQ(ask_.classTotal, 1);
  ask_.classNo = ask_.studentNo = 1;
  EXPECT_TRUE(Ask(GP_LOADED_CLASS_NAME));
  EXPECT_TRUE(Ask(GP_LOAD_STUDENTS));
  EXPECT_TRUE(Ask(GP_LOADED_STUDENT_NAME));
  EXPECT_STREQ(ask_.studentTitle, "Ann Lee");

  ask_.teacherNo = 3;  // not the one whose lists were loaded
  EXPECT_FALSE(Ask(GP_LOADED_CLASS_NAME));
  EXPECT_FALSE(Ask(GP_LOADED_STUDENT_NAME));
  EXPECT_FALSE(Ask(GP_LOAD_TEACHERS));
}

TEST_F(GeneralProcTest, TellsHowFarAStudentIs) {
  const struct {
    int16_t mission;
    bool learned;
    int16_t taughtIn;
    bool lessonDone;
    int current, previous;
  } kCases[] = {{5, false, 5, false, 4, 4},
                {5, true, 5, false, 5, 4},
                {5, true, 4, false, 4, 4},
                {5, false, 5, true, 5, 4},
                {1, false, 1, false, 1, 1}};
  for (const auto& test : kCases) {
    Fill(3, [&](SUserStore& store) {
      SLoginList classes;
      SLoginNameObj ann;
      ASSERT_TRUE(store.ReadClassList(&classes));
      ASSERT_TRUE(store.AddStudent(classes[0], "Ann", "Lee", &ann));
      STeacherOptionsDob options;
      options.Set(options.vocabLevel, 2);
      options.gameOptions.Set(options.gameOptions.currentMissionNumber, test.mission);
      options.gameOptions.SetActivityDone(kLesson, test.mission, test.lessonDone);
      ASSERT_TRUE(SaveDobToFile(options, GetOptionsFilePath(store, nullptr, nullptr)));
      SGameDob game;
      game.lessonDob.learnedNewKeys = test.learned;
      game.lessonDob.currentLessonNumber = test.taughtIn;
      SFileSpec file = store.GetUserFolder(&classes[0], &ann);
      file.SetChild(store.GetAutoSaveFileName());
      ASSERT_TRUE(game.WriteToFile(file));
    });
    ask_.classIdx = 0;
    ask_.studentNo = 1;
    EXPECT_TRUE(Ask(GP_GET_STUDENT_INFO));
    EXPECT_EQ(ask_.currentMission, test.current);
    EXPECT_EQ(ask_.previousMission, test.previous);
    EXPECT_EQ(ask_.vocabLevel, 2);
  }
}

TEST_F(GeneralProcTest, KnowsTheTeachersOfNetworkData) {
  Fill(4, [](SUserStore& store) {
    SLoginNameObj kim;
    ASSERT_TRUE(store.AddTeacher("Ms Kim", &kim));
    store.SetCurrentTeacher(&kim);
    ASSERT_TRUE(store.AddClass("Owls"));
  });
  ask_.networkData = 1;
  EXPECT_TRUE(Ask(GP_LOAD_TEACHERS));
  for (ask_.topNo = 1; Ask(GP_TOP_NAME) && std::strcmp(ask_.topName, "Ms Kim") != 0;) ++ask_.topNo;
  EXPECT_STREQ(ask_.topName, "Ms Kim");
  EXPECT_TRUE(Ask(GP_LOADED_TEACHER_NAME));

  ask_.teacherNo = ask_.topNo;
  ask_.classNo = 2;
  EXPECT_TRUE(Ask(GP_GET_CLASS_NAME));
  EXPECT_STREQ(ask_.classTitle, "Owls");
  EXPECT_TRUE(Ask(GP_LOAD_CLASSES));
  EXPECT_TRUE(Ask(GP_LOADED_CLASS_NAME));
  ask_.teacherNo = 9;
  EXPECT_FALSE(Ask(GP_COUNT_CLASSES));
  EXPECT_FALSE(Ask(GP_LOAD_CLASSES));

  EXPECT_TRUE(Ask(GP_PRODUCT_ID));
  EXPECT_STREQ(ask_.productCode, "tpw_net");
}

TEST_F(GeneralProcTest, MakesNothingInTheFolder) {
  EXPECT_FALSE(Ask(GP_HAS_DATA));
  EXPECT_FALSE(Ask(GP_COUNT_CLASSES));
  EXPECT_FALSE(Ask(GP_TOP_NAME));
  EXPECT_FALSE(Ask(7));
  EXPECT_TRUE(std::filesystem::is_empty(folder_));

  ask_.productCodeSize = 3;
  EXPECT_TRUE(Ask(GP_PRODUCT_ID));
  EXPECT_STREQ(ask_.productCode, "tp");
  EXPECT_EQ(ask_.version, 3);
}

TEST(GeneralProc, CanBeCalledFromC) {
  EXPECT_EQ(std::system("cc -x c -std=c99 -Wall -Wextra -Werror -fsyntax-only -include " CHECKOUT
                        "/supportlib/general_proc.h /dev/null"),
            0);
}

}  // namespace
