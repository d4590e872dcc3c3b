#pragma once

#include <gtest/gtest.h>
#include <stdlib.h>
#include <unistd.h>

#include <string>

// A new folder for one test, who removes it; the path ends in a separator. It lies in memory where
// that is possible: tests that write much would spend most of their time waiting for the disk.
inline std::string MakeTestFolder() {
  constexpr char kMemory[] = "/dev/shm/";
  std::string path = access(kMemory, W_OK) == 0 ? kMemory : testing::TempDir();
  path += "tpw_XXXXXX";
  return std::string(mkdtemp(path.data())) + "/";
}
