// Adding, deleting, renaming and moving people, and their places.
#include <algorithm>

#include "host/base/text.h"
#include "maker/people/people_index.h"
#include "maker/people/records.h"
#include "maker/people/short_name.h"
#include "maker/people/store_names.h"
#include "maker/people/texts.h"
#include "maker/people/user_store.h"

using List = SSharedFileLock::List;
using Kind = SRosterChange::Kind;

struct SUserStore::Level {
  SRosterLevel id;
  List list;
  int SStoreSettings::*limit;
  const char* subfolder;  // made in the folder of everybody new
  STextId word;           // "student"
  STextId failed;
  STextId full;
};
const SUserStore::Level SUserStore::kTeacherLevel = {
    SRosterLevel::kTeacher, List::kTeachers,        &SStoreSettings::maxTeachers, nullptr,
    text::kWordTeacher,     text::kTeacherNotAdded, text::kTooManyTeachers};
const SUserStore::Level SUserStore::kClassLevel = {
    SRosterLevel::kClass, List::kClasses,       &SStoreSettings::maxClasses, store::kStudentsFolder,
    text::kWordClass,     text::kClassNotAdded, text::kTooManyClasses};
const SUserStore::Level SUserStore::kStudentLevel = {
    SRosterLevel::kStudent, List::kStudents,        &SStoreSettings::maxStudents, nullptr,
    text::kWordStudent,     text::kStudentNotAdded, text::kTooManyStudents};

enum class SUserStore::Outcome {
  kDone,
  kUnfinished,  // has happened, but its note is left
  kNameTaken,
  kFull,
  kFolderFailed,  // his folder could not be made, or deleted
  kNotSaved,
  kLocked,  // the user gave up waiting for somebody else
};

namespace {

// Makes a folder that wasn't there: of two programs that try at once, one fails.
bool CreateNewFolder(const SString& path) {
  return !SFileSpec::IsLookOnly() && host::CreateFolder(path);
}

void Remove(const SString& folderName, SLoginList* list) {
  if (!list) return;
  std::erase_if(*list,
                [&](const auto& other) { return other.folderName.CompareNoCase(folderName) == 0; });
}

// The folder of a person; it doesn't exist when the record is damaged.
SFileSpec FolderOf(const SLoginNameObj& person, SFileSpec parent) {
  if (!IsPlainName(person.folderName) || !parent.SetChild(person.folderName)) parent.Clear();
  return parent;
}

SLoginNameObj Trimmed(SLoginNameObj person) {
  person.firstName.Trim();
  person.lastName.Trim();
  return person;
}

bool IsFull(const SLoginList& list, int limit) { return limit >= 0 && std::ssize(list) >= limit; }

// Who has that folder now.
std::optional<SLoginNameObj> FindOwner(const SFileSpec& folder) {
  SFileSpec parent = folder;
  if (!parent.SetToParent()) return std::nullopt;
  SIndexObj index;
  ReadIndexFile(parent, &index);
  if (!FindByFolder(index.names, folder.GetName())) ReadVerifiedIndex(parent, &index);
  const SLoginNameObj* owner = FindByFolder(index.names, folder.GetName());
  return owner ? std::optional(*owner) : std::nullopt;
}

// Whether the folder itself keeps that name. The list may have another one when it was damaged.
bool IsCalled(const SFileSpec& own, const SLoginNameObj& name) {
  SString first, last;
  return ReadLongNameFile(own, &first, &last) && name.MatchesName(first, last);
}

SRosterChange MakeChange(Kind kind, SRosterLevel level, const SRosterPlace& from,
                         const SRosterPlace& to, const SFileSpec& fromFolder,
                         const SFileSpec& toFolder) {
  SRosterChange change{kind, level, from, to, fromFolder, toFolder, {}};
  change.ChooseAside();
  return change;
}

bool MoveFolder(const SRosterChange& change) {
  const SString from = change.fromFolder.GetPath(), to = change.toFolder.GetPath();
  if (host::Move(from, to)) return true;
  SFileSpec target = change.toFolder;
  const SString original = change.GetAsidePath(change.fromFolder);
  return target.SetToParent() && host::Move(from, original) && SFileSpec(original).CopyTo(target) &&
         host::Move(change.GetAsidePath(change.toFolder), to);
}

}  // namespace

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
    const auto place = FindPlace(SRosterLevel::kClass, FolderOf(*classLogin, classes));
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
  SFileSpec students = FolderOf(classLogin, GetClassesFolder());
  if (!students.SetChild(store::kStudentsFolder)) return std::nullopt;
  return ReadRollAt(SRosterLevel::kStudent, students);
}

