#include "maker/people/options_files.h"

#include "framework/foundation/dob_file.h"
#include "framework/foundation/file.h"
#include "host/base/clock.h"
#include "host/base/text.h"
#include "maker/people/people_index.h"
#include "maker/people/records.h"
#include "maker/people/store_names.h"
#include "maker/people/texts.h"
#include "maker/people/user_store.h"

namespace {

bool LockOptions(SSharedFileLock& lock, const SFileSpec& file, const SString& waitText) {
  lock.SetTarget(file, "");
  lock.SetTexts(waitText, text::kWaitForOptionsFile, "");
  return lock.Acquire();
}

// One of the three files.
struct Level {
  const SLoginNameObj* classLogin = nullptr;
  const SLoginNameObj* student = nullptr;
};

SString DescribeDamage(const Level& level) {
  if (!level.classLogin) return text::kOptionsOfAllDamaged;
  const SLoginNameObj& owner = level.student ? *level.student : *level.classLogin;
  const STextId text = level.student ? text::kStudentOptionsDamaged : text::kClassOptionsDamaged;
  return SString().FormatArgs(text, owner.GetDisplayName());
}

// Goes on without a file that is lost. A student gets a new one, so that he is told only once.
bool DoWithout(SUserStore& store, const Level& level, const SFileSpec& file, SDob& options) {
  if (SFileSpec::IsLookOnly()) return true;
  if (!IsMissing(file.GetPath()) && !MoveDamagedFileAside(file.GetPath())) return false;
  if (level.student) SaveDobMerged(options, file);  // it may have come back
  store.GetDialogs().Announce(DescribeDamage(level));
  return true;
}

// Whether a student is without his file though he has played. It comes with his first game.
bool IsLost(const SUserStore& store, const Level& level, const SFileSpec& file) {
  SFileSpec game = file;
  return level.student && game.SetToParent() && game.SetChild(store.GetAutoSaveFileName()) &&
         game.Exists();
}

// True when the file is dealt with: read, or found to be of no use.
bool ReadOnce(SUserStore& store, const Level& level, const SFileSpec& file, SDob& options) {
  // While it is held nobody can be saving it.
  SFile held;
  if (!IsBlocked(file.GetPath())) {
    std::string content;
    if (!held.Open(SOpenMode::kRead, file) || !held.ReadAll(&content)) return false;
    if (level.classLogin ? MergeDobFromBytes(options, content)
                         : LoadDobFromBytes(options, content)) {
      return true;
    }
  }
  return DoWithout(store, level, file, options);
}

// Somebody may be saving it in this moment: on this computer, or far away on another one.
bool ReadPatiently(SUserStore& store, const Level& level, const SFileSpec& file, SDob& options) {
  constexpr int kLastStep = 32, kLastLocalStep = 10, kLocalPause = 20;  // ms
  const bool isShared = store.GetSettings().IsShared();
  for (int step = 1; !ReadOnce(store, level, file, options);) {
    if (step > (isShared ? kLastStep : kLastLocalStep)) return false;
    if (isShared) {
      SSharedFileLock::WaitBackOff(&step);
    } else {
      host::Wait(kLocalPause);
      ++step;
    }
  }
  return true;
}

// Whether the disk fails where the file lies. Nobody else keeps it then, and waiting doesn't help.
bool IsUnreadable(const SFileSpec& file) {
  host::File held;
  return held.Open(file.GetPath(), host::File::Mode::kRead) == host::FileError::kNone &&
         !held.ReadAll();
}

SString DescribeObstacle(const SUserStore& store, const SFileSpec& file) {
  if (host::File().Open(file.GetPath(), host::File::Mode::kRead) != host::FileError::kOther) {
    return text::kOptionsInUseAskRetry;
  }
  return SString().FormatArgs(text::kNoRightToReadAskRetry,
                              host::FromUtf8(store.GetDataFolder().view()));
}

// True also when there is nothing to read.
bool ReadOptionsFile(SUserStore& store, const Level& level, const SFileSpec& file, SDob& options) {
  if (!file.IsValid()) return true;
  if (IsMissing(file.GetPath())) {
    return !IsLost(store, level, file) || DoWithout(store, level, file, options);
  }
  // Without his own file a student would begin the course anew.
  const bool isNeeded = level.student || store.GetSettings().IsShared();
  while (!ReadPatiently(store, level, file, options)) {
    if (IsUnreadable(file) && DoWithout(store, level, file, options)) return true;
    if (!isNeeded) return true;
    const SString question = DescribeObstacle(store, file);
    if (!store.GetDialogs().Ask(SStoreQuestion::kRetryOptions, question)) return false;
  }
  return true;
}

}  // namespace

