#pragma once

#include <functional>
#include <optional>
#include <utility>

#include "framework/foundation/file_spec.h"
#include "maker/people/login_name.h"
#include "maker/people/roster_change.h"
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
  bool HasClasses() const { return edition != 2; }
  bool HasTeachers() const { return edition == 1 || edition == 4; }
  bool IsShared() const { return HasTeachers(); }
};

// A list of people, with the place that they share.
struct SRoll {
  SRosterPlace place;
  SLoginList people;
};

class SRosterTurn;

enum class SAdmission { kAdded, kWasThere, kNoRoom, kFailed };

// The people who use the program, and their folders:
//
//   data folder / Classes.tpw          index.orb, prefs.ini (the teacher's password),
//                                      change.orb or room.orb while somebody is being changed
//     / Default                        longname.orb, a folder for each class
//       / Students                     index.orb
//         / AnnLee                     longname.orb, a folder for each student with all his files
//       / Shared
//
// The network editions have the folder of each teacher around his classes folder.
//
// Whoever asks for a folder gets one that exists: what is missing on the way is made, and an empty
// classes folder gets the class "Default". Only "Classes.tpw" itself isn't made again where it has
// been before: then its disk isn't there. When a folder can't be had the user is asked to try
// again; if he doesn't want to, the answer is a spec that doesn't exist.
class SUserStore {
 public:
  // The dialogs may be null and have to outlive the store.
  explicit SUserStore(const SStoreSettings& settings = {}, SStoreDialogs* dialogs = nullptr);
  SUserStore(const SUserStore&) = delete;
  SUserStore& operator=(const SUserStore&) = delete;

  const SStoreSettings& GetSettings() const { return settings_; }
  SStoreDialogs& GetDialogs() { return *dialogs_; }
  // Who follows the changes of the roster from now on. Answers who did so far.
  SRosterEvents& SetEvents(SRosterEvents& events) { return *std::exchange(events_, &events); }

  // To be called first. Also takes the path of the classes folder itself; its parent then is the
  // data folder.
  void SetDataFolder(const SString& path);
  // Ends in a separator.
  const SString& GetDataFolder() const { return dataFolder_; }
  // The user gave up on the data folder: the program has to end.
  bool HasGivenUp() const { return gaveUp_; }

  // The game in a student's folder that is saved without a question.
  SString GetAutoSaveFileName() const { return "autogame." + settings_.gameExtension; }

  // Whose classes are meant, in the network editions. Null: whoever comes first.
  void SetCurrentTeacher(const SLoginNameObj* teacher);
  const SLoginNameObj* GetCurrentTeacher() const { return teacher_ ? &*teacher_ : nullptr; }

  // --- Folders
  SFileSpec GetTeachersFolder();  // without teachers the classes folder
  SFileSpec GetTeacherFolder(const SLoginNameObj* teacher);
  SFileSpec GetClassesFolder();
  SString GetClassesFolderName() const;  // "Classes.tpw"
  SFileSpec GetStudentsFolder(const SLoginNameObj& classLogin);
  SFileSpec GetSharedFolder(const SLoginNameObj& classLogin);
  // The student's folder; without a student the class's, without a class the classes folder. It may
  // be missing, and isn't made: nobody has a folder without being in the list.
  SFileSpec GetUserFolder(const SLoginNameObj* classLogin, const SLoginNameObj* student);

  // --- Lists, in line with the folders on disk. False, and the list is as it was, when somebody
  // else holds the index.
  bool ReadTeacherList(SLoginList* list);
  bool ReadClassList(SLoginList* list, bool lock = true);
  bool ReadStudentList(SLoginList* list, const SLoginNameObj& classLogin, bool verify = true,
                       bool lock = true);
  // Waits for nobody, and makes no folder for a class that has gone.
  bool LookUpStudents(SLoginList* list, const SLoginNameObj& classLogin);

  // Makes the record that of the list as it is now: the class may have been renamed, or may have
  // got another folder, since the record was read.
  void RefreshClass(SLoginNameObj* classLogin);

  // False when somebody of that name is in the class; its list of students is then read anew.
  // Otherwise `folderName` is the one that the newcomer would get. True also when the list can't be
  // read: adding him then fails, and tells why.
  bool IsNewStudent(const SLoginNameObj& classLogin, const SString& first, const SString& last,
                    SString* folderName, SLoginList* list);

