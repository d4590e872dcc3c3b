#include "host/desktop/sdl_clipboard.h"

#include <SDL.h>

#include "host/base/text.h"
#include "host/desktop/display_loss.h"

namespace host {

void SdlClipboard::Clear() {
  Clipboard::Clear();
  ownText_.clear();
  WithDisplay([] { SDL_SetClipboardText(""); });
}

// What was copied in another program makes everything of ours old, also when it is no text.
void SdlClipboard::ForgetWhenReplaced() {
  char* text = nullptr;
  WithDisplay([&] { text = SDL_GetClipboardText(); });
  if (text && ownText_ != text) {
    ownText_ = text;
    // Two characters only tell a typesetter where a line may end.
    constexpr char kSpaceWithoutBreak = '\xA0', kHyphenAtBreak = '\xAD';
    std::string inside;
    for (const char c : FromUtf8(ownText_)) {
      if (c == '\n' && !inside.ends_with('\r')) inside += '\r';
      if (c != kHyphenAtBreak) inside += c == kSpaceWithoutBreak ? ' ' : c;
    }
    Clipboard::Clear();
    if (!inside.empty()) Clipboard::Put(kText, inside);
  }
  SDL_free(text);
}

bool SdlClipboard::Has(uint32_t format) {
  ForgetWhenReplaced();
  return Clipboard::Has(format);
}

std::optional<std::string> SdlClipboard::Get(uint32_t format) {
  ForgetWhenReplaced();
  return Clipboard::Get(format);
}

void SdlClipboard::Put(uint32_t format, const std::string& bytes) {
  Clipboard::Put(format, bytes);
  if (format != kText) return;
  std::string outside;
  for (size_t i = 0; i < bytes.size(); ++i) {
    if (bytes[i] != '\r') {
      outside += bytes[i];
    } else if (i + 1 == bytes.size() || bytes[i + 1] != '\n') {
      outside += '\n';
    }
  }
  ownText_ = ToUtf8(outside);
  WithDisplay([&] { SDL_SetClipboardText(ownText_.c_str()); });
}

}  // namespace host
