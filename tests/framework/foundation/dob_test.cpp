#include "framework/foundation/dob.h"

#include <gtest/gtest.h>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/dob_binary_archive.h"
#include "framework/foundation/dob_file.h"
#include "framework/foundation/dob_pref_archive.h"
#include "framework/foundation/stream_src_memory.h"
#include "tests/framework/foundation/scratch_folder.h"

namespace {

using namespace std::string_literals;

// Two values with stamps, and one without.
class Settings : public SDobClass<Settings> {
 public:
  void Reset() override { *this = Settings(); }
  void SetDirty(bool dirty) override {
    SDob::SetDirty(dirty);
    if (!dirty) changed[0] = changed[1] = false;
  }
  void CopyFrom(const SDob& other) override { *this = static_cast<const Settings&>(other); }
  void Merge(const SDob& other) override {
    const auto& theirs = static_cast<const Settings&>(other);
    for (int i = 0; i < 2; ++i) {
      if (theirs.stamps[i] <= stamps[i]) continue;
      numbers[i] = theirs.numbers[i];
      stamps[i] = theirs.stamps[i];
    }
  }
  void ClearStamps() override {
    for (int i = 0; i < 2; ++i) {
      if (!changed[i]) stamps[i] = SDateTime::Zero;
    }
  }
  uint32_t GetVersion() const override { return version; }
  void Change(int index, int16_t number) {
    numbers[index] = number;
    stamps[index] = stamps[index].GetNext();
    changed[index] = true;
  }

  inline static uint32_t version = 3;
  int16_t numbers[2] = {1, 2};
  SDateTime stamps[2];
  bool changed[2] = {};
  SString text;

