// The real program as a user has it: in a window on a display, with a keyboard.
#include <fcntl.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <memory>
#include <thread>
#include <utility>
#include <vector>

#include "tests/framework/foundation/scratch_folder.h"

namespace {

using namespace std::chrono_literals;

// Another program, for as long as this object lives.
class Process {
 public:
  // `output` becomes its file descriptor 3.
  explicit Process(std::vector<std::string> command, int output = -1) : pid_(fork()) {
    if (pid_ != 0) return;
    if (output >= 0) dup2(output, 3);
    std::vector<char*> arguments;
    for (std::string& argument : command) arguments.push_back(argument.data());
    arguments.push_back(nullptr);
    execvp(arguments[0], arguments.data());
    _exit(127);
  }
  ~Process() {
    if (pid_ <= 0) return;
    kill(pid_, SIGTERM);
    waitpid(pid_, nullptr, 0);
  }
  Process(const Process&) = delete;

  // Its exit code when it has ended by itself.
  int Wait() {
    int status = 0;
    waitpid(std::exchange(pid_, 0), &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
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
};

class WindowTest : public ScratchFolder {
 protected:
  WindowTest() {
    for (const char* name : {"HOME", "XDG_DATA_HOME", "XDG_CONFIG_HOME", "XDG_RUNTIME_DIR"}) {
      std::filesystem::create_directory(folder_ + name);
      std::filesystem::permissions(folder_ + name, std::filesystem::perms::owner_all);
      setenv(name, (folder_ + name).c_str(), 1);
    }
    // What a system library leaves behind at the end isn't ours.
    Put("leaks", "leak:libdbus");
    setenv("LSAN_OPTIONS", ("print_suppressions=0:suppressions=" + folder_ + "leaks").c_str(), 1);
    setenv("SDL_VIDEODRIVER", "x11", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
  }

  // A display that nobody sees. It tells its number when it is ready.
  std::unique_ptr<Process> OpenDisplay() {
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) return nullptr;
    auto display =
        std::make_unique<Process>(std::vector<std::string>{"Xvfb", "-displayfd", "3", "-screen",
                                                           "0", "800x600x24", "-nolisten", "tcp"},
                                  ends[1]);
    close(ends[1]);
    std::string number;
    for (char c = 0; read(ends[0], &c, 1) == 1 && c != '\n';) number += c;
    close(ends[0]);
    setenv("DISPLAY", (":" + number).c_str(), 1);
    return number.empty() ? nullptr : std::move(display);
  }

  static void Press(const std::string& key) {
    EXPECT_EQ(Process({"xdotool", "key", key}).Wait(), 0);
  }

  // Presses the key until the program has come to the page with that pool.
  static bool PressUntilOn(const std::string& pool, const std::string& key,
                           const Process& program) {
    for (int i = 0; i < 20; ++i) {
      Press(key);
      for (int j = 0; j < 30; ++j) {
        if (program.HasOpen(pool + ".xrs")) return true;
        std::this_thread::sleep_for(100ms);
      }
    }
    return false;
  }
};

TEST_F(WindowTest, AStudentLogsOnByKeyboard) {
  const auto display = OpenDisplay();
  ASSERT_TRUE(display);
  Process program({PROGRAM});
  ASSERT_TRUE(PressUntilOn("LOGIN", "space", program));
  std::this_thread::sleep_for(1s);  // the page opens
  for (const char* key : {"A", "n", "n", "Tab", "L", "e", "e"}) Press(key);
  ASSERT_TRUE(PressUntilOn("MAIN", "Return", program));
  std::this_thread::sleep_for(1s);
  Press("alt+shift+F4");
  std::this_thread::sleep_for(1s);
  Press("Return");  // yes, leave
  EXPECT_EQ(program.Wait(), 0);

  EXPECT_TRUE(std::filesystem::exists(
      folder_ + "XDG_DATA_HOME/tapwise/Classes.tpw/Default/Students/AnnLee/autogame.tpw"));
}

}  // namespace