// --- Telling the user. Never during a turn: others would wait for his answer.

SString SUserStore::GetAdvice() const {
  return SString().FormatArgs(text::kCheckSpaceAndRights, host::FromUtf8(dataFolder_.view()));
}

// `failure` is what is said when the change could not be saved. True when it has happened.
bool SUserStore::Report(const Level& level, Outcome outcome, const SString& name,
                        const SString& failure) {
  SString text;
  switch (outcome) {
    case Outcome::kDone:
    case Outcome::kLocked:
      break;
    case Outcome::kUnfinished:
      text = SString(text::kChangeUnfinished) + "\n\n" + GetAdvice();
      break;
    case Outcome::kNameTaken:
      text.FormatArgs(text::kNameTaken, level.word, name);
      break;
    case Outcome::kFull:
      text.Format(level.full, name, settings_.*level.limit);
      break;
    case Outcome::kFolderFailed:
    case Outcome::kNotSaved:
      text = failure;
      break;
  }
  if (!text.IsEmpty()) dialogs_->Announce(text);
  return outcome == Outcome::kDone || outcome == Outcome::kUnfinished;
}

SString SUserStore::DescribeFailure(STextId text, const Level& level, const SString& name) const {
  return SString().FormatArgs(text, level.word, name) + "\n\n" + GetAdvice();
}

// --- Adding

// Makes a folder that nobody else has, unless somebody of that name is there: `person` is then he.
SUserStore::Outcome SUserStore::ClaimFolder(const Level& level, const SFileSpec& parent,
                                            SLoginNameObj* person) {
  SIndexObj index;
  if (!ReadVerifiedIndex(parent, &index)) return Outcome::kNotSaved;
  if (const SLoginNameObj* there = FindByName(index.names, person->firstName, person->lastName)) {
    *person = *there;
    return Outcome::kNameTaken;
  }
  if (IsFull(index.names, settings_.*level.limit)) return Outcome::kFull;
  SString path;
  do {
    bool found;
    person->folderName = MakeShortFolderName(parent, person->firstName, person->lastName, &found);
    if (found) return Outcome::kNameTaken;
    path = parent.GetPath() + person->folderName;
    if (!person->folderName.IsEmpty() && CreateNewFolder(path)) return Outcome::kDone;
    // If the folder is there now, another program was faster: look for the next name.
  } while (!person->folderName.IsEmpty() && SFileSpec(path).Exists());
  return Outcome::kFolderFailed;
}

bool SUserStore::TellAdded(const Level& level, const SFileSpec& folder,
                           const SLoginNameObj& person) {
  if (level.id == SRosterLevel::kTeacher) return true;
  const SRosterPlace place =
      PlaceIn(FindPlaceOfList(level.id, folder).value_or(SRosterPlace()), level.id, person);
  return level.id == SRosterLevel::kClass ? events_->OnClassAdded(place)
                                          : events_->OnStudentAdded(place);
}

// It needs no note: he has nothing yet, and is there as soon as his folder has his name in it.
SUserStore::Outcome SUserStore::TryToAdd(const Level& level, const SFileSpec& folder,
                                         SLoginNameObj* person) {
  SSharedFileLock indexLock(*this, folder, store::kIndexFile);
  indexLock.SetListTexts(level.list);
  if (!folder.Exists() || !indexLock.Acquire()) return Outcome::kNotSaved;
  const Outcome claim = ClaimFolder(level, folder, person);
  if (claim != Outcome::kDone) return claim;

  SFileSpec own = FolderOf(*person, folder);
  SFileSpec subfolder = own;
  const bool isComplete =
      (!level.subfolder || (subfolder.SetChild(level.subfolder) && subfolder.CreateFolder())) &&
      WriteLongNameFile(own, person->firstName, person->lastName) &&
      TellAdded(level, folder, *person) && AddIndexEntry(folder, *person);
  if (isComplete) return Outcome::kDone;
  own.Delete(true);
  return Outcome::kNotSaved;
}

