#include "maker/people/user_store.h"

#include "host/base/text.h"
#include "maker/people/data_sources.h"
#include "maker/people/password_store.h"
#include "maker/people/people_index.h"
#include "maker/people/records.h"
#include "maker/people/short_name.h"
#include "maker/people/store_names.h"
#include "maker/people/texts.h"
#include "maker/people/twins.h"

namespace {

SStoreDialogs noDialogs;
SRosterEvents noEvents;

// Goes to a folder that has a plain name, and makes it where it is missing.
bool EnterFolder(SFileSpec* folder, const SString& name) {
  return IsPlainName(name) && folder->SetChild(name) && folder->CreateFolder();
}

// The outermost folder of the store belongs to all accounts that can write in the data folder.
// False when it is gone again, since without its password file the teacher's functions would stay
// closed.
bool SetUpStoreFolder(SFileSpec* folder) {
  host::ShareFolder(folder->GetPath());
  // What isn't empty belongs to somebody who was faster.
  if (SPasswordStore::Create(*folder) || !host::RemoveFolder(folder->GetPath())) return true;
  folder->Refresh();
  return false;
}

}  // namespace

SStoreSettings SStoreSettings::ForEdition(int edition) {
  SStoreSettings settings;
  settings.edition = edition;
  if (edition == 2) {
    settings.maxTeachers = 1;
    settings.maxClasses = 1;
    settings.maxStudents = 5;
  }
  return settings;
}

SUserStore::SUserStore(const SStoreSettings& settings, SStoreDialogs* dialogs)
    : settings_(settings), dialogs_(dialogs ? dialogs : &noDialogs), events_(&noEvents) {}

void SUserStore::SetDataFolder(const SString& path) {
  SFileSpec folder(path);
  const SString& name = folder.GetName();
  if (name.CompareNoCase(store::kClassesFolder) == 0 ||
      name.CompareNoCase(GetClassesFolderName()) == 0) {
    folder.SetToParent();
  }
  dataFolder_ = host::NativeFolderPath(folder.IsValid() ? folder.GetPath() : path);
  areTwinsParted_ = false;
}

void SUserStore::SetCurrentTeacher(const SLoginNameObj* teacher) {
  if (teacher) {
    teacher_ = SLoginNameObj(*teacher);
  } else {
    teacher_.reset();
  }
}

SString SUserStore::GetClassesFolderName() const {
  const SString name = store::kClassesFolder;
  return settings_.gameExtension.IsEmpty() ? name : name + "." + settings_.gameExtension;
}

// Whether there are people, but not here. An empty store in their place would take in what they do
// today, and leave the teacher's functions to whoever comes first.
bool SUserStore::IsGone() const {
  const SString folder = dataFolder_ + GetClassesFolderName() + host::kSeparator;
  return IsMissing(folder) && IsDataSource(folder);
}

bool SUserStore::ProvideStoreFolder(SFileSpec* folder) {
  return folder->Exists() || (!IsGone() && folder->CreateFolder() && SetUpStoreFolder(folder));
}

bool SUserStore::AskToRetry(const SString& folder) {
  if (gaveUp_) return false;
  host::FileInfo info;
  const bool isLink = host::GetFileInfo(folder, &info) == host::FileError::kNone && info.isLink;
  const STextId text = IsGone()                   ? text::kPeopleAreGone
                       : isLink && !info.isFolder ? text::kLinkNotFollowed
                                                  : text::kNoAccessToDataFolder;
  const SString shown = host::FromUtf8(folder.view());
  gaveUp_ = !dialogs_->Ask(SStoreQuestion::kRetryDataFolder, SString().Format(text, shown));
  return !gaveUp_;
}

SFileSpec SUserStore::GetTeachersFolder() {
  if (!settings_.HasTeachers()) return GetClassesFolder();
  for (;;) {
    SFileSpec folder(dataFolder_);
    if (folder.SetChild(GetClassesFolderName()) && ProvideStoreFolder(&folder)) return folder;
    if (!AskToRetry(dataFolder_)) return folder;
  }
}

SFileSpec SUserStore::GetTeacherFolder(const SLoginNameObj* teacher) {
  SFileSpec folder = GetTeachersFolder();
  if (!folder.Exists()) return folder;
  SLoginNameObj chosen;
  if (teacher) {
    chosen = *teacher;
  } else {
    SLoginList teachers;
    if (ReadTeacherList(&teachers) && teachers.empty()) {
      AddMissing(kTeacherLevel, folder, MakeDefaultTeacherLogin().firstName, nullptr);
    }
    chosen = teachers.empty() ? MakeDefaultTeacherLogin() : teachers.front();
    SetCurrentTeacher(&chosen);
  }
  if (!EnterFolder(&folder, chosen.folderName)) folder.Clear();
  return folder;
}

SFileSpec SUserStore::GetClassesParent() {
  if (settings_.HasTeachers()) return GetTeacherFolder(GetCurrentTeacher());
  return SFileSpec(dataFolder_);
}

// Sees to it that there is a class.
bool SUserStore::ProvideClass(const SFileSpec& classes) {
  if (CountIndexEntries(classes) > 0) return true;
  // A damaged index comes back from the folders.
  SIndexObj index;
  ReadVerifiedIndex(classes, &index);
  if (!index.names.empty()) return true;
  const SLoginNameObj standard = MakeDefaultClassLogin();
  const SFileSpec folder(classes.GetPath() + standard.folderName);
  if (!folder.Exists()) return AddMissing(kClassLevel, classes, standard.firstName, nullptr);
  // Whoever made the folder was cut off before it had its name.
  if (IsMissing(folder.GetPath() + store::kLongNameFile)) {
    WriteLongNameFile(folder, standard.firstName, standard.lastName);
  }
  return true;
}

