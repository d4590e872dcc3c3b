#pragma once

#include <span>
#include <string>

// What the launcher on a disc starts: by default the set-up program of that disc.
struct SLaunch {
  std::string file = "setup.exe";
  std::string folder = "sfiles";  // where it runs; from the folder of the launcher
  int delaySeconds = 0;

  // Up to three words: file, folder, delay. The disc gets a second to spin up when a file is named
  // without a delay. Further words mean nothing.
  static SLaunch FromWords(std::span<const std::string> words);

  // Waits, starts it and doesn't stay for it. False when there is nothing to start.
  bool Run() const;
};
