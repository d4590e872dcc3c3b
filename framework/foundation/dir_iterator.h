#pragma once

#include <cstddef>
#include <vector>

#include "framework/foundation/file_spec.h"
#include "host/base/files.h"

// Walks the entries of one folder, sorted by name:
//
//   SDirIterator files(folder, SDirIterator::kFiles | SDirIterator::kVisible, ".txt");
//   for (SFileSpec file; files.Next(&file);) ...
//
// It lists what was there when it was made, so entries may be deleted on the way.
class SDirIterator {
 public:
  // An entry has to pass by its kind and by its visibility.
  enum Filter { kFiles = 1, kFolders = 2, kVisible = 4, kHidden = 8, kAll = 15 };

  // `ending` is the end of the names wanted; case doesn't matter. Yields nothing for a spec that is
  // no folder.
  explicit SDirIterator(const SFileSpec& folder, int filter = kAll, const char* ending = "");

  // False at the end.
  bool First(SFileSpec* entry);
  bool Next(SFileSpec* entry);

  // All that Next would still give.
  std::vector<SFileSpec> ListAll();

 private:
  SString folder_;
  std::vector<std::string> names_;
  size_t next_ = 0;
};
