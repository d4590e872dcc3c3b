#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iterator>
#include <string>

#include "framework/foundation/file_spec.h"

// A folder of its own for each test, with short ways to put files into it and to look at them.
class ScratchFolder : public testing::Test {
 protected:
  ScratchFolder() {
    std::string pattern = testing::TempDir() + "tpw_XXXXXX";
    folder_ = std::string(mkdtemp(pattern.data())) + "/";
  }
  ~ScratchFolder() override { std::filesystem::remove_all(folder_); }

  SFileSpec Spec(const std::string& name = "") const { return SFileSpec(folder_ + name); }

  SFileSpec Put(const std::string& name, const std::string& content) const {
    std::filesystem::create_directories(std::filesystem::path(folder_ + name).parent_path());
    std::ofstream(folder_ + name, std::ios::binary) << content;
    return Spec(name);
  }

  std::string Get(const std::string& name) const {
    std::ifstream file(folder_ + name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }

  // Saves over and over in a child process and kills it at some moment behind the first save, or
  // with `early` at some moment at all. The answer is false when the child could not save.
  static bool KillInMidSave(int round, const std::function<bool()>& save, bool early = false) {
    int ends[2];
    if (pipe(ends) != 0) return false;
    const pid_t child = fork();
    if (child == 0) {
      while (save() && write(ends[1], "x", 1) == 1) continue;
      _exit(1);
    }
    close(ends[1]);
    char saved = 0;
    const bool ready = early || read(ends[0], &saved, 1) == 1;
    usleep(round * 317 % 4000);
    kill(child, SIGKILL);
    int status = 0;
    waitpid(child, &status, 0);
    close(ends[0]);
    return ready && WIFSIGNALED(status);
  }

  std::string folder_;
};
