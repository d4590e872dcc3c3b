#include <gtest/gtest.h>

#include <algorithm>
#include <set>
#include <string>

#include "framework/platform/drawing/dib.h"
#include "framework/platform/drawing/fit_among.h"
#include "framework/platform/drawing/offscreen_port.h"
#include "framework/platform/drawing/palette.h"

namespace {

// White, until something black is drawn.
class Paper : public SOffscreenPort {
 public:
  Paper(int width, int height) : SOffscreenPort(width, height) { Wipe(); }

  void Wipe() { Clear(AppPalette().GetIndex(kWhite)); }

  // One line a row: '#' is black, '.' white, '?' anything else.
  std::string Picture() const {
    std::string picture = "\n";
    for (int y = 0; y < GetHeight(); ++y) {
      for (int x = 0; x < GetWidth(); ++x) picture += Character(GetPixel(x, y));
      picture += '\n';
    }
    return picture;
  }

  int CountBlack() const {
    const std::string picture = Picture();
    return static_cast<int>(std::count(picture.begin(), picture.end(), '#'));
  }

  SColor ColorAt(int x, int y) const { return AppPalette().GetColor(GetPixel(x, y)); }

 private:
  static char Character(uint8_t index) {
    if (index == AppPalette().GetIndex(kBlack)) return '#';
    return index == AppPalette().GetIndex(kWhite) ? '.' : '?';
  }
};

SRect BoundsOfInk(const SOffscreenPort& port) {
  const uint8_t paper = AppPalette().GetIndex(kWhite);
  SRect bounds;
  for (int y = 0; y < port.GetHeight(); ++y)
    for (int x = 0; x < port.GetWidth(); ++x)
      if (port.GetPixel(x, y) != paper) bounds.Union({x, y, x + 1, y + 1});
  return bounds;
}

TEST(Drawing, NothingIsDrawnOutsideAState) {
  Paper paper(8, 8);
  paper.FillRect({0, 0, 8, 8}, kBlack);
  paper.DrawLine(0, 0, 7, 7);
  paper.DrawTextAt("W", 0, 0);
  EXPECT_EQ(paper.GetTextWidth("W"), 0);
  EXPECT_EQ(paper.CountBlack(), 0);

  SOffscreenPort none;
  SDrawState state(none);
  none.FillRect({0, 0, 8, 8}, kBlack);
  EXPECT_FALSE(none.InState());
}

TEST(Drawing, CirclesAreTheSameFromAllSides) {
  for (int size = 1; size < 40; ++size) {
    Paper paper(size, size);
    for (const bool filled : {true, false}) {
      paper.Wipe();
      SDrawState state(paper);
      filled ? paper.FillEllipse(paper.GetRect(), kBlack) : paper.FrameEllipse(paper.GetRect());
      ASSERT_EQ(BoundsOfInk(paper), paper.GetRect());
      for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
          const uint8_t pixel = paper.GetPixel(x, y);
          ASSERT_EQ(pixel, paper.GetPixel(size - 1 - x, y)) << size;
          ASSERT_EQ(pixel, paper.GetPixel(x, size - 1 - y)) << size;
          ASSERT_EQ(pixel, paper.GetPixel(y, x)) << size;
        }
      }
    }
  }
}

TEST(Drawing, OutlinesLieWithinTheirRectangle) {
  Paper paper(12, 7);
  SDrawState state(paper);
  paper.SetPen(0, kBlack);  // one pixel all the same
  paper.FrameRoundRect({0, 0, 7, 7}, 4, 4);
  paper.SetPen(2, kBlack);
  paper.FrameRect({7, 1, 12, 6});
  EXPECT_EQ(paper.Picture(), R"(
.#####......
#.....######
#.....######
#.....###.##
#.....######
#.....######
.#####......
)");
}

TEST(Drawing, RoundShapesMayBeAsThinAsTheirPen) {
  Paper paper(12, 12);
  SDrawState state(paper);
  paper.SetFillColor(kBlack);
  for (const int pen : {1, 2}) {
    paper.SetPen(pen, kBlack);
    for (int width = 1; width <= 5; ++width) {
      for (int height = 1; height <= 5; ++height) {
        const SRect rect({3, 3}, SSize{width, height});
        paper.Wipe();
        paper.DrawEllipse(rect);
        paper.DrawRoundRect(rect, 8, 8);
        paper.DrawPie(rect, 0, 360);
        EXPECT_EQ(BoundsOfInk(paper), rect) << width << " x " << height;
      }
    }
  }
}

