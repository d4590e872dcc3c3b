#include "host/base/folders.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "host/base/clock.h"
#include "host/base/files.h"
#include "host/base/resources.h"

namespace host {

TEST(Folders, FollowTheEnvironment) {
  std::string pattern = testing::TempDir() + "tpw_XXXXXX";
  const std::string home = std::string(mkdtemp(pattern.data())) + "/";
  setenv("XDG_CONFIG_HOME", (home + "config").c_str(), 1);
  setenv("XDG_DATA_HOME", "relative", 1);  // doesn't count
  const std::string oldHome = getenv("HOME") ? getenv("HOME") : "/";
  setenv("HOME", home.c_str(), 1);
  EXPECT_EQ(ConfigFolder(), home + "config/tapwise/");
  EXPECT_EQ(DataFolder(), home + ".local/share/tapwise/");
  EXPECT_EQ(std::filesystem::status(home + ".local/share/tapwise").permissions(),
            std::filesystem::perms::owner_all);

  EXPECT_EQ(DocumentsFolder(), home);
  const std::string choice =
      "# comment\nXDG_MUSIC_DIR=\"$HOME/M\"\nXDG_DOCUMENTS_DIR=\"$HOME/My Papers\"\n";
  ASSERT_EQ(SaveFile(home + "config/user-dirs.dirs", choice), FileError::kNone);
  EXPECT_EQ(DocumentsFolder(), home);  // it isn't there
  ASSERT_TRUE(CreateFolder(home + "My Papers"));
  EXPECT_EQ(DocumentsFolder(), home + "My Papers/");

  setenv("HOME", oldHome.c_str(), 1);
  unsetenv("XDG_CONFIG_HOME");
  unsetenv("XDG_DATA_HOME");

  EXPECT_TRUE(std::filesystem::exists(ProgramFolder() + "host_base_test"));
  SetProgramFolder(home);
  ASSERT_TRUE(CreateFolders(home + "resources/_PAL"));
  ASSERT_EQ(SaveFile(home + "resources/_PAL/DEFAULT", "colours"), FileError::kNone);
  EXPECT_EQ(LoadResource("_PAL", "Default"), "colours");
  EXPECT_EQ(LoadResource("_PAL", "Other"), std::nullopt);
  SetProgramFolder("");
  std::filesystem::remove_all(home);
}

TEST(Folders, OfRemovableDrivesCanBeTold) {
  setenv("TPW_REMOVABLE_DRIVES", "/tmp:/other/", 1);
  EXPECT_EQ(RemovableDrives(), (std::vector<std::string>{"/tmp/", "/other/"}));
  unsetenv("TPW_REMOVABLE_DRIVES");
}

TEST(Clock, StandsStillForTests) {
  TestClock clock(1'000'000'000);
  SetClock(&clock);
  EXPECT_EQ(Now(), 0);
  Wait(2500);
  EXPECT_EQ(Now(), 2500);
  EXPECT_EQ(TheClock().UnixTime(), 1'000'000'002);
  SetClock(nullptr);
  const int64_t before = Now();
  Wait(5);
  EXPECT_GE(Now() - before, 5);
}

}  // namespace host
