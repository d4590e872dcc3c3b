// What a program carries with it: palettes and bitmaps, by name.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace host {

// The bytes of a resource, such as ("_PAL", "Default"). Case doesn't matter. It is the file
// resources/KIND/NAME in the program's folder.
std::optional<std::string> LoadResource(std::string_view kind, std::string_view name);

}  // namespace host
