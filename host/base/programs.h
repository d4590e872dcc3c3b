// Other programs.
#pragma once

#include <string_view>

namespace host {

// Starts a program, or opens a document with the program that the desktop has for it, and goes on.
// The file and where it is to run are looked up from `folder`. False when it can't be started.
bool OpenFile(std::string_view path, std::string_view folder);

}  // namespace host