bool SUserStore::ReportAdding(const Level& level, Outcome outcome, const SFileSpec& folder,
                              const SString& name) {
  if (outcome == Outcome::kNameTaken) return true;
  SString failure = SString().Format(level.failed, name) + "\n\n" + GetAdvice();
  if (outcome == Outcome::kFolderFailed) {
    failure.FormatArgs(text::kFolderNotMade, level.word, name, folder.GetPath());
  }
  return Report(level, outcome, name, failure);
}

// For those whom the store needs in order to have a folder to give, so also in the midst of a
// change.
bool SUserStore::AddMissing(const Level& level, const SFileSpec& folder, const SString& name,
                            SLoginNameObj* added) {
  SLoginNameObj person{name, "", ""};
  const bool isThere = ReportAdding(level, TryToAdd(level, folder, &person), folder, name);
  if (added) *added = person;
  return isThere;
}

// A change that is left to finish may be about this very name.
SUserStore::Outcome SUserStore::FinishAndAdd(const Level& level, const SFileSpec& folder,
                                             SLoginNameObj* person) {
  *person = Trimmed(*person);
  return SRosterTurn::FinishNotedChange(*this) ? TryToAdd(level, folder, person)
                                               : Outcome::kNotSaved;
}

bool SUserStore::AddPerson(const Level& level, const SFileSpec& folder, SLoginNameObj person,
                           SLoginNameObj* added) {
  if (!folder.Exists()) return false;
  const Outcome outcome = FinishAndAdd(level, folder, &person);
  if (added) *added = person;
  return ReportAdding(level, outcome, folder, person.GetDisplayName());
}

bool SUserStore::AddTeacher(const SString& name, SLoginNameObj* added) {
  return settings_.HasTeachers() &&
         AddPerson(kTeacherLevel, GetTeachersFolder(), {name, "", ""}, added);
}

bool SUserStore::AddClass(const SString& name, SLoginNameObj* added) {
  return AddPerson(kClassLevel, GetClassesFolder(), {name, "", ""}, added);
}

bool SUserStore::AddStudent(const SLoginNameObj& classLogin, const SString& first,
                            const SString& last, SLoginNameObj* added) {
  return AddPerson(kStudentLevel, GetStudentsFolder(classLogin), {first, last, ""}, added);
}

// --- Admitting

SAdmission SUserStore::ToAdmission(const Level& level, Outcome outcome, const SString& name) {
  switch (outcome) {
    case Outcome::kDone:
    case Outcome::kUnfinished:
      return SAdmission::kAdded;
    case Outcome::kNameTaken:
      return SAdmission::kWasThere;
    case Outcome::kFull:
      Report(level, outcome, name, {});
      return SAdmission::kNoRoom;
    default:
      return SAdmission::kFailed;
  }
}

SAdmission SUserStore::AdmitTeacher(const SString& name, SLoginNameObj* teacher) {
  if (!settings_.HasTeachers()) return SAdmission::kFailed;
  *teacher = {name, "", ""};
  return ToAdmission(kTeacherLevel, FinishAndAdd(kTeacherLevel, GetTeachersFolder(), teacher),
                     name);
}

SAdmission SUserStore::AdmitClass(const SString& name, SLoginNameObj* classLogin) {
  *classLogin = {name, "", ""};
  return ToAdmission(kClassLevel, FinishAndAdd(kClassLevel, GetClassesFolder(), classLogin), name);
}

