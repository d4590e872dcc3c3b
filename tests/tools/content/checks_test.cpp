#include "tools/content/checks.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "host/base/files.h"
#include "tests/support/test_folder.h"
#include "tools/content/builder.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// A pool with one animation of each kind that a screen relies on, or waits for in vain.
constexpr char kPool[] =
    "HEADER\nENDHEADER\n"
    "SOUND Tick TICK F -1\n"
    "ANIMATION KEY 0\n"
    "BEGIN UP\nFRAME - 50 0 0 UP - 0\nEND UP\n"
    "BEGIN FLASH\nFRAME - 50 0 0 - - 0\nFRAME - 50 0 0 - - 0\nEND FLASH\n"
    "BEGIN GLOW\nFRAME - 50 0 0 GLOW - 0\nEND GLOW\n"
    "BEGIN LEAK\nFRAME - 50 0 0 - - 0\nEND LEAK\n"
    "BEGIN REST\nFRAME - 50 0 0 - - 0\n"
    "ANIMATION ENDS 0\nFRAME - 50 0 0 - - 0\n"
    "ANIMATION GOES_ON 3\nFRAME - 50 0 0 - - 0\n";

class ChecksTest : public testing::Test {
 protected:
  ChecksTest() : folder_(MakeTestFolder()) { host::CreateFolders(folder_ + "content"); }
  ~ChecksTest() override { std::filesystem::remove_all(folder_); }

  std::vector<std::string> Check(const std::string& names) {
    host::SaveFile(folder_ + "content/names.txt", "pool TEST\n" + names);
    Builder builder(folder_ + "content", folder_ + "result");
    builder.Write("DAT/TEST.DAT", kPool);
    CheckPools(builder);
    std::vector<std::string> complaints;
    for (const std::string& complaint : builder.GetComplaints()) {
      if (complaint.find("names.txt") != std::string::npos) complaints.push_back(complaint);
    }
    return complaints;
  }

  const std::string folder_;
};

TEST_F(ChecksTest, FindsWhatAScreenWouldWaitForInVain) {
  const struct {
    const char* line;
    const char* complaint;  // null: all is well
  } kCases[] = {
      {"animation KEY UP= FLASH>GLOW=", nullptr},
      {"animation ENDS first>last", nullptr},
      {"frames 1 ENDS GOES_ON", nullptr},
      {"sound -1 Tick", nullptr},
      {"animation KEY DOWN", "no label \"DOWN\""},
      {"animation KEY UP>FLASH", "never comes from \"UP\" to \"FLASH\""},
      {"animation KEY GLOW>GLOW FLASH>FLASH", "never comes from \"FLASH\" to \"FLASH\""},
      {"animation KEY LEAK=", "doesn't stay at \"LEAK\""},
      {"animation KEY REST=", "doesn't stay at \"REST\""},
      {"animation GOES_ON first>last", "never comes from \"first\" to \"last\""},
      {"animation LOCK", "no animation \"LOCK\""},
      {"frames 2 ENDS", "fewer than 2 frames"},
      {"sound 0 Tick", "another channel"},
      {"picture 10x10 ICON", "no picture \"ICON\""},
      {"anmation KEY", "unknown word"},
  };
  for (const auto& [line, complaint] : kCases) {
    SCOPED_TRACE(line);
    if (complaint) {
      EXPECT_THAT(Check(line), ElementsAre(HasSubstr(complaint)));
    } else {
      EXPECT_THAT(Check(line), IsEmpty());
    }
  }
}

TEST_F(ChecksTest, ExpandsSets) {
  const auto complaints =
      Check("set SIDE LEFT RIGHT\nset SIDE TOP\nanimation {SIDE}_{1-2}_{SIDE}\n");
  EXPECT_EQ(complaints.size(), 6u);
  EXPECT_THAT(complaints[0], HasSubstr("LEFT_1_LEFT"));
  EXPECT_THAT(complaints[5], HasSubstr("TOP_2_TOP"));
}

TEST_F(ChecksTest, TellsOfAPoolThatNobodyMade) {
  Builder builder(folder_ + "content", folder_ + "result");
  host::SaveFile(folder_ + "content/names.txt", "pool GONE\nanimation A\n");
  CheckPools(builder);
  EXPECT_THAT(builder.GetComplaints(), ElementsAre(HasSubstr("GONE: is missing")));
}

TEST_F(ChecksTest, DeliversOnlyAWholeBuildAndRemovesOnlyWhatItOnceMade) {
  const auto build = [&](const std::string& text, bool withOld, bool isSound) {
    Builder builder(folder_ + "content", folder_ + "result");
    builder.Write("DAT/TEXT.DAT", text);
    if (withOld) builder.Write("DAT/OLD.DAT", "old");
    // The checks must not be content with what an earlier build has left.
    EXPECT_EQ(host::LoadFile(builder.Draft("DAT/OLD.DAT")).has_value(), withOld);
    if (!isSound) builder.Complain("lessons.txt", "has a key too early");
    EXPECT_EQ(builder.Deliver(text), isSound);
    EXPECT_EQ(builder.IsDelivered(text), isSound);
  };
  const auto get = [&](const char* name) { return host::LoadFile(folder_ + "result/" + name); };
  host::CreateFolders(folder_ + "result/util");
  host::SaveFile(folder_ + "result/util/library", "linked");

  build("fur", true, true);
  build("fun", false, false);
  EXPECT_EQ(get("DAT/TEXT.DAT"), "fur");
  EXPECT_EQ(get("DAT/OLD.DAT"), "old");

  build("ruff", false, true);
  EXPECT_EQ(get("DAT/TEXT.DAT"), "ruff");
  EXPECT_FALSE(get("DAT/OLD.DAT"));
  EXPECT_EQ(get("util/library"), "linked");

  std::filesystem::remove_all(folder_ + "result");
  EXPECT_FALSE(Builder(folder_ + "content", folder_ + "result").IsDelivered("ruff"));
}

}  // namespace
