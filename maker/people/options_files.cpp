#include "maker/people/options_files.h"

#include "framework/foundation/dob_file.h"
#include "framework/foundation/file.h"
#include "host/base/clock.h"
#include "host/base/text.h"
#include "maker/people/name_list.h"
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

// Whose options a file holds, as said within a sentence.
SString DescribeOwner(const Level& level) {
  if (!level.classLogin) return text::kAllClassesInText;
  if (level.student) return level.student->GetDisplayName();
  return SString().FormatArgs(text::kClassInText, level.classLogin->GetDisplayName());
}

SString DescribeDamage(const Level& level) {
  if (!level.classLogin) return text::kOptionsOfAllDamaged;
  const SLoginNameObj& owner = level.student ? *level.student : *level.classLogin;
  const STextId text = level.student ? text::kStudentOptionsDamaged : text::kClassOptionsDamaged;
  return SString().FormatArgs(text, owner.GetDisplayName());
}

// Whether a student is without his file though he has played. It comes with his first game.
bool IsLost(const SUserStore& store, const Level& level, const SFileSpec& file) {
  SFileSpec game = file;
  return level.student && game.SetToParent() && game.SetChild(store.GetAutoSaveFileName()) &&
         game.Exists();
}

// Whether the disk or the server fails where the file lies. Nobody else keeps it then.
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

}  // namespace

// Files that are read one after the other. The user is told and asked once about them all.
class SOptionsFiles {
 public:
  explicit SOptionsFiles(SUserStore& store) : store_(store) {}
  ~SOptionsFiles() { TellOfDamage(); }

  // Begins anew with what holds for everybody.
  bool ReadForAll(SDob& options);
  // Merges the file of a class or student. True also when there is nothing to read.
  bool Merge(const Level& level, const SFileSpec& file, SDob& options);

 private:
  bool ReadOnce(const Level& level, const SFileSpec& file, SDob& options);
  bool ReadPatiently(const Level& level, const SFileSpec& file, SDob& options);
  bool DoWithout(const Level& level, const SFileSpec& file, SDob& options);
  bool HasRoomForName() const;
  void TellOfDamage();

  SUserStore& store_;
  bool gaveUp_ = false;
  std::vector<SString> damaged_;  // whose files
  size_t named_ = 0;              // so many of them, the first ones, are named to the user
  SString damage_;                // what there is to say if it is only one
};

// The box leaves out the middle of a text that is too long for it.
bool SOptionsFiles::HasRoomForName() const {
  constexpr size_t kMostNames = 15, kMostLetters = 240;
  size_t letters = 0;
  for (const SString& name : damaged_) letters += name.view().size();
  return named_ < kMostNames && letters < kMostLetters;
}

// Goes on without a file that is lost. A student gets a new one, so that he is told only once.
// Whose name finds no room in what is told keeps his file as it is, and is named the next time.
bool SOptionsFiles::DoWithout(const Level& level, const SFileSpec& file, SDob& options) {
  if (SFileSpec::IsLookOnly()) return true;
  if (HasRoomForName()) {
    if (!IsMissing(file.GetPath()) && !MoveDamagedFileAside(file.GetPath())) return false;
    if (level.student) SaveDobMerged(options, file);  // it may have come back
    ++named_;
  }
  damaged_.push_back(DescribeOwner(level));
  damage_ = DescribeDamage(level);
  return true;
}

void SOptionsFiles::TellOfDamage() {
  if (damaged_.empty()) return;
  SString text = damage_;
  if (damaged_.size() > 1) {
    text.FormatArgs(text::kSeveralOptionsDamaged, ListNames(damaged_, named_));
  }
  store_.GetDialogs().Announce(text);
}

// True when the file is dealt with: read, or found to be of no use.
bool SOptionsFiles::ReadOnce(const Level& level, const SFileSpec& file, SDob& options) {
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
  return DoWithout(level, file, options);
}

