// What the teacher is asked about classes and students: names, the class to move to, and whether
// somebody may go to another mission.
#pragma once

#include <functional>

#include "framework/media/screens/screen_dialog.h"
#include "maker/people/login_name.h"

struct SMissionMoves;

// Takes the name of a class or a student, or several one after the other.
class SAddNameDialog : public SScreenDialog {
 public:
  struct Form {
    STextId titleText;
    bool isStudent;      // with a last name, when the teacher wants them
    bool takesMore;      // stays open for the next name
    SLoginNameObj name;  // that the fields begin with
  };
  // Gets a name without blanks around it, and the first name is never empty. False, after the user
  // was told why: he has to change it.
  using Take = std::function<bool(const SString& first, const SString& last)>;

  SAddNameDialog(const Form& form, Take take);
};

// Lets the teacher choose one of the classes. Null when she doesn't.
const SLoginNameObj* ChooseClass(const SString& question, const SLoginList& classes);

// Asks once about all who would be sent back, or several ahead. True also when that is nobody.
bool ConfirmMoves(const SMissionMoves& moves);
