#include "tools/content/texts_lessons.h"

#include "data/objects/activities.h"
#include "data/objects/teacher_options_dob.h"
#include "framework/foundation/file_type.h"
#include "tools/content/texts_rules.h"
#include "tools/content/texts_source.h"

namespace {

// Widths in pixels of where the texts are typed.
constexpr int32_t kUnseenLine = 460;
constexpr int32_t kCopiedLine = 438;
constexpr int32_t kChallengeLine = 470;
constexpr int32_t kTestLine = 560;

constexpr TypingLetters kTestLetters{22, 0};

struct Level {
  const char* source;
  const char* exercises;
  uint32_t challenges;
  int missions;
};
constexpr Level kLevels[] = {
    {"texts/lessons_primary.txt", "DAT/LesnEx_P.bin", FourCode("fc_P"), kLastPrimaryMission},
    {"texts/lessons_intermediate.txt", "DAT/LesnEx_I.bin", FourCode("fc_I"), kMissionCount},
    {"texts/lessons_advanced.txt", "DAT/LesnEx_A.bin", FourCode("fc_A"), kMissionCount},
};

struct Exercise {
  const char* heading;
  uint32_t type;
  int32_t width;
};
constexpr Exercise kExercises[] = {
    {"keys", FourCode("ex01"), kUnseenLine},
    {"words", FourCode("ex02"), kUnseenLine},
    {"copy", FourCode("ex03"), kCopiedLine},
};
constexpr size_t kExerciseLines = 4;  // a Power Booster comes after three at the earliest
constexpr size_t kChallengeLines = 3;

std::vector<std::string> JoinRows(const std::vector<TableRow>& rows) {
  std::vector<std::string> lines;
  for (const TableRow& row : rows) lines.push_back(JoinCells(row));
  return lines;
}

void AddExercise(TextSource& source, const Exercise& exercise, int mission,
                 std::vector<Builder::Resource>& result) {
  std::vector<std::string> lines;
  const std::string heading = std::to_string(mission) + " " + exercise.heading;
  const auto& rows = source.GetPart(heading, kExerciseLines);
  CheckNewKeys(source, rows, mission);
  for (const TableRow& row : rows) {
    CheckTyping(source, row, mission, exercise.width);
    if (row.cells.size() > 2) source.Complain(row.line, "a line can be broken only once");
    lines.push_back(row.cells[0]);
    if (row.cells.size() > 1) lines.push_back("^" + row.cells[1]);  // joined in small letters
  }
  result.push_back(MakeLines(exercise.type, mission, lines));
}

void AddChallenge(TextSource& source, uint32_t type, int mission,
                  std::vector<Builder::Resource>& result) {
  const auto& rows = source.GetPart(std::to_string(mission) + " final", kChallengeLines);
  CheckNewKeys(source, rows, mission);
  for (const TableRow& row : rows) {
    CheckTyping(source, row, mission, kChallengeLine);
    if (row.cells.size() > 1) source.Complain(row.line, "a line can't be broken here");
  }
  result.push_back(MakeLines(type, mission, JoinRows(rows)));
}

// Dare Zovez lets the student choose between two texts that he has met in his lesson.
void AddTests(TextSource& source, const std::string& level, int mission, IniText& tests) {
  const std::string number = std::to_string(mission);
  int theme = 0;
  for (const char* part : {" copy", " final"}) {
    const auto& rows = source.GetPart(number + part, 1);
    for (const TableRow& row : rows) {
      CheckWord(source, row.line, JoinCells(row), mission, kTestLine, kTestLetters);
    }
    tests.AddTest(level + "_" + number + "_" + std::to_string(theme++), JoinRows(rows));
  }
}

}  // namespace

void BuildLessons(Builder& builder) {
  std::vector<Builder::Resource> challenges;
  IniText tests;
  for (size_t i = 0; i < std::size(kLevels); ++i) {
    const Level& level = kLevels[i];
    TextSource source(builder, level.source);
    std::vector<Builder::Resource> exercises;
    for (int mission = 1; mission <= level.missions; ++mission) {
      for (const Exercise& exercise : kExercises) {
        AddExercise(source, exercise, mission, exercises);
      }
      AddChallenge(source, level.challenges, mission, challenges);
      AddTests(source, std::to_string(i), mission, tests);
    }
    builder.WriteContainer(level.exercises, exercises);
  }
  builder.WriteContainer("DAT/FinalCh.bin", challenges);
  builder.Write("DAT/Warp.ini", tests.Get());
}
