#pragma once

#include "data/objects/mission_dob.h"
#include "data/objects/options_game_dob.h"
#include "data/objects/record.h"

// What a teacher can set for everybody, for a class or for a student: first what the application
// layer goes by.
class SOrbTeacherOptionsDob : public SRecord<SOrbTeacherOptionsDob> {
 public:
  SOrbTeacherOptionsDob() { Start(); }

  SOption<int16_t> soundOn;  // level; 0 is off
  SOption<bool> studAddOwnName;
  SOption<bool> separateLastName;      // first and last name instead of one name
  SOption<bool> displayFirstLastName;  // "first last" instead of "last, first"
  SOption<bool> autoGameSaving;        // without a question at log-off
  SOption<int16_t> maxGameFiles;       // for each student
  SOption<bool> autoOpenStudFile;      // the latest game at log-on
  SOption<bool> useSystemIODialogs;
  SOption<bool> studentPrint;
  SOption<bool>
      centralFileLocation;  // games in the common folder instead of a disk of the student's
  SOption<bool> recordStudentProgress;
  SOption<bool> topScoreAllClasses;
  SOption<bool> topScoreIndivClass;
  SOption<bool> topScoreIndivStudent;
  SOption<bool> studentLevelRemembered;
  SOption<bool> useJournal;
  SOption<bool> wordLists;
  SOption<bool> useCamera;
  SOption<bool> keyboardShortcut;  // shown while Alt is down
  SOption<bool> tabBetweenAll;     // Tab also stops at buttons
  STeacherOptionsGameDob gameOptions;
  SOption<bool> studentsHavePassword;

  uint32_t GetVersion() const override { return kDataVersion; }
};
extern template class SRecord<SOrbTeacherOptionsDob>;

// The options of this program: those that every program has, and what is particular to learning to
// type.
class STeacherOptionsDob : public SRecord<STeacherOptionsDob, SOrbTeacherOptionsDob> {
 public:
  STeacherOptionsDob() { Start(); }

  SOption<int16_t> vocabLevel;  // 0 primary, 1 intermediate, 2 advanced
  SOption<bool> allowPrinting;
  SOption<int16_t> spacesAfterPeriod;  // 1 or 2
  SOption<bool> keyVoiceOver;          // the name of a typed key is spoken
  SOption<bool> instructionalDirections;
  SOption<bool> fatherTimeNarration;
  SOption<bool> backgroundMusic;
  SOption<bool> soundEffects;
  SOption<bool> rolloverButtons;
  SOption<int16_t> textSize;  // 0 small, 1 large, 2 large up to mission 8

  // Lessons
  SOption<bool> allowPowerBooster;  // after so many errors on one key
  SOption<int16_t> numberErrorsPowerBooster;
  SOption<bool> allowAutoGoalAdj;  // not below these goals
  SOption<int16_t> minAccuracyGoal;
  SOption<int16_t> minWPMGoal;
  SOption<int16_t> checkpoint;  // a mistake: 0 leads back to the start, 1 waits for the right key
  SOption<bool> allowPostTest;
  SOption<int16_t> teach6Key;          // with the left (0) or the right hand (1)
  SOption<int16_t> gamebreakInterval;  // minutes

  // Ziv Adavevi, Zidoviduzi Dadeva, Rodururu
  SOption<bool> backgroundAnimationOn;
  SOption<int16_t> leftRightGame;  // as checkpoint
  SOption<bool> currentKeyProvided;

  // Radeduvez Orididu
  SOption<bool> allowPauseDS;
  SOption<bool> allowRepeatLine;
  SOption<bool> allowCorrectionDuringTestDS;

  // Dare Zovez
  SOption<bool> allowCorrectionDuringTestWarp;
  SOption<bool> allowTimeLimit;
  SOption<int16_t> timeLimitWarp;  // minutes
  SOption<int16_t> dareZovezView;  // 0 one line, 1 with the typed one, 2 the whole paragraph
  SOption<bool> showTimer;
  SOption<bool> allowPauseWarp;

  SMissionTable missions;
  SOption<bool> allowPlayandPracticeMode;

  // The SMissionSwitch of an SActivity in a mission; -1 for what has none.
  int16_t GetMissionActivity(int activity, int mission) const;
  void SetMissionActivity(int activity, int mission, int16_t value);
  void MarkChangedMissionActivity(int activity, int mission);

  // Writes the switches that the course is made for, and two settings that go with it.
  void SetDefaultMissionTable();

  void Reset() override;
};
extern template class SRecord<STeacherOptionsDob, SOrbTeacherOptionsDob>;

// The course ends with that one.
int16_t GetLastMission(const STeacherOptionsDob& options);
inline constexpr int16_t kLastPrimaryMission = 21;
