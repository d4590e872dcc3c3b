#include "framework/media/screens/rect_list.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <vector>

#include "framework/media/screens/screen_port.h"

namespace {

using testing::ElementsAre;

constexpr int kSide = 7;

int Count(const SRectList& list, int x, int y) {
  int count = 0;
  for (const SRect& rect : list) count += rect.Contains({x, y});
  return count;
}

std::vector<SRect> AllRects() {
  std::vector<SRect> rects;
  for (int left = 0; left < kSide; ++left)
    for (int top = 0; top < kSide; ++top)
      for (int right = left + 1; right <= kSide; right += 2)
        for (int bottom = top + 1; bottom <= kSide; bottom += 2)
          rects.emplace_back(left, top, right, bottom);
  return rects;
}

TEST(RectList, SubtractsExactlyForEveryPosition) {
  const std::vector<SRect> rects = AllRects();
  for (const SRect& rect : rects) {
    for (const SRect& hole : rects) {
      SRectList list{rect};
      SubtractRectFromList(list, hole);
      for (int x = 0; x < kSide; ++x)
        for (int y = 0; y < kSide; ++y)
          ASSERT_EQ(Count(list, x, y), rect.Contains({x, y}) && !hole.Contains({x, y}));
    }
  }
}

TEST(RectList, CoversEveryMoveOnceInThreePiecesAtMost) {
  const std::vector<SRect> rects = AllRects();
  for (const SRect& was : rects) {
    for (const SRect& now : rects) {
      SRectList list;
      AppendUnion(list, was, now);
      ASSERT_LE(list.size(), 3u);
      for (int x = 0; x < kSide; ++x)
        for (int y = 0; y < kSide; ++y)
          ASSERT_EQ(Count(list, x, y), was.Contains({x, y}) || now.Contains({x, y}));
    }
  }
}

TEST(RectList, KeepsThePiecesInOrder) {
  SRectList list{{0, 0, 100, 100}, {200, 0, 210, 10}};
  SubtractRectFromList(list, {25, 25, 75, 75});
  EXPECT_THAT(list,
              ElementsAre(SRect(0, 0, 25, 100), SRect(200, 0, 210, 10), SRect(75, 25, 100, 100),
                          SRect(25, 75, 75, 100), SRect(25, 0, 100, 25)));
}

TEST(RectList, IgnoresWhatIsEmpty) {
  SRectList list{{0, 0, 10, 10}};
  SubtractRectFromList(list, {5, 5, 5, 9});
  EXPECT_THAT(list, ElementsAre(SRect(0, 0, 10, 10)));
  AppendUnion(list, {}, {3, 3, 3, 8});
  EXPECT_EQ(list.size(), 1u);
  AppendUnion(list, {}, {20, 0, 30, 10});
  EXPECT_THAT(list, ElementsAre(SRect(0, 0, 10, 10), SRect(20, 0, 30, 10)));
}

// Notes the areas that a port copies.
class CopyLog : public SOffscreenPort {
 public:
  CopyLog() : SOffscreenPort(100, 100) {}
  SRectList copied;

 protected:
  void PaintPicture(const SPixelRows&, const SRect&, const SRect& to, int, bool) override {
    copied.push_back(to);
  }
};

SRectList CopiedAreas(SScreenPort::MergeMode mode, const SRectList& changed) {
  const SSize size{100, 100};
  SScreenPort port({}, {}, &size, false, mode);
  CopyLog window;
  port.CopyDirtyToWindow(window, {0, 0});
  EXPECT_THAT(window.copied, ElementsAre(SRect(0, 0, 100, 100))) << "a new port is new as a whole";
  window.copied.clear();
  for (const SRect& area : changed) port.AddDirtyRect(area);
  port.CopyDirtyToWindow(window, {0, 0});
  EXPECT_FALSE(port.HasDirtyRects());
  return window.copied;
}

TEST(ScreenPort, MergesTheLastAreaWhenEdgesMeet) {
  EXPECT_THAT(CopiedAreas(SScreenPort::kMergeLast,
                          {{0, 0, 10, 10}, {10, 0, 20, 10}, {30, 0, 40, 10}, {0, 5, 5, 15}}),
              ElementsAre(SRect(0, 0, 20, 10), SRect(30, 0, 40, 10), SRect(0, 5, 5, 15)));
}

TEST(ScreenPort, MergesEveryAreaThatABridgeJoins) {
  EXPECT_THAT(
      CopiedAreas(SScreenPort::kMergeAll, {{0, 0, 10, 10}, {30, 0, 40, 10}, {8, 5, 31, 20}}),
      ElementsAre(SRect(0, 0, 40, 20)));
}

TEST(ScreenPort, KeepsAreasInside) {
  EXPECT_THAT(CopiedAreas(SScreenPort::kMergeLast, {{-5, 90, 10, 120}, {100, 0, 120, 10}}),
              ElementsAre(SRect(0, 90, 10, 100)));
}

}  // namespace
