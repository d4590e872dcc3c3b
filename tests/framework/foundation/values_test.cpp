#include <gmock/gmock.h>

#include "framework/foundation/date_time.h"
#include "framework/foundation/file_type.h"
#include "framework/foundation/polygon.h"
#include "framework/foundation/random.h"
#include "framework/foundation/rect.h"
#include "framework/foundation/texts.h"
#include "framework/foundation/version.h"

namespace {

TEST(Random, RepeatsAndReseeds) {
  SeedRandom(1);
  EXPECT_EQ(RandomInRange(0, 0x7FFF), 41);
  EXPECT_EQ(RandomInRange(0, 0x7FFF), 18467);
  EXPECT_EQ(RandomInRange(5, 5), 5);
  for (int i = 0; i < 100; ++i) {
    const int32_t value = RandomInRange(-3, 3);
    EXPECT_TRUE(value >= -3 && value <= 3);
    const double unit = RandomUnit();
    EXPECT_TRUE(unit >= 0 && unit <= 1);
  }
  host::TestClock clock;
  clock.Wait(1);
  host::SetClock(&clock);
  for (int i = 203; i < 1000; ++i) RandomUnit();
  EXPECT_EQ(RandomInRange(0, 0x7FFF), 41);  // seeded with the clock's 1
  host::SetClock(nullptr);
}

TEST(DateTime, CountsFrom1904To2040) {
  const struct {
    int fields[6];
    uint32_t value;
  } cases[] = {{{1904, 1, 1, 0, 0, 0}, 1},
               {{1904, 1, 1, 0, 0, 1}, 1},
               {{1904, 1, 2, 0, 0, 0}, 86400},
               {{1903, 12, 31, 0, 0, 0}, 1},
               {{2000, 3, 1, 0, 0, 0}, 3034713600u},
               {{2040, 2, 6, 6, 28, 14}, 0xFFFFFFFE},
               {{2040, 2, 6, 6, 28, 15}, 0xFFFFFFFE},
               {{2040, 2, 6, 6, 28, 16}, 0},
               {{2040, 2, 7, 0, 0, 0}, 0},
               {{2041, 1, 1, 0, 0, 0}, 0}};
  for (const auto& [f, value] : cases) {
    EXPECT_EQ(SDateTime::FromFields(f[0], f[1], f[2], f[3], f[4], f[5]).GetValue(), value)
        << f[0] << '-' << f[1] << '-' << f[2];
  }
  EXPECT_LT(SDateTime::Now(), SDateTime::Max);
}

TEST(DateTime, IsShownAsAskedFor) {
  SDateRec date;
  date.time = {2026, 12, 26, 0, 5, 7, 6};
  EXPECT_EQ(date.Format(kShortDate), "12/26/2026");
  EXPECT_EQ(date.Format(kLongDate | kTimeWithoutSeconds), "Saturday, December 26, 2026 12:05 AM");
  EXPECT_EQ(date.Format(kLongDateShortMonth), "Saturday, Dec 26, 2026");
  date.time.hour = 17;
  EXPECT_EQ(date.Format(3), "5:05:07 PM");
  EXPECT_EQ(date.Format(0), "");
}

TEST(Stopwatch, KeepsItsTimeWhileStopped) {
  host::TestClock clock;
  host::SetClock(&clock);
  SStopwatch watch;
  watch.Start();
  host::Wait(100);
  watch.Pause();
  host::Wait(50);
  EXPECT_EQ(watch.GetElapsed(), 100u);
  watch.Start();
  host::Wait(10);
  EXPECT_EQ(watch.GetElapsed(true), 110u);
  watch.Restart();
  host::Wait(1);
  EXPECT_EQ(watch.GetElapsed(), 1u);
  watch.Reset();
  EXPECT_FALSE(watch.IsRunning());
  host::SetClock(nullptr);
}

TEST(Version, PacksDigits) {
  const std::pair<const char*, uint32_t> cases[] = {{"  12.34", 0x12340000},
                                                    {"0.01", 0x00010000},
                                                    {"1.2.3", 0x01020000},
                                                    {"7", 0x07000000},
                                                    {"123", 0x12000000},
                                                    {"x1", 0},
                                                    {"", 0},
                                                    {"3.x", 0x03000000}};
  for (const auto& [text, version] : cases) EXPECT_EQ(ParseBcdVersion(text), version) << text;
}

TEST(Rect, FitsIntoBounds) {
  using enum HAlign;
  using enum VAlign;
  const struct {
    SRect rect, bounds;
    HAlign horizontal;
    VAlign vertical;
    SRect fitted;
    double factor;
  } cases[] = {{{0, 0, 200, 100}, {0, 0, 100, 100}, kLeft, kMiddle, {0, 25, 100, 75}, 0.5},
               {{0, 0, 10, 10}, {0, 0, 100, 50}, kRight, kTop, {50, 0, 100, 50}, 5},
               {{0, 0, 10, 10}, {5, 5, 5, 9}, kRight, kTop, {5, 5, 5, 9}, 1},
               {{0, 0, 50, 50}, {10, 10, 60, 60}, kLeft, kTop, {10, 10, 60, 60}, 1},
               // A picture on paper: its width decides, though its height sticks out less.
               {{0, 0, 640, 480}, {0, 0, 2400, 1950}, kLeft, kBottom, {0, 150, 2400, 1950}, 3.75}};
  for (const auto& c : cases) {
    SRect rect = c.rect;
    EXPECT_EQ(ScaleRectToFit(&rect, c.bounds, c.horizontal, c.vertical), c.factor);
    EXPECT_TRUE(rect == c.fitted) << rect.left << ' ' << rect.top << ' ' << rect.right << ' '
                                  << rect.bottom;
  }
}

TEST(Rect, Combines) {
  SRect a(0, 0, 10, 10);
  EXPECT_TRUE(SRect(a).Intersect({10, 0, 20, 10}).IsEmpty());
  EXPECT_TRUE(SRect(a).Union({20, 20, 20, 30}) == a);
  EXPECT_TRUE(SRect().Union(a) == a);
  EXPECT_TRUE(a.Contains({0, 9}) && !a.Contains({10, 9}));
}

SPolygon MakePolygon(std::initializer_list<SPoint> points) {
  SPolygon polygon;
  polygon.AddPoints({points.begin(), points.size()});
  return polygon;
}

TEST(Polygon, TellsInsideFromOutside) {
  const SPolygon square = MakePolygon({{0, 0}, {10, 0}, {10, 10}, {0, 10}});
  EXPECT_TRUE(square.GetBounds() == SRect(0, 0, 10, 10));
  const SPolygon diamond = MakePolygon({{5, 0}, {10, 5}, {5, 10}, {0, 5}});
  const SPolygon cup =
      MakePolygon({{0, 0}, {10, 0}, {10, 30}, {20, 30}, {20, 0}, {30, 0}, {30, 40}, {0, 40}});
  const struct {
    const SPolygon& polygon;
    SPoint point;
    bool inside;
  } cases[] = {{square, {5, 5}, true},   {square, {0, 5}, true},  {square, {10, 10}, true},
               {square, {11, 5}, false}, {diamond, {2, 2}, true}, {diamond, {1, 1}, false},
               {diamond, {5, 5}, true},  {cup, {15, 10}, false},  {cup, {5, 10}, true},
               {cup, {25, 20}, true},    {cup, {15, 35}, true}};
  for (const auto& c : cases) {
    EXPECT_EQ(c.polygon.Contains(c.point), c.inside) << c.point.x << ',' << c.point.y;
  }
  EXPECT_FALSE(MakePolygon({{3, 3}}).Contains({3, 3}));
}

TEST(Polygon, MovesAndFindsItsEdge) {
  SPolygon square = MakePolygon({{0, 0}, {10, 0}, {10, 10}, {0, 10}});
  SPoint point{15, 5};
  EXPECT_TRUE(square.NearestBoundaryPoint(&point));
  EXPECT_TRUE((point == SPoint{10, 5}));
  EXPECT_FALSE(square.NearestBoundaryPoint(&point));
  square.MoveTo(20, 30);
  EXPECT_TRUE(square.GetBounds() == SRect(20, 30, 30, 40));
  EXPECT_TRUE(square.Contains({25, 35}));
  EXPECT_FALSE(SPolygon().NearestBoundaryPoint(&point));
}

TEST(FileType, ReadsItsDescription) {
  const SFileType& preferences = GetFileType(FourCode("PREF"));
  EXPECT_EQ(preferences.GetExtension(), "ini");
  EXPECT_EQ(preferences.GetCode(), FourCode("pref"));
  EXPECT_TRUE(SFileType("A|B|c|TEXT|1").GetFlag());
  EXPECT_FALSE(SFileType("A|B|c|TEXT|10").GetFlag());
  EXPECT_EQ(SFileType("A|B|c|TE|1").GetCode(), 0x54450000u);
  for (const char* bad : {"", "A", "A||c|TEXT|1", "A|B|c|TEXT", "|B|c|TEXT|1"}) {
    EXPECT_FALSE(SFileType(bad).IsValid()) << bad;
  }
}

TEST(FileType, IsRegisteredOnce) {
  EXPECT_FALSE(GetFileType(FourCode("tst1")).IsValid());
  RegisterFileType(FourCode("tst1"), "bad");
  RegisterFileType(FourCode("tst1"), "A|B|c|TEXT|1");
  RegisterFileType(FourCode("tst1"), text::kTextFileType);
  EXPECT_EQ(GetFileType(FourCode("tst1")).GetSingular(), "A");

  SFileTypeList list;
  list.AddUnique(SFileType("A|B|c|TEXT|1"));
  list.AddUnique(SFileType("A|B|C|TEXT|1"));
  list += list;
  EXPECT_EQ(list.GetCount(), 1);
  EXPECT_FALSE(list.GetAt(-1).IsValid());
}

}  // namespace
