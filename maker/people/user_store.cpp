#include "maker/people/user_store.h"

#include "host/base/text.h"
#include "maker/people/data_sources.h"
#include "maker/people/password_store.h"
#include "maker/people/people_index.h"
#include "maker/people/records.h"
#include "maker/people/roster_editor.h"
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

// Whether no store is in that place. A disk that isn't connected leaves no folder, or an empty one.
// Where people are listed, as nearly always, not all that is there needs to be looked at.
bool IsVacant(const SString& folder) {
  if (HasIndexEntries(SFileSpec(folder))) return false;
  const auto entries = host::ListWholeFolder(folder.view());
  return entries ? entries->empty() : IsMissing(folder);
}

SFileSpec FindStudentsFolder(const SFileSpec& classes, const SLoginNameObj& classLogin) {
  SFileSpec folder = GetPersonFolder(classes, classLogin);
  if (!folder.SetChild(store::kStudentsFolder)) folder.Clear();
  return folder;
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

SRosterEditor EditTeachers(SUserStore& store) {
  return {store, SRosterLevel::kTeacher, store.GetTeachersFolder()};
}
SRosterEditor EditClasses(SUserStore& store) {
  return {store, SRosterLevel::kClass, store.GetClassesFolder()};
}
SRosterEditor EditStudents(SUserStore& store, const SLoginNameObj& classLogin) {
  return {store, SRosterLevel::kStudent, store.GetStudentsFolder(classLogin)};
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

// Whether there are people, but not here. A new store in their place would take in what they do
// today, and leave the teacher's functions to whoever comes first.
bool SUserStore::IsGone() const {
  const SString folder = dataFolder_ + GetClassesFolderName() + host::kSeparator;
  return IsVacant(folder) && IsDataSource(folder);
}

bool SUserStore::ProvideStoreFolder(SFileSpec* folder) {
  if (folder->Exists() && !IsVacant(folder->GetPath())) return true;
  if (IsGone()) {
    folder->Clear();
    return false;
  }
  return !SFileSpec::IsLookOnly() && folder->CreateFolder() && SetUpStoreFolder(folder);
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
      SRosterEditor(*this, SRosterLevel::kTeacher, folder)
          .AddMissing(MakeDefaultTeacherLogin().firstName, nullptr);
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
  if (HasIndexEntries(classes)) return true;
  // A damaged index comes back from the folders.
  SIndexObj index;
  ReadVerifiedIndex(classes, &index);
  if (!index.names.empty()) return true;
  const SLoginNameObj standard = MakeDefaultClassLogin();
  const SFileSpec folder(classes.GetPath() + standard.folderName);
  if (!folder.Exists()) {
    return SRosterEditor(*this, SRosterLevel::kClass, classes)
        .AddMissing(standard.firstName, nullptr);
  }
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
    SFileSpec folder = GetPersonFolder(classes, classLogin);
    if (!folder.Exists()) {
      // Somebody removed the folder by hand: the class gets a new one.
      SLoginNameObj added;
      const bool isThere = SRosterEditor(*this, SRosterLevel::kClass, classes)
                               .AddMissing(classLogin.GetDisplayName(), &added);
      folder = isThere ? GetPersonFolder(classes, added) : SFileSpec();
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

bool SUserStore::LookUpStudents(SLoginList* list, const SLoginNameObj& classLogin) {
  return ReadPeople(FindStudentsFolder(GetClassesFolder(), classLogin), list);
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

// --- Places

std::optional<SRosterPlace> SUserStore::FindPlaceOfList(SRosterLevel level,
                                                        SFileSpec folder) const {
  if (level == SRosterLevel::kTeacher) return SRosterPlace();
  if (level == SRosterLevel::kClass && !settings_.HasTeachers()) {
    return PlaceIn({}, SRosterLevel::kTeacher, MakeDefaultTeacherLogin());
  }
  if (!folder.SetToParent()) return std::nullopt;
  return FindPlace(level == SRosterLevel::kClass ? SRosterLevel::kTeacher : SRosterLevel::kClass,
                   folder);
}

std::optional<SRosterPlace> SUserStore::FindPlace(SRosterLevel level, SFileSpec folder) const {
  const std::optional<SLoginNameObj> owner = FindOwner(folder);
  if (!owner || !folder.SetToParent()) return std::nullopt;
  const std::optional<SRosterPlace> list = FindPlaceOfList(level, folder);
  return list ? std::optional(PlaceIn(*list, level, *owner)) : std::nullopt;
}

SRosterPlace SUserStore::GetPlace(const SLoginNameObj* classLogin) {
  const SFileSpec classes = GetClassesFolder();
  if (classLogin) {
    const auto place = FindPlace(SRosterLevel::kClass, GetPersonFolder(classes, *classLogin));
    if (place) return *place;
  }
  const SLoginNameObj teacher = teacher_.value_or(MakeDefaultTeacherLogin());
  const SRosterPlace list = FindPlaceOfList(SRosterLevel::kClass, classes)
                                .value_or(PlaceIn({}, SRosterLevel::kTeacher, teacher));
  return classLogin ? PlaceIn(list, SRosterLevel::kClass, *classLogin) : list;
}

std::optional<SRoll> SUserStore::ReadRollAt(SRosterLevel level, const SFileSpec& folder) {
  SLoginList people;
  const std::optional<SRosterPlace> place = FindPlaceOfList(level, folder);
  if (!place || !ReadPeople(folder, &people)) return std::nullopt;
  return SRoll{*place, std::move(people)};
}

std::optional<SRoll> SUserStore::ReadTeacherRoll() {
  return ReadRollAt(SRosterLevel::kTeacher, GetTeachersFolder());
}

std::optional<SRoll> SUserStore::ReadClassRoll() {
  return ReadRollAt(SRosterLevel::kClass, GetClassesFolder());
}

std::optional<SRoll> SUserStore::ReadStudentRoll(const SLoginNameObj& classLogin) {
  return ReadRollAt(SRosterLevel::kStudent, FindStudentsFolder(GetClassesFolder(), classLogin));
}

// --- Changes

SString SUserStore::GetAdvice() const {
  return SString().FormatArgs(text::kCheckSpaceAndRights, host::FromUtf8(dataFolder_.view()));
}

bool SUserStore::AddTeacher(const SString& name, SLoginNameObj* added) {
  return settings_.HasTeachers() && EditTeachers(*this).Add({name, "", ""}, added);
}

bool SUserStore::AddClass(const SString& name, SLoginNameObj* added) {
  return EditClasses(*this).Add({name, "", ""}, added);
}

bool SUserStore::AddStudent(const SLoginNameObj& classLogin, const SString& first,
                            const SString& last, SLoginNameObj* added) {
  return EditStudents(*this, classLogin).Add({first, last, ""}, added);
}

SAdmission SUserStore::AdmitTeacher(const SString& name, SLoginNameObj* teacher) {
  if (!settings_.HasTeachers()) return SAdmission::kFailed;
  *teacher = {name, "", ""};
  return EditTeachers(*this).Admit(teacher);
}

SAdmission SUserStore::AdmitClass(const SString& name, SLoginNameObj* classLogin) {
  *classLogin = {name, "", ""};
  return EditClasses(*this).Admit(classLogin);
}

SAdmission SUserStore::AdmitStudent(const SLoginNameObj& classLogin, const SString& first,
                                    const SString& last, const Furnish& furnish) {
  return EditStudents(*this, classLogin).AdmitStudent({first, last, ""}, furnish);
}

bool SUserStore::DeleteTeacher(const SLoginNameObj& teacher, SLoginList* list) {
  const bool isCurrent = teacher_ && teacher_->folderName.CompareNoCase(teacher.folderName) == 0;
  if (!settings_.HasTeachers() || !EditTeachers(*this).Delete(teacher, list, nullptr)) return false;
  if (isCurrent) teacher_.reset();
  return true;
}

bool SUserStore::DeleteClass(const SLoginNameObj& classLogin, SLoginList* list, bool* cancelled) {
  return EditClasses(*this).Delete(classLogin, list, cancelled);
}

bool SUserStore::DeleteStudent(const SLoginNameObj& classLogin, const SLoginNameObj& student,
                               SLoginList* list, bool* cancelled) {
  return EditStudents(*this, classLogin).Delete(student, list, cancelled);
}

bool SUserStore::RenameTeacher(const SLoginNameObj& teacher, SLoginList* list,
                               const SString& name) {
  const bool isCurrent = teacher_ && teacher_->IsSameAs(teacher);
  if (!settings_.HasTeachers() || !EditTeachers(*this).Rename(teacher, list, name, "")) {
    return false;
  }
  if (isCurrent) {
    teacher_ = SLoginNameObj{name, "", teacher_->folderName};
    teacher_->firstName.Trim();
  }
  return true;
}

bool SUserStore::RenameClass(const SLoginNameObj& classLogin, SLoginList* list,
                             const SString& name) {
  return EditClasses(*this).Rename(classLogin, list, name, "");
}

bool SUserStore::RenameStudent(const SLoginNameObj& classLogin, const SLoginNameObj& student,
                               SLoginList* list, const SString& first, const SString& last) {
  return EditStudents(*this, classLogin).Rename(student, list, first, last);
}

bool SUserStore::MoveStudentToClass(const SLoginNameObj& from, const SLoginNameObj& to,
                                    const SLoginNameObj& student, SLoginList* list) {
  return EditStudents(*this, from).Move(student, list, GetStudentsFolder(to));
}

bool SUserStore::MoveStudentToTeacherClass(const SLoginNameObj& fromTeacher,
                                           const SLoginNameObj& toTeacher,
                                           const SLoginNameObj& fromClass,
                                           const SLoginNameObj& toClass,
                                           const SLoginNameObj& student, SLoginList* list) {
  const SLoginNameObj sourceTeacher = fromTeacher;  // it may be the current one
  SetCurrentTeacher(&toTeacher);
  const SFileSpec target = GetStudentsFolder(toClass);
  SetCurrentTeacher(&sourceTeacher);
  return EditStudents(*this, fromClass).Move(student, list, target);
}

bool SUserStore::MoveClassToTeacher(const SLoginNameObj& fromTeacher,
                                    const SLoginNameObj& toTeacher, const SLoginNameObj& classLogin,
                                    SLoginList* list) {
  if (!settings_.HasTeachers()) return false;
  const SLoginNameObj sourceTeacher = fromTeacher;  // it may be the current one
  SetCurrentTeacher(&toTeacher);
  const SFileSpec target = GetClassesFolder();
  SetCurrentTeacher(&sourceTeacher);
  return EditStudents(*this, classLogin).WaitForEverybody() &&
         EditClasses(*this).Move(classLogin, list, target);
}