TEST(Drawing, LinesLeaveOutTheirEnd) {
  Paper paper(9, 5);
  SDrawState state(paper);
  paper.MoveTo(0, 0);
  paper.LineTo(3, 0);
  paper.LineTo(3, 3);
  paper.DrawLine(8, 4, 4, 0);
  EXPECT_EQ(paper.Picture(), R"(
####.....
...#.#...
...#..#..
.......#.
........#
)");
}

TEST(Drawing, PolygonsLeaveOutTheirRightAndLowerEdge) {
  Paper paper(7, 6);
  SPolygon polygon;
  for (const SPoint point : {SPoint{0, 0}, {6, 0}, {6, 4}, {3, 1}, {0, 4}}) polygon.AddPoint(point);
  SDrawState state(paper);
  paper.FillPolygon(polygon, kBlack);
  EXPECT_EQ(paper.Picture(), R"(
######.
######.
##..##.
#....#.
.......
.......
)");
  paper.Wipe();
  paper.FramePolygon(polygon);
  EXPECT_EQ(paper.Picture(), R"(
#######
#..#..#
#.#.#.#
##...##
#.....#
.......
)");
}

TEST(Drawing, SlicesOfAPieMeetWithoutGapOrOverlap) {
  const SRect rect{1, 2, 60, 41};
  Paper whole(64, 44), slices(64, 44);
  SDrawState wholeState(whole), slicesState(slices);
  whole.FillEllipse(rect, kBlack);
  int sum = 0;
  for (const auto& [start, sweep] : {std::pair{0, 10}, {10, 80}, {90, 180}, {270, 89}, {359, 1}}) {
    Paper slice(64, 44);
    SDrawState state(slice);
    slice.FillPie(rect, start, sweep, kBlack);
    slices.FillPie(rect, start, sweep, kBlack);
    sum += slice.CountBlack();
  }
  EXPECT_EQ(slices.Picture(), whole.Picture());
  EXPECT_EQ(sum, whole.CountBlack());

  // Angles are those of the rays, also where the ellipse is wide.
  Paper wide(40, 20);
  SDrawState state(wide);
  wide.FillPie({0, 0, 40, 20}, 0, 45, kBlack);
  EXPECT_EQ(wide.ColorAt(24, 5), kWhite);
  EXPECT_EQ(wide.ColorAt(25, 5), kBlack);
}

TEST(Drawing, ArcPointsAndAngles) {
  Paper paper(4, 4);
  EXPECT_EQ(paper.GetArcPoint({0, 0, 100, 50}, 0), (SPoint{100, 25}));
  EXPECT_EQ(paper.GetArcPoint({0, 0, 100, 50}, 45), (SPoint{86, 7}));
  EXPECT_EQ(SDrawObj::PolarToPoint({10, 10}, 5, 90), (SPoint{10, 5}));
}

TEST(Drawing, FocusFrameGoesWhenDrawnTwice) {
  Paper paper(30, 20);
  SDrawState state(paper);
  paper.FillRect({0, 0, 15, 20}, system_color::kFace);
  const std::string before = paper.Picture();
  const SRect frame{2, 2, 28, 18};
  paper.DrawFocusFrame(frame);
  EXPECT_NE(paper.Picture(), before);
  paper.DrawFocusFrame(frame);
  EXPECT_EQ(paper.Picture(), before);
}

TEST(Drawing, ClippingEndsWithItsBracket) {
  Paper paper(10, 1);
  {
    SDrawState state(paper);
    paper.ClipTo({0, 0, 6, 1});
    paper.PushClip();
    paper.ClipTo({4, 0, 9, 1}, true);
    EXPECT_EQ(paper.GetClipRect(), (SRect{4, 0, 9, 1}));
    paper.FillRect({0, 0, 10, 1}, kBlack);
    EXPECT_EQ(paper.Picture(), "\n....##....\n");
    paper.PopClip();
    EXPECT_EQ(paper.GetClipRect(), (SRect{0, 0, 6, 1}));
    paper.FillRect({0, 0, 10, 1}, kBlack);
    EXPECT_EQ(paper.Picture(), "\n######....\n");
  }
  SDrawState state(paper);
  paper.FillRect({0, 0, 10, 1}, kBlack);
  EXPECT_EQ(paper.Picture(), "\n##########\n");
}

