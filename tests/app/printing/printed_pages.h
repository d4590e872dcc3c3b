#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <string>
#include <vector>

#include "tests/support/pdf_pages.h"
#include "tests/support/scripted_desktop.h"

// How many pages each document has that was printed so far. The documents also go to the folder
// TEST_PICTURES, to be looked at.
inline std::vector<int> CountPages() {
  std::vector<int> pages;
  const char* folder = std::getenv("TEST_PICTURES");
  auto& desktop = dynamic_cast<host::ScriptedDesktop&>(host::Desktop::Current());
  for (const std::string& path : desktop.Printed()) {
    if (folder) {
      const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
      std::filesystem::copy_file(
          path, std::string(folder) + "/" + test + std::to_string(pages.size()) + ".pdf",
          std::filesystem::copy_options::overwrite_existing);
    }
    pages.push_back(CountPdfPages(path));
  }
  return pages;
}
