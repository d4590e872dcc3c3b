// The start and the end of the program, and what its screens share. The menus are in
// tpw_app_menus.cpp.
#include "app/shell/tpw_app.h"

#include "app/shell/caps_lock_dialog.h"
#include "app/shell/database_boxes.h"
#include "app/shell/screen_table.h"
#include "app/shell/sentence_spaces.h"
#include "app/shell/tpw_screen.h"
#include "data/database/roster_rows.h"
#include "data/objects/typing_scores.h"
#include "framework/controls/draw_frame.h"
#include "framework/controls/message_box_screens.h"
#include "framework/controls/std_controls.h"
#include "framework/media/media_host.h"
#include "framework/media/screen_dialog.h"
#include "framework/platform/palette.h"

namespace {

SFontRecord gFonts[] = {
    {0, kProductFace, "arialorb", ""}, {-1, kProductFace, "arialbor", ""},  // bold
};

std::unique_ptr<SSound> MakeSound(const char* file, uint8_t channel) {
  return std::make_unique<SSound>(MediaPath("XWV", file, ".xwv"), SSound::kFile, 0, nullptr,
                                  channel);
}

double Seconds(uint32_t milliseconds) { return milliseconds * 0.001; }

}  // namespace

STPWApp& STPWApp::Get() { return static_cast<STPWApp&>(SOrbApp::Get()); }

STPWApp::STPWApp() = default;
STPWApp::~STPWApp() = default;

// --- The start

