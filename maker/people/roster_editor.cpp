#include "maker/people/roster_editor.h"

#include <algorithm>

#include "host/base/text.h"
#include "maker/people/people_index.h"
#include "maker/people/records.h"
#include "maker/people/short_name.h"
#include "maker/people/store_names.h"
#include "maker/people/texts.h"

using List = SSharedFileLock::List;
using Kind = SRosterChange::Kind;

struct SRosterEditor::Level {
  SRosterLevel id;
  List list;
  int SStoreSettings::*limit;
  const char* subfolder;  // made in the folder of everybody new
  STextId word;           // "student"
  STextId failed;
  STextId full;
};
// Indexed by SRosterLevel.
const SRosterEditor::Level SRosterEditor::kLevels[] = {
    {SRosterLevel::kTeacher, List::kTeachers, &SStoreSettings::maxTeachers, nullptr,
     text::kWordTeacher, text::kTeacherNotAdded, text::kTooManyTeachers},
    {SRosterLevel::kClass, List::kClasses, &SStoreSettings::maxClasses, store::kStudentsFolder,
     text::kWordClass, text::kClassNotAdded, text::kTooManyClasses},
    {SRosterLevel::kStudent, List::kStudents, &SStoreSettings::maxStudents, nullptr,
     text::kWordStudent, text::kStudentNotAdded, text::kTooManyStudents}};

