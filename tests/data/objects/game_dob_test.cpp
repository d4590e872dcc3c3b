#include "data/objects/game_dob.h"

#include <gtest/gtest.h>

#include "framework/foundation/file.h"
#include "host/base/text.h"
#include "tests/framework/foundation/scratch_folder.h"

namespace {

using namespace std::string_literals;

class GameDob : public ScratchFolder {};

// The parts of a stored file.
std::string Number(int width, int64_t value) {
  std::string bytes;
  while (width-- > 0) bytes += static_cast<char>(value >> (8 * width));
  return bytes;
}
std::string Repeat(int count, const std::string& part) {
  std::string bytes;
  while (count-- > 0) bytes += part;
  return bytes;
}
std::string List(int count, const std::string& element) {
  return Number(2, count) + Repeat(count, element);
}

const std::string kNoStamp(8, '\0');

std::string NewGameOfAnnLee() {
  std::string bytes = "game\0\1\0\0Ann\0Lee\0\0\0"s;
  for (const int option : {1, 80, 10}) bytes += Number(2, option) + kNoStamp;
  bytes += Repeat(7, List(25, "\0"s) + kNoStamp) + Number(1, 0);
  bytes += Repeat(2, List(48, Number(4, 0)));   // errors by key
  bytes += List(25, Number(2, -1));             // graph
  bytes += Number(2, 0) + Number(2, -1) + "\1"  // place in the lesson
           + Repeat(2, Number(4, 0) + Number(2, 0) + Number(2, 0)) + Repeat(4, Number(2, 0)) +
           List(48, Number(4, 0)) + Number(2, 1) + "\0"s;
  return bytes + Number(2, -1) + "\1";
}

TEST_F(GameDob, FilesHaveExactlyTheseBytes) {
  SGameDob game;
  game.firstName = "Ann";
  game.lastName = "Lee";
  EXPECT_EQ(game.GetOwnerName(), "Ann Lee");
  EXPECT_TRUE(game.WriteToFile(Spec("a.tpw")));
  EXPECT_EQ(Get("a.tpw").size(), 963u);
  EXPECT_EQ(Get("a.tpw"), NewGameOfAnnLee());
}

TEST_F(GameDob, ComesBackWithItsOddCounts) {
  SGameDob game;
  game.longFileName = "Monday";
  game.publicFile = true;
  game.handSkinTone = 2;
  game.studGraphData.SetSize(3);
  game.errorDob.keyTypedWrong.SetAtGrow(60, 7);
  game.lessonDob.Set(game.lessonDob.bestTotalTime, 4'000'000'000u);
  game.gameOptions.SetActivityDone(kLesson, 2, true);
  EXPECT_TRUE(game.IsDirty());
  EXPECT_TRUE(game.WriteToFile(Spec("a.tpw")));
  EXPECT_TRUE(SGameDob::IsSharedGameFile(Spec("a.tpw")));

  SGameDob loaded;
  loaded.file = Spec("kept.tpw");
  EXPECT_EQ(loaded.ReadFromFile(Spec("a.tpw")), SGameFileState::kGood);
  EXPECT_FALSE(loaded.IsDirty());
  EXPECT_EQ(loaded.file, Spec("kept.tpw"));
  EXPECT_FALSE(loaded == game) << "the place of a game counts";
  loaded.file = game.file;
  EXPECT_TRUE(loaded == game);
  EXPECT_EQ(loaded.studGraphData.GetCount(), 3);

  loaded.Reset();
  EXPECT_EQ(loaded.studGraphData.GetCount(), 25);
  EXPECT_EQ(loaded.errorDob.keyTypedWrong.GetCount(), 48);
  EXPECT_EQ(loaded.longFileName, "Monday") << "a new start keeps the owner and the name";
  EXPECT_TRUE(loaded.IsDirty());
}

TEST_F(GameDob, RefusesWhatIsNoGameAndKeepsTheOldOne) {
  SGameDob game;
  game.firstName = "Bo";
  game.gameOptions.SetSpeedGoal(33);
  SGameDob same;
  same.CopyFrom(game);
  const std::string good = NewGameOfAnnLee();
  for (size_t length = 0; length < good.size(); length += 1 + length / 40) {
    EXPECT_EQ(game.ReadFromFile(Put("cut.tpw", good.substr(0, length))),
              length < 8 ? SGameFileState::kForeign : SGameFileState::kDamaged)
        << length;
    ASSERT_TRUE(game == same);
    ASSERT_EQ(game.GetChangeStamp(), SDateTime::Max);
  }
  std::string newer = good;
  newer[5] = 2;
  EXPECT_EQ(game.ReadFromFile(Put("newer.tpw", newer)), SGameFileState::kForeign);
  EXPECT_FALSE(SGameDob::IsValidGameFile(Spec("newer.tpw")));
  EXPECT_EQ(game.ReadFromFile(Spec("missing.tpw")), SGameFileState::kNotOpened);

  const SFileSpec held = Put("held.tpw", good);
  SFile holder;
  holder.Open(SOpenMode::kWrite, held);
  EXPECT_EQ(game.ReadFromFile(held), SGameFileState::kNotOpened);
  EXPECT_FALSE(game.WriteToFile(held));
  EXPECT_TRUE(game == same);
}

TEST_F(GameDob, ALessonBegunAnewKeepsTheKeysThatWereTaught) {
  SGameDob game;
  game.lessonDob.learnedNewKeys = true;
  game.lessonDob.currentLessonNumber = 7;
  game.lessonDob.numLinesPassed = 9;
  game.errorDob.keyTypedTotal[CharToKeyIndex(' ')] = 5;
  game.ResetLessonProgress(7);
  EXPECT_TRUE(game.lessonDob.learnedNewKeys);
  EXPECT_EQ(game.lessonDob.currentLessonNumber, 7);
  EXPECT_EQ(game.lessonDob.numLinesPassed, 0);
  EXPECT_EQ(game.errorDob.keyTypedTotal[CharToKeyIndex(' ')], 0);
  game.ResetLessonProgress(8);
  EXPECT_FALSE(game.lessonDob.learnedNewKeys) << "the next one has others";
}

TEST(Keys, AreCalledByTheirCharactersInReports) {
  for (int key = 0; key < kLeftShiftKey; ++key) {
    EXPECT_EQ(SString(kKeys[key].label)[0], host::ToUpper(KeyIndexToChar(key)));
  }
}

TEST(ErrorDob, SumsByFingerAndHand) {
  SDErrorDob errors;
  int32_t all = 0;
  for (int key = 0; key < kKeyCount; ++key) {
    errors.keyTypedTotal[key] = 1 << (key % 20);
    all += 1 << (key % 20);
  }
  errors.keyTypedWrong[CharToKeyIndex('6')] = 3;
  errors.keyTypedWrong[CharToKeyIndex('a')] = 1;
  errors.keyTypedWrong[kLeftShiftKey] = 2;
  EXPECT_EQ(errors.SumWrongByFinger(6), 3) << "the 6 belongs to the right hand";
  EXPECT_EQ(errors.SumWrongByFinger(0), 3);
  EXPECT_EQ(errors.SumWrongByFinger(10), 3);
  EXPECT_EQ(errors.SumTotalByFinger(4), 0) << "the left thumb types nothing";
  EXPECT_EQ(errors.SumTotalByFinger(10) + errors.SumTotalByFinger(11), all);
  int32_t left = 0;
  for (int finger = 0; finger < 5; ++finger) left += errors.SumTotalByFinger(finger);
  EXPECT_EQ(errors.SumTotalByFinger(10), left);
  EXPECT_EQ(errors.SumTotalByFinger(12) + errors.SumTotalByFinger(-1), 0);
  errors.keyTypedWrong.SetSize(1);
  EXPECT_EQ(errors.SumWrongByFinger(0), 1);
}

TEST(ErrorDob, HasACounterForEachKeyWhateverWasStored) {
  SDErrorDob errors;
  errors.keyTypedTotal.SetSize(3);
  errors.keyTypedTotal[1] = -5;
  errors.keyTypedWrong.SetAtGrow(60, 7);
  errors.keyTypedWrong[2] = 0x7FFFFFFF;
  errors.keyTypedWrong[3] = 0x7FFFFFFF;
  errors.Repair();
  EXPECT_EQ(errors.keyTypedTotal.GetCount(), kKeyCount);
  EXPECT_EQ(errors.keyTypedWrong.GetCount(), kKeyCount);
  EXPECT_EQ(errors.SumTotalByFinger(10) + errors.SumTotalByFinger(11), 0);
  EXPECT_GT(errors.SumWrongByFinger(10), 0);
}

}  // namespace
