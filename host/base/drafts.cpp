#include "host/base/drafts.h"

#include <algorithm>
#include <cstring>

#include "host/base/hash.h"

namespace host {

// The hash stands behind the content.
FileError SaveDraft(std::string_view path, std::string_view content) {
  const uint64_t hash = HashBytes(content);
  std::string bytes(content);
  bytes.append(reinterpret_cast<const char*>(&hash), sizeof hash);
  return SaveFileSoon(path, bytes);
}

std::optional<std::string> LoadDraft(std::string_view path) {
  std::optional<std::string> bytes = LoadFile(path, kLongestContent);
  uint64_t hash = 0;
  if (!bytes || bytes->size() < sizeof hash) return std::nullopt;
  const size_t size = bytes->size() - sizeof hash;
  std::memcpy(&hash, bytes->data() + size, sizeof hash);
  bytes->resize(size);
  return HashBytes(*bytes) == hash ? bytes : std::nullopt;
}

bool TakeDraft(std::string_view folder, std::string_view newPath) {
  std::vector<FolderEntry> drafts = ListFolder(folder);
  std::erase_if(drafts,
                [](const FolderEntry& entry) { return !entry.name.ends_with(kDraftEnding); });
  const auto last = std::ranges::max_element(
      drafts, {}, [](const FolderEntry& entry) { return entry.info.modified; });
  return last != drafts.end() && Move(NativeFolderPath(folder) + last->name, newPath);
}

}  // namespace host
