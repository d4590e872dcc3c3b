// The text, and its lines.
#include "app/journal/text/rich_text.h"

#include <gtest/gtest.h>

#include "app/journal/text/rich_text_layout.h"
#include "framework/foundation/data_stream.h"
#include "framework/foundation/stream_src_memory.h"
#include "tests/support/scripted_desktop.h"

namespace {

constexpr auto kLeft = SJustification::kLeft;
constexpr auto kCenter = SJustification::kCenter;
constexpr auto kRight = SJustification::kRight;

SRichText Paragraphs(std::initializer_list<std::pair<const char*, SJustification>> paragraphs) {
  SRichText text;
  for (const auto& [chars, justification] : paragraphs) {
    if (!text.IsEmpty()) text.Replace({text.GetLength(), text.GetLength()}, "\n", {});
    text.Replace({text.GetLength(), text.GetLength()}, chars, {});
    text.SetJustification({text.GetLength(), text.GetLength()}, justification);
  }
  return text;
}

std::string Store(const SRichText& text) {
  return WriteToBytes([&](SDataStream& stream) { EXPECT_TRUE(text.Write(stream)); });
}

bool Load(const std::string& bytes, SRichText& text) {
  SDataStream stream(SOpenMode::kRead, std::make_unique<SStreamSrcMemory>(bytes));
  return text.Read(stream);
}

TEST(RichText, ParagraphsKeepHowTheyAreSet) {
  const SRichText text = Paragraphs({{"left", kLeft}, {"middle", kCenter}, {"right", kRight}});
  const auto after = [&](STextRange range, std::string_view chars) {
    SRichText changed = text;
    changed.Replace(range, chars, {});
    return changed;
  };
  // A new paragraph in the middle of one is set like it.
  SRichText changed = after({8, 8}, "\n");
  EXPECT_EQ(changed.GetChars(), "left\nmid\ndle\nright");
  EXPECT_EQ(changed.GetJustification(5), kCenter);
  EXPECT_EQ(changed.GetJustification(9), kCenter);
  EXPECT_EQ(changed.GetJustification(14), kRight);
  // Two that are joined are set like the first.
  changed = after({11, 12}, "");
  EXPECT_EQ(changed.GetChars(), "left\nmiddleright");
  EXPECT_EQ(changed.GetJustification(6), kCenter);
  // One that is deleted whole leaves the next one alone.
  changed = after({5, 12}, "");
  EXPECT_EQ(changed.GetChars(), "left\nright");
  EXPECT_EQ(changed.GetJustification(6), kRight);
}

TEST(RichText, TypingGoesOnInTheStyleBeforeIt) {
  SRichText text("plain");
  const SRichStyle big{SRichStyle::kTimes, 18, 1};
  text.Replace({5, 5}, "BIG\n", big);
  EXPECT_TRUE(text.GetTypingStyle(8).LooksLike(big));
  EXPECT_TRUE(text.GetTypingStyle(9).LooksLike(big)) << "on the new line, too";
  EXPECT_TRUE(text.GetTypingStyle(5).LooksLike({}));
  EXPECT_TRUE(text.GetTypingStyle(0).LooksLike({}));
}

TEST(RichText, ADamagedTextIsRefusedWhole) {
  SRichText text = Paragraphs({{"left", kLeft}, {"middle", kCenter}});
  text.ChangeStyles({2, 7}, [](SRichStyle& style) { style = {SRichStyle::kCourier, 24, 7}; });
  const std::string bytes = Store(text);
  SRichText read;
  ASSERT_TRUE(Load(bytes, read));
  EXPECT_EQ(read, text);

  const SRichText before("before");
  for (size_t i = 0; i < bytes.size(); ++i) {
    read = before;
    EXPECT_FALSE(Load(bytes.substr(0, i), read)) << i;
    EXPECT_EQ(read, before) << i;
  }
  // Whatever a byte becomes, nothing breaks: the text is refused, or is another valid one.
  for (size_t i = 0; i < bytes.size(); ++i) {
    for (const char wrong : {'\0', '\x7F', '\xFF'}) {
      std::string damaged = bytes;
      damaged[i] = wrong;
      read = before;
      if (!Load(damaged, read)) {
        EXPECT_EQ(read, before);
      }
      SRichText again;
      EXPECT_TRUE(Load(Store(read), again));
    }
  }
  // More than anybody can have typed would take all memory: its beginning has to do.
  constexpr int32_t kMuch = 3'000'000;
  read.Rescue(bytes.substr(0, 5) + std::string(kMuch, 'x'));
  EXPECT_GT(read.GetLength(), 0);
  EXPECT_LT(read.GetLength(), kMuch);
}

class LayoutTest : public testing::Test {
 protected:
  static constexpr SSize kPage{200, 150};

  host::ScriptedDesktop desktop_;
};

TEST_F(LayoutTest, PlacesAndPositionsBelongTogether) {
  SRichText text("The quick brown fox jumps over the lazy dog, and over that once more.\nEnd");
  text.ChangeStyles({4, 15}, [](SRichStyle& style) { style.size = 18; });
  for (const auto justification : {kLeft, kCenter, kRight, SJustification::kFull}) {
    text.SetJustification({0, text.GetLength()}, justification);
    SRichTextLayout layout(text, kPage);
    for (int32_t line = 0; line < static_cast<int32_t>(layout.GetLines().size()); ++line) {
      const SRichTextLayout::Line& l = layout.GetLines()[line];
      for (int32_t at = l.first; at < l.GetEnd(); ++at) {
        EXPECT_EQ(layout.PositionAt(line, layout.XOf(line, at)), at);
        EXPECT_LT(layout.XOf(line, at), layout.XOf(line, at + 1));
      }
      // No word stands out of the page, and a full line reaches its edge.
      int32_t end = l.GetEnd();
      while (end > l.first && text.GetChars()[end - 1] == ' ') --end;
      EXPECT_LE(layout.XOf(line, end), kPage.cx);
      if (justification == SJustification::kFull && !l.endsParagraph) {
        EXPECT_EQ(layout.XOf(line, end), kPage.cx);
      }
    }
  }
}

TEST_F(LayoutTest, NoLineStandsOnTwoPages) {
  std::string chars;
  for (int i = 0; i < 40; ++i) chars += "line\n";
  const SRichText text(chars);
  const SRichTextLayout layout(text, kPage);
  EXPECT_GT(layout.GetPageCount(), 4);
  for (const auto& line : layout.GetLines())
    EXPECT_EQ(line.top / kPage.cy, (line.GetBottom() - 1) / kPage.cy);
}

TEST_F(LayoutTest, TextFlowsAroundPictures) {
  std::string chars;
  for (int i = 0; i < 25; ++i) chars += "words ";
  const SRichText text(chars);
  SRichTextLayout layout(text, kPage);
  const SRect picture(60, 20, 120, 90);
  layout.Set({picture, {0, 300, 200, 340}});
  bool isLeft = false, isRight = false;
  int32_t next = 0;
  for (const auto& line : layout.GetLines()) {
    EXPECT_EQ(line.first, next);
    next = line.GetNext();
    const SRect place(line.left, line.top, line.left + line.room, line.GetBottom());
    EXPECT_TRUE(SRect(place).Intersect(picture).IsEmpty());
    isLeft |= place.right == picture.left;
    isRight |= place.left == picture.right;
  }
  EXPECT_TRUE(isLeft && isRight);
  EXPECT_EQ(next, text.GetLength() + 1);
  EXPECT_EQ(layout.GetHeight(), 340) << "the last picture lies below the text";
}

}  // namespace
