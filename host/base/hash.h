#pragma once

#include <cstdint>
#include <string_view>

namespace host {

// A number that other bytes hardly ever have, too; the same on every computer.
uint64_t HashBytes(std::string_view bytes);

}  // namespace host
