// The names of the folders and files in the store. Other programs look for them, so they are fixed.
#pragma once

namespace store {

constexpr char kClassesFolder[] = "Classes";  // with the extension of game files
constexpr char kStudentsFolder[] = "Students";
constexpr char kSharedFolder[] = "Shared";
constexpr char kIndexFile[] = "index.orb";
constexpr char kLongNameFile[] = "longname.orb";
constexpr char kOptionsFile[] = "options.orb";
constexpr char kLastFilesFile[] = "last.orb";
constexpr char kDisksFile[] = "disks.orb";
constexpr char kMarkFile[] = "mark.orb";  // on a disk
constexpr char kChangeFile[] = "change.orb";
constexpr char kRoomFile[] = "room.orb";
constexpr char kDamagedSuffix[] = ".damaged";  // of a file that was set aside
constexpr char kPasswordFile[] = "prefs.ini";

}  // namespace store
