#include "maker/application/game_files.h"

#include <algorithm>

#include "framework/controls/boxes/message_boxes.h"
#include "framework/platform/dialogs/file_dialogs.h"
#include "maker/application/game_file_dialog.h"
#include "maker/application/orb_app.h"
#include "maker/application/texts.h"
#include "maker/people/last_file.h"
#include "maker/people/options_files.h"
#include "maker/people/records.h"
#include "maker/people/shared_file_lock.h"
#include "maker/people/store_names.h"
#include "maker/people/student_disks.h"
#include "maker/people/texts.h"
#include "maker/people/user_files.h"

namespace {

SString GetExtension(SOrbApp& app) { return app.GetSettings().store.gameExtension; }

std::vector<SStudentFolder> FindFolders(SOrbApp& app, bool keepsOnDisks = false) {
  const SLoginBlock& login = app.GetLogin();
  return FindStudentFolders(app.GetStore(), login.classLogin, login.studentLogin, keepsOnDisks);
}

// Whether he must not save there: among the folders of people only his own are his. A link may lead
// into another's from outside.
bool IsFolderOfOthers(SOrbApp& app, SFileSpec folder) {
  if (!folder.Refresh()) return false;  // it went with a disk
  const std::vector<SStudentFolder> folders = FindFolders(app);
  for (; folder.IsValid(); folder.SetToParent()) {
    const SStudentFolder* own = FindFolder(folders, folder);
    if (own && !own->isNamesakes) return false;
    const bool isOfPerson = SFileSpec(folder.GetPath() + store::kLongNameFile).Exists();
    if (isOfPerson || folder.GetName().CompareNoCase(app.GetStore().GetClassesFolderName()) == 0) {
      return true;
    }
  }
  return false;
}

// Whether he is the owner of a game. What lies in a student's folder is his whatever name it was
// saved under, for a teacher may have corrected that since. Elsewhere the name decides.
bool IsHis(SOrbApp& app, const SFileSpec& file, bool hasHisName) {
  SFileSpec place = file;
  place.SetToParent();
  const std::vector<SStudentFolder> folders = FindFolders(app);
  const SStudentFolder* folder = FindFolder(folders, place);
  return folder ? !folder->isNamesakes : hasHisName;
}

}  // namespace

// --- Who owns a game

void SGameFiles::SetOwner(SGameDob& game) const {
  const SLoginNameObj& student = app_.GetLogin().studentLogin;
  game.firstName = student.firstName;
  game.lastName = student.lastName;
}

bool SGameFiles::IsOwner(const SGameDob& game) const {
  SGameDob own;
  SetOwner(own);
  return game.GetOwnerName().CompareNoCase(own.GetOwnerName()) == 0;
}

void SGameFiles::InitNewGame(SGameDob& game) const {
  game.Reset();
  game.file.Clear();
  game.longFileName.Empty();
  SetOwner(game);
  game.gameOptions.CopyFrom(app_.GetOptions().gameOptions);
  game.SetDirty(false);
}

// --- What is there

SFileSpec SGameFiles::FindLast(bool confirms) const {
  const SLoginBlock& login = app_.GetLogin();
  return SLastFile(app_.GetStore(), login.classLogin, login.studentLogin, GetExtension(app_))
      .Find(confirms);
}

bool SGameFiles::HasGames() const {
  const SLoginBlock& login = app_.GetLogin();
  return FindLast(true).IsValid() ||
         HasFiles(app_.GetStore(), login.classLogin, login.studentLogin, GetExtension(app_));
}

// --- New and Open

void SGameFiles::GoOnWith(std::unique_ptr<SGameDob> game) {
  app_.SetPendingGame(std::move(game));
  app_.GetMainScreen()->GoToScreen(app_.GetGameScreenName(), app_.GetSettings().screenFade);
}

bool SGameFiles::New(STextId prompt, const STeacherOptionsGameDob* gameOptions) {
  if (!AskSaveChanges(prompt)) return false;
  auto game = std::make_unique<SGameDob>();
  InitNewGame(*game);
  if (gameOptions) game->gameOptions.CopyFrom(*gameOptions);
  game->SetDirty(false);
  GoOnWith(std::move(game));
  return true;
}

