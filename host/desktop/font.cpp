#include "host/desktop/font.h"

#include <fontconfig/fontconfig.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "host/base/text.h"
#include "host/desktop/font_face.h"
#include FT_OUTLINE_H
#include FT_MODULE_H

namespace host {
namespace {

FT_Library Library() {
  static const FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

// What the system knows of fonts.
FcConfig* SystemFonts() {
  struct Destroy {
    void operator()(FcConfig* config) const { FcConfigDestroy(config); }
  };
  static const std::unique_ptr<FcConfig, Destroy> config(FcInitLoadConfigAndFonts());
  return config.get();
}

// A face in a file, and what it is by itself.
struct FaceFile {
  std::string path;
  int index = 0;
  std::string family;
  bool bold = false;
  bool italic = false;
  std::string givenFamily;  // of the program's own faces: the name that they are asked for by
};

std::vector<FaceFile>& PrivateFaces() {
  static std::vector<FaceFile> faces;
  return faces;
}

FT_Face LoadFace(const FaceFile& file) {
  FT_Face face = nullptr;
  return FT_New_Face(Library(), file.path.c_str(), file.index, &face) == 0 ? face : nullptr;
}

// The best of the program's own faces of that family; null when it has none.
const FaceFile* FindPrivateFace(const std::string& family, FontStyle style) {
  const FaceFile* best = nullptr;
  int bestMatch = -1;
  for (const FaceFile& file : PrivateFaces()) {
    if (!EqualNoCase(file.givenFamily, family)) continue;
    const int match = 2 * (file.bold == style.bold) + (file.italic == style.italic);
    if (match > bestMatch) {
      best = &file;
      bestMatch = match;
    }
  }
  return best;
}

// Asking the system takes a fifth of the program's start, and for Arial it would only name a face
// that the program brings along.
const FaceFile* FindStandIn(const std::string& family, FontStyle style) {
  if (!EqualNoCase(family, "Arial")) return nullptr;
  for (const FaceFile& file : PrivateFaces()) {
    const bool hasStyle = file.bold == style.bold && file.italic == style.italic;
    if (hasStyle && file.family == "Liberation Sans") return &file;
  }
  return nullptr;
}

std::string TextOf(FcPattern* pattern, const char* property) {
  FcChar8* value = nullptr;
  return FcPatternGetString(pattern, property, 0, &value) == FcResultMatch
             ? reinterpret_cast<const char*>(value)
             : "";
}

int NumberOf(FcPattern* pattern, const char* property) {
  int value = 0;
  FcPatternGetInteger(pattern, property, 0, &value);
  return value;
}

// What the system has for that family, or in its place.
FaceFile FindSystemFace(const std::string& family, FontStyle style) {
  FcPattern* wanted = FcPatternCreate();
  FcPatternAddString(wanted, FC_FAMILY, reinterpret_cast<const FcChar8*>(ToUtf8(family).c_str()));
  FcPatternAddInteger(wanted, FC_WEIGHT, style.bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
  FcPatternAddInteger(wanted, FC_SLANT, style.italic ? FC_SLANT_ITALIC : FC_SLANT_ROMAN);
  FcPatternAddBool(wanted, FC_OUTLINE, FcTrue);
  FcConfigSubstitute(SystemFonts(), wanted, FcMatchPattern);
  FcDefaultSubstitute(wanted);

  FaceFile file;
  FcResult result;
  if (FcPattern* found = FcFontMatch(SystemFonts(), wanted, &result)) {
    file = {TextOf(found, FC_FILE), NumberOf(found, FC_INDEX), FromUtf8(TextOf(found, FC_FAMILY)),
            NumberOf(found, FC_WEIGHT) >= FC_WEIGHT_SEMIBOLD, NumberOf(found, FC_SLANT) > 0};
    FcPatternDestroy(found);
  }
  FcPatternDestroy(wanted);
  return file;
}

int32_t RoundUp(FT_Pos value) { return static_cast<int32_t>((value + 63) >> 6); }

}  // namespace

bool AddFontFile(const std::string& path, const std::string& family) {
  FT_Face face = LoadFace({.path = path});
  if (!face) return false;
  PrivateFaces().push_back({path, 0, face->family_name ? face->family_name : "",
                            (face->style_flags & FT_STYLE_FLAG_BOLD) != 0,
                            (face->style_flags & FT_STYLE_FLAG_ITALIC) != 0, family});
  FT_Done_Face(face);
  return true;
}

bool RemoveFontFile(const std::string& path) {
  auto& faces = PrivateFaces();
  const auto file = std::find_if(faces.begin(), faces.end(),
                                 [&](const FaceFile& face) { return face.path == path; });
  if (file == faces.end()) return false;
  faces.erase(file);
  return true;
}

std::vector<std::string> FontFamilies() {
  std::set<std::string> names;
  for (const FaceFile& file : PrivateFaces()) names.insert(file.givenFamily);

  FcPattern* all = FcPatternCreate();
  FcObjectSet* properties = FcObjectSetBuild(FC_FAMILY, nullptr);
  if (FcFontSet* fonts = FcFontList(SystemFonts(), all, properties)) {
    for (int i = 0; i < fonts->nfont; ++i) {
      names.insert(FromUtf8(TextOf(fonts->fonts[i], FC_FAMILY)));
    }
    FcFontSetDestroy(fonts);
  }
  FcObjectSetDestroy(properties);
  FcPatternDestroy(all);
  names.erase("");
  return {names.begin(), names.end()};
}

Font::Face::~Face() { FT_Done_Face(face); }

std::shared_ptr<Font> Font::Open(const std::string& family, int32_t size, FontStyle style,
                                 Use use) {
  const FaceFile* own = FindPrivateFace(family, style);
  const FaceFile* known = own ? own : FindStandIn(family, style);
  const FaceFile file = known ? *known : FindSystemFace(family, style);
  FT_Face face = LoadFace(file);
  if (!face) return nullptr;
  size = std::clamp(size, 1, 1000);
  FT_Set_Pixel_Sizes(face, 0, size);

  std::shared_ptr<Font> font(new Font);
  font->face_ =
      std::make_shared<Face>(face, style.bold && !file.bold, style.italic && !file.italic);
  font->family_ = own ? file.givenFamily : file.family;
  font->size_ = size;
  font->style_ = style;
  font->use_ = use;

  const FT_Size_Metrics& metrics = face->size->metrics;
  const int32_t widest = RoundUp(metrics.max_advance);
  const FT_Pos underline = FT_MulFix(face->underline_position, metrics.y_scale);
  const FT_Pos thickness = FT_MulFix(face->underline_thickness, metrics.y_scale);
  font->metrics_ = {RoundUp(metrics.ascender),
                    RoundUp(-metrics.descender),
                    0,
                    widest,
                    std::max(1, RoundUp(-underline - thickness / 2)),
                    std::max(1, static_cast<int32_t>((thickness + 32) >> 6))};
  font->metrics_.leading = std::max(0, RoundUp(metrics.height) - font->metrics_.Height());
  return font;
}

Font::~Font() = default;

double Font::ExactAdvance(char character) const {
  float& advance = exactAdvances_[static_cast<uint8_t>(character)];
  if (advance == 0 && FT_Load_Char(face_->face, ToUnicode(character), FT_LOAD_NO_SCALE) == 0) {
    advance = static_cast<float>(face_->face->glyph->metrics.horiAdvance) *
              static_cast<float>(size_) / static_cast<float>(face_->face->units_per_EM);
  }
  return advance;
}

int32_t Font::TextWidth(std::string_view text) const {
  if (use_ == Use::kPaper) {
    double width = 0;
    for (const char c : text) width += ExactAdvance(c);
    return static_cast<int32_t>(std::ceil(width));
  }
  int32_t width = 0;
  for (const char c : text) width += GlyphOf(c).advance;
  return width;
}

const Glyph& Font::GlyphOf(char character) const {
  auto& glyph = glyphs_[static_cast<uint8_t>(character)];
  if (!glyph) glyph = std::make_unique<Glyph>(Render(character));
  return *glyph;
}

Glyph Font::Render(char character) const {
  Glyph glyph;
  FT_Face face = face_->face;
  if (FT_Load_Char(face, ToUnicode(character), FT_LOAD_TARGET_NORMAL | FT_LOAD_NO_BITMAP) != 0) {
    return glyph;
  }
  FT_GlyphSlot slot = face->glyph;
  glyph.advance = static_cast<int32_t>((slot->advance.x + 32) >> 6);
  if (face_->slant) {
    const FT_Matrix slant{0x10000, 0x3600, 0, 0x10000};  // about 12 degrees
    FT_Outline_Transform(&slot->outline, &slant);
  }
  if (face_->embolden) {
    const int32_t extra = std::max(1, size_ / 24);
    FT_Outline_Embolden(&slot->outline, extra * 64);
    glyph.advance += extra;
  }
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return glyph;

  const FT_Bitmap& bitmap = slot->bitmap;
  glyph.left = slot->bitmap_left;
  glyph.top = slot->bitmap_top;
  glyph.width = static_cast<int32_t>(bitmap.width);
  glyph.height = static_cast<int32_t>(bitmap.rows);
  glyph.coverage.reserve(size_t(bitmap.width) * bitmap.rows);
  for (unsigned row = 0; row < bitmap.rows; ++row) {
    const unsigned char* from = bitmap.buffer + static_cast<ptrdiff_t>(row) * bitmap.pitch;
    glyph.coverage.insert(glyph.coverage.end(), from, from + bitmap.width);
  }
  return glyph;
}

}  // namespace host
