#include "tests/maker/application/school_fixture.h"

namespace {

std::string DescribeMenu(uint16_t command) {
  std::string items;
  SMenu* menu = SOrbApp::Get().GetMenuBar()->FindSubmenu(command);
  for (int i = 0; menu && i < menu->GetCount(); ++i) {
    SString text = menu->GetItem(i)->GetText();
    text.RemoveMnemonics();
    items += std::string(i ? "," : "") + text.c_str();
  }
  return items;
}

using MenusTest = School;

TEST_F(MenusTest, FollowTheSettingsAndTheOptions) {
  const auto expect = [this](const char* file, const char* options) {
    Check("menus", [=] {
      EXPECT_EQ(DescribeMenu(kCmdFileMenu), file);
      EXPECT_EQ(DescribeMenu(kCmdOptionsMenu), options);
    });
    Run("open LOGIN\ncheck menus\n");
  };
  change_ = [](SMakerSettings& settings) { settings.topScoreLists = true; };
  expect(
      "New...,Open...,Delete/Rename...,-,Save,Save As...,-,Page Setup...,Print...,-,"
      "Let someone else have a turn...,Exit",
      "Sound Level...,View Top Ten List,Change Level of Play...");
  ChangeOptions([](auto& options) {
    options.Set(options.studentPrint, false);
    options.Set(options.useSystemIODialogs, true);
    options.Set(options.topScoreAllClasses, false);
    options.Set(options.topScoreIndivClass, false);
    options.Set(options.topScoreIndivStudent, false);
  });
  expect("New...,Open...,-,Save,Save As...,-,Let someone else have a turn...,Exit",
         "Sound Level...,Change Level of Play...");
  change_ = [](SMakerSettings& s) {
    s.menuNew = s.menuOpen = s.menuDeleteRename = s.menuSave = s.menuSaveAs = false;
    s.menuPageSetup = s.menuPrint = s.menuChangeLevel = s.menuTopTen = false;
  };
  expect("Let someone else have a turn...,Exit", "Sound Level...");
}

TEST_F(MenusTest, OnlyAStudentCanLeaveOrSave) {
  Check("nobody", [] {
    for (int command : {kCmdOtherStudent, kCmdNewGame, kCmdSaveGame, kCmdSaveGameAs}) {
      EXPECT_FALSE(App().UpdateCommandItem(command)) << command;
    }
  });
  Check("somebody", [] {
    EXPECT_TRUE(App().UpdateCommandItem(kCmdOtherStudent));
    EXPECT_FALSE(App().UpdateCommandItem(kCmdSaveGame));
    App().GetGame().SetDirty(true);
    EXPECT_TRUE(App().UpdateCommandItem(kCmdSaveGame));
  });
  Run("open LOGIN\ncheck nobody\n" + LogOn("Ann", "Lee") + "open MAIN\ncheck somebody\n");
}

TEST_F(MenusTest, TheDataFolderIsRememberedAndToldToOthers) {
  Put("school/keep", "");
  Put("config/tapwise/TPW3.ini", "[paths]\r\nDataPath=" + folder_ + "school/Classes.tpw\r\n");
  Check("folder", [&] { EXPECT_EQ(App().GetStore().GetDataFolder(), folder_ + "school/"); });
  Run("open LOGIN\ncheck folder\n");
  EXPECT_TRUE(Spec("school/Classes.tpw/Default/Students").Exists());

  // A bad disk may lose the preferences. The children must not begin anew somewhere else.
  for (int start = 0; start < 2; ++start) {
    if (start == 0) std::filesystem::remove(folder_ + "config/tapwise/TPW3.ini");
    Run("open LOGIN\ncheck folder\n");
  }
}

}  // namespace
