// What was copied, by four-character format codes. Several formats may be there at once, so callers
// clear it first when they replace what it holds.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "framework/foundation/file_type.h"

inline constexpr uint32_t kClipboardText = FourCode("TEXT");  // lines end with CR LF

bool ClearClipboard();
bool IsClipboardFormatAvailable4(uint32_t format);
// Text ends at its first NUL.
std::optional<std::string> GetClipboardData4(uint32_t format);
// Empty data leave the clipboard alone, and count as done.
bool PutClipboardData4(uint32_t format, std::string_view data);
