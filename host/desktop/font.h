#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace host {

// Font files that only this program uses, found by the family name given here, before those that
// the system has. False when the file is no font, or was not added.
bool AddFontFile(const std::string& path, const std::string& family);
bool RemoveFontFile(const std::string& path);

// The family names that a text can be set in, each once, sorted.
std::vector<std::string> FontFamilies();

struct FontStyle {
  bool bold = false;
  bool italic = false;
  bool underline = false;  // not in the glyphs: whoever draws adds the line
  bool operator==(const FontStyle&) const = default;
};

// In pixels (for paper: points).
struct FontMetrics {
  int32_t ascent = 0;        // above the baseline
  int32_t descent = 0;       // below it
  int32_t leading = 0;       // to add between the lines
  int32_t widest = 0;        // the greatest advance
  int32_t underlineTop = 0;  // below the baseline
  int32_t underlineHeight = 1;

  int32_t Height() const { return ascent + descent; }
};

// How much of each pixel a character covers: 0 nothing, 255 all. Whoever draws blends the text's
// colour with what is there by this measure.
struct Glyph {
  int32_t advance = 0;  // whole pixels to the next character's origin
  int32_t left = 0;     // from the origin to the first column; may be negative
  int32_t top = 0;      // from the baseline up to the first row
  int32_t width = 0;
  int32_t height = 0;
  std::vector<uint8_t> coverage;  // `width` bytes a row, the top row first
};

// A face in one size and style. Texts are in Windows-1252, one byte a character.
class Font {
 public:
  enum class Use { kScreen, kPaper };

  // `size` is the em height in pixels (for paper: in points). A family that isn't there gets the
  // nearest that is; null only when the computer has no font at all.
  //
  // A paper font measures exactly, as a printed line needs it; its glyphs are never drawn.
  static std::shared_ptr<Font> Open(const std::string& family, int32_t size, FontStyle style,
                                    Use use = Use::kScreen);
  ~Font();

  const FontMetrics& Metrics() const { return metrics_; }
  FontStyle Style() const { return style_; }
  int32_t Size() const { return size_; }

  // The family that was found, which may not be the one that was asked for.
  const std::string& Family() const { return family_; }

  // Sum of the advances. Never gets smaller by one more character.
  int32_t TextWidth(std::string_view text) const;

  const Glyph& GlyphOf(char character) const;

 private:
  friend class Printout;
  struct Face;

  Font() = default;
  double ExactAdvance(char character) const;
  Glyph Render(char character) const;

  std::shared_ptr<Face> face_;
  std::string family_;
  int32_t size_ = 0;
  FontStyle style_;
  Use use_ = Use::kScreen;
  FontMetrics metrics_;
  mutable std::array<std::unique_ptr<Glyph>, 256> glyphs_;  // made when first asked for
  mutable std::array<float, 256> exactAdvances_{};          // of a paper font, the same way
};

}  // namespace host
