#include "app/journal/text/rich_text_fonts.h"

#include <algorithm>

#include "app/journal/texts.h"

SRichTextFonts::~SRichTextFonts() {
  for (const auto& [key, font] : fonts_) ReleaseFont(font.id);
}

const SRichTextFonts::Font& SRichTextFonts::Get(const SRichStyle& style, double scale) {
  // A screen has 96 pixels to the inch, where a point is 1/72 of it.
  const int32_t pixels = (style.size * 4 + 1) / 3;
  const int32_t size = std::max(static_cast<int32_t>(pixels * scale + 0.001), 1);
  const uint16_t bits = style.bits & (kBold | kItalic);
  const uint32_t key = static_cast<uint32_t>(size) << 16 | style.face << 8 | bits;
  const auto [found, isNew] = fonts_.try_emplace(key);
  Font& font = found->second;
  if (!isNew) return font;

  font.id = AcquireFont(TextAt(text::kFaceNames, style.face), static_cast<int16_t>(size), bits);
  font.metrics = GetFontEntry(font.id)->metrics;
  for (int c = 0; c < 256; ++c) {
    const char character = static_cast<char>(c);
    font.widths[c] = static_cast<int16_t>(GetTextWidth(font.id, {&character, 1}));
  }
  return font;
}
