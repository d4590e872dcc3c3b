// The screens of the program as the application knows them: by name and number, not by class. It is
// handed the rows, for their classes stand above it.
#pragma once

#include <memory>
#include <span>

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

// The page of help about a screen, and the text of the menu item that opens it (none: it keeps the
// one that it has).
struct SScreenHelp {
  int page = 1;
  STextId textId;
};

class SScreenCatalog {
 public:
  using Maker = std::unique_ptr<SScreen> (*)(SScreenContainer& host, const SString& name);
  struct Row {
    const char* name;
    const char* pool;  // the file of its pictures and sounds
    Maker make;        // null: only a pool
    SScreenHelp help;
  };
  // In the order of SScreenId. They outlive the catalog.
  using Rows = std::span<const Row, static_cast<size_t>(SScreenId::kCount)>;

  explicit SScreenCatalog(Rows rows) : rows_(rows) {}

  // Tells the media manager which pool belongs to which name.
  void RegisterPools() const;
  // Null for names that aren't screens.
  std::unique_ptr<SScreen> MakeScreen(SScreenContainer& host, const SString& name) const;

  // Upper and lower case count.
  SScreenId NameToScreenId(const SString& name) const;
  SScreenHelp GetHelp(SScreenId id) const;

 private:
  const Row* Find(const SString& name) const;

  Rows rows_;
};
