// Changes one list of people: the teachers, the classes of a teacher, or the students of a class.
//
// A change first locks the lists and the folders that it touches, so that nobody else works with
// them. Then it takes its turn (roster_change.h), which carries it out as a whole, for the listener
// too, or not at all. Adding needs no turn, since somebody new has nothing yet. The user is told
// what went wrong when the turn is over: others would wait for his answer.
//
// Whoever wants a change calls SUserStore, which finds the list that is meant.
#pragma once

#include "maker/people/roster_change.h"
#include "maker/people/user_store.h"

class SRosterEditor {
 public:
  // `folder` has the folders of the people in the list. The store has to outlive the editor.
  SRosterEditor(SUserStore& store, SRosterLevel level, const SFileSpec& folder);

  bool Add(SLoginNameObj person, SLoginNameObj* added);
  // For those whom the store needs in order to have a folder to give, so also in the midst of a
  // change.
  bool AddMissing(const SString& name, SLoginNameObj* added);

  // `person` gets his record.
  SAdmission Admit(SLoginNameObj* person);
  SAdmission AdmitStudent(const SLoginNameObj& student, const SUserStore::Furnish& furnish);

  // The caller's list may be null in all that follows, and the person may lie in it.
  bool Delete(const SLoginNameObj& person, SLoginList* list, bool* cancelled);
  bool Rename(const SLoginNameObj& person, SLoginList* list, const SString& first,
              const SString& last);
  // `target` is the folder of another list of the same level.
  bool Move(const SLoginNameObj& person, SLoginList* list, const SFileSpec& target);

  // Waits until nobody in the list is at work. False when the user gave up waiting.
  bool WaitForEverybody();

 private:
  struct Level;  // what differs between teachers, classes and students
  static const Level kLevels[];
  enum class Outcome;

  bool Report(Outcome outcome, const SString& name, const SString& failure);
  bool ReportAdding(Outcome outcome, const SString& name);
  bool ReportDeleting(Outcome outcome, const SLoginNameObj& person, const SFileSpec& folder,
                      bool* cancelled);
  SString DescribeFailure(STextId text, const SString& name) const;
  SAdmission ToAdmission(Outcome outcome, const SString& name);

  Outcome ClaimFolder(SLoginNameObj* person);
  bool TellAdded(const SLoginNameObj& person);
  Outcome TryToAdd(SLoginNameObj* person);
  Outcome FinishAndAdd(SLoginNameObj* person);
  Outcome TryToAdmit(SLoginNameObj student, const SUserStore::Furnish& furnish);

  Outcome TryToDelete(const SFileSpec& folder, SSharedFileLock* ownLock);
  bool DeleteFolder(const SLoginNameObj& person, const SFileSpec& folder, SSharedFileLock* ownLock,
                    bool* cancelled);
  bool DeleteStudent(const SLoginNameObj& student, bool* cancelled);
  bool DeleteGroup(const SLoginNameObj& group, bool* cancelled);
  bool DeleteClasses(const SLoginList& classes, bool* cancelled);
  bool WaitFor(const SLoginList& people);

  Outcome TryToRename(const SLoginNameObj& renamed);
  Outcome TryToMove(const SLoginNameObj& person, const SFileSpec& target);

  SUserStore& store_;
  const Level& level_;
  SFileSpec folder_;
};
