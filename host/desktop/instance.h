#pragma once

#include <optional>
#include <string>

namespace host {

// Keeps the program to one running instance for each user and display, and passes command lines to
// it. Only processes of the same user are listened to, and only to texts of a bounded length.
class Instance {
 public:
  Instance() = default;
  ~Instance();
  Instance(const Instance&) = delete;
  Instance& operator=(const Instance&) = delete;

  // False when another instance runs and took the command line. When the place can't be claimed for
  // any other reason the program runs all the same, only without hearing of others.
  bool Claim(const std::string& name, const std::string& commandLine);

  // The command line of the next start since then, if there was one.
  std::optional<std::string> NextCommandLine();

 private:
  int listener_ = -1;
  int caller_ = -1;
};

}  // namespace host
