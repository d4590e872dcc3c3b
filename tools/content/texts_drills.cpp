#include "tools/content/texts_drills.h"

#include <algorithm>

#include "data/objects/activities.h"
#include "data/objects/keyboard_keys.h"
#include "tools/content/texts_rules.h"
#include "tools/content/texts_source.h"

namespace {

// Widths in pixels of where the texts are typed.
constexpr int32_t kBoosterLine = 500;
constexpr int32_t kCheckpointWord = 80;

constexpr char kHomeKeys[] = "asdfjkl;";  // fingers lie on them from the first mission on

// Whether every reach begins at the home key of its finger and ends there, as students are told.
bool ComesBack(std::string_view keys) {
  for (size_t i = 1; i + 1 < keys.size(); ++i) {
    const bool isReach = LessonOfKey(keys[i]) >= 0 && !IsHomeKey(keys[i]);
    if (!isReach) continue;
    const char home = kFingers[kKeys[CharToKeyIndex(keys[i])].finger].homeKey;
    if (keys[i - 1] != home || keys[i + 1] != home) return false;
  }
  return true;
}

// The first pass through a mission begins with the keys that are known already.
void BuildWarmUps(Builder& builder, TextSource& source) {
  IniText ini;
  for (const char* level : {"Prim", "Int", "Adv"}) {
    ini.AddSection(std::string("StringsForLesson_") + level);
    for (size_t mission = 1; mission <= kMissionCount; ++mission) {
      ini.Add(mission, "Mission" + std::to_string(mission));
    }
  }
  ini.AddSection("Warmup_Strings");
  int mission = 0;
  for (const TableRow& row : source.GetMissions("warm-up", 1, 1)) {
    const std::string& keys = row.cells[0];
    CheckWord(source, row.line, keys, std::max(mission, 1), INT32_MAX);
    ini.Add("Mission" + std::to_string(++mission), keys);
  }
  builder.Write("DAT/Warmup.ini", ini.Get());
}

void AddNewKeys(TextSource& source, IniText& ini) {
  ini.AddSection("LearnNewKeys_Strings");
  int mission = 0;
  for (const TableRow& row : source.GetMissions("new keys", 1, 1)) {
    const std::string& keys = row.cells[0];
    std::string unknown = FindUnknownKeys(keys, ++mission);
    std::erase_if(unknown, [](char c) { return std::string_view(kHomeKeys).find(c) < 8; });
    if (keys.empty() || !unknown.empty()) {
      source.Complain(row.line, "these keys belong to later missions: " + unknown);
    }
    if (!ComesBack(keys)) {
      source.Complain(row.line, "a reach begins and ends at the home key of its finger");
    }
    ini.Add(mission, keys);
  }
}

// For a letter that a student often misses. From mission 5 on, whatever the letter.
void AddPowerBoosters(TextSource& source, IniText& ini) {
  constexpr int kFirstMission = 5;
  constexpr int kLetterMissions = 14;
  for (int mission = 1; mission <= kLetterMissions; ++mission) {
    const std::string number = std::to_string(mission);
    ini.AddSection("PowerBooster_" + number);
    size_t count = 0;
    for (const TableRow& row : source.GetPart("power booster " + number, 2)) {
      const std::string line = JoinCells(row);
      CheckWord(source, row.line, line, std::max(mission, kFirstMission), kBoosterLine,
                kLargeLetters);
      ini.Add(++count, line);
    }
  }
}

// Nine words to type before the new keys come.
void BuildCheckpoints(Builder& builder, TextSource& source) {
  constexpr size_t kWords = 9;
  IniText ini;
  int mission = 1;
  for (const TableRow& row : source.GetMissions("checkpoint", 2, kWords)) {
    ini.AddSection("CHECKPOINT_" + std::to_string(mission + 1));
    for (size_t i = 0; i < kWords; ++i) {
      CheckWord(source, row.line, row.cells[i], mission, kCheckpointWord);
      ini.Add(i, row.cells[i]);
    }
    ++mission;
  }
  builder.Write("DAT/CheckPt.ini", ini.Get());
}

}  // namespace

void BuildDrills(Builder& builder) {
  TextSource source(builder, "texts/drills.txt");
  BuildWarmUps(builder, source);
  IniText newKeys;
  AddNewKeys(source, newKeys);
  AddPowerBoosters(source, newKeys);
  builder.Write("DAT/LearnNew.ini", newKeys.Get());
  BuildCheckpoints(builder, source);
}
