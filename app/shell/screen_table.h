// All screens of the program: their names, pools and classes, in one table (screen_table.cpp).
//
// A new screen gets its line there: include its header and write `Make<SMyScreen>`. (A table,
// because the linker would drop a screen that only registers itself.)
#pragma once

#include <memory>

#include "framework/foundation/string.h"

class SScreen;
class SScreenContainer;

// The numbers of the screens, in the order of the table. Some are names of pools only.
enum class SScreenId {
  kNone = -1,
  kSplash = 0,
  kTitle,
  kLogin,
  kTeacherDlg,
  kCredits,
  kHelpDlg,
  kTPWScrn,
  kMain,
  kZivAdavevi,
  kZidoviduziDadeva,
  kJournal,
  kRodururu,
  kCharts,
  kGraphs,
  kDictWarp,
  kDictWarpDlg,
  kPlayPractice,
  kDictationRules,
  kHomeReminder,
  kCheckpoint,
  kWarmup,
  kLearnNewKeys,
  kLessonExercises,
  kPowerBooster,
  kFinalChallenge,
  kCertificate,
  kHand0,
  kHand1,
  kHand2,
  kCount,
};

// Upper and lower case count.
SScreenId NameToScreenId(const SString& name);

// The page of help about a screen, and the text of the menu item that opens it (0: it keeps the one
// that it has).
struct SScreenHelp {
  int page = 1;
  int textId = 0;
};
SScreenHelp GetScreenHelp(SScreenId id);

// Tells the media manager which pool belongs to which name.
void RegisterScreenPools();

// Null for names that aren't screens.
std::unique_ptr<SScreen> MakeScreen(SScreenContainer& host, const SString& name);
