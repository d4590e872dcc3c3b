// Adding, deleting, renaming and moving people.
#include <algorithm>

#include "maker/people/index_file.h"
#include "maker/people/short_name.h"
#include "maker/people/store_names.h"
#include "maker/people/user_store.h"

using List = SSharedFileLock::List;

struct SUserStore::Level {
  List list;
  int SStoreSettings::*limit;
  const char* subfolder;  // made in the folder of everybody new
  int word;               // "student"; texts of the string table from here on
  int failed;
  int full;
};
const SUserStore::Level SUserStore::kTeacherLevel = {
    List::kTeachers, &SStoreSettings::maxTeachers, nullptr, 16961, 16962, 16960};
const SUserStore::Level SUserStore::kClassLevel = {
    List::kClasses, &SStoreSettings::maxClasses, store::kStudentsFolder, 19116, 16050, 16080};
const SUserStore::Level SUserStore::kStudentLevel = {
    List::kStudents, &SStoreSettings::maxStudents, nullptr, 19110, 16051, 16081};

namespace {

// Makes a folder that wasn't there: of two programs that try at once, one fails.
bool CreateNewFolder(const SString& path) {
  return !SFileSpec::IsLookOnly() && host::CreateFolder(path);
}

void Remove(const SLoginNameObj& person, SLoginList* list) {
  if (!list) return;
  const auto found = std::find_if(list->begin(), list->end(),
                                  [&](const auto& other) { return other.IsSameAs(person); });
  if (found != list->end()) list->erase(found);
}

// The folder of a person; it doesn't exist when the record is damaged.
SFileSpec FolderOf(const SLoginNameObj& person, SFileSpec parent) {
  if (!IsPlainName(person.folderName) || !parent.SetChild(person.folderName)) parent.Clear();
  return parent;
}

bool IsFull(const SFileSpec& folder, int limit) {
  return limit >= 0 && CountIndexEntries(folder) >= static_cast<uint32_t>(limit);
}

}  // namespace

SString SUserStore::GetTeacherName() const {
  return settings_.edition == 4 && teacher_ ? teacher_->GetDisplayName()
                                            : MakeDefaultTeacherLogin().firstName;
}

SRosterPlace SUserStore::PlaceOf(const SLoginNameObj& classLogin) const {
  return {GetTeacherName(), classLogin.GetDisplayName(), "", ""};
}

SRosterPlace SUserStore::PlaceOf(const SLoginNameObj& classLogin,
                                 const SLoginNameObj& student) const {
  return {GetTeacherName(), classLogin.GetDisplayName(), student.firstName, student.lastName};
}

// --- Adding

// Finds the folder of somebody, or makes one that nobody else has.
SUserStore::AddResult SUserStore::ClaimFolder(const Level& level, const SFileSpec& parent,
                                              SLoginNameObj* person) {
  const SString name = person->GetDisplayName();
  const int limit = settings_.*level.limit;
  SString path, text;
  do {
    bool found;
    person->folderName = MakeShortFolderName(parent, person->firstName, person->lastName, &found);
    if (found) return AddResult::kWasThere;
    if (IsFull(parent, limit)) {
      dialogs_->Announce(text.Format(level.full, name, limit));
      return AddResult::kFailed;
    }
    path = parent.GetPath() + person->folderName;
    if (!person->folderName.IsEmpty() && CreateNewFolder(path)) return AddResult::kAdded;
    // If the folder is there now, another program was faster: look for the next name.
  } while (!person->folderName.IsEmpty() && SFileSpec(path).Exists());
  text.FormatArgs(SString::FromTable(16083), SString::FromTable(level.word), name,
                  parent.GetPath());
  dialogs_->Announce(text);
  return AddResult::kFailed;
}

SUserStore::AddResult SUserStore::AddPerson(const Level& level, const SFileSpec& folder,
                                            SLoginNameObj person, SLoginNameObj* added) {
  const SString failure = SString().Format(level.failed, person.GetDisplayName());
  SSharedFileLock indexLock(*this, folder, store::kIndexFile);
  indexLock.SetListTexts(level.list);
  if (!folder.Exists() || !indexLock.Acquire()) {
    dialogs_->Announce(failure);
    return AddResult::kFailed;
  }
  const AddResult result = ClaimFolder(level, folder, &person);
  if (added) *added = person;
  if (result != AddResult::kAdded) return result;

  SFileSpec own = FolderOf(person, folder);
  SFileSpec subfolder = own;
  const bool isComplete =
      WriteLongNameFile(own, person.firstName, person.lastName) &&
      (!level.subfolder || (subfolder.SetChild(level.subfolder) && subfolder.CreateFolder())) &&
      AddIndexEntry(folder, person);
  if (isComplete) return AddResult::kAdded;
  own.Delete();
  dialogs_->Announce(failure);
  return AddResult::kFailed;
}

