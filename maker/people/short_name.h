// Names for the folders and files of people: at most eight letters and digits, whatever the
// person is called.
#pragma once

#include "framework/foundation/file_spec.h"

// The name that a person's folder gets where nobody has it yet.
SString ShortenName(const SString& first, const SString& last);

// The folder for a person among the folders in `parent`. `found` tells that this very person (by
// the name shown) has it already; otherwise no entry of that name exists yet. Empty when every name
// is taken.
SString MakeShortFolderName(const SFileSpec& parent, const SString& first, const SString& last,
                            bool* found);

// A folder name that is free in any case, as for somebody who comes from another class.
SString MakeFreeFolderName(const SFileSpec& parent, const SString& first, const SString& last);

// A free name for a new file, without its extension. `found` tells that the first choice was taken.
SString MakeShortFileName(const SFileSpec& folder, const SString& name, const SString& extension,
                          bool* found);
