#include "framework/platform/drawing/dib.h"

#include <gtest/gtest.h>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/file_spec.h"
#include "framework/foundation/stream_src_memory.h"
#include "framework/platform/drawing/blit.h"
#include "framework/platform/drawing/offscreen_port.h"
#include "framework/platform/drawing/palette.h"
#include "tests/framework/foundation/scratch_folder.h"
#include "tests/support/scripted_desktop.h"

namespace {

using Bytes = std::string;

void Put(Bytes& bytes, uint64_t value, int count) {
  for (int i = 0; i < count; ++i) bytes += static_cast<char>(value >> 8 * i);
}

// A bitmap file whose colour i is the grey i, or i * 17 with 4 bits a pixel.
struct BitmapFile {
  int32_t width = 5;
  int32_t height = 2;
  int bits = 8;
  uint32_t compression = 0;
  uint32_t colors = 256;
  bool oldHeader = false;
  Bytes pixels = Bytes("\1\2\3\4\5\0\0\0", 8) + Bytes("\6\7\10\11\12\0\0\0", 8);

  Bytes Build() const {
    Bytes table;
    for (uint32_t i = 0; i < colors; ++i) {
      const uint64_t grey = bits == 4 ? i * 17 : i;
      Put(table, grey * 0x010101, oldHeader ? 3 : 4);
    }
    Bytes header;
    Put(header, oldHeader ? 12 : 40, 4);
    Put(header, width, oldHeader ? 2 : 4);
    Put(header, height, oldHeader ? 2 : 4);
    Put(header, 1, 2);
    Put(header, bits, 2);
    if (!oldHeader) {
      Put(header, compression, 4);
      header += Bytes(12, '\0');
      Put(header, colors == 256 ? 0 : colors, 4);
      Put(header, 0, 4);
    }
    Bytes file = "BM";
    Put(file, 0, 8);
    Put(file, static_cast<uint32_t>(14 + header.size() + table.size()), 4);
    return file + header + table + pixels;
  }
};

class DibFiles : public ScratchFolder {
 protected:
  SFileSpec Save(const Bytes& bytes) { return Put("picture.bmp", bytes); }
};

TEST_F(DibFiles, ReadsWhatItKnowsAndRefusesTheRest) {
  const Bytes rle("\5\1\0\0\2\2\0\3\3\4\5\0\0\1", 14);
  struct {
    const char* what;
    BitmapFile file;
    bool loads;
  } const cases[] = {
      {"plain", {}, true},
      {"old header", {.oldHeader = true}, true},
      {"top row first", {.height = -2}, true},
      {"run-length code", {.compression = 1, .pixels = rle}, true},
      {"4 bits", {.bits = 4, .colors = 16}, true},
      {"24 bits", {.bits = 24, .colors = 0, .pixels = Bytes(32, 'x')}, true},
      {"1 bit", {.bits = 1, .colors = 2}, false},
      {"code of 4 bits", {.bits = 4, .compression = 2, .colors = 16}, false},
      {"jumping code", {.compression = 1, .pixels = Bytes("\1\1\0\2\1\1\0\1", 8)}, false},
      {"code longer than the picture", {.height = 1, .compression = 1, .pixels = rle}, false},
      {"code that ends early", {.compression = 1, .pixels = Bytes("\5\1", 2)}, false},
      {"no width", {.width = 0}, false},
      {"no height", {.height = 0}, false},
      {"far too large", {.width = 0x7FFFFFFF, .height = 0x7FFFFFFF}, false},
      {"larger than the file", {.height = 3}, false},
      {"too many colours", {.colors = 100000}, false},
  };
  for (const auto& c : cases)
    EXPECT_EQ(LoadDib(Save(c.file.Build())).has_value(), c.loads) << c.what;

  EXPECT_FALSE(LoadDib(Save(BitmapFile().Build().substr(2))));
  const Bytes whole = BitmapFile().Build();
  for (size_t length = 0; length < whole.size(); length += 7)
    EXPECT_FALSE(LoadDib(Save(whole.substr(0, length)))) << length;
}

TEST_F(DibFiles, PixelsStandUpright) {
  for (const int32_t height : {2, -2}) {
    SDib dib;
    dib.SetFileSpec(Save(BitmapFile{.height = height}.Build()));
    EXPECT_FALSE(dib.IsLoaded());
    EXPECT_EQ(dib.GetRect(), (SRect{0, 0, 5, 2}));
    EXPECT_EQ(GetDibPixel8(dib.GetRows(), 0, 0), height > 0 ? 6 : 1);
    EXPECT_EQ(GetDibPixel8(dib.GetRows(), 4, 1), height > 0 ? 5 : 10);
    dib.Unload();
    EXPECT_EQ(dib.GetWidth(), 5);
    EXPECT_FALSE(dib.IsLoaded());
  }
}

TEST_F(DibFiles, RunLengthCodeFillsPaddedRows) {
  std::vector<uint8_t> rows(16, 0xEE);
  const Bytes code("\5\1\0\0\2\2\0\3\3\4\5\0\0\1", 14);
  ASSERT_TRUE(DecodeRle8({reinterpret_cast<const uint8_t*>(code.data()), code.size()}, rows, 5));
  EXPECT_EQ(rows, (std::vector<uint8_t>{1, 1, 1, 1, 1, 0, 0, 0, 2, 2, 3, 4, 5, 0, 0, 0}));
}

TEST_F(DibFiles, ForeignColoursBecomeOurs) {
  host::ScriptedDesktop desktop("answer Ok");
  SDib dib;
  ASSERT_TRUE(dib.LoadFile(Save(BitmapFile{.pixels = Bytes(16, '\xC8')}.Build()), -1));
  const SColor grey = AppPalette().GetColor(GetDibPixel8(dib.GetRows(), 0, 0));
  EXPECT_NEAR(GetRed(grey), 200, 12);
  EXPECT_NEAR(GetBlue(grey), 200, 12);

  EXPECT_FALSE(dib.LoadFile(
      Save(BitmapFile{.bits = 24, .colors = 0, .pixels = Bytes(32, 'x')}.Build()), -1));
  EXPECT_EQ(dib.GetWidth(), 5);
}

TEST(Dib, DrawsOnlyWhatIsVisible) {
  SDib dib;
  dib.Create(10, 10);
  for (int i = 0; i < 10; ++i) dib.GetRows().Row(i)[i] = 77;
  dib.SetTransparentIndex(0);
  SOffscreenPort port(100, 100);
  EXPECT_TRUE(dib.DrawClipped(port, {-5, -5}, port.GetRect()));
  EXPECT_EQ(port.GetPixel(0, 0), 77);
  EXPECT_EQ(port.GetPixel(4, 4), 77);
  EXPECT_EQ(port.GetPixel(5, 5), 0);
  EXPECT_FALSE(dib.DrawClipped(port, {100, 0}, port.GetRect()));

  EXPECT_TRUE(dib.IsOpaqueAt({20, 20}, {23, 23}));
  EXPECT_FALSE(dib.IsOpaqueAt({20, 20}, {24, 23}));
  dib.SetTransparentIndex(-1);
  EXPECT_TRUE(dib.IsOpaqueAt({20, 20}, {24, 23}));
  EXPECT_FALSE(dib.IsOpaqueAt({20, 20}, {30, 23}));
}

// --- Saved documents

Bytes SaveToStream(SDib& dib) {
  SStreamSrcMemory source;
  SDataStream stream(SOpenMode::kWrite, source);
  dib.Serialize(stream);
  stream.Finish();
  const auto block = source.Detach();
  return {block.begin(), block.end()};
}

bool LoadFromStream(SDib& dib, const Bytes& bytes) {
  SStreamSrcMemory source(static_cast<const void*>(bytes.data()),
                          static_cast<int32_t>(bytes.size()));
  SDataStream stream(SOpenMode::kRead, source);
  dib.Serialize(stream);
  return !stream.HasError();
}

TEST(DibStream, ComesBackWithTheTopRowFirst) {
  SDib dib;
  EXPECT_EQ(SaveToStream(dib), Bytes(4, '\0'));

  dib.Create(3, 2);
  dib.GetRows().Row(0)[0] = 1;  // a fixed colour: replaced by the nearest of our own
  dib.GetRows().Row(1)[2] = 100;
  dib.SetTransparentIndex(100);
  const Bytes saved = SaveToStream(dib);
  SDib read;
  ASSERT_TRUE(LoadFromStream(read, saved));
  EXPECT_EQ(read.GetRect(), (SRect{0, 0, 3, 2}));
  EXPECT_EQ(read.GetTransparentIndex(), 100);
  EXPECT_GE(GetDibPixel8(read.GetRows(), 0, 0), 10);
  EXPECT_EQ(GetDibPixel8(read.GetRows(), 2, 1), 100);
  EXPECT_EQ(SaveToStream(read), saved);
}

TEST(DibStream, DamageLeavesNoPixels) {
  SDib dib;
  dib.Create(3, 2);
  const Bytes saved = SaveToStream(dib);
  constexpr size_t kHeader = 8;  // behind size, transparent index and a spare number
  struct {
    size_t at;
    char value;
  } const damages[] = {{0, 0x7F},              // the block's size
                       {kHeader, 12},          // the header's
                       {kHeader + 6, 0x70},    // width
                       {kHeader + 14, 24},     // bits a pixel
                       {kHeader + 16, 1},      // compression
                       {kHeader + 34, 0x7F}};  // number of colours
  for (const auto& damage : damages) {
    Bytes damaged = saved;
    damaged[damage.at] = damage.value;
    SDib read;
    EXPECT_FALSE(LoadFromStream(read, damaged)) << damage.at;
    EXPECT_FALSE(read.IsLoaded()) << damage.at;
  }
  SDib read;
  EXPECT_FALSE(LoadFromStream(read, saved.substr(0, saved.size() - 1)));
}

TEST(DibClipboard, CopiesAndPastes) {
  host::ScriptedDesktop desktop;
  SDib dib, pasted;
  EXPECT_FALSE(dib.CopyToClipboard());
  EXPECT_FALSE(pasted.PasteFromClipboard(-1));
  dib.Create(3, 2);
  dib.GetRows().Row(1)[2] = 100;
  ASSERT_TRUE(dib.CopyToClipboard());
  ASSERT_TRUE(pasted.PasteFromClipboard(-1));
  EXPECT_EQ(GetDibPixel8(pasted.GetRows(), 2, 1), 100);
}

// --- Packed pictures

// Rows of 6 pixels: 7 7 7 1 2 3 above 5 5 5 5 5 5. Read from the last byte to the first.
constexpr uint8_t kPacked[] = {1, 0, 7, 3, 1, 2, 3, 3, 0, 0, 0, 5, 6};

TEST(PackedPicture, DrawsTheAskedPart) {
  const SPackedPicture picture{kPacked, 6, 2};
  SOffscreenPort port(8, 3);
  DrawPackedDib(port.GetRows(), 1, 1, picture, {2, 0, 5, 2});
  const int expected[2][5] = {{0, 7, 1, 2, 0}, {0, 5, 5, 5, 0}};
  for (int y = 0; y < 2; ++y)
    for (int x = 0; x < 5; ++x) EXPECT_EQ(port.GetPixel(x, y + 1), expected[y][x]) << x << ' ' << y;

  port.Clear(9);
  DrawPackedDibTransparent(port.GetRows(), 0, 0, picture, {0, 0, 6, 2}, 7);
  EXPECT_EQ(port.GetPixel(2, 0), 9);
  EXPECT_EQ(port.GetPixel(3, 0), 1);

  // Whatever a damaged code says, only the port's own pixels are written.
  for (size_t length = 0; length < sizeof kPacked; ++length)
    DrawPackedDib(port.GetRows(), 0, 0, {std::span(kPacked).last(length), 6, 2}, {0, 0, 6, 2});
  DrawPackedDib(port.GetRows(), 0, 0, {kPacked, 4, 2}, {0, 0, 4, 2});
}

TEST(PackedPicture, ShadesByTheDifferenceFromWhite) {
  EXPECT_EQ(ShadePixel(100, 200, 10), 45);
  EXPECT_EQ(ShadePixel(20, 240, 10), 0);
  EXPECT_EQ(ShadePixel(20, 255, 100), 20);
  EXPECT_EQ(ShadePixel(3, 250, -1), 0);
}

TEST(Blit, ClipsToBothPictures) {
  SOffscreenPort from(4, 4), to(4, 4);
  from.GetRows().Row(0)[0] = 1;
  from.GetRows().Row(3)[3] = 2;
  CopyDibRect8(to.GetRows(), 0, 0, from.GetRows(), -3, -3, 10, 10);
  EXPECT_EQ(to.GetPixel(3, 3), 1);
  CopyDibRect8(to.GetRows(), -3, -3, from.GetRows(), 0, 0, 100, 100);
  EXPECT_EQ(to.GetPixel(0, 0), 2);
  CopyDibRect8(to.GetRows(), 9, 0, from.GetRows(), 0, 0, 4, 4);

  EXPECT_EQ(CountOpaquePixels(from.GetRows(), {-5, -5, 50, 3}, 0), 1);
  EXPECT_TRUE(IsDibRectTransparent(from.GetRows(), {1, 1, 3, 3}, 0));
  EXPECT_TRUE(IsDibRectTransparent(from.GetRows(), {9, 9, 12, 12}, 0));
}

}  // namespace
