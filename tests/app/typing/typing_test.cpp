#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/typing/test_edit_sobs.h"
#include "app/typing/timer_sobs.h"
#include "app/typing/type_sob2.h"
#include "data/objects/session_dob.h"
#include "framework/platform/events/key_codes.h"
#include "framework/platform/events/key_view.h"
#include "framework/platform/events/msg_queue.h"
#include "tests/support/same_place.h"
#include "tests/support/scripted_desktop.h"

namespace {

using testing::ElementsAre;

class Owner : public SMsgReceiver {
 public:
  bool ReceiveMsg(uint32_t code, uint32_t parameter) override {
    heard += static_cast<char>(code);
    last = parameter;
    return true;
  }
  std::string heard;
  uint32_t last = 0;
};

class Typing : public testing::Test {
 protected:
  // '<' stands for Backspace, '|' for Return.
  static void TypeInto(SSob& line, const std::string& keys) {
    for (const char ch : keys) {
      if (ch == '<') {
        line.KeyDown(kKeyBackspace, {}, '\b');
      } else if (ch == '|') {
        line.KeyDown(kKeyReturn, {}, '\r');
      } else {
        line.KeyDown(CharToKeyCode(ch), {}, ch);
      }
    }
    FlushMsgQueue();
  }

  host::ScriptedDesktop desktop_;
  Owner owner_;
};

TEST_F(Typing, OnlyTheRightKeyGoesOn) {
  const struct {
    const char* text;
    const char* keys;
    bool showsWrong;
    const char* heard;  // w: wrong key, a: advance, d: done
    int position, errors;
  } cases[] = {
      {"cat", "cat", false, "aad", 3, 0},
      {"cat", "xyzcat", false, "wwwaad", 3, 1},  // in a row they are one error
      {"cat", "xyzcat", true, "wwwaad", 3, 3},   // unless they are shown
      {"cat", "cxaxt", false, "wwaad", 3, 2},
      {"cat", "c<|C", false, "waw", 1, 1},
      {"cat", "catx", false, "aad", 3, 0},  // nothing more is expected
      {"", "x", false, "", 0, 0},
      {"lll", "IlI", false, "aad", 3, 0},  // looks the same
      {"Illl", "IIII", false, "aaad", 4, 0},
      {"cat lll", "Iat", false, "www", 0, 1},
  };
  for (const auto& c : cases) {
    STypeSob2 line;
    line.SetNotify(&owner_, 'w', 'd', 'a');
    line.SetShowWrongCharacters(c.showsWrong);
    line.SetText(c.text);
    owner_.heard.clear();
    TypeInto(line, c.keys);
    EXPECT_EQ(owner_.heard, c.heard) << c.keys;
    EXPECT_EQ(line.GetPosition(), c.position) << c.keys;
    EXPECT_EQ(line.GetErrors(), c.errors) << c.keys;
  }
}

TEST_F(Typing, TimersReportOnce) {
  STimerSob2 timer;
  timer.Start(500, &owner_, 't');
  for (int i = 0; i < 4; ++i) timer.Tick(300);
  STimerSob clock;
  clock.SetNotify(&owner_, 'c');
  clock.SetLimit(90);
  EXPECT_EQ(clock.GetText(), "1:30");
  clock.SetStopped(false);
  clock.Tick(2500);
  clock.Tick(500);
  EXPECT_EQ(clock.GetText(), "1:27");
  clock.Tick(90000);
  clock.Tick(1000);
  FlushMsgQueue();
  EXPECT_EQ(owner_.heard, "tc");

  STimerSob withoutLimit;
  withoutLimit.SetStopsAtLimit(false);
  withoutLimit.SetStopped(false);
  withoutLimit.Tick(65000);
  EXPECT_EQ(withoutLimit.GetText(), "1:05");
}

TEST_F(Typing, NothingIsReportedToTheOneWhoTookTheOwnersPlace) {
  std::optional<Owner> owner(std::in_place);
  STimerSob2 timer;
  timer.Start(500, &*owner, 't');
  STimerSob clock;
  clock.SetNotify(&*owner, 'c');
  clock.SetLimit(1);
  clock.SetStopped(false);
  STypeSob2 line;
  line.SetNotify(&*owner, 'w', 'd', 'a');
  line.SetText("f");

  ReplaceInPlace(owner);
  timer.Tick(1000);
  clock.Tick(1000);
  for (const char ch : {'j', 'f'}) line.KeyDown(kKeyNone, {}, ch);
  FlushMsgQueue();
  EXPECT_EQ(owner->heard, "");
}

// The test is scored once. Then the student corrects what is marked, and the marks follow.
TEST_F(Typing, ATestShowsItsErrorsUntilTheyAreCorrected) {
  SSessionDob session;
  session.stringsToType.SetAtGrow(0, "the cat sat");
  session.timeToTakeInSec = 60;
  STestTypingEditSob field;
  field.SetBounds({0, 0, 400, 100});
  field.SetSingleLine(false);
  field.SetSession(&session);
  field.StartTest();
  const auto type = [&](char ch) { field.HandleKey(CharToKeyCode(ch), {}, ch); };
  for (const char ch : std::string("the sat")) type(ch);
  field.MarkErrors(false, 0);
  EXPECT_EQ(field.GetText(), "the\x85 sat");
  EXPECT_EQ(session.accuracy, 70);  // 7 of 10: three letters are missing
  EXPECT_EQ(session.wpm, 1);

  field.SetSelection(4, 4);
  field.HandleKey(kKeyBackspace, {}, '\b');  // a mark can't be deleted
  EXPECT_EQ(field.GetText(), "the\x85 sat");
  for (const char ch : std::string(" cat")) type(ch);
  EXPECT_EQ(field.GetText(), "the cat sat");
  EXPECT_THAT(field.GetErrors(), ElementsAre());
  EXPECT_EQ(session.accuracy, 70);
}

}  // namespace
