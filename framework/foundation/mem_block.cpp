#include "framework/foundation/mem_block.h"

#include <algorithm>
#include <cstdlib>
#include <map>

#include "host/base/memory.h"

namespace {

struct Block {
  void* bytes;  // from malloc, which can change a size without a copy
  int locks = 0;
};

std::map<SMemHandle, Block> gBlocks;
uint64_t gLastHandle = 0;

Block* FindBlock(SMemHandle handle) {
  const auto found = gBlocks.find(handle);
  return found == gBlocks.end() ? nullptr : &found->second;
}

}  // namespace

SMemHandle MemAlloc(int64_t size) {
  void* const bytes = size < 0 ? nullptr : std::malloc(std::max<int64_t>(size, 1));
  if (!bytes) return SMemHandle::kNull;
  const SMemHandle handle{++gLastHandle};
  gBlocks[handle] = {bytes};
  return handle;
}

void MemFree(SMemHandle handle) {
  if (auto block = gBlocks.extract(handle)) std::free(block.mapped().bytes);
}

void* MemLock(SMemHandle handle) {
  Block* const block = FindBlock(handle);
  if (!block) return nullptr;
  ++block->locks;
  return block->bytes;
}

void MemUnlock(SMemHandle handle) {
  Block* const block = FindBlock(handle);
  if (block && block->locks > 0) --block->locks;
}

bool MemRealloc(SMemHandle handle, int64_t size) {
  Block* const block = FindBlock(handle);
  if (!block || size < 1) return false;
  MemUnlock(handle);
  void* const bytes = block->locks > 0 ? nullptr : std::realloc(block->bytes, size);
  if (!bytes) return false;
  block->bytes = bytes;
  return true;
}

uint64_t MemAvailable() { return host::FreeAddressSpace(); }