bool SGameFiles::Open(STextId prompt) {
  if (!AskSaveChanges(prompt)) return false;
  const SFileSpec last = FindLast(true);
  SFileSpec file = last.IsValid() ? last : GetOwnFolder();
  SString name = app_.GetGame().longFileName;
  bool shared = false;
  return AskFileName(false, file, name, shared) && OpenFromFile(file, name);
}

// Whoever has none may only have forgotten his disk, and plug it in before he answers.
bool SGameFiles::GoOn() {
  if (HasGames()) return Open();
  const SLoginBlock& login = app_.GetLogin();
  SString question = text::kAskFirstGame;
  const SLastFile last(app_.GetStore(), login.classLogin, login.studentLogin, GetExtension(app_));
  if (const SString disk = last.GetMissingDisk(); !disk.IsEmpty()) {
    question = SString().FormatArgs(text::kDiskNotPluggedIn, disk) + "\n\n" + question;
  }
  if (MessageBoxText(question, MsgBtnsYesNoDefYes) != kMsgYes) return false;
  return HasGames() ? Open() : New();
}

bool SGameFiles::OpenFromFile(const SFileSpec& file, const SString& longName) {
  auto game = std::make_unique<SGameDob>();
  switch (game->ReadFromFile(file)) {
    case SGameFileState::kGood:
      break;
    case SGameFileState::kNotOpened:
      ShowFileOperationError(app_.GetStore(), SFileOperation::kOpen, file.GetPath());
      return false;
    case SGameFileState::kForeign:
      Show(text::kNotAGameFile);
      return false;
    case SGameFileState::kDamaged:
      ShowFileOperationError(app_.GetStore(), SFileOperation::kRead, file.GetPath());
      return false;
  }
  if (!TakeOver(*game, file, longName)) return false;
  app_.RememberLastFile(game->file, GetExtension(app_));
  app_.GetGame().SetDirty(false);
  GoOnWith(std::move(game));
  return true;
}

// A game that isn't the student's own becomes a copy that has no file yet.
bool SGameFiles::TakeOver(SGameDob& game, const SFileSpec& file, const SString& longName) const {
  if (!game.publicFile && IsHis(app_, file, IsOwner(game))) {
    SetOwner(game);
    game.file = BelongsOnDisk(file) ? SFileSpec() : file;  // saving asks then, and offers the disk
    game.longFileName = longName.IsEmpty() ? GetFileLongName(file, GetExtension(app_)) : longName;
    game.SetDirty(false);
    return true;
  }
  if (!game.publicFile && !IsOwner(game) && !game.GetOwnerName().IsEmpty() &&
      MessageBoxByID(text::kAskOpenOthersGame, MsgBtnsYesNoDefYes, kAlertIcon) != kMsgYes) {
    return false;
  }
  game.file.Clear();
  game.longFileName = longName;
  game.publicFile = false;
  SetOwner(game);
  game.SetDirty(true);
  return true;
}

SFileSpec SGameFiles::GetOwnFolder() const {
  const SLoginBlock& login = app_.GetLogin();
  return app_.GetStore().GetUserFolder(&login.classLogin, &login.studentLogin);
}

SFileSpec SGameFiles::GetAutoSaveFile() const {
  SFileSpec file = GetOwnFolder();
  if (!file.SetChild(app_.GetStore().GetAutoSaveFileName())) file.Clear();
  return file;
}

// The last game may be one that the child saved itself, before the teacher chose otherwise. It goes
// on from there, and that file stays as it is. All these files lie in folders of its own, so they
// are the child's whatever name they were saved under.
bool SGameFiles::OpenAutomaticGame() {
  const SFileSpec last = FindLast(), file = last.IsValid() ? last : GetAutoSaveFile();
  if (!file.Exists()) return New();
  auto game = std::make_unique<SGameDob>();
  const SGameFileState state =
      IsBlocked(file.GetPath()) ? SGameFileState::kForeign : game->ReadFromFile(file);
  if (state == SGameFileState::kNotOpened) {
    ShowFileOperationError(app_.GetStore(), SFileOperation::kOpen);
    return false;
  }
  if (state != SGameFileState::kGood) {
    Show(text::kNotAGameFile);
    // There may be another one.
    return MoveDamagedFileAside(file.GetPath()) ? OpenAutomaticGame() : New();
  }
  SetOwner(*game);
  game->publicFile = false;
  game->file = GetAutoSaveFile();
  game->SetDirty(false);
  GoOnWith(std::move(game));
  return true;
}

