#pragma once

#include <optional>

#include "framework/foundation/file_spec.h"
#include "maker/people/login_name.h"
#include "maker/people/shared_file_lock.h"
#include "maker/people/store_host.h"

// What differs between the editions of the program. This program is edition 3; 1 and 4 are shared
// by several computers and know teachers, 2 has one class of five.
struct SStoreSettings {
  int edition = 3;
  SString gameExtension = "tpw";
  int maxTeachers = 1000;
  int maxClasses = 1000;   // of one teacher
  int maxStudents = 1000;  // of one class

  static SStoreSettings ForEdition(int edition);
  bool HasTeachers() const { return edition == 1 || edition == 4; }
  bool IsShared() const { return HasTeachers(); }
};

// The people who use the program, and their folders:
//
//   data folder / Classes.tpw          index.orb, prefs.ini (the teacher's password)
//     / Default                        longname.orb, a folder for each class
//       / Students                     index.orb
//         / AnnLee                     longname.orb, a folder for each student with all his files
//       / Shared
//
// The network editions have the folder of each teacher around his classes folder.
//
// Whoever asks for a folder gets one that exists: what is missing on the way is made, and an empty
// classes folder gets the class "Default". When that fails the user is asked to try again; if he
// doesn't want to, the answer is a spec that doesn't exist.
class SUserStore {
 public:
  // Both listeners may be null and have to outlive the store.
  explicit SUserStore(const SStoreSettings& settings = {}, SStoreDialogs* dialogs = nullptr,
                      SRosterEvents* events = nullptr);
  SUserStore(const SUserStore&) = delete;
  SUserStore& operator=(const SUserStore&) = delete;

  const SStoreSettings& GetSettings() const { return settings_; }
  SStoreDialogs& GetDialogs() { return *dialogs_; }

  // To be called first. Also takes the path of the classes folder itself; its parent then is the
  // data folder.
  void SetDataFolder(const SString& path);
  // Ends in a separator.
  const SString& GetDataFolder() const { return dataFolder_; }
  // The disk that students carry with them, while they keep their games there; otherwise empty.
  void SetRemovableDiskRoot(const SString& path);
  const SString& GetRemovableDiskRoot() const { return removableDiskRoot_; }
  // The text that asks for that disk.
  SString GetDiskRequest() const;
  // The user gave up on the data folder: the program has to end.
  bool HasGivenUp() const { return gaveUp_; }

  // The game in a student's folder that is saved without a question.
  SString GetAutoSaveFileName() const { return "autogame." + settings_.gameExtension; }

  // Whose classes are meant, in the network editions. Null: whoever comes first.
  void SetCurrentTeacher(const SLoginNameObj* teacher);
  const SLoginNameObj* GetCurrentTeacher() const { return teacher_ ? &*teacher_ : nullptr; }

  // --- Folders. The removable flag looks on the students' own disk.
  SFileSpec GetTeachersFolder();  // without teachers the classes folder
  SFileSpec GetTeacherFolder(const SLoginNameObj* teacher);
  SFileSpec GetClassesFolder(bool removable = false);
  SString GetClassesFolderName() const;  // "Classes.tpw"
  SFileSpec GetStudentsFolder(const SLoginNameObj& classLogin, bool removable = false);
  SFileSpec GetSharedFolder(const SLoginNameObj& classLogin);
  // The student's folder; without a student the class's, without a class the classes folder. Made
  // when it is missing only with `create`.
  SFileSpec GetUserFolder(const SLoginNameObj* classLogin, const SLoginNameObj* student,
                          bool removable = false, bool create = true);

  // --- Lists, in line with the folders on disk. False, and the list is as it was, when somebody
  // else holds the index.
  bool ReadTeacherList(SLoginList* list);
  bool ReadClassList(SLoginList* list, bool lock = true);
  bool ReadStudentList(SLoginList* list, const SLoginNameObj& classLogin, bool verify = true,
                       bool lock = true);

  // Whether nobody of that name is in the class yet; `folderName` is then the one he would get.
  // Otherwise the list of the class's students is read anew.
  bool IsNewStudent(const SLoginNameObj& classLogin, const SString& first, const SString& last,
                    SString* folderName, SLoginList* list);

  // --- Changes. They tell the user why they failed, and answer false.

