// Passwords of the teacher and of the students.
//
// Each lies in the file "prefs.ini" of a folder: the teacher's in the classes folder (in the
// network editions the teachers folder), a student's in his own. Other programs of the data folder
// read them too, so their form is fixed: it hides the text from a curious look, not from somebody
// who knows how. To start afresh, write "qvqv" in place of the value.
#pragma once

#include <optional>

#include "framework/foundation/file_spec.h"
#include "maker/people/store_host.h"

class SUserStore;
struct SLoginNameObj;

constexpr int kMaxPasswordLength = 16;

// What counts of a character, since only printable ASCII can be stored: of a letter with an accent
// the simple one, of anything else that isn't in it '?'.
char ToPasswordCharacter(char c);

SString ScramblePassword(const SString& password);
// False when the stored text is damaged.
bool UnscramblePassword(const SString& stored, SString* password);

enum class SPasswordState {
  kNotSet = 1,
  kNoStore = 2,  // the file can't be opened: the teacher's functions stay closed
  kSet = 3,
};

class SPasswordStore {
 public:
  static SPasswordStore ForTeacher(SUserStore& store);
  // A student without a store has no password yet. One whose store can't be opened may have one.
  static SPasswordStore ForStudent(SUserStore& store, const SLoginNameObj& classLogin,
                                   const SLoginNameObj& student);

  // Makes the store of a new folder, without a password. Leaves one alone that is there.
  static bool Create(const SFileSpec& folder);

  // Whose password it is, as a heading.
  const SString& GetOwner() const { return owner_; }
  bool IsTeachers() const { return isTeacher_; }

  SPasswordState GetState() const;

  // False when there is none that could be compared with: whoever asks must be refused, and is told
  // who can set a new one.
  bool Load(SString* password) const;
  // False when it couldn't be stored; the old one then stays, and the user is told.
  bool Save(const SString& password);
  // From then on there is none, and who is asked next chooses a new one. Fails as `Save`.
  bool Clear();

  // The stored text as it is. Copying keeps what the store already has.
  SString ReadText() const;
  bool CopyText(const SString& stored);

 private:
  SPasswordStore(const SFileSpec& folder, const SString& owner, SStoreDialogs& dialogs,
                 bool isTeacher)
      : folder_(folder), owner_(owner), dialogs_(dialogs), isTeacher_(isTeacher) {}

  SFileSpec GetFile() const;
  // Nothing when the file can't be opened.
  std::optional<SString> ReadStored() const;
  bool Store(const SString& stored);

  SFileSpec folder_;
  SString owner_;
  SStoreDialogs& dialogs_;
  bool isTeacher_;
};