// --- Save

// Says when the file still has his place in another lesson, to which he may come back, for example
// on another computer. Return must not take that away.
SGameFiles::Answer SGameFiles::AskToSave(STextId prompt) const {
  constexpr uint16_t kSaveAs = 900;
  SString question = prompt;
  SMsgBtnList buttons = MsgBtnsYesNoCancelDefYes;
  const SLessonDob& lesson = app_.GetGame().lessonDob;
  SGameDob stored;
  stored.ReadFromFile(app_.GetGame().file);
  if (stored.lessonDob.IsUnderWay() &&
      stored.lessonDob.currentLessonNumber != lesson.currentLessonNumber) {
    question += "\n\n" + SString().Format(text::kPlaceWillBeLost, lesson.currentLessonNumber,
                                          stored.lessonDob.currentLessonNumber);
    buttons = MsgBtnsYesNoCancel + SMsgDefaultBtn(SMsgBtn(text::kMenuSaveAs, kSaveAs));
  }
  const uint16_t answer = MessageBoxText(question, buttons);
  if (answer == kMsgYes) return Answer::kSave;
  if (answer == kSaveAs) return Answer::kSaveAs;
  return answer == kMsgNo ? Answer::kDrop : Answer::kStay;
}

bool SGameFiles::AskSaveChanges(STextId prompt) {
  if (!app_.GetGame().IsDirty()) return true;
  const Answer answer = AskToSave(prompt);
  return answer == Answer::kDrop || (answer != Answer::kStay && Save(answer == Answer::kSaveAs));
}

bool SGameFiles::Save(bool saveAs) {
  SGameDob& game = app_.GetGame();
  SFileSpec file = game.file.IsValid() ? game.file : ProvideStartFolder();
  SString name = game.longFileName;
  bool shared = false;
  bool isChosen = !saveAs && file.IsValid() && !file.IsFolder() && MaySaveTo(file);
  for (; isChosen || AskFileName(true, file, name, shared); isChosen = false) {
    if (SGameDob::IsSharedGameFile(file)) {
      Show(text::kSharedFileNotReplaced);
    } else if (shared ? SaveForAll(file, name) : Save(game, file, name)) {
      return true;
    }
    // His disk may be full. When it was pulled out, it may be there again.
    file = file.Refresh() ? GetOwnFolder() : ProvideStartFolder();
  }
  return false;
}

// Where students choose the folder they can reach every file, also the teacher's password.
bool SGameFiles::MaySaveTo(const SFileSpec& file) const {
  if (!app_.GetOptions().useSystemIODialogs) return true;
  if (!HasExtension(file.GetName(), GetExtension(app_))) {
    AnnounceMessage(SString().FormatArgs(text::kGameNeedsExtension, GetExtension(app_)));
    return false;
  }
  SFileSpec folder = file;
  folder.SetToParent();
  if (IsFolderOfOthers(app_, folder)) {
    AnnounceMessageByID(text::kFolderOfSomebodyElse);
    return false;
  }
  SGameDob there;
  if (there.ReadFromFile(file) != SGameFileState::kGood || there.publicFile ||
      IsHis(app_, file, IsOwner(there))) {
    return true;
  }
  AnnounceMessage(SString().FormatArgs(text::kGameOfSomebodyElse, there.GetOwnerName()));
  return false;
}

bool SGameFiles::SaveSharedCopy() {
  SFileSpec file = ProvideStartFolder();
  SString name = app_.GetGame().longFileName;
  bool shared = true;
  return AskFileName(true, file, name, shared) && SaveForAll(file, name);
}

// Everybody starts it from the beginning.
bool SGameFiles::SaveForAll(const SFileSpec& file, const SString& longName) const {
  SGameDob game;
  InitNewGame(game);
  game.publicFile = true;
  return Save(game, file, longName);
}