bool SUserStore::AddTeacher(const SString& name, SLoginNameObj* added) {
  return settings_.HasTeachers() &&
         AddPerson(kTeacherLevel, GetTeachersFolder(), {name, "", ""}, added) != AddResult::kFailed;
}

bool SUserStore::AddClassFolder(const SFileSpec& folder, const SString& name,
                                SLoginNameObj* added) {
  const AddResult result = AddPerson(kClassLevel, folder, {name, "", ""}, added);
  if (result == AddResult::kAdded) events_->OnClassAdded(PlaceOf({name, "", ""}));
  return result != AddResult::kFailed;
}

bool SUserStore::AddClass(const SString& name, SLoginNameObj* added) {
  const SFileSpec folder = GetClassesFolder();
  return folder.Exists() && AddClassFolder(folder, name, added);
}

bool SUserStore::AddStudent(const SLoginNameObj& classLogin, const SString& first,
                            const SString& last, SLoginNameObj* added) {
  const SFileSpec folder = GetStudentsFolder(classLogin);
  if (!folder.Exists()) return false;
  const AddResult result = AddPerson(kStudentLevel, folder, {first, last, ""}, added);
  if (result == AddResult::kAdded) {
    events_->OnStudentAdded(PlaceOf(classLogin, {first, last, ""}));
  }
  return result != AddResult::kFailed;
}

// --- Deleting

bool SUserStore::DeleteFolder(const Level& level, const SLoginNameObj& person, SFileSpec folder,
                              SSharedFileLock* ownLock, bool* cancelled) {
  if (folder.Delete()) return true;
  // The lock file inside may have been in the way.
  ownLock->Release();
  if (folder.Refresh(), folder.Delete()) return true;
  SString text;
  text.FormatArgs(SString::FromTable(16085), SString::FromTable(level.word),
                  person.GetDisplayName(), folder.GetPath());
  if (cancelled) {
    *cancelled = !dialogs_->Ask(SStoreQuestion::kCannotDelete, text);
  } else {
    dialogs_->Announce(text);
  }
  return false;
}

bool SUserStore::DeleteStudentFolder(const SFileSpec& students, const SLoginNameObj& classLogin,
                                     const SLoginNameObj& student, bool* cancelled) {
  const SFileSpec folder = FolderOf(student, students);
  if (!folder.IsValid()) return false;
  SSharedFileLock ownLock(*this, folder, store::kIndexFile);
  ownLock.SetListTexts(List::kStudents, true);
  if (cancelled) ownLock.SetAskOnFailure();
  if (!ownLock.Acquire()) {
    if (cancelled) *cancelled = ownLock.WasCancelled();
    return false;
  }
  if (!DeleteFolder(kStudentLevel, student, folder, &ownLock, cancelled)) return false;
  events_->OnStudentDeleted(PlaceOf(classLogin, student));
  return true;
}

bool SUserStore::DeleteStudent(const SLoginNameObj& classLogin, const SLoginNameObj& student,
                               SLoginList* list, bool* cancelled) {
  const SLoginNameObj deleted = student;  // it may lie in the list
  const SFileSpec students = GetStudentsFolder(classLogin);
  if (!students.Exists()) return false;
  SSharedFileLock indexLock(*this, students, store::kIndexFile);
  indexLock.SetListTexts(List::kClasses, true);
  if (!indexLock.Acquire()) return false;
  const SFileSpec folder = FolderOf(deleted, students);
  if (folder.IsValid() && !folder.Exists()) return true;
  if (!DeleteStudentFolder(students, classLogin, deleted, cancelled)) return false;
  Remove(deleted, list);
  return RemoveIndexEntry(students, deleted);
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
  ReadList(students, List::kStudents, true, false, &list);
  bool areAllGone = true;
  bool isCancelled = false;
  for (const SLoginNameObj& student : list) {
    areAllGone &= DeleteStudentFolder(students, classLogin, student, &isCancelled);
    if (isCancelled) break;
  }
  if (cancelled) *cancelled = isCancelled;
  if (!areAllGone) return false;
  if (!DeleteFolder(kClassLevel, classLogin, folder, &studentsLock, cancelled)) return false;
  events_->OnClassDeleted(PlaceOf(classLogin));
  return true;
}