void STPWApp::InitSettings() {
  SetWindowMode(true, kMenuBar);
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

std::span<const SFontRecord> STPWApp::GetFontRecords() {
  for (SFontRecord& font : gFonts) font.filePath = MediaPath("FONT", font.fileName, ".ttf");
  return gFonts;
}

// The database is made for the data folder, and the folder for the database is known from here on.
bool STPWApp::InitFolders() {
  if (!SOrbApp::InitFolders()) return false;
  databaseBoxes_ = std::make_unique<SDatabaseBoxes>();
  database_ = std::make_unique<SProgressDatabase>(GetStore(), *databaseBoxes_);
  return true;
}

void STPWApp::RegisterScreens() { RegisterScreenPools(); }

std::unique_ptr<SScreen> STPWApp::CreateScreen(SScreenContainer& host, const SString& name) {
  return MakeScreen(host, name);
}

bool STPWApp::Init() {
  if (!SOrbApp::Init()) return false;
  interfaceFont_.emplace(16);
  SetInterfaceFont(*interfaceFont_);
  UpdateClickSound();
  SetBoxStyle();
  CopySupportLibrary();
  return database_->OpenDatabase();
}

void STPWApp::SetBoxStyle() {
  gCtrlTextColor = kWhite;
  gMsgBoxStyle.fontFace = kProductFace;
  gMsgBoxStyle.fontSize = 18;
  gMsgBoxStyle.fontStyle = kBold;
  gMsgBoxStyle.textColor = kWhite;
  gMsgBoxStyle.fillColor = 0xAA002A;
  const auto frame = std::make_shared<SDrawFrame3D>();
  frame->SetWidths(6, 2, 0);
  frame->SetColors(0x9E4880, 0x7F1F1E, 0xFFB096);
  gMsgBoxStyle.frame = frame;
  gMsgBoxStyle.buttonDownSound.Empty();
  gMsgBoxStyle.buttonUpSound.Empty();
}

// Other programs read the students' results through it. Without the file this one works as well.
void STPWApp::CopySupportLibrary() {
  constexpr char kFile[] = "TPW_DLL.dll";
  const SFileSpec folder = GetStore().GetTeachersFolder();
  SFileSpec copy = folder;
  if (!copy.SetChild(kFile) || copy.Exists()) return;
  SFileSpec source(*GetFolder("DLL"));
  if (source.SetToParent() && source.SetChild("util") && source.SetChild(kFile) &&
      source.Exists()) {
    source.CopyTo(folder);
  }
}

void STPWApp::ReleaseAll() {
  SSobCtrlButton::SetDefaultSound(SSobCtrlButton::kPressSound, nullptr);
  session_.reset();
  theme_.reset();
  click_.reset();
  interfaceFont_.reset();
  gMsgBoxStyle = {};
  gCtrlTextColor = kBlack;
  SOrbApp::ReleaseAll();
  database_.reset();
}

void STPWApp::OnAppActivate(bool active) {
  SOrbApp::OnAppActivate(active);
  SScreen* page = GetMainScreen() ? GetMainScreen()->GetScreen() : nullptr;
  if (auto* screen = dynamic_cast<STPWScreen*>(page)) screen->ProgramActivated(active);
}

// --- The course

int16_t STPWApp::GetLastMission() { return GetOptions().vocabLevel == 0 ? 21 : kMissionCount; }

SString GetMissionKeys(int mission) { return SString::FromTable(20400 + mission).Mid(2); }

SString GetMissionTitle(int mission) {
  return SString::FromTable(20400) + std::to_string(mission).c_str() +
         SString::FromTable(20400 + mission);
}

SLessonScores STPWApp::ComputeLessonScores() {
  const SLessonDob& lesson = GetGame().lessonDob;
  SLessonScores scores;
  scores.passedAccuracy = ComputeAccuracy(lesson.bestTotalKeystrokes, lesson.bestCorrectKeystrokes);
  scores.allAccuracy = ComputeAccuracy(lesson.aveTotalKeystrokes, lesson.aveCorrectKeystrokes);
  if (!IsSpeedGoalActive()) return scores;
  scores.passedWpm = ComputeWPM(lesson.bestTotalKeystrokes, Seconds(lesson.bestTotalTime));
  scores.allWpm = ComputeWPM(lesson.aveTotalKeystrokes, Seconds(lesson.aveTotalTime));
  return scores;
}

bool STPWApp::RecordActivityResult(const SActivityResult& result) {
  const bool recorded = playAndPractice_ || Record(result);
  if (result.activity == kLesson) GetGame().ResetLessonProgress(result.mission);
  return SaveProgress() && recorded;
}

bool STPWApp::Record(const SActivityResult& result) {
  const SLoginBlock& login = GetLogin();
  const SDErrorDob* errors = result.activity == kLesson ? &GetGame().errorDob : nullptr;
  const bool recorded =
      ResultRecorder(*database_)
          .RecordActivityResult(login.classLogin, login.studentLogin, result, errors);
  if (result.activity != kMissionCompleted) CheckCourseCompleted();
  return recorded;
}

// With the last activity of the last mission the whole course is done. That is recorded once.
void STPWApp::CheckCourseCompleted() {
  STeacherOptionsGameDob& progress = GetProgress();
  const int16_t mission = GetMission();
  if (progress.allMissionsCompleted || mission != GetLastMission() || !IsMissionComplete()) return;
  progress.Set(progress.allMissionsCompleted, true);
  Record({.activity = kMissionCompleted, .mission = mission});
}

bool STPWApp::IsMissionComplete() {
  if (playAndPractice_) return true;
  const int16_t mission = GetMission();
  const auto isOpen = [&](int activity) {
    return GetOptions().GetMissionActivity(activity, mission) == kActivityRequired &&
           !GetProgress().GetActivityDone(activity, mission);
  };
  for (int activity :
       {kJournal, kRodururu, kZidoviduziDadeva, kDareZovez, kRadeduvezOrididu, kZivAdavevi}) {
    if (isOpen(activity)) return false;
  }
  return GetProgress().GetActivityDone(kLesson, mission);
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
  if (!theme_) theme_ = MakeSound("TPWTheme", 0);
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

void STPWApp::ShowAbout() { SScreenDialog("CREDITS").DoModal(); }

bool STPWApp::ConfirmQuit() {
  return MessageBoxByID(20000, MsgBtnDontLeave + SMsgDefaultBtn(MsgBtnLeaveProgram),
                        kQuestionIcon) == kMsgExit;
}

void STPWApp::ShowCapsLockDialog() {
  if (capsLockDialogOpen_ || !IsCapsLockOn()) return;
  capsLockDialogOpen_ = true;
  RunCapsLockDialog();
  capsLockDialogOpen_ = false;
}

// --- The roster

void STPWApp::OnStudentRenamed(const SRosterPlace& old, const SRosterPlace& renamed) {
  RosterRows(*database_).ChangeStudentRow(old, renamed);
}

void STPWApp::OnStudentMoved(const SRosterPlace& from, const SRosterPlace& to) {
  RosterRows(*database_).ChangeStudentRow(from, to);
}

void STPWApp::OnClassRenamed(const SRosterPlace& old, const SRosterPlace& renamed) {
  RosterRows(*database_).ChangeClassRow(old, renamed);
}

void STPWApp::OnClassMoved(const SRosterPlace& from, const SRosterPlace& to) {
  RosterRows(*database_).ChangeClassRow(from, to);
}

void STPWApp::OnTeacherRenamed(const SRosterPlace& old, const SRosterPlace& renamed) {
  RosterRows(*database_).RenameTeacherRow(old, renamed);
}

bool STPWApp::OnDataFolderChanged() {
  database_->CloseDatabase();
  return database_->OpenDatabase();
}