// --- Text

TEST(DrawingText, IsSmoothedAndStaysInItsCell) {
  Paper paper(200, 40);
  SDrawState state(paper);
  const std::string_view text = "Typing";
  paper.DrawTextAt(text, 10, 8);
  const SRect ink = BoundsOfInk(paper);
  EXPECT_GE(ink.left, 9);
  EXPECT_LE(ink.right, 11 + paper.GetTextWidth(text));
  EXPECT_GE(ink.top, 8);
  EXPECT_LE(ink.bottom, 8 + paper.GetCurrentFontMetrics().height);
  EXPECT_NE(paper.Picture().find('?'), std::string::npos);
}

TEST(DrawingText, BreaksAtBlanksAndLineEnds) {
  Paper paper(300, 200);
  SDrawState state(paper);
  const int line = paper.GetCurrentFontMetrics().height;
  const int wide = paper.GetTextWidth("unbreakable");
  struct {
    const char* text;
    int width;
    uint16_t format;
    SSize extent;
  } const cases[] = {
      {"one two", 300, 0, {paper.GetTextWidth("one two"), line}},
      {"one\r\ntwo\nthree\rfour", 300, 0, {paper.GetTextWidth("three"), 4 * line}},
      {"one\n\ntwo\n",
       300,
       0,
       {std::max(paper.GetTextWidth("one"), paper.GetTextWidth("two")), 3 * line}},
      {"aa bb cc",
       paper.GetTextWidth("aa bb"),
       kTextWordBreak,
       {paper.GetTextWidth("aa bb"), 2 * line}},
      {"a unbreakable b  ", 10, kTextWordBreak, {wide, 3 * line}},
      {"one\ntwo",
       10,
       kTextSingleLine,
       {paper.GetTextWidth("one\ntwo"), paper.GetCurrentFontMetrics().lineHeight}},
      {"", 50, 0, {0, 0}},
  };
  for (const auto& c : cases) {
    SRect rect{5, 7, 5 + c.width, 8};
    paper.DrawTextInRect(c.text, rect, c.format | kTextMeasure);
    EXPECT_EQ(rect, SRect(SPoint{5, 7}, c.extent)) << c.text;
  }
  EXPECT_TRUE(BoundsOfInk(paper).IsEmpty());
}

TEST(DrawingText, LiesWhereTheFormatSays) {
  Paper paper(100, 60);
  const SRect rect{10, 10, 90, 50};
  SDrawState state(paper);
  const auto inkOf = [&](uint16_t format) {
    paper.Wipe();
    paper.DrawTextInRect("H", rect, format);
    return BoundsOfInk(paper);
  };
  const SRect plain = inkOf(0);
  const SRect centred = inkOf(kTextCenter | kTextVCenter | kTextSingleLine);
  const SRect last = inkOf(kTextRight | kTextBottom | kTextSingleLine);
  EXPECT_NEAR(plain.left - 10, 90 - last.right, 1);
  EXPECT_NEAR(centred.left - plain.left, last.left - centred.left, 1);
  EXPECT_NEAR(centred.top - plain.top, last.top - centred.top, 1);
  EXPECT_EQ(inkOf(kTextVCenter | kTextBottom), plain);  // several lines begin at the top

  paper.Wipe();
  paper.DrawTextInRect("HHHHHHHHHHHHHHHH", rect, 0);
  EXPECT_LE(BoundsOfInk(paper).right, 90);
  paper.DrawTextInRect("HHHHHHHHHHHHHHHH", rect, kTextNoClip);
  EXPECT_GT(BoundsOfInk(paper).right, 90);
}

