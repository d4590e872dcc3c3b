#include "framework/foundation/version.h"

#include <string_view>

#include "host/base/text.h"

namespace {

// Takes one or two digits off the front, as four bits each.
uint32_t TakeDigits(std::string_view* text) {
  uint32_t value = 0;
  for (int i = 0; i < 2 && !text->empty() && host::IsDigit(text->front()); ++i) {
    value = value << 4 | static_cast<uint32_t>(text->front() - '0');
    text->remove_prefix(1);
  }
  return value;
}

}  // namespace

uint32_t ParseBcdVersion(const char* text) {
  std::string_view rest = text ? text : "";
  while (!rest.empty() && host::IsSpace(rest.front())) rest.remove_prefix(1);
  const uint32_t major = TakeDigits(&rest);
  if (!rest.starts_with('.')) return major << 24;
  rest.remove_prefix(1);
  return major << 24 | TakeDigits(&rest) << 16;
}
