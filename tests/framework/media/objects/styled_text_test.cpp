#include <gtest/gtest.h>

#include "framework/media/objects/styled_text_parser.h"
#include "framework/media/objects/styled_text_view.h"
#include "framework/platform/drawing/offscreen_port.h"

namespace {

// The nodes in short: <6 COLOR=#F00(ff)> start tag with attributes, </6>, [text], _ space, ~
// entity.
std::string Nodes(std::string_view page) {
  std::string all;
  for (const SHTMLNode& node : ParseHtml(page)) {
    const std::string tag = std::to_string(static_cast<int>(node.tag));
    switch (node.kind) {
      case SHTMLNode::kStartTag:
        all += "<" + tag;
        for (const auto& attribute : node.attributes) {
          all += " " + attribute.name;
          if (!attribute.value.empty()) all += "=" + attribute.value;
          if (attribute.color) all += "(" + std::to_string(*attribute.color) + ")";
        }
        all += ">";
        break;
      case SHTMLNode::kEndTag:
        all += "</" + tag + ">";
        break;
      case SHTMLNode::kText:
        all += "[" + node.text + "]";
        break;
      case SHTMLNode::kSpace:
        all += "_";
        break;
      case SHTMLNode::kEntity:
        all += "~" + std::to_string(node.text.size());
        break;
    }
  }
  return all;
}

TEST(StyledTextParserTest, ReadsPages) {
  const std::pair<const char*, const char*> cases[] = {
      {"a b", "[a b]"},
      {"</b> a", "</1>_[a]"},
      {"a\r\nb", "[a\n\nb]"},
      {"a\nb", "[a\nb]"},
      {"a\n", "[a\n]"},  // a page that ends with its line
      {"<b>\r\na", "<1>_[a]"},
      {"<b>\na", "<1>[a]"},
      {"<b>a</b >", "<1>[a]</1>"},
      {"<FONT COLOR=\"#F00\">", "<6 COLOR=#F00(255)>"},
      {"<FONT COLOR='#102030'>", "<6 COLOR=#102030(3153936)>"},
      {"<FONT COLOR=#F00>", "<6 COLOR=#F00>"},
      {"<FONT COLOR=\"#F0G\">", "<6 COLOR=#F0G>"},
      {"&copy; x", "[&copy][; x]"},
      {"&nbsp;&nbsp;a", "~2[a]"},
      {"&nbsp;&lt;a", "~2[a]"},
      {"&lt;a&gt;", "[<][a][&gt][;]"},
      {"a&amp;b", "[a][&][b]"},
      {"<!-- a > b -->c", "_[b -->c]"},
      {"<?x?>a", "[a]"},
      {"<p a=\"1\"  <b>x", "<19 a=1></19><1>[x]"},
      {"<hr NOSHADE>", "<14 NOSHADE>"},
      {"<img src=a />b", "<17 src=a>"},  // broken beyond reading: the page ends
      {"<br >b", "<3>"},
      {"a<b>\xE9", "[a]<1>"},
      {"a \xE9 b", "[a \xE9 b]"},
      {"<blink>a", "<23>[a]"},
      {"1 <2", "[1 ][2]"},
      {"<img src=\"a", "<17 src=a>"},
      {"", ""},
      {"<", "[]"},
      {"&", "[&]"},
  };
  for (const auto& [page, nodes] : cases) EXPECT_EQ(Nodes(page), nodes) << page;
  EXPECT_EQ(Nodes(std::string_view("a\0b", 3)), "[a]");
}

// A bar that keeps what it is told.
class Bar : public IControl {
 public:
  CtrlKind GetKind() const override { return CtrlKind::kScrollBar; }
  void SetScrollRange(int, int32_t, int32_t max) override { max_ = max; }
  void SetScrollPage(int, int32_t page) override { page_ = page; }
  int32_t max_ = -1, page_ = -1;
};

class StyledTextViewTest : public testing::Test {
 protected:
  static constexpr int kWidth = 401, kHeight = 300;

  void Render(const char* page) {
    view_.SetBounds({0, 0, kWidth, kHeight});
    view_.SetText(page);
    port_.Clear(255);
    view_.Render(port_);
  }

  // Where something was drawn.
  SRect Ink(const SRect& where) const {
    SRect ink;
    for (int y = where.top; y < where.bottom; ++y) {
      for (int x = where.left; x < where.right; ++x) {
        if (port_.GetPixel(x, y) != 255) ink.Union({x, y, x + 1, y + 1});
      }
    }
    return ink;
  }
  SRect Ink() const { return Ink(port_.GetRect()); }

  // The top of the first line of ink below y.
  int32_t LineTop(int32_t y) const { return Ink({0, y, kWidth, kHeight}).top; }