TEST(DrawingText, EllipsisKeepsTheAskedEnds) {
  Paper paper(10, 10);
  SDrawState state(paper);
  const int room = paper.GetTextWidth("abcdefgh");
  const auto fit = [&](SEllipsis where, int width) {
    SString text = "abcdefghijklmnop";
    EXPECT_TRUE(paper.FitTextWithEllipsis(text, width, where));
    return std::string(text);
  };
  for (const SEllipsis where : {kEllipsisStart, kEllipsisMiddle, kEllipsisEnd}) {
    const std::string text = fit(where, room);
    EXPECT_LE(paper.GetTextWidth(text), room);
    EXPECT_GT(text.size(), 5U);
    EXPECT_EQ(text.starts_with("a"), where != kEllipsisStart);
    EXPECT_EQ(text.ends_with("p"), where != kEllipsisEnd);
  }
  EXPECT_EQ(fit(kEllipsisEnd, 1), "...");
  SString fits = "abc";
  EXPECT_FALSE(paper.FitTextWithEllipsis(fits, room, kEllipsisEnd));
}

TEST(DrawingText, ShortenedNamesCanBeToldApart) {
  Paper paper(10, 10);
  SDrawState state(paper);
  for (const std::vector<SString>& names : std::vector<std::vector<SString>>{
           {"Mrs. Johnson Period 1", "Mrs. Johnson Period 2", "Mrs. Johnson Period 21"},
           {"Mrs. Johnson 1st Period", "Mrs. Johnson 2nd Period", "Mr. Smithson 1st Period"},
           {"Ann Robinson-Lee", "Ann Robertson-Lee", "Ann Ray"},
           {"Featherstonehaugh-Smythe1", "Featherstonehaugh-Smythe2", "Ann", "Annabella Miller"},
       }) {
    std::set<std::string> shown;
    for (SString name : names) {
      const int room = paper.GetTextWidth("Mrs. Johnson");
      FitTextAmong(paper, name, room, std::ssize(names), [&](int32_t i) { return names[i]; });
      EXPECT_LE(paper.GetTextWidth(name.view()), room) << name.c_str();
      EXPECT_TRUE(shown.insert(name.c_str()).second) << name.c_str();
    }
  }
}

TEST(DrawingText, LabelsUnderlineTheMarkedLetter) {
  Paper paper(60, 20), plain(60, 20);
  SDrawState state(paper), plainState(plain);
  const SRect rect = paper.GetRect();
  const auto differ = [&](const char* label, const char* text) {
    paper.Wipe();
    plain.Wipe();
    paper.DrawLabelInRect(label, rect, kTextSingleLine);
    plain.DrawTextInRect(text, rect, kTextSingleLine);
    SRect bounds;
    for (int y = 0; y < rect.bottom; ++y)
      for (int x = 0; x < rect.right; ++x)
        if (paper.GetPixel(x, y) != plain.GetPixel(x, y)) bounds.Union({x, y, x + 1, y + 1});
    return bounds;
  };
  EXPECT_TRUE(differ("A && B & C", "A & B & C").IsEmpty());
  const SRect line = differ("Sa&ve", "Save");
  EXPECT_GE(line.left, plain.GetTextWidth("Sa"));
  EXPECT_LE(line.right, plain.GetTextWidth("Sav"));
  EXPECT_FALSE(line.IsEmpty());
}

// --- Mixing

TEST(DrawingMixed, ShadesThroughThePalette) {
  Paper paper(4, 1);
  paper.ShadeRect({0, 0, 4, 1}, 15);  // outside a state
  EXPECT_EQ(paper.CountBlack(), 0);
  SDrawState state(paper);
  paper.ShadeRect({0, 0, 1, 1}, 20);
  paper.ShadeRect({1, 0, 2, 1}, 10);
  paper.ShadeRect({2, 0, 3, 1}, 15);
  EXPECT_EQ(paper.Picture(), "\n#.?.\n");
  EXPECT_NEAR(GetRed(paper.ColorAt(2, 0)), 127, 12);
  paper.ShadeRect({0, 0, 4, 1}, 0);
  EXPECT_EQ(paper.CountBlack(), 0);
}

