#include <gtest/gtest.h>

#include "data/objects/teacher_options_dob.h"
#include "framework/foundation/dob_file.h"
#include "tests/framework/foundation/scratch_folder.h"

namespace {

class Options : public ScratchFolder {
 protected:
  static int64_t NumberAt(const std::string& bytes, size_t offset, int width) {
    int64_t value = 0;
    for (int i = 0; i < width; ++i) value = value << 8 | static_cast<uint8_t>(bytes[offset + i]);
    return value;
  }
};

TEST_F(Options, DefaultsAreTheCourse) {
  STeacherOptionsDob options;
  EXPECT_FALSE(options.IsDirty());
  EXPECT_EQ(options.GetChangeStamp(), SDateTime::Zero);
  EXPECT_TRUE(options.autoGameSaving && options.separateLastName);
  const struct {
    int activity, mission;
    int16_t value;
  } cases[] = {
      {kZidoviduziDadeva, 2, kActivityRequired},
      {kRodururu, 2, kActivityOff},
      {kJournal, 2, kActivityOptional},
      {kRodururu, 4, kActivityRequired},
      {kDareZovez, 4, kActivityOptional},
      {kZivAdavevi, 25, kActivityRequired},
      {kLesson, 1, -1},
      {kMissionCompleted, 1, -1},
      {8, 1, -1},
      {kJournal, 0, -1},
  };
  for (const auto& c : cases) {
    EXPECT_EQ(options.GetMissionActivity(c.activity, c.mission), c.value)
        << c.activity << " in " << c.mission;
  }
  options.Reset();
  EXPECT_TRUE(options.IsDirty());
  EXPECT_TRUE(options.autoGameSaving.changed);
  EXPECT_FALSE(options.soundOn.changed);
}

TEST_F(Options, FilesKeepTheirLayout) {
  STeacherOptionsDob options;
  options.Set(options.soundOn, 0x0102);
  options.Set(options.studentsHavePassword, true);
  options.Set(options.vocabLevel, 2);
  options.Set(options.dareZovezView, 0x0304);
  options.Set(options.allowPlayandPracticeMode, false);
  options.gameOptions.SetSpeedGoal(0x0405);
  options.gameOptions.SetActivityDone(kZivAdavevi, 25, true);
  options.gameOptions.allMissionsCompleted = true;
  options.SetMissionActivity(kZivAdavevi, 25, 0x0506);
  EXPECT_TRUE(SaveDobToFile(options, Spec("options.orb")));
  const std::string bytes = Get("options.orb");
  ASSERT_EQ(bytes.size(), 2279u);

  constexpr size_t kMaker = 8, kGame = kMaker + 184, kProduct = kGame + 276 + 9;
  const struct {
    size_t offset;
    int width;
    int64_t value;
  } cases[] = {
      {4, 4, 0x00010000},
      {kMaker, 2, 0x0102},           // soundOn
      {kMaker + 2, 8, 1},            // its first change
      {kMaker + 46, 2, 10},          // maxGameFiles
      {kMaker + 182, 2, 1},          // there are gameOptions
      {kGame + 20, 2, 0x0405},       // speed
      {kGame + 30, 2, 25},           // count of lessonDone
      {kGame + 240 + 2 + 24, 1, 1},  // the last of zivAdaveviDone
      {kGame + 275, 1, 1},           // allMissionsCompleted
      {kProduct - 9, 1, 1},          // studentsHavePassword
      {kProduct, 2, 2},              // vocabLevel
      {kProduct + 102, 2, 12},       // numberErrorsPowerBooster
      {kProduct + 263, 2, 0x0304},   // dareZovezView
      {kProduct + 291, 2, 25},       // count of missions
      {kProduct + 293 + 10, 2, 0},   // rodururu in mission 1
      {kProduct + 293 + 24 * 60 + 50, 2, 0x0506},
      {kProduct + 293 + 25 * 60, 1, 0},  // allowPlayandPracticeMode
  };
  for (const auto& c : cases) EXPECT_EQ(NumberAt(bytes, c.offset, c.width), c.value) << c.offset;

  STeacherOptionsDob loaded;
  EXPECT_TRUE(LoadDobFromFile(loaded, Spec("options.orb")));
  EXPECT_TRUE(loaded == options);
  EXPECT_FALSE(loaded.IsDirty());

  // Without gameOptions, and with fewer missions, as others may write it.
  std::string other = bytes;
  other.erase(kProduct + 293 + 20 * 60, 5 * 60);
  other[kProduct + 292] = 20;
  other.erase(kGame, 276);
  other[kGame - 1] = 0;
  EXPECT_TRUE(LoadDobFromFile(loaded, Put("other.orb", other)));
  EXPECT_EQ(loaded.gameOptions.speed, 10);
  EXPECT_EQ(loaded.missions.GetCount(), 20);
  EXPECT_EQ(loaded.GetMissionActivity(kZivAdavevi, 25), kActivityOptional);

  // A damaged count changes nothing.
  other[kProduct - 276 + 291] = '\xFF';
  EXPECT_FALSE(LoadDobFromFile(loaded, Put("damaged.orb", other)));
  EXPECT_EQ(loaded.missions.GetCount(), 20);
  EXPECT_EQ(loaded.vocabLevel, 2);
}

TEST_F(Options, ANumberOutOfItsRangeIsTheDefault) {
  STeacherOptionsDob damaged, loaded;
  damaged.gameOptions.Set(damaged.gameOptions.currentMissionNumber, 0);
  damaged.gameOptions.SetAccuracyGoal(80 + 128);
  damaged.gameOptions.SetSpeedGoal(30);
  damaged.Set(damaged.vocabLevel, 3);
  ASSERT_TRUE(SaveDobToFile(damaged, Spec("options.orb")));
  ASSERT_TRUE(LoadDobFromFile(loaded, Spec("options.orb")));
  EXPECT_EQ(loaded.gameOptions.currentMissionNumber, 1);
  EXPECT_EQ(loaded.gameOptions.accuracy, 80);
  EXPECT_EQ(loaded.gameOptions.speed, 30);
  EXPECT_EQ(loaded.vocabLevel, 1);
}

TEST_F(Options, ConfirmingAValueThatDifferedIsAChange) {
  STeacherOptionsDob first, second;
  first.Set(first.textSize, 2);
  EXPECT_FALSE(first.IsDirty()) << "it is 2 already";
  second.Set(second.textSize, 1);
  second.SetMissionActivity(kJournal, 3, kActivityOff);
  second.gameOptions.SetActivityDone(kJournal, 3, true);
  first.MarkDifferences(second);
  EXPECT_TRUE(first.textSize.differs && first.HasDifferences());
  EXPECT_TRUE(first.missions.Find(3)->notebook.differs);
  EXPECT_TRUE(first.gameOptions.notebookDone.differs);
  EXPECT_FALSE(first.soundOn.differs || first.gameOptions.lessonDone.differs);

  first.Set(first.textSize, 2);
  EXPECT_FALSE(first.textSize.differs);
  EXPECT_TRUE(first.textSize.changed && first.IsDirty());
  first.SetDirty(false);
  EXPECT_FALSE(first.textSize.changed);
}

TEST_F(Options, TwoTeachersKeepEachOthersChanges) {
  const SFileSpec spec = Spec("options.orb");
  STeacherOptionsDob one, other;
  SaveDobToFile(one, spec);
  one.Set(one.minWPMGoal, 5);
  one.SetMissionActivity(kDareZovez, 9, kActivityOff);
  other.Set(other.minAccuracyGoal, 70);
  other.gameOptions.SetAccuracyGoal(95);
  other.gameOptions.SetActivityDone(kLesson, 1, true);
  EXPECT_TRUE(SaveDobMerged(one, spec));
  EXPECT_TRUE(SaveDobMerged(other, spec));

  STeacherOptionsDob stored;
  EXPECT_TRUE(LoadDobFromFile(stored, spec));
  EXPECT_EQ(stored.minWPMGoal, 5);
  EXPECT_EQ(stored.minAccuracyGoal, 70);
  EXPECT_EQ(stored.GetMissionActivity(kDareZovez, 9), kActivityOff);
  EXPECT_EQ(stored.gameOptions.accuracy, 95);
  EXPECT_TRUE(stored.gameOptions.GetActivityDone(kLesson, 1));
}

TEST_F(Options, MergingGoesByTheStamps) {
  STeacherOptionsGameDob mine, theirs;
  const auto set = [](auto& option, auto value, uint32_t stamp) {
    option.value = value;
    option.stamp = SDateTime(stamp);
  };
  set(mine.speed, 20, 5);
  set(theirs.speed, 30, 5);  // equal: theirs
  set(mine.accuracy, 60, 6);
  set(theirs.accuracy, 70, 5);
  mine.SetActivityDone(kZivAdavevi, 1, true);
  mine.SetActivityDone(kZivAdavevi, 2, true);
  mine.zivAdaveviDone.changed = false;
  theirs.SetActivityDone(kZivAdavevi, 3, true);
  theirs.allMissionsCompleted = true;
  mine.Merge(theirs);
  EXPECT_EQ(mine.speed, 30);
  EXPECT_EQ(mine.accuracy, 60);
  EXPECT_FALSE(mine.GetActivityDone(kZivAdavevi, 1)) << "a list is taken whole";
  EXPECT_TRUE(mine.GetActivityDone(kZivAdavevi, 3));
  EXPECT_TRUE(mine.allMissionsCompleted);

  STeacherOptionsDob shorter, longer;
  longer.SetMissionActivity(kJournal, 27, kActivityOff);
  shorter.Merge(longer);
  EXPECT_EQ(shorter.missions.GetCount(), 27);
  EXPECT_EQ(shorter.GetMissionActivity(kJournal, 27), kActivityOff);
  STeacherOptionsDob plain;
  shorter.Merge(plain);
  EXPECT_EQ(shorter.missions.GetCount(), 27);
}

TEST_F(Options, DoneListsGrowAndIgnoreWhatIsNoMission) {
  STeacherOptionsGameDob options;
  for (const int mission : {0, -1, 26, 40000}) {
    EXPECT_FALSE(options.GetActivityDone(kLesson, mission)) << mission;
  }
  options.SetActivityDone(kMissionCompleted, 1, true);
  options.SetActivityDone(kLesson, 0, true);
  options.SetActivityDone(kLesson, 5, false);
  options.ClearActivitiesDoneFrom(26);
  EXPECT_FALSE(options.IsDirty());

  options.SetActivityDone(kLesson, 30, true);
  options.SetActivityDone(kJournal, 25, true);
  EXPECT_EQ(options.lessonDone.value.GetCount(), 30);
  EXPECT_FALSE(options.GetActivityDone(kLesson, 29));
  options.SetDirty(false);
  options.ClearActivitiesDoneFrom(24);
  EXPECT_FALSE(options.GetActivityDone(kJournal, 25));
  EXPECT_TRUE(options.notebookDone.changed);
  EXPECT_FALSE(options.rodururuDone.changed);
}

}  // namespace