SFileSpec GetOptionsFilePath(SUserStore& store, const SLoginNameObj* classLogin,
                             const SLoginNameObj* student) {
  SFileSpec file = store.GetUserFolder(classLogin, student);
  if (!file.SetChild(store::kOptionsFile)) file.Clear();
  return file;
}

bool SOptionsLocks::Acquire(const SLoginNameObj* classLogin, const SLoginNameObj* student) {
  if (!store_.GetSettings().IsShared()) return true;
  ofStudent_.Release();
  ofClass_.Release();
  if (!allClasses_.IsHeld() &&
      !LockOptions(allClasses_, GetOptionsFilePath(store_, nullptr, nullptr),
                   text::kWaitForOptionsOfAll)) {
    return false;
  }
  if (!classLogin) return true;
  if (!LockOptions(ofClass_, GetOptionsFilePath(store_, classLogin, nullptr),
                   SString().Format(text::kWaitForClassOptions, classLogin->GetDisplayName()))) {
    return false;
  }
  return !student ||
         LockOptions(ofStudent_, GetOptionsFilePath(store_, classLogin, student),
                     SString().Format(text::kWaitForStudentOptions, student->GetDisplayName()));
}

bool AccessTeacherOptionsFile(SUserStore& store, const SLoginNameObj* classLogin,
                              const SLoginNameObj* student, SDob& options) {
  options.Reset();
  options.SetDirty(false);  // defaults are no changes that would win over a class's
  SFileSpec file = GetOptionsFilePath(store, nullptr, nullptr);
  if (file.IsValid() && !file.Exists()) {
    SaveDobToFile(options, file);
  } else if (!ReadOptionsFile(store, {}, file, options)) {
    return false;
  }
  if (!classLogin) return true;

  if (store.GetSettings().HasClasses()) {
    file = GetOptionsFilePath(store, classLogin, nullptr);
    if (!ReadOptionsFile(store, {classLogin}, file, options)) return false;
  }
  if (!student) return true;
  file = GetOptionsFilePath(store, classLogin, student);
  return ReadOptionsFile(store, {classLogin, student}, file, options);
}

SStudentOptionsReader::SStudentOptionsReader(SUserStore& store, const SLoginNameObj& classLogin)
    : store_(store),
      classLogin_(classLogin),
      students_(store.GetStudentsFolder(classLogin)),
      isClassRead_(AccessTeacherOptionsFile(store, &classLogin, nullptr, ofClass_)) {}

bool SStudentOptionsReader::Read(const SLoginNameObj& student, STeacherOptionsDob* options) {
  *options = ofClass_;
  SFileSpec file = GetPersonFolder(students_, student);
  if (file.IsValid() && IsMissing(file.GetPath())) return isClassRead_;
  return isClassRead_ && file.SetChild(store::kOptionsFile) &&
         ReadOptionsFile(store_, {&classLogin_, &student}, file, *options);
}

SString FormatLoginDisplayName(const SLoginNameObj& login, const SOrbTeacherOptionsDob& options) {
  return login.GetDisplayName(!options.separateLastName || options.displayFirstLastName);
}

bool KeepsFilesOnDisks(const SOrbTeacherOptionsDob& options) {
  return !options.centralFileLocation;
}
