// The start and the end of the program, and what its screens share. The menus are in
// tpw_app_menus.cpp.
#include "app/shell/tpw_app.h"

#include "app/shell/caps_lock_dialog.h"
#include "app/shell/course.h"
#include "app/shell/database_boxes.h"
#include "app/shell/product_texts.h"
#include "app/shell/screen_names.h"
#include "app/shell/sentence_spaces.h"
#include "app/shell/sound_channels.h"
#include "app/shell/texts.h"
#include "app/shell/tpw_screen.h"
#include "data/objects/typing_scores.h"
#include "framework/controls/boxes/message_boxes.h"
#include "framework/controls/on_screen/sob_buttons.h"
#include "framework/media/pools/media_host.h"
#include "framework/media/screens/screen_dialog.h"

namespace {

std::unique_ptr<SSound> MakeSound(const char* file, uint8_t channel) {
  return std::make_unique<SSound>(MediaPath("XWV", file, ".xwv"), SSound::kFile, 0, nullptr,
                                  channel);
}

double Seconds(uint32_t milliseconds) { return milliseconds * 0.001; }

}  // namespace

STPWApp& STPWApp::Get() { return static_cast<STPWApp&>(SOrbApp::Get()); }

STPWApp::STPWApp(SScreenCatalog screens) : screens_(screens) {}
STPWApp::~STPWApp() = default;

// --- The start

SProgramTexts STPWApp::GetProgramTexts() const {
  return {text::kProgramName, text::kVersion, text::kPreferenceFile};
}

void STPWApp::InitSettings() {
  SetWindowMode(true, kMenuBar);
  settings_.texts = kProductTexts;
  settings_.store = SStoreSettings::ForEdition(3);
  settings_.journalFiles = true;
  settings_.menuNew = settings_.menuOpen = settings_.menuDeleteRename = false;
  settings_.menuSave = settings_.menuSaveAs = false;
  settings_.menuPageSetup = settings_.menuPrint = false;
  settings_.menuChangeLevel = settings_.menuTopTen = false;
  settings_.pictureLook = true;
  settings_.firstNameWidth = settings_.lastNameWidth = settings_.classNameWidth = 120;
  settings_.studentPasswords = true;
  settings_.openingHint = false;
}

std::span<const SFontRecord> STPWApp::GetFontRecords() { return GetProductFonts(); }

// The database is made for the data folder, and the folder for the database is known from here on.
bool STPWApp::InitFolders() {
  if (!SOrbApp::InitFolders()) return false;
  databaseBoxes_ = std::make_unique<SDatabaseBoxes>();
  database_ = std::make_unique<SProgressDatabase>(GetStore(), *databaseBoxes_);
  reports_ =
      std::make_unique<ProgressReports>(*database_, SFileSpec(MediaPath("DAT", "TPWVars", ".ini")));
  return true;
}

void STPWApp::RegisterScreens() { screens_.RegisterPools(); }

std::unique_ptr<SScreen> STPWApp::CreateScreen(SScreenContainer& host, const SString& name) {
  return screens_.MakeScreen(host, name);
}

bool STPWApp::Init() {
  if (!SOrbApp::Init()) return false;
  look_.emplace(*this);
  UpdateClickSound();
  return true;
}

// A large database that wasn't closed, as after a power cut, takes its time.
void STPWApp::OnRun() {
  SOrbApp::OnRun();
  CopySupportLibrary();
  if (!database_->OpenDatabase()) StopAsFailed();
}

// Other programs read the students' results through it. Whoever may write in the data folder could
// put another one there, so it is compared. Without the file this program works as well.
void STPWApp::CopySupportLibrary() {
  constexpr char kFile[] = "TPW_DLL.dll";
  const SFileSpec folder = GetStore().GetTeachersFolder();
  SFileSpec copy = folder, own(*GetFolder("DLL"));
  if (!copy.SetChild(kFile) || !own.SetToParent() || !own.SetChild("util") ||
      !own.SetChild(kFile) || !own.Exists() ||
      host::LoadFile(copy.GetPath()) == host::LoadFile(own.GetPath())) {
    return;
  }
  copy.Delete();
  own.CopyTo(folder);
}

void STPWApp::ReleaseAll() {
  SSobCtrlButton::SetDefaultSound(SSobCtrlButton::kPressSound, nullptr);
  session_.reset();
  theme_.reset();
  click_.reset();
  look_.reset();
  SOrbApp::ReleaseAll();
  reports_.reset();
  database_.reset();
}

// --- The course

int16_t STPWApp::GetLastMission() { return ::GetLastMission(GetOptions()); }

SString GetMissionKeys(int mission) {
  return SString(TextAt(text::kMissionKeys, mission - 1)).Mid(2);
}

SString GetMissionLabel(int mission) {
  return SString(std::to_string(mission)) + ": " + GetMissionKeys(mission);
}

SString GetMissionTitle(int mission) {
  return SString(text::kMissionNumberPrefix) + std::to_string(mission).c_str() +
         SString(TextAt(text::kMissionKeys, mission - 1));
}

