#include "host/desktop/screen.h"

#include <gmock/gmock.h>

#include <cstring>
#include <random>

#include "host/desktop/scaler.h"

namespace host {
namespace {

using testing::IsEmpty;

Palette CountingPalette() {
  Palette palette{};
  for (uint32_t i = 0; i < 256; ++i) palette[i] = i;  // in the lowest byte: red
  return palette;
}

uint32_t SeenAt(const Screen& screen, Point p) {
  return screen.Picture()[p.y * kScreenWidth + p.x] >> 16;
}

void Fill(Layer& layer, uint8_t value) {
  Surface& pixels = layer.Pixels();
  for (int32_t y = 0; y < pixels.Height(); ++y) std::memset(pixels.Row(y), value, pixels.Width());
  layer.Changed(pixels.Bounds());
}

TEST(Screen, NothingBelowPaintsOverALayer) {
  Screen screen;
  screen.SetPalette(CountingPalette());
  Layer window(screen, {0, 0, 640, 480});
  Layer dialog(screen, {100, 100, 200, 200});
  Fill(window, 1);
  Fill(dialog, 2);
  window.Show(true);
  dialog.Show(true);
  screen.Compose();
  EXPECT_EQ(SeenAt(screen, {150, 150}), 2u);

  Fill(window, 3);
  screen.Compose();
  EXPECT_EQ(SeenAt(screen, {150, 150}), 2u);
  EXPECT_EQ(SeenAt(screen, {200, 150}), 3u);
  EXPECT_EQ(screen.LayerAt({199, 199}), &dialog);
  EXPECT_EQ(screen.LayerAt({200, 200}), &window);

  dialog.PutBelow(window);
  screen.Compose();
  EXPECT_EQ(SeenAt(screen, {150, 150}), 3u);
  dialog.Raise();
  dialog.Place({-50, -50, 50, 50});
  screen.Compose();
  EXPECT_EQ(SeenAt(screen, {150, 150}), 3u);
  EXPECT_EQ(SeenAt(screen, {49, 49}), 2u);
}

// Whatever changes in whatever order, whoever takes over only the parts that he is told of has the
// same picture as one made from scratch.
TEST(Screen, PartsAddUpToTheWholePicture) {
  std::mt19937 random(7);
  const auto upTo = [&](int32_t n) { return static_cast<int32_t>(random() % uint32_t(n)); };
  Screen screen;
  screen.SetPalette(CountingPalette());
  std::vector<std::unique_ptr<Layer>> layers;
  std::vector<uint32_t> display(kScreenWidth * kScreenHeight);
  for (int round = 0; round < 400; ++round) {
    if (layers.size() < 6) {
      const Rect size{0, 0, 20 + upTo(500), 20 + upTo(400)};
      layers.push_back(std::make_unique<Layer>(screen, size.MovedBy(upTo(600) - 50, upTo(400))));
      Fill(*layers.back(), uint8_t(upTo(256)));
    }
    const auto chosen = layers.begin() + upTo(int32_t(layers.size()));
    Layer& layer = **chosen;
    switch (upTo(7)) {
      case 0:
        layer.Show(!layer.IsShown());
        break;
      case 1:
        layer.Raise();
        break;
      case 2:
        layer.PutBelow(*layers[0]);
        break;
      case 3:
        layer.Place(layer.Where().MovedBy(upTo(100) - 50, upTo(100) - 50));
        break;
      case 4:
        Fill(layer, uint8_t(upTo(256)));
        break;
      case 5:
        layers.erase(chosen);
        break;
      case 6:  // a few pixels here and there
        for (int i = 0; i < 100; ++i) {
          const Point p{upTo(layer.Where().Width()), upTo(layer.Where().Height())};
          layer.Pixels().Row(p.y)[p.x] = uint8_t(upTo(256));
          layer.Changed({p.x, p.y, p.x + 1, p.y + 1});
        }
        break;
    }
    if (round % 5 != 0) continue;
    std::vector<Rect> parts = screen.Compose();
    for (size_t i = 0; i < parts.size(); ++i) {
      for (size_t j = 0; j < i; ++j) EXPECT_TRUE(Intersection(parts[i], parts[j]).IsEmpty());
    }
    for (const Rect& part : parts) {
      for (int32_t y = part.top; y < part.bottom; ++y) {
        const int32_t start = y * kScreenWidth + part.left;
        std::copy_n(screen.Picture() + start, part.Width(), &display[start]);
      }
    }
    Layer everything(screen, {0, 0, kScreenWidth, kScreenHeight});
    everything.Show(true);
    screen.Compose();
    everything.Show(false);
    screen.Compose();
    ASSERT_EQ(std::memcmp(display.data(), screen.Picture(), display.size() * 4), 0) << round;
  }
}

TEST(Screen, WhatDoesNotChangeIsNotDrawn) {
  Screen screen;
  Layer hidden(screen, {0, 0, 100, 100});
  screen.Compose();
  Fill(hidden, 1);
  screen.SetPalette(Palette(screen.GetPalette()));
  EXPECT_THAT(screen.Compose(), IsEmpty());
  hidden.Show(true);
  screen.Compose();
  hidden.Changed({50, 50, 50, 60});
  hidden.Changed({100, 100, 120, 120});  // beyond its own edge
  Fill(hidden, 1);                       // as it was
  EXPECT_THAT(screen.Compose(), IsEmpty());
}

class ScalerTest : public testing::TestWithParam<std::pair<int32_t, int32_t>> {
 protected:
  std::vector<uint32_t> Draw(Scaler& scaler, const std::vector<Rect>& parts) {
    const auto [width, height] = GetParam();
    std::vector<uint32_t> display(size_t(width) * height, 0x123456);
    for (const Rect& part : parts) {
      scaler.Draw(picture_.data(), part, reinterpret_cast<std::byte*>(display.data()), width * 4);
    }
    return display;
  }