 protected:
  void TransferValues(IDobArchive& archive) override {
    const char* const keys[] = {"First", "Second"};
    for (int i = 0; i < 2; ++i) {
      archive.Transfer(keys[i], numbers[i]);
      archive.TransferStamp(keys[i], stamps[i]);
    }
    archive.Transfer("Text", text);
  }
  bool HasEqualValues(const SDob& other) const override {
    const auto& theirs = static_cast<const Settings&>(other);
    return numbers[0] == theirs.numbers[0] && numbers[1] == theirs.numbers[1] &&
           text == theirs.text;
  }
};
class SpecialSettings : public SDobClass<SpecialSettings, Settings> {};

class Dob : public ScratchFolder {};

TEST(DobClass, KnowsItsAncestry) {
  const SDob plain;
  const Settings settings;
  const SpecialSettings special;
  EXPECT_TRUE(special.IsKindOf(special) && special.IsKindOf(settings) && special.IsKindOf(plain));
  EXPECT_FALSE(settings.IsKindOf(special));
  EXPECT_EQ(special.Clone()->ClassId(), special.ClassId());
  EXPECT_FALSE(settings.IsEqual(special));
  EXPECT_TRUE(settings == *settings.Clone());

  SDob changed;
  changed.SetDirty(true);
  EXPECT_EQ(changed.GetChangeStamp(), SDateTime::Max);
  EXPECT_TRUE(changed == plain) << "being changed is no value";
  SDob merged;
  merged.Merge(changed);
  EXPECT_TRUE(merged.IsDirty());
}

TEST_F(Dob, FilesHaveExactlyTheseBytes) {
  Settings settings;
  settings.numbers[1] = -2;
  settings.stamps[0] = SDateTime(7);
  settings.text = "ab";
  EXPECT_TRUE(SaveDobToFile(settings, Spec("a.orb")));
  const std::string bytes = "BIN\1\0\0\0\3\0\1\0\0\0\0\0\0\0\7\xFF\xFE\0\0\0\0\0\0\0\0ab\0"s;
  EXPECT_EQ(Get("a.orb"), bytes);

  Settings loaded;
  loaded.SetDirty(true);
  EXPECT_TRUE(LoadDobFromFile(loaded, Spec("a.orb")));
  EXPECT_EQ(loaded, settings);
  EXPECT_FALSE(loaded.IsDirty());

  // Cut off anywhere, also inside the last text: refused, and the object keeps what it has.
  for (size_t length = 0; length < bytes.size(); ++length) {
    Settings kept;
    kept.Change(0, 42);
    EXPECT_FALSE(LoadDobFromFile(kept, Put("cut.orb", bytes.substr(0, length)))) << length;
    EXPECT_FALSE(MergeDobFromBytes(kept, Get("cut.orb")));
    EXPECT_EQ(kept.numbers[0], 42);
    EXPECT_TRUE(kept.changed[0]);
  }
}

TEST_F(Dob, FilesOfOtherVersionsAreRefused) {
  Settings settings;
  SDobFileStatus status;
  EXPECT_FALSE(CheckDobFileVersion(&status, Spec("missing.orb"), 3));
  EXPECT_EQ(status, SDobFileStatus::kNotOpened);
  SaveDobToFile(settings, Spec("a.orb"));
  const struct {
    std::string content;
    uint32_t expected;
    SDobFileStatus status;
  } cases[] = {
      {Get("a.orb"), 3, SDobFileStatus::kCurrent},     {Get("a.orb"), 4, SDobFileStatus::kOlder},
      {Get("a.orb"), 1, SDobFileStatus::kNewer},       {"BIN\1", 3, SDobFileStatus::kNoVersion},
      {"BIN\2\0\0\0\3"s, 3, SDobFileStatus::kForeign}, {"", 3, SDobFileStatus::kForeign},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(CheckDobFileVersion(&status, Put("b.orb", c.content), c.expected),
              c.status == SDobFileStatus::kCurrent);
    EXPECT_EQ(status, c.status);
  }
  Settings::version = 4;
  settings.numbers[0] = 9;
  EXPECT_FALSE(LoadDobFromFile(settings, Spec("a.orb")));
  EXPECT_EQ(settings.numbers[0], 9);
  Settings::version = 3;
}

TEST_F(Dob, SavingMergesWhatOthersChanged) {
  const SFileSpec spec = Spec("a.orb");
  Settings mine, theirs;
  EXPECT_TRUE(SaveDobMerged(mine, spec)) << "the first one makes the file";
  LoadDobFromFile(mine, spec);
  LoadDobFromFile(theirs, spec);
  theirs.Change(0, 100);
  EXPECT_TRUE(SaveDobMerged(theirs, spec));
  mine.Change(1, 200);
  EXPECT_TRUE(SaveDobMerged(mine, spec));
  EXPECT_EQ(mine.numbers[0], 1) << "the object itself receives nothing";

  Settings stored;
  EXPECT_TRUE(LoadDobFromFile(stored, spec));
  EXPECT_EQ(stored.numbers[0], 100);
  EXPECT_EQ(stored.numbers[1], 200);
  EXPECT_EQ(stored.stamps[1], SDateTime(1));
  EXPECT_TRUE(MergeDobFromBytes(mine, Get("a.orb")));
  EXPECT_EQ(mine.numbers[0], 100);

  // What stays the same isn't written, for that takes long on a server.
  const std::filesystem::file_time_type longAgo;
  std::filesystem::last_write_time(folder_ + "a.orb", longAgo);
  EXPECT_TRUE(SaveDobMerged(mine, spec));
  EXPECT_EQ(std::filesystem::last_write_time(folder_ + "a.orb"), longAgo);

  // Held by somebody else: nothing is written. Damaged: replaced.
  const std::string before = Get("a.orb");
  {
    SFile holder;
    holder.Open(SOpenMode::kWrite, spec);
    mine.Change(0, 5);
    EXPECT_FALSE(SaveDobMerged(mine, spec));
    EXPECT_FALSE(SaveDobToFile(mine, spec));
    EXPECT_FALSE(LoadDobFromFile(mine, spec));
  }
  EXPECT_EQ(Get("a.orb"), before);
  Put("a.orb", before.substr(0, 12));
  EXPECT_TRUE(SaveDobMerged(mine, spec));
  EXPECT_TRUE(LoadDobFromFile(stored, spec));
  EXPECT_EQ(stored.numbers[0], 5);
}

TEST_F(Dob, BinaryArchivesDistrustLengths) {
  SStreamSrcMemory memory;
  SDataStream stream(SOpenMode::kWrite, memory);
  SDobBinaryArchive archive(SArchiveMode::kStore, stream);
  std::string block = "xyz", empty;
  SDateTime never = SDateTime::Zero, max = SDateTime::Max;
  SPoint point{1, -1};
  EXPECT_TRUE(archive.TransferBlock("", block) && archive.TransferBlock("", empty));
  EXPECT_TRUE(archive.TransferDateTime("", max) && archive.TransferStamp("", never));
  EXPECT_TRUE(archive.Transfer("", point));
  archive.Finish();
  std::string bytes = memory.Detach();
  EXPECT_EQ(bytes,
            "\0\0\0\3xyz\0\0\0\0\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\0\0\0\0\0\0\0\0"
            "\0\0\0\1\xFF\xFF\xFF\xFF"s);

  for (const uint8_t high : {0x7F, 0x00}) {
    bytes[0] = static_cast<char>(high);  // 2 GB, and 3 bytes
    SStreamSrcMemory damaged(bytes.data(), static_cast<int32_t>(bytes.size()));
    SDataStream reader(SOpenMode::kRead, damaged);
    SDobBinaryArchive loader(SArchiveMode::kLoad, reader);
    std::string loaded = "kept";
    EXPECT_EQ(loader.TransferBlock("", loaded), high == 0);
    EXPECT_EQ(loaded, high == 0 ? "xyz" : "kept");
  }
}

class Words : public SDobClass<Words> {
 public:
  void Reset() override { words.clear(); }
  std::vector<SString> words;

