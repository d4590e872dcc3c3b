#pragma once

#include <cstdint>
#include <string>

namespace host {

// Writes pixels of 0x00RRGGBB, the top row first, as a PNG file.
bool SavePicture(const std::string& path, const uint32_t* pixels, int32_t width, int32_t height);

}  // namespace host