  std::vector<uint32_t> picture_ = std::vector<uint32_t>(kScreenWidth * kScreenHeight);
};

TEST_P(ScalerTest, KeepsTheMeanAndDrawsPartsLikeTheWhole) {
  std::mt19937 random(3);
  for (uint32_t& pixel : picture_) pixel = random() & 0xFFFFFF;
  Scaler scaler;
  const auto [width, height] = GetParam();
  scaler.SetDisplaySize(width, height);
  const Rect place = scaler.PictureOnDisplay();
  EXPECT_TRUE(place.Width() == width || place.Height() == height);
  EXPECT_LE(std::abs(place.Width() * 3 - place.Height() * 4), 4);

  const auto whole = Draw(scaler, {{0, 0, kScreenWidth, kScreenHeight}});
  std::vector<Rect> pieces;
  for (int32_t x = 0; x < kScreenWidth; x += 64) {
    for (int32_t y = 0; y < kScreenHeight; y += 96) pieces.push_back({x, y, x + 64, y + 96});
  }
  EXPECT_EQ(Draw(scaler, pieces), whole);

  // Enlarging adds no light and takes none.
  double before = 0;
  double after = 0;
  for (const uint32_t pixel : picture_) before += pixel & 0xFF;
  for (int32_t y = place.top; y < place.bottom; ++y) {
    for (int32_t x = place.left; x < place.right; ++x) after += whole[size_t(y) * width + x] & 0xFF;
  }
  before /= kScreenWidth * kScreenHeight;
  after /= double(place.Width()) * place.Height();
  EXPECT_NEAR(before, after, 0.6);

  // Each display pixel leads back to a picture pixel that it shows.
  EXPECT_EQ(scaler.ToPicture({place.left, place.top}), (Point{0, 0}));
  EXPECT_EQ(scaler.ToPicture({place.right - 1, place.bottom - 1}), (Point{639, 479}));
  EXPECT_LT(scaler.ToPicture({place.left - 1, place.top}).x, 0);
}

TEST_P(ScalerTest, EqualStrokesStayEqual) {
  for (int32_t y = 0; y < kScreenHeight; ++y) {
    for (int32_t x = 0; x < kScreenWidth; x += 8) picture_[y * kScreenWidth + x] = 0xFFFFFF;
  }
  Scaler scaler;
  const auto [width, height] = GetParam();
  scaler.SetDisplaySize(width, height);
  const auto display = Draw(scaler, {{0, 0, kScreenWidth, kScreenHeight}});
  const Rect place = scaler.PictureOnDisplay();
  const uint32_t* row = &display[size_t(place.top + 10) * width + place.left];
  const double scale = place.Width() / 640.0;
  for (int32_t x = 8; x < 632; x += 8) {
    double light = 0;
    for (int32_t i = int32_t((x - 3) * scale); i < int32_t((x + 4) * scale); ++i) {
      light += (row[i] & 0xFF) / 255.0;
    }
    ASSERT_NEAR(light, scale, 0.02) << x;
  }
}

INSTANTIATE_TEST_SUITE_P(Displays, ScalerTest,
                         testing::Values(std::pair(640, 480), std::pair(1024, 768),
                                         std::pair(1366, 768), std::pair(1920, 1080),
                                         std::pair(1080, 1920)));

}  // namespace
}  // namespace host