bool SUserStore::DeleteClass(const SLoginNameObj& classLogin, SLoginList* list, bool* cancelled) {
  const SLoginNameObj deleted = classLogin;
  const SFileSpec classes = GetClassesFolder();
  if (!classes.Exists()) return false;
  SSharedFileLock indexLock(*this, classes, store::kIndexFile);
  indexLock.SetListTexts(List::kClasses, true);
  if (!indexLock.Acquire() || !DeleteClassFolder(classes, deleted, cancelled)) return false;
  Remove(deleted, list);
  return RemoveIndexEntry(classes, deleted);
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
    const std::optional<SLoginNameObj> before = teacher_;
    SetCurrentTeacher(&deleted);
    SLoginList classList;
    ReadList(classes, List::kClasses, true, false, &classList);
    bool areAllGone = true;
    bool isCancelled = false;
    for (const SLoginNameObj& classLogin : classList) {
      areAllGone &= DeleteClassFolder(classes, classLogin, &isCancelled);
      if (isCancelled) break;
    }
    teacher_ = before;
    if (!areAllGone) return false;
  }
  if (!DeleteFolder(kTeacherLevel, deleted, folder, &classesLock, nullptr)) return false;
  Remove(deleted, list);
  return RemoveIndexEntry(teachers, deleted);
}

// --- Renaming

bool SUserStore::RenamePerson(const SFileSpec& folder, List kind, const SLoginNameObj& person,
                              const SLoginNameObj& renamed, SLoginList* list) {
  SSharedFileLock indexLock(*this, folder, store::kIndexFile);
  indexLock.SetListTexts(kind);
  if (!folder.Exists() || !indexLock.Acquire()) return false;
  const SFileSpec own = FolderOf(person, folder);
  SSharedFileLock ownLock(*this, own, store::kIndexFile);
  ownLock.SetListTexts(kind);
  if (!own.Exists() || !ownLock.Acquire()) return false;

  if (!WriteLongNameFile(own, renamed.firstName, renamed.lastName)) return false;
  const auto rename = [&](SLoginList* names) {
    for (SLoginNameObj& entry : *names) {
      if (entry.folderName.CompareNoCase(person.folderName) == 0) entry = renamed;
    }
  };
  const bool isStored = EditIndexFile(folder, [&](SIndexObj& index) {
    rename(&index.names);
    return true;
  });
  if (!isStored) {
    WriteLongNameFile(own, person.firstName, person.lastName);
    return false;
  }
  if (list) rename(list);
  return true;
}

bool SUserStore::RenameTeacher(const SLoginNameObj& teacher, SLoginList* list,
                               const SString& name) {
  if (!settings_.HasTeachers()) return false;
  const SLoginNameObj old = teacher;  // it may lie in the list
  const SLoginNameObj renamed{name, "", old.folderName};
  if (!RenamePerson(GetTeachersFolder(), List::kTeachers, old, renamed, list)) return false;
  events_->OnTeacherRenamed({old.GetDisplayName(), "", "", ""}, {name, "", "", ""});
  return true;
}

bool SUserStore::RenameClass(const SLoginNameObj& classLogin, SLoginList* list,
                             const SString& name) {
  const SLoginNameObj old = classLogin;
  const SLoginNameObj renamed{name, "", old.folderName};
  if (!RenamePerson(GetClassesFolder(), List::kClasses, old, renamed, list)) return false;
  events_->OnClassRenamed(PlaceOf(old), PlaceOf(renamed));
  return true;
}

bool SUserStore::RenameStudent(const SLoginNameObj& classLogin, const SLoginNameObj& student,
                               SLoginList* list, const SString& first, const SString& last) {
  const SLoginNameObj old = student;
  const SLoginNameObj renamed{first, last, old.folderName};
  const SFileSpec students = GetStudentsFolder(classLogin);
  if (!RenamePerson(students, List::kStudents, old, renamed, list)) return false;
  events_->OnStudentRenamed(PlaceOf(classLogin, old), PlaceOf(classLogin, renamed));
  return true;
}

// --- Moving

