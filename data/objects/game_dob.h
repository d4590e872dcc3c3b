#pragma once

#include "data/objects/error_dob.h"
#include "data/objects/lesson_dob.h"
#include "data/objects/options_game_dob.h"
#include "data/objects/record.h"
#include "framework/foundation/file_spec.h"
#include "framework/foundation/file_type.h"

enum class SGameFileState {
  kGood,
  kNotOpened,  // missing, or held by somebody: try again later
  kForeign,    // no game, or one of another version
  kDamaged,
};

// What every saved game begins with: whose it is, how it is called, and the options that travel
// with it. Saving replaces the file in one step.
//
//   'game', version (4 bytes each, most significant first), then the values in their order
class SOrbGameDob : public SRecord<SOrbGameDob> {
 public:
  SOrbGameDob() { Start(); }

  SFileSpec file;  // where the game is stored; not part of it
  SString firstName;
  SString lastName;
  SString longFileName;  // the name that the student gave to the game
  bool publicFile;       // opened by everybody as a copy, and never saved over
  STeacherOptionsGameDob gameOptions;

  // "First Last", or the one name there is.
  SString GetOwnerName() const;

  // When the answer isn't kGood the object is as it was.
  SGameFileState ReadFromFile(const SFileSpec& spec);
  bool WriteToFile(const SFileSpec& spec);

  // Looks at the head of the file alone.
  static SGameFileState CheckGameFile(const SFileSpec& spec);
  static bool IsValidGameFile(const SFileSpec& spec) {
    return CheckGameFile(spec) == SGameFileState::kGood;
  }

  static uint32_t GetFileTypeCode() { return FourCode("game"); }
  uint32_t GetVersion() const override { return kDataVersion; }
};
extern template class SRecord<SOrbGameDob>;

// A student's game: the state that the lessons and the mission board go on from.
class SGameDob : public SRecord<SGameDob, SOrbGameDob> {
 public:
  SGameDob() { Start(); }

  SDErrorDob errorDob;            // of the current lesson
  SArray<int16_t> studGraphData;  // a value for each mission, -1 for none
  SLessonDob lessonDob;
  int16_t handSkinTone;     // -1 as long as none is chosen
  bool displayFinalPayoff;  // it still has to be played

  // After a lesson's result has been recorded.
  void ResetLessonProgress(int16_t currentMission = 1);

  // Whether the file holds a game for everybody.
  static bool IsSharedGameFile(const SFileSpec& spec);
};
extern template class SRecord<SGameDob, SOrbGameDob>;
