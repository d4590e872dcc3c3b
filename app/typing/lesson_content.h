// Where the texts of lessons come from.
#pragma once

#include <vector>

#include "framework/foundation/file_spec.h"
#include "framework/foundation/string.h"
#include "framework/media/pools/res_file.h"

// A file of the program's text folder, by its name.
SFileSpec GetContentFile(STextId nameId);

// The student's level as content files name it.
const char* GetContentLevelName();

// A text resource: strings with a NUL behind each, up to "*end*". Empty ones are left out. Nothing
// when there is no such resource.
std::vector<SString> LoadTextLines(const SXResFile& file, uint32_t type, int id);

// Tells the student that the texts of an activity aren't there for his mission.
void AnnounceMissingContent(STextId activityNameId, const SFileSpec& file);
