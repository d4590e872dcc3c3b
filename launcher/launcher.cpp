#include "launcher/launcher.h"

#include <charconv>

#include "host/base/clock.h"
#include "host/base/files.h"
#include "host/base/folders.h"
#include "host/base/programs.h"
#include "host/base/text.h"

namespace {

// The number at the beginning of the text; 0 when there is none.
int ToSeconds(std::string_view text) {
  while (!text.empty() && host::IsSpace(text.front())) text.remove_prefix(1);
  if (text.starts_with('+')) text.remove_prefix(1);
  int seconds = 0;
  std::from_chars(text.data(), text.data() + text.size(), seconds);
  return seconds;
}

}  // namespace

SLaunch SLaunch::FromWords(std::span<const std::string> words) {
  SLaunch launch;
  if (words.size() >= 1) launch.file = words[0];
  if (words.size() >= 2) launch.folder = words[1];
  if (words.size() >= 1) launch.delaySeconds = words.size() >= 3 ? ToSeconds(words[2]) : 1;
  return launch;
}

bool SLaunch::Run() const {
  if (delaySeconds > 0) host::Wait(int64_t{delaySeconds} * 1000);
  const std::string path = host::NativePath(folder);
  const bool isWhole = path.starts_with(host::kRoot);
  return host::OpenFile(file, isWhole ? path : host::ProgramFolder() + path);
}
