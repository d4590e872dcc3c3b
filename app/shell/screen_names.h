// The names of the screens, by which they are opened and their pools are found.
#pragma once

namespace screen {

inline constexpr char kSplash[] = "SPLASH";
inline constexpr char kTitle[] = "TITLE";
inline constexpr char kLogin[] = "LOGIN";
inline constexpr char kTeacherDlg[] = "TEACHER_DLG";
inline constexpr char kCredits[] = "CREDITS";
inline constexpr char kHelpDlg[] = "HELPDLG";
inline constexpr char kMain[] = "MAIN";
inline constexpr char kZivAdavevi[] = "ZIVADAVEVI";
inline constexpr char kZidoviduzi[] = "ZIDOVIDUZI";
inline constexpr char kJournal[] = "JOURNAL";
inline constexpr char kRodururu[] = "RODURURU";
inline constexpr char kCharts[] = "CHARTS";
inline constexpr char kGraphs[] = "GRAPHS";
inline constexpr char kDictWarp[] = "DICTWARP";
inline constexpr char kDictWarpDlg[] = "DWDSDLG";
inline constexpr char kPlayPractice[] = "PLAYPRACTICE";
inline constexpr char kDictationRules[] = "DSRULES";
inline constexpr char kHomeReminder[] = "HOME_REMINDER";
inline constexpr char kCheckpoint[] = "CHECKPOINT";
inline constexpr char kWarmup[] = "WARMUP";
inline constexpr char kLearnNewKeys[] = "LEARN_NEW_KEYS";
inline constexpr char kLessonExercises[] = "LESSON_EXERCISES";
inline constexpr char kPowerBooster[] = "POWER_BOOSTER";
inline constexpr char kFinalChallenge[] = "FINAL_CHALLENGE";

}  // namespace screen