 protected:
  void TransferValues(IDobArchive& archive) override {
    archive.BeginList("ContentStrings");
    auto count = static_cast<uint16_t>(words.size());
    archive.Transfer("Count", count);
    words.resize(count);
    for (uint16_t i = 0; i < count; ++i) {
      archive.BeginList(i);
      archive.Transfer(nullptr, words[i]);
      archive.EndList();
    }
    archive.EndList();
  }
};

TEST_F(Dob, PreferencesHoldReadableKeys) {
  Words words;
  words.words = {"cat", "dog"};
  const SFileSpec spec = Spec("a.ini");
  EXPECT_TRUE(SaveDobToPrefFile(words, spec, "Warp"));
  EXPECT_EQ(Get("a.ini"),
            "[Warp]\r\nContentStrings_Count=2\r\nContentStrings_0=cat\r\nContentStrings_1=dog\r\n");
  Words loaded;
  EXPECT_TRUE(LoadDobFromAnyFile(loaded, spec, "Warp"));
  EXPECT_EQ(loaded.words, words.words);
  EXPECT_TRUE(RemoveDobFromPrefFile(words, spec, "Other"));
  EXPECT_TRUE(RemoveDobFromPrefFile(words, spec, "Warp"));
  EXPECT_EQ(Get("a.ini"), "[Warp]\r\n");

  // Missing keys: false, but those that are there are taken.
  Settings settings;
  EXPECT_FALSE(MergeDobFromPrefFile(settings, Put("b.ini", "[S]\nSecond=22\nFirst=99999"), "S"));
  EXPECT_EQ(settings.numbers[1], 22);
  EXPECT_EQ(settings.numbers[0], 1);
  EXPECT_TRUE(SaveDobMergedToPrefFile(settings, Spec("b.ini"), "S"));
  EXPECT_TRUE(LoadDobFromPrefFile(settings, Spec("b.ini"), "S"));
}

TEST_F(Dob, PreferenceArchivesNameAndCheckValues) {
  {
    SDobPrefArchive archive(SArchiveMode::kStore, Spec("a.ini"));
    SDateTime max = SDateTime::Max;
    double real = 1.5;
    bool on = true;
    SPoint point{3, -4};
    archive.Transfer("Real", real);
    archive.BeginGroup("A");
    archive.BeginGroup("B");
    EXPECT_STREQ(archive.GetGroupName(), "A_B");
    archive.Transfer("On", on);
    archive.EndGroup();
    archive.Transfer("Pos", point);
    archive.TransferDateTime("Made", max);
    archive.EndGroup();
    EXPECT_STREQ(archive.GetGroupName(), "_Default");
    archive.Finish();
    EXPECT_FALSE(archive.HasError());
    archive.EndGroup();
    EXPECT_TRUE(archive.HasError());
  }
  EXPECT_EQ(Get("a.ini"),
            "[_Default]\r\nReal=1.500000\r\n[A_B]\r\nOn=1\r\n[A]\r\nPos_x=3\r\nPos_y=-4\r\n"
            "Made_high=4294967295\r\nMade_low=4294967295\r\n");

  const SFileSpec spec =
      Put("b.ini", "[_Default]\nyes=true\none=1\nnone=\nbig=256\nlow=-32769\nodd=12a");
  const auto load = [&](const char* key, auto value) {
    SDobPrefArchive archive(SArchiveMode::kLoad, spec);
    const bool done = archive.Transfer(key, value);
    EXPECT_EQ(archive.HasError(), !done);
    return std::pair(done, value);
  };
  EXPECT_EQ(load("yes", true), std::pair(true, false));
  EXPECT_EQ(load("one", false), std::pair(true, true));
  EXPECT_EQ(load("none", true), std::pair(false, true));
  EXPECT_EQ(load("big", uint8_t{5}), std::pair(false, uint8_t{5}));
  EXPECT_EQ(load("low", int16_t{5}), std::pair(false, int16_t{5}));
  EXPECT_FALSE(load("odd", int32_t{5}).first);
  EXPECT_EQ(load("none", SString("x")), std::pair(true, SString()));

  SDobPrefArchive archive(SArchiveMode::kLoad, spec);
  archive.BeginGroup(std::string(240, 'x').c_str());
  EXPECT_FALSE(archive.HasError());
  archive.BeginGroup("y");
  EXPECT_TRUE(archive.HasError());
  EXPECT_EQ(std::strlen(archive.GetGroupName()), 240u);
}

// Whatever moment the power goes off in, one whole version is there.
TEST_F(Dob, SurvivesAKillInMidSave) {
  const SFileSpec spec = Spec("a.orb");
  Settings settings;
  settings.text = SString('x', 30000);
  for (int round = 0; round < 50; ++round) {
    const bool first = round % 5 == 0;
    if (first) std::filesystem::remove(folder_ + "a.orb");
    ASSERT_TRUE(KillInMidSave(
        round,
        [&] {
          ++settings.numbers[0];
          return (settings.numbers[0] % 2 ? SaveDobToFile : SaveDobMerged)(settings, spec);
        },
        first))
        << "the file could not be saved as the last kill left it";
    if (first && !std::filesystem::exists(folder_ + "a.orb")) continue;
    Settings found;
    ASSERT_TRUE(LoadDobFromFile(found, spec)) << round;
    ASSERT_EQ(found.text, settings.text);
  }
}

}  // namespace