  SOffscreenPort port_{kWidth, kHeight};
  SStyledTextView view_;
};

TEST_F(StyledTextViewTest, BreaksLinesAndLeavesGaps) {
  Render("H");
  const int32_t letterHeight = Ink().GetHeight(), top = LineTop(0);
  Render("H<BR>H");
  const int32_t line = LineTop(top + letterHeight) - top;
  EXPECT_GE(line, 12);
  Render("H<BR><BR>H");
  EXPECT_EQ(LineTop(top + letterHeight) - top, line + 12);
  Render("H<P>H");
  EXPECT_EQ(LineTop(top + letterHeight) - top, line + 12);

  std::string words;
  for (int i = 0; i < 40; ++i) words += "HHHH ";
  Render(words.c_str());
  EXPECT_EQ(LineTop(top + letterHeight) - top, line);
  EXPECT_LE(Ink().right, kWidth);

  // One word that no line can hold must not hold up the layout.
  Render((std::string(500, 'H') + " H").c_str());
  EXPECT_EQ(LineTop(top + letterHeight) - top, line);
}

// Only the hyphen stands at the edge; the next paragraph begins there again.
TEST_F(StyledTextViewTest, LinesOfAnItemBeginBelowItsText) {
  const std::string words = "HHHH HHHH HHHH HHHH HHHH HHHH HHHH HHHH HHHH HHHH HHHH HHHH";
  Render(("- " + words).c_str());
  const int32_t second = LineTop(LineTop(0) + 12);
  EXPECT_GT(Ink({0, second, kWidth, kHeight}).left, 4);
  Render(("- H<BR>" + words).c_str());
  EXPECT_LT(Ink({0, second, kWidth, kHeight}).left, 4);
}

TEST_F(StyledTextViewTest, StylesEndWithTheirTags) {
  const auto height = [this](const char* page) {
    Render(page);
    return Ink().GetHeight();
  };
  const int32_t standard = height("H");
  const int32_t large = height("<FONT SIZE=5>H</FONT>");
  EXPECT_GT(large, standard);
  EXPECT_EQ(height("<FONT SIZE=\"+2\">H</FONT>"), large);
  EXPECT_EQ(height("<FONT SIZE=9>H</FONT>"), height("<FONT SIZE=7>H</FONT>"));
  EXPECT_EQ(height("<FONT SIZE=-5>H</FONT>"), height("<FONT SIZE=1>H</FONT>"));
  EXPECT_EQ(height("<FONT SIZE=5 COLOR=\"#000\"> </FONT>H"), standard);
  EXPECT_EQ(height("</B></FONT></H1>H"), standard);
  // What a page left open doesn't reach the next one, nor the same one laid out again.
  height("<FONT SIZE=5>H");
  EXPECT_EQ(height("H"), standard);
  // A heading ends its own style only.
  Render("<FONT SIZE=5 COLOR=\"#000\"><H6>.</H6>H</FONT>");
  EXPECT_EQ(Ink({0, LineTop(0) + 8, kWidth, kHeight}).GetHeight(), large);
}

TEST_F(StyledTextViewTest, PlacesRules) {
  struct Case {
    const char* page;
    int32_t left, right, middle;
  };
  const Case cases[] = {
      {"<HR>", 0, 400, 7},
      {"<HR WIDTH=50%>", 100, 300, 7},
      {"<HR WIDTH=50% ALIGN=LEFT>", 0, 200, 7},
      {"<HR WIDTH=50% ALIGN=RIGHT>", 200, 400, 7},
      {"<HR SIZE=1>", 0, 400, 7},
      {"<HR SIZE=1 NOSHADE>", 0, 400, 7},
      {"<HR SIZE=20>", 0, 400, 11},
  };
  for (const Case& test : cases) {
    SCOPED_TRACE(test.page);
    Render(test.page);
    const SRect ink = Ink();
    EXPECT_EQ(ink.left, test.left);
    EXPECT_NEAR(ink.right, test.right, 1);
    EXPECT_NEAR((ink.top + ink.bottom) / 2, test.middle, 1);
  }
}

TEST_F(StyledTextViewTest, FlowsBesideFloats) {
  // The picture is missing, its place stays.
  Render("<IMG SRC=none.bmp WIDTH=100 HEIGHT=20 ALIGN=LEFT>H<BR>H<BR>H<BR>H");
  EXPECT_GE(Ink({0, 0, kWidth, 20}).left, 100);
  EXPECT_LT(Ink({0, 40, kWidth, kHeight}).left, 10);

  std::string words;
  for (int i = 0; i < 40; ++i) words += "HHHH ";
  Render(("<IMG WIDTH=100 HEIGHT=20 ALIGN=RIGHT>" + words).c_str());
  EXPECT_LE(Ink({0, 0, kWidth, 14}).right, kWidth - 100);
  EXPECT_GT(Ink({0, 32, kWidth, kHeight}).right, kWidth - 60);
}

TEST_F(StyledTextViewTest, TellsTheScrollBarItsRange) {
  Bar bar;
  view_.SetScrollBar(&bar);
  EXPECT_EQ(bar.max_, 10);
  Render("<IMG WIDTH=10 HEIGHT=400>");
  EXPECT_EQ(bar.max_, 100 / 15 + 1);
  EXPECT_EQ(bar.page_, 300 / 15 - 1);
  EXPECT_TRUE(bar.IsEnabled());
  Render("H");
  EXPECT_FALSE(bar.IsEnabled());
  view_.SetScrollBar(nullptr);
}

TEST_F(StyledTextViewTest, CrawlsThroughTheView) {
  view_.SetScrollMode(true, true);
  Render("<TITLE>Not shown</TITLE>H<BR>H");
  EXPECT_TRUE(Ink().IsEmpty());
  view_.ScrollBy(20);
  port_.Clear(255);
  view_.Render(port_);
  EXPECT_GE(Ink().top, kHeight - 20);
  view_.ScrollBy(kHeight);
  EXPECT_FALSE(view_.IsFinished());
  view_.ScrollBy(40);
  EXPECT_TRUE(view_.IsFinished());
  view_.ResetScroll();
  EXPECT_FALSE(view_.IsFinished());
  view_.ScrollBy(20);
  port_.Clear(255);
  view_.Render(port_);
  EXPECT_GE(Ink().top, kHeight - 20);
}

}  // namespace
