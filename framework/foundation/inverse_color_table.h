#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "framework/foundation/color.h"

class SDataStream;

// Finds the palette index for a colour with one look into a table, which is indexed by the colour's
// top bits. Only the palette entries 10 to 245 are ever answered; the others are the system's.
class SInverseColorTable {
 public:
  static constexpr int kFirst = 10;
  static constexpr int kLast = 245;
  using Colors = std::array<SColor, 256>;

  // Nothing can be looked up in an empty table.
  bool IsEmpty() const { return table_.empty(); }
  void Free() { *this = SInverseColorTable(); }

  // Every colour becomes entry 10.
  void MakeDefault();
  // Takes a moment: 32,768 searches.
  void Build(const Colors& palette);
  // Reads a table that was built before. On failure the table is empty and the answer false.
  bool Load(SDataStream& stream);
  // Writes what Load reads. Only for a table that was built or loaded.
  void Save(SDataStream& stream) const;

  // 15 for a table that was built, 0 for the default one.
  int GetTotalBits() const { return totalBits_; }
  const Colors& GetColors() const { return colors_; }

  int Lookup(SColor color) const { return table_[GetKey(color)]; }
  // Mixes two entries in a pattern of 4 x 4 pixels where no single one comes close.
  int DitherIndex(SColor color, int x, int y) const;

  // Searches the palette itself: slower than the table, but exact.
  int NearestIndex(SColor color) const { return NearestIndexExcept(color, -1); }
  int NearestIndexExcept(SColor color, int excluded) const;

 private:
  struct Channel {
    uint32_t mask = 0;
    uint32_t shift = 0;
  };

  uint32_t GetKey(SColor color) const;

  int totalBits_ = 0;
  std::array<Channel, 3> channels_{};  // red, green, blue
  std::vector<uint8_t> table_;
  Colors colors_{};
};
