#pragma once

#include <cstdint>
#include <string_view>

#include "framework/foundation/dob.h"
#include "framework/foundation/dob_archive.h"
#include "framework/foundation/file_spec.h"

class SDataStream;

// Files that hold one data object:
//
//   4 bytes   "BIN" 01
//   4 bytes   version of the object's stored form, most significant byte first
//   rest      its values in the order of their transfer
//
// Saving replaces the file in one step: whatever happens meanwhile, the old or the new version is
// there, whole. A file that somebody else holds is neither read nor replaced. Loading a damaged
// file answers false and leaves the object as it was.

bool SaveDobToFile(SDob& object, const SFileSpec& spec);
bool LoadDobFromFile(SDob& object, const SFileSpec& spec);

// Saves what was changed in this object since it was loaded, and keeps what others changed in the
// file meanwhile. The object itself doesn't receive their changes. A missing, damaged or outdated
// file is replaced by the object. One that would stay the same isn't written. Waits up to a second
// for others who have the file open.
bool SaveDobMerged(SDob& object, const SFileSpec& spec);

enum class SDobFileStatus : int16_t {
  kCurrent = 0,
  kNotOpened = 1,
  kForeign = 2,  // doesn't begin as these files do
  kNoVersion = 3,
  kOlder = 5,
  kNewer = 6,
};

// True for a file of exactly this version.
bool CheckDobFileVersion(SDobFileStatus* status, const SFileSpec& spec, uint32_t expected);

// Load or save the form that files have in bytes, a stream or an archive of the caller.
bool LoadDobFromBytes(SDob& object, std::string_view bytes);
// Takes over what changed later in the bytes of a file. False, and nothing is changed, when they
// can't be loaded.
bool MergeDobFromBytes(SDob& object, std::string_view bytes);
bool SaveDobToStream(SDob& object, SDataStream& stream);
bool LoadDobFromStream(SDob& object, SDataStream& stream);
bool WriteDobWithHeader(SDob& object, IDobArchive& archive);
bool ReadDobWithHeader(SDob& object, IDobArchive& archive);

// The values alone, for files that begin in another way. If they can't all be loaded, the object is
// as it was.
bool LoadDobWhole(SDob& object, IDobArchive& archive);
