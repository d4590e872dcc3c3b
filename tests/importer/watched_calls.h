// Stands between the program and the system's calls for files, so that a test can look at the disk
// before each of them, or let it fail. The functions of that name in this test program take the
// place of the C library's. What is renamed or removed has to be closed, as network shares want it.
#pragma once

#include <functional>
#include <string>

struct SystemCall {
  enum Kind {
    kGrow,    // needs room on the disk: writing, making a file or folder
    kChange,  // cutting, renaming, removing
    kFlush,
    kRead,
    kLook,  // asking about an entry, listing a folder
  };
  Kind kind;
  std::string path;

  bool IsWrite() const { return kind != kRead && kind != kLook; }
};

// While it lives the watcher sees every call but his own. He answers 0, or the error with which the
// call is to fail.
class WatchedCalls {
 public:
  explicit WatchedCalls(std::function<int(const SystemCall&)> watcher);
  ~WatchedCalls();
  WatchedCalls(const WatchedCalls&) = delete;
  WatchedCalls& operator=(const WatchedCalls&) = delete;

 private:
  const std::function<int(const SystemCall&)> watcher_;
};
