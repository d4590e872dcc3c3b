#include "host/base/hash.h"

#include <algorithm>
#include <cstring>

namespace host {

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
