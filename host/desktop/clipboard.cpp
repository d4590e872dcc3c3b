#include "host/desktop/clipboard.h"

namespace host {

std::optional<std::string> Clipboard::Get(uint32_t format) {
  const auto content = contents_.find(format);
  if (content == contents_.end()) return std::nullopt;
  return content->second;
}

}  // namespace host
