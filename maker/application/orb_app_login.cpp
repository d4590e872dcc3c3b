// Who is logged on, his options and his game, and how all of that is saved.
#include "framework/foundation/dob_file.h"
#include "framework/platform/menus/commands.h"
#include "host/desktop/desktop.h"
#include "maker/application/orb_app.h"
#include "maker/application/store_boxes.h"
#include "maker/application/texts.h"
#include "maker/people/last_file.h"
#include "maker/people/options_files.h"
#include "maker/people/shared_file_lock.h"
#include "maker/people/store_names.h"
#include "maker/people/user_files.h"

bool SOrbApp::HasStudentName() {
  return login_.isLoggedIn && !login_.studentLogin.GetDisplayName().IsEmpty();
}

SString SOrbApp::FormatDisplayName(const SLoginNameObj& login) const {
  return FormatLoginDisplayName(login, options_);
}

bool SOrbApp::TryLockStudentFolder(const SLoginNameObj& student) {
  constexpr int kWaitSeconds = 6;
  store_->RefreshClass(&login_.classLogin);
  const SFileSpec folder = store_->GetUserFolder(&login_.classLogin, &student);
  studentLock_ = std::make_unique<SSharedFileLock>(*store_, folder, store::kIndexFile);
  studentLock_->SetWaitSeconds(kWaitSeconds);
  const bool locked = studentLock_->Acquire(false);
  studentLock_->SetListTexts(SSharedFileLock::List::kStudents);
  if (locked) return true;
  store_->GetDialogs().Announce(SString().Format(text::kStudentInUse, student.GetDisplayName()));
  return false;
}

void SOrbApp::UnlockStudentFolder() { studentLock_.reset(); }

// The log-on page comes in any case, so nobody can refuse to log off here.
void SOrbApp::ReloadLoginLists() {
  if (!LogOffUser()) EndLogin();
  ReloadOptionsInForce();
  loginLists_.Load(*store_, login_.classLogin);
  TellWhatWaits();
}

void SOrbApp::TellWhatWaits() { storeBoxes_->TellWhatWaits(); }

bool SOrbApp::ReloadOptionsInForce() {
  if (!AccessTeacherOptionsFile(*store_, login_.GetClass(), login_.GetStudent(), options_)) {
    return false;
  }
  UpdateOptionsMenu();
  return true;
}

// --- The game

void SOrbApp::InstallPendingGame() {
  if (!pendingGame_) return;
  game_ = std::move(pendingGame_);
  UpdateOptionsMenu();
  if (options_.autoGameSaving && HasStudentName()) game_->file = gameFiles_.GetAutoSaveFile();
}

void SOrbApp::RememberLastFile(const SFileSpec& file, const SString& extension) {
  if (!login_.isLoggedIn || lastFiles_[extension] == file) return;
  if (SLastFile(*store_, login_.classLogin, login_.studentLogin, extension).Note(file)) {
    lastFiles_[extension] = file;
  }
}

SFileTypeList SOrbApp::GetOpenFileTypes() const {
  const SFileType& journal = GetFileType(FourCode("JRNL"));
  SFileTypeList types;
  if (settings_.journalFiles && documentType_ == FourCode("JRNL")) types.AddUnique(journal);
  if (settings_.gameFiles && !options_.autoGameSaving) {
    types.AddUnique(GetFileType(SOrbGameDob::GetFileTypeCode()));
  }
  if (settings_.journalFiles) types.AddUnique(journal);
  return types;
}

// --- Saving and leaving

bool SOrbApp::SaveOptions() {
  const SFileSpec file = GetOptionsFilePath(*store_, &login_.classLogin, &login_.studentLogin);
  return SaveDobMerged(options_, file);
}

// Somebody may have taken his folder away, or have put a backup in place of them all. He has to be
// in the list of his class, or no report would show his results.
bool SOrbApp::ProvideStudentFolder() {
  store_->RefreshClass(&login_.classLogin);
  SLoginNameObj& student = login_.studentLogin;
  SFileSpec name = store_->GetUserFolder(&login_.classLogin, &student);
  if (name.SetChild(store::kLongNameFile) && name.Exists()) return true;
  if (!store_->AddStudent(login_.classLogin, student.firstName, student.lastName, &student)) {
    return false;
  }
  if (options_.autoGameSaving) game_->file = gameFiles_.GetAutoSaveFile();
  return true;
}

bool SOrbApp::SaveProgress() {
  if (!HasStudentName()) return true;
  if (!ProvideStudentFolder()) return false;
  const bool savesGame = settings_.gameFiles && options_.autoGameSaving;
  // A game that still waits for its page has just come from the disk, or has nothing to lose.
  const bool gameSaved = !savesGame || pendingGame_ || gameFiles_.SaveAutomatically();
  return SaveOptions() && gameSaved;
}

// Whoever is told that his work can't be saved may try again, stay, or give it up.
bool SOrbApp::SaveBeforeLogOff(STextId prompt) {
  while (!SaveProgress()) {
    ShowFileOperationError(*store_, SFileOperation::kWrite);
    const SGameFiles::Answer answer = gameFiles_.AskToSave(prompt);
    if (answer == SGameFiles::Answer::kStay) return false;
    if (answer == SGameFiles::Answer::kDrop) return true;
  }
  return options_.autoGameSaving || gameFiles_.AskSaveChanges(prompt);
}

bool SOrbApp::LogOffUser(STextId prompt) {
  if (settings_.gameFiles && HasStudentName() && !SaveBeforeLogOff(prompt)) return false;
  EndLogin();
  return true;
}

void SOrbApp::EndLogin() {
  if (game_) game_->SetDirty(false);
  for (const auto& proc : logOffProcs_) proc();
  studentLock_.reset();
  lastFiles_.clear();
  login_.Reset();
}

bool SOrbApp::CanQuit(bool forced) {
  const bool asksToSave = settings_.gameFiles && game_ && game_->IsDirty() &&
                          !options_.autoGameSaving && HasStudentName();
  if (asksToSave) return LogOffUser(text::kAskSaveGameBeforeQuitting);
  const bool shiftHeld = host::Desktop::Current().Modifiers() & kModShift;
  return (forced || shiftHeld || ConfirmQuit()) && LogOffUser();
}

// The page may hold work that has a file of its own.
void SOrbApp::OnSessionEnd() {
  if (content_ && content_->GetScreen()) content_->GetScreen()->ReceiveMsg(kCmdExitForced, 0);
  SaveProgress();
}
