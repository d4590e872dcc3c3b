#include "app/journal/text/journal_history.h"

#include <gtest/gtest.h>

#include <functional>
#include <random>
#include <string>

namespace {

// Writes, deletes, centres, goes back and forth at random. Going back from the end must then come
// by every version that there ever was, down to the first one.
TEST(JournalHistory, NothingGetsOutOfReach) {
  std::mt19937 random(5);
  const auto below = [&](int32_t limit) { return static_cast<int32_t>(random() % limit); };
  const char* const kParts[] = {"a", "aa", " the the", "\n", "", "\n\n"};
  const SRichText first("The first version.\nthe end");
  SJournalContent content{first, {}};
  SJournalHistory history(content);
  std::vector<SRichText> versions;
  for (int i = 0; i < 1000; ++i) {
    versions.push_back(content.text);
    const int32_t start = below(content.text.GetLength() + 1);
    const int32_t end = below(3) ? start : start + below(content.text.GetLength() + 1 - start);
    switch (below(6)) {
      case 0:
        for (int back = below(20); back > 0; --back) history.Undo();
        break;
      case 1:
        for (int on = below(20); on > 0; --on) history.Redo();
        break;
      case 2:
        history.Begin(SJournalHistory::kFormat, {start, end});
        content.text.SetJustification({start, end}, static_cast<SJustification>(below(4)));
        break;
      default:
        history.Begin(SJournalHistory::kTyping, {end, start});
        content.text.Replace({start, end}, kParts[below(std::size(kParts))],
                             {.size = static_cast<uint8_t>(10 + below(3))});
    }
  }
  while (history.Redo()) {
  }
  const SRichText last = content.text;
  std::vector<SRichText> seen = {last};
  while (history.Undo()) seen.push_back(content.text);
  EXPECT_EQ(content.text, first);
  for (const SRichText& version : versions) {
    EXPECT_TRUE(std::ranges::find(seen, version) != seen.end()) << version.GetChars();
  }
  while (history.Redo()) {
  }
  EXPECT_EQ(content.text, last);
}

TEST(JournalHistory, WhatASlipHasWipedOutIsFoundHoweverMuchWasWrittenSince) {
  const std::string story = "Last summer we went to the zoo. We saw a baer. ";
  using Texts = std::vector<std::string>;
  SJournalContent safe;
  const auto findLost = [&](std::function<void(SJournalHistory&, SRichText&)> goOn) {
    SJournalContent content;
    SJournalHistory history(content);
    history.Begin(SJournalHistory::kTyping, {});
    content.text.Replace({}, story, {});
    goOn(history, content.text);
    std::vector<std::string> lost;
    for (const SJournalContent& version : history.FindLost(safe))
      lost.push_back(version.text.GetChars());
    return lost;
  };
  const auto replace = [](SJournalHistory& history, SRichText& text, STextRange range,
                          std::string_view chars) {
    history.Begin(SJournalHistory::kTyping, {range.start, range.end});
    text.Replace(range, chars, {});
  };
  const auto wipe = [&](SJournalHistory& history, SRichText& text) {
    replace(history, text, {0, text.GetLength()}, "fter that");
    for (int i = 0; i < 30; ++i) replace(history, text, {9, 9}, " we had ice cream");
  };
  EXPECT_EQ(findLost(wipe), Texts{story});
  EXPECT_EQ(findLost([&](SJournalHistory& history, SRichText& text) {
              wipe(history, text);
              while (history.Undo()) {
              }
            })
                .front()
                .substr(0, 9),
            "fter that");
  EXPECT_EQ(findLost([&](SJournalHistory& history, SRichText& text) {
              replace(history, text, {0, text.GetLength()}, "Another story.");
              replace(history, text, {0, text.GetLength()}, "A");
            }),
            (Texts{story, "Another story."}));
  // Unless it is in the file.
  EXPECT_EQ(findLost([&](SJournalHistory& history, SRichText& text) {
              safe.text = text;
              wipe(history, text);
            }),
            Texts());
  // Whatever was brought back, put right or saved isn't lost.
  EXPECT_EQ(findLost([&](SJournalHistory& history, SRichText& text) {
              replace(history, text, {0, text.GetLength()}, "A");
              history.Undo();
              replace(history, text, {41, 43}, "ea");
              replace(history, text, {0, 0}, "Hello! ");
            }),
            Texts());
  EXPECT_EQ(findLost([&](SJournalHistory& history, SRichText& text) {
              history.Begin(SJournalHistory::kFormat, {0, text.GetLength()});
              text.ChangeStyles({0, text.GetLength()}, [](SRichStyle& style) { style.size = 24; });
              history.Begin(SJournalHistory::kDelete, {text.GetLength(), text.GetLength()});
              text.Replace({30, text.GetLength()}, "", {});
            }),
            Texts());
  EXPECT_EQ(findLost([&](SJournalHistory& history, SRichText& text) {
              wipe(history, text);
              history.SetSaved();
              replace(history, text, {0, 1}, "F");
            }),
            Texts());
}

TEST(JournalHistory, TheCaretGoesWhereTheStepWas) {
  SJournalContent content{SRichText("the end"), {}};
  SJournalHistory history(content);
  EXPECT_FALSE(history.GetUndo());
  history.Begin(SJournalHistory::kTyping, {0, 0});
  EXPECT_FALSE(history.GetUndo()) << "nothing has changed yet";
  content.text.Replace({0, 0}, "the ", {});
  EXPECT_EQ(history.GetUndo(), SJournalHistory::kTyping);
  EXPECT_EQ(history.Undo()->caret, 0);
  EXPECT_EQ(history.Redo()->caret, 4);
  history.Begin(SJournalHistory::kFormat, {8, 4});
  content.text.ChangeStyles({5, 6}, [](SRichStyle& style) { style.size = 24; });
  EXPECT_EQ(history.Undo()->anchor, 8);
  EXPECT_EQ(history.Redo()->caret, 4);
}

}  // namespace