SUserStore::Outcome SUserStore::TryToAdmit(const SFileSpec& students, SLoginNameObj student,
                                           const Furnish& furnish) {
  SSharedFileLock indexLock(*this, students, store::kIndexFile);
  indexLock.SetListTexts(List::kStudents, true);
  if (!students.Exists() || !indexLock.Acquire()) return Outcome::kLocked;
  SRosterTurn turn(*this);
  const std::optional<SRoll> roll = ReadRollAt(SRosterLevel::kStudent, students);
  if (!turn || !roll) return Outcome::kNotSaved;
  if (FindByName(roll->people, student.firstName, student.lastName)) return Outcome::kNameTaken;
  if (IsFull(roll->people, settings_.maxStudents)) return Outcome::kFull;

  student.folderName = MakeFreeFolderName(students, student.firstName, student.lastName);
  const SFileSpec own = FolderOf(student, students);
  const SRosterPlace place = PlaceIn(roll->place, SRosterLevel::kStudent, student);
  // He brings his own results, and only these may go when he can't be brought in.
  if (!own.IsValid() || !turn.MakeRoom(SRosterLevel::kStudent, place)) {
    return Outcome::kNotSaved;
  }
  const SRosterChange change =
      MakeChange(Kind::kComeOrGo, SRosterLevel::kStudent, place, place, own, own);
  const bool isThere = turn.Carry(change, [&] {
    SFileSpec aside(change.GetAsidePath(own));
    return aside.CreateFolder() && WriteLongNameFile(aside, student.firstName, student.lastName) &&
           furnish(student, aside) && events_->OnStudentAdded(place) &&
           host::Move(aside.GetPath(), own.GetPath());
  });
  return !isThere ? Outcome::kNotSaved : turn ? Outcome::kDone : Outcome::kUnfinished;
}

SAdmission SUserStore::AdmitStudent(const SLoginNameObj& classLogin, const SString& first,
                                    const SString& last, const Furnish& furnish) {
  const SLoginNameObj student = Trimmed({first, last, ""});
  return ToAdmission(kStudentLevel, TryToAdmit(GetStudentsFolder(classLogin), student, furnish),
                     student.GetDisplayName());
}

// --- Deleting

// `ownLock` has its file within the folder. `folder` then is what could not be deleted.
SUserStore::Outcome SUserStore::TryToDelete(const Level& level, SFileSpec* folder,
                                            SSharedFileLock* ownLock) {
  SRosterTurn turn(*this);
  const std::optional<SRosterPlace> place = FindPlace(level.id, *folder);
  if (!turn || !place) return Outcome::kNotSaved;
  const SRosterChange change =
      MakeChange(Kind::kComeOrGo, level.id, *place, *place, *folder, *folder);
  const SString aside = change.GetAsidePath(*folder);
  Outcome failure = Outcome::kNotSaved;
  const bool isGone = turn.Carry(change, [&] {
    ownLock->Release();
    failure = Outcome::kFolderFailed;
    return IsMissing(folder->GetPath()) || host::Move(folder->GetPath(), aside);
  });
  if (!isGone) return failure;
  if (!turn) return Outcome::kUnfinished;
  folder->SetPath(aside);
  return folder->Exists() ? Outcome::kFolderFailed : Outcome::kDone;
}

bool SUserStore::DeleteFolder(const Level& level, const SLoginNameObj& person, SFileSpec folder,
                              SSharedFileLock* ownLock, bool* cancelled) {
  const Outcome outcome = TryToDelete(level, &folder, ownLock);
  return ReportDeleting(level, outcome, person, folder, cancelled);
}

// `folder` is what could not be deleted.
bool SUserStore::ReportDeleting(const Level& level, Outcome outcome, const SLoginNameObj& person,
                                const SFileSpec& folder, bool* cancelled) {
  const SString name = person.GetDisplayName();
  SString failure = DescribeFailure(text::kNotDeleted, level, name);
  if (outcome == Outcome::kFolderFailed) {
    failure.FormatArgs(text::kFolderNotDeleted, level.word, name, folder.GetPath());
  }
  if (!cancelled || outcome == Outcome::kDone || outcome == Outcome::kUnfinished) {
    return Report(level, outcome, name, failure);
  }
  *cancelled = !dialogs_->Ask(SStoreQuestion::kCannotDelete, failure);
  return false;
}

