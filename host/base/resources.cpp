#include "host/base/resources.h"

#include "host/base/files.h"
#include "host/base/folders.h"

namespace host {

std::optional<std::string> LoadResource(std::string_view kind, std::string_view name) {
  std::string path = ProgramFolder() + "resources/";
  path += kind;
  path += kSeparator;
  path += name;
  return LoadFile(path);
}

}  // namespace host