bool SGameFiles::Save(SGameDob& game, const SFileSpec& file, const SString& longName) const {
  SFileSpec folder = file;
  folder.SetToParent();
  SSharedFileLock lock(app_.GetStore(), folder, store::kIndexFile);
  lock.SetListTexts(SSharedFileLock::List::kSharedFiles);
  if (game.publicFile && !lock.Acquire()) return false;
  if (Write(game, file, longName)) return true;
  ShowFileOperationError(app_.GetStore(), SFileOperation::kSave, file.GetPath());
  return false;
}

bool SGameFiles::SaveAutomatically() {
  SGameDob& game = app_.GetGame();
  return Write(game, game.file.IsValid() ? game.file : GetAutoSaveFile(), game.longFileName);
}

bool SGameFiles::Write(SGameDob& game, const SFileSpec& file, const SString& longName) const {
  SScreen* page = app_.GetMainScreen() ? app_.GetMainScreen()->GetScreen() : nullptr;
  if (page && &game == &app_.GetGame()) page->StudentLeaving();
  const SString before = std::exchange(game.longFileName, longName);
  if (!file.IsValid() || !game.WriteToFile(file)) {
    game.longFileName = before;
    return false;
  }

  const SString extension = GetExtension(app_);
  SString listed = longName;
  SFileSpec folder = file;
  folder.SetToParent();
  // Nobody has named it, but the next game needs another name.
  const auto isFolder = [&](const SStudentFolder& own) { return SFileSpec(own.path) == folder; };
  if (listed.IsEmpty() && std::ranges::any_of(FindFolders(app_), isFolder))
    listed = GetFileLongName(file, extension);
  if (!listed.IsEmpty() && !IsFileLongNameUsed(file, listed, extension)) {
    AddFileRecord(file, {file.GetName(), listed, extension});
  }
  game.file = file;
  if (!game.publicFile) app_.RememberLastFile(file, extension);
  game.SetDirty(false);
  return true;
}

// --- Choosing a file

// Not valid where the student chooses among his own places. Else where his last game lies. If that
// is only this computer, a disk may be there by now.
SFileSpec SGameFiles::ProvideStartFolder() const {
  if (!app_.GetOptions().useSystemIODialogs) return {};
  SFileSpec last = FindLast(true);
  last.SetToParent();
  const bool isUsable = last.IsFolder() && last != GetOwnFolder() &&
                        !IsFolderOfOthers(app_, last) &&
                        host::CheckWriteAccess(last.GetPath()) == host::WriteAccess::kAllowed;
  if (isUsable) return last;
  const auto folders = FindFolders(app_, KeepsFilesOnDisks(app_.GetOptions()));
  const auto best = std::ranges::find(folders, false, &SStudentFolder::isNamesakes);
  if (best == folders.end()) return {};
  ProvideStudentFolder(best->path, app_.GetLogin().studentLogin);
  return SFileSpec(best->path);
}

bool SGameFiles::AskFileName(bool save, SFileSpec& file, SString& name, bool& shared) const {
  const STeacherOptionsDob& options = app_.GetOptions();
  if (!app_.GetSettings().gameFiles || (save && options.autoGameSaving)) return false;
  SFileTypeList types;
  types.AddUnique(GetFileType(SOrbGameDob::GetFileTypeCode()));
  const SString owner = app_.GetGame().GetOwnerName();
  if (!options.useSystemIODialogs) {
    const SLoginBlock& login = app_.GetLogin();
    if (save) {
      name = GetFreeLongName(app_.GetStore(), login.classLogin, login.studentLogin,
                             name.IsEmpty() ? owner : name, GetExtension(app_));
    }
    return ShowFileDialog(save ? SFileDialogMode::kSave : SFileDialogMode::kOpen, types, &file,
                          &name, &shared);
  }
  const SFileSpec start = file;
  const SLoginBlock& login = app_.GetLogin();
  const SString offered =
      start.IsFolder() ? GetFreeLongName(app_.GetStore(), login.classLogin, login.studentLogin,
                                         name.IsEmpty() ? owner : name, GetExtension(app_))
                       : name;
  do {
    file = start;
    if (!(save ? AskSaveFile(file, types.GetAt(0), offered) : AskOpenFile(file, types, nullptr))) {
      return false;
    }
  } while (save && !MaySaveTo(file));
  return true;
}

void SGameFiles::Show(STextId complaint) const {
  AnnounceMessage(SString().FormatArgs(complaint, app_.GetName()));
}
