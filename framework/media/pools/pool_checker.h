#pragma once

#include <vector>

#include "framework/foundation/string.h"

// What is wrong with a media pool, one line each; nothing when it is fine.
//
// `fileName` is the base name of its file in the folder "DAT". The pool is read as the program
// reads it, and what the program passes over in silence is told too: names given twice, frames
// whose picture or sound doesn't exist, links without a label, pictures and sounds that don't load.
std::vector<SString> CheckPool(const SString& fileName);