  // Adding somebody who is there already succeeds and changes nothing. `added` gets the new record.
  bool AddTeacher(const SString& name, SLoginNameObj* added = nullptr);
  bool AddClass(const SString& name, SLoginNameObj* added = nullptr);
  bool AddStudent(const SLoginNameObj& classLogin, const SString& first, const SString& last,
                  SLoginNameObj* added = nullptr);

  // Deleting removes the folder with all that is in it. The list is the caller's and loses the
  // record; it may be null. When several are deleted one after the other, `cancelled` lets the user
  // stop at one that can't be deleted.
  bool DeleteTeacher(const SLoginNameObj& teacher, SLoginList* list);
  bool DeleteClass(const SLoginNameObj& classLogin, SLoginList* list, bool* cancelled = nullptr);
  bool DeleteStudent(const SLoginNameObj& classLogin, const SLoginNameObj& student,
                     SLoginList* list, bool* cancelled = nullptr);

  // The folder keeps its name. The caller's list, if there is one, gets the new name too.
  bool RenameTeacher(const SLoginNameObj& teacher, SLoginList* list, const SString& name);
  bool RenameClass(const SLoginNameObj& classLogin, SLoginList* list, const SString& name);
  bool RenameStudent(const SLoginNameObj& classLogin, const SLoginNameObj& student,
                     SLoginList* list, const SString& first, const SString& last);

  // Nobody's folder is ever put over another's: where the name is taken he gets a new one. The
  // record leaves the caller's list, if there is one. False also when the new place is full.
  bool MoveStudentToClass(const SLoginNameObj& from, const SLoginNameObj& to,
                          const SLoginNameObj& student, SLoginList* list);
  // The source teacher is the current one afterwards.
  bool MoveStudentToTeacherClass(const SLoginNameObj& fromTeacher, const SLoginNameObj& toTeacher,
                                 const SLoginNameObj& fromClass, const SLoginNameObj& toClass,
                                 const SLoginNameObj& student, SLoginList* list);
  bool MoveClassToTeacher(const SLoginNameObj& fromTeacher, const SLoginNameObj& toTeacher,
                          const SLoginNameObj& classLogin, SLoginList* list);

 private:
  struct Level;  // what differs between teachers, classes and students

  // `name` is a subfolder of the class's folder.
  SFileSpec GetClassSubfolder(const SLoginNameObj& classLogin, const char* name, bool removable);
  SFileSpec GetClassesParent(bool removable);
  bool AskToRetry(bool removable);
  bool ReadList(const SFileSpec& folder, SSharedFileLock::List kind, bool verify, bool lock,
                SLoginList* list);

  static const Level kTeacherLevel;
  static const Level kClassLevel;
  static const Level kStudentLevel;
  enum class AddResult { kFailed, kWasThere, kAdded };
  AddResult ClaimFolder(const Level& level, const SFileSpec& parent, SLoginNameObj* person);
  AddResult AddPerson(const Level& level, const SFileSpec& folder, SLoginNameObj person,
                      SLoginNameObj* added);
  bool AddClassFolder(const SFileSpec& folder, const SString& name, SLoginNameObj* added);
  bool DeleteFolder(const Level& level, const SLoginNameObj& person, SFileSpec folder,
                    SSharedFileLock* ownLock, bool* cancelled);
  bool DeleteStudentFolder(const SFileSpec& students, const SLoginNameObj& classLogin,
                           const SLoginNameObj& student, bool* cancelled);
  bool DeleteClassFolder(const SFileSpec& classes, const SLoginNameObj& classLogin,
                         bool* cancelled);
  bool RenamePerson(const SFileSpec& folder, SSharedFileLock::List kind,
                    const SLoginNameObj& person, const SLoginNameObj& renamed, SLoginList* list);
  bool MovePerson(const Level& level, const SFileSpec& from, const SFileSpec& to,
                  const SLoginNameObj& person, SLoginList* list);

  SString GetTeacherName() const;
  SRosterPlace PlaceOf(const SLoginNameObj& classLogin) const;
  SRosterPlace PlaceOf(const SLoginNameObj& classLogin, const SLoginNameObj& student) const;

  SStoreSettings settings_;
  SStoreDialogs* dialogs_;
  SRosterEvents* events_;
  SString dataFolder_;
  SString removableDiskRoot_;
  bool gaveUp_ = false;
  std::optional<SLoginNameObj> teacher_;
};
