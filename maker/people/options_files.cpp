#include "maker/people/options_files.h"

#include "framework/foundation/dob_file.h"
#include "host/base/clock.h"
#include "maker/people/store_names.h"
#include "maker/people/user_store.h"

namespace {

bool LockOptions(SSharedFileLock* lock, const SFileSpec& file, const SString& waitText) {
  if (!lock) return true;
  lock->SetTarget(file, "");
  lock->SetTexts(waitText, SString::FromTable(16082), "");
  return lock->Acquire();
}

bool ReadOnce(SDob& options, const SFileSpec& file, bool merge) {
  return merge ? MergeDobFromFile(options, file) : LoadDobFromFile(options, file);
}

// True also when there is nothing to read.
bool ReadOptionsFile(SUserStore& store, SDob& options, const SFileSpec& file, bool merge) {
  if (!file.Exists() || file.IsFolder() || ReadOnce(options, file, merge)) return true;

  SDobFileStatus status;
  CheckDobFileVersion(&status, file, options.GetVersion());
  if (status != SDobFileStatus::kCurrent && status != SDobFileStatus::kNotOpened) {
    SFileSpec(file).Delete();  // of another kind or version: of no use any more
    return true;
  }
  if (!store.GetSettings().IsShared()) {
    // Somebody may be saving it in this moment.
    for (int attempt = 0; attempt < 10 && status == SDobFileStatus::kNotOpened; ++attempt) {
      host::Wait(20);
      if (ReadOnce(options, file, merge)) break;
    }
    return true;
  }
  do {
    constexpr int kLastStep = 32;
    for (int step = 1; step <= kLastStep;) {
      SSharedFileLock::WaitBackOff(&step);
      if (ReadOnce(options, file, merge)) return true;
    }
  } while (store.GetDialogs().Ask(SStoreQuestion::kRetryOptions, SString::FromTable(16062)));
  return false;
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
  if (file.IsValid() && !file.Exists()) {
    SaveDobToFile(options, file);
  } else if (!ReadOptionsFile(store, options, file, false)) {
    return false;
  }
  if (!classLogin) return true;

  SString text;
  if (edition != 2) {
    file = GetOptionsFilePath(store, classLogin, nullptr);
    text.Format(16076, classLogin->GetDisplayName());
    if (!LockOptions(locks ? &locks->ofClass : nullptr, file, text) ||
        !ReadOptionsFile(store, options, file, true)) {
      return false;
    }
  }
  if (!student) return true;
  file = GetOptionsFilePath(store, classLogin, student);
  text.Format(16077, student->GetDisplayName());
  return LockOptions(locks ? &locks->ofStudent : nullptr, file, text) &&
         ReadOptionsFile(store, options, file, true);
}

SString FormatLoginDisplayName(const SLoginNameObj& login, const SOrbTeacherOptionsDob& options) {
  return login.GetDisplayName(!options.separateLastName || options.displayFirstLastName);
}

bool UsePersonalGameFolders(const SOrbTeacherOptionsDob& options) {
  return !options.useSystemIODialogs && !options.centralFileLocation;
}
