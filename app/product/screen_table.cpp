#include "app/product/screen_table.h"

#include <type_traits>

#include "app/activities/rodururu_screen.h"
#include "app/activities/warp_dictation_dialogs.h"
#include "app/activities/warp_dictation_screen.h"
#include "app/activities/zidoviduzi_dadeva_screen.h"
#include "app/activities/ziv_adavevi_screen.h"
#include "app/journal/journal_screen.h"
#include "app/lessons/checkpoint_screen.h"
#include "app/lessons/final_challenge_screen.h"
#include "app/lessons/home_row_reminder_screen.h"
#include "app/lessons/lesson_exercises_screen.h"
#include "app/lessons/warmup_screen.h"
#include "app/pages/credits_screen.h"
#include "app/pages/login_screen.h"
#include "app/pages/mission_board.h"
#include "app/pages/play_practice_screen.h"
#include "app/pages/title_screen.h"
#include "app/product/panel_table.h"
#include "app/reports/pages/charts_screen.h"
#include "app/reports/pages/graphs_screen.h"
#include "app/shell/texts.h"
#include "app/teacher/teacher_option_dlg_screen.h"
#include "framework/controls/boxes/help_dialog.h"
#include "framework/controls/on_screen/splash_screen.h"
#include "framework/media/screens/go_to_screen_msg.h"
#include "framework/platform/events/action.h"

namespace {

// Some classes serve several screens and are told which one it is.
template <class Screen>
std::unique_ptr<SScreen> Make(SScreenContainer& host, const SString& name) {
  if constexpr (std::is_constructible_v<Screen, SScreenContainer*, const SString&>) {
    return std::make_unique<Screen>(&host, name);
  } else {
    return std::make_unique<Screen>(&host);
  }
}

std::unique_ptr<SScreen> MakeSplash(SScreenContainer& host, const SString& name) {
  auto splash = std::make_unique<SSplashScreen>(&host, name);
  splash->SetAction(
      std::make_unique<SMsgAction>(std::make_unique<SGoToScreenMsg>(&host, "TITLE", gScreenFade)));
  return splash;
}

std::unique_ptr<SScreen> MakeTeacherDialog(SScreenContainer& host, const SString&) {
  return std::make_unique<STeacherOptionDlgScreen>(&host, MakeTOPanel);
}

// In the order of SScreenId.
const SScreenCatalog::Row kScreens[] = {
    {"SPLASH", "Splash", MakeSplash},
    {"TITLE", "Title", Make<STitleScreen>},
    {"LOGIN", "Login", Make<SLoginScreen>, {1, text::kHelpOnLogin}},
    {"TEACHER_DLG", "", MakeTeacherDialog},
    {"CREDITS", "Credits", Make<STPWCreditScreen>},
    {"HELPDLG", "Help", Make<SHelpHTMLDlgScreen>},
    {"TPWSCRN", "TPWScrn", nullptr},
    {"MAIN", "Main", Make<SMainScreen>, {11, text::kHelpOnMain}},
    {"ZIVADAVEVI", "KFigures", Make<SZivAdaveviScreen>, {9, text::kHelpOnZivAdavevi}},
    {"ZIDOVIDUZI", "WindTyp", Make<SZidoviduziDadevaScreen>, {6, text::kHelpOnZidoviduziDadeva}},
    {"JOURNAL", "Journal", Make<SJournalScreen>, {3, text::kHelpOnNotebook}},
    {"RODURURU", "RoduRuru", Make<SRoduRuruScreen>, {5, text::kHelpOnRodururu}},
    {"CHARTS", "Charts", Make<SChartsScreen>, {4, text::kHelpOnCharts}},
    {"GRAPHS", "Graphs", Make<SGraphsScreen>, {12, text::kHelpOnGraphs}},
    {"DICTWARP", "Dictwarp", Make<SWarpDictationScreen>, {7, text::kHelpOnDareZovez}},
    {"DWDSDLG", "DWDSdlg", Make<SWarpDictationScreenDlg>},
    {"PLAYPRACTICE", "PlayPrac", Make<SPlayPracticeScreen>, {10, text::kHelpOnPlayAndPractice}},
    {"DSRULES", "", Make<SDictationRulesDlg>},
    {"HOME_REMINDER", "HomeRem", Make<SHomeRowReminderScreen>, {2, text::kHelpOnLesson}},
    {"CHECKPOINT", "CheckPt", Make<SCheckpointScreen>, {2, text::kHelpOnLesson}},
    {"WARMUP", "Lesson", Make<SWarmupScreen>, {2, text::kHelpOnLesson}},
    {"LEARN_NEW_KEYS", "Lesson", Make<SWarmupScreen>, {2, text::kHelpOnLesson}},
    {"LESSON_EXERCISES", "Lesson", Make<SLessonExercisesScreen>, {2, text::kHelpOnLesson}},
    {"POWER_BOOSTER", "Lesson", Make<SWarmupScreen>, {2, text::kHelpOnLesson}},
    {"FINAL_CHALLENGE", "FinalCh", Make<SFinalChallengeScreen>, {16, text::kHelpOnFinalChallenge}},
    {"CERTIF", "Certif", nullptr},
    {"HAND0", "Hand0", nullptr},
    {"HAND1", "Hand1", nullptr},
    {"HAND2", "Hand2", nullptr},
};

}  // namespace

SScreenCatalog GetScreenTable() { return SScreenCatalog(kScreens); }
