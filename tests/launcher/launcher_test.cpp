#include "launcher/launcher.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>
#include <fstream>

#include "host/base/clock.h"
#include "host/base/files.h"
#include "host/base/folders.h"
#include "tests/support/test_folder.h"

namespace {

using Words = std::vector<std::string>;

TEST(Launcher, TakesFileFolderAndDelay) {
  const struct {
    Words words;
    std::string file, folder;
    int delay;
  } kCases[] = {
      {{}, "setup.exe", "sfiles", 0},
      {{"install.exe"}, "install.exe", "sfiles", 1},
      {{"my setup.exe", "disk one"}, "my setup.exe", "disk one", 1},
      {{"my setup.exe", "disk one", "5"}, "my setup.exe", "disk one", 5},
      {{"a", "b", " 2x", "9"}, "a", "b", 2},
      {{"a", "b", "-3"}, "a", "b", -3},
      {{"a", "b", "abc"}, "a", "b", 0},
  };
  for (const auto& test : kCases) {
    const SLaunch launch = SLaunch::FromWords(test.words);
    EXPECT_EQ(launch.file, test.file);
    EXPECT_EQ(launch.folder, test.folder);
    EXPECT_EQ(launch.delaySeconds, test.delay);
  }
}

TEST(Launcher, StartsTheSetUpProgramInItsFolder) {
  const std::string disc = MakeTestFolder();
  host::SetProgramFolder(disc);
  std::filesystem::create_directory(disc + "SFiles");
  const std::string setUp = disc + "SFiles/setup.exe";
  std::ofstream(setUp) << "#!/bin/sh\npwd > started.new; mv started.new started\n";
  ASSERT_EQ(chmod(setUp.c_str(), 0755), 0);

  EXPECT_TRUE(SLaunch().Run());
  const std::string trace = disc + "SFiles/started";
  for (int i = 0; i < 500 && !std::filesystem::exists(trace); ++i) host::Wait(10);
  EXPECT_EQ(host::LoadFile(trace), disc + "SFiles\n");

  EXPECT_FALSE((SLaunch{.file = "missing.exe"}).Run());
  EXPECT_FALSE((SLaunch{.folder = "nowhere"}).Run());
  host::SetProgramFolder("");
  std::filesystem::remove_all(disc);
}

}  // namespace
