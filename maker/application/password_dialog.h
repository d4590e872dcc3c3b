#pragma once

#include "framework/media/screens/screen_dialog.h"
#include "maker/people/password_store.h"

// Asks for the password of a teacher or a student, or for a new one.
//
// As long as none is set, it asks for a new one whatever it was made for; so the first who opens it
// chooses.
class SOrbPasswordDialog : public SScreenDialog {
 public:
  enum Mode {
    kEnter,
    kChange,
    kNew,
    kOtherDatabase,  // asks for the password of another data folder
  };
  static constexpr uint16_t kAccepted = 1;

  SOrbPasswordDialog(Mode mode, const SPasswordStore& store);

  bool AskUser() { return DoModal() == kAccepted; }
};

// Whether the teacher's functions may be opened. Tells why not.
bool AskTeacherPassword(SUserStore& store);

bool AskStudentPassword(SUserStore& store, const SLoginNameObj& classLogin,
                        const SLoginNameObj& student);
