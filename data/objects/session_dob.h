#pragma once

#include "data/objects/record.h"

// One typing test: what it asks for, what was typed, and how it went.
class SSessionDob : public SRecord<SSessionDob> {
 public:
  SSessionDob() { Start(); }

  int16_t lesson;    // mission
  int16_t testType;  // what is seen: 0 a blind line, 1 a line with what is typed, 2 the whole text
  int16_t theme;
  int16_t textSize;
  int16_t vocabLevel;
  int16_t accuracy;  // percent
  int16_t wpm;
  int16_t timeToTakeInSec;
  SArray<SString> stringsToType;
  SArray<SString> typedStrings;
  bool oneSpaceOnly;  // between words
  int16_t accGoal;
  int16_t wpmGoal;
  int16_t numWordsGoal;
  int16_t numberOfWordsTyped;

  // For the printed result; Reset keeps them.
  SString className;
  SString studentName;
  SString date;

  bool teacherVersion;
  int16_t errors;
  int16_t errorsRemaining;
  bool endedByClock;  // then nothing behind the last typed character was asked for

  void SetAccuracy(int16_t keystrokes, int16_t correct);
  void SetWPM(int16_t keystrokes);  // over timeToTakeInSec
  void ClearScores();
};
extern template class SRecord<SSessionDob>;
