#pragma once

#include <vector>

#include "framework/foundation/string.h"

enum WhoAnswer : int { kTypesAgain = -1, kIsNew = -2 };

// Asks "Who are you?" after a name was typed that doesn't say it for sure. Children who can't type
// without a slip yet still know their own name when they see it, so the names that come close are
// buttons.
//
// Answers the index of the name, or one of the two above; only who `mayBeNew` can say that he is.
// Return and Escape mean to type again, for those are pressed unread.
int AskWhoItIs(const SString& typed, const std::vector<SString>& names, bool mayBeNew);

// To be asked whoever says that he is new although somebody has nearly that name.
bool AskWhetherNameIsRight(const SString& typed);

// To be asked whoever has only a first name and finds it in a class that he hasn't chosen.
bool AskWhetherInClass(const SString& className);