TEST(DrawingMixed, LevelsAndMasks) {
  SOffscreenPort source(4, 1), mask(4, 1), small(3, 1);
  const uint8_t black = AppPalette().GetIndex(kBlack);
  source.Clear(black);
  for (int x = 0; x < 4; ++x) mask.GetRows().Row(0)[x] = static_cast<uint8_t>(x * 85);

  Paper paper(4, 1);
  paper.DrawPortBlended(source, -1, 0, 0, source.GetRect(), 0);
  paper.DrawPortWithPortMask(source, 0, 0, source.GetRect(), small);  // not the source's size
  EXPECT_EQ(paper.Picture(), "\n....\n");
  paper.DrawPortWithPortMask(source, 0, 0, source.GetRect(), mask);
  EXPECT_EQ(paper.Picture(), "\n.??#\n");
  paper.Wipe();
  paper.DrawPortBlended(source, black, 0, 0, source.GetRect(), 128);
  EXPECT_EQ(paper.Picture(), "\n....\n");
  paper.DrawPortBlended(source, -1, 2, 0, source.GetRect(), 128);
  EXPECT_EQ(paper.Picture(), "\n..??\n");
  EXPECT_NEAR(GetGreen(paper.ColorAt(3, 0)), 127, 12);

  paper.Wipe();
  mask.Clear(10);  // counts as nothing
  paper.FillThroughPortMask(mask, 0, 0, {0, 0, 2, 1}, kBlack);
  mask.Clear(245);  // and this as all
  paper.FillThroughPortMask(mask, 3, 0, mask.GetRect(), kBlack);
  EXPECT_EQ(paper.Picture(), "\n...#\n");
}

TEST(DrawingMixed, BlendingLeavesRoundCornersOut) {
  Paper paper(12, 12);
  SDrawState state(paper);
  paper.SetFillColor(kBlack);
  paper.BlendRect(paper.GetRect(), 100, 0);
  EXPECT_TRUE(BoundsOfInk(paper).IsEmpty());
  paper.BlendRect(paper.GetRect(), 50, 10);
  EXPECT_EQ(paper.Picture().substr(0, 1 + 4 * 13), R"(
....????....
..????????..
.??????????.
.??????????.
)");
}

// --- Copies

TEST(DrawingCopies, KeepToBothSurfacesAndTheClip) {
  SOffscreenPort source(3, 3);
  const uint8_t black = AppPalette().GetIndex(kBlack);
  source.Clear(black);
  source.GetRows().Row(1)[1] = 99;
  Paper paper(5, 4);
  source.CopyTo(paper, -1, -1, 3, 3, 0, 0, 99);
  source.CopyTo(paper, 3, 2, 3, 3, 1, 0, 99);
  EXPECT_EQ(paper.Picture(), R"(
.#...
##...
...##
....#
)");
  paper.Wipe();
  SDrawState state(paper);
  paper.ClipTo({0, 0, 5, 2});
  source.StretchTo(paper, {0, 0, 5, 4}, {0, 0, 1, 1}, false);
  EXPECT_EQ(paper.CountBlack(), 10);
}

TEST(DrawingCopies, APortCanScrollItself) {
  SOffscreenPort port(1, 5);
  for (int y = 0; y < 5; ++y) port.GetRows().Row(y)[0] = static_cast<uint8_t>(y);
  port.CopyTo(port, 0, 1, 1, 4, 0, 0);
  for (int y = 1; y < 5; ++y) EXPECT_EQ(port.GetPixel(0, y), y - 1);
}

TEST(DrawingCopies, Turned) {
  SOffscreenPort port(4, 2), turned(1, 1);
  port.GetRows().Row(0)[3] = 50;
  port.RotateQuarterInto(turned, 90);
  EXPECT_EQ(turned.GetRect(), (SRect{0, 0, 2, 4}));
  EXPECT_EQ(turned.GetPixel(0, 0), 50);
  port.RotateQuarterInto(turned, 270);
  EXPECT_EQ(turned.GetPixel(1, 3), 50);

  SDib arrow;
  arrow.Create(4, 2);
  arrow.GetRows().Row(0)[3] = 50;
  SOffscreenPort target(4, 4);
  target.DrawDibRotated(arrow, 90, {2, 2});
  EXPECT_EQ(target.GetPixel(1, 0), 50);
  target.DrawDibRotated(arrow, 180, {2, 2});
  EXPECT_EQ(target.GetPixel(0, 2), 50);
}

}  // namespace
