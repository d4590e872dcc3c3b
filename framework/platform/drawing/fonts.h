// Fonts by number.
//
// Text everywhere is drawn in fonts that are named by a small id. One table for the whole program
// hands the ids out: whoever acquires one releases it, equal requests share one font.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string_view>

#include "framework/foundation/string.h"

namespace host {
class Font;
}

enum SFontStyle : uint16_t { kBold = 1, kItalic = 2, kUnderline = 4 };

// In pixels; on paper in points.
struct SFontMetrics {
  int32_t height = 0;      // of a character cell: ascent + descent
  int32_t lineHeight = 0;  // height + externalLeading
  int32_t ascent = 0;
  int32_t descent = 0;
  int32_t externalLeading = 0;
  int32_t maxCharWidth = 0;
  int32_t overhang = 0;
};

struct SFontEntry {
  uint16_t id = 0;
  SString face;
  int16_t size = 0;    // em height; of the two stock fonts the height of a character cell
  uint16_t style = 0;  // bits of SFontStyle
  std::shared_ptr<const host::Font> font;
  SFontMetrics metrics;
  uint16_t refCount = 0;
};

// Always there, never released: a bold face of 14 pixels, and a plain one of 13 for dialogs and
// menus.
inline constexpr uint16_t kSystemFont = 0;
inline constexpr uint16_t kSmallSystemFont = 1;

// The id of a font of that face (at most 31 characters count), em height and style. An unknown face
// gets the nearest one that the computer has. kSystemFont when there is no font at all.
uint16_t AcquireFont(const SString& face, int16_t size, uint16_t style);

// Gives one reference back.
void ReleaseFont(uint16_t id);

// Null for an id that isn't in use.
const SFontEntry* GetFontEntry(uint16_t id);
const SFontEntry* FindFontEntry(const SString& face, int16_t size, uint16_t style);

// The width of one line of text on the screen. One more character never makes it smaller.
int32_t GetTextWidth(uint16_t id, std::string_view text);

// At the end of the program: all fonts but the system's, and the tables made from the palette.
void ReleaseDrawingResources();

// A font that the program ships as a file.
struct SFontRecord {
  int16_t number = 0;  // the program's own number for it
  SString face;
  SString fileName;  // without extension
  SString filePath;  // filled in at start-up; empty: there is no file
};

// The application's shipped fonts by number.
class SFontList {
 public:
  ~SFontList() { RemoveAll(); }

  // Keeps references to the records, which must outlive the list.
  void AddEntries(std::span<const SFontRecord> records);

  // "Arial" for a number that isn't listed.
  const SString& GetFaceName(int16_t number) const;

  // Makes the font files available to this program, and takes them back.
  void AddFonts();
  void RemoveFonts();

  void RemoveAll();

 private:
  std::map<int16_t, const SFontRecord*> records_;
  bool added_ = false;
};
