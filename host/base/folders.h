// The folders that the program knows. Each path ends in a separator.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace host {

// The user's settings and the user's data, by the rules of the desktop (XDG_CONFIG_HOME,
// XDG_DATA_HOME); made when they are missing, and then closed to other accounts. Tests set the
// environment.
std::string ConfigFolder();
std::string DataFolder();
std::string TempFolder();
// Where people look for what they saved; their home when the desktop names no such folder.
std::string DocumentsFolder();

// The disks that the user has plugged in, sorted. Tests name folders in their place, separated by
// colons, in the environment (TPW_REMOVABLE_DRIVES).
std::vector<std::string> RemovableDrives();

// Where the program lies with its pictures, sounds and lessons: the folder of the running program
// unless told otherwise, by the environment (TPW_PROGRAM_FOLDER) or by the call.
std::string ProgramFolder();
void SetProgramFolder(std::string_view path);

// The file that is running, wherever its content lies.
std::string ProgramFile();

}  // namespace host
