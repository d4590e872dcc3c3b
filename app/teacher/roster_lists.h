// Classes and students as the teacher's panels list them: sorted by the name that is shown, in the
// order of first and last name that the teacher chose.
#pragma once

#include "maker/people/login_name.h"

class ICtrlPopupMenu;
class SSobCtrlList;

// The students of the class; without a class, the classes of the present teacher. Empty when the
// list can't be read; the user has been told why.
SLoginList ReadRoster(const SLoginNameObj* classLogin);

// Reads the roster into a list that had other people before. Row n is `names[n]`.
void FillRosterList(SSobCtrlList& list, SLoginList& names, const SLoginNameObj* classLogin);
// With a `firstItem`, such as "All", the names follow it: item n + 1 is `names[n]`. The first item
// of all is selected; without any the popup is disabled.
void FillRosterPopup(ICtrlPopupMenu& popup, SLoginList& names, const SLoginNameObj* classLogin,
                     const SString& firstItem = SString());

// "Lee, Ann", as the teacher wants to see it.
SString FormatRosterName(const SLoginNameObj& login);
