// The 256 colours of the program, and the tables that mix and shade them.
#pragma once

#include <cstdint>
#include <span>

#include "framework/foundation/inverse_color_table.h"

class SDataStream;
class SDib;

inline constexpr SColor kBlack = 0;
inline constexpr SColor kWhite = 0xFFFFFF;

// 256 colours of which the program chooses those from 10 to 245. The ten at each end are fixed ones
// that every palette shares; searches never answer them.
class SPalette {
 public:
  static constexpr int kFirstOwn = 10;
  static constexpr int kLastOwn = 245;

  // Until something is loaded there are colours of every kind.
  SPalette();
  SPalette(const SPalette&) = default;
  SPalette& operator=(const SPalette& other);
  virtual ~SPalette();

  // From the program's resource of type "_PAL" with that name; case doesn't matter.
  bool LoadPal(const char* name);

  // The own colours as bytes red, green, blue, then the inverse colour table. A stream that ends
  // early still gives a palette, which then searches for colours instead of looking them up.
  bool Read(SDataStream& stream);
  void Write(SDataStream& stream) const;
  void WriteColors(SDataStream& stream) const;

  // All 256 colours, without an inverse table.
  bool ReadAllColors(SDataStream& stream);
  void SetFromDib(SDib& bitmap);

  // Sets the own colours and builds the inverse table. `colors` holds entries 10 to 245.
  void SetOwnColors(std::span<const SColor> colors);

  bool IsValid() const { return valid_; }       // something was loaded
  uint16_t GetStamp() const { return stamp_; }  // differs after each load; copies share it

  // Black for an index outside the palette.
  SColor GetColor(int index) const;
  const SInverseColorTable::Colors& GetColors() const { return colors_; }

  // The own entry nearest to a colour by a search that weighs red most; for single colours.
  uint8_t FindNearestIndex(SColor color, int excluded = -1) const;

  // The own entry nearest to a colour, by one look into the inverse table when there is one; for
  // pictures.
  uint8_t GetIndex(SColor color) const;

  const SInverseColorTable& GetLookup() const { return inverse_; }
  void ResetLookup();
  void BuildLookup();
  void EnsureLookup();

 protected:
  // The colours are new: whatever was derived from them is dropped. The display is told by the
  // application's palette (see SFadePalette).
  virtual void Realize();

 private:
  friend void SetAppPalette(SPalette* palette);
  void Loaded();

  bool valid_ = false;
  uint16_t stamp_ = 0;
  SInverseColorTable::Colors colors_{};
  SInverseColorTable inverse_;
};

// The palette whose indexes all pictures and ports hold. There is always one, also before the
// application sets its own.
SPalette& AppPalette();
void SetAppPalette(SPalette* palette);  // null: back to the first one

// Maps each palette index to a lighter (levels 0, white, to 9) or darker one (11 to 20, black).
// Null for level 10, which changes nothing, and for levels that don't exist.
const uint8_t* GetShadeTable(int level);

// Maps the indexes of the fixed colours to the nearest of our own, and all others to themselves.
const uint8_t* GetOwnColorTable();

// Pairs all indexes, each with one that stands out against it: what is replaced twice is as before.
const uint8_t* GetInvertTable();

// Drops all tables made from the application palette's colours.
void FreeShadeTables();

// The colours of windows and controls in the standard look; that of the framework's own dialogs is
// in plain_look.h.
namespace system_color {
inline constexpr SColor kWindow = 0xFFFFFF;
inline constexpr SColor kFace = 0xC0C0C0;
inline constexpr SColor kShadow = 0x808080;
inline constexpr SColor kLight = 0xFFFFFF;
inline constexpr SColor kText = 0x000000;
inline constexpr SColor kGrayText = 0x808080;
}  // namespace system_color
