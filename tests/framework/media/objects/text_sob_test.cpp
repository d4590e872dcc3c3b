#include "framework/media/objects/text_sob.h"

#include <gtest/gtest.h>

#include "framework/media/objects/image_sob.h"
#include "framework/media/objects/rect_sobs.h"
#include "framework/platform/drawing/dib.h"
#include "framework/platform/drawing/offscreen_port.h"

namespace {

TEST(TextSobTest, KeepsItsAnchor) {
  STextSob text;
  text.Setup({200, 100}, "Hello", kSystemFont, 0, HAlign::kRight, VAlign::kBottom);
  const int32_t width = text.GetBounds().GetWidth();
  EXPECT_GT(width, 10);
  text.SetText("Hello, hello");
  EXPECT_GT(text.GetBounds().GetWidth(), width);
  EXPECT_EQ(text.GetBounds().right, 200);
  EXPECT_EQ(text.GetBounds().bottom, 100);
  text.MoveTo({50, 60});
  EXPECT_EQ(text.GetBounds().right, 50);
  EXPECT_EQ(text.GetTopLeft(), (SPoint{50, 60}));

  const SSize plain = text.GetBounds().GetSize();
  text.SetEffect(STextSob::kOutline, 2, 0);
  EXPECT_EQ(text.GetBounds().GetWidth(), plain.cx + 4);
  EXPECT_EQ(text.GetBounds().GetHeight(), plain.cy + 4);

  text.SetBounds({10, 10, 110, 40});
  text.SetText("Any length of text stays in its rectangle");
  EXPECT_EQ(text.GetBounds(), SRect(10, 10, 110, 40));
  EXPECT_FALSE(text.Contains({20, 20}));
}

TEST(RectSobTest, ComesAndGoesAtItsTimes) {
  SRectSob rect;
  rect.Show(false);
  rect.SetTimes(500, 1500);
  rect.Tick(499);
  EXPECT_FALSE(rect.IsVisible());
  rect.Tick(1);
  EXPECT_TRUE(rect.IsVisible());
  rect.Tick(1000);
  EXPECT_FALSE(rect.IsVisible());

  rect.SetTimes(500, 1500);
  rect.Tick(2000);
  EXPECT_FALSE(rect.IsVisible());
  rect.SetTimes(0, SRectSob::kNever);
  EXPECT_TRUE(rect.IsVisible());
}

TEST(ShadeSobTest, GoesThroughItsLevels) {
  SShadeFaderSob fader;
  fader.SetDuration(5);
  fader.StartDarken();
  std::vector<int> levels;
  while (fader.GetFlags() & SSob::kTimed) {
    fader.Tick(10);
    levels.push_back(fader.GetLevel());
  }
  EXPECT_EQ(levels, (std::vector<int>{11, 12, 13, 14, 14}));
}

TEST(ImageTest, TilesAndCentres) {
  SOffscreenPort port(100, 70);
  const auto drawn = [&port](SImage& image, const SRect& clip) {
    port.Clear(0);
    image.Draw(port, clip, port.GetRect());
    int count = 0;
    for (int y = 0; y < 70; ++y)
      for (int x = 0; x < 100; ++x) count += port.GetPixel(x, y) != 0;
    return count;
  };
  // A pixel in the corner of every tile.
  auto tile = std::make_shared<SDib>();
  tile->Create(32, 32);
  tile->GetRows().Row(0)[0] = 77;
  SDibImage tiled(tile);
  EXPECT_EQ(drawn(tiled, port.GetRect()), 4 * 3);
  EXPECT_EQ(drawn(tiled, {40, 10, 70, 50}), 1);
  EXPECT_EQ(port.GetPixel(64, 32), 77);

  auto large = std::make_shared<SDib>();
  large->Create(200, 90);
  large->GetRows().Row(10)[50] = 77;
  SCenteredDibImage centered(large);
  EXPECT_EQ(drawn(centered, port.GetRect()), 1);
  EXPECT_EQ(port.GetPixel(0, 0), 77);
  EXPECT_EQ(SImageSob().GetImageSize().cx, 32767);
}

}  // namespace
