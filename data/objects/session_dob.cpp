#include "data/objects/session_dob.h"

#include "data/objects/record_fields.h"
#include "data/objects/typing_scores.h"

static auto FieldsOf(const SSessionDob*) {
  using Dob = SSessionDob;
  const SRepeated none{0, ""};
  return std::tuple{
      SField("Lesson", &Dob::lesson, 0),
      SField("TestType", &Dob::testType, -1),
      SField("Theme", &Dob::theme, -1),
      SField("TextSize", &Dob::textSize, -1),
      SField("VocabLevel", &Dob::vocabLevel, 1),
      SField("Accuracy", &Dob::accuracy, 0),
      SField("WPM", &Dob::wpm, 0),
      SField("TimeToTakeInSec", &Dob::timeToTakeInSec, 0),
      SField("StringsToType", &Dob::stringsToType, none),
      SField("TypedStrings", &Dob::typedStrings, none),
      SField("OneSpaceOnly", &Dob::oneSpaceOnly, false),
      SField("AccGoal", &Dob::accGoal, 80),
      SField("WPMGoal", &Dob::wpmGoal, 10),
      SField("NumWordsGoal", &Dob::numWordsGoal, 0),
      SField("NumberOfWordsTyped", &Dob::numberOfWordsTyped, 0),
      SField("ClassName", &Dob::className),
      SField("StudentName", &Dob::studentName),
      SField("Date", &Dob::date),
      SField("TeacherVersion", &Dob::teacherVersion, false),
      SField("Errors", &Dob::errors, 0),
      SField("ErrorsRemaining", &Dob::errorsRemaining, 0),
      SField("EndedByClock", &Dob::endedByClock, false),
  };
}
template class SRecord<SSessionDob>;

void SSessionDob::SetAccuracy(int16_t keystrokes, int16_t correct) {
  Set(accuracy, static_cast<int16_t>(ComputeAccuracy(keystrokes, correct)));
}

void SSessionDob::SetWPM(int16_t keystrokes) {
  Set(wpm, static_cast<int16_t>(ComputeWPM(keystrokes, timeToTakeInSec)));
}

void SSessionDob::ClearScores() {
  Set(accuracy, 0);
  Set(wpm, 0);
}