SLessonScores STPWApp::ComputeLessonScores() {
  const SLessonDob& lesson = GetGame().lessonDob;
  SLessonScores scores;
  scores.lastAccuracy = ComputeAccuracy(lesson.bestTotalKeystrokes, lesson.bestCorrectKeystrokes);
  scores.allAccuracy = ComputeAccuracy(lesson.aveTotalKeystrokes, lesson.aveCorrectKeystrokes);
  if (IsSpeedGoalActive()) {
    scores.lastWpm = ComputeWPM(lesson.bestTotalKeystrokes, Seconds(lesson.bestTotalTime));
    scores.allWpm = ComputeWPM(lesson.aveTotalKeystrokes, Seconds(lesson.aveTotalTime));
  }
  return scores;
}

bool STPWApp::RecordActivityResult(const SActivityResult& result) {
  // The result is on the disk before the progress says that the activity is done.
  const bool recorded = playAndPractice_ || (Record(result) && database_->FlushToDisk());
  if (result.activity == kLesson) GetGame().ResetLessonProgress(result.mission);
  return SaveProgress() && recorded;
}

bool STPWApp::RecordMissionCompleted() {
  const int16_t mission = GetMission();
  if (mission == GetLastMission() || IsAtEndOfPrimary()) return true;
  return RecordActivityResult({.activity = kMissionCompleted, .mission = mission});
}

bool STPWApp::RecordCourseCompleted() {
  return playAndPractice_ || !MarkCourseCompleted() ||
         RecordActivityResult({.activity = kMissionCompleted, .mission = GetMission()});
}

bool STPWApp::Record(const SActivityResult& result) {
  const SLoginBlock& login = GetLogin();
  const SDErrorDob* errors = result.activity == kLesson ? &GetGame().errorDob : nullptr;
  const bool recorded =
      ResultRecorder(*database_)
          .RecordActivityResult(login.classLogin, login.studentLogin, result, errors);
  if (result.activity != kMissionCompleted && MarkCourseCompleted()) {
    Record({.activity = kMissionCompleted, .mission = GetMission()});
  }
  return recorded;
}

// With the last activity of the last mission the whole course is done. True when that is still to
// be recorded.
bool STPWApp::MarkCourseCompleted() {
  STeacherOptionsGameDob& progress = GetProgress();
  if (progress.allMissionsCompleted || GetMission() != GetLastMission() || !IsMissionComplete()) {
    return false;
  }
  progress.Set(progress.allMissionsCompleted, true);
  return true;
}

// Whether he completed the Primary course, was raised to the longer one, and is still in the
// mission that ended the first. Until he leaves that, the mark of a completed course stays: it says
// that the mission is recorded already.
bool STPWApp::IsAtEndOfPrimary() {
  return GetProgress().allMissionsCompleted && GetMission() == kLastPrimaryMission &&
         IsMissionComplete();
}

void STPWApp::CheckCourseReopened() {
  STeacherOptionsGameDob& progress = GetProgress();
  if (!progress.allMissionsCompleted || ::IsMissionComplete(GetOptions(), GetLastMission())) return;
  if (IsAtEndOfPrimary()) return;
  progress.Set(progress.allMissionsCompleted, false);
  GetGame().Set(GetGame().displayFinalPayoff, true);
}

bool STPWApp::IsMissionComplete() {
  return playAndPractice_ || ::IsMissionComplete(GetOptions(), GetMission());
}

void STPWApp::ApplySpacesAfterPeriod(SString& text) {
  SetSentenceSpaces(text, GetOptions().spacesAfterPeriod);
}

// --- Modes

// The options are those for everybody. What is changed in them here is never stored, because nobody
// is logged on.
void STPWApp::EnterPlayAndPractice() {
  playAndPractice_ = true;
  ReloadOptionsInForce();
  GetProgress().Set(GetProgress().currentMissionNumber, 1);
  GetGame().Reset();
}

SSessionDob& STPWApp::GetSession() {
  if (!session_) session_ = std::make_unique<SSessionDob>();
  return *session_;
}

// --- Sounds

SSound& STPWApp::GetThemeSound() {
  // As the sound of a page it plays on the last channel, whichever it names.
  if (!theme_) theme_ = MakeSound("TPWTheme", kNarrationChannel);
  return *theme_;
}

void STPWApp::PlayTheme(SSobScreen& screen) {
  if (GetOptions().backgroundMusic && !IsThemeSoundPlaying()) {
    screen.SetScreenSound(&GetThemeSound(), true);
  }
}

void STPWApp::UpdateClickSound() {
  if (GetOptions().soundEffects && !click_) {
    click_ = MakeSound("btndown", SSound::kAnyChannel);
  } else if (!GetOptions().soundEffects) {
    click_.reset();
  }
  SSobCtrlButton::SetDefaultSound(SSobCtrlButton::kPressSound, click_.get());
}

// --- Boxes

void STPWApp::ShowAbout() { SScreenDialog(screen::kCredits).DoModal(); }

bool STPWApp::ConfirmQuit() {
  return MessageBoxByID(text::kAskLeaveProgram,
                        MsgBtnDontLeave + SMsgDefaultBtn(MsgBtnLeaveProgram),
                        kQuestionIcon) == kMsgExit;
}

void STPWApp::ShowCapsLockDialog() {
  if (capsLockDialogOpen_ || !IsCapsLockOn()) return;
  capsLockDialogOpen_ = true;
  RunCapsLockDialog();
  capsLockDialogOpen_ = false;
}

// --- The data folder

bool STPWApp::OnDataFolderChanged() {
  SOrbApp::OnDataFolderChanged();
  CopySupportLibrary();
  database_->CloseDatabase();
  return database_->OpenDatabase();
}
