// For tests on a real display, with real other programs beside it.
#pragma once

#include <fcntl.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <sstream>
#include <string>
#include <thread>
#include <vector>

#include "tests/framework/foundation/scratch_folder.h"

// Whether it comes true, in a time that is ample on a busy machine.
inline bool Eventually(const std::function<bool()>& condition) {
  using namespace std::chrono_literals;
  const auto end = std::chrono::steady_clock::now() + 60s;
  while (!condition()) {
    if (std::chrono::steady_clock::now() > end) return false;
    std::this_thread::sleep_for(20ms);
  }
  return true;
}

// Another program, for as long as this object lives.
class Process {
 public:
  // What it writes, also of errors, goes into the file `output` when one is named.
  explicit Process(std::vector<std::string> command, const std::string& output = "") {
    std::vector<char*> arguments;
    for (std::string& argument : command) arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    const int file = open(output.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    pid_ = fork();
    if (pid_ == 0) {
      prctl(PR_SET_PDEATHSIG, SIGKILL);  // also a test that crashes leaves nothing behind
      if (file >= 0) dup2(dup2(file, STDOUT_FILENO), STDERR_FILENO);
      execvp(arguments[0], arguments.data());
      _exit(127);
    }
    if (file >= 0) close(file);
  }
  ~Process() {
    Send(SIGTERM);
    Send(SIGCONT);
    if (Eventually([this] { return HasEnded(); })) return;
    Send(SIGKILL);
    Wait();
  }
  Process(const Process&) = delete;

  void Send(int signal) {
    if (!HasEnded()) kill(pid_, signal);
  }

  bool HasEnded() {
    int status = 0;
    if (!status_ && waitpid(pid_, &status, WNOHANG) == pid_) status_ = status;
    return status_.has_value();
  }

  // The exit code of the program; -1 when it is killed, or doesn't end.
  int Wait() {
    const bool exited = Eventually([this] { return HasEnded(); }) && WIFEXITED(*status_);
    return exited ? WEXITSTATUS(*status_) : -1;
  }

  // Whether it has a file of that name open now.
  bool HasOpen(const std::string& name) const {
    std::error_code error;
    for (const auto& entry :
         std::filesystem::directory_iterator("/proc/" + std::to_string(pid_) + "/fd", error)) {
      if (std::filesystem::read_symlink(entry, error).filename() == name) return true;
    }
    return false;
  }

 private:
  pid_t pid_;
  std::optional<int> status_;
};

// A display of 640 x 480 that nobody sees, and an account with nothing in it.
class RealDesktop : public ScratchFolder {
 protected:
  RealDesktop() {
    for (const char* name : {"HOME", "XDG_DATA_HOME", "XDG_CONFIG_HOME", "XDG_RUNTIME_DIR"}) {
      std::filesystem::create_directory(folder_ + name);
      std::filesystem::permissions(folder_ + name, std::filesystem::perms::owner_all);
      setenv(name, (folder_ + name).c_str(), 1);
    }
    // What the system's libraries leave behind at the end isn't ours.
    Put("leaks", kForeignLeaks);
    setenv("LSAN_OPTIONS", ("print_suppressions=0:suppressions=" + folder_ + "leaks").c_str(), 1);
    // Nothing of the desktop that the tests were started on.
    for (const char* name : {"WAYLAND_DISPLAY", "SDL_VIDEODRIVER", "PULSE_SERVER"}) unsetenv(name);
    setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
  }

  void SetUp() override {
    display_.emplace(
        std::vector<std::string>{"Xvfb", "-displayfd", "1", "-screen", "0", "640x480x24",
                                 "-nolisten", "tcp", "-noreset", "-fbdir", folder_},
        folder_ + "display");
    // It tells its number when it is ready, in a line of its own.
    ASSERT_TRUE(Eventually([this] {
      std::istringstream lines(Get("display"));
      for (std::string line; std::getline(lines, line) && !lines.eof();) {
        if (!line.empty() && line.find_first_not_of("0123456789") == std::string::npos) {
          return setenv("DISPLAY", (":" + line).c_str(), 1) == 0;
        }
      }
      return false;
    })) << Get("display");
  }

  static void Press(const std::string& key) {
    EXPECT_EQ(Process({"xdotool", "key", key}).Wait(), 0);
  }

  // Presses the key, now and then, until it has had that effect.
  static bool PressUntil(const std::string& key, const std::function<bool()>& done) {
    int looks = 0;
    return Eventually([&] {
      if (done()) return true;
      if (looks++ % 25 == 0) Press(key);
      return false;
    });
  }

  // Another program puts the bytes on the clipboard; they are there while it runs.
  std::unique_ptr<Process> CopyElsewhere(const std::string& bytes,
                                         const std::string& type = "UTF8_STRING") {
    Put("copied", bytes);
    auto copier = std::make_unique<Process>(
        std::vector<std::string>{"xclip", "-quiet", "-selection", "clipboard", "-t", type,
                                 folder_ + "copied"},
        folder_ + "copier");
    EXPECT_TRUE(Eventually([this] { return Get("copier").find("Waiting") != std::string::npos; }));
    return copier;
  }

  // What another program pastes. `meanwhile` lets an owner in this process answer.
  std::string PasteElsewhere(const std::function<void()>& meanwhile = [] {}) {
    Process paster({"xclip", "-out", "-selection", "clipboard"}, folder_ + "pasted");
    Eventually([&] {
      meanwhile();
      return paster.HasEnded();
    });
    return Get("pasted");
  }

  std::optional<Process> display_;

 public:
  static constexpr char kForeignLeaks[] = "leak:libdbus\nleak:libX11\nleak:libpulse\n";
};
