#pragma once

#include <cstdint>

namespace host {

// How many bytes of its address space the program has not used yet.
uint64_t FreeAddressSpace();

}  // namespace host
