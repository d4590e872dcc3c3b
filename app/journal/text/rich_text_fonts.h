#pragma once

#include <array>
#include <cstdint>
#include <map>

#include "app/journal/text/rich_text.h"
#include "framework/platform/drawing/fonts.h"

// The fonts in which a text is set, kept for as long as it is, with the widths of their characters:
// asking the program's table for each character would take longer than all the rest of setting a
// line.
class SRichTextFonts {
 public:
  struct Font {
    uint16_t id = kSystemFont;
    SFontMetrics metrics;
    std::array<int16_t, 256> widths{};
  };

  SRichTextFonts() = default;
  ~SRichTextFonts();
  SRichTextFonts(const SRichTextFonts&) = delete;
  SRichTextFonts& operator=(const SRichTextFonts&) = delete;

  // Without the underline, which whoever draws adds. `scale`: the size of a pixel of the page.
  const Font& Get(const SRichStyle& style, double scale = 1);

 private:
  std::map<uint32_t, Font> fonts_;
};
