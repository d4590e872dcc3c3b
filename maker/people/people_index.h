// The index of a folder that holds the folders of people ("index.orb"), and the names that each of
// these folders keeps for itself ("longname.orb").
//
//   4 bytes   number of people, most significant byte first
//   each      folder name, first name, last name, with a NUL behind each
//   4 bytes   number of files that have a long name
//   each      file name, long name, extension, with a NUL behind each
//
// An index can always be rebuilt from the folders, and it is whenever the two disagree: people
// whose folder is gone drop out, and folders that somebody copied in appear. Nothing read from an
// index can lead out of its folder: entries whose folder name isn't a plain name are dropped.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "framework/foundation/file_spec.h"
#include "maker/people/login_name.h"

struct SOurFileObj {
  SString fileName;
  SString longName;
  SString extension;
};

struct SIndexObj {
  SLoginList names;
  std::vector<SOurFileObj> files;
};

// A name that can only mean an entry of the folder it is looked up in.
bool IsPlainName(const SString& name);
// Given without its dot; case doesn't matter.
bool HasExtension(const SString& fileName, const SString& extension);

// The folder of one of the people in `parent`. It isn't valid when the record is damaged.
SFileSpec GetPersonFolder(SFileSpec parent, const SLoginNameObj& person);

// False when there is no index or when it is damaged; it then holds what could be read.
bool ReadIndexFile(const SFileSpec& folder, SIndexObj* index);
uint32_t CountIndexEntries(const SFileSpec& folder);
// Whether anybody is listed, for those who ask again and again: an index that had people in it
// isn't read anew while its size and time stay the same. On a server each file that is opened costs
// some milliseconds.
bool HasIndexEntries(const SFileSpec& folder);

// Changes an index while nobody else can: `edit` gets what is stored now, and answers whether it
// changed anything. False when the index can't be read or written; it is then as it was.
bool EditIndexFile(const SFileSpec& folder, const std::function<bool(SIndexObj&)>& edit);
// Adds or removes one person. A folder has one entry at most.
bool AddIndexEntry(const SFileSpec& folder, const SLoginNameObj& entry);
bool RemoveIndexEntry(const SFileSpec& folder, const SString& folderName);

// Gives another name to all whose name is that of somebody before them, and answers these. The
// default class keeps its own.
SLoginList RenameDoubles(SLoginList* names);

// Reads the index and brings its people in line with the folders on disk, also in the file. Who is
// new in it may have the name of another one, behind whom he then comes (see twins.h). False, and
// nobody is dropped, when the folders can't be looked at.
bool ReadVerifiedIndex(const SFileSpec& folder, SIndexObj* index);
// Reads the records of the files with one extension, and brings them in line with the files on
// disk.
void ReadSyncedFileRecords(const SFileSpec& folder, const SString& extension,
                           std::vector<SOurFileObj>* records);

// Who has that folder now.
std::optional<SLoginNameObj> FindOwner(const SFileSpec& folder);
// The names kept in the folder of a person.
bool ReadLongNameFile(const SFileSpec& personFolder, SString* first, SString* last);
bool WriteLongNameFile(const SFileSpec& personFolder, const SString& first, const SString& last);