bool SUserStore::DeleteStudentFolder(const SFileSpec& students, const SLoginNameObj& student,
                                     bool* cancelled) {
  const SFileSpec folder = FolderOf(student, students);
  if (!folder.IsValid()) return false;
  // Without his folder he may still be listed, and have results.
  const bool hasFolder = !IsMissing(folder.GetPath());
  if (!hasFolder && !FindOwner(folder)) return true;
  SSharedFileLock ownLock(*this, folder, store::kIndexFile);
  ownLock.SetListTexts(List::kStudents, true);
  if (cancelled) ownLock.SetAskOnFailure();
  if (hasFolder && !ownLock.Acquire()) {
    if (cancelled) *cancelled = ownLock.WasCancelled();
    return false;
  }
  return DeleteFolder(kStudentLevel, student, folder, &ownLock, cancelled);
}

bool SUserStore::DeleteStudent(const SLoginNameObj& classLogin, const SLoginNameObj& student,
                               SLoginList* list, bool* cancelled) {
  const SLoginNameObj deleted = student;  // it may lie in the list
  const SFileSpec students = GetStudentsFolder(classLogin);
  if (!students.Exists()) return false;
  SSharedFileLock indexLock(*this, students, store::kIndexFile);
  indexLock.SetListTexts(List::kClasses, true);
  if (!indexLock.Acquire() || !DeleteStudentFolder(students, deleted, cancelled)) return false;
  Remove(deleted.folderName, list);
  return true;
}

bool SUserStore::DeleteClassFolder(const SFileSpec& classes, const SLoginNameObj& classLogin,
                                   bool* cancelled) {
  const SFileSpec folder = FolderOf(classLogin, classes);
  SFileSpec students = folder;
  students.SetChild(store::kStudentsFolder);
  if (!folder.Exists() || !students.Exists()) return false;
  SSharedFileLock studentsLock(*this, students, store::kIndexFile);
  studentsLock.SetListTexts(List::kClasses, true);
  if (cancelled) studentsLock.SetAskOnFailure();
  if (!studentsLock.Acquire()) {
    if (cancelled) *cancelled = studentsLock.WasCancelled();
    return false;
  }

  // As many students as possible go; the class goes only when all are gone.
  SLoginList list;
  if (!ReadList(students, List::kStudents, true, false, &list)) {
    return ReportDeleting(kClassLevel, Outcome::kFolderFailed, classLogin, students, cancelled);
  }
  bool areAllGone = true;
  bool isCancelled = false;
  for (const SLoginNameObj& student : list) {
    areAllGone &= DeleteStudentFolder(students, student, &isCancelled);
    if (isCancelled) break;
  }
  if (cancelled) *cancelled = isCancelled;
  return areAllGone && DeleteFolder(kClassLevel, classLogin, folder, &studentsLock, cancelled);
}

bool SUserStore::DeleteClass(const SLoginNameObj& classLogin, SLoginList* list, bool* cancelled) {
  const SLoginNameObj deleted = classLogin;
  const SFileSpec classes = GetClassesFolder();
  if (!classes.Exists()) return false;
  SSharedFileLock indexLock(*this, classes, store::kIndexFile);
  indexLock.SetListTexts(List::kClasses, true);
  if (!indexLock.Acquire() || !DeleteClassFolder(classes, deleted, cancelled)) return false;
  Remove(deleted.folderName, list);
  return true;
}

bool SUserStore::DeleteTeacher(const SLoginNameObj& teacher, SLoginList* list) {
  if (!settings_.HasTeachers()) return false;
  const SLoginNameObj deleted = teacher;
  const SFileSpec teachers = GetTeachersFolder();
  SSharedFileLock indexLock(*this, teachers, store::kIndexFile);
  indexLock.SetListTexts(List::kTeachers, true);
  if (!teachers.Exists() || !indexLock.Acquire()) return false;
  const SFileSpec folder = FolderOf(deleted, teachers);
  if (!folder.Exists()) return false;

  SFileSpec classes = folder;
  classes.SetChild(GetClassesFolderName());
  SSharedFileLock classesLock(*this, classes, store::kIndexFile);
  classesLock.SetListTexts(List::kClasses, true);
  if (classes.Exists()) {
    if (!classesLock.Acquire()) return false;
    SLoginList classList;
    if (!ReadList(classes, List::kClasses, true, false, &classList)) {
      return ReportDeleting(kTeacherLevel, Outcome::kFolderFailed, deleted, classes, nullptr);
    }
    bool areAllGone = true;
    bool isCancelled = false;
    for (const SLoginNameObj& classLogin : classList) {
      areAllGone &= DeleteClassFolder(classes, classLogin, &isCancelled);
      if (isCancelled) break;
    }
    if (!areAllGone) return false;
  }
  if (!DeleteFolder(kTeacherLevel, deleted, folder, &classesLock, nullptr)) return false;
  if (teacher_ && teacher_->folderName.CompareNoCase(deleted.folderName) == 0) teacher_.reset();
  Remove(deleted.folderName, list);
  return true;
}

