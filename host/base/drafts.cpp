#include "host/base/drafts.h"

#include <algorithm>
#include <cstring>

namespace host {

// What is written stands in files.cpp, with all that writes beside a file first.

std::optional<std::string> LoadDraft(std::string_view path) {
  std::optional<std::string> bytes = LoadFile(path);
  uint64_t hash = 0;
  if (!bytes || bytes->size() < sizeof hash) return std::nullopt;
  const size_t size = bytes->size() - sizeof hash;
  std::memcpy(&hash, bytes->data() + size, sizeof hash);
  bytes->resize(size);
  return HashBytes(*bytes) == hash ? bytes : std::nullopt;
}

bool TakeDraft(std::string_view folder, std::string_view ending, std::string_view newPath) {
  std::vector<FolderEntry> drafts = ListFolder(folder);
  std::erase_if(drafts, [&](const FolderEntry& entry) { return !entry.name.ends_with(ending); });
  const auto last = std::ranges::max_element(
      drafts, {}, [](const FolderEntry& entry) { return entry.info.modified; });
  return last != drafts.end() && Move(NativeFolderPath(folder) + last->name, newPath);
}

// FNV-1a, but eight bytes at a time.
uint64_t HashBytes(std::string_view bytes) {
  uint64_t hash = 0xCBF29CE484222325;
  for (uint64_t word = 0; !bytes.empty(); word = 0) {
    const size_t size = std::min(bytes.size(), sizeof word);
    std::memcpy(&word, bytes.data(), size);
    hash = (hash ^ word ^ size) * 0x100000001B3;
    hash ^= hash >> 32;
    bytes.remove_prefix(size);
  }
  return hash;
}

}  // namespace host
