#include "data/objects/teacher_options_dob.h"

#include "data/objects/record_fields.h"

// The progress stands in a list behind a word that tells whether there is one. Where it is missing,
// it keeps its defaults.
static void TransferField(IDobArchive& archive, const char* key, STeacherOptionsGameDob& part) {
  archive.BeginList(key);
  uint16_t exists = 1;
  archive.Transfer("Exists", exists);
  if (exists) part.Transfer(archive);
  archive.EndList();
}

static auto FieldsOf(const SOrbTeacherOptionsDob*) {
  using Dob = SOrbTeacherOptionsDob;
  return std::tuple{
      SField("SoundOn", &Dob::soundOn, 2),
      SField("StudAddOwnName", &Dob::studAddOwnName, true),
      SField("SeparateLastName", &Dob::separateLastName, false),
      SField("DisplayFirstLastName", &Dob::displayFirstLastName, true),
      SField("AutoGameSaving", &Dob::autoGameSaving, false),
      SField("MaxGameFiles", &Dob::maxGameFiles, 10),
      SField("AutoOpenStudFile", &Dob::autoOpenStudFile, false),
      SField("UseSystemIODialogs", &Dob::useSystemIODialogs, false),
      SField("StudentPrint", &Dob::studentPrint, true),
      SField("CentralFileLocation", &Dob::centralFileLocation, true),
      SField("RecordStudentProgress", &Dob::recordStudentProgress, true),
      SField("TopScoreAllClasses", &Dob::topScoreAllClasses, true),
      SField("TopScoreIndivClass", &Dob::topScoreIndivClass, true),
      SField("TopScoreIndivStudent", &Dob::topScoreIndivStudent, true),
      SField("StudentLevelRemembered", &Dob::studentLevelRemembered, true),
      SField("UseJournal", &Dob::useJournal, true),
      SField("WordLists", &Dob::wordLists, true),
      SField("UseCamera", &Dob::useCamera, true),
      SField("KeyboardShortcut", &Dob::keyboardShortcut, true),
      SField("TabBetweenAll", &Dob::tabBetweenAll, false),
      SField("TOGameDob", &Dob::gameOptions),
      SField("StudentsHavePassword", &Dob::studentsHavePassword, false),
  };
}
template class SRecord<SOrbTeacherOptionsDob>;

static auto FieldsOf(const STeacherOptionsDob*) {
  using Dob = STeacherOptionsDob;
  return std::tuple{
      SField("VocabLevel", &Dob::vocabLevel, SWithin{1, 0, 2}),
      SField("AllowPrinting", &Dob::allowPrinting, true),
      SField("SpacesAfterPeriod", &Dob::spacesAfterPeriod, 1),
      SField("KeyVoiceOver", &Dob::keyVoiceOver, true),
      SField("InstructionalDirections", &Dob::instructionalDirections, true),
      SField("FatherTimeNarration", &Dob::fatherTimeNarration, true),
      SField("BackgroundMusic", &Dob::backgroundMusic, true),
      SField("SoundEffects", &Dob::soundEffects, true),
      SField("RolloverButtons", &Dob::rolloverButtons, false),
      SField("TextSize", &Dob::textSize, 2),
      SField("AllowPowerBooster", &Dob::allowPowerBooster, true),
      SField("NumberErrorsPowerBooster", &Dob::numberErrorsPowerBooster, 12),
      SField("AllowAutoGoalAdj", &Dob::allowAutoGoalAdj, true),
      SField("MinAccuracyGoal", &Dob::minAccuracyGoal, 50),
      SField("MinWPMGoal", &Dob::minWPMGoal, 1),
      SField("Checkpoint", &Dob::checkpoint, 0),
      SField("AllowPostTest", &Dob::allowPostTest, true),
      SField("Teach6Key", &Dob::teach6Key, 1),
      SField("GamebreakInterval", &Dob::gamebreakInterval, 5),
      SField("BackgroundAnimationOn", &Dob::backgroundAnimationOn, true),
      SField("LeftRightGame", &Dob::leftRightGame, 0),
      SField("CurrentKeyProvided", &Dob::currentKeyProvided, true),
      SField("AllowPause_DS", &Dob::allowPauseDS, true),
      SField("AllowRepeatLine", &Dob::allowRepeatLine, true),
      SField("AllowCorrectionDuringTest_DS", &Dob::allowCorrectionDuringTestDS, true),
      SField("AllowCorrectionDuringTest_Warp", &Dob::allowCorrectionDuringTestWarp, true),
      SField("AllowTimeLimit", &Dob::allowTimeLimit, false),
      SField("TimeLimitWarp", &Dob::timeLimitWarp, 2),
      SField("DareZovezView", &Dob::dareZovezView, 1),
      SField("ShowTimer", &Dob::showTimer, true),
      SField("AllowPause_Warp", &Dob::allowPauseWarp, true),
      SField("Missions", &Dob::missions),
      SField("AllowPlayandPracticeMode", &Dob::allowPlayandPracticeMode, true),
  };
}
template class SRecord<STeacherOptionsDob, SOrbTeacherOptionsDob>;

namespace {

constexpr SActivity kRequiredActivities[kMissionCount] = {
    kZivAdavevi,       kZidoviduziDadeva, kZivAdavevi,       kRodururu,         kRadeduvezOrididu,
    kDareZovez,        kRodururu,         kRadeduvezOrididu, kZidoviduziDadeva, kRadeduvezOrididu,
    kRodururu,         kDareZovez,        kRodururu,         kRadeduvezOrididu, kDareZovez,
    kDareZovez,        kZivAdavevi,       kZidoviduziDadeva, kRodururu,         kDareZovez,
    kZidoviduziDadeva, kDareZovez,        kRadeduvezOrididu, kZivAdavevi,       kZivAdavevi,
};
constexpr int kFirstMissionWithRodururu = 4;

}  // namespace

int16_t STeacherOptionsDob::GetMissionActivity(int activity, int mission) const {
  const STOMissionDob::Switch option = STOMissionDob::FindSwitch(activity);
  if (!option || mission < 1) return -1;
  const STOMissionDob* const found = missions.Find(mission);
  return found ? found->*option : int16_t{kActivityOptional};
}

void STeacherOptionsDob::SetMissionActivity(int activity, int mission, int16_t value) {
  const STOMissionDob::Switch option = STOMissionDob::FindSwitch(activity);
  STOMissionDob* const found = option ? missions.FindOrAdd(mission) : nullptr;
  if (found) found->Set(found->*option, value);
}

void STeacherOptionsDob::MarkChangedMissionActivity(int activity, int mission) {
  const STOMissionDob::Switch option = STOMissionDob::FindSwitch(activity);
  STOMissionDob* const found = option ? missions.FindOrAdd(mission) : nullptr;
  if (found) found->MarkChanged(found->*option);
}

void STeacherOptionsDob::SetDefaultMissionTable() {
  for (int mission = 1; mission <= kMissionCount; ++mission) {
    if (mission < kFirstMissionWithRodururu) SetMissionActivity(kRodururu, mission, kActivityOff);
    SetMissionActivity(kRequiredActivities[mission - 1], mission, kActivityRequired);
  }
  Set(autoGameSaving, true);
  Set(separateLastName, true);
}

void STeacherOptionsDob::Reset() {
  SRecord::Reset();
  SetDefaultMissionTable();
}

int16_t GetLastMission(const STeacherOptionsDob& options) {
  return options.vocabLevel == 0 ? kLastPrimaryMission : kMissionCount;
}
