// Drafts: files that are written again and again while somebody works, so that little is missing
// however the program ends.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "host/base/files.h"

namespace host {

constexpr std::string_view kDraftEnding = ".draft";

// Nobody waits for the disk, which has the new content within seconds.
FileError SaveDraft(std::string_view path, std::string_view content);
// Nothing when it can't be read, or isn't what was written.
std::optional<std::string> LoadDraft(std::string_view path);

// Takes over what another run of the program has left: renames the draft that was written last in
// the folder. False when there is none. Of two who want it only one gets it.
bool TakeDraft(std::string_view folder, std::string_view newPath);

}  // namespace host
