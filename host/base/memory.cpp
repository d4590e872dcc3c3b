#include "host/base/memory.h"

#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>

namespace host {

uint64_t FreeAddressSpace() {
  uint64_t all = uint64_t{1} << (sizeof(void*) == 8 ? 47 : 31);  // what the kernel leaves a program
  rlimit limit{};
  if (getrlimit(RLIMIT_AS, &limit) == 0) all = std::min<uint64_t>(all, limit.rlim_cur);
  uint64_t usedPages = 0;
  std::ifstream("/proc/self/statm") >> usedPages;
  return all - std::min<uint64_t>(all, usedPages * sysconf(_SC_PAGESIZE));
}

}  // namespace host
