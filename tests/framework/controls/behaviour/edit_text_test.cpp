#include "framework/controls/behaviour/ctrl_edit_text.h"
#include "framework/platform/clipboard.h"
#include "framework/platform/native/native_edit_text.h"
#include "tests/framework/controls/test_window.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// What the interface decides for every look: filter, length, keys, commands and notifications.
class EditTextTest : public ControlTest {
 protected:
  EditTextTest() {
    Add(edit_);
    notes_.Take();
  }
  ~EditTextTest() override { window_.RemoveAllControls(); }

  void Type(const char* text) {
    for (; *text; ++text) edit_.HandleKey(CharToKeyCode(*text), KeyEvent(), *text);
  }
  int Key(uint8_t code, char ch, uint16_t modifiers = 0) {
    return edit_.HandleKey(code, KeyEvent{modifiers}, ch);
  }
  std::pair<int, int> Selection() const {
    return {edit_.GetSelectionAnchor(), edit_.GetSelectionCaret()};
  }

  SNativeEditText edit_;
};

TEST_F(EditTextTest, TakesTheCharactersThatItMay) {
  struct Case {
    const char* typed;
    uint16_t filter;
    const char* expected;
  };
  const Case cases[] = {
      {"a|1 \t\r.", ICtrlEditText::kAllButTabAndReturn, "a|1 ."},
      {"a1f.-\r", ICtrlEditText::kDigits | ICtrlEditText::kReturn, "1"},
      {"0xBadg", ICtrlEditText::kHexDigits, "0Bad"},
      {"3.5+?", ICtrlEditText::kDigits | ICtrlEditText::kPoint | ICtrlEditText::kOperators, "3.5+"},
      {"\xE4z", ICtrlEditText::kExtended, "\xE4"},
  };
  for (const Case& c : cases) {
    edit_.SetText("");
    edit_.SetCharFilter(c.filter);
    Type(c.typed);
    EXPECT_STREQ(edit_.GetText(), c.expected);
  }
}

TEST_F(EditTextTest, KeepsItsLength) {
  edit_.SetMaxLength(4);
  Type("abcdef");
  EXPECT_STREQ(edit_.GetText(), "abcd");
  edit_.SetSelection(1, 3);
  Type("X");
  EXPECT_STREQ(edit_.GetText(), "aXd");
  edit_.SelectAll();
  edit_.InsertText("123456");
  EXPECT_STREQ(edit_.GetText(), "1234");
  edit_.SetMaxLength(40);
  edit_.SelectAll();
  edit_.InsertText("\r\nTim\tFox\r\nKim\tPoe\r\n");
  EXPECT_STREQ(edit_.GetText(), "TimFoxKimPoe");
  edit_.SetMaxLength(40000);
  EXPECT_EQ(edit_.GetMaxLength(), 32766);
  edit_.SetMaxLength(-5);
  EXPECT_STREQ(edit_.GetText(), "");
}

TEST_F(EditTextTest, KeysMoveTheCaret) {
  edit_.SetText("hello world");
  edit_.SetSelection(2, 5);
  Key(kKeyLeft, kCharLeft);
  EXPECT_EQ(Selection(), std::pair(2, 2));
  Key(kKeyRight, kCharRight, kModShift);
  EXPECT_EQ(Selection(), std::pair(2, 3));
  Key(kKeyEnd, 0, kModShift);
  EXPECT_EQ(Selection(), std::pair(2, 11));
  Key(kKeyHome, 0);
  EXPECT_EQ(Selection(), std::pair(0, 0));
  EXPECT_EQ(Key(kKeyDown, kCharDown), kKeyHandled);
  EXPECT_EQ(Selection(), std::pair(11, 11));
  edit_.SetPassVerticalKeys(true);
  EXPECT_EQ(Key(kKeyUp, kCharUp), kKeyIgnored);
  EXPECT_EQ(Key(kKeyTab, '\t'), kKeyIgnored);
  EXPECT_EQ(Key(kKeyA, 1, kModCtrl), kKeyIgnored);
}

TEST_F(EditTextTest, OnlyTheUserCausesNotifications) {
  edit_.SetText("abc");
  edit_.SetValue(42);
  EXPECT_EQ(edit_.GetValue(), 42);
  EXPECT_THAT(notes_.Take(), IsEmpty());
  Key(kKeyBackspace, '\b');
  EXPECT_THAT(notes_.Take(), ElementsAre("1:4"));
  edit_.SetReadOnly(true);
  Type("x");
  Key(kKeyBackspace, '\b');
  EXPECT_THAT(notes_.Take(), IsEmpty());
}

TEST_F(EditTextTest, CommandsUseTheClipboard) {
  SMenuItem item("x", kCmdCopy);
  edit_.SetText("one two");
  edit_.SetSelection(0, 0);
  EXPECT_TRUE(edit_.UpdateMenuItem(kCmdCopy, item));
  EXPECT_FALSE(item.IsEnabled());
  edit_.SetSelection(0, 4);
  edit_.DoCommand(kCmdCut);
  EXPECT_STREQ(edit_.GetText(), "two");
  EXPECT_EQ(GetClipboardData4(kClipboardText), "one ");
  edit_.SetSelection(3, 3);
  edit_.DoCommand(kCmdPaste);
  EXPECT_STREQ(edit_.GetText(), "twoone ");
  EXPECT_FALSE(edit_.DoCommand(kCmdAbout));
}

}  // namespace
