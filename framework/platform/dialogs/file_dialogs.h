// The dialogs in which somebody picks files and folders.
//
// When the caller names no place to begin, that is where something was chosen last; the first time,
// the user's documents. USB sticks are offered in every folder. Return on a folder in the list
// enters it.
#pragma once

#include <vector>

#include "framework/foundation/file_spec.h"
#include "framework/foundation/file_type.h"

// One file, or several when that is allowed, of the types in the list; the user may also look at
// all files. Begins in the folder of `initial`, which is selected if it is a file. False when
// nothing was chosen.
bool ShowOpenFileDialog(std::vector<SFileSpec>& chosen, const SFileTypeList& types,
                        const char* prompt, bool severalAllowed, const SFileSpec& initial);

// Asks for one file to open. Begins at `file`, which stays as it is when the user cancels.
bool AskOpenFile(SFileSpec& file, const SFileTypeList& types, const char* prompt);

// Where to save, and as which type. Suggests `defaultName`, else the name of `file`, else
// "Untitled". A name that lacks the type's extension gets it, and choosing another type changes it.
// The user has to confirm that an existing file will be replaced. Nothing is written here: no empty
// file stays behind when saving fails.
//
// When the user cancels, the answer is false and `file` is cleared.
bool ShowSaveFileDialog(SFileSpec& file, const SFileTypeList& types, SFileType& chosenType,
                        const char* defaultName);
bool AskSaveFile(SFileSpec& file, const SFileType& type, const char* defaultName);

// A folder; the user can make new ones. Also when he cancels, and the answer is false, `folder` is
// the last one that he went to.
bool AskFolder(SFileSpec& folder, const char* prompt);