bool SUserStore::MovePerson(const Level& level, const SFileSpec& from, const SFileSpec& to,
                            const SLoginNameObj& person, SLoginList* list) {
  const SLoginNameObj old = person;  // it may lie in the list
  SFileSpec own = FolderOf(old, from);
  if (!from.Exists() || !to.Exists() || !own.Exists() || from == to) return false;
  SSharedFileLock fromLock(*this, from, store::kIndexFile);
  SSharedFileLock toLock(*this, to, store::kIndexFile);
  SSharedFileLock ownLock(*this, own, store::kIndexFile);
  for (SSharedFileLock* lock : {&fromLock, &toLock}) lock->SetListTexts(List::kClasses, true);
  ownLock.SetListTexts(level.list, true);
  if (!fromLock.Acquire() || !toLock.Acquire() || !ownLock.Acquire()) return false;
  if (IsFull(to, settings_.*level.limit)) return false;
  ownLock.Release();

  // The folder keeps its name unless somebody there, whoever it is, has it.
  SLoginNameObj moved = old;
  SFileSpec target = FolderOf(moved, to);
  if (target.Exists()) {
    moved.folderName = MakeFreeFolderName(to, old.firstName, old.lastName);
    target = FolderOf(moved, to);
  }
  if (!target.IsValid()) return false;
  if (!host::Move(own.GetPath(), target.GetPath()) && !own.MoveByCopy(target)) return false;
  AddIndexEntry(to, moved);
  RemoveIndexEntry(from, old);
  Remove(old, list);
  return true;
}

bool SUserStore::MoveStudentToClass(const SLoginNameObj& from, const SLoginNameObj& to,
                                    const SLoginNameObj& student, SLoginList* list) {
  const SLoginNameObj moved = student;
  const SFileSpec source = GetStudentsFolder(from);
  if (!MovePerson(kStudentLevel, source, GetStudentsFolder(to), moved, list)) return false;
  SRosterPlace before = PlaceOf(from, moved), after = PlaceOf(to, moved);
  before.teacher = after.teacher = MakeDefaultTeacherLogin().firstName;
  events_->OnStudentMoved(before, after);
  return true;
}

bool SUserStore::MoveStudentToTeacherClass(const SLoginNameObj& fromTeacher,
                                           const SLoginNameObj& toTeacher,
                                           const SLoginNameObj& fromClass,
                                           const SLoginNameObj& toClass,
                                           const SLoginNameObj& student, SLoginList* list) {
  const SLoginNameObj moved = student;
  SetCurrentTeacher(&toTeacher);
  const SFileSpec target = GetStudentsFolder(toClass);
  SetCurrentTeacher(&fromTeacher);
  const SFileSpec source = GetStudentsFolder(fromClass);
  if (!MovePerson(kStudentLevel, source, target, moved, list)) return false;
  SRosterPlace before = PlaceOf(fromClass, moved), after = PlaceOf(toClass, moved);
  before.teacher = fromTeacher.GetDisplayName();
  after.teacher = toTeacher.GetDisplayName();
  events_->OnStudentMoved(before, after);
  return true;
}

bool SUserStore::MoveClassToTeacher(const SLoginNameObj& fromTeacher,
                                    const SLoginNameObj& toTeacher, const SLoginNameObj& classLogin,
                                    SLoginList* list) {
  if (!settings_.HasTeachers()) return false;
  const SLoginNameObj moved = classLogin;
  SetCurrentTeacher(&toTeacher);
  const SFileSpec target = GetClassesFolder();
  SetCurrentTeacher(&fromTeacher);
  const SFileSpec source = GetClassesFolder();

  // None of the students may be at work.
  SLoginList students;
  const SFileSpec studentsFolder = GetStudentsFolder(moved);
  if (!ReadStudentList(&students, moved)) return false;
  for (const SLoginNameObj& student : students) {
    SSharedFileLock studentLock(*this, FolderOf(student, studentsFolder), store::kIndexFile);
    studentLock.SetListTexts(List::kStudents, true);
    if (!studentLock.Acquire()) return false;
  }
  if (!MovePerson(kClassLevel, source, target, moved, list)) return false;
  SRosterPlace before = PlaceOf(moved), after = PlaceOf(moved);
  before.teacher = fromTeacher.GetDisplayName();
  after.teacher = toTeacher.GetDisplayName();
  events_->OnClassMoved(before, after);
  return true;
}
