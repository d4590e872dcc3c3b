#include "app/journal/text/journal_history.h"

#include <gtest/gtest.h>

#include <random>
#include <string>
#include <tuple>
#include <vector>

#include "framework/foundation/stream_src_memory.h"
#include "framework/platform/drawing/dib.h"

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
        history.Begin(SJournalHistory::kTyping, {start, end});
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

// Else another story would take the place of the one that was saved.
TEST(JournalHistory, KnowsWhetherTheSavedTextIsStillThere) {
  constexpr int kBack = -1;
  struct Edit {
    int start, end;  // kBack: undo
    const char* text;
  };
  const std::tuple<std::vector<Edit>, const char*, bool> kCases[] = {
      {{}, "My bear", true},
      {{{7, 7, "s"}}, "My bears", true},
      {{{0, 2, "A"}}, "A bear", true},
      {{{3, 7, "cat"}, {0, 3, ""}}, "cat", false},
      {{{0, 7, "My cat"}}, "My cat", false},
      {{{0, 7, "My cat"}, {kBack}}, "My bear", true},
      {{{0, 7, "x"}, {kBack}, {7, 7, " ate"}}, "My bear ate", true},  // after a slip
      {{{kBack}, {kBack}}, "", false},
      {{{kBack}, {kBack}, {0, 0, "Milk"}}, "Milk", false},
      {{{0, 0, "Milk "}, {5, 12, ""}}, "Milk ", false},
      {{{1, 7, "ilk"}}, "Milk", false},  // missed a letter of the old one
      // Cut out, pasted again, and put right. A part of the old text makes no other one the same.
      {{{0, 7, ""}, {0, 0, "My bear"}, {0, 2, "A"}}, "A bear", true},
      {{{3, 7, ""}, {3, 3, "bear"}, {0, 7, "Cat "}, {4, 4, "bear"}}, "Cat bear", false},
  };
  for (const auto& [edits, result, isThere] : kCases) {
    SJournalContent content;
    SJournalHistory history(content);
    const auto write = [&](const Edit& edit) {
      history.Begin(SJournalHistory::kTyping, {edit.start, edit.end});
      content.text.Replace({edit.start, edit.end}, edit.text, {});
    };
    write({0, 0, "My"});
    write({2, 2, " bear"});
    history.SetSaved();
    for (const Edit& edit : edits) edit.start == kBack ? void(history.Undo()) : write(edit);
    EXPECT_EQ(content.text.GetChars(), result);
    EXPECT_EQ(history.HoldsSaved(), isThere) << result;
  }
  SJournalContent blank;
  SJournalHistory history(blank);
  history.Begin(SJournalHistory::kTyping, {0, 0});
  blank.text.Replace({0, 0}, "My", {});
  EXPECT_TRUE(history.HoldsSaved());  // there is nothing to lose
}

// Whoever opens a draft goes on as if he had never been away. A damaged one leaves nothing.
TEST(JournalHistory, ComesBackWithAllItsSteps) {
  SJournalContent content{SRichText("One"), {}};
  SJournalHistory history(content);
  const auto image = std::make_shared<SDib>();
  for (int i = 0; i < 10; ++i) {
    history.Begin(SJournalHistory::kPicture, {});
    content.pictures = {{image, {i, 0, 100, 100}}, {image, {i, 100, 100, 200}}};
    history.Begin(SJournalHistory::kTyping, {0, 3});
    content.text.Replace({0, content.text.GetLength()}, std::to_string(i), {});
  }
  history.Undo();
  history.Begin(SJournalHistory::kTyping, {0, 0});
  content.text.Replace({0, 0}, "Open", {});  // which the next key goes on with
  const auto store = [](SJournalHistory& history) {
    return WriteToBytes([&](SDataStream& stream) { EXPECT_TRUE(history.Serialize(stream)); });
  };
  const auto load = [](const std::string& bytes, SJournalHistory& history) {
    SDataStream stream(SOpenMode::kRead, std::make_unique<SStreamSrcMemory>(bytes));
    return history.Serialize(stream);
  };
  const std::string bytes = store(history);
  history.Begin(SJournalHistory::kTyping, {}, true);
  content.text.Replace({4, 4}, "ed", {});

  SJournalContent content2;
  SJournalHistory history2(content2);
  ASSERT_TRUE(load(bytes, history2));
  EXPECT_EQ(store(history2), bytes);
  EXPECT_EQ(content2.text.GetChars(), "Open8");
  EXPECT_EQ(content2.pictures[0].image, content2.pictures[1].image);
  history.Undo();
  history2.Undo();
  do {
    ASSERT_EQ(content2.text, content.text);
    ASSERT_EQ(content2.pictures.size(), content.pictures.size());
  } while (history.Undo() && history2.Undo());
  EXPECT_FALSE(history2.Undo());
  EXPECT_EQ(content2.text.GetChars(), "One");

  for (size_t i = 0; i < bytes.size(); ++i) {
    EXPECT_FALSE(load(bytes.substr(0, i), history2)) << i;
    std::string damaged = bytes;
    damaged[i] ^= '\x81';
    SJournalContent content3;
    SJournalHistory history3(content3);
    if (!load(damaged, history3)) continue;
    while (history3.Undo()) {
    }
    while (history3.Redo()) {
    }
  }
  EXPECT_EQ(content2.text.GetChars(), "");
}

TEST(JournalHistory, TheCaretGoesWhereTheStepWas) {
  SJournalContent content{SRichText("the end"), {}};
  SJournalHistory history(content);
  EXPECT_FALSE(history.GetUndo());
  history.Begin(SJournalHistory::kTyping, {0, 0});
  EXPECT_FALSE(history.GetUndo()) << "nothing has changed yet";
  content.text.Replace({0, 0}, "the ", {});
  EXPECT_EQ(history.GetUndo(), SJournalHistory::kTyping);
  EXPECT_EQ(history.Undo(), 0);
  EXPECT_EQ(history.Redo(), 4);
  history.Begin(SJournalHistory::kFormat, {4, 8});
  content.text.ChangeStyles({4, 8}, [](SRichStyle& style) { style.size = 24; });
  EXPECT_EQ(history.Undo(), 8);
  EXPECT_EQ(history.Redo(), 8);
}

}  // namespace
