#pragma once

#include <cstdint>

#include "framework/foundation/string.h"
#include "host/base/files.h"

class SFileType;

// Names a file or a folder on disk, and remembers what was there when it was named.
//
// The flags describe the disk at the moment of the last assignment: call Refresh before relying on
// them when the entry may have come or gone since. Specs are copied by value, flags included.
//
// A folder's path always ends in exactly one separator; any other path never does. Both `/` and `\`
// are accepted on input.
class SFileSpec {
 public:
  enum SpecialFolder {
    kSettingsFolder,
    kTemporaryFolder,
    kMakerFolder,     // shared by all programs of the maker
    kInternetFolder,  // inside the maker's folder
  };

  SFileSpec() = default;
  explicit SFileSpec(const SString& path) { SetPath(path); }

  // Names the entry at `path`, which may be missing as long as its parent folder exists. Answers
  // whether the spec is valid now; GetLastError tells why the entry could not be looked up.
  bool SetPath(const char* path);

  // Looks at the disk again.
  bool Refresh();

  // Goes from a folder to the entry `name` in it. Answers whether the new path is valid, so also
  // true for a child that is missing. A spec of a file is cleared; one of a missing entry stays.
  bool SetChild(const char* name);

  // Goes to the folder that holds the entry. The root has no parent: the spec is cleared.
  bool SetToParent();

  // The folder is made when it is missing.
  bool SetSpecialFolder(SpecialFolder folder);
  void Clear();

  bool IsValid() const { return valid_; }  // accepted: the entry exists, or at least its parent
  bool Exists() const { return exists_; }
  bool IsFolder() const { return folder_; }  // an existing folder

  // The full path, file name included, and its last component. Empty when not valid.
  const SString& GetPath() const { return path_; }
  const SString& GetName() const { return name_; }

  // Whether the entry exists and its name ends as the names of that type do.
  bool HasFileType(const SFileType& type) const;

  // False for folders, too.
  bool IsReadOnly() const;
  bool ClearReadOnly();

  // Makes an empty file where there is none. A file that is there already is left alone, and the
  // answer is then whether it has the type.
  bool Create(const SFileType& type);

  // Writes a whole file, new or old, in one step: whatever happens, the disk holds the old content
  // or the new one. False also while somebody else has the file open.
  bool SaveContent(std::string_view content);

  // Makes one folder; true also when it is there already.
  bool CreateFolder();

  // Deletes the file, or the folder with all that it holds. True when the entry is gone, also when
  // it never was there. With `continueOnError` what can be deleted goes, even if something else
  // cannot. Links are removed, never followed.
  bool Delete(bool continueOnError = false);

  // Moves the entry into a folder, also onto another file system, and names it there. Never
  // overwrites.
  bool MoveTo(const SFileSpec& folder);

  // The slow way of moving: copies everything to the path of `target` and then deletes the source.
  // When the copy fails its remains are removed and the source stays.
  bool MoveByCopy(const SFileSpec& target);

  // Copies the file or folder tree into a folder, under `newName` if one is given; times and rights
  // are copied as well. Never overwrites, and leaves no half-written file.
  bool CopyTo(const SFileSpec& folder, const char* newName = nullptr) const;

  // Equal when both name the same path, whatever the case of its letters, or both are not valid.
  bool operator==(const SFileSpec& other) const;

  // For a program that only looks at what others keep, as the support library does: from then on no
  // file or folder is made or copied, and neither special folders nor preference files can be had.
  static void SetLookOnly(bool lookOnly);
  static bool IsLookOnly();

  // Why the last lookup of a path failed. One value for all specs.
  static host::FileError GetLastError();

 private:
  bool valid_ = false;
  bool exists_ = false;
  bool folder_ = false;
  SString path_;
  SString name_;
};
