#include "host/desktop/system_printer.h"

#include <fcntl.h>
#include <langinfo.h>
#include <locale.h>
#include <poll.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <vector>

#include "host/base/files.h"
#include "host/base/folders.h"
#include "host/base/text.h"

namespace host {
namespace {

// A print server that doesn't answer must not hold up the program for longer.
constexpr int kPatience = 5000;  // ms without any output

// Runs a command, without a shell in between, and answers what it prints; nothing when it can't be
// run, fails, or falls silent.
std::optional<std::string> Run(std::vector<std::string> words) {
  std::vector<char*> arguments;
  for (std::string& word : words) arguments.push_back(word.data());
  arguments.push_back(nullptr);

  std::vector<char*> environment;  // with plain English messages
  for (char** variable = environ; *variable; ++variable) {
    if (!std::string_view(*variable).starts_with("LC_ALL=")) environment.push_back(*variable);
  }
  std::string english = "LC_ALL=C";
  environment.push_back(english.data());
  environment.push_back(nullptr);

  int pipe[2];
  if (pipe2(pipe, O_CLOEXEC) != 0) return std::nullopt;
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, pipe[1], STDOUT_FILENO);
  posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
  pid_t process = 0;
  const int failure =
      posix_spawnp(&process, arguments[0], &actions, nullptr, arguments.data(), environment.data());
  posix_spawn_file_actions_destroy(&actions);
  close(pipe[1]);

  std::string output;
  char bytes[1024];
  ssize_t count = 0;
  pollfd readable{pipe[0], POLLIN, 0};
  while (failure == 0 && (count = poll(&readable, 1, kPatience)) > 0 &&
         (count = read(pipe[0], bytes, sizeof bytes)) > 0) {
    output.append(bytes, static_cast<size_t>(count));
  }
  close(pipe[0]);
  if (failure != 0) return std::nullopt;
  const bool finished = readable.revents != 0;
  if (!finished) kill(process, SIGKILL);
  int status = 0;
  waitpid(process, &status, 0);
  return finished && WIFEXITED(status) && WEXITSTATUS(status) == 0 ? std::optional(output)
                                                                   : std::nullopt;
}

}  // namespace

std::string SystemPrinter::QueueName() {
  // "system default destination: NAME"
  const std::string standard = Run({"lpstat", "-d"}).value_or("");
  const size_t colon = standard.find(": ");
  if (colon != std::string::npos) {
    return standard.substr(colon + 2, standard.find_first_of(" \n", colon + 2) - colon - 2);
  }
  const std::string all = Run({"lpstat", "-e"}).value_or("");  // one name a line
  return all.substr(0, all.find('\n'));
}

// What the country uses: Letter or A4.
Paper SystemPrinter::GetPaper() {
  Paper paper;
  if (locale_t place = newlocale(LC_PAPER_MASK, "", nullptr)) {
    const auto points = [&](nl_item side) {
      // The answer is a number of millimetres, not a text.
      const auto millimetres = reinterpret_cast<intptr_t>(nl_langinfo_l(side, place));
      return static_cast<int32_t>((millimetres & 0xFFFF) * 720 / 254);
    };
    const int32_t width = points(_NL_PAPER_WIDTH);
    const int32_t height = points(_NL_PAPER_HEIGHT);
    freelocale(place);
    // The locale's millimetres are rounded, so Letter is set by hand.
    if (width > 0 && height > 0 && std::abs(height - 792) > 3) {
      paper = {width, height, {0, 0, width, height}};
    }
  }
  // What nearly every printer leaves blank at the edges.
  constexpr int32_t kBlank = 18;
  paper.printable = {kBlank, kBlank, paper.width - kBlank, paper.height - kBlank};
  return paper;
}

std::string SystemPrinter::NewFile(const std::string& title) {
  std::string name;
  for (const char c : title) {
    const bool plain = static_cast<uint8_t>(c) >= ' ' && c != '/' && c != '\\' && c != ':';
    name += plain ? c : ' ';
  }
  name = ToUtf8(name.substr(0, 60));
  if (name.find_first_not_of(" .") == std::string::npos) name = "Printout";

  // On its way to a queue nobody needs to see it.
  const std::string folder = QueueName().empty() ? DocumentsFolder() : DataFolder();
  for (int number = 1; number < 1000; ++number) {
    const std::string path =
        folder + name + (number > 1 ? " " + std::to_string(number) : "") + ".pdf";
    FileInfo info;
    if (GetFileInfo(path, &info) == FileError::kNotFound) {
      return CreateFile(path) ? path : "";
    }
  }
  return "";
}

Printer::Delivery SystemPrinter::Send(const std::string& path, const std::string& title) {
  const std::string queue = QueueName();
  if (queue.empty()) return {true, path};
  return {Run({"lp", "-d", queue, "-t", ToUtf8(title), "--", path}).has_value(), ""};
}

}  // namespace host
