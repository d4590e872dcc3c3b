#include "framework/media/pools/res_file.h"

#include <gtest/gtest.h>

#include "framework/foundation/file_type.h"
#include "tests/framework/foundation/scratch_folder.h"

namespace {

constexpr uint32_t kSound = FourCode("xwav"), kPicture = FourCode("xbmp");

class ResFileTest : public ScratchFolder {
 protected:
  ResFileTest() { RegisterFileType(FourCode("XXRS"), "XResource File|XResource Files|xrs|Xxrs|1"); }

  static SXResFile::Block Data(size_t size, uint8_t first) {
    SXResFile::Block data(size);
    for (size_t i = 0; i < size; ++i) data[i] = static_cast<uint8_t>(first + i);
    return data;
  }

  // A container with two sounds and a picture.
  std::string MakeFile() {
    SXResFile file(Spec("a.xrs"));
    EXPECT_TRUE(file.Open(SXResFile::kReadWrite, true));
    EXPECT_TRUE(file.AddResource(kSound, {.name = "ding", .id = 256}, Data(1024, 1)));
    EXPECT_TRUE(file.AddResource(kSound, {.name = "dong", .id = 7}, Data(10, 2)));
    EXPECT_TRUE(file.AddResource(kPicture, {.name = SString('n', 300), .id = 1}, Data(0, 0)));
    EXPECT_TRUE(file.Close());
    return Get("a.xrs");
  }
};

TEST_F(ResFileTest, WritesAnEmptyContainer) {
  SXResFile file(Spec("a.xrs"));
  EXPECT_FALSE(file.Open());
  EXPECT_TRUE(file.Open(SXResFile::kReadWrite, true));
  EXPECT_TRUE(file.Close());
  const std::string bytes = Get("a.xrs");
  ASSERT_EQ(bytes.size(), 1034u);
  EXPECT_EQ(bytes.substr(0, 18), std::string("Orb\xFE\xEDRes\1\0\0\0\4\0\0\0\4\0", 18));
  EXPECT_EQ(bytes.substr(1024), std::string("Orb\xFE\xEDRes\0\0", 10));
  EXPECT_TRUE(file.Open());
  EXPECT_EQ(file.CountTypes(), 0);
}

TEST_F(ResFileTest, WritesANextIdThatIsFree) {
  const std::string bytes = MakeFile();
  EXPECT_EQ(bytes.substr(bytes.rfind("xwav") + 4, 2), "\1\1") << "begun with 256";
  EXPECT_EQ(bytes.substr(bytes.rfind("xbmp") + 4, 2), std::string("\1\0", 2));
}

TEST_F(ResFileTest, ReadsBackWhatWasAdded) {
  MakeFile();
  SXResFile file(Spec("a.xrs"));
  ASSERT_TRUE(file.Open());
  EXPECT_EQ(file.LoadResource(kSound, 256), Data(1024, 1));
  EXPECT_EQ(file.LoadNamedResource(kSound, "dong"), Data(10, 2));
  EXPECT_EQ(file.LoadNamedResource(kSound, "DONG"), std::nullopt);
  EXPECT_EQ(file.LoadResource(kPicture, 256), std::nullopt);

  // Each takes whole granules and at least one byte more than its data.
  EXPECT_EQ(file.FindResource(kSound, 256)->offset, 1024u);
  EXPECT_EQ(file.FindResource(kSound, 7)->offset, 3072u);
  EXPECT_EQ(file.FindResource(kPicture, 1)->name.GetLength(), 255);

  EXPECT_EQ(file.CountTypes(), 2);
  EXPECT_EQ(file.CountResources(kSound), 2);
  EXPECT_EQ(file.GetIndType(0), FourCode("????"));
  EXPECT_EQ(file.GetIndType(3), FourCode("????"));
  EXPECT_NE(file.GetIndType(1), file.GetIndType(2));
  EXPECT_NE(file.GetIndResource(kSound, 1), file.GetIndResource(kSound, 2));
  EXPECT_EQ(file.GetIndResource(kSound, 3), nullptr);
  EXPECT_FALSE(file.AddResource(kSound, {}, {}));
}

TEST_F(ResFileTest, ReplacesResourcesAndNeverGivesAnIdTwice) {
  MakeFile();
  SXResFile file(Spec("a.xrs"));
  ASSERT_TRUE(file.Open(SXResFile::kReadWrite));
  EXPECT_EQ(file.UniqueID(FourCode("none")), 256);
  file.AddResource(kSound, {.name = "bang", .id = 257}, {});
  EXPECT_EQ(file.UniqueID(kSound), 258);
  EXPECT_EQ(file.UniqueID(kSound), 259);
  file.AddResource(kSound, {.name = "new", .id = 256}, Data(5, 9));
  EXPECT_EQ(file.FindNamedResource(kSound, "ding"), nullptr);
  ASSERT_TRUE(file.Close());

  ASSERT_TRUE(file.Open());
  EXPECT_EQ(file.LoadNamedResource(kSound, "new"), Data(5, 9));
  EXPECT_EQ(file.CountResources(kSound), 3);
}

TEST_F(ResFileTest, RefusesDamagedFiles) {
  const std::string good = MakeFile();
  const auto mapStart = good.rfind("Orb");
  const auto opens = [this](const std::string& bytes) {
    const SFileSpec spec = Put("b.xrs", bytes);
    SXResFile file(spec);
    return file.Open();
  };
  const auto changed = [&](size_t at, const std::string& bytes) {
    std::string copy = good;
    return copy.replace(at, bytes.size(), bytes);
  };
  EXPECT_TRUE(opens(good));
  EXPECT_FALSE(opens(good.substr(0, 1000)));
  EXPECT_FALSE(opens(good.substr(0, good.size() - 1)));
  EXPECT_FALSE(opens(changed(0, "x")));
  EXPECT_FALSE(opens(changed(8, "\2")));
  EXPECT_FALSE(opens(changed(10, "\x7F")));  // the map lies beyond the end
  EXPECT_FALSE(opens(changed(mapStart, "x")));
  EXPECT_FALSE(opens(changed(mapStart + 16, "\x80")));  // a negative count

  // A single resource that isn't wholly there only fails itself.
  const size_t offset = good.find("dong") + 4 + 8;
  Put("b.xrs", changed(offset, "\x7F"));
  SXResFile file(Spec("b.xrs"));
  ASSERT_TRUE(file.Open());
  EXPECT_EQ(file.LoadNamedResource(kSound, "dong"), std::nullopt);
  EXPECT_TRUE(file.LoadNamedResource(kSound, "ding"));
}

TEST_F(ResFileTest, UnpacksPictures) {
  // Two rows of five pixels, filled up to eight: 1 2 3 4 5, and five times 9.
  SXResFile::Block packed(96);
  packed[58] = 5;
  const uint8_t codes[] = {1, 0, 1, 2, 3, 4, 5, 5, 0, 0, 0, 9, 5};
  packed.insert(packed.end(), std::begin(codes), std::end(codes));

  SXResFile file(Spec("a.xrs"));
  ASSERT_TRUE(file.Open(SXResFile::kReadWrite, true));
  const auto size = static_cast<uint32_t>(98 + 16);
  file.AddResource(kPicture, {.name = "p", .id = 1, .unpackedSize = size}, packed);
  EXPECT_EQ(file.LoadBitmap(1, false), packed);
  const auto picture = file.LoadNamedBitmap("p", true);
  ASSERT_TRUE(picture);
  EXPECT_EQ((SXResFile::Block(picture->begin() + 98, picture->end())),
            (SXResFile::Block{1, 2, 3, 4, 5, 0, 0, 0, 9, 9, 9, 9, 9, 0, 0, 0}));
  EXPECT_EQ((*picture)[74], 16);

  // Codes that lead out of the picture, or have no end.
  file.AddResource(kPicture, {.id = 2, .unpackedSize = size - 8}, packed);
  EXPECT_FALSE(file.LoadBitmap(2, true));
  packed[96] = packed[97] = 0;
  file.AddResource(kPicture, {.id = 3, .unpackedSize = size + 4}, packed);
  EXPECT_FALSE(file.LoadBitmap(3, true));
  file.AddResource(kPicture, {.id = 4, .unpackedSize = 50}, packed);
  EXPECT_FALSE(file.LoadBitmap(4, true));
}

}  // namespace