// Somebody may be saving it in this moment: on this computer, or far away on another one. A server
// that fails needs as long as that to come back.
bool SOptionsFiles::ReadPatiently(const Level& level, const SFileSpec& file, SDob& options) {
  constexpr int kLastStep = 32, kLastLocalStep = 10, kLocalPause = 20;  // ms
  for (int step = 1; !ReadOnce(level, file, options);) {
    const bool isFar = store_.GetSettings().IsShared() || IsUnreadable(file);
    if (gaveUp_ || step > (isFar ? kLastStep : kLastLocalStep)) return false;
    if (isFar) {
      SSharedFileLock::WaitBackOff(&step);
    } else {
      host::Wait(kLocalPause);
      ++step;
    }
  }
  return true;
}

bool SOptionsFiles::Merge(const Level& level, const SFileSpec& file, SDob& options) {
  if (!file.IsValid()) return true;
  if (IsMissing(file.GetPath())) {
    return !IsLost(store_, level, file) || DoWithout(level, file, options);
  }
  // Without his own file a student would begin the course anew. On a bad spot of the disk it can't
  // be read ever again, and he has to get in all the same.
  constexpr int64_t kPatience = 30'000;
  const int64_t start = host::Now();
  const bool isNeeded = level.student || store_.GetSettings().IsShared();
  while (!ReadPatiently(level, file, options)) {
    const bool isUnreadable = IsUnreadable(file);
    const bool isLost = isUnreadable && host::Now() - start >= kPatience;
    if (isLost && DoWithout(level, file, options)) return true;
    if (!isNeeded && !isUnreadable) return true;
    gaveUp_ = gaveUp_ || !store_.GetDialogs().Ask(SStoreQuestion::kRetryOptions,
                                                  DescribeObstacle(store_, file));
    if (gaveUp_) return !isNeeded;
  }
  return true;
}

bool SOptionsFiles::ReadForAll(SDob& options) {
  options.Reset();
  options.SetDirty(false);  // defaults are no changes that would win over a class's
  const SFileSpec file = GetOptionsFilePath(store_, nullptr, nullptr);
  if (!file.IsValid() || !IsMissing(file.GetPath())) return Merge({}, file, options);
  SaveDobToFile(options, file);
  return true;
}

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
  SOptionsFiles files(store);
  const auto merge = [&](const Level& level) {
    return files.Merge(level, GetOptionsFilePath(store, level.classLogin, level.student), options);
  };
  return files.ReadForAll(options) &&
         (!classLogin || !store.GetSettings().HasClasses() || merge({classLogin})) &&
         (!student || merge({classLogin, student}));
}

SOptionsReader::SOptionsReader(SUserStore& store)
    : store_(store), files_(std::make_unique<SOptionsFiles>(store)) {}

SOptionsReader::~SOptionsReader() = default;

void SOptionsReader::EnterClass(const SLoginNameObj& classLogin) {
  if (classFolder_ == classLogin.folderName) return;
  classFolder_ = classLogin.folderName;
  students_.Clear();
  ofClass_ = ofAll_;
  const bool isRead =
      !store_.GetSettings().HasClasses() ||
      files_->Merge({&classLogin}, GetOptionsFilePath(store_, &classLogin, nullptr), ofClass_);
  isClassRead_ = *isAllRead_ && isRead;
}

bool SOptionsReader::Read(const SLoginNameObj* classLogin, const SLoginNameObj* student,
                          STeacherOptionsDob* options) {
  if (!isAllRead_) isAllRead_ = files_->ReadForAll(ofAll_);
  if (classLogin) EnterClass(*classLogin);
  *options = classLogin ? ofClass_ : ofAll_;
  if (!classLogin || !student) return classLogin ? isClassRead_ : *isAllRead_;
  if (!students_.IsValid()) students_ = store_.GetStudentsFolder(*classLogin);
  SFileSpec file = GetPersonFolder(students_, *student);
  if (file.IsValid() && IsMissing(file.GetPath())) return isClassRead_;
  return file.SetChild(store::kOptionsFile) &&
         files_->Merge({classLogin, student}, file, *options) && isClassRead_;
}

SString FormatLoginDisplayName(const SLoginNameObj& login, const SOrbTeacherOptionsDob& options) {
  return login.GetDisplayName(!options.separateLastName || options.displayFirstLastName);
}

bool KeepsFilesOnDisks(const SOrbTeacherOptionsDob& options) {
  return !options.centralFileLocation;
}
