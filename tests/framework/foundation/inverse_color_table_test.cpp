#include "framework/foundation/inverse_color_table.h"

#include <gtest/gtest.h>

#include <random>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/stream_src_memory.h"

namespace {

// Random colours that all differ in their top five bits.
SInverseColorTable::Colors RandomPalette() {
  std::mt19937 random(1);
  SInverseColorTable::Colors colors;
  for (int i = 0; i < 256; ++i) {
    const int cell = i * 127;  // of 32 x 32 x 32
    const auto channel = [&](int shift) { return (cell >> shift & 31) * 8 + random() % 8; };
    colors[i] = MakeColor(channel(0), channel(5), channel(10));
  }
  return colors;
}

TEST(InverseColorTable, FindsThePalettesColours) {
  const SInverseColorTable::Colors palette = RandomPalette();
  SInverseColorTable table;
  table.Build(palette);
  for (int i = 10; i <= 245; ++i) {
    EXPECT_EQ(table.Lookup(palette[i]), i);
    EXPECT_EQ(table.DitherIndex(palette[i], i, 2), i);
    EXPECT_EQ(table.NearestIndex(palette[i]), i);
    EXPECT_NE(table.NearestIndexExcept(palette[i], i), i);
  }
}

TEST(InverseColorTable, ComesCloseWhenColoursDifferTooLittle) {
  SInverseColorTable::Colors greys{};
  for (int i = 0; i < 256; ++i) greys[i] = MakeColor(i, i, i);
  SInverseColorTable table;
  table.Build(greys);
  EXPECT_EQ(table.GetTotalBits(), 15);
  for (int i = 10; i <= 245; ++i) EXPECT_NEAR(table.Lookup(greys[i]), i, 7);
}

TEST(InverseColorTable, MixesTwoColours) {
  SInverseColorTable::Colors palette{};
  palette[20] = MakeColor(255, 255, 255);
  SInverseColorTable table;
  table.Build(palette);
  int white = 0;
  for (int i = 0; i < 16; ++i)
    white += table.DitherIndex(MakeColor(64, 64, 64), i % 4, i / 4) == 20;
  EXPECT_EQ(white, 4);  // a quarter of the way to white
}

TEST(InverseColorTable, HasADefault) {
  SInverseColorTable table;
  table.MakeDefault();
  EXPECT_EQ(table.DitherIndex(MakeColor(1, 2, 3), 0, 0), 10);
}

TEST(InverseColorTable, IsStoredAndRefusesDamage) {
  SInverseColorTable built;
  built.Build(RandomPalette());
  SStreamSrcMemory memory;
  {
    SDataStream writer(SOpenMode::kWrite, memory);
    built.Save(writer);
  }
  const std::string stored = memory.Detach();
  const auto load = [&](int damagedByte, int size, SInverseColorTable* table) {
    std::string bytes = stored.substr(0, size);
    if (damagedByte >= 0) bytes[damagedByte] = 0x7F;
    SStreamSrcMemory source(static_cast<const void*>(bytes.data()),
                            static_cast<int32_t>(bytes.size()));
    SDataStream stream(SOpenMode::kRead, source);
    return table->Load(stream);
  };
  SInverseColorTable table;
  ASSERT_TRUE(load(-1, 1 << 20, &table));
  for (SColor color : RandomPalette()) EXPECT_EQ(table.Lookup(color), built.Lookup(color));

  EXPECT_FALSE(load(-1, 31, &table));
  EXPECT_TRUE(table.IsEmpty());
  EXPECT_FALSE(load(-1, 30000, &table));
  for (int field = 0; field < 8; ++field) EXPECT_FALSE(load(field * 4, 1 << 20, &table)) << field;
}

}  // namespace
