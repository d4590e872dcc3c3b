#include <cstdio>
#include <vector>

#include "launcher/launcher.h"

int main(int argc, char** argv) {
  const SLaunch launch = SLaunch::FromWords(std::vector<std::string>(argv + 1, argv + argc));
  if (launch.Run()) return 0;
  std::fprintf(stderr, "%s in %s could not be started.\n", launch.file.c_str(),
               launch.folder.c_str());
  return 1;
}
