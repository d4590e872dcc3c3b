#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>

#include "host/base/files.h"
#include "tools/content/builder.h"

namespace {

std::vector<char*> ToPointers(const std::vector<std::string>& texts) {
  std::vector<char*> pointers;
  for (const std::string& text : texts) pointers.push_back(const_cast<char*>(text.c_str()));
  pointers.push_back(nullptr);
  return pointers;
}

// What the program writes goes into a file without a name.
int OpenNameless() {
  char path[] = "/tmp/content-XXXXXX";
  const int file = mkostemp(path, O_CLOEXEC);
  if (file >= 0) unlink(path);
  return file;
}

std::string ReadAll(int file) {
  std::string text(lseek(file, 0, SEEK_END), '\0');
  const ssize_t count = pread(file, text.data(), text.size(), 0);
  text.resize(count > 0 ? count : 0);
  return text;
}

}  // namespace

ProgramResult RunProgram(const std::vector<std::string>& command,
                         const std::vector<std::string>& environment) {
  std::vector<std::string> variables = environment;  // the first of a name counts
  for (char** variable = environ; *variable; ++variable) variables.push_back(*variable);

  const int output = OpenNameless();
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, output, STDOUT_FILENO);
  posix_spawn_file_actions_adddup2(&actions, output, STDERR_FILENO);
  pid_t child = 0;
  const int failure = posix_spawnp(&child, command[0].c_str(), &actions, nullptr,
                                   ToPointers(command).data(), ToPointers(variables).data());
  posix_spawn_file_actions_destroy(&actions);
  int status = 0;
  if (!failure) waitpid(child, &status, 0);
  ProgramResult result{!failure && status == 0, ReadAll(output)};
  if (failure) result.output = command[0] + ": " + std::strerror(failure);
  close(output);
  return result;
}
