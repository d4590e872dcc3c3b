#include "framework/platform/drawing/palette.h"

#include <gtest/gtest.h>

#include <numeric>
#include <set>

#include "framework/foundation/data_stream.h"
#include "framework/foundation/stream_src_memory.h"
#include "framework/platform/drawing/fade_palette.h"
#include "framework/platform/drawing/fonts.h"
#include "tests/support/scripted_desktop.h"

namespace {

std::vector<SColor> Greys() {
  std::vector<SColor> colors;
  for (int i = 10; i <= 245; ++i) colors.push_back(MakeColor(i, i, i));
  return colors;
}

TEST(Palette, ComesBackFromAStream) {
  SPalette palette;
  EXPECT_FALSE(palette.IsValid());
  palette.SetOwnColors(Greys());
  SStreamSrcMemory source;
  SDataStream writer(SOpenMode::kWrite, source);
  palette.Write(writer);
  writer.Finish();
  const auto bytes = source.Detach();
  EXPECT_EQ(bytes.size(), 34532U);

  // Whole, and with only the colours: then they are searched.
  for (const size_t length : {bytes.size(), size_t{708}}) {
    SStreamSrcMemory stored(static_cast<const void*>(bytes.data()), static_cast<int32_t>(length));
    SDataStream reader(SOpenMode::kRead, stored);
    SPalette read;
    ASSERT_TRUE(read.Read(reader));
    EXPECT_EQ(read.GetColors(), palette.GetColors());
    EXPECT_NEAR(read.GetIndex(MakeColor(77, 77, 77)), 77, 7);  // the table knows five bits
    EXPECT_NE(read.GetStamp(), palette.GetStamp());
    EXPECT_EQ(SPalette(read).GetStamp(), read.GetStamp());
  }
  EXPECT_FALSE(palette.LoadPal("no such palette"));
}

TEST(Palette, SearchAnswersOnlyItsOwnColours) {
  SPalette palette;
  EXPECT_EQ(palette.GetColor(255), kWhite);
  EXPECT_EQ(palette.GetColor(256), kBlack);
  EXPECT_EQ(palette.GetColor(palette.FindNearestIndex(kWhite)), kWhite);
  palette.SetOwnColors(Greys());
  EXPECT_EQ(palette.FindNearestIndex(kWhite), 245);
  EXPECT_EQ(palette.FindNearestIndex(kWhite, 245), 244);
  EXPECT_EQ(palette.FindNearestIndex(kBlack), 10);
}

TEST(Palette, TablesFollowTheApplicationsColours) {
  EXPECT_EQ(GetShadeTable(10), nullptr);
  EXPECT_EQ(GetShadeTable(-1), nullptr);
  EXPECT_EQ(GetShadeTable(21), nullptr);
  {
    SPalette greys;
    greys.SetOwnColors(Greys());
    SetAppPalette(&greys);
    EXPECT_EQ(GetShadeTable(0)[100], 245);
    EXPECT_NEAR(GetShadeTable(15)[200], 100, 8);
    EXPECT_EQ(GetOwnColorTable()[255], 245);
    EXPECT_EQ(GetOwnColorTable()[99], 99);

    std::vector<SColor> reversed = Greys();
    std::reverse(reversed.begin(), reversed.end());
    greys.SetOwnColors(reversed);
    EXPECT_EQ(GetShadeTable(0)[100], 10);
  }
  // The palette is gone, and with it what was made from it.
  EXPECT_NE(AppPalette().GetColor(245), MakeColor(10, 10, 10));

  std::set<int> seen;
  for (int i = 0; i < 256; ++i) {
    EXPECT_EQ(GetInvertTable()[GetInvertTable()[i]], i);
    seen.insert(GetInvertTable()[i]);
  }
  EXPECT_EQ(seen.size(), 256U);
}

TEST(Palette, FadesTheDisplayInTheGivenTime) {
  host::ScriptedDesktop desktop;
  const host::Palette& shown = desktop.GetScreen().GetPalette();
  SFadePalette palette;
  palette.SetOwnColors(Greys());
  EXPECT_EQ(shown, palette.GetColors());

  const int64_t start = host::Now();
  palette.FadeOut(250);
  EXPECT_EQ(host::Now() - start, 250);
  EXPECT_EQ(shown[100], kBlack);
  EXPECT_EQ(shown[255], kWhite);
  palette.SetOwnColors(Greys());  // loaded while nothing is to be seen
  EXPECT_EQ(shown[100], kBlack);
  palette.FadeIn(1);
  EXPECT_EQ(shown, palette.GetColors());
}

TEST(Fonts, EqualRequestsShareAnId) {
  const uint16_t a = AcquireFont("Arial", 12, kBold);
  EXPECT_EQ(AcquireFont("Arial", 12, kBold), a);
  const uint16_t b = AcquireFont("Arial", 13, kBold);
  EXPECT_NE(b, a);
  ReleaseFont(a);
  EXPECT_NE(GetFontEntry(a), nullptr);
  ReleaseFont(b);
  EXPECT_EQ(GetFontEntry(b), nullptr);
  EXPECT_EQ(AcquireFont("Courier New", 10, 0), b);  // given out again
  ReleaseFont(b);
  ReleaseFont(a);
  EXPECT_EQ(GetFontEntry(a), nullptr);
  for (const uint16_t id : {kSystemFont, kSmallSystemFont}) {
    ReleaseFont(id);
    EXPECT_NE(GetFontEntry(id), nullptr);
  }
  EXPECT_EQ(SFontList().GetFaceName(3), "Arial");
}

}  // namespace
