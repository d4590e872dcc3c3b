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
#include "app/pages/main_screen.h"
#include "app/pages/play_practice_screen.h"
#include "app/pages/title_screen.h"
#include "app/product/panel_table.h"
#include "app/reports/pages/charts_screen.h"
#include "app/reports/pages/graphs_screen.h"
#include "app/shell/screen_names.h"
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
  splash->SetAction(std::make_unique<SMsgAction>(
      std::make_unique<SGoToScreenMsg>(&host, screen::kTitle, gScreenFade)));
  return splash;
}

std::unique_ptr<SScreen> MakeTeacherDialog(SScreenContainer& host, const SString&) {
  return std::make_unique<STeacherOptionDlgScreen>(&host, MakeTOPanel);
}

// In the order of SScreenId.
const SScreenCatalog::Row kScreens[] = {
    {screen::kSplash, "Splash", MakeSplash},
    {screen::kTitle, "Title", Make<STitleScreen>},
    {screen::kLogin, "Login", Make<SLoginScreen>, {1, text::kHelpOnLogin}},
    {screen::kTeacherDlg, "", MakeTeacherDialog},
    {screen::kCredits, "Credits", Make<STPWCreditScreen>},
    {screen::kHelpDlg, "Help", Make<SHelpHTMLDlgScreen>},
    {"TPWSCRN", "TPWScrn", nullptr},
    {screen::kMain, "Main", Make<SMainScreen>, {11, text::kHelpOnMain}},
    {screen::kZivAdavevi, "KFigures", Make<SZivAdaveviScreen>, {9, text::kHelpOnZivAdavevi}},
    {screen::kZidoviduzi, "WindTyp", Make<SZidoviduziDadevaScreen>, {6, text::kHelpOnZidoviduzi}},
    {screen::kJournal, "Journal", Make<SJournalScreen>, {3, text::kHelpOnNotebook}},
    {screen::kRodururu, "RoduRuru", Make<SRoduRuruScreen>, {5, text::kHelpOnRodururu}},
    {screen::kCharts, "Charts", Make<SChartsScreen>, {4, text::kHelpOnCharts}},
    {screen::kGraphs, "Graphs", Make<SGraphsScreen>, {12, text::kHelpOnGraphs}},
    {screen::kDictWarp, "Dictwarp", Make<SWarpDictationScreen>, {7, text::kHelpOnDareZovez}},
    {screen::kDictWarpDlg, "DWDSdlg", Make<SWarpDictationScreenDlg>},
    {screen::kPlayPractice, "PlayPrac", Make<SPlayPracticeScreen>, {10, text::kHelpOnPlayPractice}},
    {screen::kDictationRules, "", Make<SDictationRulesDlg>},
    {screen::kHomeReminder, "HomeRem", Make<SHomeRowReminderScreen>, {2, text::kHelpOnLesson}},
    {screen::kCheckpoint, "CheckPt", Make<SCheckpointScreen>, {2, text::kHelpOnLesson}},
    {screen::kWarmup, "Lesson", Make<SWarmupScreen>, {2, text::kHelpOnLesson}},
    {screen::kLearnNewKeys, "Lesson", Make<SWarmupScreen>, {2, text::kHelpOnLesson}},
    {screen::kLessonExercises, "Lesson", Make<SLessonExercisesScreen>, {2, text::kHelpOnLesson}},
    {screen::kPowerBooster, "Lesson", Make<SWarmupScreen>, {2, text::kHelpOnLesson}},
    {screen::kFinalChallenge, "FinalCh", Make<SFinalChallengeScreen>, {16, text::kHelpOnChallenge}},
    {"CERTIF", "Certif", nullptr},
    {"HAND0", "Hand0", nullptr},
    {"HAND1", "Hand1", nullptr},
    {"HAND2", "Hand2", nullptr},
};

}  // namespace

SScreenCatalog GetScreenTable() { return SScreenCatalog(kScreens); }
