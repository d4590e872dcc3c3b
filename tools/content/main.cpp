// Makes the program's content folder out of the sources in content/.
//
//   content_builder SOURCES RESULT                    builds what has changed, and checks all of it
//   content_builder SOURCES RESULT --sheet POOL FILE  a picture of every animation, as FILE.png
#include <cstdio>
#include <cstring>
#include <filesystem>

#include "host/base/files.h"
#include "tools/content/builder.h"
#include "tools/content/checks.h"
#include "tools/content/drawings.h"
#include "tools/content/sheet.h"
#include "tools/content/sounds.h"
#include "tools/content/supplies.h"
#include "tools/content/texts.h"

namespace {

constexpr void (*kSteps[])(Builder&) = {
    BuildPalette, CopyFonts, BuildTexts,  // texts are measured in the shipped font
    DrawPictures, PackPools, BuildSounds, CheckPools, CheckSounds,
};

// Changes with every source, and with the builder itself.
std::string HashOfAll(const std::string& sources) {
  std::set<std::string> files = {"/proc/self/exe"};
  for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
    if (entry.is_regular_file()) files.insert(entry.path().string());
  }
  std::string hashes;
  for (const std::string& file : files) {
    hashes += file + HashOf(host::LoadFile(file).value_or(""));
  }
  return HashOf(hashes);
}

bool Build(Builder& builder) {
  const std::string version = HashOfAll(builder.Source(""));
  if (builder.IsDelivered(version)) return true;
  for (const auto step : kSteps) {
    step(builder);
    // Later steps would only complain of what this one has left undone.
    if (!builder.GetComplaints().empty()) break;
  }
  const bool isDelivered = builder.Deliver(version);
  for (const std::string& complaint : builder.GetComplaints()) std::puts(complaint.c_str());
  return isDelivered;
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::fputs("content_builder SOURCES RESULT [--sheet POOL FILE]\n", stderr);
    return 2;
  }
  Builder builder(arguments[1], arguments[2]);
  if (count == 6 && std::strcmp(arguments[3], "--sheet") == 0) {
    BuildPalette(builder);
    return DrawSheet(builder, arguments[4], arguments[5]) ? 0 : 1;
  }
  return Build(builder) ? 0 : 1;
}
