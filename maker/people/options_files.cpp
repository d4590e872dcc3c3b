#include "maker/people/options_files.h"

#include "framework/foundation/dob_file.h"
#include "framework/foundation/file.h"
#include "host/base/clock.h"
#include "maker/people/records.h"
#include "maker/people/store_names.h"
#include "maker/people/user_files.h"
#include "maker/people/user_store.h"

namespace {

constexpr int kRetryText = 16062;
constexpr int kDamagedForStudentText = 16110, kDamagedForClassText = 16111;
constexpr int kDamagedForAllText = 16112;

bool LockOptions(SSharedFileLock* lock, const SFileSpec& file, const SString& waitText) {
  if (!lock) return true;
  lock->SetTarget(file, "");
  lock->SetTexts(waitText, SString::FromTable(16082), "");
  return lock->Acquire();
}

// One of the three files.
struct Level {
  const SLoginNameObj* classLogin = nullptr;
  const SLoginNameObj* student = nullptr;
};

SString DescribeDamage(const Level& level) {
  if (!level.classLogin) return SString::FromTable(kDamagedForAllText);
  const SLoginNameObj& owner = level.student ? *level.student : *level.classLogin;
  const int text = level.student ? kDamagedForStudentText : kDamagedForClassText;
  return SString().FormatArgs(SString::FromTable(text), owner.GetDisplayName());
}

// True when the file is dealt with: read, or found to be of no use.
bool ReadOnce(SUserStore& store, const Level& level, const SFileSpec& file, SDob& options) {
  // While it is held nobody can be saving it.
  SFile held;
  std::string content;
  if (!held.Open(SOpenMode::kRead, file) || !held.ReadAll(&content)) return false;
  if (level.classLogin ? MergeDobFromFile(options, file) : LoadDobFromFile(options, file)) {
    return true;
  }
  if (LoadDobFromBytes(*options.Clone(), content)) return false;  // the disk failed, not the file
  if (SFileSpec::IsLookOnly()) return true;
  if (!MoveDamagedFileAside(file)) return false;
  store.GetDialogs().Announce(DescribeDamage(level));
  return true;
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

// True also when there is nothing to read.
bool ReadOptionsFile(SUserStore& store, const Level& level, const SFileSpec& file, SDob& options) {
  if (!file.IsValid() || file.IsFolder() || IsMissing(file.GetPath())) return true;
  // Without his own file a student would begin the course anew.
  const bool isNeeded = level.student || store.GetSettings().IsShared();
  while (!ReadPatiently(store, level, file, options) && isNeeded) {
    const SString question = SString::FromTable(kRetryText);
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

bool AccessTeacherOptionsFile(SUserStore& store, const SLoginNameObj* classLogin,
                              const SLoginNameObj* student, SDob& options, SOptionsLocks* locks) {
  options.Reset();
  options.SetDirty(false);  // defaults are no changes that would win over a class's
  const int edition = store.GetSettings().edition;
  SFileSpec file = GetOptionsFilePath(store, nullptr, nullptr);
  const SString forAll = SString::FromTable(edition == 2 ? 16079 : 16078);
  if (!LockOptions(locks ? &locks->allClasses : nullptr, file, forAll)) return false;
  if (file.IsValid() && IsMissing(file.GetPath())) {
    SaveDobToFile(options, file);
  } else if (!ReadOptionsFile(store, {}, file, options)) {
    return false;
  }
  if (!classLogin) return true;

  SString text;
  if (edition != 2) {
    file = GetOptionsFilePath(store, classLogin, nullptr);
    text.Format(16076, classLogin->GetDisplayName());
    if (!LockOptions(locks ? &locks->ofClass : nullptr, file, text) ||
        !ReadOptionsFile(store, {classLogin}, file, options)) {
      return false;
    }
  }
  if (!student) return true;
  file = GetOptionsFilePath(store, classLogin, student);
  text.Format(16077, student->GetDisplayName());
  return LockOptions(locks ? &locks->ofStudent : nullptr, file, text) &&
         ReadOptionsFile(store, {classLogin, student}, file, options);
}

SString FormatLoginDisplayName(const SLoginNameObj& login, const SOrbTeacherOptionsDob& options) {
  return login.GetDisplayName(!options.separateLastName || options.displayFirstLastName);
}

bool UsePersonalGameFolders(const SOrbTeacherOptionsDob& options) {
  return !options.useSystemIODialogs && !options.centralFileLocation;
}