// --- Renaming

// `renamed` has the folder of him who is meant.
SUserStore::Outcome SUserStore::TryToRename(const Level& level, const SFileSpec& folder,
                                            const SLoginNameObj& renamed) {
  const SFileSpec own = FolderOf(renamed, folder);
  if (!own.Exists()) return Outcome::kNotSaved;
  SSharedFileLock indexLock(*this, folder, store::kIndexFile);
  SSharedFileLock ownLock(*this, own, store::kIndexFile);
  for (SSharedFileLock* lock : {&indexLock, &ownLock}) lock->SetListTexts(level.list);
  if (!indexLock.Acquire() || !ownLock.Acquire()) return Outcome::kLocked;

  SRosterTurn turn(*this);
  const std::optional<SRoll> roll = ReadRollAt(level.id, folder);
  const SLoginNameObj* old = roll ? FindByFolder(roll->people, renamed.folderName) : nullptr;
  if (!turn || !old) return Outcome::kNotSaved;
  const SLoginNameObj* namesake = FindByName(roll->people, renamed.firstName, renamed.lastName);
  if (namesake && namesake != old) return Outcome::kNameTaken;
  const SRosterPlace to = PlaceIn(roll->place, level.id, renamed);
  if (!namesake && !IsCalled(own, renamed) && !turn.MakeRoom(level.id, to)) {
    return Outcome::kNotSaved;
  }
  const SRosterChange change =
      MakeChange(Kind::kRename, level.id, PlaceIn(roll->place, level.id, *old), to, own, own);
  if (!turn.Carry(change, [&] { return AddIndexEntry(folder, renamed); })) {
    return Outcome::kNotSaved;
  }
  return turn ? Outcome::kDone : Outcome::kUnfinished;
}

bool SUserStore::RenamePerson(const Level& level, const SFileSpec& folder, SLoginNameObj old,
                              const SString& first, const SString& last, SLoginList* list) {
  const SLoginNameObj renamed = Trimmed({first, last, old.folderName});
  if (!folder.Exists() ||
      !Report(level, TryToRename(level, folder, renamed), renamed.GetDisplayName(),
              DescribeFailure(text::kNotRenamed, level, old.GetDisplayName()))) {
    return false;
  }
  if (list) {
    std::ranges::replace_if(
        *list, [&](const SLoginNameObj& entry) { return entry.IsSameAs(old); }, renamed);
  }
  return true;
}

bool SUserStore::RenameTeacher(const SLoginNameObj& teacher, SLoginList* list,
                               const SString& name) {
  const bool isCurrent = teacher_ && teacher_->IsSameAs(teacher);
  if (!settings_.HasTeachers() ||
      !RenamePerson(kTeacherLevel, GetTeachersFolder(), teacher, name, "", list)) {
    return false;
  }
  if (isCurrent) teacher_ = Trimmed({name, "", teacher_->folderName});
  return true;
}

bool SUserStore::RenameClass(const SLoginNameObj& classLogin, SLoginList* list,
                             const SString& name) {
  return RenamePerson(kClassLevel, GetClassesFolder(), classLogin, name, "", list);
}

bool SUserStore::RenameStudent(const SLoginNameObj& classLogin, const SLoginNameObj& student,
                               SLoginList* list, const SString& first, const SString& last) {
  return RenamePerson(kStudentLevel, GetStudentsFolder(classLogin), student, first, last, list);
}

// --- Moving