SFileSpec SUserStore::GetClassesFolder() {
  for (;;) {
    SFileSpec folder = GetClassesParent();
    const bool isThere =
        folder.SetChild(GetClassesFolderName()) &&
        (settings_.HasTeachers() ? folder.CreateFolder() : ProvideStoreFolder(&folder));
    if (isThere && ProvideClass(folder)) return folder;
    if (!AskToRetry(dataFolder_)) return folder;
  }
}

SFileSpec SUserStore::GetClassSubfolder(const SLoginNameObj& classLogin, const char* name) {
  for (;;) {
    const SFileSpec classes = GetClassesFolder();
    if (!classes.Exists() || classLogin.GetDisplayName().IsEmpty()) return {};
    SFileSpec folder = classes;
    const bool isPlain = IsPlainName(classLogin.folderName);
    if (isPlain) folder.SetChild(classLogin.folderName);
    if (!isPlain || !folder.Exists()) {
      // Somebody removed the folder by hand: the class gets a new one.
      SLoginNameObj added;
      folder = classes;
      if (AddMissing(kClassLevel, classes, classLogin.GetDisplayName(), &added)) {
        folder.SetChild(added.folderName);
      } else {
        folder.Clear();
      }
    }
    if (folder.Exists() && EnterFolder(&folder, name)) return folder;
    if (!AskToRetry(classes.GetPath() + classLogin.folderName)) return folder;
  }
}

SFileSpec SUserStore::GetStudentsFolder(const SLoginNameObj& classLogin) {
  return GetClassSubfolder(classLogin, store::kStudentsFolder);
}

SFileSpec SUserStore::GetSharedFolder(const SLoginNameObj& classLogin) {
  return GetClassSubfolder(classLogin, store::kSharedFolder);
}

SFileSpec SUserStore::GetUserFolder(const SLoginNameObj* classLogin, const SLoginNameObj* student) {
  if (!classLogin) return GetClassesFolder();
  const SLoginNameObj& user = student ? *student : *classLogin;
  SFileSpec folder = student ? GetStudentsFolder(*classLogin) : GetClassesFolder();
  if (!folder.Exists() || !IsPlainName(user.folderName)) return {};
  folder.SetChild(user.folderName);
  // A child whose folder seems to be missing would begin anew, so one failed look isn't enough.
  if (!folder.Exists()) folder.Refresh();
  return folder;
}

// A folder that somebody has put there by hand may bring in a twin. He gets a name of his own in a
// turn, since his results have to follow.
bool SUserStore::ReadPeople(const SFileSpec& folder, SLoginList* people) {
  SIndexObj index;
  if (!ReadVerifiedIndex(folder, &index)) return false;
  if (HasTwins(index.names)) {
    areTwinsParted_ = false;
    const SRosterTurn turn(*this);
    if (!ReadVerifiedIndex(folder, &index)) return false;
    RenameDoubles(&index.names);  // for those who may only look
  }
  *people = std::move(index.names);
  return true;
}

bool SUserStore::ReadList(const SFileSpec& folder, SSharedFileLock::List kind, bool verify,
                          bool lock, SLoginList* list) {
  SSharedFileLock indexLock(*this, folder, store::kIndexFile);
  indexLock.SetListTexts(kind);
  if (lock && !indexLock.Acquire()) return false;
  SIndexObj index;
  if (verify || !ReadIndexFile(folder, &index)) return ReadPeople(folder, list);
  *list = std::move(index.names);
  return true;
}

bool SUserStore::ReadTeacherList(SLoginList* list) {
  return ReadList(GetTeachersFolder(), SSharedFileLock::List::kTeachers, true, true, list);
}

bool SUserStore::ReadClassList(SLoginList* list, bool lock) {
  return ReadList(GetClassesFolder(), SSharedFileLock::List::kClasses, true, lock, list);
}

bool SUserStore::ReadStudentList(SLoginList* list, const SLoginNameObj& classLogin, bool verify,
                                 bool lock) {
  return ReadList(GetStudentsFolder(classLogin), SSharedFileLock::List::kStudents, verify, lock,
                  list);
}

void SUserStore::RefreshClass(SLoginNameObj* classLogin) {
  SLoginList classes;
  if (!ReadClassList(&classes)) return;
  const SLoginNameObj* found = FindByFolder(classes, classLogin->folderName);
  if (!found) found = FindByName(classes, classLogin->firstName, classLogin->lastName);
  if (found) *classLogin = *found;
}

bool SUserStore::IsNewStudent(const SLoginNameObj& classLogin, const SString& first,
                              const SString& last, SString* folderName, SLoginList* list) {
  const SFileSpec folder = GetStudentsFolder(classLogin);
  if (!folder.Exists()) return false;
  SSharedFileLock indexLock(*this, folder, store::kIndexFile);
  indexLock.SetListTexts(SSharedFileLock::List::kStudents);
  if (!indexLock.Acquire()) return true;
  SLoginList students;
  if (!ReadList(folder, SSharedFileLock::List::kStudents, true, false, &students) ||
      !FindByName(students, first, last)) {
    *folderName = MakeFreeFolderName(folder, first, last);
    return true;
  }
  folderName->Empty();
  *list = std::move(students);
  return false;
}
