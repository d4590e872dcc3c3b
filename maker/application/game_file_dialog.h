#pragma once

#include "framework/foundation/file_spec.h"
#include "framework/foundation/file_type.h"

enum class SFileDialogMode { kSave, kOpen, kDeleteRename };

// Lets a student choose one of his files by the name that he gave it, or type a new name. True when
// there is a choice; file and name then tell it. On entry `name` is what stands in the field, and
// `file` may be that one of his folders with which the dialog begins. `shared` comes back true for
// a file among the games for everybody.
bool ShowFileDialog(SFileDialogMode mode, const SFileTypeList& types, SFileSpec* file,
                    SString* name, bool* shared);

// The folder with which the dialog begins for whoever saves such files. Missing when it is on a
// disk that is new to him: it may be somebody else's, so nothing goes there without his knowledge.
SFileSpec GetFolderToSave(const SFileTypeList& types);

// Whether the file still lies on this computer although the student's own disk is plugged in, where
// it belongs: he had forgotten it, or sticks are new. Saved again, it should go there.
bool BelongsOnDisk(const SFileSpec& file);

// Shows the box of files for deleting and renaming.
void ShowDeleteRenameDialog(const SFileTypeList& types);