SUserStore::Outcome SUserStore::TryToMove(const Level& level, const SFileSpec& from,
                                          const SFileSpec& to, const SLoginNameObj& person) {
  const SFileSpec own = FolderOf(person, from);
  if (!own.Exists()) return Outcome::kNotSaved;
  SSharedFileLock fromLock(*this, from, store::kIndexFile);
  SSharedFileLock toLock(*this, to, store::kIndexFile);
  SSharedFileLock ownLock(*this, own, store::kIndexFile);
  for (SSharedFileLock* lock : {&fromLock, &toLock}) lock->SetListTexts(List::kClasses, true);
  ownLock.SetListTexts(level.list, true);
  if (!fromLock.Acquire() || !toLock.Acquire() || !ownLock.Acquire()) return Outcome::kLocked;

  SRosterTurn turn(*this);
  const std::optional<SRoll> here = ReadRollAt(level.id, from), there = ReadRollAt(level.id, to);
  const SLoginNameObj* old = here ? FindByFolder(here->people, person.folderName) : nullptr;
  if (!turn || !old || !there) return Outcome::kNotSaved;
  if (FindByName(there->people, old->firstName, old->lastName)) return Outcome::kNameTaken;
  if (IsFull(there->people, settings_.*level.limit)) return Outcome::kFull;

  // The folder keeps its name unless somebody there, whoever it is, has it.
  SLoginNameObj moved = *old;
  if (FolderOf(moved, to).Exists()) {
    moved.folderName = MakeFreeFolderName(to, moved.firstName, moved.lastName);
  }
  const SFileSpec target = FolderOf(moved, to);
  const SRosterPlace place = PlaceIn(there->place, level.id, moved);
  if (!target.IsValid() || !turn.MakeRoom(level.id, place)) {
    return Outcome::kNotSaved;
  }
  const SRosterChange change =
      MakeChange(Kind::kMove, level.id, PlaceIn(here->place, level.id, *old), place, own, target);
  const bool hasMoved = turn.Carry(change, [&] {
    ownLock.Release();
    return MoveFolder(change);
  });
  return !hasMoved ? Outcome::kNotSaved : turn ? Outcome::kDone : Outcome::kUnfinished;
}

bool SUserStore::MovePerson(const Level& level, const SFileSpec& from, const SFileSpec& to,
                            SLoginNameObj person, SLoginList* list) {
  const SString name = person.GetDisplayName();
  if (!from.Exists() || !to.Exists() || from == to ||
      !Report(level, TryToMove(level, from, to, person), name,
              DescribeFailure(text::kNotMoved, level, name))) {
    return false;
  }
  Remove(person.folderName, list);
  return true;
}

bool SUserStore::MoveStudentToClass(const SLoginNameObj& from, const SLoginNameObj& to,
                                    const SLoginNameObj& student, SLoginList* list) {
  const SFileSpec source = GetStudentsFolder(from);
  return MovePerson(kStudentLevel, source, GetStudentsFolder(to), student, list);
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
  return MovePerson(kStudentLevel, GetStudentsFolder(fromClass), target, student, list);
}

bool SUserStore::MoveClassToTeacher(const SLoginNameObj& fromTeacher,
                                    const SLoginNameObj& toTeacher, const SLoginNameObj& classLogin,
                                    SLoginList* list) {
  if (!settings_.HasTeachers()) return false;
  const SLoginNameObj sourceTeacher = fromTeacher;  // it may be the current one
  SetCurrentTeacher(&toTeacher);
  const SFileSpec target = GetClassesFolder();
  SetCurrentTeacher(&sourceTeacher);
  const SFileSpec source = GetClassesFolder();

  // None of the students may be at work.
  SLoginList students;
  const SFileSpec studentsFolder = GetStudentsFolder(classLogin);
  if (!ReadStudentList(&students, classLogin)) return false;
  for (const SLoginNameObj& student : students) {
    SSharedFileLock studentLock(*this, FolderOf(student, studentsFolder), store::kIndexFile);
    studentLock.SetListTexts(List::kStudents, true);
    if (!studentLock.Acquire()) return false;
  }
  return MovePerson(kClassLevel, source, target, classLogin, list);
}