  // --- For the listener. What he is told holds for as long as his SRosterTurn lasts.

  // The current teacher, and that class if there is one. They may have been renamed since the
  // records were read, or a backup was put in their place: these are the names that they have now.
  SRosterPlace GetPlace(const SLoginNameObj* classLogin = nullptr);
  // Nothing when the list can't be read, or its class is no longer there.
  std::optional<SRoll> ReadTeacherRoll();
  std::optional<SRoll> ReadClassRoll();
  std::optional<SRoll> ReadStudentRoll(const SLoginNameObj& classLogin);

  // --- Changes, which SRosterEditor makes. Each happens as a whole, for the listener too, or not
  // at all. They tell the user why they failed, and answer false. No two people of one list ever
  // have the same name, and names lose the blanks around them.

  // Adding somebody who is there already succeeds and changes nothing. `added` gets the new record.
  bool AddTeacher(const SString& name, SLoginNameObj* added = nullptr);
  bool AddClass(const SString& name, SLoginNameObj* added = nullptr);
  bool AddStudent(const SLoginNameObj& classLogin, const SString& first, const SString& last,
                  SLoginNameObj* added = nullptr);

  // Adding for imports, which sum up what happened: the user is only told when a list is full.
  SAdmission AdmitTeacher(const SString& name, SLoginNameObj* teacher);
  SAdmission AdmitClass(const SString& name, SLoginNameObj* classLogin);
  // `furnish` stores what he brings along, in the folder that it is given and with the listener. He
  // is there only once it has succeeded; otherwise nothing of it stays.
  using Furnish = std::function<bool(const SLoginNameObj& student, const SFileSpec& folder)>;
  SAdmission AdmitStudent(const SLoginNameObj& classLogin, const SString& first,
                          const SString& last, const Furnish& furnish);
  // What the user can do when something could not be saved.
  SString GetAdvice() const;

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

  // Nobody's folder is ever put over another's: where its name is taken he gets a new one. The
  // record leaves the caller's list, if there is one.
  bool MoveStudentToClass(const SLoginNameObj& from, const SLoginNameObj& to,
                          const SLoginNameObj& student, SLoginList* list);
  // The source teacher is the current one afterwards.
  bool MoveStudentToTeacherClass(const SLoginNameObj& fromTeacher, const SLoginNameObj& toTeacher,
                                 const SLoginNameObj& fromClass, const SLoginNameObj& toClass,
                                 const SLoginNameObj& student, SLoginList* list);
  bool MoveClassToTeacher(const SLoginNameObj& fromTeacher, const SLoginNameObj& toTeacher,
                          const SLoginNameObj& classLogin, SLoginList* list);

 private:
  friend class SRosterTurn;
  friend class SRosterEditor;

  // `name` is a subfolder of the class's folder.
  SFileSpec GetClassSubfolder(const SLoginNameObj& classLogin, const char* name);
  SFileSpec GetClassesParent();
  bool IsGone() const;
  bool ProvideStoreFolder(SFileSpec* folder);
  bool ProvideClass(const SFileSpec& classes);
  bool AskToRetry(const SString& folder);
  // The people of a list as their folders say; no two of them have the same name.
  bool ReadPeople(const SFileSpec& folder, SLoginList* people);
  bool ReadList(const SFileSpec& folder, SSharedFileLock::List kind, bool verify, bool lock,
                SLoginList* list);

  // The place that belongs to the folder of somebody, or of a list.
  std::optional<SRosterPlace> FindPlace(SRosterLevel level, SFileSpec folder) const;
  std::optional<SRosterPlace> FindPlaceOfList(SRosterLevel level, SFileSpec folder) const;
  std::optional<SRoll> ReadRollAt(SRosterLevel level, const SFileSpec& folder);

  SStoreSettings settings_;
  SStoreDialogs* dialogs_;
  SRosterEvents* events_;
  SString dataFolder_;
  bool gaveUp_ = false;
  std::optional<SLoginNameObj> teacher_;
  SRosterTurn* turn_ = nullptr;  // the outermost one that lives now
  bool areTwinsParted_ = false;
};
