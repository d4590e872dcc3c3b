// Blocks of memory that are known by a handle, and have an address only while they are locked.
//
// A handle is never given twice. The null handle and that of a freed block stand for no block, and
// every function accepts them.
#pragma once

#include <cstdint>

enum class SMemHandle : uint64_t { kNull = 0 };

SMemHandle MemAlloc(int64_t size);  // the bytes aren't cleared; null when there is no room
void MemFree(SMemHandle handle);    // also while it is locked

// Locks nest.
void* MemLock(SMemHandle handle);
void MemUnlock(SMemHandle handle);

// Gives up one lock and changes the size; the caller locks again for the new address. False, and
// the block stays as it is, when there is no room or another lock holds it in its place. A size
// below 1 is refused before anything happens.
bool MemRealloc(SMemHandle handle, int64_t size);

uint64_t MemAvailable();  // bytes of address space
