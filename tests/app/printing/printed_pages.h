#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <iterator>
#include <string>
#include <vector>

#include "tests/support/scripted_desktop.h"

// How many pages each document has that was printed so far. The documents also go to the folder
// TEST_PICTURES, to be looked at.
inline std::vector<int> CountPages() {
  std::vector<int> pages;
  const char* folder = std::getenv("TEST_PICTURES");
  auto& desktop = dynamic_cast<host::ScriptedDesktop&>(host::Desktop::Current());
  for (const std::string& path : desktop.Printed()) {
    std::ifstream file(path, std::ios::binary);
    const std::string pdf{std::istreambuf_iterator<char>(file), {}};
    if (folder) {
      const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
      std::ofstream(std::string(folder) + "/" + test + std::to_string(pages.size()) + ".pdf",
                    std::ios::binary)
          << pdf;
    }
    pages.push_back(std::atoi(pdf.c_str() + pdf.find("/Count ") + 7));
  }
  return pages;
}