enum class SRosterEditor::Outcome {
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

SLoginNameObj Trimmed(SLoginNameObj person) {
  person.firstName.Trim();
  person.lastName.Trim();
  return person;
}

bool IsFull(const SLoginList& list, int limit) { return limit >= 0 && std::ssize(list) >= limit; }

// Whether the folder itself keeps that name. The list may have another one when it was damaged.
bool IsCalled(const SFileSpec& own, const SLoginNameObj& name) {
  SString first, last;
  return ReadLongNameFile(own, &first, &last) && name.MatchesName(first, last);
}

SRosterChange MakeChange(Kind kind, SRosterLevel level, const SRosterPlace& from,
                         const SRosterPlace& to, const SFileSpec& fromFolder,
                         const SFileSpec& toFolder, bool isNewcomer) {
  SRosterChange change{kind, level, from, to, fromFolder, toFolder, isNewcomer, {}};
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

// For a lock on what is about to be deleted.
bool AcquireToDelete(SSharedFileLock* lock, bool* cancelled) {
  if (cancelled) lock->SetAskOnFailure();
  const bool isHeld = lock->Acquire();
  if (!isHeld && cancelled) *cancelled = lock->WasCancelled();
  return isHeld;
}

}  // namespace

SRosterEditor::SRosterEditor(SUserStore& store, SRosterLevel level, const SFileSpec& folder)
    : store_(store), level_(kLevels[static_cast<int>(level)]), folder_(folder) {}

// --- Telling the user. Never during a turn: others would wait for his answer.

// `failure` is what is said when the change could not be saved. True when it has happened.
bool SRosterEditor::Report(Outcome outcome, const SString& name, const SString& failure) {
  SString text;
  switch (outcome) {
    case Outcome::kDone:
    case Outcome::kLocked:
      break;
    case Outcome::kUnfinished:
      text = SString(text::kChangeUnfinished) + "\n\n" + store_.GetAdvice();
      break;
    case Outcome::kNameTaken:
      text.FormatArgs(text::kNameTaken, level_.word, name);
      break;
    case Outcome::kFull:
      text.Format(level_.full, name, store_.GetSettings().*level_.limit);
      break;
    case Outcome::kFolderFailed:
    case Outcome::kNotSaved:
      text = failure;
      break;
  }
  if (!text.IsEmpty()) store_.GetDialogs().Announce(text);
  return outcome == Outcome::kDone || outcome == Outcome::kUnfinished;
}

SString SRosterEditor::DescribeFailure(STextId text, const SString& name) const {
  return SString().FormatArgs(text, level_.word, name) + "\n\n" + store_.GetAdvice();
}

// --- Adding

// Makes a folder that nobody else has, unless somebody of that name is there: `person` is then he.
SRosterEditor::Outcome SRosterEditor::ClaimFolder(SLoginNameObj* person) {
  SIndexObj index;
  if (!ReadVerifiedIndex(folder_, &index)) return Outcome::kNotSaved;
  if (const SLoginNameObj* there = FindByName(index.names, person->firstName, person->lastName)) {
    *person = *there;
    return Outcome::kNameTaken;
  }
  if (IsFull(index.names, store_.GetSettings().*level_.limit)) return Outcome::kFull;
  SString path;
  do {
    bool found;
    person->folderName = MakeShortFolderName(folder_, person->firstName, person->lastName, &found);
    if (found) return Outcome::kNameTaken;
    path = folder_.GetPath() + person->folderName;
    if (!person->folderName.IsEmpty() && CreateNewFolder(path)) return Outcome::kDone;
    // If the folder is there now, another program was faster: look for the next name.
  } while (!person->folderName.IsEmpty() && SFileSpec(path).Exists());
  return Outcome::kFolderFailed;
}

bool SRosterEditor::TellAdded(const SLoginNameObj& person) {
  if (level_.id == SRosterLevel::kTeacher) return true;
  const SRosterPlace list = store_.FindPlaceOfList(level_.id, folder_).value_or(SRosterPlace());
  const SRosterPlace place = PlaceIn(list, level_.id, person);
  return level_.id == SRosterLevel::kClass ? store_.events_->OnClassAdded(place)
                                           : store_.events_->OnStudentAdded(place);
}

// Somebody new is there as soon as his folder has his name in it.
SRosterEditor::Outcome SRosterEditor::TryToAdd(SLoginNameObj* person) {
  SSharedFileLock indexLock(store_, folder_, store::kIndexFile);
  indexLock.SetListTexts(level_.list);
  if (!folder_.Exists() || !indexLock.Acquire()) return Outcome::kNotSaved;
  const Outcome claim = ClaimFolder(person);
  if (claim != Outcome::kDone) return claim;

  SFileSpec own = GetPersonFolder(folder_, *person);
  SFileSpec subfolder = own;
  const bool isComplete =
      (!level_.subfolder || (subfolder.SetChild(level_.subfolder) && subfolder.CreateFolder())) &&
      WriteLongNameFile(own, person->firstName, person->lastName) && TellAdded(*person) &&
      AddIndexEntry(folder_, *person);
  if (isComplete) return Outcome::kDone;
  own.Delete(true);
  return Outcome::kNotSaved;
}

bool SRosterEditor::ReportAdding(Outcome outcome, const SString& name) {
  if (outcome == Outcome::kNameTaken) return true;
  SString failure = SString().Format(level_.failed, name) + "\n\n" + store_.GetAdvice();
  if (outcome == Outcome::kFolderFailed) {
    failure.FormatArgs(text::kFolderNotMade, level_.word, name,
                       host::FromUtf8(folder_.GetPath().view()));
  }
  return Report(outcome, name, failure);
}

bool SRosterEditor::AddMissing(const SString& name, SLoginNameObj* added) {
  SLoginNameObj person{name, "", ""};
  const bool isThere = ReportAdding(TryToAdd(&person), name);
  if (added) *added = person;
  return isThere;
}

// A change that is left to finish may be about this very name.
SRosterEditor::Outcome SRosterEditor::FinishAndAdd(SLoginNameObj* person) {
  *person = Trimmed(*person);
  return SRosterTurn::FinishNotedChange(store_) ? TryToAdd(person) : Outcome::kNotSaved;
}

bool SRosterEditor::Add(SLoginNameObj person, SLoginNameObj* added) {
  if (!folder_.Exists()) return false;
  const Outcome outcome = FinishAndAdd(&person);
  if (added) *added = person;
  return ReportAdding(outcome, person.GetDisplayName());
}

// --- Admitting

SAdmission SRosterEditor::ToAdmission(Outcome outcome, const SString& name) {
  switch (outcome) {
    case Outcome::kDone:
    case Outcome::kUnfinished:
      return SAdmission::kAdded;
    case Outcome::kNameTaken:
      return SAdmission::kWasThere;
    case Outcome::kFull:
      Report(outcome, name, {});
      return SAdmission::kNoRoom;
    default:
      return SAdmission::kFailed;
  }
}

SAdmission SRosterEditor::Admit(SLoginNameObj* person) {
  const SString name = person->GetDisplayName();
  return ToAdmission(FinishAndAdd(person), name);
}

SRosterEditor::Outcome SRosterEditor::TryToAdmit(SLoginNameObj student,
                                                 const SUserStore::Furnish& furnish) {
  SSharedFileLock indexLock(store_, folder_, store::kIndexFile);
  indexLock.SetListTexts(level_.list, true);
  if (!folder_.Exists() || !indexLock.Acquire()) return Outcome::kLocked;
  SRosterTurn turn(store_);
  const std::optional<SRoll> roll = store_.ReadRollAt(level_.id, folder_);
  if (!turn || !roll) return Outcome::kNotSaved;
  if (FindByName(roll->people, student.firstName, student.lastName)) return Outcome::kNameTaken;
  if (IsFull(roll->people, store_.GetSettings().*level_.limit)) return Outcome::kFull;

  student.folderName = MakeFreeFolderName(folder_, student.firstName, student.lastName);
  const SFileSpec own = GetPersonFolder(folder_, student);
  const SRosterPlace place = PlaceIn(roll->place, level_.id, student);
  if (!own.IsValid()) return Outcome::kNotSaved;
  // He brings his own results, and only these may go when he can't be brought in.
  const SRosterChange change = MakeChange(Kind::kComeOrGo, level_.id, place, place, own, own, true);
  const bool isThere = turn.Carry(change, [&] {
    SFileSpec aside(change.GetAsidePath(own));
    return aside.CreateFolder() && WriteLongNameFile(aside, student.firstName, student.lastName) &&
           furnish(student, aside) && store_.events_->OnStudentAdded(place) &&
           host::Move(aside.GetPath(), own.GetPath());
  });
  return !isThere ? Outcome::kNotSaved : turn ? Outcome::kDone : Outcome::kUnfinished;
}

SAdmission SRosterEditor::AdmitStudent(const SLoginNameObj& student,
                                       const SUserStore::Furnish& furnish) {
  const SLoginNameObj trimmed = Trimmed(student);
  return ToAdmission(TryToAdmit(trimmed, furnish), trimmed.GetDisplayName());
}

// --- Deleting

// `ownLock` has its file within the folder. Whoever can't be found any more is deleted, also when
// something of the folder is left aside.
SRosterEditor::Outcome SRosterEditor::TryToDelete(const SFileSpec& folder,
                                                  SSharedFileLock* ownLock) {
  SRosterTurn turn(store_);
  const std::optional<SRosterPlace> place = store_.FindPlace(level_.id, folder);
  if (!turn || !place) return Outcome::kNotSaved;
  SRosterChange change =
      MakeChange(Kind::kComeOrGo, level_.id, *place, *place, folder, folder, false);
  const SFileSpec students(folder.GetPath() + store::kStudentsFolder);
  if (level_.id == SRosterLevel::kClass && !store_.ReadPeople(students, &change.students)) {
    return Outcome::kNotSaved;
  }
  Outcome failure = Outcome::kNotSaved;
  const bool isGone = turn.Carry(change, [&] {
    ownLock->Release();
    failure = Outcome::kFolderFailed;
    return IsMissing(folder.GetPath()) || host::Move(folder.GetPath(), change.GetAsidePath(folder));
  });
  if (!isGone) return failure;
  return turn ? Outcome::kDone : Outcome::kUnfinished;
}

bool SRosterEditor::DeleteFolder(const SLoginNameObj& person, const SFileSpec& folder,
                                 SSharedFileLock* ownLock, bool* cancelled) {
  const Outcome outcome = TryToDelete(folder, ownLock);
  return ReportDeleting(outcome, person, folder, cancelled);
}

// `folder` is what could not be deleted.
bool SRosterEditor::ReportDeleting(Outcome outcome, const SLoginNameObj& person,
                                   const SFileSpec& folder, bool* cancelled) {
  const SString name = person.GetDisplayName();
  SString failure = DescribeFailure(text::kNotDeleted, name);
  if (outcome == Outcome::kFolderFailed) {
    failure.FormatArgs(text::kFolderNotDeleted, level_.word, name,
                       host::FromUtf8(folder.GetPath().view()));
  }
  if (!cancelled || outcome == Outcome::kDone || outcome == Outcome::kUnfinished) {
    return Report(outcome, name, failure);
  }
  *cancelled = !store_.GetDialogs().Ask(SStoreQuestion::kCannotDelete, failure);
  return false;
}

bool SRosterEditor::DeleteStudent(const SLoginNameObj& student, bool* cancelled) {
  const SFileSpec own = GetPersonFolder(folder_, student);
  if (!own.IsValid()) return false;
  // Without his folder he may still be listed, and have results.
  const bool hasFolder = !IsMissing(own.GetPath());
  if (!hasFolder && !FindOwner(own)) return true;
  SSharedFileLock ownLock(store_, own, store::kIndexFile);
  ownLock.SetListTexts(List::kStudents, true);
  return (!hasFolder || AcquireToDelete(&ownLock, cancelled)) &&
         DeleteFolder(student, own, &ownLock, cancelled);
}

// Deletes a class with its students, or a teacher with his classes. A class goes as a whole, when
// none of its students is at work. Of a teacher's classes as many as possible go, and he only when
// all are gone.
bool SRosterEditor::DeleteGroup(const SLoginNameObj& group, bool* cancelled) {
  const SFileSpec own = GetPersonFolder(folder_, group);
  const bool isClass = level_.id == SRosterLevel::kClass;
  SFileSpec folder = own;
  folder.SetChild(isClass ? SString(store::kStudentsFolder) : store_.GetClassesFolderName());
  const bool hasMembers = folder.Exists();
  if (!own.Exists() || (isClass && !hasMembers)) return false;
  SSharedFileLock membersLock(store_, folder, store::kIndexFile);
  membersLock.SetListTexts(List::kClasses, true);
  if (hasMembers) {
    if (!AcquireToDelete(&membersLock, cancelled)) return false;
    SLoginList people;
    if (!store_.ReadPeople(folder, &people)) {
      return ReportDeleting(Outcome::kFolderFailed, group, folder, cancelled);
    }
    SRosterEditor members(store_, isClass ? SRosterLevel::kStudent : SRosterLevel::kClass, folder);
    if (!(isClass ? members.WaitFor(people) : members.DeleteClasses(people, cancelled))) {
      return false;
    }
  }
  return DeleteFolder(group, own, &membersLock, cancelled);
}

bool SRosterEditor::DeleteClasses(const SLoginList& classes, bool* cancelled) {
  bool areAllGone = true, isCancelled = false;
  for (const SLoginNameObj& classLogin : classes) {
    areAllGone &= DeleteGroup(classLogin, &isCancelled);
    if (isCancelled) break;
  }
  if (cancelled) *cancelled = isCancelled;
  return areAllGone;
}

bool SRosterEditor::Delete(const SLoginNameObj& person, SLoginList* list, bool* cancelled) {
  const SLoginNameObj deleted = person;
  if (!folder_.Exists()) return false;
  SSharedFileLock indexLock(store_, folder_, store::kIndexFile);
  const bool isTeacher = level_.id == SRosterLevel::kTeacher;
  indexLock.SetListTexts(isTeacher ? List::kTeachers : List::kClasses, true);
  const bool isStudent = level_.id == SRosterLevel::kStudent;
  const bool isGone = indexLock.Acquire() && (isStudent ? DeleteStudent(deleted, cancelled)
                                                        : DeleteGroup(deleted, cancelled));
  if (!isGone) return false;
  Remove(deleted.folderName, list);
  return true;
}

// --- Renaming

// `renamed` has the folder of him who is meant.
SRosterEditor::Outcome SRosterEditor::TryToRename(const SLoginNameObj& renamed) {
  const SFileSpec own = GetPersonFolder(folder_, renamed);
  if (!own.Exists()) return Outcome::kNotSaved;
  SSharedFileLock indexLock(store_, folder_, store::kIndexFile);
  SSharedFileLock ownLock(store_, own, store::kIndexFile);
  for (SSharedFileLock* lock : {&indexLock, &ownLock}) lock->SetListTexts(level_.list);
  if (!indexLock.Acquire() || !ownLock.Acquire()) return Outcome::kLocked;

  SRosterTurn turn(store_);
  const std::optional<SRoll> roll = store_.ReadRollAt(level_.id, folder_);
  const SLoginNameObj* old = roll ? FindByFolder(roll->people, renamed.folderName) : nullptr;
  if (!turn || !old) return Outcome::kNotSaved;
  const SLoginNameObj* namesake = FindByName(roll->people, renamed.firstName, renamed.lastName);
  if (namesake && namesake != old) return Outcome::kNameTaken;
  const SRosterPlace to = PlaceIn(roll->place, level_.id, renamed);
  const SRosterChange change =
      MakeChange(Kind::kRename, level_.id, PlaceIn(roll->place, level_.id, *old), to, own, own,
                 !namesake && !IsCalled(own, renamed));
  if (!turn.Carry(change, [&] { return AddIndexEntry(folder_, renamed); })) {
    return Outcome::kNotSaved;
  }
  return turn ? Outcome::kDone : Outcome::kUnfinished;
}

bool SRosterEditor::Rename(const SLoginNameObj& person, SLoginList* list, const SString& first,
                           const SString& last) {
  const SLoginNameObj old = person;
  const SLoginNameObj renamed = Trimmed({first, last, old.folderName});
  if (!folder_.Exists() || !Report(TryToRename(renamed), renamed.GetDisplayName(),
                                   DescribeFailure(text::kNotRenamed, old.GetDisplayName()))) {
    return false;
  }
  if (list) {
    std::ranges::replace_if(
        *list, [&](const SLoginNameObj& entry) { return entry.IsSameAs(old); }, renamed);
  }
  return true;
}

// --- Moving

SRosterEditor::Outcome SRosterEditor::TryToMove(const SLoginNameObj& person, const SFileSpec& to) {
  const SFileSpec own = GetPersonFolder(folder_, person);
  if (!own.Exists()) return Outcome::kNotSaved;
  SSharedFileLock fromLock(store_, folder_, store::kIndexFile);
  SSharedFileLock toLock(store_, to, store::kIndexFile);
  SSharedFileLock ownLock(store_, own, store::kIndexFile);
  for (SSharedFileLock* lock : {&fromLock, &toLock}) lock->SetListTexts(List::kClasses, true);
  ownLock.SetListTexts(level_.list, true);
  if (!fromLock.Acquire() || !toLock.Acquire() || !ownLock.Acquire()) return Outcome::kLocked;

  SRosterTurn turn(store_);
  const std::optional<SRoll> here = store_.ReadRollAt(level_.id, folder_);
  const std::optional<SRoll> there = store_.ReadRollAt(level_.id, to);
  const SLoginNameObj* old = here ? FindByFolder(here->people, person.folderName) : nullptr;
  if (!turn || !old || !there) return Outcome::kNotSaved;
  if (FindByName(there->people, old->firstName, old->lastName)) return Outcome::kNameTaken;
  if (IsFull(there->people, store_.GetSettings().*level_.limit)) return Outcome::kFull;

  // The folder keeps its name unless somebody there, whoever it is, has it.
  SLoginNameObj moved = *old;
  if (GetPersonFolder(to, moved).Exists()) {
    moved.folderName = MakeFreeFolderName(to, moved.firstName, moved.lastName);
  }
  const SFileSpec target = GetPersonFolder(to, moved);
  const SRosterPlace place = PlaceIn(there->place, level_.id, moved);
  if (!target.IsValid()) return Outcome::kNotSaved;
  const SRosterChange change = MakeChange(
      Kind::kMove, level_.id, PlaceIn(here->place, level_.id, *old), place, own, target, true);
  const bool hasMoved = turn.Carry(change, [&] {
    ownLock.Release();
    return MoveFolder(change);
  });
  return !hasMoved ? Outcome::kNotSaved : turn ? Outcome::kDone : Outcome::kUnfinished;
}

bool SRosterEditor::Move(const SLoginNameObj& person, SLoginList* list, const SFileSpec& target) {
  const SLoginNameObj moved = person;
  const SString name = moved.GetDisplayName();
  if (!folder_.Exists() || !target.Exists() || folder_ == target ||
      !Report(TryToMove(moved, target), name, DescribeFailure(text::kNotMoved, name))) {
    return false;
  }
  Remove(moved.folderName, list);
  return true;
}

bool SRosterEditor::WaitForEverybody() {
  SLoginList people;
  return store_.ReadList(folder_, level_.list, true, true, &people) && WaitFor(people);
}

bool SRosterEditor::WaitFor(const SLoginList& people) {
  return std::ranges::all_of(people, [&](const SLoginNameObj& person) {
    SSharedFileLock ownLock(store_, GetPersonFolder(folder_, person), store::kIndexFile);
    ownLock.SetListTexts(level_.list, true);
    return ownLock.Acquire();
  });
}
